// The mock-ups as trees, ready to be taken apart.
const fs = require('fs');
const path = require('path');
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
module.exports = folder => {
  const known = new Map();
  return from => {
    if (!known.has(from)) {
      const file = path.join(folder, from + '.svg');
      if (/^</.test(from)) known.set(from, read(from));
      else if (fs.existsSync(file))
        known.set(from, { tag: 'g', attrs: {}, children: read(fs.readFileSync(file, 'utf8')).children[0].children });
      else throw new Error(`no mock-up ${from}`);
    }
    return known.get(from);
  };
};
