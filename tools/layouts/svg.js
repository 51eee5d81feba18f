// A drawing as a tree: reading, writing, places. Knows what the mock-ups and the parts of res/art use of SVG, no more.
// A node is { tag, attrs, children } or, for a text element, also { text }. A box is [left, top, right, bottom];
// nothing painted = undefined.

const decode = s =>
  s
    .replace(/&lt;/g, '<')
    .replace(/&gt;/g, '>')
    .replace(/&quot;/g, '"')
    .replace(/&amp;/g, '&');
const encode = s => String(s).replace(/&/g, '&amp;').replace(/</g, '&lt;');
// Of a document that isn't a drawing: ' name="value" …', numbers rounded, without what is undefined.
const attributes = given =>
  Object.entries(given)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => ` ${name}="${typeof value === 'number' ? +value.toFixed(2) : quoted(value)}"`)
    .join('');
const quoted = s => encode(s).replace(/>/g, '&gt;').replace(/"/g, '&quot;');

function parse(source) {
  const root = { tag: 'g', attrs: {}, children: [] };
  const open = [root];
  const piece = /<!--[\s\S]*?-->|<\/([\w:]+)\s*>|<([\w:]+)((?:\s+[\w:-]+="[^"]*")*)\s*(\/?)>|([^<]+)/g;
  for (const [, close, tag, attrs, self, words] of source.matchAll(piece)) {
    const top = open[open.length - 1];
    if (tag) {
      const node = {
        tag,
        attrs: Object.fromEntries([...attrs.matchAll(/([\w:-]+)="([^"]*)"/g)].map(m => [m[1], m[2]])),
        children: [],
        ...(tag === 'text' && { text: '' }),
      };
      top.children.push(node);
      if (!self) open.push(node);
    } else if (close) {
      if (top.tag !== close) throw new Error(`<${top.tag}> is closed by </${close}>`);
      open.pop();
    } else if (words && top.tag === 'text') top.text = decode(words);
  }
  return root;
}

const write = n =>
  `<${n.tag}${Object.entries(n.attrs)
    .map(([k, v]) => ` ${k}="${v}"`)
    .join('')}` +
  (n.text === undefined && !n.children.length
    ? '/>'
    : `>${n.text === undefined ? '' : encode(n.text)}${n.children.map(write).join('')}</${n.tag}>`);
const copy = (n, change = {}) => ({ ...n, attrs: { ...n.attrs, ...change }, children: n.children.map(c => copy(c)) });
function* walk(n) {
  yield n;
  for (const c of n.children) yield* walk(c);
}
const byId = (root, id) => {
  for (const n of walk(root)) if (n.attrs.id === id) return n;
};

// matrices [a b c d e f] as SVG has them
const ONE = [1, 0, 0, 1, 0, 0];
const times = (m, n) => [
  m[0] * n[0] + m[2] * n[1],
  m[1] * n[0] + m[3] * n[1],
  m[0] * n[2] + m[2] * n[3],
  m[1] * n[2] + m[3] * n[3],
  m[0] * n[4] + m[2] * n[5] + m[4],
  m[1] * n[4] + m[3] * n[5] + m[5],
];
const moved = (x, y) => [1, 0, 0, 1, x, y];
const kinds = {
  translate: ([x, y = 0]) => moved(x, y),
  scale: ([x, y = x]) => [x, 0, 0, y, 0, 0],
  matrix: m => m,
  rotate: ([a, x = 0, y = 0]) => {
    const r = (a * Math.PI) / 180;
    const c = Math.cos(r);
    const s = Math.sin(r);
    return times(times(moved(x, y), [c, s, -s, c, 0, 0]), moved(-x, -y));
  },
};
const matrix = n =>
  [...(n.attrs.transform || '').matchAll(/(\w+)\(([^)]*)\)/g)].reduce(
    (m, [, kind, numbers]) =>
      times(
        m,
        kinds[kind](
          numbers
            .trim()
            .split(/[\s,]+/)
            .map(Number),
        ),
      ),
    ONE,
  );
const isPlain = m => Math.abs(m[1]) < 1e-6 && Math.abs(m[2]) < 1e-6 && m[0] > 0 && Math.abs(m[0] - m[3]) < 1e-6;

const join = (a, b) =>
  !a ? b : !b ? a : [Math.min(a[0], b[0]), Math.min(a[1], b[1]), Math.max(a[2], b[2]), Math.max(a[3], b[3])];
const meet = (a, b) => {
  if (!a || !b) return;
  const c = [Math.max(a[0], b[0]), Math.max(a[1], b[1]), Math.min(a[2], b[2]), Math.min(a[3], b[3])];
  return c[0] < c[2] && c[1] < c[3] ? c : undefined;
};
const around = (m, [l, t, r, b]) =>
  [
    [l, t],
    [r, t],
    [l, b],
    [r, b],
  ]
    .map(([x, y]) => [m[0] * x + m[2] * y + m[4], m[1] * x + m[3] * y + m[5]])
    .reduce((box, [x, y]) => join(box, [x, y, x, y]), undefined);

// every point that a path's curves are pulled to: the path never leaves their box
function reach(d) {
  let box;
  let x = 0;
  let y = 0;
  let start = [0, 0];
  const see = (px, py, r = 0) => {
    box = join(box, [px - r, py - r, px + r, py + r]);
  };
  const steps = { m: 2, l: 2, h: 1, v: 1, c: 6, s: 4, q: 4, t: 2, a: 7, z: 0 };
  for (const [, letter, rest] of d.matchAll(/([a-zA-Z])([^a-zA-Z]*)/g)) {
    const kind = letter.toLowerCase();
    const own = letter === kind;
    const n = (rest.match(/-?(?:\d+\.?\d*|\.\d+)(?:e-?\d+)?/g) || []).map(Number);
    const size = steps[kind];
    if (kind === 'z') [x, y] = start;
    for (let i = 0; size && i + size <= n.length; i += size) {
      const v = n.slice(i, i + size);
      const ox = own ? x : 0;
      const oy = own ? y : 0;
      if (kind === 'h') x = ox + v[0];
      else if (kind === 'v') y = oy + v[0];
      else {
        if (kind !== 'a') for (let j = 0; j < size; j += 2) see(ox + v[j], oy + v[j + 1]);
        x = ox + v[size - 2];
        y = oy + v[size - 1];
      }
      see(x, y, kind === 'a' ? Math.min(v[0], v[1]) : 0);
      if (kind === 'm' && !i) start = [x, y];
    }
  }
  return box;
}

const shapes = {
  rect: a => [a.x, a.y, a.x + a.width, a.y + a.height],
  image: a => [a.x, a.y, a.x + a.width, a.y + a.height],
  circle: a => [a.cx - a.r, a.cy - a.r, a.cx + a.r, a.cy + a.r],
  ellipse: a => [a.cx - a.rx, a.cy - a.ry, a.cx + a.rx, a.cy + a.ry],
  line: a => [Math.min(a.x1, a.x2), Math.min(a.y1, a.y2), Math.max(a.x1, a.x2), Math.max(a.y1, a.y2)],
};
const numbers = attrs => new Proxy(attrs, { get: (a, k) => +(a[k] || 0) });
const still = new Set([
  'defs',
  'clipPath',
  'linearGradient',
  'radialGradient',
  'filter',
  'mask',
  'title',
  'text',
  'stop',
]);

// The box of all that a node paints, at least; texts aren't counted. `root` holds the clip paths that it names.
function painted(n, root, m = ONE, style = {}) {
  if (still.has(n.tag) || n.attrs.display === 'none') return;
  const a = numbers(n.attrs);
  const inside = times(m, matrix(n));
  const now = { ...style };
  for (const k of ['fill', 'stroke', 'stroke-width']) if (n.attrs[k] !== undefined) now[k] = n.attrs[k];
  const line = now.stroke && now.stroke !== 'none' ? +(now['stroke-width'] || 1) / 2 : 0;
  let box;
  if (n.tag === 'svg') box = around(inside, [a.x, a.y, a.x + a.width, a.y + a.height]);
  else if (n.tag === 'use') box = around(inside, [a.x - line, a.y - line, a.x + a.width + line, a.y + a.height + line]);
  else if (n.tag === 'g') for (const c of n.children) box = join(box, painted(c, root, inside, now));
  else {
    const own = n.tag === 'path' ? reach(n.attrs.d) : shapes[n.tag]?.(a);
    if (!shapes[n.tag] && n.tag !== 'path') throw new Error(`<${n.tag}> has no place here`);
    if (own && (line || now.fill !== 'none'))
      box = around(inside, [own[0] - line, own[1] - line, own[2] + line, own[3] + line]);
  }
  const clip = /url\(#([^)]+)\)/.exec(n.attrs['clip-path'] || '');
  if (!clip) return box;
  const shape = byId(root, clip[1]);
  return meet(
    box,
    shape.children.reduce((b, c) => join(b, painted(c, root, inside)), undefined),
  );
}

const whole = b => [Math.floor(b[0] + 0.01), Math.floor(b[1] + 0.01), Math.ceil(b[2] - 0.01), Math.ceil(b[3] - 0.01)];

module.exports = {
  decode,
  encode,
  attributes,
  whole,
  parse,
  write,
  copy,
  walk,
  byId,
  matrix,
  times,
  moved,
  isPlain,
  ONE,
  join,
  meet,
  around,
  painted,
  numbers,
};
