// Pictures of all goods, named as code asks for them: "hats" has what an ant wears or holds, "prop" the rest. Neither
// has figures.
const INK = '#3A1828';
const WORDS = {
  1: 'Clothes',
  2: 'Shoes',
  4: 'Ring',
  5: 'Necklace',
  6: 'Helm',
  7: 'Glove',
  8: 'wing',
  11: 'weapon',
  15: 'Stone',
  16: 'liliang',
  17: 'minjie',
  18: 'tizhi',
  19: 'xingyun',
  20: 'jiacheng',
  25: 'GiftBag',
  26: 'TreasureChests',
  34: 'MissionGoods',
  36: 'SuitCard',
  40: 'Crystal',
  42: 'Energy',
};
// joints of the bones that wear them, see ants.js; a far glove has its own picture, both shoes share one
const JOINTS = { 1: [2, -100], 2: [-16, -62], 6: [4, -146], 7: [-40, -92], 8: [-20, -130], 11: [64, -100] },
  FAR_GLOVE = [56, -106];
const CAPES = [101, 102]; // the rig has the cape itself

const number = (category, frame) => (category !== 26 ? Math.floor(frame / 10) : frame <= 3 ? 100 + frame : frame);
const titleOf = (category, frame, word = WORDS[category] || '') =>
  `part/${word}_${category}_${number(category, frame)}`;

// Library pictures are drawn for slots; this makes them sit on an ant. `turn` is an SVG transform in the ant's space,
// `drop` leaves shapes out, `own` is another drawing. A hat higher than -380 covers the frames of portraits.
const squat = 'translate(0 -26) scale(1 .84)',
  small = 'translate(-2 -13) scale(.82 .78)'; // clothes that let the feet out; shoes of an ant's size
const FIT = {
  't-shirt': { turn: squat },
  'martial-arts-uniform': { turn: squat },
  'safety-vest': { turn: 'translate(0 -28) scale(.88 .83)' },
  coat: { turn: squat },
  kimono: { turn: squat },
  'lab-coat': { turn: squat },
  sari: { turn: squat },
  'billed-cap': { turn: 'translate(24 4) scale(-1 1)' },
  'rescue-workers-helmet': { turn: 'translate(0 18)', drop: [0, 5] },
  'military-helmet': { turn: 'translate(14 17) rotate(18 10 -300)', drop: [0, 3, 4] },
  bucket: { turn: 'translate(0 -47) scale(1 .84) rotate(176 10 -314)' },
  'top-hat': { turn: 'translate(0 -29) scale(1 .9)' },
  teapot: { turn: 'translate(1 -42) scale(.88)' },
  crown: { turn: 'translate(0 -8)' },
  seedling: { turn: 'translate(2 -59) scale(.8)' },
  'jack-o-lantern': { turn: 'translate(2 -52) scale(.84)' },
  mushroom: { turn: 'translate(2 -48) scale(.85)' },
  'thong-sandal': {
    own:
      `<path d="M-36-40H20" stroke="${INK}" stroke-width="16" stroke-linecap="round"/>` +
      `<path d="M-35-41H19" stroke="#5092FF" stroke-width="7" stroke-linecap="round"/>` +
      `<path d="M-22-46Q-8-70 14-46" fill="none" stroke="${INK}" stroke-width="15" stroke-linecap="round"/>` +
      `<path d="M-22-46Q-8-70 14-46" fill="none" stroke="#FFB72E" stroke-width="6" stroke-linecap="round"/>`,
  },
  wing: { turn: 'translate(-172 -20) scale(-.88 .88)' }, // its root lies on the back
  'hiking-boot': { turn: small },
  'roller-skate': { turn: small },
  'boxing-glove': { turn: 'rotate(190 -40 -86)', far: 'rotate(120 64 -100)' },
  lobster: { own: claw('translate(-40 -90)'), far: claw('translate(62 -102) rotate(-62)') },
};
function claw(place) {
  return (
    `<g transform="${place}">` +
    `<path d="M-9-12C-26-4-28 22-14 36C-8 40-3 34-5 26L-2 12L6 26C10 36 20 32 22 20C25 2 14-12 0-14Z" ` +
    `fill="#E8384F" stroke="${INK}" stroke-width="9" stroke-linejoin="round"/>` +
    `<path d="M-14 2Q-18 10-15 18" fill="none" stroke="#FF9FA0" stroke-width="6" stroke-linecap="round"/></g>`
  );
}
const FAR = [36, -130, 58]; // of the other glove

// the drawing of a worn good in the ant's space; gloves have two
function worn(kit, goods, category, art) {
  const main = art.split(/[:+]/)[0],
    fit = FIT[main.slice(4)];
  if (!main.startsWith('lib-') || !fit) return goods.worn(category, art);
  if (fit.own) return category === 7 ? { near: fit.own, far: fit.far } : fit.own;
  const shapes = kit
    .librarySymbol(main.slice(4))
    .match(/<path[^>]*\/>/g)
    .filter((s, i) => !fit.drop?.includes(i))
    .join('');
  const draw = ([x, y, size], turn) => {
    const k = size / 32,
      flip = category === 2 ? `translate(${2 * x + size} 0) scale(-1 1) ` : '';
    return (
      `<g transform="${turn} ${flip}translate(${x} ${y}) scale(${k})" fill="none">` +
      `<g stroke="${INK}" stroke-width="${20 / k}" stroke-linejoin="round" stroke-linecap="round">${shapes}</g>` +
      `${shapes}</g>`
    );
  };
  return category === 7
    ? { near: draw(goods.PLACE[7], fit.turn), far: draw(FAR, fit.far) }
    : draw(goods.PLACE[category], fit.turn);
}

// a weapon in the far hand: parts are drawn there, library pictures are put there
function held({ parts, box, put, lib }, art) {
  const main = art.split(/[:+]/)[0],
    grip = { 'lib-bow-and-arrow': [44, -158, 104], 'lib-rocket': [50, -176, 110] }[main] || [50, -172, 92];
  return parts.has(main) ? put(main, ...box(main)) : lib(main.slice(4), ...grip, { line: 10 });
}

module.exports = (kit, { goods, table }) => {
  const hats = {},
    prop = {},
    seen = new Map(),
    all = [-260, -460, 520, 460];
  for (const row of table('tables/goods')) {
    const category = +row.category,
      frame = +row.frame,
      title = titleOf(category, frame),
      joint = JOINTS[category];
    if (seen.has(title)) {
      if (seen.get(title) !== row.art) throw new Error(`${row.name} and others share ${title}, but not their drawing`);
      continue;
    }
    seen.set(title, row.art);
    const slot = { svg: goods.picture(row.art, 0, 0, 72), box: [-8, -8, 88, 88], enlarged: 2, tight: true };
    if (!joint) {
      prop[title] = slot;
      continue;
    }
    const wear = (svg, at = joint) => ({ svg, box: all, joint: at, tight: true });
    if (category === 7) {
      const { near, far } = worn(kit, goods, 7, row.art);
      hats[title] = slot;
      hats[title + '_worn'] = wear(near);
      hats[titleOf(7, frame, 'Glove_Sec')] = wear(far, FAR_GLOVE);
    } else if (category === 8 && CAPES.includes(number(8, frame))) hats[title] = slot;
    else if (category === 11 || goods.drawnApart(row.art)) {
      hats[title] = slot;
      hats[title + '_worn'] = wear(category === 11 ? held(kit, row.art) : worn(kit, goods, category, row.art));
    } else hats[title] = wear(goods.worn(category, row.art));
  }
  return {
    hats: { folder: 'CHAR', mipmap: true, density: 1.75, pictures: hats },
    prop: { folder: 'CHAR', pictures: prop },
  };
};
Object.assign(module.exports, { titleOf });
