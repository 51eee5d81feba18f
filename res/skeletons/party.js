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

// The opening: two rings roll in, meet and ring, a heart swells behind them, small hearts rise. The stage's middle is
// 341.5, 384 points from the origin.
const M = [683, 768];
function opening() {
  const bones = [
    { name: 'rays', at: M, picture: 'wedding/rays' },
    { name: 'heart', at: M, picture: 'wedding/heart' },
    { name: 'left', at: [M[0] - 96, M[1]], picture: 'wedding/ring' },
    { name: 'right', at: [M[0] + 96, M[1]], picture: 'wedding/ring' },
    { name: 'spark', at: [M[0], M[1] - 60], picture: 'wedding/spark' },
  ];
  const beat = [
      [64, { sx: 1.12, sy: 1.12 }],
      [70, {}],
      [76, { sx: 1.12, sy: 1.12 }],
      [82, {}],
    ],
    gone = { a: 0, sx: 1.7, sy: 1.7 };
  const tracks = {
    rays: [
      [0, { a: 0, sx: 0.3, sy: 0.3 }, 'hold'],
      [40, { a: 0, sx: 0.3, sy: 0.3 }],
      [54, { a: 0.8, r: 20 }, 'linear'],
      [84, { a: 0.8, r: 55 }],
      [99, { a: 0, r: 72, sx: 1.3, sy: 1.3 }],
    ],
    heart: [
      [0, { a: 0, sx: 0.1, sy: 0.1 }, 'hold'],
      [38, { sx: 0.1, sy: 0.1 }, 'out'],
      [48, { sx: 1.2, sy: 1.2 }],
      [55, {}],
      ...beat,
      [99, gone],
    ],
    left: [
      [0, { x: -1050, r: -900 }, 'out'],
      [34, { r: 0 }, 'out'],
      [40, { x: -34, r: -16 }],
      [48, {}],
      [84, {}],
      [99, gone],
    ],
    right: [
      [0, { x: 1050, r: 900 }, 'out'],
      [34, { r: 0 }, 'out'],
      [40, { x: 34, r: 16 }],
      [48, {}],
      [84, {}],
      [99, gone],
    ],
    spark: [
      [0, { sx: 0, sy: 0 }, 'hold'],
      [32, { sx: 0, sy: 0 }, 'out'],
      [37, { sx: 1.5, sy: 1.5, r: 30 }],
      [46, { sx: 0, sy: 0, r: 80 }],
    ],
  };
  for (let i = 0; i < 14; i++) {
    const name = `small${i}`,
      x = 1100 * ((i * 0.618) % 1) - 550,
      rise = 160 * ((i * 0.414) % 1),
      from = 42 + ((i * 5) % 24),
      size = 0.5 + (i % 4) * 0.17;
    bones.splice(1, 0, { name, at: M, picture: 'wedding/small' });
    tracks[name] = [
      [0, { a: 0 }, 'hold'],
      [from, { x: x * 0.3, y: 60, sx: 0.1, sy: 0.1 }, 'out'],
      [from + 12, { x: x * 0.8, y: -60 - rise, sx: size, sy: size, r: -12 }],
      [from + 24, { x, y: -230 - rise, sx: size, sy: size, r: 12 }],
      [Math.min(99, from + 36), { x, y: -400 - rise, sx: size, sy: size, a: 0 }],
    ];
  }
  return { bones, animations: { tmp: { frames: 99, tracks } } };
}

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
      'wedding/heart': around(560, 560, lib('red-heart', -250, -250, 500, { line: 14 })),
      'wedding/ring': around(330, 330, lib('ring', -145, -145, 290, { line: 10 })),
      'wedding/small': around(130, 130, lib('red-heart', -54, -54, 108, { line: 7 })),
      'wedding/spark': around(
        200,
        200,
        '<path d="M0 -96C8 -22 22 -8 96 0C22 8 8 22 0 96C-8 22 -22 8 -96 0C-22 -8 -8 -22 0 -96Z" fill="#FFF6C8"/>',
      ),
      'wedding/rays': around(
        1000,
        1000,
        Array.from(
          { length: 14 },
          (_, i) =>
            `<path d="M-12 -180L-50 -490L50 -490L12 -180Z" fill="#FFE9A8" opacity=".75" ` +
            `transform="rotate(${(i * 360) / 14})"/>`,
        ).join(''),
      ),
    },
    figures: { weddingBeginAni: opening() },
  },
});
