// The emperor of the spiders. It hangs on a thread, comes down when it is hurt, and runs wild at the end: each of its
// moods has animations of its own.
// The game turns the bones red that are skin; crown, eyes and mouth keep their colours.
const { INK, limb, stroke, shared, elements } = require('./beast'),
  { wave, sin, circling } = require('./motion');
const f = 'zhunhuang',
  at = (x, y) => [x - 210, y - 391]; // from the place in the drawing

// the left legs: body, knee, foot; the right ones are the same, mirrored
const LEGS = [
    [150, 190, 84, 112, 30, 190],
    [146, 226, 62, 190, 18, 300],
    [154, 262, 92, 260, 62, 364],
  ],
  ALL = [1, 2, 3];
const sides = ['left', 'right'];

const bones = [
  { name: 'shadow', at: at(210, 376), picture: `${f}/shadow` },
  { name: 'root', at: at(210, 376) },
  { name: 'thread', on: 'root', at: at(210, 60), place: `${f}/thread` },
  { name: 'torso', on: 'root', at: at(210, 250) },
  ...ALL.flatMap(n =>
    sides.flatMap(side => {
      const [x, y, kx, ky] = LEGS[n - 1],
        turn = side === 'left' ? 1 : -1,
        place = (px, py) => at(210 + turn * (px - 210), py);
      return [
        { name: `${side}SmallLeg${n}`, at: place(kx, ky), on: `${side}Leg${n}`, picture: `${f}/shin${n}`, rest: {} },
        {
          name: `${side}Leg${n}`,
          on: 'torso',
          at: place(x, y),
          picture: `${f}/thigh${n}`,
          rest: turn < 0 ? { sx: -1 } : {},
        },
      ].reverse();
    }),
  ),
  { name: 'body', on: 'torso', at: at(210, 250), picture: `${f}/body` },
  { name: 'head', on: 'body', at: at(156, 140), picture: `${f}/glint` },
  { name: 'headTop', on: 'body', at: at(250, 112), picture: `${f}/glint2` },
  { name: 'crown', on: 'body', at: at(210, 100), picture: `${f}/crown` },
  { name: 'mouth', on: 'body', at: at(208, 282), picture: `${f}/mouth` },
  { name: 'leftProtect', on: 'body', at: at(134, 258), picture: `${f}/cheek` },
  { name: 'rightProtect', on: 'body', at: at(280, 258), picture: `${f}/cheek` },
  { name: 'eyes', on: 'body', at: at(205, 200), picture: `${f}/eyes` },
  { name: 'breath', on: 'body', at: at(150, 318), picture: `${f}/breath` },
  ...['star1', 'star2', 'halo'].map(n => ({ name: n, on: 'torso', at: at(210, 6), place: `${f}/${n.slice(0, 4)}` })),
];
// A mirrored thigh carries a mirrored shin: seen from the body both turn the same way, so the joint of the shin is told
// in the thigh's own space.
for (const b of bones)
  if (/^rightSmall/.test(b.name)) {
    const thigh = bones.find(o => o.name === b.on);
    b.at = [2 * thigh.at[0] - b.at[0], b.at[1]];
  }

// keys of degrees for legs of both sides; positive lifts a thigh, positive folds a shin outwards
const limbs = (thigh, shin, which = ALL) =>
  Object.fromEntries(
    which.flatMap(n =>
      sides.flatMap(side =>
        [
          [`${side}Leg`, thigh, side === 'left' ? 1 : -1],
          [`${side}SmallLeg`, shin, 1],
        ].map(([bone, keys, k]) => [
          bone + n,
          keys.map(([frame, r, ease]) => [
            frame,
            { r: (k * r) / (bone.includes('Small') ? 1 : n === 1 ? 1 : 1.3) },
            ease,
          ]),
        ]),
      ),
    ),
  );
const quiet = { breath: [[0, { a: 0 }]] };
const puff = (frames, times) => ({
  breath: wave(
    frames,
    t => {
      const u = (times * t) % 1;
      return {
        x: -50 * u,
        y: -34 * u,
        sx: 0.4 + 0.9 * u,
        sy: 0.4 + 0.9 * u,
        a: Math.max(0, Math.min(1, 4 * u) * (1 - u) * 0.9),
      };
    },
    2,
  ),
});
const creep = (frames, times, k) =>
  Object.fromEntries(
    ALL.flatMap(n =>
      sides.flatMap((side, s) => [
        [`${side}Leg${n}`, wave(frames, t => ({ r: k * 3 * sin(times * t + n * 0.21 + s * 0.5) }))],
        [`${side}SmallLeg${n}`, wave(frames, t => ({ r: k * 4 * sin(times * t + n * 0.21 + s * 0.5 + 0.1) }))],
      ]),
    ),
  );

// what a mood is between the deeds
const MOODS = {
  hang: frames => ({
    ...quiet,
    shadow: [[0, { a: 0 }]],
    thread: [[0, { p: `${f}/thread` }]],
    root: wave(frames, t => ({ y: -40 + 9 * sin(2 * t), x: 10 * sin(t), r: 1.6 * sin(t - 0.1) })),
    ...Object.fromEntries(
      ALL.flatMap(n =>
        sides.flatMap((side, s) => [
          [`${side}Leg${n}`, wave(frames, t => ({ r: (s ? 1 : -1) * (10 + 5 * sin(2 * t - n * 0.1)) }))],
          [`${side}SmallLeg${n}`, wave(frames, t => ({ r: -16 + 8 * sin(2 * t - n * 0.1 - 0.1) }))],
        ]),
      ),
    ),
  }),
  land: frames => ({
    ...puff(frames, 1),
    root: wave(frames, t => ({ sy: 1 + 0.018 * sin(2 * t), sx: 1 - 0.012 * sin(2 * t) })),
    torso: wave(frames, t => ({ y: 4 * sin(2 * t) })),
    ...creep(frames, 2, 0.7),
  }),
  wild: frames => ({
    ...puff(frames, 2),
    root: wave(frames, t => ({ sy: 0.97 + 0.035 * sin(4 * t), sx: 1.02 - 0.025 * sin(4 * t) }), 2),
    torso: wave(frames, t => ({ y: 10 + 6 * sin(4 * t), r: -4 + 2 * sin(2 * t) }), 2),
    ...creep(frames, 4, 1.4),
  }),
};
const mood = (name, frames, deed) => ({ frames, tracks: { ...MOODS[name](frames), ...deed } });

const circle = turn => circling(`${f}/star`, turn, { width: 100, height: 22, size: 0.9, swing: 0.3, frames: 24 });
const dizzy = m =>
  mood(m, 24, {
    ...quiet,
    eyes: [[0, { p: `${f}/dizzy` }]],
    torso: [
      [0, { x: 16, r: 6 }, 'out'],
      [5, { x: 22, r: 8 }],
      [11, { r: -5 }],
      [17, { r: 4 }],
      [24, {}],
    ],
    mouth: [[0, { sy: 0.7 }]],
    star1: circle(0),
    star2: circle(0.5),
  });
// it shrinks into the air; half a second later the game puts it beside its prey
const flash = m =>
  mood(m, 24, {
    ...quiet,
    torso: [
      [0, {}],
      [8, { sy: 0.8, sx: 1.14 }, 'in'],
      [14, { sy: 1.5, sx: 0.06, y: -60 }, 'in'],
      [16, { sy: 0.01, sx: 0.01, y: -120 }],
    ],
    shadow: [
      [0, m === 'hang' ? { a: 0 } : {}],
      [14, { a: 0 }],
    ],
    thread: [
      [0, m === 'hang' ? { p: `${f}/thread` } : {}],
      [14, { a: 0 }],
    ],
  });
const bite = m =>
  mood(m, 30, {
    ...quiet,
    torso: [
      [0, { sy: 0.05, sx: 0.05 }, 'out'],
      [5, { sy: 1.1, sx: 1.1 }],
      [9, { r: 9, x: 20 }],
      [11, { r: 10, x: 24 }, 'in'],
      [14, { r: -14, x: -44, y: 12 }, 'out'],
      [19, { x: -20 }],
      [30, {}],
    ],
    mouth: [
      [0, {}],
      [9, { sy: 1.5, sx: 1.1 }],
      [12, { sy: 1.5, sx: 1.1 }, 'in'],
      [14, { sy: 0.55 }],
      [18, { sy: 1.2 }],
      [21, { sy: 0.6 }],
      [26, {}],
    ],
    ...limbs(
      [
        [0, 0],
        [9, 24],
        [14, -16, 'out'],
        [30, 0],
      ],
      [
        [0, 0],
        [9, 20],
        [14, -10, 'out'],
        [30, 0],
      ],
      [1],
    ),
  });
// both fore legs rise and are driven into the ground after one second
const impale = m =>
  mood(m, 48, {
    ...quiet,
    root: [
      [0, {}],
      [14, { sy: 1.05, sx: 0.98 }],
      [26, { sy: 1.08, sx: 0.97 }, 'in'],
      [30, { sy: 0.86, sx: 1.1 }, 'out'],
      [36, { sy: 1.03 }],
      [48, {}],
    ],
    torso: [
      [0, {}],
      [14, { r: 7, y: -14 }],
      [26, { r: 9, y: -18 }, 'in'],
      [30, { r: -9, y: 18 }, 'out'],
      [38, { r: -4, y: 8 }],
      [48, {}],
    ],
    mouth: [
      [0, {}],
      [16, { sy: 1.3 }],
      [30, { sy: 1.4 }],
      [48, {}],
    ],
    ...limbs(
      [
        [0, 0],
        [14, 30],
        [26, 36, 'in'],
        [30, -26, 'out'],
        [40, -20],
        [48, 0],
      ],
      [
        [0, 0],
        [14, 40],
        [26, 50, 'in'],
        [30, -20, 'out'],
        [40, -16],
        [48, 0],
      ],
      [1],
    ),
  });

const fall = frames => ({
  ...quiet,
  thread: [
    [0, { p: `${f}/thread` }],
    [5, { sy: 0.2, a: 0 }],
  ],
  shadow: [
    [0, { a: 0 }],
    [9, {}],
  ],
  root: [
    [0, { y: -40 }, 'in'],
    [9, {}, 'out'],
    [12, { sy: 0.78, sx: 1.16 }],
    [18, { sy: 1.06, sx: 0.97 }],
    [frames, {}],
  ],
  ...limbs(
    [
      [0, -10],
      [7, 26],
      [12, -14],
      [20, 0],
    ],
    [
      [0, -16],
      [7, 22],
      [12, -8],
      [20, 0],
    ],
  ),
});
const animations = {
  ...Object.fromEntries(
    ['hang', 'land', 'wild'].flatMap(m => [
      [`${m}stand`, { ...mood(m, 90), loop: true }],
      [`${m}dizzy`, dizzy(m)],
      [`${m}flash`, flash(m)],
      [`${m}bite`, bite(m)],
    ]),
  ),
  landimpale: impale('land'),
  wildimpale: impale('wild'),
  // calls its guards: drums with its fore legs until they come
  hangcall: mood('hang', 48, {
    mouth: [
      [0, {}],
      [6, { sy: 1.45 }],
      [38, { sy: 1.45 }],
      [46, {}],
    ],
    torso: wave(48, t => ({ r: 3 * sin(6 * t) }), 2),
    ...limbs(
      [0, 1, 2, 3, 4, 5, 6, 7].map(i => [i * 6, i % 2 ? 44 : 16]).concat([[48, -10]]),
      [0, 1, 2, 3, 4, 5, 6, 7].map(i => [i * 6, i % 2 ? 30 : 0]).concat([[48, -16]]),
      [1],
    ),
  }),
  // spits its web after half a second
  hangfire: mood('hang', 34, {
    torso: [
      [0, {}],
      [8, { r: 10, x: 14 }],
      [12, { r: 12, x: 18 }, 'in'],
      [15, { r: -12, x: -34 }, 'out'],
      [34, {}],
    ],
    mouth: [
      [0, {}],
      [10, { sy: 0.5, sx: 0.8 }],
      [13, { sy: 0.5, sx: 0.8 }, 'in'],
      [15, { sy: 1.6, sx: 1.1 }, 'out'],
      [24, {}],
    ],
    breath: [
      [0, { a: 0 }, 'hold'],
      [14, { sx: 0.5, sy: 0.5 }, 'out'],
      [20, { x: -60, sx: 1.4, sy: 1.4 }, 'linear'],
      [25, { x: -90, a: 0 }],
    ],
  }),
  hangbuff: mood('hang', 45, {
    torso: [
      [0, {}],
      [10, { sy: 0.88, sx: 0.94 }],
      [18, { sy: 1.18, sx: 1.18 }],
      [24, { sy: 1.1, sx: 1.1 }],
      [30, { sy: 1.18, sx: 1.18 }],
      [45, {}],
    ],
    crown: [
      [0, {}],
      [18, { y: -24, r: 8 }],
      [24, { y: -6 }],
      [30, { y: -18, r: -6 }],
      [40, {}],
    ],
    mouth: [
      [0, {}],
      [18, { sy: 1.4 }],
      [34, { sy: 1.4 }],
      [45, {}],
    ],
    ...limbs(
      [
        [0, -10],
        [18, 34],
        [34, 34],
        [45, -10],
      ],
      [
        [0, -16],
        [18, 24],
        [34, 24],
        [45, -16],
      ],
    ),
  }),
  hangdrop: { frames: 26, tracks: fall(26) },
  hangdropAndSike: {
    frames: 50,
    tracks: {
      ...fall(50),
      torso: [
        [0, {}],
        [24, { r: 8, y: -14 }],
        [30, { r: 9, y: -16 }, 'in'],
        [34, { r: -9, y: 16 }, 'out'],
        [50, {}],
      ],
    },
  },
  angel: {
    frames: 50,
    tracks: {
      ...quiet,
      shadow: [
        [0, {}],
        [50, { sx: 0.6 }],
      ],
      root: [
        [0, {}],
        [8, { r: 7 }],
        [14, { r: -6 }],
        [20, { sy: 1.05 }, 'in'],
        [27, { sy: 0.7, sx: 1.14 }, 'out'],
        [33, { sy: 0.78, sx: 1.1 }],
        [50, { sy: 0.76, sx: 1.1 }],
      ],
      eyes: [
        [0, { p: `${f}/dizzy` }],
        [28, { p: `${f}/shut` }],
      ],
      mouth: [
        [0, { sy: 1.3 }],
        [28, { sy: 0.4 }],
      ],
      crown: [
        [0, {}],
        [20, { y: -10 }, 'out'],
        [26, { y: -70, r: 40 }, 'in'],
        [36, { x: 150, y: 262, r: 150 }],
        [50, { x: 156, y: 262, r: 156 }],
      ],
      ...limbs(
        [
          [0, 0],
          [20, 14],
          [27, -26],
          [50, -26],
        ],
        [
          [0, 0],
          [20, 10],
          [27, 34],
          [50, 34],
        ],
      ),
      halo: [
        [0, { p: '' }, 'hold'],
        [34, { p: `${f}/halo`, y: 90, sx: 0.3, sy: 0.3 }, 'out'],
        [42, { y: 70 }],
        [50, { y: 50 }],
      ],
    },
  },
};
animations.stand = animations.landstand;

module.exports = kit => {
  const skin = '#7B4FA8',
    e = elements(kit, 'boss-spider-emperor'),
    part = (x, y, w, h, ...svg) => ({
      box: [...at(x, y), w, h],
      svg: `<g transform="translate(${at(0, 0).join(' ')})">${svg.join('')}</g>`,
    });
  const [, body, shade, glint, outline, crown, crownShade, gems, , , mouth, teeth, tongue] = e,
    pictures = {
      ...shared(f, kit, 1.7),
      [`${f}/shadow`]: {
        local: true,
        box: [-190, -20, 380, 40],
        svg: `<ellipse rx="184" ry="15" fill="${INK}" opacity=".28"/>`,
      },
      [`${f}/thread`]: {
        local: true,
        box: [-10, -900, 20, 910],
        svg: stroke('M0 6V-896', 12) + stroke('M0 6V-896', 5, '#fff'),
      },
      [`${f}/body`]: part(92, 86, 238, 268, body, shade, outline),
      [`${f}/glint`]: part(110, 100, 90, 90, glint),
      [`${f}/glint2`]: part(236, 100, 60, 40, stroke('M246 116Q262 120 274 128', 11, '#A67BD6')),
      [`${f}/crown`]: part(114, 2, 192, 116, crown, crownShade, gems),
      [`${f}/mouth`]: part(138, 256, 142, 82, mouth, teeth, tongue),
      [`${f}/cheek`]: {
        local: true,
        box: [-14, -14, 28, 28],
        svg: `<circle r="9" fill="#FFEC5C" stroke="${INK}" stroke-width="6"/>`,
      },
      [`${f}/breath`]: {
        local: true,
        box: [-50, -40, 100, 80],
        svg:
          '<path d="M-34 16C-50 10 -44 -10 -28 -8C-26 -26 0 -32 8 -18C22 -30 42 -16 34 0C48 8 38 26 24 22C14 34 -10 ' +
          '32 -14 22C-22 26 -30 24 -34 16Z" fill="#C9A9EA" opacity=".85"/>',
      },
    };
  LEGS.forEach(([x, y, kx, ky, fx, fy], i) => {
    const about = (x1, y1, x2, y2) => [
      Math.min(0, x2 - x1) - 22,
      Math.min(0, y2 - y1) - 22,
      Math.abs(x2 - x1) + 44,
      Math.abs(y2 - y1) + 44,
    ];
    pictures[`${f}/thigh${i + 1}`] = {
      local: true,
      box: about(x, y, kx, ky),
      svg: limb(`M0 0L${kx - x} ${ky - y}`, skin, 20, 8),
    };
    const k = 1 - 8 / Math.hypot(fx - kx, fy - ky);
    pictures[`${f}/shin${i + 1}`] = {
      local: true,
      box: about(kx, ky, fx, fy),
      svg:
        limb(`M0 0L${fx - kx} ${fy - ky}`, skin, 20, 8) +
        stroke(`M${(fx - kx) * k} ${(fy - ky) * k}L${fx - kx} ${fy - ky}`, 20, '#FFC93C'),
    };
  });
  return { zhunhuang: { folder: 'COPYCHAR', mipmap: true, pictures, figures: { zhunhuang: { bones, animations } } } };
};
