// Whether everybody can be seen when a fight begins on a narrow screen, one of 4:3: no control lies on a fighter's
// starting place. The view is that of BattleScene::lookFrom.
const fs = require('fs');
const path = require('path');
const { madeOnce, keep, hash } = require('./draw');
const { decode } = require('../../res/maps/tools/png');

const STAGE = [1365, 768];
const WIDTH = 1024; // of 4:3, as high as the stage
// what the buttons take at the edges: above and below that height
const LEFT = { from: 512, above: 5, below: 212 };
const RIGHT = { from: 372, above: 116, below: 148, count: 150, beside: 176 };
const HALF_BAR = 40;
const BELOW_FEET = 45;
// half the width and the height of a body, in points of the map
const BODIES = { ant: [30, 96], monster: [40, 90], boss: [100, 200] };
const KINDS = { born: 'ant', start: 'ant', monsters: 'monster', dragon: 'monster', boss: 'boss', air: 'boss' };

// "start:560,450|680,450;air:1230,420" and the born points, each with what stands there
function placesOf({ born, places }) {
  const lists = [['born', born], ...places.split(';').map(p => p.split(':'))];
  return Object.fromEntries(
    lists
      .filter(([kind, spots]) => KINDS[kind] && spots)
      .map(([kind, s]) => [kind, s.split('|').map(p => p.split(',').map(Number))]),
  );
}

// Where whoever hangs at (x, y) comes to rest: ten points to either side there is ground below his feet.
function rest({ width, height, data }, [x, y]) {
  for (let row = Math.max(0, y - 80); row < height; row++)
    for (let column = x - 10; column < x + 10; column++)
      if (data[(row * width + column) * 4 + 3] === 255) return [x, Math.max(y, row + 11)];
  return [x, height];
}

// The controls of an own turn as [left, top, right, bottom] on that screen.
function controls(layout) {
  const shift = (STAGE[0] - WIDTH) / 2;
  const pinned = {
    passBtn: 'left',
    directionLayout: 'left',
    setButton: 'right',
    skillBtn: 'right',
    angerPos: 'right',
    control: 'right',
  };
  return layout.BattlefieldUI.flatMap(item => {
    const side = pinned[item.name];
    if (!side && !/^char[02]$|TimerPos$/.test(item.name)) return [];
    const x = side === 'left' ? 5 : side === 'right' ? WIDTH - item.w - 10 : item.x - shift;
    const parts = side && layout[item.cname] ? layout[item.cname] : [{ x: 0, y: 0, w: item.w, h: item.h }];
    return parts.map(p => [x + p.x, item.y + p.y, x + p.x + p.w, item.y + p.y + p.h]);
  });
}

// How far the map lies to the left of the screen when `own` has his turn and `other` is there, both [x, y, body].
function view(own, other, zoom, width) {
  const shown = ([x, y, [half, high]]) => {
    const reach = Math.max(half, HALF_BAR);
    const beside = edge => ((y + BELOW_FEET) * zoom > edge.from ? edge.below : edge.above);
    const right = (y - high) * zoom < RIGHT.count ? RIGHT.beside : beside(RIGHT);
    return [(x - reach - own[0]) * zoom - beside(LEFT), (x + reach - own[0]) * zoom + right];
  };
  const alone = shown(own);
  const foe = shown(other);
  const both = [Math.min(alone[0], foe[0]), Math.max(alone[1], foe[1])];
  const [from, to] = both[1] - both[0] <= WIDTH ? both : alone;
  const focus = Math.max(-from, Math.min(WIDTH / 2, WIDTH - to));
  return Math.max(0, Math.min(width * zoom - WIDTH, own[0] * zoom - focus));
}

function faultsOf(ground, size, boxes) {
  const zoom = Math.max(STAGE[0] / size[0], STAGE[1] / size[1]);
  const all = Object.entries(ground).flatMap(([kind, spots]) =>
    spots.map(([x, y]) => [x, y, BODIES[KINDS[kind]], kind]),
  );
  const born = all.filter(p => p[3] === 'born');
  const own = [...born, ...all.filter(p => p[3] === 'start')];
  const isFoe = (a, b) =>
    a[3] === 'born'
      ? b[3] === 'born' && born.indexOf(a) < born.length / 2 !== born.indexOf(b) < born.length / 2
      : !/born|start/.test(b[3]);
  const hidden = ([x, y, [half, high]], shift) => {
    const left = (x - half) * zoom - shift;
    const right = (x + half) * zoom - shift;
    return boxes.some(([l, t, r, b]) => right > l && left < r && y * zoom > t && (y - high) * zoom < b);
  };
  const found = new Set();
  for (const a of own)
    for (const b of all.filter(p => isFoe(a, p))) {
      const shift = view(a, b, zoom, size[0]);
      if (hidden(a, shift)) found.add(`the own ant at ${a[0]},${a[1]}`);
      if ((b[0] - b[2][0]) * zoom - shift < WIDTH && hidden(b, shift))
        found.add(`who stands at ${b[0]},${b[1]} (${b[3]}), seen from ${a[0]},${a[1]}`);
    }
  return [...found];
}

async function starts(pack) {
  const { layout } = JSON.parse(fs.readFileSync(path.join(pack.to, 'res/asset/BattlefieldUI.info'), 'utf8'));
  const boxes = controls(layout);
  await Promise.all(
    pack.table('maps/maps').map(async map => {
      const file = path.join(pack.to, `res/MAP_SMALL/map_${map.id}.png`);
      const places = placesOf(map);
      const from = [file, __filename];
      const folder = await madeOnce(`stand-${map.id}-${hash(JSON.stringify(places)).slice(0, 8)}`, from, to => {
        const picture = decode(file);
        const stand = Object.entries(places).map(([kind, spots]) => [
          kind,
          kind === 'air' ? spots : spots.map(s => rest(picture, s)),
        ]);
        keep(path.join(to, 'places.json'), JSON.stringify(Object.fromEntries(stand)));
      });
      const stand = JSON.parse(fs.readFileSync(path.join(folder, 'places.json'), 'utf8'));
      for (const fault of faultsOf(stand, map.size.split('x').map(Number), boxes))
        pack.fault(`res/maps/sources/${map.id}.js`, `at 4:3 a control lies on ${fault}`);
    }),
  );
}
module.exports = { starts, faultsOf, controls, room: { LEFT, RIGHT, HALF_BAR, BELOW_FEET } };
