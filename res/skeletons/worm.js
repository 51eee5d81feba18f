// The crawlers of the sky city. They look left.
const { INK, GROUND, blob, form, limb, stroke, shared, before, after, animate } = require('./beast'),
  { wave, sin, up } = require('./motion');
const f = 'worm';
const GREEN = ['#3FCF6B', '#1E9A5C', '#A6F0A0'],
  PINK = ['#F58C8C', '#D15F72', '#FFC3BC'],
  SAND = ['#F3AD61', '#D0823F', '#FFD79C'],
  SHELL = ['#A5654B', '#7C4335', '#D39670'],
  RED = ['#F0424B', '#B81F45', '#FF9FA0'],
  DARK = ['#4A3A48', '#2E2030', '#83707F'],
  TEAL = ['#1FA88A', '#11706B', '#7FE3C4'];
const seen = (box, svg) => ({ box, svg });
const mouth = (x, y) =>
  stroke(`M${x - 15} ${y}Q${x} ${y + 9} ${x + 14} ${y - 1}`, 7) +
  `<path d="M${x - 6} ${y + 4}L${x - 2} ${y + 14}L${x + 4} ${y + 4}Z" fill="#fff" stroke="${INK}" ` +
  `stroke-width="4" stroke-linejoin="round"/>`;

// Links of a body follow each other: each rises a little after the one before it.
const crawl = (links, frames, high, along = 7) =>
  Object.fromEntries(
    links.map((n, i) => [
      n,
      wave(frames, t => ({ y: -high * up(sin(t - i * 0.13)), x: along * sin(t - i * 0.13 + 0.2) }), 1),
    ]),
  );

const LINKS = [
  [96, -46, 27],
  [62, -50, 32],
  [22, -54, 36],
  [-16, -80, 35],
];
const caterpillar = {
  bones: [
    ...before(f, { wide: 0.74, under: 58 }),
    ...LINKS.map(([x, y], i) => ({
      name: `link${i}`,
      on: i < 3 ? 'root' : 'torso',
      at: [x, y],
      picture: `${f}/link${i}`,
    })),
    { name: 'head', on: 'torso', at: [-30, -100], picture: `${f}/caterpillar` },
    { name: 'feeler1', on: 'head', at: [-66, -172], picture: `${f}/feeler` },
    { name: 'feeler2', on: 'head', at: [-24, -176], picture: `${f}/feeler`, shift: [42, -4] },
    { name: 'eyes', on: 'head', at: [-56, -136], picture: `${f}/eyes` },
    ...after(f, [-44, -214], 'head'),
  ],
  animations: animate({
    f,
    loose: { head: 4, feeler1: 9, feeler2: 9 },
    stride: 20,
    reach: 40,
    move: crawl(['link3', 'link2', 'link1', 'link0'], 20, 20),
    stand: crawl(['link3', 'link2', 'link1', 'link0'], 60, 4, 0),
  }),
};

// lives in its heap of earth and takes it along
const worm = {
  bones: [
    ...before(f, { wide: 0.9 }),
    { name: 'neck1', on: 'torso', at: [6, -34], picture: `${f}/neck1` },
    { name: 'neck2', on: 'neck1', at: [4, -74], picture: `${f}/neck2` },
    { name: 'neck3', on: 'neck2', at: [-4, -112], picture: `${f}/neck3` },
    { name: 'head', on: 'neck3', at: [-10, -140], picture: `${f}/worm` },
    { name: 'eyes', on: 'head', at: [-26, -172], picture: `${f}/eyes` },
    { name: 'spit', on: 'head', at: [-70, -148], place: `${f}/spit` },
    { name: 'heap', on: 'root', at: [0, GROUND], picture: `${f}/heap` },
    ...after(f, [-14, -238], 'head'),
  ],
  animations: animate({
    f,
    loose: { neck1: 4, neck2: 6, neck3: 7, head: 4 },
    hit: 21,
    length: 40,
    reach: 16,
    stride: 24,
    move: {
      heap: wave(24, t => ({ sx: 1 + 0.08 * sin(2 * t), sy: 1 - 0.12 * sin(2 * t) }), 2),
      torso: wave(24, t => ({ y: 26 * up(sin(t)), x: -6 * sin(t) }), 2),
    },
    attack: {
      neck1: [
        [0, {}],
        [13, { r: 12 }],
        [18, { r: 15 }, 'in'],
        [21, { r: -10 }, 'out'],
        [40, {}],
      ],
      neck2: [
        [0, {}],
        [14, { r: 16 }],
        [18, { r: 20 }, 'in'],
        [21, { r: -14 }, 'out'],
        [40, {}],
      ],
      neck3: [
        [0, {}],
        [14, { r: 14 }],
        [18, { r: 18 }, 'in'],
        [21, { r: -12 }, 'out'],
        [40, {}],
      ],
      head: [
        [0, {}],
        [12, { sx: 1.1, sy: 1.1 }],
        [18, { r: 6, sx: 1.2, sy: 1.16 }, 'in'],
        [21, { r: -8, sx: 0.95, sy: 0.95 }, 'out'],
        [40, {}],
      ],
      spit: [
        [0, { p: '' }, 'hold'],
        [20, { p: `${f}/spit`, sx: 0.4, sy: 0.4 }, 'out'],
        [24, { x: -50, y: -10 }, 'linear'],
        [27, { x: -90, y: -14, a: 0 }],
      ],
    },
  }),
};

const snail = {
  bones: [
    ...before(f, { wide: 1.15 }),
    { name: 'foot', on: 'torso', at: [0, GROUND], picture: `${f}/foot` },
    { name: 'shell', on: 'torso', at: [36, -40], picture: `${f}/shell` },
    { name: 'stalk1', on: 'torso', at: [-76, -118], picture: `${f}/stalk` },
    { name: 'stalk2', on: 'torso', at: [-42, -118], picture: `${f}/stalk`, shift: [34, 0] },
    { name: 'eyes', on: 'torso', at: [-62, -158], picture: `${f}/eyes` },
    ...after(f, [-40, -226]),
  ],
  animations: animate({
    f,
    loose: { shell: 2.5, stalk1: 3, stalk2: 3 },
    stride: 30,
    reach: 54,
    lean: 0.3,
    move: {
      foot: wave(30, t => ({ sx: 1 + 0.07 * sin(t), sy: 1 - 0.04 * sin(t) }), 2),
      shell: wave(30, t => ({ r: 4 * sin(t - 0.2), x: -4 * sin(t) }), 2),
    },
  }),
};

const leg = (name, x, on = 'root') => ({ name, on, at: [x, -46], picture: `${f}/leg`, shift: [x, 0] });
const ladybug = {
  bones: [
    ...before(f, { wide: 0.8 }),
    leg('leg1', -34),
    leg('leg3', 36),
    leg('leg2', 2),
    { name: 'wing', on: 'torso', at: [48, -96], picture: `${f}/gauze` },
    { name: 'head', on: 'torso', at: [-50, -78], picture: `${f}/ladyhead` },
    { name: 'back', on: 'torso', at: [10, -50], picture: `${f}/lady` },
    { name: 'feeler1', on: 'head', at: [-74, -126], picture: `${f}/feeler`, shift: [-8, 46] },
    { name: 'feeler2', on: 'head', at: [-44, -130], picture: `${f}/feeler`, shift: [22, 42] },
    { name: 'eyes', on: 'head', at: [-66, -90], picture: `${f}/eyes` },
    ...after(f, [-30, -194]),
  ],
  animations: animate({
    f,
    legs: { leg1: 0, leg2: 0.33, leg3: 0.66 },
    loose: { head: 3, feeler1: 8, feeler2: 8, wing: 5 },
    stride: 14,
    reach: 70,
    hit: 14,
    length: 28,
  }),
};

const beetle = {
  bones: [
    ...before(f, { wide: 0.85 }),
    leg('leg1', -40),
    leg('leg3', 52),
    leg('leg2', 6),
    { name: 'back', on: 'torso', at: [16, -50], picture: `${f}/beetle` },
    { name: 'head', on: 'torso', at: [-46, -72], picture: `${f}/beetlehead` },
    { name: 'eyes', on: 'head', at: [-68, -90], picture: `${f}/eyes` },
    ...after(f, [-20, -206]),
  ],
  animations: animate({
    f,
    legs: { leg1: 0, leg2: 0.33, leg3: 0.66 },
    loose: { head: 4, back: 1 },
    stride: 20,
    reach: 60,
    hit: 18,
    length: 34,
    attack: {
      head: [
        [0, {}],
        [12, { r: -16 }],
        [15, { r: -20 }, 'in'],
        [18, { r: 26 }, 'out'],
        [24, { r: 18 }],
        [34, {}],
      ],
    },
  }),
};

module.exports = kit => ({
  worm: {
    folder: 'COPYCHAR',
    mipmap: true,
    pictures: {
      ...shared(f, kit),
      ...Object.fromEntries(
        LINKS.map(([x, y, r], i) => [
          `${f}/link${i}`,
          seen(
            [x - r - 8, y - r - 8, 2 * r + 16, 2 * r + 24],
            limb(`M${x - 10} ${y + r - 4}V${y + r + 2}M${x + 12} ${y + r - 4}V${y + r + 2}`, GREEN[1], 8, 6) +
              blob(x, y, r, r, GREEN),
          ),
        ]),
      ),
      [`${f}/caterpillar`]: seen([-112, -182, 120, 104], blob(-50, -130, 50, 44, GREEN) + mouth(-66, -100)),
      [`${f}/feeler`]: seen(
        [-102, -216, 56, 54],
        limb('M-66 -172Q-70 -196 -86 -200', GREEN[1], 5, 6) +
          `<circle cx="-88" cy="-202" r="8" fill="#FFC93C" stroke="${INK}" stroke-width="6"/>`,
      ),
      [`${f}/neck1`]: seen([-34, -90, 84, 80], blob(6, -50, 32, 30, PINK)),
      [`${f}/neck2`]: seen([-36, -124, 80, 76], blob(2, -86, 32, 30, PINK)),
      [`${f}/neck3`]: seen([-46, -160, 84, 80], blob(-6, -120, 33, 31, PINK)),
      [`${f}/worm`]: seen(
        [-76, -216, 120, 108],
        blob(-16, -162, 48, 46, PINK) +
          `<ellipse cx="-46" cy="-134" rx="12" ry="9" fill="#7A1420" stroke="${INK}" stroke-width="6"/>`,
      ),
      [`${f}/spit`]: {
        local: true,
        box: [-24, -18, 48, 36],
        svg:
          `<path d="M-18 2C-18 -10 -6 -13 4 -10C14 -8 20 -4 20 2C10 12 -16 16 -18 2Z" fill="#B5EC7E" ` +
          `stroke="${INK}" stroke-width="5"/>`,
      },
      [`${f}/heap`]: seen(
        [-84, -66, 168, 60],
        form(
          'M-74 -14C-70 -40 -46 -34 -38 -48C-22 -60 -8 -44 8 -52C28 -60 34 -40 48 -40C66 -38 72 -26 76 -14Z',
          ['#9A6238', '#6E4128'],
          'M-90 -24H90V0H-90Z',
        ) + '<circle cx="-20" cy="-32" r="5" fill="#C48A58"/><circle cx="26" cy="-30" r="6" fill="#C48A58"/>',
      ),
      [`${f}/foot`]: seen(
        [-116, -138, 244, 132],
        form(
          'M-98 -104C-98 -130 -30 -134 -26 -102C-22 -66 -6 -56 30 -54H86C108 -54 118 -30 120 -16H-66C-92 -16 -98 ' +
            '-40 -98 -104Z',
          SAND,
          'M-110 -36H130V0H-110ZM-44 -120C-34 -96 -40 -60 0 -50L-10 -100Z',
          { glint: 'M-84 -98C-82 -110 -74 -114 -66 -116' },
        ) + mouth(-72, -76),
      ),
      [`${f}/stalk`]: seen([-92, -172, 32, 64], limb('M-76 -118V-152', SAND[0], 10, 7)),
      [`${f}/shell`]: seen(
        [-42, -170, 168, 148],
        blob(42, -94, 70, 64, SHELL) +
          stroke('M40 -92C40 -106 62 -104 62 -86C62 -62 18 -62 18 -94C18 -130 84 -132 88 -88', 11, '#5C2E27'),
      ),
      [`${f}/leg`]: seen([-18, -56, 36, 50], limb('M0 -46L-2 -24', DARK[0], 8, 6) + limb('M-9 -20H4', DARK[0], 4, 5)),
      [`${f}/lady`]: seen(
        [-62, -166, 156, 130],
        form('M-46 -44C-58 -110 -20 -156 26 -156C74 -154 92 -96 84 -44Z', RED, 'M-70 -72H100V-30H-70Z', {
          glint: 'M-28 -112C-20 -130 -6 -138 8 -141',
        }) +
          stroke('M-38 -48C-48 -104 -22 -142 10 -155', 7) +
          '<g fill="#3A1828"><circle cx="6" cy="-98" r="13"/><circle cx="48" cy="-120" r="11"/>' +
          '<circle cx="56" cy="-74" r="12"/><circle cx="14" cy="-62" r="9"/></g>',
      ),
      [`${f}/ladyhead`]: seen(
        [-112, -142, 104, 110],
        blob(-58, -86, 44, 44, DARK) + stroke('M-84 -60Q-70 -52 -58 -60', 7, '#fff'),
      ),
      [`${f}/gauze`]: seen(
        [40, -152, 84, 70],
        `<path d="M46 -100C60 -140 100 -150 116 -138C118 -118 90 -96 46 -92Z" fill="#C8F5FA" opacity=".85" ` +
          `stroke="${INK}" stroke-width="7" stroke-linejoin="round"/>`,
      ),
      [`${f}/beetle`]: seen(
        [-62, -180, 186, 146],
        form('M-48 -44C-64 -116 -18 -168 36 -168C90 -166 120 -104 110 -44Z', TEAL, 'M-70 -76H130V-30H-70Z', {
          glint: 'M-20 -126C-10 -142 4 -150 20 -152',
        }) +
          stroke('M36 -166C60 -130 66 -90 60 -48', 7) +
          stroke('M92 -112C100 -92 102 -76 100 -60', 8, '#FFC93C'),
      ),
      [`${f}/beetlehead`]: seen(
        [-160, -204, 160, 168],
        limb('M-84 -120C-96 -158 -128 -170 -136 -190M-110 -152L-144 -150', TEAL[1], 15, 8) +
          blob(-58, -86, 48, 46, TEAL) +
          mouth(-74, -54),
      ),
    },
    figures: { Caterpillar: caterpillar, Worm: worm, Snail: snail, Ladybug: ladybug, Beetle: beetle },
  },
});
