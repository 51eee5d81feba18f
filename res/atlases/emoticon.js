// The 26 faces of the emoticon board and how each moves: six frames, shown twice.
const { f, frames } = require('./draw/shapes');

// face, motion, signs round it: [picture, motion]
const FACES = [
  ['beaming-face-with-smiling-eyes', 'bounce'],
  ['face-with-tears-of-joy', 'shake', ['droplet', 'sides']],
  ['smiling-face-with-heart-eyes', 'beat', ['red-heart', 'rise']],
  ['winking-face-with-tongue', 'sway'],
  ['smiling-face-with-sunglasses', 'nod', ['sparkles', 'blink']],
  ['face-blowing-a-kiss', 'lean', ['red-heart', 'fly']],
  ['partying-face', 'bounce', ['party-popper', 'blink']],
  ['thinking-face', 'sway', ['red-question-mark', 'blink']],
  ['face-with-rolling-eyes', 'sway'],
  ['smirking-face', 'lean'],
  ['loudly-crying-face', 'shake', ['droplet', 'sides']],
  ['crying-face', 'nod', ['droplet', 'fall']],
  ['pleading-face', 'beat'],
  ['sleeping-face', 'breathe', ['zzz', 'rise']],
  ['yawning-face', 'breathe'],
  ['pouting-face', 'rage', ['anger-symbol', 'blink']],
  ['face-with-steam-from-nose', 'rage', ['dashing-away', 'sides']],
  ['face-with-symbols-on-mouth', 'rage'],
  ['face-screaming-in-fear', 'tremble'],
  ['astonished-face', 'pop', ['red-exclamation-mark', 'blink']],
  ['face-with-spiral-eyes', 'turn', ['dizzy', 'rise']],
  ['face-with-head-bandage', 'sway'],
  ['nauseated-face', 'tremble'],
  ['hot-face', 'breathe', ['fire', 'blink']],
  ['cold-face', 'tremble', ['snowflake', 'fall']],
  ['smiling-face-with-horns', 'lean', ['fire', 'blink']],
];
// x, y, turn and size at a share of the loop (as an angle)
const MOTIONS = {
  bounce: a => [0, -7 * Math.abs(Math.sin(a)), 0, 1, 1 + 0.07 * Math.cos(2 * a)],
  shake: a => [5 * Math.sin(2 * a), -2 * Math.abs(Math.sin(a)), 6 * Math.sin(2 * a), 1],
  beat: a => [0, 0, 0, 1 + 0.07 * Math.sin(a) ** 2],
  sway: a => [3 * Math.sin(a), 0, 10 * Math.sin(a), 1],
  nod: a => [0, 4 * Math.sin(a), 0, 1],
  lean: a => [5 * Math.sin(a), 0, 8 * Math.sin(a), 1 + 0.03 * Math.sin(a)],
  breathe: a => [0, -3 * Math.sin(a), 0, 1 + 0.05 * Math.sin(a)],
  rage: a => [4 * Math.sin(3 * a + 1), 2 * Math.cos(2 * a), 0, 1 + 0.04 * Math.sin(a) ** 2],
  tremble: a => [4 * Math.sin(3 * a + 0.5), 0, 3 * Math.cos(3 * a), 1],
  pop: a => [0, -6 * Math.max(0, Math.sin(a)), 0, 1 + 0.1 * Math.max(0, Math.sin(a))],
  turn: a => [3 * Math.cos(a), 3 * Math.sin(a), 12 * Math.sin(a), 1],
};
// small signs: [x, y, size, opacity] each
const SIGNS = {
  sides: t => [
    [3, 62 + 26 * t, 22, 1 - t * t],
    [99, 62 + 26 * ((t + 0.5) % 1), 22, 1 - ((t + 0.5) % 1) ** 2],
  ],
  fall: t => [
    [84, 58 + 40 * t, 24, 1 - t * t],
    [14, 52 + 40 * ((t + 0.5) % 1), 18, 1 - ((t + 0.5) % 1) ** 2],
  ],
  rise: t => [
    [88, 34 - 28 * t, 18 + 10 * t, 1 - t * t],
    [96, 34 - 28 * ((t + 0.5) % 1), 14 + 8 * t, 1 - ((t + 0.5) % 1) ** 2],
  ],
  blink: t => [[86, 4, t % 0.5 < 0.3 ? 34 : 28, 1]],
  fly: t => [[82 + 14 * t, 66 - 44 * t, 18 + 10 * t, 1 - t * t * 0.6]],
};
module.exports = ({ kit }) => {
  const { lib, nine } = kit,
    sized = (svg, width, height = width) => ({ svg, width, height });
  const frame = ([face, motion, sign], i, n) => {
    const t = i / n,
      [x, y, turn, size, tall = size] = MOTIONS[motion](t * 2 * Math.PI);
    return sized(
      `<g transform="translate(${f(62 + x)} ${f(68 + y)}) rotate(${f(turn)}) scale(${size.toFixed(3)} ` +
        `${tall.toFixed(3)})">${lib(face, -46, -46, 92, { line: 4 })}</g>` +
        (sign
          ? SIGNS[sign[1]](t)
              .map(([sx, sy, s, o]) =>
                o > 0.1 ? `<g opacity="${f(o)}">${lib(sign[0], sx, sy, s, { line: 2.5 })}</g>` : '',
              )
              .join('')
          : ''),
      124,
    );
  };
  return {
    folder: 'BT',
    pictures: {
      bq1: sized(nine('plate', 0, 0, 612, 364).repeat(4), 612, 364), // nothing may shine through
      bq2: sized(nine('slot', 4, 4, 75, 75), 83),
      bq3: sized(nine('slot-on', 4, 4, 75, 75), 83),
      ...Object.fromEntries(FACES.map(([face], k) => [String(k + 1), sized(lib(face, 14, 13, 55, { line: 2.5 }), 83)])),
      ...Object.assign({}, ...FACES.map((face, k) => frames(`${k + 1}A00`, 6, (_, i) => frame(face, i, 6)))),
    },
  };
};
