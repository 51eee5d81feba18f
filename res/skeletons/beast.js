// What monsters share: forms in the style of the ants, and the animations that the fights ask of every monster.
// Monsters are drawn like the ants, in a space of their own: (0, 0) is the point of the ground that the game knows,
// soles at −15.
const { wave, sin, cos, up, circling } = require('./motion');
const INK = '#3A1828',
  GROUND = -15;

let count = 0;
// an ellipse in three tones: [base, shade, light]
function blob(x, y, rx, ry, [base, shade, light], { line = 10, turn = 0 } = {}) {
  const id = `blob-${count++}`,
    shape = `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}"`;
  return (
    `<g${turn ? ` transform="rotate(${turn} ${x} ${y})"` : ''}><clipPath id="${id}">${shape}/></clipPath>` +
    `${shape} fill="${shade}"/><g clip-path="url(#${id})">` +
    `<ellipse cx="${x}" cy="${y - ry * 0.42}" rx="${rx * 1.25}" ry="${ry}" fill="${base}"/></g>` +
    (light
      ? `<path d="M${x - rx * 0.62} ${y - ry * 0.2}C${x - rx * 0.55} ${y - ry * 0.55} ${x - rx * 0.3} ` +
        `${y - ry * 0.7} ${x - rx * 0.05} ${y - ry * 0.74}" fill="none" stroke="${light}" ` +
        `stroke-width="${Math.max(6, rx * 0.16)}" stroke-linecap="round"/>`
      : '') +
    `${shape} fill="none" stroke="${INK}" stroke-width="${line}"/></g>`
  );
}
// any closed path in two tones: `cut` is what lies in the shade, `inside` is drawn within the outline
function form(d, [base, shade, light], cut, { line = 10, glint, inside = '' } = {}) {
  const id = `form-${count++}`;
  return (
    `<clipPath id="${id}"><path d="${d}"/></clipPath><path d="${d}" fill="${base}"/>` +
    `${cut ? `<path d="${cut}" fill="${shade}" clip-path="url(#${id})"/>` : ''}` +
    `${inside && `<g clip-path="url(#${id})">${inside}</g>`}` +
    `${glint ? `<path d="${glint}" fill="none" stroke="${light}" stroke-width="9" stroke-linecap="round"/>` : ''}` +
    `<path d="${d}" fill="none" stroke="${INK}" stroke-width="${line}" stroke-linejoin="round"/>`
  );
}
// a limb along a path
const limb = (d, colour, wide = 14, line = 8) =>
  `<path d="${d}" fill="none" stroke="${INK}" stroke-width="${wide + 2 * line}" stroke-linecap="round" ` +
  `stroke-linejoin="round"/>` +
  `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${wide}" stroke-linecap="round" ` +
  `stroke-linejoin="round"/>`;
const stroke = (d, wide = 8, colour = INK) =>
  `<path d="${d}" fill="none" stroke="${colour}" stroke-width="${wide}" stroke-linecap="round" ` +
  `stroke-linejoin="round"/>`;

// Eyes as a bone of their own: open, shut, and spirals for whoever was hit. They look to the left.
const EYES = [-55, -34, 110, 68];
const swirl = (x, y) =>
  `<ellipse cx="${x}" cy="${y}" rx="22" ry="21" fill="#fff" stroke="${INK}" stroke-width="6"/>` +
  stroke(
    `M${x + 1} ${y}C${x + 1} ${y - 5} ${x - 7} ${y - 5} ${x - 7} ${y + 1}C${x - 7} ${y + 9} ${x + 8} ${y + 9} ` +
      `${x + 9} ${y - 1}C${x + 9} ${y - 12} ${x - 5} ${y - 14} ${x - 12} ${y - 7}`,
    4.5,
  );
const shared = (f, { put }, size = 1) => {
  const sized = ([x, y, w, h], svg) => ({
    local: true,
    box: [x, y, w, h].map(n => Math.round(n * size)),
    svg: size === 1 ? svg : `<g transform="scale(${size})">${svg}</g>`,
  });
  return {
    [`${f}/eyes`]: sized(EYES, put('eyes-mean', -55, -34, 110, 60)),
    [`${f}/shut`]: sized(EYES, stroke('M-48 -2Q-28 14 -8 0M2 0Q24 14 44 -2', 9)),
    [`${f}/dizzy`]: sized(EYES, swirl(-27, 2) + swirl(24, 2)),
    [`${f}/star`]: sized(
      [-22, -22, 44, 44],
      `<path d="M0 -16L5 -6L16 -5L8 3L10 14L0 9L-10 14L-8 3L-16 -5L-5 -6Z" fill="#FFD24A" stroke="${INK}" ` +
        `stroke-width="5" stroke-linejoin="round"/>`,
    ),
    [`${f}/halo`]: sized(
      [-50, -22, 100, 44],
      `<ellipse rx="40" ry="12" fill="none" stroke="${INK}" stroke-width="17"/>` +
        `<ellipse rx="40" ry="12" fill="none" stroke="#FFE08A" stroke-width="7"/>`,
    ),
    [`${f}/shadow`]: sized([-90, -13, 180, 26], `<ellipse rx="84" ry="11" fill="${INK}" opacity=".28"/>`),
  };
};
// the outermost elements of a part (or of one of its groups, given as text), to hang them on bones of their own
function elements({ parts }, id) {
  const out = [];
  let depth = 0;
  for (const [tag] of (parts.get(id)?.text ?? id)
    .trim()
    .replace(/^<[^>]*>|<\/\w+>$/g, '')
    .matchAll(/<[^>]+>/g)) {
    if (!depth) out.push('');
    out[out.length - 1] += tag;
    depth += tag.startsWith('</') ? -1 : tag.endsWith('/>') ? 0 : 1;
  }
  return out;
}

// First and last bones of every monster. The shadow lies `under` what touches the ground and is no wider: on a slope the
// rest of it would hang in the air. `top` is the middle of what circles over a stunned head.
const before = (f, { wide = 1, under = 0, lean = [0, -40] } = {}) => [
  { name: 'shadow', at: [under, GROUND], picture: `${f}/shadow`, rest: { sx: wide } },
  { name: 'root', at: [0, GROUND] },
  { name: 'torso', on: 'root', at: lean },
];
const after = (f, top, on = 'torso') => [
  { name: 'star1', on, at: top, place: `${f}/star` },
  { name: 'star2', on, at: top, place: `${f}/star` },
  { name: 'halo', on, at: top, place: `${f}/halo` },
];

// The animations of a monster.
//   face     −1 looks left, 1 right                           legs    { bone: phase }, phases in turns
//   loose    { bone: degrees }: sways, one after another       eyes    the bone that shows f/eyes
//   lean     how much it leans, 1 when left out                hover   how high it floats up and down
//   hit      frame at which the attack strikes, of `length`    reach   how far it lunges
//   attack, move, stand, dizzy: { bone: keys } in place of what this gives
function animate({
  f,
  face = -1,
  legs = {},
  loose = {},
  eyes = 'eyes',
  hit = 16,
  length = 32,
  reach = 46,
  step = 28,
  stride = 18,
  hover = 0,
  lean = 1,
  ...own
}) {
  const names = Object.keys(loose),
    sway = (frames, k, times, every) =>
      Object.fromEntries(
        names.map((n, i) => [n, wave(frames, t => ({ r: k * loose[n] * sin(times * t - i * 0.09) }), every)]),
      );
  const look = (...keys) => (eyes ? { [eyes]: keys.map(([frame, p]) => [frame, p ? { p: `${f}/${p}` } : {}]) } : {});
  const stand = {
    root: wave(60, t => ({ sy: 1 + 0.022 * sin(2 * t), sx: 1 - 0.016 * sin(2 * t), y: hover * sin(t) })),
    torso: wave(60, t => ({ r: 1.2 * sin(t) })),
    ...sway(60, 1, 2, 3),
    ...look([0], [44, 'shut'], [48, 'eyes']),
  };
  const move = {
    root: wave(
      stride,
      t => ({ y: -7 * up(sin(2 * t)) + hover * sin(t), sy: 1 + 0.04 * sin(2 * t), sx: 1 - 0.03 * sin(2 * t) }),
      2,
    ),
    torso: wave(stride, t => ({ r: lean * face * (4 + 2 * sin(2 * t)) }), 2),
    ...sway(stride, 1.5, 2, 2),
    ...Object.fromEntries(
      Object.entries(legs).map(([n, phase]) => [
        n,
        wave(stride, t => ({ r: -face * step * sin(t + phase), y: -9 * up(-cos(t + phase)) }), 1),
      ]),
    ),
  };
  const ready = Math.max(4, hit - 8),
    dash = [
      [0, {}],
      [ready, { x: -face * 16 }],
      [hit - 3, { x: -face * 22 }, 'in'],
      [hit, { x: face * reach }, 'out'],
      [hit + 5, { x: face * reach * 0.7 }],
      [length, {}],
    ];
  const squash = [
    {},
    { sy: 0.93, sx: 1.05 },
    { sy: 0.9, sx: 1.07 },
    { sy: 1.06, sx: 0.96 },
    { sy: 0.97, sx: 1.02 },
    {},
  ];
  const attack = {
    shadow: dash,
    root: dash.map(([frame, v, ease], i) => [frame, { ...v, ...squash[i] }, ease]),
    torso: [
      [0, {}],
      [ready, { r: -face * 9 * lean }],
      [hit - 3, { r: -face * 11 * lean }, 'in'],
      [hit, { r: face * 10 * lean }, 'out'],
      [hit + 5, { r: face * 4 * lean }],
      [length, {}],
    ],
    ...Object.fromEntries(
      names.map((n, i) => [
        n,
        [
          [0, {}],
          [ready + (i % 3), { r: face * loose[n] }],
          [hit - 2, { r: face * 1.3 * loose[n] }, 'out'],
          [hit + 2 + (i % 3), { r: -face * 2 * loose[n] }],
          [length, {}],
        ],
      ]),
    ),
  };
  const circle = turn => circling(`${f}/star`, turn, { width: 46, height: 12, size: 0.8, swing: 0.25 });
  const dizzy = {
    root: [
      [0, { x: -face * 12, sy: 0.9, sx: 1.06 }, 'out'],
      [4, { x: -face * 18 }],
      [20, {}],
    ],
    torso: wave(20, t => ({ r: lean * (-face * 6 + 6 * sin(2 * t)) }), 2),
    ...sway(20, 1.8, 2, 2),
    ...look([0, 'dizzy']),
    star1: circle(0),
    star2: circle(0.5),
  };
  const angel = {
    shadow: [
      [6, {}],
      [36, { sx: 0.5, a: 0.4 }],
    ],
    root: [
      [0, {}, 'out'],
      [4, { sy: 0.72, sx: 1.16 }],
      [9, { sy: 1.06, sx: 0.96 }],
      [13, {}],
      [36, { y: -110 }],
    ],
    torso: [
      [0, {}],
      [5, { r: -face * 10 }],
      [16, { r: face * 4 }],
      [27, { r: -face * 4 }],
      [36, {}],
    ],
    ...sway(36, 1.2, 2, 3),
    ...look([0, 'dizzy'], [10, 'shut']),
    halo: [
      [0, { p: '' }, 'hold'],
      [10, { p: `${f}/halo`, sx: 0.2, sy: 0.2 }, 'out'],
      [15, { sx: 1.15, sy: 1.15 }],
      [19, {}],
      [36, {}],
    ],
  };
  return {
    stand: { frames: 60, loop: true, tracks: { ...stand, ...own.stand } },
    move: { frames: stride, loop: true, tracks: { ...move, ...own.move } },
    attack: { frames: length, tracks: { ...attack, ...own.attack } },
    dizzy: { frames: 20, tracks: { ...dizzy, ...own.dizzy } },
    angel: { frames: 36, tracks: { ...angel, ...own.angel } },
  };
}

// the same monster looking the other way
const mirrored = bones => [
  { name: 'mirror', at: [0, 0], rest: { sx: -1 } },
  ...bones.map(b => (b.on ? b : { ...b, on: 'mirror' })),
];

module.exports = { elements, mirrored, INK, GROUND, blob, form, limb, stroke, shared, before, after, animate };
