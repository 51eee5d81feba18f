// Weddings: bursts of fireworks and confetti, and the opening of the ceremony. All are shown once, at their own size.
const { sin, cos } = require('./motion');

// fireworks: three rings of sparks fly out, slow down, sink and go out
const RINGS = [
  [14, 330, 1, 'gold'],
  [14, 250, 0.85, 'pink'],
  [10, 150, 0.7, 'blue'],
];
function firework() {
  const bones = [{ name: 'flash', at: [0, 0], picture: 'firework/flash' }],
    tracks = {
      flash: [
        [0, { sx: 0.2, sy: 0.2 }, 'out'],
        [5, { sx: 1.3, sy: 1.3 }],
        [13, { sx: 0, sy: 0, r: 45 }],
      ],
    };
  RINGS.forEach(([count, reach, size, colour], ring) => {
    for (let i = 0; i < count; i++) {
      const turn = (i + ring / 3) / count,
        name = `${colour}${i}`,
        far = reach * (i % 2 ? 1 : 0.9),
        x = k => k * far * cos(turn),
        y = k => k * far * sin(turn);
      bones.push({ name, at: [0, 0], picture: `firework/${colour}`, rest: { r: 360 * turn } });
      tracks[name] = [
        [0, { a: 0, sx: 0.3, sy: 0.3 }, 'hold'],
        [2 + ring, { x: x(0.08), y: y(0.08), sx: 0.6 * size, sy: 0.6 * size }, 'out'],
        [14 + ring, { x: x(0.78), y: y(0.78), sx: 1.25 * size, sy: size }, 'out'],
        [28 + ring * 2, { x: x(1), y: y(1) + 16, sx: 0.6 * size, sy: 0.8 * size }, 'in'],
        [42 + ring, { x: x(1.04), y: y(1.04) + 70, sx: 0.2, sy: 0.4, a: 0 }],
      ];
    }
  });
  for (let i = 0; i < 9; i++) {
    const turn = i * 0.382,
      far = 90 + 190 * ((i * 0.618) % 1),
      name = `star${i}`,
      from = 16 + ((i * 7) % 17);
    bones.push({ name, at: [far * cos(turn), far * sin(turn)], picture: 'firework/star' });
    tracks[name] = [
      [0, { sx: 0, sy: 0 }, 'hold'],
      [from, { sx: 0, sy: 0 }],
      [from + 4, { r: 45 }],
      [from + 9, { sx: 0, sy: 0, r: 90, y: 14 }],
    ];
  }
  return { bones, animations: { tmp: { frames: 45, tracks } } };
}

// confetti: a pop in the middle of the upper edge, then the papers flutter down
function papers() {
  const bones = [{ name: 'area', at: [0, 0], picture: 'colorpapers/area' }],
    tracks = {},
    colours = ['yellow', 'blue', 'pink', 'green'],
    middle = 320;
  for (let i = 0; i < 32; i++) {
    const name = `paper${i}`,
      end = 20 + 600 * ((i * 0.618) % 1),
      high = 30 + 150 * ((i * 0.414) % 1),
      low = 420 + 320 * ((i * 0.755) % 1),
      keys = [],
      swing = 22 + (i % 4) * 8,
      phase = i * 0.31;
    bones.push({ name, at: [middle, 150], picture: `colorpapers/${colours[i % 4]}` });
    for (let f = 0; f <= 90; f += 5) {
      const t = f / 90,
        up = Math.min(1, f / 20),
        fall = Math.max(0, (f - 15) / 75),
        k = 1 - (1 - up) ** 2;
      keys.push([
        f,
        {
          x: (end - middle) * (0.85 * k + 0.15 * t) + swing * sin(t * 2.2 + phase) * fall,
          y: -high * k + low * fall ** 1.25,
          r: 40 * sin(t * 1.7 + phase),
          sx: k && cos(t * (3 + (i % 3)) + phase) * 0.7 + 0.3,
          sy: 0.4 + 0.6 * k,
          a: Math.min(1, (1 - t) * 5),
        },
        'linear',
      ]);
    }
    tracks[name] = keys;
  }
  return { bones, animations: { tmp: { frames: 90, tracks } } };
}

// The opening: two rings swing in, stones up, meet and ring; a heart swells between them, small hearts rise. The
// stage's middle is 341.5, 384 points from the origin.
const M = [683, 768];
const HEART = [M[0], M[1] - 130];
const APART = 196;
function opening() {
  const bones = [
    { name: 'rays', at: HEART, picture: 'wedding/rays' },
    { name: 'heart', at: HEART, picture: 'wedding/heart' },
    { name: 'left', at: [M[0] - APART, M[1] + 50], picture: 'wedding/ring' },
    { name: 'right', at: [M[0] + APART, M[1] + 50], picture: 'wedding/ring' },
    { name: 'spark', at: [M[0], M[1] + 50], picture: 'wedding/spark' },
  ];
  const beats = rest =>
    [46, 58, 70].flatMap(f => [
      [f, { ...rest, sx: 1.1, sy: 1.1 }],
      [f + 6, rest],
    ]);
  const gone = { a: 0, sx: 1.7, sy: 1.7 };
  const ring = side => [
    [0, { x: 1050 * side, y: -160, r: 70 * side }, 'out'],
    [13, { x: 0, r: 4 * side }, 'out'],
    [18, { x: 44 * side, r: 22 * side }],
    [25, { r: 13 * side }],
    [40, { r: 9 * side, y: -10 }],
    [55, { r: 13 * side }],
    [70, { r: 9 * side, y: -10 }],
    [84, { r: 13 * side }],
    [99, { ...gone, r: 13 * side }],
  ];
  const tracks = {
    rays: [
      [0, { a: 0, sx: 0.3, sy: 0.3 }, 'hold'],
      [10, { a: 0, sx: 0.3, sy: 0.3 }],
      [22, { a: 0.8, r: 8 }, 'linear'],
      [84, { a: 0.8, r: 50 }],
      [99, { a: 0, r: 66 }],
    ],
    heart: [
      [0, { a: 0, sx: 0.1, sy: 0.1 }, 'hold'],
      [12, { sx: 0.1, sy: 0.1 }, 'out'],
      [20, { sx: 1.2, sy: 1.2 }],
      [27, {}],
      ...beats({}),
      [84, {}],
      [99, gone],
    ],
    left: ring(-1),
    right: ring(1),
    spark: [
      [0, { sx: 0, sy: 0 }, 'hold'],
      [11, { sx: 0, sy: 0 }, 'out'],
      [16, { sx: 1.5, sy: 1.5, r: 30 }],
      [24, { sx: 0, sy: 0, r: 80 }],
    ],
  };
  for (let i = 0; i < 18; i++) {
    const name = `small${i}`,
      x = 1100 * ((i * 0.618) % 1) - 550,
      rise = 160 * ((i * 0.414) % 1),
      from = 12 + i * 3,
      size = 0.5 + (i % 4) * 0.17;
    bones.splice(1, 0, { name, at: M, picture: 'wedding/small' });
    tracks[name] = [
      [0, { a: 0 }, 'hold'],
      [from, { x: x * 0.3, y: 60, sx: 0.1, sy: 0.1 }, 'out'],
      [from + 9, { x: x * 0.8, y: -60 - rise, sx: size, sy: size, r: -12 }],
      [from + 21, { x, y: -230 - rise, sx: size, sy: size, r: 12 }],
      [Math.min(99, from + 33), { x, y: -400 - rise, sx: size, sy: size, a: 0 }],
    ];
  }
  return { bones, animations: { tmp: { frames: 99, tracks } } };
}
// a gold ring with its stone at the top, round its middle
const goldRing =
  `<g fill="none"><circle r="180" stroke="#3A1828" stroke-width="108"/><circle r="180" stroke="#FFB72E" stroke-width="84"/>` +
  `<path d="M-218 40A222 222 0 0 0 218 40A218 142 0 0 1 -218 40Z" fill="#D9791C"/>` +
  `<path d="M-186 -66A198 198 0 0 1 -112 -163" stroke="#FFE08A" stroke-width="20" stroke-linecap="round"/></g>` +
  `<path d="M-60 -322H60L112 -262L0 -146L-112 -262Z" fill="#9ADCFF" stroke="#3A1828" stroke-width="12" ` +
  `stroke-linejoin="round"/><path d="M-105 -262H105L0 -154Z" fill="#35A3EE"/><path d="M-44 -262H44L0 -154Z" ` +
  `fill="#1C6BBE" opacity=".5"/><path d="M-40 -300H10" stroke="#fff" stroke-width="12" stroke-linecap="round"/>`;

const bigHeart =
  `<path d="M0 205C-120 120 -240 20 -240 -90C-240 -170 -180 -225 -115 -225C-60 -225 -20 -195 0 -150C20 -195 60 -225 115 ` +
  `-225C180 -225 240 -170 240 -90C240 20 120 120 0 205Z" fill="#EF4459" stroke="#3A1828" stroke-width="28" ` +
  `stroke-linejoin="round" paint-order="stroke"/>` +
  `<path d="M0 205C-110 128 -220 36 -238 -60C-190 40 -90 110 0 150C90 110 190 40 238 -60C220 36 110 128 0 205Z" ` +
  `fill="#B11F45"/><path d="M-190 -110C-186 -150 -156 -178 -120 -180" fill="none" stroke="#FF9FA0" stroke-width="20" ` +
  `stroke-linecap="round"/>`;

const spark = (a, b) => ({
  local: true,
  box: [-30, -12, 60, 24],
  svg:
    `<path d="M-28 0C-12 -5 4 -9 15 -9A9 9 0 0 1 15 9C4 9 -12 5 -28 0Z" fill="${a}"/>` +
    `<circle cx="15" r="5" fill="${b}"/>`,
});
const paper = colour => ({
  local: true,
  box: [-26, -16, 52, 34],
  svg:
    `<path d="M-23 -14L24 -10L23 15L-24 11Z" fill="${colour}"/>` +
    `<path d="M-24 11L23 15L23.5 4L-23.6 0Z" fill="#3A1828" opacity=".12"/>`,
});
const GLINT = 'M0 -20C2 -5 5 -2 20 0C5 2 2 5 0 20C-2 5 -5 2 -20 0C-5 -2 -2 -5 0 -20Z';
const around = (w, h, svg) => ({ local: true, box: [-w / 2, -h / 2, w, h], svg });

module.exports = ({ lib, put }) => ({
  firework: {
    folder: 'OTHER',
    density: 1,
    pictures: {
      'firework/flash': around(
        180,
        180,
        `<path d="${GLINT}" transform="rotate(45) scale(3)" fill="#FFC93C"/><path d="${GLINT}" ` +
          `transform="scale(4.3)" fill="#fff"/>`,
      ),
      'firework/gold': spark('#FFC93C', '#FFF7E0'),
      'firework/pink': spark('#FF6F9C', '#FFE3EC'),
      'firework/blue': spark('#5CC8F8', '#EAF8FF'),
      'firework/star': around(44, 44, `<path d="${GLINT}" fill="#fff"/>`),
      'colorpapers/area': { box: [0, 0, 640, 480], svg: '' },
      'colorpapers/yellow': paper('#FFC93C'),
      'colorpapers/blue': paper('#5CC8F8'),
      'colorpapers/pink': paper('#FF7D9C'),
      'colorpapers/green': paper('#8FD14F'),
    },
    figures: { firework: firework(), colorpapers: papers() },
  },
  weddingOpen: {
    folder: 'OTHER',
    density: 1,
    pictures: {
      'wedding/heart': around(560, 560, bigHeart),
      'wedding/ring': { local: true, box: [-240, -334, 480, 574], svg: goldRing },
      'wedding/small': around(130, 130, lib('red-heart', -54, -54, 108, { line: 7 })),
      'wedding/spark': around(
        200,
        200,
        '<path d="M0 -96C8 -22 22 -8 96 0C22 8 8 22 0 96C-8 22 -22 8 -96 0C-22 -8 -8 -22 0 -96Z" fill="#FFF6C8"/>',
      ),
      // short of the couple's antennae
      'wedding/rays': around(
        880,
        880,
        Array.from(
          { length: 14 },
          (_, i) =>
            `<path d="M0 0L-42 -310L0 -435L42 -310Z" fill="#FFE9A8" opacity=".75" ` +
            `transform="rotate(${(i * 360) / 14})"/>`,
        ).join(''),
      ),
    },
    figures: { weddingBeginAni: opening() },
  },
});
