// The butterfly queen and the blows that she sends to her prey. Her attacks go on as a hover after the blow has left,
// since the fight waits for the blow.
const { INK, form, stroke, shared, elements, animate } = require('./beast'),
  { wave, sin, cos } = require('./motion');
const f = 'Leien',
  at = (x, y) => [x - 210, y - 391];

const bones = [
  { name: 'shadow', at: [0, -14], picture: `${f}/shadow` },
  { name: 'root', at: [0, -14] },
  { name: 'torso', on: 'root', at: at(210, 200) },
  { name: 'lowright', on: 'torso', at: at(224, 204), picture: `${f}/low`, rest: { sx: -1 } },
  { name: 'lowleft', on: 'torso', at: at(196, 204), picture: `${f}/low` },
  { name: 'highright', on: 'torso', at: at(224, 186), picture: `${f}/high`, rest: { sx: -1 } },
  { name: 'highleft', on: 'torso', at: at(196, 186), picture: `${f}/high` },
  { name: 'feeler1', on: 'torso', at: at(190, 96), picture: `${f}/feeler` },
  { name: 'feeler2', on: 'torso', at: at(230, 96), picture: `${f}/feeler`, rest: { sx: -1 } },
  { name: 'tail', on: 'torso', at: at(210, 212), picture: `${f}/tail` },
  { name: 'head', on: 'torso', at: at(210, 200), picture: `${f}/head` },
  { name: 'eyes', on: 'head', at: at(205, 144), picture: `${f}/eyes` },
  { name: 'mouth', on: 'head', at: at(206, 192), picture: `${f}/mouth` },
  { name: 'charge', on: 'torso', at: at(120, 210), place: `${f}/charge` },
  ...['star1', 'star2', 'halo'].map(n => ({ name: n, on: 'head', at: at(210, 22), place: `${f}/${n.slice(0, 4)}` })),
];
// wings narrow as they beat towards us
const beat = (frames, times, k = 1) =>
  Object.fromEntries(
    [
      ['highleft', 0, 1],
      ['highright', 0, -1],
      ['lowleft', 0.07, 1],
      ['lowright', 0.07, -1],
    ].map(([n, late, side]) => [
      n,
      wave(
        frames,
        t => {
          const s = sin(times * t - late);
          return { sx: 0.82 + 0.2 * k * s, r: side * 5 * k * s, sy: 1 + 0.04 * s };
        },
        frames > 30 ? 2 : 1,
      ),
    ]),
  );
const float = (frames, times) => ({
  root: wave(frames, t => ({ y: -26 + 12 * sin(times * t - 0.15) }), 2),
  shadow: wave(frames, t => ({ sx: 0.95 - 0.04 * sin(times * t - 0.15) }), 3),
});
// she gathers force until `hit`, sends it, and floats on
function blow(hit, whirl) {
  const frames = hit + 64,
    calm = beat(frames, frames / 20);
  return {
    frames,
    tracks: {
      ...calm,
      root: [
        [0, { y: -26 }],
        [hit - 8, { y: -70 }],
        [hit - 3, { y: -76, sy: 1.04 }, 'in'],
        [hit, { y: -10, x: -30, sy: 0.95, sx: 1.05 }, 'out'],
        [hit + 12, { y: -34 }],
        [hit + 28, { y: -16 }],
        [hit + 46, { y: -36 }],
        [frames, { y: -26 }],
      ],
      torso: whirl
        ? [
            [0, {}],
            [8, { sx: 0.1 }, 'linear'],
            ...Array.from({ length: Math.floor((hit - 12) / 5) }, (_, i) => [
              12 + i * 5,
              { sx: i % 2 ? 1 : -1 },
              'linear',
            ]),
            [hit, { r: -10 }],
            [hit + 12, {}],
          ]
        : [
            [0, {}],
            [hit - 8, { r: 9 }],
            [hit - 3, { r: 11 }, 'in'],
            [hit, { r: -14 }, 'out'],
            [hit + 14, {}],
          ],
      feeler1: [
        [0, {}],
        [hit - 3, { r: 14 }, 'in'],
        [hit + 2, { r: -24 }],
        [hit + 14, {}],
      ],
      feeler2: [
        [0, {}],
        [hit - 3, { r: 14 }, 'in'],
        [hit + 3, { r: -24 }],
        [hit + 15, {}],
      ],
      mouth: [
        [0, {}],
        [hit - 8, { sy: 1.6 }],
        [hit + 10, {}],
      ],
      charge: [
        [0, { p: '' }, 'hold'],
        [6, { p: `${f}/charge`, sx: 0.1, sy: 0.1 }],
        [hit - 6, { sx: 1, sy: 1, r: 200 }, 'in'],
        [hit - 2, { sx: 1.25, sy: 1.25, r: 260 }, 'in'],
        [hit + 3, { x: -180, sx: 0.6, sy: 0.6, r: 320, a: 0 }],
      ],
    },
  };
}
const base = animate({ f, loose: { tail: 6, feeler1: 7, feeler2: 7, head: 2 }, stride: 24, lean: 0.6 }),
  circle = phase =>
    wave(
      20,
      t => ({
        p: `${f}/star`,
        x: 92 * cos(t + phase),
        y: 20 * sin(t + phase),
        sx: 0.9 + 0.3 * sin(t + phase),
        sy: 0.9 + 0.3 * sin(t + phase),
      }),
      1,
    );
const queen = {
  bones,
  animations: {
    stand: { ...base.stand, tracks: { ...base.stand.tracks, ...beat(60, 3), ...float(60, 1) } },
    move: { ...base.move, tracks: { ...base.move.tracks, ...beat(24, 2, 1.3), ...float(24, 1) } },
    attack: blow(36),
    skill0: blow(54, true),
    dizzy: {
      ...base.dizzy,
      tracks: { ...base.dizzy.tracks, ...beat(20, 2, 1.4), star1: circle(0), star2: circle(0.5) },
    },
    angel: { ...base.angel, tracks: { ...base.angel.tracks, ...beat(36, 2, 0.7) } },
  },
};

// Blows on the prey: the origin is the ground under its feet. Shown once.
const once = (frames, tracks) => ({ attack: { frames, tracks } });
const leienBullet = {
  bones: [
    { name: 'ring', at: [0, -110], picture: `${f}/ring` },
    { name: 'slash1', at: [0, -110], picture: `${f}/slash` },
    { name: 'slash2', at: [0, -110], picture: `${f}/slash`, rest: { sx: -1 } },
    ...[0, 1, 2, 3, 4, 5].map(i => ({ name: `mote${i}`, at: [0, -110], picture: `${f}/mote` })),
  ],
  animations: once(30, {
    ring: [
      [0, { sx: 0.2, sy: 0.2 }, 'out'],
      [12, { sx: 1, sy: 1 }],
      [20, { sx: 1.15, sy: 1.15, a: 0 }],
    ],
    slash1: [
      [0, { a: 0, sx: 0.2, x: 130, y: -90 }, 'in'],
      [4, { x: 40, y: -30 }, 'linear'],
      [8, { x: -30, y: 20 }, 'out'],
      [16, { x: -90, y: 60, a: 0 }],
    ],
    slash2: [
      [0, { a: 0 }, 'hold'],
      [6, { sx: 0.2, x: -130, y: -90 }, 'in'],
      [10, { x: -40, y: -30 }, 'linear'],
      [14, { x: 30, y: 20 }, 'out'],
      [22, { x: 90, y: 60, a: 0 }],
    ],
    ...Object.fromEntries(
      [0, 1, 2, 3, 4, 5].map(i => [
        `mote${i}`,
        [
          [0, { a: 0 }, 'hold'],
          [6, { sx: 0.4, sy: 0.4 }, 'out'],
          [22, { x: 170 * cos(i / 6), y: 130 * sin(i / 6), r: 120 }],
          [29, { x: 190 * cos(i / 6), y: 150 * sin(i / 6) + 20, a: 0 }],
        ],
      ]),
    ),
  }),
};
const RAIN = 11;
const starRain = {
  bones: [
    ...Array.from({ length: RAIN }, (_, i) => ({
      name: `burst${i}`,
      at: [560 * ((i * 0.618) % 1) - 280, -26],
      picture: `${f}/burst`,
    })),
    ...Array.from({ length: RAIN }, (_, i) => ({
      name: `star${i}`,
      at: [560 * ((i * 0.618) % 1) - 280, -40],
      picture: `${f}/fall`,
    })),
  ],
  animations: once(
    60,
    Object.fromEntries(
      Array.from({ length: RAIN }, (_, i) => i).flatMap(i => {
        const from = (1 + i * 3.4) | 0;
        return [
          [
            `star${i}`,
            [
              [0, { a: 0 }, 'hold'],
              [from, { x: 330, y: -900 }, 'linear'],
              [from + 12, {}, 'hold'],
              [from + 13, { a: 0 }],
            ],
          ],
          [
            `burst${i}`,
            [
              [0, { a: 0 }, 'hold'],
              [from + 12, { sx: 0.3, sy: 0.3 }, 'out'],
              [from + 17, { sx: 1.1, sy: 1.1 }],
              [from + 23, { sx: 1.3, sy: 1.3, a: 0 }],
            ],
          ],
        ];
      }),
    ),
  ),
};
const TURNS = 6;
const tornado = {
  bones: Array.from({ length: TURNS }, (_, i) => ({
    name: `turn${i}`,
    at: [0, -30 - i * 62],
    picture: `${f}/turn`,
    rest: { sx: 0.42 + i * 0.2, sy: 0.6 + i * 0.1 },
  })).concat([0, 1, 2, 3].map(i => ({ name: `leaf${i}`, at: [0, -70 - i * 84], picture: `${f}/leaf` }))),
  animations: once(60, {
    ...Object.fromEntries(
      Array.from({ length: TURNS }, (_, i) => [
        `turn${i}`,
        Array.from({ length: 16 }, (_, k) => [
          k * 4,
          {
            x: (10 + 9 * i) * sin(k / 5 - i * 0.13),
            sx: (k % 2 ? 1 : 0.9) * Math.min(1, 0.2 + k / 4),
            sy: Math.min(1, 0.2 + k / 4),
            a: Math.min(1, k / 2, (15 - k) / 3),
          },
          'linear',
        ]),
      ]),
    ),
    ...Object.fromEntries(
      [0, 1, 2, 3].map(i => [
        `leaf${i}`,
        Array.from({ length: 21 }, (_, k) => [
          k * 3,
          {
            x: (60 + 34 * i) * cos(k / 6 + i * 0.3),
            y: -k * 4,
            r: k * 40,
            a: Math.min(1, k / 3, (20 - k) / 4) * (sin(k / 6 + i * 0.3) > -0.5 ? 1 : 0.001),
          },
          'linear',
        ]),
      ]),
    ),
  }),
};

module.exports = kit => {
  const e = elements(kit, 'boss-butterfly'),
    part = (x, y, w, h, ...svg) => ({
      box: [...at(x, y), w, h],
      svg: `<g transform="translate(${at(0, 0).join(' ')})">${svg.join('')}</g>`,
    });
  // of each pair of wings the drawing of the left one is taken
  const wing = (jx, jy, outline, colour, spot, dots) => ({
      local: true,
      box: [-210, -200, 230, 380],
      svg:
        `<g transform="translate(${-jx} ${-jy})">` +
        `<path d="${outline}" fill="${colour}" stroke="${INK}" stroke-width="12" stroke-linejoin="round"/>${spot}` +
        `${dots}</g>`,
    }),
    dot = (x, y, r) =>
      `<circle cx="${x}" cy="${y}" r="${r}" fill="${INK}"/>` +
      `<circle cx="${x}" cy="${y}" r="${r * 0.53}" fill="#8FE3F2"/>`;
  const [, , , , , body, stripes, head, shade, outline] = e,
    pink = ['#FF6FA8', '#C23A78', '#FFD0E2'];
  const own = {
    ...shared(f, kit, 1.15),
    [`${f}/shadow`]: {
      local: true,
      box: [-150, -16, 300, 32],
      svg: `<ellipse rx="144" ry="13" fill="${INK}" opacity=".28"/>`,
    },
    [`${f}/high`]: wing(
      196,
      186,
      'M196 190C130 60 40 12 14 40C-4 70 10 170 60 200C100 220 160 214 196 190Z',
      '#EF4459',
      '<path d="M160 160C120 90 66 54 42 62C30 84 44 140 76 160C104 174 136 172 160 160Z" fill="#FFD24A"/>',
      dot(82, 112, 21),
    ),
    [`${f}/low`]: wing(
      196,
      204,
      'M196 200C130 196 62 226 56 280C54 330 90 366 126 356C168 344 192 260 196 200Z',
      '#FF8A2B',
      '',
      dot(110, 294, 22),
    ),
    [`${f}/feeler`]: { local: true, box: [-60, -90, 76, 106], svg: stroke('M0 -4L-26 -66Q-30 -76 -42 -70', 17) },
    [`${f}/tail`]: part(164, 198, 92, 166, body, stripes),
    [`${f}/head`]: part(130, 72, 160, 156, head, shade, outline),
    [`${f}/mouth`]: { local: true, box: [-28, -14, 58, 28], svg: stroke('M-18 -4Q0 8 20 -4', 8) },
    [`${f}/charge`]: {
      local: true,
      box: [-70, -70, 140, 140],
      svg:
        `<path d="M0 -62C14 -30 30 -14 62 0C30 14 14 30 0 62C-14 30 -30 14 -62 0C-30 -14 -14 -30 0 -62Z" ` +
        `fill="#FFE08A" stroke="${INK}" stroke-width="8" stroke-linejoin="round"/><circle r="18" fill="#fff"/>`,
    },
  };
  const effects = {
    [`${f}/ring`]: {
      local: true,
      box: [-150, -150, 300, 300],
      svg:
        '<circle r="136" fill="#F9A8D0" opacity=".25"/>' +
        '<circle r="132" fill="none" stroke="#FFD0E2" stroke-width="12"/>',
    },
    [`${f}/slash`]: {
      local: true,
      box: [-160, -110, 320, 220],
      svg:
        form('M140 -98C60 -60 -60 10 -146 92C-70 64 70 -10 140 -98Z', pink, '', { line: 7 }) +
        '<path d="M112 -74C50 -40 -40 14 -104 66C-50 44 50 -8 112 -74Z" fill="#fff" opacity=".8"/>',
    },
    [`${f}/mote`]: {
      local: true,
      box: [-34, -30, 68, 60],
      svg:
        `<path d="M0 0C-8 -26 -30 -24 -28 -8C-26 4 -12 4 0 0C-10 6 -20 14 -12 22C-4 26 0 12 0 0C0 12 4 26 12 22C20 ` +
        `14 10 6 0 0C12 4 26 4 28 -8C30 -24 8 -26 0 0Z" fill="#FFB72E" stroke="${INK}" stroke-width="5" ` +
        `stroke-linejoin="round"/>`,
    },
    [`${f}/fall`]: {
      local: true,
      box: [-60, -200, 170, 250],
      svg:
        '<path d="M-20 -22L92 -190L24 14Z" fill="#FFE9A8" opacity=".7"/>' +
        form(
          'M0 -44L13 -14L45 -11L21 10L28 41L0 25L-28 41L-21 10L-45 -11L-13 -14Z',
          ['#FFC93C', '#E8942A'],
          'M-50 16L50 4V50H-50Z',
          { line: 8 },
        ),
    },
    [`${f}/burst`]: {
      local: true,
      box: [-80, -80, 160, 110],
      svg:
        `<path d="M-70 20L-44 -8L-58 -40L-24 -28L0 -72L22 -28L56 -42L44 -8L70 20Z" fill="#FFE08A" stroke="#FF8A2B" ` +
        `stroke-width="7" stroke-linejoin="round"/>`,
    },
    [`${f}/turn`]: {
      local: true,
      box: [-170, -50, 340, 100],
      svg:
        `<ellipse rx="150" ry="34" fill="#BFE3F2" opacity=".55"/>` +
        stroke('M-146 -8C-120 30 110 34 148 0', 15, '#fff') +
        stroke('M-120 -22C-70 -36 70 -36 118 -24', 9, '#8CC3DE'),
    },
    [`${f}/leaf`]: {
      local: true,
      box: [-30, -22, 60, 44],
      svg: `<path d="M-24 4C-14 -18 12 -18 24 -6C14 16 -10 18 -24 4Z" fill="#8FD14F" stroke="${INK}" stroke-width="5"/>`,
    },
  };
  return {
    Leien: { folder: 'COPYCHAR', mipmap: true, pictures: own, figures: { Leien: queen } },
    LeienSkillEffect: {
      folder: 'COPYCHAR',
      mipmap: true,
      density: 1,
      pictures: effects,
      figures: { LeienBullet: leienBullet, starRain, tornado },
    },
  };
};
