// Drawing helpers over parts.svg and the picture library. Used by cut.js and the mock-ups.
const fs = require('fs'),
  path = require('path'),
  cp = require('child_process');
const root = path.join(__dirname, '..');
const INK = '#3A1828';
const from = [root, process.cwd()];
const icons = require(require.resolve('@iconify-json/fluent-emoji-flat/icons.json', { paths: from })).icons;

// every <symbol>, gradient and clip path of parts.svg by id
function load(file) {
  const t = fs.readFileSync(file, 'utf8'),
    defs = t.slice(t.indexOf('<defs>') + 6, t.indexOf('</defs>')),
    all = new Map();
  const open = /<(symbol|linearGradient|clipPath)\b[^>]*?\bid="([^"]+)"[^>]*>/g;
  for (let m; (m = open.exec(defs));) {
    const end = defs.indexOf(`</${m[1]}>`, open.lastIndex) + m[1].length + 3;
    all.set(m[2], { head: m[0], text: defs.slice(m.index, end) });
    open.lastIndex = end;
  }
  return all;
}
const parts = new Map(
  fs
    .readdirSync(root)
    .filter(f => /^parts.*\.svg$/.test(f))
    .sort()
    .flatMap(f => [...load(path.join(root, f))]),
);
const attr = (id, name) => {
  const p = parts.get(id);
  if (!p) throw new Error('no part ' + id);
  const m = new RegExp(name + '="([^"]+)"').exec(p.head);
  return m && m[1].split(' ').map(Number);
};
const box = id => attr(id, 'viewBox');
const f = n => +(+n).toFixed(2);

function librarySymbol(name) {
  if (!icons[name]) throw new Error('no library picture ' + name);
  const own = x => `lib-${name}-${x}`;
  const body = icons[name].body
    .replace(/(<path fill="[^"]+") stroke="[^"]+"/g, '$1') // the outline is ours
    .replace(/id="([^"]+)"/g, (s, x) => `id="${own(x)}"`)
    .replace(/url\(#([^)]+)\)/g, (s, x) => `url(#${own(x)})`)
    .replace(/href="#([^"]+)"/g, (s, x) => `href="#${own(x)}"`);
  return `<g id="lib-${name}">${body}</g>`;
}

// a part at its own size or a given one
const put = (id, x, y, w, h, more = '') => {
  const b = box(id);
  w = w ?? b[2];
  h = h ?? (w * b[3]) / b[2];
  return `<use href="#${id}" x="${f(x)}" y="${f(y)}" width="${f(w)}" height="${f(h)}"${more}/>`;
};

// a part stretched by its data-slice, cut as the game cuts it; what is shown at any scale needs stretched pieces that
// run on a little `under` their neighbours, or their edges show
function nine(id, x, y, w, h, name = '', under = 0) {
  const b = box(id),
    [l, t, r, u] = attr(id, 'data-slice');
  if (w < l + r || h < t + u) throw new Error(`${id}: ${w} x ${h} is smaller than its corners`);
  const sx = [
      [0, l],
      [l, b[2] - l - r],
      [b[2] - r, r],
    ],
    sy = [
      [0, t],
      [t, b[3] - t - u],
      [b[3] - u, u],
    ];
  const dx = [
      [x, l],
      [x + l, w - l - r],
      [x + w - r, r],
    ],
    dy = [
      [y, t],
      [y + t, h - t - u],
      [y + h - u, u],
    ];
  const pieces = [];
  for (let j = 0; j < 3; j++)
    for (let i = 0; i < 3; i++)
      if (sx[i][1] && sy[j][1] && dx[i][1] && dy[j][1]) {
        const [left, top] = [i === 1 ? under : 0, j === 1 ? under : 0];
        pieces.push([
          left + top,
          `<svg x="${f(dx[i][0] - left)}" y="${f(dy[j][0] - top)}" ` +
            `width="${f(dx[i][1] + 2 * left)}" height="${f(dy[j][1] + 2 * top)}" ` +
            `viewBox="${sx[i][0]} ${sy[j][0]} ${sx[i][1]} ${sy[j][1]}" preserveAspectRatio="none">` +
            `<use href="#${id}" width="${b[2]}" height="${b[3]}"${under ? ' opacity=".99"' : ''}/></svg>`,
        ]);
      }
  pieces.sort(([a], [b]) => b - a);
  return `<g${name ? ` id="${name}"` : ''} data-part="${id}">${pieces.map(([, piece]) => piece).join('')}</g>`;
}

// what a library picture draws as thick strokes, each `more` wider and in ink
const strokesInInk = (name, more) =>
  [...icons[name].body.matchAll(/<path stroke="[^"]+"([^>]*) stroke-width="([\d.]+)"([^>]*)\/>/g)]
    .map(([, a, width, b]) => `<path fill="none" stroke="${INK}"${a} stroke-width="${f(+width + more)}"${b}/>`)
    .join('');

// a library picture of s points with an ink outline of `line` points round it
function lib(name, x, y, s, { line = 3, turn = 0 } = {}) {
  const k = s / 32,
    u = `href="#lib-${name}" width="32" height="32"`;
  return (
    `<g transform="translate(${f(x)} ${f(y)})${turn ? ` rotate(${turn} ${f(s / 2)} ${f(s / 2)})` : ''} ` +
    `scale(${+k.toFixed(4)})">` +
    (line
      ? strokesInInk(name, (2 * line) / k) +
        `<use ${u} stroke="${INK}" stroke-width="${f((2 * line) / k)}" stroke-linejoin="round" stroke-linecap="round"/>`
      : '') +
    `<use ${u}/></g>`
  );
}

// a goods picture: main shape (library name, or # and a part) and a small sign of its kind at the lower right
function goods({ main, sign, size = 0.86, turn = 0 }, x, y, s) {
  let o;
  if (main[0] === '#') {
    const id = main.slice(1),
      b = box(id),
      k = s / Math.max(b[2], b[3]);
    o = put(id, x + (s - b[2] * k) / 2, y + (s - b[3] * k) / 2, b[2] * k);
  } else o = lib(main, x + (s * (1 - size)) / 2, y + (s * (1 - size)) / 2, s * size, { turn });
  return `<g>${o}${sign ? lib(sign, x + s * 0.6, y + s * 0.58, s * 0.4) : ''}</g>`;
}

// text as the game draws it; class "text" lets a cutter leave it out; texts of one `row` are equally large in every
// language
const text = (
  s,
  x,
  y,
  size,
  { fill = '#fff', glow = '#381C0A', wide = 3, at = 'middle', bold = true, row = '' } = {},
) =>
  `<text class="text" x="${f(x)}" y="${f(y)}" font-family="DejaVu Sans" ${row && `data-row="${row}" `}` +
  `font-size="${size}"${bold ? ' font-weight="bold"' : ''}${at !== 'start' ? ` text-anchor="${at}"` : ''} ` +
  `fill="${fill}"` +
  (glow ? ` stroke="${glow}" stroke-width="${wide * 2}" stroke-linejoin="round" paint-order="stroke"` : '') +
  `>` +
  `${String(s).replace(/&/g, '&amp;').replace(/</g, '&lt;')}</text>`;
const dark = (s, x, y, size, o = {}) => text(s, x, y, size, { fill: '#442405', glow: '', ...o });

// an ant from its parts; worn = { hat, clothes, glove, shoe, wing, cape, weapon }
const rig = (id, more = '') => {
  const b = box(id);
  return put(id, ...b, more);
};
function ant(sex, worn, x, y, scale, { flip = false, id = '', shadow = true } = {}) {
  const p = n => rig(`ant-${sex}-${n}`),
    w = (k, end = '', more = '') => (worn[k] ? rig(worn[k] + end, more) : '');
  return (
    `<g${id ? ` id="${id}"` : ''} transform="translate(${x} ${y}) scale(${flip ? -scale : scale} ${scale})">` +
    (shadow ? rig('ant-shadow') : '') +
    (worn.wing ? `<g transform="translate(26 -6)">${w('wing')}</g>` : '') +
    p('antenna-far') +
    p('antenna-near') +
    p('leg-far') +
    w('shoe', '', ' transform="translate(40 0)"') +
    p('body') +
    p('leg-near') +
    w('shoe') +
    w('cape') +
    w('wing') +
    w('clothes') +
    p('arm-far') +
    w('weapon') +
    w('glove', '-far') +
    p('arm-near') +
    w('glove', '-near') +
    p('head') +
    w('hat') +
    '</g>'
  );
}
const portrait = (sex, worn, x, y, scale, flip = false) =>
  `<g transform="translate(${f(x)} ${f(y)}) scale(${flip ? -scale : scale} ${scale})">` +
  `${rig(`ant-${sex}-antenna-far`)}${rig(`ant-${sex}-antenna-near`)}${rig(`ant-${sex}-head`)}` +
  `${worn.hat ? rig(worn.hat) : ''}</g>`;

// pieces that several screens share
const glows = {
  yellow: '#7A3B08',
  green: '#1B5A2A',
  blue: '#12407E',
  red: '#6E1236',
  purple: '#45206E',
  grey: '#3C3C3C',
};
const button = (colour, x, y, w, h, label, size, name = '') => {
  const middle = y + h / 2 + (colour.endsWith('-down') ? 4 : -4); // of the face, which has sunk
  return (
    nine('button-' + colour, x, y, w, h, name) +
    text(label, x + w / 2, middle + size * 0.36, size, { glow: glows[colour.split('-')[0]] })
  );
};
// the tag of who leads, 124 x 40; the crown would be lost on its gold
const ownerTag = (x, y) =>
  nine('owner', x, y, 124, 40) +
  `<path d="M${x + 40} ${y + 4}V${y + 36}H${x + 14}A10 10 0 0 1 ${x + 4} ${y + 26}V${y + 14}A10 10 0 0 1 ${x + 14} ${y + 4}Z" ` +
  `fill="#7A3B08"/>${lib('crown', x + 8, y + 4, 28, { line: 2 })}`;
const stroke2 = (d, w) =>
  `<path d="${d}" fill="none" stroke="${INK}" stroke-width="${w + 8}" stroke-linecap="round" ` +
  `stroke-linejoin="round"/>` +
  `<path d="${d}" fill="none" stroke="#fff" stroke-width="${w}" stroke-linecap="round" stroke-linejoin="round"/>`;
const balance = (id, x, y, w, coin, value, plus) =>
  `<g id="${id}">${nine('pill', x + 16, y + 4, w - 16, 44)}${put(coin, x, y, 52)}` +
  `${text(value, x + 60, y + 34, 24, { at: 'start', wide: 2.5 })}` +
  (plus
    ? put('round-green', x + w - 46, y + 3, 46) +
      stroke2(`M${x + w - 23} ${y + 14}V${y + 36}M${x + w - 34} ${y + 25}H${x + w - 12}`, 6)
    : '') +
  '</g>';
const tile = (id, x, y, picture, label, count) =>
  `<g id="${id}">${put('menu-tile', x, y)}${lib(picture, x + 15, y + 8, 54)}${text(label, x + 42, y + 76, 18, { row: 'menu' })}` +
  `${count ? put('badge', x + 56, y - 10, 38) + text(count, x + 75, y + 16, 20, { glow: '' }) : ''}</g>`;
const menuRight = () =>
  `<g id="menu-right">${[
    ['exchangeBtn', 'wrapped-gift', 'Tukar'],
    ['backPackBtn', 'backpack', 'Tas'],
    ['missionBtn', 'scroll', 'Misi', 2],
    ['emailBtn', 'envelope', 'Surat', 1],
    ['friendBtn', 'handshake', 'Teman'],
    ['setBtn', 'gear', 'Atur'],
  ]
    .map((m, i) => tile(m[0], 706 + i * 94, 676, m[1], m[2], m[3]))
    .join(
      '',
    )}<g id="menuBtn">${put('round-yellow', 1275, 678, 80)}${stroke2('M1304 700L1324 718L1304 736', 10)}</g></g>`;

// a group that code finds by its name, if it has one
const group = (id, ...body) => `<g${id ? ` id="${id}"` : ''}>${body.join('')}</g>`;

// what a list says while it has no rows: a pale ant over the words, round (x, y)
const paleAnt = (x, y) => `<g opacity=".6">${put('waiting-ant', x - 62, y, 116)}</g>`;
const emptiness = (id, words, x, y) => group(id, paleAnt(x, y - 114), dark(words, x, y + 84, 22));

// a dialog: what dims the screen behind it, its frame with four pinned corners (those of the widest just fit a 4:3
// window), the ribbon of its title
const dim = (alpha = 0.5) =>
  `<rect id="dim" x="-30" y="-30" width="1425" height="828" fill="#1C0A14" opacity="${alpha}"/>`;
const framed = (x, y, w, h, inside = '') => {
  const corner = (cx, cy, a, b) =>
    `<g transform="translate(${cx} ${cy}) scale(${a} ${b})">${put('frame-corner', 0, 0, 72)}</g>`;
  return (
    nine('frame', x, y, w, h) +
    inside +
    corner(x - 4, y - 8, 1, 1) +
    corner(x + w + 4, y - 8, -1, 1) +
    corner(x - 4, y + h + 8, 1, -1) +
    corner(x + w + 4, y + h + 8, -1, -1)
  );
};
const ribbon = (title, cx, y, w, size = 36, base = 35 + size * 0.36, under = 0) =>
  nine('ribbon', cx - w / 2, y, w, 88, '', under) + text(title, cx, y + base, size, { glow: '#6E1236', wide: 3.5 });

// whole document: only the parts in use, one element a line, stretched parts on one line
function tidy(t) {
  let depth = 0,
    flat = 0,
    out = '';
  for (const m of t.matchAll(/<!--[\s\S]*?-->|<text\b[\s\S]*?<\/text>|<title>[^<]*<\/title>|<[^>]+>/g)) {
    const s = m[0],
      close = s.startsWith('</'),
      self = s.endsWith('/>') || s.startsWith('<!--') || s.startsWith('<text') || s.startsWith('<title');
    if (flat) {
      out += s;
      if (close) flat--;
      else if (!self) flat++;
      if (!flat) depth--;
      continue;
    }
    if (close) depth--;
    out += '\n' + '  '.repeat(Math.max(0, depth)) + s;
    if (!close && !self) {
      depth++;
      if (/data-part=/.test(s)) flat = 1;
    }
  }
  return out.trim() + '\n';
}
function used(body) {
  const seen = new Map();
  (function visit(t) {
    for (const m of t.matchAll(/(?:href="#|url\(#)([^")]+)[")]/g)) {
      const id = m[1];
      if (seen.has(id)) continue;
      const s = parts.has(id)
        ? parts.get(id).text
        : id.startsWith('lib-') && icons[id.slice(4)]
          ? librarySymbol(id.slice(4))
          : '';
      if (!s) continue;
      seen.set(id, s);
      visit(s);
    }
  })(body);
  return [...seen.values()].join('\n');
}
const document_ = (body, w, h, title = '') =>
  tidy(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}" viewBox="0 0 ${w} ${h}">` +
      `${title ? `<title>${title}</title>` : ''}<defs>${used(body)}</defs>${body}</svg>`,
  );

// Mock-ups by name, as SVG. Only a script that is run by itself writes them beside the sources, and as PNG.
const mocks = new Map();
function save(name, body, title, w = 1365, h = 768) {
  mocks.set(name, document_(body, w, h, title));
  if (!/\bmock-[\w-]+\.js$/.test(require.main?.filename)) return;
  const file = path.join(root, name);
  fs.writeFileSync(file + '.svg', mocks.get(name));
  cp.execFileSync('rsvg-convert', ['-o', file + '.png', file + '.svg'], { stdio: 'inherit' });
}
function draw(file) {
  try {
    require('./' + file);
  } catch (e) {
    throw new Error(`res/art/tools/${file}: ${e.message}`, { cause: e });
  }
}
function mock(name) {
  if (!mocks.has(name))
    fs.readdirSync(__dirname)
      .filter(file => /^mock-/.test(file))
      .forEach(draw);
  if (!mocks.has(name)) throw new Error(`no mock-up ${name}`);
  return mocks.get(name);
}
function groupOf(name, id) {
  const drawing = mock(name),
    start = drawing.indexOf(`<g id="${id}"`),
    tag = /<(\/?)g\b[^>]*?(\/?)>/g;
  if (start < 0) throw new Error(`${name} has no group ${id}`);
  tag.lastIndex = start;
  for (let depth = 0, m; (m = tag.exec(drawing));) {
    depth += m[1] ? -1 : m[2] ? 0 : 1;
    if (!depth) return drawing.slice(start, tag.lastIndex);
  }
}
module.exports = {
  root,
  INK,
  icons,
  parts,
  box,
  attr,
  f,
  put,
  nine,
  lib,
  goods,
  text,
  dark,
  ant,
  portrait,
  button,
  balance,
  tile,
  menuRight,
  ownerTag,
  stroke2,
  group,
  paleAnt,
  emptiness,
  dim,
  framed,
  ribbon,
  tidy,
  document: document_,
  save,
  mock,
  groupOf,
  librarySymbol,
  load,
};
