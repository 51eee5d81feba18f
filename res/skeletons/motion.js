// Small helpers for the sources of the skeletons. Angles of sin and cos are turns: 1 is once round.
const sin = t => Math.sin(2 * Math.PI * t),
  cos = t => Math.cos(2 * Math.PI * t),
  up = v => Math.max(0, v);

// Keys of a movement that comes back to its start: f gives the values at t = 0 … 1, taken every `step` frames.
const wave = (frames, f, step = 3) =>
  Array.from({ length: Math.floor(frames / step) + 1 }, (_, i) => [i * step, f((i * step) / frames), 'linear']);

// A star that goes round a dizzy head, `turn` ahead; nearer it is larger.
const circling = (picture, turn, { width, height, size, swing, frames = 20 }) =>
  wave(
    frames,
    t => {
      const scale = size + swing * sin(t + turn);
      return { p: picture, x: width * cos(t + turn), y: height * sin(t + turn), sx: scale, sy: scale };
    },
    1,
  );

module.exports = { sin, cos, up, wave, circling };
