// The king of the scorpions, whom whole unions fight. It looks right.
const { INK, form, stroke, limb, shared, elements, animate } = require('./beast'),
  { sin, cos, circling } = require('./motion');
const f = 'scorpionKind',
  at = (x, y) => [x - 210, y - 428],
  low = (x, y) => at(x, y + 40);

// hips, knees and feet; the first two legs stand behind the body
const LEGS = [
  [240, 318, 236, 344, 232, 372],
  [288, 310, 306, 334, 304, 370],
  [196, 310, 166, 330, 158, 370],
  [164, 286, 120, 300, 100, 368],
];
const bones = [
  { name: 'shadow', at: at(220, 428), picture: `${f}/shadow` },
  { name: 'root', at: at(220, 414) },
  ...LEGS.map(([x, y], i) => ({ name: `leg${i}`, on: 'root', at: low(x, y), picture: `${f}/leg${i}` })),
  { name: 'torso', on: 'root', at: low(228, 250) },
  { name: 'tail', on: 'torso', at: at(168, 308), picture: `${f}/tail` },
  { name: 'sting', on: 'tail', at: at(136, 62), picture: `${f}/sting` },
  { name: 'arm1', on: 'torso', at: low(300, 214), picture: `${f}/arm1` },
  { name: 'claw1', on: 'arm1', at: low(364, 146), picture: `${f}/claw1` },
  { name: 'arm2', on: 'torso', at: low(318, 270), picture: `${f}/arm2` },
  { name: 'body', on: 'torso', at: low(228, 226), picture: `${f}/body` },
  { name: 'crown', on: 'body', at: low(236, 130), picture: `${f}/crown` },
  { name: 'eyes', on: 'body', at: low(250, 204), picture: `${f}/eyes`, rest: { sx: -1 } },
  { name: 'mouth', on: 'body', at: low(254, 266), picture: `${f}/mouth` },
  { name: 'claw2', on: 'arm2', at: low(372, 296), picture: `${f}/claw2` },
  ...['star1', 'star2', 'halo'].map(n => ({ name: n, on: 'body', at: low(236, 34), place: `${f}/${n.slice(0, 4)}` })),
];
const legs = { leg0: 0, leg1: 0.5, leg2: 0.55, leg3: 0.05 },
  loose = { tail: 3, sting: 5, arm1: 4, claw1: 5, arm2: 4, claw2: 5 };
const circle = turn => circling(`${f}/star`, turn, { width: 100, height: 22, size: 0.9, swing: 0.3 });
const base = animate({
  f,
  face: 1,
  legs,
  loose,
  step: 16,
  stride: 22,
  lean: 0.5,
  dizzy: { star1: circle(0), star2: circle(0.5), mouth: [[0, { sy: 0.7 }]] },
  angel: {
    crown: [
      [0, {}],
      [8, { y: -50, r: 20 }, 'in'],
      [18, { x: 90, y: 190, r: 130 }],
      [36, { x: 94, y: 190, r: 136 }],
    ],
    mouth: [[0, { sy: 0.5 }]],
  },
});
const blow = (hit, length, tracks) => ({
  frames: length,
  tracks: {
    mouth: [
      [0, {}],
      [hit - 8, { sy: 1.25 }],
      [hit, { sy: 1.35 }],
      [length, {}],
    ],
    ...tracks,
  },
});
const swing = (hit, length, a, b, c) => [
  [0, {}],
  [hit - 10, a],
  [hit - 4, b, 'in'],
  [hit, c, 'out'],
  [hit + 8, { ...c, r: (c.r || 0) * 0.6, x: (c.x || 0) * 0.5 }],
  [length, {}],
];
// from its second key on a bone is drawn at another place
const over = (place, keys) => keys.map(([frame, v, ease], i) => [frame, i === 1 ? { ...v, o: place } : v, ease]);

const king = {
  bones,
  animations: {
    stand: base.stand,
    move: base.move,
    dizzy: base.dizzy,
    angel: base.angel,
    // both claws snap shut over the prey, which feels it after a second and a half
    attack0: blow(45, 66, {
      torso: swing(45, 66, { x: -14, r: -4 }, { x: -20, r: -6 }, { x: 46, r: 6 }),
      arm1: swing(45, 66, { r: -34 }, { r: -44 }, { r: 34 }),
      claw1: swing(45, 66, { r: -22 }, { r: -30 }, { r: 34 }),
      arm2: swing(45, 66, { r: 26 }, { r: 34 }, { r: -26 }),
      claw2: swing(45, 66, { r: 20 }, { r: 28 }, { r: -34 }),
      tail: swing(45, 66, { r: -5 }, { r: -7 }, { r: 9 }),
    }),
    // it charges, a shadow ahead of itself
    attack1: blow(30, 50, {
      shadow: [
        [0, {}],
        [20, { x: -30 }],
        [26, { x: -40 }, 'in'],
        [30, { x: 150, sx: 1.2 }, 'out'],
        [50, {}],
      ],
      root: [
        [0, {}],
        [20, { x: -30, sy: 0.93, sx: 1.05 }],
        [26, { x: -40, sy: 0.9, sx: 1.07 }, 'in'],
        [30, { x: 150, sy: 1.04, sx: 1.08 }, 'out'],
        [38, { x: 90 }],
        [50, {}],
      ],
      arm1: swing(30, 50, { r: -16 }, { r: -20 }, { r: 28 }),
      arm2: swing(30, 50, { r: 12 }, { r: 16 }, { r: -18 }),
      tail: swing(30, 50, { r: 6 }, { r: 10 }, { r: -12 }),
    }),
    // the tail whips over its head
    attack2: blow(33, 54, {
      torso: swing(33, 54, { r: -5, x: -10 }, { r: -7, x: -14 }, { r: 9, x: 34 }),
      tail: over(16, swing(33, 54, { r: -16 }, { r: -22 }, { r: 48 })),
      sting: over(17, swing(33, 54, { r: -20 }, { r: -28 }, { r: 34 })),
      arm1: swing(33, 54, { r: -10 }, { r: -14 }, { r: 14 }),
      arm2: swing(33, 54, { r: 8 }, { r: 10 }, { r: -8 }),
    }),
  },
};

// the blow on the prey: two claws close round it and the venom splashes
const bullet = {
  bones: [
    { name: 'splash', at: [0, -90], picture: `${f}/splash` },
    { name: 'pinch1', at: [-74, -90], picture: `${f}/pinch` },
    { name: 'pinch2', at: [74, -90], picture: `${f}/pinch`, rest: { sx: -1 } },
    ...[0, 1, 2, 3, 4].map(i => ({ name: `drop${i}`, at: [0, -90], picture: `${f}/drop` })),
  ],
  animations: {
    attack: {
      frames: 32,
      tracks: {
        pinch1: [
          [0, { x: -110, r: -40, a: 0 }, 'in'],
          [4, { x: -70, r: -40 }],
          [9, { x: -76, r: -46 }, 'in'],
          [12, { x: 24, r: 14 }, 'out'],
          [22, { x: 16, r: 10 }],
          [29, { x: -30, a: 0 }],
        ],
        pinch2: [
          [0, { x: 110, r: 40, a: 0 }, 'in'],
          [4, { x: 70, r: 40 }],
          [9, { x: 76, r: 46 }, 'in'],
          [12, { x: -24, r: -14 }, 'out'],
          [22, { x: -16, r: -10 }],
          [29, { x: 30, a: 0 }],
        ],
        splash: [
          [0, { a: 0 }, 'hold'],
          [12, { sx: 0.3, sy: 0.3 }, 'out'],
          [17, { sx: 1.15, sy: 1.15 }],
          [26, { sx: 1.3, sy: 1.3, a: 0 }],
        ],
        ...Object.fromEntries(
          [0, 1, 2, 3, 4].map(i => [
            `drop${i}`,
            [
              [0, { a: 0 }, 'hold'],
              [12, { sx: 0.5, sy: 0.5 }, 'out'],
              [21, { x: 120 * cos(0.55 + i * 0.1), y: 110 * sin(0.55 + i * 0.1) }, 'in'],
              [31, { x: 160 * cos(0.55 + i * 0.1), y: 40, a: 0 }],
            ],
          ]),
        ),
      },
    },
  },
};

module.exports = kit => {
  const [tailStrokes, sting, stingShade, stingLine, stingGlint, rest] = elements(kit, 'boss-scorpion'),
    [
      ,
      claw1,
      claw1Shade,
      body,
      shade,
      glint,
      line,
      crown,
      crownShade,
      gem,
      ,
      mouth,
      teeth,
      tongue,
      claw2,
      claw2Shade,
      claw2Glint,
    ] = elements(kit, rest);
  const drawn =
      place =>
      (x, y, w, h, ...svg) => ({
        box: [...place(x, y), w, h],
        svg: `<g transform="translate(${place(0, 0).join(' ')})">${svg.join('')}</g>`,
      }),
    high = drawn(at),
    part = drawn(low),
    teal = '#1B7480';
  return {
    scorpionKind: {
      folder: 'COPYCHAR',
      mipmap: true,
      pictures: {
        ...shared(f, kit, 1.55),
        [`${f}/shadow`]: {
          local: true,
          box: [-190, -18, 380, 36],
          svg: `<ellipse rx="182" ry="14" fill="${INK}" opacity=".28"/>`,
        },
        ...Object.fromEntries(
          LEGS.map(([x, y, kx, ky, fx, fy], i) => [
            `${f}/leg${i}`,
            part(
              80,
              266,
              250,
              130,
              limb(`M${x} ${y}L${kx} ${ky}L${fx} ${fy}`, teal, 15, 10) +
                stroke(`M${fx} ${fy}L${fx} ${fy - 4}`, 15, '#FFC93C'),
            ),
          ]),
        ),
        [`${f}/tail`]: high(-6, 16, 190, 340, tailStrokes),
        [`${f}/sting`]: high(110, 6, 154, 98, sting, stingShade, stingLine, stingGlint),
        [`${f}/arm1`]: part(270, 108, 130, 134, limb('M300 214L352 176L372 138', teal, 22, 12)),
        [`${f}/arm2`]: part(290, 240, 124, 94, limb('M318 270L362 306L384 288', teal, 22, 12)),
        [`${f}/claw1`]: part(310, 32, 132, 136, claw1, claw1Shade),
        [`${f}/claw2`]: part(336, 180, 130, 150, claw2, claw2Shade, claw2Glint),
        [`${f}/body`]: part(106, 108, 248, 232, body, shade, glint, line),
        [`${f}/crown`]: part(160, 56, 146, 92, crown, crownShade, gem),
        [`${f}/mouth`]: part(194, 246, 120, 74, mouth, teeth, tongue),
        [`${f}/pinch`]: {
          local: true,
          box: [-70, -100, 140, 200],
          svg: form(
            'M-56 10C-60 -50 -20 -94 44 -88C20 -66 14 -44 20 -24C40 -16 40 4 22 12C18 40 30 62 48 76C-16 92 -54 ' +
              '62 -56 10Z',
            ['#2FA79B', teal, '#86E3C8'],
            'M-60 20C-20 50 20 50 60 30V100H-60Z',
            { glint: 'M-38 -20C-34 -40 -22 -56 -8 -64' },
          ),
        },
        [`${f}/splash`]: {
          local: true,
          box: [-100, -100, 200, 200],
          svg:
            `<path d="M0 -90L20 -40L66 -62L46 -16L92 4L44 22L60 68L16 44L-4 92L-22 46L-66 62L-46 18L-92 -2L-46 ` +
            `-20L-62 -66L-18 -42Z" fill="#B5EC7E" stroke="${INK}" stroke-width="8" stroke-linejoin="round"/>` +
            `<circle r="26" fill="#fff"/>`,
        },
        [`${f}/drop`]: {
          local: true,
          box: [-18, -18, 36, 36],
          svg: `<circle r="11" fill="#8FD14F" stroke="${INK}" stroke-width="6"/>`,
        },
      },
      figures: { scorpionKind: king, scropionBullet: bullet },
    },
  };
};
