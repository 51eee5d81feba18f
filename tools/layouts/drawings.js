// The mock-ups as trees, ready to be taken apart.
const { mock } = require('../lib/draw').kit;
const { parse, painted } = require('./svg');

// A mock-up writes a stretched face and, after it, the word that belongs to it; and it shows number badges, which the
// game draws by itself.
const holds = ([l, t, r, b], { x, y }) => x > l && x < r && y > t && y < b;
function tidy(n) {
  const out = [];
  for (let i = 0; i < n.children.length; i++) {
    const c = tidy(n.children[i]);
    const next = n.children[i + 1];
    if (c.attrs.href === '#badge') {
      if (next?.tag === 'text') i++;
      continue;
    }
    if (c.attrs.id && c.attrs['data-part'] && next?.tag === 'text' && holds(painted(c, c), next.attrs)) {
      const { id, ...rest } = c.attrs;
      out.push({ tag: 'g', attrs: { id }, children: [{ ...c, attrs: rest }, next] });
      i++;
    } else out.push(c);
  }
  return { ...n, children: out };
}
const read = source => tidy(parse(source.replace(/<defs>[\s\S]*?<\/defs>/, '')));

// name of a mock-up, or SVG → tree
const known = new Map();
module.exports = from => {
  if (!known.has(from))
    known.set(
      from,
      /^</.test(from) ? read(from) : { tag: 'g', attrs: {}, children: read(mock(from)).children[0].children },
    );
  return known.get(from);
};
