// The dragon of the first fight. It flies, looks left, and breathes its ball of fire 1.2 s after it began to draw
// breath.
const { INK, form, limb, stroke, shared, after, animate } = require('./beast'),
  { wave, sin, cos } = require('./motion');
const f = 'dragon',
  GREEN = ['#35BF72', '#15845A', '#A6EFA8'],
  BELLY = '#FFE08A',
  PINK = '#F2538F';

// wings sweep down fast and come up slowly
const beat = (frames, times) =>
  Object.fromEntries(
    [
      ['wing1', 0, 1],
      ['wing2', 0.06, 0.92],
    ].map(([n, late, k]) => [
      n,
      wave(
        frames,
        t => {
          const u = times * t - late,
            s = cos(u + 0.08 * sin(u));
          return { sy: (0.8 + 0.2 * s) * k, r: 34 - 40 * s, sx: 0.95 + 0.05 * s };
        },
        1,
      ),
    ]),
  );
const lift = (frames, times, high) => ({ root: wave(frames, t => ({ y: high * sin(times * t - 0.12) }), 1) });

const HIT = 36,
  LENGTH = 52,
  keys = (a, b, c, d = {}) => [
    [0, {}],
    [18, a],
    [31, b, 'in'],
    [HIT, c, 'out'],
    [43, d],
    [LENGTH, {}],
  ];
const dragon = {
  bones: [
    { name: 'shadow', at: [-30, 2], picture: `${f}/shadow`, rest: { sx: 1.2 } },
    { name: 'root', at: [0, -20] },
    { name: 'torso', on: 'root', at: [-50, -110] },
    { name: 'wing2', on: 'torso', at: [-74, -152], picture: `${f}/wing`, rest: { sx: 1.15, sy: 1.15, r: -14 } },
    { name: 'tail', on: 'torso', at: [20, -96], picture: `${f}/tail` },
    { name: 'tip', on: 'tail', at: [104, -62], picture: `${f}/tip` },
    { name: 'foot2', on: 'torso', at: [-84, -62], picture: `${f}/foot` },
    { name: 'neck', on: 'torso', at: [-104, -134], picture: `${f}/neck` },
    { name: 'body', on: 'torso', at: [-50, -110], picture: `${f}/body` },
    { name: 'foot1', on: 'torso', at: [-22, -58], picture: `${f}/foot` },
    { name: 'head', on: 'neck', at: [-172, -218] },
    { name: 'mane', on: 'head', at: [-160, -236], picture: `${f}/mane` },
    { name: 'fire', on: 'head', at: [-282, -206], place: `${f}/fire` },
    { name: 'jaw', on: 'head', at: [-196, -208], picture: `${f}/jaw` },
    { name: 'skull', on: 'head', at: [-172, -218], picture: `${f}/head` },
    { name: 'eyes', on: 'head', at: [-212, -250], picture: `${f}/eyes` },
    { name: 'wing1', on: 'torso', at: [-34, -140], picture: `${f}/wing`, rest: { sx: 1.25, sy: 1.25 } },
    ...after(f, [-200, -340], 'head'),
  ],
  animations: animate({
    f,
    loose: { tail: 5, tip: 9, neck: 3, head: 4, mane: 4, foot1: 6, foot2: 6 },
    stride: 24,
    hit: HIT,
    length: LENGTH,
    reach: 20,
    stand: { ...beat(60, 3), ...lift(60, 3, 8) },
    move: { ...beat(24, 2), ...lift(24, 2, 10) },
    dizzy: { ...beat(20, 1), jaw: [[0, { r: -18 }]] },
    angel: { ...beat(36, 3), jaw: [[0, { r: -18 }]] },
    attack: {
      ...beat(LENGTH, 3),
      root: keys({ x: 18, y: -8 }, { x: 28, y: -12 }, { x: -34, y: 4 }, { x: -20 }),
      torso: keys({ r: 6 }, { r: 10 }, { r: -8 }, { r: -4 }),
      neck: keys({ r: 14 }, { r: 24 }, { r: -12 }, { r: -8 }),
      head: keys({ r: 6 }, { r: 14 }, { r: -8 }, { r: -4 }),
      body: keys({ sx: 1.05, sy: 1.05 }, { sx: 1.12, sy: 1.1 }, { sx: 0.95, sy: 0.96 }),
      jaw: [
        [0, {}],
        [31, { r: -4 }, 'in'],
        [HIT, { r: -34 }],
        [44, { r: -26 }],
        [LENGTH, {}],
      ],
      fire: [
        [0, { p: '' }, 'hold'],
        [33, { p: `${f}/fire`, sx: 0.2, sy: 0.2 }, 'out'],
        [38, { sx: 1.15, sy: 1.1, x: -18 }],
        [43, { x: -50, a: 0 }],
      ],
    },
  }),
};

module.exports = kit => {
  const seen = (box, svg) => ({ box, svg });
  return {
    dragon: {
      folder: 'COPYCHAR',
      mipmap: true,
      pictures: {
        ...shared(f, kit),
        [`${f}/wing`]: {
          local: true,
          box: [-16, -170, 190, 190],
          svg: form(
            'M0 4C-6 -70 22 -130 88 -158C86 -132 98 -118 122 -116C112 -94 122 -70 150 -62C126 -50 120 -30 130 ' +
              '-8C90 -26 40 -18 0 4Z',
            [PINK, '#B92A6B', '#FFB0CE'],
            'M0 4L88 -158L60 -20L122 -116L90 -20L150 -62L130 0Z',
            { glint: 'M14 -44C18 -80 34 -108 58 -126' },
          ),
        },
        [`${f}/tail`]: seen(
          [4, -140, 128, 110],
          form(
            'M14 -134C62 -136 106 -112 122 -74C124 -54 110 -42 94 -48C72 -62 42 -64 12 -62Z',
            GREEN,
            'M0 -84C50 -92 90 -76 130 -40H0Z',
          ),
        ),
        [`${f}/tip`]: seen(
          [84, -92, 84, 70],
          form(
            'M98 -76C112 -86 126 -84 134 -74C144 -84 152 -86 160 -82C162 -50 142 -30 118 -32C100 -36 90 -56 98 -76Z',
            [PINK, '#B92A6B'],
            'M90 -56C112 -44 140 -46 166 -66V-20H90Z',
          ),
        ),
        [`${f}/foot`]: {
          local: true,
          box: [-44, -20, 74, 64],
          svg:
            limb('M0 0L-6 18', GREEN[1], 24, 8) +
            form('M-32 36C-36 18 -12 12 4 16C18 20 20 36 14 36Z', GREEN, 'M-40 30H30V50H-40Z', { line: 8 }) +
            stroke('M-22 36V30M-10 36V29', 5, '#FFF3DC'),
        },
        [`${f}/neck`]: seen(
          [-222, -270, 160, 180],
          limb('M-96 -124C-118 -150 -136 -190 -172 -218', GREEN[0], 58, 10) +
            stroke('M-116 -116C-138 -144 -156 -180 -188 -204', 17, BELLY),
        ),
        [`${f}/body`]: seen(
          [-148, -190, 196, 156],
          form(
            'M-50 -180C6 -180 40 -152 40 -110C40 -66 4 -42 -52 -42C-108 -42 -140 -70 -140 -112C-140 -154 -104 ' +
              '-180 -50 -180Z',
            GREEN,
            'M-150 -88C-90 -50 0 -54 50 -100V-30H-150Z',
            {
              glint: 'M-60 -162C-36 -166 -14 -162 4 -152',
              inside:
                `<path d="M-146 -150C-112 -128 -84 -92 -70 -36H-150Z" fill="${BELLY}"/>` +
                stroke('M-136 -110L-104 -118M-126 -82L-86 -92M-112 -58L-74 -66', 6, '#E0A84A'),
            },
          ),
        ),
        [`${f}/jaw`]: seen(
          [-290, -222, 110, 60],
          form(
            'M-278 -206H-188C-186 -184 -208 -172 -236 -172C-260 -174 -276 -186 -278 -206Z',
            [GREEN[1], '#0E6646'],
            'M-290 -190H-180V-160H-290Z',
          ) +
            `<path d="M-262 -206L-256 -218L-248 -206ZM-238 -206L-232 -216L-226 -206Z" fill="#fff" stroke="${INK}" ` +
            `stroke-width="4" stroke-linejoin="round"/>`,
        ),
        [`${f}/head`]: seen(
          [-304, -350, 196, 156],
          limb('M-196 -286C-190 -310 -176 -322 -160 -326M-160 -280C-152 -302 -142 -310 -128 -312', '#FFC93C', 10, 7) +
            form(
              'M-294 -232C-294 -252 -272 -262 -252 -264C-242 -290 -214 -300 -188 -298C-152 -296 -130 -268 -134 ' +
                '-236C-136 -210 -160 -200 -186 -202H-272C-288 -204 -294 -216 -294 -232Z',
              GREEN,
              'M-300 -222C-240 -212 -180 -210 -130 -236V-190H-300Z',
            ) +
            `<ellipse cx="-276" cy="-240" rx="6" ry="5" fill="${INK}"/>` +
            stroke('M-286 -212Q-240 -204 -196 -208', 6),
        ),
        [`${f}/mane`]: seen(
          [-180, -330, 90, 150],
          form(
            'M-168 -300C-148 -318 -128 -314 -118 -322C-116 -300 -110 -290 -98 -284C-110 -272 -108 -258 -98 ' +
              '-248C-114 -244 -116 -226 -110 -212C-134 -208 -152 -214 -168 -226Z',
            [PINK, '#B92A6B'],
            'M-170 -240C-140 -236 -120 -250 -90 -262V-190H-170Z',
          ),
        ),
        [`${f}/fire`]: {
          local: true,
          box: [-110, -52, 120, 104],
          svg:
            form(
              'M0 0C-20 -34 -56 -40 -92 -44C-84 -30 -92 -20 -104 -12C-92 -6 -92 8 -102 20C-80 18 -84 32 -78 ' +
                '42C-48 38 -14 26 0 0Z',
              ['#FF8A2B', '#EF4459'],
              '',
              { line: 8 },
            ) + '<path d="M-10 0C-26 -18 -50 -20 -72 -18C-66 -6 -72 4 -70 16C-46 18 -22 14 -10 0Z" fill="#FFE36B"/>',
        },
      },
      figures: { Dragon: dragon },
    },
  };
};
