// The sprites of the sprite city: the ants' own rig in mint, with wings and the tool of their trade. They look right,
// like the ants.
const ants = require('./ants'),
  { wave, sin, cos, circling } = require('./motion'),
  { shared } = require('./beast');
const f = 'sprite',
  INK = '#3A1828';

// Tools hang in the far hand: the picture's box is the ant's space. hit: frame at which the blow, or the shot, leaves.
const TRADES = {
  SpriteWizard: { hit: 78, length: 92 },
  SpriteGuard: { hit: 14, length: 30 },
  SpriteBlood: { hit: 36, length: 50 },
  SpriteGiant: { hit: 18, length: 36 },
  SpriteCatapult: { hit: 15, length: 40 },
};
const HAND = [-10, -250, 230, 230];
const tools = lib => ({
  SpriteWizard: `<g transform="rotate(-8 64 -100)">${lib('magic-wand', 40, -196, 104, { line: 9 })}</g>`,
  SpriteGuard: lib('shield', 44, -158, 104, { line: 9 }),
  SpriteBlood: lib('fire', 30, -184, 92, { line: 9 }),
  SpriteGiant: `<g transform="translate(64 -100) rotate(15) scale(-1 1)">${lib('hammer', -88, -88, 120, { line: 9 })}</g>`,
  SpriteCatapult: '',
});

// Everything that the ants' own animations leave for a monster.
function animations(name, { hit, length }) {
  const { stand, run } = ants.animations(f),
    p = n => ({ p: `${f}/${n}` }),
    held = { stone: [[0, p(`${name}-tool`)]] };
  delete stand.tracks.pfeng;
  delete run.tracks.pfeng; // no capes here
  const ready = Math.max(5, hit - 8),
    hold = Math.max(ready + 1, hit - 3),
    swing = ([a, b, c]) => [
      [0, {}],
      [ready, a],
      [hold, b, 'in'],
      [hit, c, 'out'],
      [Math.min(length - 2, hit + 6), { ...c, r: c.r * 0.6 }],
      [length, {}],
    ];
  const lean = swing([{ r: -8 }, { r: -11 }, { r: 14 }]),
    far = {
      SpriteGuard: [
        { x: -10, r: 10 },
        { x: -14, r: 14 },
        { x: 26, r: -20 },
      ],
      SpriteCatapult: [{ r: -20 }, { r: -30 }, { r: 30 }],
      SpriteWizard: [
        { r: -18, x: 14 },
        { r: -22, x: 14 },
        { r: 34, x: 10 },
      ],
      SpriteBlood: [
        { r: 6, x: 14 },
        { r: 4, x: 14 },
        { r: -24, x: 24 },
      ],
    }[name] || [{ r: -52 }, { r: -64 }, { r: 44 }];
  // casting takes its time: the tool glows and shakes before it strikes
  const cast =
    hit > 30
      ? {
          stone: [
            [0, p(`${name}-tool`)],
            [10, {}],
            ...Array.from({ length: Math.floor((hit - 14) / 6) }, (_, i) => [
              14 + i * 6,
              { sx: 1.06 + 0.16 * (i % 2), sy: 1.06 + 0.16 * (i % 2), r: i % 2 ? 5 : -5 },
            ]),
            [hit, { sx: 1.3, sy: 1.3 }, 'out'],
            [length, {}],
          ],
        }
      : held;
  const attack = {
    root: [
      [0, {}],
      [ready, { x: -10, sy: 0.95, sx: 1.03 }],
      [hold, { x: -12, sy: 0.93, sx: 1.05 }, 'in'],
      [hit, { x: hit > 30 ? 6 : 40, sy: 1.05, sx: 0.97 }, 'out'],
      [length, {}],
    ],
    hip: lean,
    leftleg: ants.planted(lean),
    rightleg: ants.planted(lean),
    head: swing([{ r: -4 }, { r: -6 }, { r: 6 }]),
    rightarm: swing(far),
    leftarm: swing([{ r: 20 }, { r: 26 }, { r: -40 }]),
    tail: swing([{ r: -6 }, { r: -8 }, { r: 12 }]),
    antenna1: swing([{ r: 8 }, { r: 12 }, { r: -20 }]),
    antenna2: swing([{ r: 8 }, { r: 12 }, { r: -20 }]),
    face: [
      [0, {}],
      [Math.min(4, ready), p('effort')],
      [Math.min(length - 2, hit + 8), p('face')],
    ],
    ...cast,
  };
  const circle = turn => circling(`${f}/star`, turn, { width: 62, height: 14, size: 1.1, swing: 0.3 });
  const dizzy = {
    root: [
      [0, { x: -14, sy: 0.92, sx: 1.05 }, 'out'],
      [4, { x: -18 }],
      [20, {}],
    ],
    head: wave(20, t => ({ r: 7 * sin(2 * t) }), 2),
    antenna1: wave(20, t => ({ r: 14 * sin(2 * t - 0.2) }), 2),
    antenna2: wave(20, t => ({ r: 14 * sin(2 * t - 0.25) }), 2),
    face: [[0, p('wail')]],
    star1: circle(0),
    star2: circle(0.5),
    ...held,
  };
  const angel = {
    shadow: [
      [6, {}],
      [36, { sx: 0.5, a: 0.4 }],
    ],
    root: [
      [0, {}, 'out'],
      [4, { sy: 0.78, sx: 1.12 }],
      [9, { sy: 1.05, sx: 0.97 }],
      [13, {}],
      [36, { y: -120 }],
    ],
    head: wave(36, t => ({ r: 5 * sin(2 * t) })),
    leftarm: [
      [8, {}],
      [16, { r: 50 }],
      [36, { r: 60 }],
    ],
    rightarm: [
      [8, {}],
      [16, { r: -50 }],
      [36, { r: -60 }],
    ],
    face: [
      [0, p('wail')],
      [10, p('blink')],
    ],
    halo: [
      [0, { p: '' }, 'hold'],
      [10, { ...p('halo'), sx: 0.2, sy: 0.2 }, 'out'],
      [15, { sx: 1.4, sy: 1.4 }],
      [19, { sx: 1.2, sy: 1.2 }],
      [36, { sx: 1.2, sy: 1.2 }],
    ],
    stone: [
      [0, p(`${name}-tool`)],
      [8, { x: 20, y: 50, r: 80, a: 0 }],
    ],
  };
  return {
    stand: { ...stand, tracks: { ...stand.tracks, ...held } },
    move: { ...run, tracks: { ...run.tracks, ...held } },
    attack: { frames: length, tracks: attack },
    dizzy: { frames: 20, tracks: dizzy },
    angel: { frames: 36, tracks: angel },
  };
}

const wings = {
  bones: [
    { name: 'rightwing', at: [26, -6], picture: `${f}/wing` },
    { name: 'leftwing', at: [0, 0], picture: `${f}/wing` },
  ],
};
const beat = (frames, times) => ({
  frames,
  loop: true,
  tracks: Object.fromEntries(
    [
      ['leftwing', 0],
      ['rightwing', 0.1],
    ].map(([n, late]) => [
      n,
      wave(frames, t => ({ r: 11 * sin(times * t - late), sy: 1 - 0.12 * cos(times * t - late) }), frames > 30 ? 2 : 1),
    ]),
  ),
});
wings.animations = {
  stand: beat(90, 9),
  move: beat(15, 3),
  attack: beat(30, 5),
  dizzy: beat(20, 2),
  angel: beat(36, 6),
};

function figure(name, trade) {
  const more = {
    SpriteBlood: 'hood',
    SpriteGiant: 'helmet',
    SpriteWizard: 'hat',
    SpriteGuard: 'leaf',
    SpriteCatapult: 'goggles',
  }[name];
  const bones = ants
    .bones(f, 'sprite_wings')
    .filter(
      b =>
        !['pfeng', 'tear1', 'tear2', 'flash', 'leftshoe', 'rightshoe', 'leftglove', 'rightglove', 'clothes'].includes(
          b.name,
        ),
    )
    .map(b =>
      b.name === 'hat'
        ? { ...b, picture: `${f}/${more}` }
        : b.name === 'stone'
          ? { ...b, picture: `${f}/${name}-tool`, place: undefined }
          : b,
    );
  // the arm with the tool comes before the big head, so that a raised wand is seen
  const front = bones.filter(b => ['rightarm', 'stone'].includes(b.name));
  bones.splice(0, bones.length, ...bones.filter(b => !front.includes(b)), ...front);
  if (['SpriteGiant', 'SpriteWizard'].includes(name))
    bones.push({ name: 'fist', on: 'rightarm', at: [64, -100], picture: `${f}/fist` }); // round the handle
  bones.push(
    ...['star1', 'star2', 'halo'].map(n => ({ name: n, on: 'head', at: [4, -350], place: `${f}/${n.slice(0, 4)}` })),
  );
  const figure = { bones, animations: animations(name, trade) };
  if (name === 'SpriteCatapult') catapult(figure, trade);
  return figure;
}

// The catapult stands before its sprite; its arm flings a stone.
function catapult({ bones, animations: { stand, move, attack, dizzy, angel } }, { hit, length }) {
  bones.unshift(
    { name: 'arm', at: [150, -76], picture: `${f}/beam` },
    { name: 'load', on: 'arm', at: [92, -132], picture: `${f}/load` },
    { name: 'cart', at: [150, -60], picture: `${f}/cart` },
  );
  const wheel = { frames: 15 };
  for (const [name, x] of [
    ['wheel1', 106],
    ['wheel2', 196],
  ]) {
    bones.splice(3, 0, { name, at: [x, -54], picture: `${f}/wheel`, shift: [0, 0] });
    move.tracks[name] = [
      [0, {}, 'linear'],
      [wheel.frames, { r: 180 }],
    ];
  }
  attack.tracks.arm = [
    [0, {}],
    [hit - 6, { r: -10 }, 'in'],
    [hit, { r: 74 }, 'out'],
    [hit + 4, { r: 62 }],
    [hit + 7, { r: 68 }],
    [length, {}],
  ];
  attack.tracks.load = [
    [0, {}],
    [hit, {}, 'linear'],
    [hit + 1, { a: 0 }, 'hold'],
    [length, {}],
  ];
  attack.tracks.cart = [
    [0, {}],
    [hit, {}, 'out'],
    [hit + 3, { x: -8, r: -3 }],
    [hit + 10, {}],
  ];
  dizzy.tracks.arm = wave(20, t => ({ r: 4 * sin(2 * t) }), 2);
  angel.tracks.arm = [
    [0, {}],
    [8, { r: 40 }],
  ];
}

module.exports = kit => {
  const { lib, put, box } = kit,
    all = ants.pictures(kit, 'sprite', f),
    own = (box, svg) => ({ box, svg }),
    line = `stroke="${INK}" stroke-width="9" stroke-linejoin="round" stroke-linecap="round"`;
  for (const n of ['cape', 'cannon', 'rock', 'flash', 'tear']) delete all[`${f}/${n}`];
  const { [`${f}/star`]: star, [`${f}/halo`]: halo } = shared(f, kit);
  Object.assign(all, {
    [`${f}/star`]: star,
    [`${f}/fist`]: own(
      [40, -124, 48, 48],
      `<circle cx="64" cy="-100" r="16" fill="#86DCC0" stroke="${INK}" stroke-width="9"/>`,
    ),
    [`${f}/halo`]: halo,
    ...Object.fromEntries(Object.entries(tools(lib)).map(([n, svg]) => [`${f}/${n}-tool`, own(HAND, svg)])),
  });
  Object.assign(all, {
    [`${f}/wing`]: {
      local: true,
      box: [-170, -130, 190, 150],
      svg: `<g transform="translate(20 130)">${put('wing-dragonfly', ...box('wing-dragonfly'))}</g>`,
    },
    [`${f}/hat`]: own(
      [-110, -420, 230, 180],
      `<path d="M-72 -268C-30 -300 -16 -360 26 -408C30 -380 24 -372 40 -352C60 -326 70 -300 84 -268C40 -250 -30 ` +
        `-250 -72 -268Z" fill="#A45CD6" ${line}/>` +
        `<path d="M-94 -262C-50 -286 60 -286 104 -262C110 -252 100 -244 90 -246C40 -258 -30 -258 -80 -246C-92 -244 ` +
        `-100 -254 -94 -262Z" fill="#6F35A0" ${line}/>` +
        `<path d="M6 -330L12 -317L26 -315L16 -305L18 -291L6 -298L-6 -291L-4 -305L-14 -315L0 -317Z" fill="#FFE08A"/>`,
    ),
    [`${f}/leaf`]: own(
      [-100, -350, 210, 120],
      `<path d="M-84 -252C-90 -310 -40 -336 20 -332C72 -328 104 -300 100 -250C70 -272 40 -262 8 -274C-20 -262 -56 ` +
        `-270 -84 -252Z" fill="#58BE3F" ${line}/>` +
        `<path d="M8 -328Q14 -300 8 -280M-40 -316Q-28 -296 -34 -274M56 -318Q52 -296 58 -274" fill="none" ` +
        `stroke="#2B8A3E" stroke-width="6" stroke-linecap="round"/>`,
    ),
    [`${f}/hood`]: own(
      [-110, -370, 220, 150],
      `<path d="M-88 -236C-104 -300 -50 -340 6 -346C0 -360 8 -366 18 -362C30 -356 26 -346 22 -342C80 -334 110 ` +
        `-290 100 -240C80 -276 50 -284 6 -284C-40 -284 -72 -270 -88 -236Z" fill="#EF4459" ${line}/>` +
        `<path d="M-70 -268C-50 -300 -20 -312 6 -314" fill="none" stroke="#FF9FA0" stroke-width="9" ` +
        `stroke-linecap="round"/>`,
    ),
    [`${f}/helmet`]: own(
      [-130, -400, 270, 170],
      `<path d="M-84 -300C-116 -310 -122 -350 -112 -384C-100 -352 -80 -340 -60 -336ZM92 -300C124 -310 130 -350 ` +
        `120 -384C108 -352 88 -340 68 -336Z" fill="#FFF3DC" ${line}/>` +
        `<path d="M-86 -254C-90 -316 -40 -344 6 -344C56 -344 104 -312 102 -254C60 -276 -46 -276 -86 -254Z" ` +
        `fill="#97A2B8" ${line}/>` +
        `<path d="M-6 -342H22L18 -268H0Z" fill="#FFC93C" stroke="${INK}" stroke-width="7" stroke-linejoin="round"/>`,
    ),
    [`${f}/goggles`]: own(
      [-100, -320, 210, 70],
      `<path d="M-80 -264Q6 -310 96 -266" fill="none" stroke="${INK}" stroke-width="26" stroke-linecap="round"/>` +
        `<path d="M-80 -264Q6 -310 96 -266" fill="none" stroke="#9A5B34" stroke-width="10" stroke-linecap="round"/>` +
        `<circle cx="24" cy="-288" r="20" fill="#9ADCFF" ${line}/>` +
        `<circle cx="70" cy="-282" r="17" fill="#9ADCFF" ${line}/>`,
    ),
    [`${f}/beam`]: own(
      [60, -150, 160, 130],
      `<path d="M98 -116L188 -50" stroke="${INK}" stroke-width="28" stroke-linecap="round"/>` +
        `<path d="M98 -116L188 -50" stroke="#D58A48" stroke-width="11" stroke-linecap="round"/>` +
        `<path d="M70 -128C72 -100 112 -96 118 -122Z" fill="#8A4630" ${line}/>`,
    ),
    [`${f}/load`]: own([56, -176, 76, 66], lib('rock', 64, -170, 56, { line: 8 })),
    [`${f}/cart`]: own(
      [74, -116, 160, 70],
      `<path d="M150 -62L128 -96L150 -106L172 -96Z" fill="#8A4630" ${line}/>` +
        `<path d="M86 -74H216V-54H86Z" fill="#B8683A" ${line}/>`,
    ),
    [`${f}/wheel`]: {
      local: true,
      box: [-30, -30, 60, 60],
      svg:
        `<circle r="19" fill="#D58A48" ${line}/>` +
        `<path d="M-12 0H12M0 -12V12" stroke="${INK}" stroke-width="6" stroke-linecap="round"/>`,
    },
  });
  return {
    sprite: {
      folder: 'COPYCHAR',
      mipmap: true,
      pictures: all,
      figures: {
        sprite_wings: wings,
        ...Object.fromEntries(Object.entries(TRADES).map(([n, t]) => [n, figure(n, t)])),
      },
    },
  };
};
