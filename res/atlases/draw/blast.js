// The explosion of a shell, frame by frame: flash, spiked burst, puffs that swell, part and vanish, bits that fly out
// and fall.
const { f, random, polar, star, path, cloud, mix, out, within } = require('./shapes');

// radius: of what the shell destroys. bits(x, y, size, turn, i): one flying bit. colours: of the burst from outside in,
// and of the puffs
function blast(t, { x, y, radius: R, burst, puffs, bits, count = 9, seed = 1 }) {
  const rnd = random(seed),
    grow = out(within(t, 0, 0.22)),
    gone = within(t, 0.3, 0.52),
    turn = rnd() * 6;
  let o = '';
  // puffs: a ring that swells behind the burst, then breaks up outwards
  const born = within(t, 0.1, 0.45),
    thin = within(t, 0.5, 1),
    n = 11;
  if (born > 0) {
    const balls = Array.from({ length: n }, (_, i) => {
      const a = turn + (2 * Math.PI * i) / n + (rnd() - 0.5) * 0.35,
        big = 0.27 + 0.15 * rnd(),
        far = (0.42 + 0.3 * out(born) + 0.34 * thin) * R;
      const [bx, by] = polar(x, y, a, far);
      return [bx, by - R * 0.22 * thin, R * big * out(born) * (1 - thin ** (1.1 + 0.8 * rnd())) * 1.1];
    });
    if (thin < 0.3) balls.push([x, y, R * 0.62 * (1 - (thin / 0.3) * 0.5)]);
    o += cloud(balls, {
      base: mix(puffs[0], puffs[1], within(t, 0.35, 0.8)),
      shade: mix(puffs[2], puffs[3], within(t, 0.35, 0.8)),
      light: t < 0.8 ? '#FFF6E4' : '',
    });
  }
  // bits: fast at first, then they fall; they come out from behind the burst
  for (let i = 0; i < count; i++) {
    const a = turn + (2 * Math.PI * i) / count + rnd() * 0.5,
      speed = 0.75 + 0.55 * rnd(),
      fly = within(t, 0.08, 1),
      size = R * (0.15 + 0.07 * rnd()) * Math.min(1, 2.4 * (1 - fly));
    const [bx, by] = polar(x, y, a, R * (0.2 + speed * out(fly)));
    if (fly > 0 && size > 1.5)
      o += bits(f(bx), f(by + R * 0.45 * fly * fly), f(size), f(a * 57 + fly * 420 * (i % 2 ? 1 : -1)), i);
  }
  if (gone < 1) {
    const r = R * (0.55 + 0.67 * grow) * (1 - 0.62 * gone),
      hot = 0.85 - 0.25 * gone;
    o +=
      path(star(x, y, 11, r, r * 0.68, turn, 0.22), burst[0], 5) +
      path(star(x, y, 11, r * hot, r * hot * 0.64, turn + 0.05, 0.2), burst[1]) +
      path(star(x, y, 9, r * hot * 0.68, r * hot * 0.44, turn + 0.3, 0.2), burst[2]);
  }
  return o;
}
module.exports = { blast };
