// The ants: one rig, drawn in the colours of the boy, of the girl and of the sprites. Bones and joints as in
// art/style.md, section 7.
// `root` (the soles) takes hops and squash, `hip` the lean; body and head hang on the hip, so that a portrait without
// its body is a clean head.
const { wave, sin, cos, up } = require('./motion');
const INK = '#3A1828';

function pictures({ box, put, parts, lib }, sex, figure) {
  const out = {};
  const own = (name, box_, svg) => {
    out[`${figure}/${name}`] = { box: box_, svg };
  };
  const part = (name, id) => own(name, box(id), put(id, ...box(id)));
  for (const n of ['antenna-near', 'antenna-far', 'leg-near', 'leg-far', 'arm-near', 'arm-far'])
    part(n, `ant-${sex}-${n}`);
  part('shadow', 'ant-shadow');
  part('cape', 'cape-red');
  // the round tail swings by itself: the first four shapes of the body's drawing
  const shapes = [...parts.get(`ant-${sex}-body`).text.matchAll(/<(?:path|ellipse)[^>]*\/>/g)].map(m => m[0]);
  own('tail', [-152, -166, 130, 124], shapes.slice(0, 4).join(''));
  own('trunk', [-44, -166, 96, 124], shapes.slice(4).join(''));

  // The head is drawn without its face, so that another face can take its place.
  const head = parts.get(`ant-${sex}-head`).text.replace(/^<symbol[^>]*>|<\/symbol>$/g, ''),
    cut = head.indexOf('<ellipse cx="20"');
  own('head', box(`ant-${sex}-head`), head.slice(0, cut));
  const features = [...head.slice(cut).matchAll(/<[^>]+>/g)].map(m => m[0]),
    eyes = features.slice(0, 7).join(''),
    [mouth, cheek] = features.slice(-2),
    brows = features.slice(7, -2).join('');
  const area = [-40, -280, 146, 150],
    line = (d, w = 8) =>
      `<path d="${d}" fill="none" stroke="${INK}" stroke-width="${w}" stroke-linecap="round" stroke-linejoin="round"/>`;
  own('face', area, features.join(''));
  own('blink', area, line('M-8-208Q20-188 46-206M54-205Q72-189 90-206') + brows + mouth + cheek);
  own(
    'effort',
    area,
    `<clipPath id="under-lids"><path d="M-40-244L50-212L110-242V-130H-40Z"/></clipPath>` +
      `<g clip-path="url(#under-lids)">${eyes}</g>` +
      line('M-12-236L48-213M52-214L94-234', 10) +
      cheek +
      `<path d="M30-174H76V-154Q53-146 30-154Z" fill="#fff" stroke="${INK}" stroke-width="7" ` +
      `stroke-linejoin="round"/>` +
      line('M45-172V-152M61-172V-152', 4),
  );
  own(
    'wail',
    area,
    line('M-8-226L30-206L-6-190M90-226L58-206L88-190', 9) +
      line('M-4-246Q14-250 28-262M62-262Q72-252 82-250', 8) +
      cheek +
      `<path d="M24-166C26-184 80-184 82-166C84-142 70-136 53-136C36-136 22-142 24-166Z" fill="#7A1420" ` +
      `stroke="${INK}" stroke-width="7"/>` +
      `<path d="M34-148Q53-164 72-148Q66-140 53-140Q40-140 34-148Z" fill="#F2707C"/>`,
  );
  own(
    'tear',
    [0, 0, 30, 40],
    `<path d="M15 5C24 17 26 23 25 28A10 10 0 0 1 5 28C4 23 6 17 15 5Z" fill="#9ADCFF" stroke="${INK}" ` +
      `stroke-width="4"/>` +
      `<path d="M12 24Q12 30 17 31" fill="none" stroke="#fff" stroke-width="3" stroke-linecap="round"/>`,
  );

  // what the hands hold when the game gives the ant no weapon of its own; one box, since a bone hangs all its pictures
  // at one place
  const hand = [-10, -180, 206, 124];
  own('cannon', hand, put('weapon-bamboo-cannon', ...box('weapon-bamboo-cannon')));
  own('rock', hand, lib('rock', 40, -150, 80, { line: 10 }));
  own(
    'flash',
    [0, 0, 90, 90],
    `<path d="M45 4L54 27L78 14L67 38L87 46L66 54L76 77L53 65L44 87L36 64L13 76L24 53L3 45L25 36L14 13L37 26Z" ` +
      `fill="#FFE08A" stroke="${INK}" stroke-width="6" stroke-linejoin="round"/>` +
      `<circle cx="45" cy="45" r="14" fill="#fff"/>`,
  );
  return out;
}

const bones = (f, wings) => [
  { name: 'shadow', at: [0, -37], picture: `${f}/shadow` },
  { name: 'root', at: [0, -37] },
  { name: 'hip', on: 'root', at: [0, -62] },
  { name: 'body', on: 'hip', at: [0, -66] },
  { name: 'head', on: 'hip', at: [4, -146] },
  { name: 'antenna2', on: 'head', at: [52, -270], picture: `${f}/antenna-far` },
  { name: 'antenna1', on: 'head', at: [-32, -266], picture: `${f}/antenna-near` },
  { name: 'rightleg', on: 'body', at: [24, -68], picture: `${f}/leg-far` },
  { name: 'rightshoe', on: 'rightleg', at: [24, -62] },
  { name: 'tail', on: 'body', at: [-30, -92], picture: `${f}/tail` },
  { name: 'trunk', on: 'body', at: [0, -66], picture: `${f}/trunk` },
  { name: 'leftleg', on: 'body', at: [-16, -68], picture: `${f}/leg-near` },
  { name: 'leftshoe', on: 'leftleg', at: [-16, -62] },
  { name: 'pfeng', on: 'body', at: [-10, -146], ...(wings ? {} : { picture: `${f}/cape` }) },
  { name: 'wing', on: 'body', at: [-20, -130], figure: wings || `${f}_wings` },
  { name: 'clothes', on: 'body', at: [2, -100] },
  { name: 'rightarm', on: 'body', at: [32, -126], picture: `${f}/arm-far` },
  { name: 'stone', on: 'rightarm', at: [64, -100], place: `${f}/cannon` },
  { name: 'flash', on: 'stone', at: [172, -134], place: `${f}/flash`, shift: [127, -179] },
  { name: 'rightglove', on: 'rightarm', at: [56, -106] },
  { name: 'leftarm', on: 'body', at: [-26, -126], picture: `${f}/arm-near` },
  { name: 'leftglove', on: 'leftarm', at: [-40, -92] },
  { name: 'skull', on: 'head', at: [4, -146], picture: `${f}/head` },
  { name: 'face', on: 'head', at: [36, -200], picture: `${f}/face` },
  { name: 'tear1', on: 'head', at: [0, -190], place: `${f}/tear`, shift: [-15, -210] },
  { name: 'tear2', on: 'head', at: [90, -190], place: `${f}/tear`, shift: [75, -210] },
  { name: 'hat', on: 'head', at: [4, -146] },
];

// legs stay where they are while the hip leans
const planted = keys => keys.map(([frame, v, ease]) => [frame, { r: -(v.r || 0) }, ease]);

function animations(f) {
  const stand = {
    frames: 90,
    loop: true,
    tracks: {
      root: wave(90, t => ({ sy: 1 + 0.014 * sin(3 * t), sx: 1 - 0.01 * sin(3 * t) })),
      head: wave(90, t => ({ r: 2.4 * sin(t) + 0.8 * sin(3 * t - 0.1), y: -1.5 * sin(3 * t - 0.12) })),
      antenna1: wave(90, t => ({ r: 5 * sin(3 * t - 0.2) + 3 * sin(2 * t) })),
      antenna2: wave(90, t => ({ r: 5 * sin(3 * t - 0.27) + 3 * sin(t) })),
      tail: wave(90, t => ({ r: 4 * sin(3 * t - 0.2) })),
      pfeng: wave(90, t => ({ r: 3 * sin(3 * t - 0.2) })),
      leftarm: wave(90, t => ({ r: 5 * sin(3 * t - 0.15) })),
      rightarm: wave(90, t => ({ r: -4 * sin(3 * t - 0.15) })),
      face: [
        [0, {}],
        [62, { p: `${f}/blink` }],
        [66, { p: `${f}/face` }],
        [70, { p: `${f}/blink` }],
        [73, { p: `${f}/face` }],
      ],
    },
  };
  const leg = a => t => ({ r: 36 * sin(t + a) - 7, x: -9 * sin(t + a), y: -10 * up(-cos(t + a)) });
  const run = {
    frames: 15,
    loop: true,
    tracks: {
      shadow: wave(15, t => ({ sx: 1 - 0.1 * sin(t) ** 2 }), 1),
      root: wave(
        15,
        t => ({ y: 2 - 11 * sin(t) ** 2, sy: 1.03 - 0.05 * cos(t) ** 2, sx: 0.98 + 0.04 * cos(t) ** 2 }),
        1,
      ),
      hip: [[0, { r: 7 }]],
      body: wave(15, t => ({ r: 3 * sin(2 * t + 0.1) }), 1),
      head: wave(15, t => ({ r: -4 + 3 * sin(2 * t - 0.1), y: 3 * sin(2 * t - 0.12) }), 1),
      antenna1: wave(15, t => ({ r: -16 + 9 * sin(2 * t - 0.2) }), 1),
      antenna2: wave(15, t => ({ r: -14 + 9 * sin(2 * t - 0.28) }), 1),
      leftleg: wave(15, leg(0), 1),
      rightleg: wave(15, leg(0.5), 1),
      leftarm: wave(15, t => ({ r: 18 - 38 * sin(t - 0.04) }), 1),
      rightarm: wave(15, t => ({ r: -4 + 18 * sin(t - 0.04) }), 1),
      tail: wave(15, t => ({ r: 5 + 8 * sin(2 * t - 0.25) }), 1),
      pfeng: wave(15, t => ({ r: 16 + 9 * sin(2 * t - 0.2) }), 1),
    },
  };
  // firing: brace, kick, settle; the shot leaves when the animation ends
  const kick = [
    [0, {}],
    [6, { r: 5 }],
    [9, { r: 5 }, 'out'],
    [11, { r: -9 }],
    [18, {}],
  ];
  const shot = {
    frames: 18,
    tracks: {
      root: [
        [0, {}],
        [6, { sy: 0.95, sx: 1.03 }],
        [9, { sy: 0.95, sx: 1.03 }, 'out'],
        [11, { x: -10, sy: 1.03, sx: 0.98 }],
        [18, {}],
      ],
      hip: kick,
      leftleg: planted(kick),
      rightleg: planted(kick),
      head: [
        [0, {}],
        [6, { r: -3 }],
        [10, { r: -3 }, 'out'],
        [12, { r: -8, x: -4 }],
        [18, {}],
      ],
      antenna1: [
        [0, {}],
        [7, { r: -8 }],
        [10, { r: -8 }, 'out'],
        [13, { r: 20 }],
        [18, {}],
      ],
      antenna2: [
        [0, {}],
        [7, { r: -8 }],
        [10, { r: -8 }, 'out'],
        [13, { r: 22 }],
        [18, {}],
      ],
      tail: [
        [0, {}],
        [9, { r: -5 }, 'out'],
        [12, { r: 12 }],
        [18, {}],
      ],
      pfeng: [
        [0, {}],
        [9, { r: -3 }, 'out'],
        [13, { r: 16 }],
        [18, {}],
      ],
      rightarm: [
        [0, {}],
        [5, { r: -12, x: 6 }],
        [9, { r: -12, x: 6 }, 'out'],
        [11, { r: -14, x: -8 }],
        [18, {}],
      ],
      leftarm: [
        [0, {}],
        [5, { r: -52, x: 10 }],
        [9, { r: -52, x: 10 }, 'out'],
        [11, { r: -64, x: 0 }],
        [18, { r: -8 }],
      ],
      stone: [
        [0, { p: `${f}/cannon`, sx: 0.7, sy: 0.7 }, 'out'],
        [4, { sx: 1.08, sy: 1.08 }],
        [6, {}],
        [9, {}, 'out'],
        [11, { x: -14 }],
        [18, {}],
      ],
      flash: [
        [0, { p: '' }],
        [9, { p: `${f}/flash`, sx: 0.5, sy: 0.5 }, 'out'],
        [11, { sx: 1.2, sy: 1.2, r: 20 }],
        [13, { a: 0, sx: 1.4, sy: 1.4, r: 30 }],
      ],
      face: [
        [0, {}],
        [6, { p: `${f}/effort` }],
        [15, { p: `${f}/face` }],
      ],
    },
  };
  // throwing: both hands swing the load back and low, then heave it forwards
  const lean = [
    [0, {}],
    [8, { r: 6 }],
    [18, { r: -9 }],
    [22, { r: -12 }],
    [24, { r: -10 }],
    [26, { r: -13 }],
    [28, { r: -11 }],
    [30, { r: -14 }],
    [33, { r: -13 }, 'in'],
    [37, { r: 17 }, 'out'],
    [41, { r: 12 }],
    [48, {}],
  ];
  const shot2 = {
    frames: 48,
    tracks: {
      root: [
        [0, {}],
        [8, { sy: 0.93, sx: 1.05 }],
        [18, { x: -8, sy: 0.96, sx: 1.03 }],
        [28, { x: -10, sy: 0.92, sx: 1.05 }],
        [33, { x: -11, sy: 0.9, sx: 1.06 }, 'in'],
        [37, { x: 12, y: -12, sy: 1.09, sx: 0.95 }],
        [41, { x: 8, sy: 0.96, sx: 1.03 }],
        [48, {}],
      ],
      shadow: [
        [33, {}],
        [37, { sx: 0.88 }],
        [41, {}],
      ],
      hip: lean,
      leftleg: planted(lean),
      rightleg: planted(lean),
      head: [
        [0, {}],
        [8, { r: 5 }],
        [18, { r: -5 }],
        [28, { r: -7 }],
        [34, { r: -9 }],
        [38, { r: 9 }],
        [48, {}],
      ],
      antenna1: [
        [0, {}],
        [10, { r: -10 }],
        [20, { r: 12 }],
        [29, { r: 4 }],
        [35, { r: 14 }],
        [39, { r: -26 }],
        [43, { r: 10 }],
        [48, {}],
      ],
      antenna2: [
        [0, {}],
        [10, { r: -10 }],
        [21, { r: 12 }],
        [30, { r: 4 }],
        [36, { r: 14 }],
        [40, { r: -26 }],
        [44, { r: 8 }],
        [48, {}],
      ],
      tail: [
        [0, {}],
        [10, { r: 8 }],
        [20, { r: -8 }],
        [34, { r: -10 }],
        [39, { r: 16 }],
        [48, {}],
      ],
      pfeng: [
        [0, {}],
        [20, { r: -4 }],
        [34, { r: -5 }],
        [39, { r: 30 }],
        [48, {}],
      ],
      rightarm: [
        [0, {}],
        [8, { r: 40 }],
        [18, { r: 104, x: -14 }],
        [28, { r: 108, x: -16 }],
        [33, { r: 116, x: -20 }, 'in'],
        [37, { r: -62, x: 10 }, 'out'],
        [41, { r: -50, x: 6 }],
        [48, {}],
      ],
      leftarm: [
        [0, {}],
        [8, { r: -30 }],
        [18, { r: 30 }],
        [28, { r: 34 }],
        [33, { r: 44 }, 'in'],
        [37, { r: -120, x: 26 }, 'out'],
        [41, { r: -96, x: 20 }],
        [48, {}],
      ],
      stone: [
        [0, { p: `${f}/rock`, sx: 0.6, sy: 0.6 }, 'out'],
        [5, { sx: 1.08, sy: 1.08 }],
        [9, {}],
        [36, {}, 'linear'],
        [39, { x: 120, y: 40 }, 'linear'],
        [40, { x: 160, y: 60, a: 0 }],
      ],
      face: [
        [0, {}],
        [16, { p: `${f}/effort` }],
        [42, { p: `${f}/face` }],
      ],
    },
  };
  const cry = {
    frames: 18,
    loop: true,
    tracks: {
      root: wave(18, t => ({ y: -7 * sin(t) ** 2, sy: 1.03 - 0.07 * cos(t) ** 2, sx: 0.98 + 0.05 * cos(t) ** 2 }), 1),
      shadow: wave(18, t => ({ sx: 1 - 0.06 * sin(t) ** 2 })),
      hip: [[0, { r: -4 }]],
      leftleg: [[0, { r: 4 }]],
      rightleg: [[0, { r: 4 }]],
      head: wave(18, t => ({ r: -4 + 6 * sin(t) }), 1),
      antenna1: wave(18, t => ({ r: -20 + 12 * sin(t - 0.18) }), 1),
      antenna2: wave(18, t => ({ r: 18 + 12 * sin(t - 0.22) }), 1),
      leftarm: wave(18, t => ({ r: 62 + 12 * sin(2 * t) }), 1),
      rightarm: wave(18, t => ({ r: -66 - 12 * sin(2 * t) }), 1),
      tail: wave(18, t => ({ r: 8 * sin(2 * t - 0.2) }), 1),
      pfeng: wave(18, t => ({ r: 6 * sin(2 * t - 0.2) }), 1),
      face: [[0, { p: `${f}/wail` }]],
      tear1: [
        [0, { p: `${f}/tear`, sx: 0.5, sy: 0.5 }, 'linear'],
        [5, { x: -26, y: -22, r: -40 }, 'linear'],
        [12, { x: -62, y: 40, r: -10 }, 'linear'],
        [15, { x: -70, y: 78, a: 0 }],
      ],
      tear2: [
        [0, { p: `${f}/tear`, x: 40, y: 30, r: 20 }, 'linear'],
        [4, { x: 52, y: 70, a: 0 }, 'hold'],
        [8, { sx: 0.5, sy: 0.5 }, 'linear'],
        [13, { x: 22, y: -20, r: 40 }, 'linear'],
        [18, { x: 40, y: 30, r: 20 }],
      ],
    },
  };
  return { stand, run, shot, shot2, cry, stop: { frames: 1 } };
}

// Both wings are one figure on the back; they beat by themselves.
const flap = (frames, far, near, times) => ({
  frames,
  loop: true,
  tracks: {
    rightwing: wave(
      frames,
      t => ({ r: far * sin(times * t - 0.1), sy: 1 - 0.1 * up(sin(times * t - 0.1)) }),
      frames > 20 ? 3 : 1,
    ),
    leftwing: wave(frames, t => ({ r: near * sin(times * t), sy: 1 - 0.1 * up(sin(times * t)) }), frames > 20 ? 3 : 1),
  },
});
const wings = {
  bones: [
    { name: 'rightwing', at: [26, -6] },
    { name: 'leftwing', at: [0, 0] },
  ],
  animations: {
    stand: flap(90, 5, 5, 3),
    run: flap(15, 14, 16, 2),
    shot: flap(18, 10, 12, 2),
    shot2: flap(48, 7, 8, 3),
    cry: flap(18, 14, 16, 3),
    stop: { frames: 1 },
  },
};

const skeleton = (kit, sex) => {
  const figure = `ant_${sex}`;
  return {
    folder: 'CHAR',
    mipmap: true,
    pictures: pictures(kit, sex, figure),
    figures: { [`${figure}_wings`]: wings, [figure]: { bones: bones(figure), animations: animations(figure) } },
  };
};
module.exports = kit => ({ charcher_boy: skeleton(kit, 'boy'), charcher_girl: skeleton(kit, 'girl') });
Object.assign(module.exports, { pictures, bones, animations, planted });
