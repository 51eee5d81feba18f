// The spiders of the spider city: one rig, four trades. They look left; the spy's place in the game asks for one that
// looks right.
const { INK, blob, limb, stroke, shared, before, after, animate, mirrored } = require('./beast');
const f = 'spider';
// `tool`: a library picture, its size, its middle as seen from the hand, how it is turned, and −1 to mirror it
const TRADES = {
  SpiderArcher: {
    skin: ['#7F72C4', '#56489A', '#BDB2EE'],
    tool: ['bow-and-arrow', 96, -14, -2, -45, -1],
    hit: 36,
    length: 50,
  },
  SpiderGuard: { skin: ['#4E8FB5', '#2F6488', '#A4D4EC'], tool: ['shield', 92, -14, 4, -6, 1], hit: 16, length: 32 },
  SpiderSpy: {
    skin: ['#6A6288', '#443C5E', '#A8A0C6'],
    tool: ['dagger', 84, -24, -24, 90, 1],
    hit: 12,
    length: 26,
    right: true,
  },
  SpiderWeaver: {
    skin: ['#C86A9B', '#93406F', '#F2B4D0'],
    tool: ['sewing-needle', 88, -22, -22, 90, 1],
    hit: 21,
    length: 40,
  },
};
// the legs of the right side: where they leave the body, knee, foot; those of the left are the same, mirrored, and one
// of them is the arm
const LEGS = [
  [44, -104, 92, -138, 116, -24],
  [46, -88, 78, -104, 88, -22],
  [34, -66, 54, -72, 58, -22],
  [16, -58, 26, -56, 26, -22],
];

function figure(name, { hit, length, right }) {
  const legs = LEGS.flatMap(([x, y], i) => [
    ...(i === 1 ? [] : [{ name: `leg${i}`, on: 'root', at: [-x, y], picture: `${name}/leg${i}`, rest: { sx: -1 } }]),
    { name: `leg${i + 4}`, on: 'root', at: [x, y], picture: `${name}/leg${i}` },
  ]);
  const bones = [
    ...before(f, { wide: 1.2 }),
    ...legs,
    { name: 'head', on: 'torso', at: [0, -94], picture: `${name}/body` },
    { name: 'eyes', on: 'head', at: [-8, -100], picture: `${f}/eyes` },
    { name: 'tool', on: 'torso', at: [-44, -72] },
    { name: 'held', on: 'tool', at: [-96, -62], picture: `${name}/tool` },
    { name: 'arm', on: 'tool', at: [-44, -72], picture: `${name}/arm` },
    ...after(f, [-4, -186]),
  ];
  const swing = [
    [0, {}],
    [hit - 8, { r: 40 }],
    [hit - 3, { r: 52 }, 'in'],
    [hit, { r: -34 }, 'out'],
    [hit + 6, { r: -20 }],
    [length, {}],
  ];
  const draw = [
      [0, {}],
      [10, { r: 8, x: 6 }],
      [hit - 4, { r: 10, x: 14 }, 'in'],
      [hit, { r: -4, x: -16 }, 'out'],
      [hit + 6, { x: -4 }],
      [length, {}],
    ],
    shield = [
      [0, {}],
      [hit - 6, { x: 14 }],
      [hit - 3, { x: 18 }, 'in'],
      [hit, { x: -34 }, 'out'],
      [length, {}],
    ];
  return {
    bones: right ? mirrored(bones) : bones,
    animations: animate({
      f,
      legs: { leg0: 0, leg5: 0.1, leg2: 0.5, leg7: 0.6, leg4: 0.5, leg6: 0, leg3: 0.25 },
      loose: { head: 2.5, tool: 4 },
      stride: 14,
      step: 15,
      hit,
      length,
      lean: 0.6,
      reach: name === 'SpiderArcher' || name === 'SpiderWeaver' ? 12 : 60,
      attack: { tool: name === 'SpiderArcher' ? draw : name === 'SpiderGuard' ? shield : swing },
    }),
  };
}

function drawings(name, { skin, tool: [tool, size, x, y, turn, flip] }, { lib }) {
  const more = {
    SpiderGuard:
      `<path d="M-56 -98C-52 -142 48 -142 52 -98C20 -112 -24 -112 -56 -98Z" fill="#A9B4C8" stroke="${INK}" ` +
      `stroke-width="9" stroke-linejoin="round"/>` +
      `<path d="M-6 -130V-150" stroke="${INK}" stroke-width="18" stroke-linecap="round"/>` +
      `<path d="M-6 -130V-150" stroke="#EF4459" stroke-width="7" stroke-linecap="round"/>`,
    SpiderSpy:
      `<path d="M46 -112L86 -130L76 -106L92 -92L50 -98Z" fill="#EF4459" stroke="${INK}" stroke-width="8" ` +
      `stroke-linejoin="round"/>` +
      stroke('M-54 -108Q-4 -128 52 -106', 27) +
      stroke('M-54 -108Q-4 -128 52 -106', 13, '#EF4459'),
    SpiderWeaver:
      stroke('M-40 -50Q2 -28 44 -50', 24) +
      stroke('M-40 -50Q2 -28 44 -50', 10, '#FFD24A') +
      stroke('M-24 -47L-22 -40M-8 -42L-7 -35M8 -41L8 -34M24 -44L26 -37', 4),
    SpiderArcher:
      `<path d="M-20 -132C-2 -166 40 -160 50 -128C30 -140 2 -142 -20 -132Z" fill="#58BE3F" stroke="${INK}" ` +
      `stroke-width="8" stroke-linejoin="round"/>` +
      `<path d="M36 -142C52 -168 70 -172 80 -168C74 -152 62 -140 46 -134Z" fill="#FFE08A" stroke="${INK}" ` +
      `stroke-width="7" stroke-linejoin="round"/>`,
  }[name];
  return {
    ...Object.fromEntries(
      LEGS.map(([jx, jy, kx, ky, fx, fy], i) => [
        `${name}/leg${i}`,
        {
          local: true,
          box: [-16, -60, 120, 160],
          svg: limb(`M0 0L${kx - jx} ${ky - jy}L${fx - jx} ${fy - jy}`, skin[1], 10, 6.5),
        },
      ]),
    ),
    [`${name}/body`]: {
      box: [-78, -190, 180, 164],
      svg:
        `<g transform="translate(0 -10)">${blob(0, -84, 60, 54, skin)}` +
        `<path d="M-44 -56Q-12 -40 22 -56L14 -44L6 -52L-2 -40L-10 -48L-18 -40L-26 -50L-36 -46Z" fill="#fff" ` +
        `stroke="${INK}" stroke-width="5" stroke-linejoin="round"/>${more}</g>`,
    },
    [`${name}/arm`]: { box: [-116, -92, 90, 60], svg: limb('M-44 -72L-70 -48L-96 -62', skin[0], 11, 7) },
    [`${name}/tool`]: {
      local: true,
      box: [-90, -90, 160, 160],
      svg:
        `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${flip} 1)">` +
        `${lib(tool, -size / 2, -size / 2, size, { line: 8 })}</g>`,
    },
  };
}

module.exports = kit => ({
  spider: {
    folder: 'COPYCHAR',
    mipmap: true,
    pictures: {
      ...shared(f, kit),
      ...Object.assign({}, ...Object.entries(TRADES).map(([n, t]) => drawings(n, t, kit))),
    },
    figures: Object.fromEntries(Object.entries(TRADES).map(([n, t]) => [n, figure(n, t)])),
  },
});
