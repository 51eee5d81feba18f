// Life on the hall's buildings. The hall stretches each figure over a box of its screen positions, so each has a clear
// picture as large as that box; its upper left corner is the figure's origin. All play "tmp" over and over.
const { wave, sin } = require('./motion');

const area = (w, h) => ({ box: [0, 0, w, h], svg: '' });
const puff = (a, b) =>
  `<path d="M9 30C0 28 0 16 9 15C8 5 22 1 27 9C34 2 46 9 42 18C50 22 46 33 37 32C32 38 14 38 9 30Z" fill="${a}"/>` +
  `<path d="M9 30C5 29 3 26 3 23C14 29 32 28 45 22C47 28 43 33 37 32C32 38 14 38 9 30Z" fill="${b}"/>`;
const star = c => `<path d="M10 0C11 7 13 9 20 10C13 11 11 13 10 20C9 13 7 11 0 10C7 9 9 7 10 0Z" fill="${c}"/>`;

// Puffs leave one place one after another, grow, drift and fade: each bone plays the same path, a part of the loop
// later.
function smoke(picture, size, from, to, count, frames) {
  const bones = [{ name: 'area', at: [0, 0], picture: `${picture}/area` }],
    tracks = {};
  for (let i = 0; i < count; i++) {
    const name = `puff${i}`,
      drift = t => [
        from[0] + (to[0] - from[0]) * t + 4 * sin(t + i / count) * t,
        from[1] + (to[1] - from[1]) * (1 - (1 - t) ** 1.6),
      ];
    bones.push({ name, at: [24, 18], picture: `${picture}/puff` });
    tracks[name] = wave(
      frames,
      u => {
        const t = (u + i / count) % 1,
          [x, y] = drift(t),
          k = size * (0.35 + 0.65 * t);
        return {
          x: x - 24,
          y: y - 18,
          sx: k,
          sy: k,
          r: 14 * sin(t / 2 + i / count),
          a: Math.min(1, t * 5, (1 - t) * 1.8),
        };
      },
      3,
    );
  }
  return { bones, animations: { tmp: { frames, loop: true, tracks } } };
}

// the sign of the shop: a glint runs round the golden coin
const twinkle = (at, from, length, size) =>
  [
    [0, { sx: 0, sy: 0 }, 'hold'],
    ...(from ? [[from, { sx: 0, sy: 0 }]] : []),
    [from + length / 2, { sx: size, sy: size, r: 45 }],
    [from + length, { sx: 0, sy: 0, r: 90 }],
  ].filter((k, i, all) => !i || k[0] > all[i - 1][0]);
const shopLight = {
  bones: [
    { name: 'area', at: [0, 0], picture: 'shopLight/area' },
    { name: 'glow', at: [30, 30], picture: 'shopLight/glow' },
    { name: 'shine', at: [30, 30], picture: 'shopLight/shine' },
    ...[
      [14, 16],
      [47, 20],
      [40, 45],
    ].map((at, i) => ({ name: `star${i}`, at, picture: 'shopLight/star', shift: [at[0] - 10, at[1] - 10] })),
  ],
  animations: {
    tmp: {
      frames: 90,
      loop: true,
      tracks: {
        glow: wave(90, t => ({
          a: 0.6 + 0.35 * sin(2 * t),
          sx: 0.92 + 0.08 * sin(2 * t),
          sy: 0.92 + 0.08 * sin(2 * t),
          r: 45 * t,
        })),
        shine: [
          [0, { a: 0, x: -10 }, 'hold'],
          [50, { a: 0, x: -10 }],
          [56, { a: 0.9, x: -4 }, 'linear'],
          [62, { a: 0.9, x: 5 }],
          [68, { a: 0, x: 11 }],
        ],
        star0: twinkle(0, 8, 24, 1),
        star1: twinkle(1, 60, 26, 1.15),
        star2: twinkle(2, 30, 22, 0.8),
      },
    },
  },
};

// The eyes of the haunted stump, laid exactly over those of its picture (100 × 32 units of the drawing in 68 × 22
// points): they peer about, flare up and blink.
const K = 0.68,
  stump = svg => `<g transform="scale(${K}) translate(-78 -107.4)">${svg}</g>`,
  INK = '#3A1828';
const lids = 'M82 112L116 126C112 140 90 140 82 112ZM174 112L140 126C144 140 166 140 174 112Z';
const eye = x => [(x - 78) * K, (127 - 107.4) * K];
const copyEye = {
  bones: [
    { name: 'eyes', at: [0, 0], picture: 'copyEye/eyes' },
    { name: 'flare', at: [0, 0], picture: 'copyEye/flare' },
    ...[102, 154].map((x, i) => ({ name: `pupil${i}`, at: eye(x), picture: 'copyEye/pupil', shift: eye(x) })),
    { name: 'rims', at: [0, 0], picture: 'copyEye/rims' },
    { name: 'shut', at: [0, 0], place: 'copyEye/shut' },
  ],
  animations: {
    tmp: {
      frames: 150,
      loop: true,
      tracks: {
        flare: [
          [0, { a: 0 }],
          [84, { a: 0 }],
          [92, {}],
          [104, { a: 0.5 }],
          [110, {}],
          [128, { a: 0 }],
        ],
        ...Object.fromEntries(
          [0, 1].map(i => [
            `pupil${i}`,
            [
              [0, {}],
              [18, {}],
              [23, { x: -4 }],
              [46, { x: -4 }],
              [52, { x: 4, y: 0.5 }],
              [78, { x: 4, y: 0.5 }],
              [84, {}],
              [92, { sx: 0.7, sy: 1.15 }],
              [128, {}],
            ],
          ]),
        ),
        shut: [
          [0, {}],
          [12, { p: 'copyEye/shut' }],
          [16, { p: '' }],
          [134, { p: 'copyEye/shut' }],
          [137, { p: '' }],
          [140, { p: 'copyEye/shut' }],
          [143, { p: '' }],
        ],
      },
    },
  },
};

// A gull on its way to the right: three beats, then it glides.
const beat = (t, high, low) =>
  t < 0.6
    ? (high + low) / 2 + ((high - low) / 2) * Math.cos((2 * Math.PI * t) / 0.2)
    : high + (low - high) * 0.35 * Math.sin((Math.PI * (t - 0.6)) / 0.4);
const outlined = d => `<path d="${d}" fill="none" stroke="${INK}" stroke-width="7" stroke-linejoin="round"/>`;
const haiou = {
  bones: [
    { name: 'bird', at: [50, 40] },
    { name: 'far', on: 'bird', at: [52, 38], picture: 'haiou/far' },
    { name: 'body', on: 'bird', at: [50, 40], picture: 'haiou/body' },
    { name: 'near', on: 'bird', at: [48, 39], picture: 'haiou/near' },
  ],
  animations: {
    tmp: {
      frames: 60,
      loop: true,
      tracks: {
        bird: wave(60, t => ({ y: -0.04 * beat(t - 0.03 < 0 ? t + 0.97 : t - 0.03, 100, -100), r: -8 }), 2),
        near: wave(60, t => ({ sy: beat(t, 1, -0.75) }), 1),
        far: wave(60, t => ({ sy: beat(t, 1, -0.7) }), 1),
      },
    },
  },
};

module.exports = () => ({
  hallAni: {
    folder: 'CHAR',
    pictures: {
      'shopLight/area': area(60, 60),
      'copySmoke/area': area(90, 90),
      'forgeSmoke/area': area(64, 72),
      'copySmoke/puff': { box: [0, 0, 48, 37], svg: puff('#C9A9EA', '#B595DA') },
      'forgeSmoke/puff': { box: [0, 0, 48, 37], svg: puff('#FFFFFF', '#E6E6EC') },
      'shopLight/star': { box: [0, 0, 20, 20], svg: star('#FFFDF0') },
      'shopLight/glow': {
        box: [0, 0, 60, 60],
        svg: Array.from(
          { length: 10 },
          (_, i) => `<path d="M26.5 7L30 0L33.5 7Q30 6 26.5 7Z" fill="#FFF6B8" transform="rotate(${i * 36} 30 30)"/>`,
        ).join(''),
      },
      'shopLight/shine': {
        box: [18, 12, 24, 36],
        svg: '<path d="M33 16L38 18L27 44L22 42Z" fill="#fff" opacity=".8"/>',
      },
      'copyEye/eyes': { box: [0, 0, 68, 22], svg: stump(`<path d="${lids}" fill="#FFEC5C"/>`) },
      'copyEye/flare': { box: [0, 0, 68, 22], svg: stump(`<path d="${lids}" fill="#FF7A3C"/>`) },
      'copyEye/rims': {
        box: [0, 0, 68, 22],
        svg: stump(`<path d="${lids}" fill="none" stroke="${INK}" stroke-width="5" stroke-linejoin="round"/>`),
      },
      'copyEye/shut': {
        box: [0, 0, 68, 22],
        svg: stump(
          `<path d="${lids}" fill="#7A5A98" stroke="#7A5A98" stroke-width="5.5" stroke-linejoin="round"/>` +
            `<path d="M84 119Q98 134 114 127M172 119Q158 134 142 127" fill="none" stroke="${INK}" ` +
            `stroke-width="5.5" stroke-linecap="round"/>`,
        ),
      },
      'copyEye/pupil': { box: [-4, -6, 8, 12], svg: `<ellipse rx="2.8" ry="4.4" fill="${INK}"/>` },
      'haiou/body': {
        box: [0, 22, 108, 36],
        svg:
          outlined(
            'M4 44L22 37C34 30 58 28 74 30C80 26 90 27 92 34C92 38 88 41 82 42C70 52 44 54 26 46ZM91 32L102 36L91 38Z',
          ) +
          '<path d="M4 44L22 37C34 30 58 28 74 30C80 26 90 27 92 34C92 38 88 41 82 42C70 52 44 54 26 46Z" ' +
          'fill="#fff"/>' +
          '<path d="M4 44L22 42C44 50 66 48 86 40C84 42 83 42 82 42C70 52 44 54 26 46Z" fill="#CBD9E6"/>' +
          '<path d="M91 32L102 36L91 38Z" fill="#F59A2B"/><circle cx="85" cy="33" r="2.2" fill="#3A1828"/>',
      },
      // the wings' outlines are open where they grow from the body
      'haiou/near': {
        box: [0, -18, 68, 62],
        svg:
          outlined('M62 38C54 14 34 -6 6 -12C16 2 24 26 38 40') +
          '<path d="M62 38C54 14 34 -6 6 -12C16 2 24 26 38 40Z" fill="#F4F8FB"/>' +
          '<path d="M6 -12C16 2 24 26 38 40L46 39.5C36 22 24 2 6 -12Z" fill="#B9CADB"/>' +
          '<path d="M6 -12C10 -6 13 0 17 8L27 1C21 -5 14 -10 6 -12Z" fill="#5C6B80"/>',
      },
      'haiou/far': {
        box: [30, -18, 66, 62],
        svg:
          outlined('M44 38C52 16 66 -2 90 -10C82 4 76 24 66 38') +
          '<path d="M44 38C52 16 66 -2 90 -10C82 4 76 24 66 38Z" fill="#D6E2EC"/>' +
          '<path d="M90 -10C86 -4 84 2 81 9L73 3C78 -3 84 -8 90 -10Z" fill="#5C6B80"/>',
      },
    },
    figures: {
      shopLight,
      copyEye,
      haiou,
      copySmoke: smoke('copySmoke', 1, [45, 74], [50, 18], 3, 96),
      forgeSmoke: smoke('forgeSmoke', 0.85, [32, 62], [24, 17], 3, 84),
    },
  },
});
