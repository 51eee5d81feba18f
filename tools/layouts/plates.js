// The plates on which the words of a drawing stand, and how much room they leave them.
const { matrix, times, painted, ONE } = require('./svg');

// What each keeps free at either side: its round ends, a board's nails, the flowers and notches of a ribbon. On all
// else words may be as wide as there is room.
const PLATES = [
  [/^ribbon$/, 88],
  [/^(button|label)-/, 10],
  [/^sign$/, 19],
  [/^(tab|tab-on|owner|input|pill|plate|toast|tip)$/, 8],
  [/^menu-tile$/, 8],
  [/^ready$/, 18],
  [/./, -Infinity],
];
const WHOLE = /^(menu-tile|ready)$/; // plates that aren't stretched
const GAP = 4; // between a word and the sign beside it
const partOf = n => n.attrs['data-part'] || (n.tag === 'use' && n.attrs.href?.slice(1)) || '';
const keyOf = n => [n.text, n.attrs.x, n.attrs['font-size']].join('|');

// word of a drawing → { room, scale, part }: the widest that it may be, in its own units; how large these are on the
// stage
function platesOf(root) {
  const plates = [];
  const signs = [];
  const rooms = new Map();
  (function see(n, m) {
    if (n.attrs.id === 'behind' || n.attrs.id === 'dim') return;
    const inside = times(m, matrix(n));
    const part = partOf(n);
    const kind = n.attrs['data-part'] || WHOLE.test(part) ? PLATES.find(([name]) => name.test(part)) : undefined;
    if (kind) {
      const box = painted(n, root, m);
      if (box) plates.push({ part, box, side: kind[1], under: signs.length });
    } else if (n.tag === 'use') {
      const box = painted(n, root, m);
      if (box) signs.push(box);
    } else if (n.tag === 'text') {
      const size = +n.attrs['font-size'];
      const anchor = n.attrs['text-anchor'] || 'start';
      const scale = inside[0];
      const x = scale * n.attrs.x + inside[4];
      const y = inside[3] * (n.attrs.y - size * 0.35) + inside[5];
      const within = { start: 1, middle: 0, end: -1 }[anchor];
      const below = plates.findLast(({ box: [l, t, r, b] }) => x + within > l && x - within < r && y > t && y < b);
      if (!below || below.side === -Infinity || scale <= 0) return;
      const [l, , r] = below.box;
      const isBeside = ([from, t, to, b]) => from > l && to < r && t < y && y < b;
      const beside = below.part === 'menu-tile' ? [] : signs.slice(below.under).filter(isBeside);
      const left = x - Math.max(l + below.side, ...beside.filter(s => s[2] < x).map(s => s[2] + GAP));
      const right = Math.min(r - below.side, ...beside.filter(s => s[0] > x).map(s => s[0] - GAP)) - x;
      const room = { start: right, end: left, middle: 2 * Math.min(left, right) }[anchor] / scale;
      const known = rooms.get(keyOf(n));
      if (!known || known.room > room) rooms.set(keyOf(n), { room, scale, part: below.part });
    } else for (const c of n.children) see(c, inside);
  })(root, ONE);
  return rooms;
}

// Of a word `n` of the drawing `root`; nothing when it stands on no plate.
function rooms() {
  const known = new Map();
  return (root, n) => {
    if (!known.has(root)) known.set(root, platesOf(root));
    return known.get(root).get(keyOf(n));
  };
}

module.exports = { platesOf, rooms };
