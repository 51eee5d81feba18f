// Draws a layout from the package alone, as the client builds it: from the .info file and the atlases. Texts that code fills show what the mock-up has there.
const fs = require('fs'), path = require('path');
const { run, mocks, home } = require('../lib/draw'), { decode, encode } = require(path.join(home, 'res', 'maps', 'tools', 'png')), { width } = require('./words');

const attributes = s => Object.fromEntries([...s.matchAll(/(\w+)="([^"]*)"/g)].map(m => [m[1], m[2]]));
const escape = s => s.replace(/&/g, '&amp;').replace(/</g, '&lt;');
const hex = n => '#' + n.toString(16).padStart(6, '0');
const tree = folder => fs.existsSync(folder) ? fs.readdirSync(folder, { withFileTypes: true }).flatMap(e => e.isDirectory() ? tree(path.join(folder, e.name)) : path.join(folder, e.name)) : [];

// name → { uri, left, top, w, h, fullW, fullH } for every picture of a package, cut when first asked for
function pictures(base) {
  const all = new Map(), pages = new Map();
  for (const file of ['res/textures', 'native'].flatMap(f => tree(path.join(base, f))).filter(f => f.endsWith('.xml') && fs.existsSync(f.replace(/xml$/, 'png')))) {
    const text = fs.readFileSync(file, 'utf8');
    for (const [, s] of text.matchAll(/<picture ([^>]*)\/>/g)) { const a = attributes(s); all.set(a.name, { ...a, page: file.replace(/xml$/, 'png') }); }
  }
  return name => {
    const p = all.get(name);
    if (!p || p.uri) return p;
    if (!pages.has(p.page)) pages.set(p.page, decode(fs.readFileSync(p.page)));
    const page = pages.get(p.page), [x, y, w, h] = [p.x, p.y, p.w, p.h].map(Number), data = Buffer.alloc(w * h * 4);
    for (let i = 0; i < h; i++) page.data.copy(data, i * w * 4, ((y + i) * page.width + x) * 4, ((y + i) * page.width + x + w) * 4);
    return Object.assign(p, { uri: 'data:image/png;base64,' + encode({ width: w, height: h, data }).toString('base64'), w, h, left: +(p.left || 0), top: +(p.top || 0), fullW: +(p.fullW || w), fullH: +(p.fullH || h) });
  };
}

// SVG of a layout at (0, 0); `find` gives pictures, `sample` what code would write into a text, `marks` outlines the places
function compose(info, name, { find, sample = () => '', marks = false }) {
  const problems = [], items = info.layout[name];
  if (!items) throw new Error(`no layout ${name}; there are ${Object.keys(info.layout).join(', ')}`);
  const image = (texture, i) => {
    const p = find(texture), at = info.images[texture] || { x: 0, y: 0 };
    if (!p) { problems.push(`${name}: no picture ${texture}`); return ''; }
    const kx = i.w / p.fullW, ky = i.h / p.fullH;
    return `<image href="${p.uri}" x="${i.x + at.x + p.left * kx}" y="${i.y + at.y + p.top * ky}" width="${p.w * kx}" height="${p.h * ky}" preserveAspectRatio="none"/>`;
  };
  const text = i => {
    const s = i.text || sample(name, i.name) || '', lines = s.split('\n'), wide = width(s, i.size, i.bold), k = Math.min(1, i.w / Math.max(1, wide), i.h / (lines.length * i.size * 1.164)), size = i.size * k;
    const x = i.x + { left: 0, center: i.w / 2, right: i.w }[i.align], anchor = { left: 'start', center: 'middle', right: 'end' }[i.align];
    return lines.map((l, n) => `<text x="${x}" y="${i.y + i.h / 2 + size * .346 + (n - (lines.length - 1) / 2) * size * 1.164}" font-family="DejaVu Sans" font-size="${size}" text-anchor="${anchor}"${i.bold ? ' font-weight="bold"' : ''} fill="${hex(i.color)}"` +
      (i.glowSize ? ` stroke="${hex(i.glow)}" stroke-width="${i.glowSize * 2}" stroke-linejoin="round" paint-order="stroke"` : '') + `>${escape(l)}</text>`).join('');
  };
  const kinds = {
    image: i => image(i.cname, i), btnImage: i => { const [, p, n] = /^(\D+)(\d+)?/.exec(i.cname); return image(p + (n ?? 1), i); }, text,
    pos: i => marks ? `<rect x="${i.x}" y="${i.y}" width="${i.w || 4}" height="${i.h || 4}" fill="#f0f" fill-opacity=".12" stroke="#f0f"/><text x="${i.x + 3}" y="${i.y + 12}" font-size="11" font-family="DejaVu Sans" fill="#f0f">${i.name}</text>` : '',
    sprite: i => `<g transform="translate(${i.x} ${i.y})">${compose(info, i.cname, { find, sample, marks }).svg}</g>`,
  };
  return { svg: items.map(i => kinds[i.type](i)).join(''), problems };
}
const extent = (info, name) => info.layout[name].reduce((b, i) => { const { x = 0, y = 0 } = info.images[i.cname] || {}; return b ? [Math.min(b[0], i.x + x), Math.min(b[1], i.y + y), Math.max(b[2], i.x + x + i.w), Math.max(b[3], i.y + y + i.h)] : [i.x + x, i.y + y, i.x + x + i.w, i.y + y + i.h]; }, undefined);

function load(base, object) {
  const file = ['res/asset', 'native'].map(f => path.join(base, f, object + '.info')).find(fs.existsSync);
  if (!file) throw new Error(`the package ${base} has no ${object}.info`);
  return JSON.parse(fs.readFileSync(file, 'utf8'));
}

const document = (svg, [l, t, r, b]) => `<svg xmlns="http://www.w3.org/2000/svg" width="${r - l}" height="${b - t}" viewBox="${l} ${t} ${r - l} ${b - t}"><rect x="${l}" y="${t}" width="${r - l}" height="${b - t}" fill="#8a9aa8"/>${svg}</svg>`;
const said = () => { const file = path.join(home, 'build', 'layout-samples.json'); return fs.existsSync(file) ? JSON.parse(fs.readFileSync(file)) : {}; };

// 'btRoom/btHallLayout' → its SVG and its box; a screen is shown as the stage shows it, anything else whole
function layout(base, what, find, samples, marks) {
  const [object, name] = what.split('/'), info = load(base, object), { svg, problems } = compose(info, name, { find, marks, sample: (l, n) => samples[`${object}/${l}/${n}`] }), box = extent(info, name);
  for (const p of problems) console.error(`${object}.info, ${p}`);
  return { svg, box: box[2] - box[0] > 1300 ? [0, 0, 1365, 768] : box.map((n, i) => i < 2 ? Math.floor(n) : Math.ceil(n)) };
}

// every layout, and under each object the mock-ups that it was cut from
async function sheet(base) {
  const find = pictures(base), samples = said(), drawings = await mocks(), wide = 2400, scale = .42;
  let y = 0, body = '';
  for (const file of fs.readdirSync(path.join(base, 'res', 'asset')).sort()) {
    const object = file.slice(0, -5), source = fs.readFileSync(path.join(home, 'res', 'layouts', object + '.js'), 'utf8');
    const shown = [...Object.keys(load(base, object).layout).map(name => ({ name, ...layout(base, `${object}/${name}`, find, samples) })),
      ...await Promise.all([...new Set([...source.matchAll(/'(mock-[\w-]+)/g)].map(m => m[1]))].map(async name => ({ name, box: [0, 0, 1365, 768], svg: `<image width="1365" height="768" href="data:image/png;base64,${(await run('rsvg-convert', ['--unlimited', path.join(drawings, name + '.svg')])).toString('base64')}"/>` })))];
    let x = 0, row = 0;
    body += `<text x="8" y="${y + 26}" font-family="DejaVu Sans" font-weight="bold" font-size="20">${object}</text>`;
    y += 36;
    for (const { name, svg, box: [l, t, r, b] } of shown) {
      const w = (r - l) * scale, h = (b - t) * scale;
      if (x + w > wide) { x = 0; y += row + 24; row = 0; }
      body += `<text x="${x + 8}" y="${y + 12}" font-family="DejaVu Sans" font-size="12">${name}</text><svg x="${x + 8}" y="${y + 16}" width="${w}" height="${h}" viewBox="${l} ${t} ${r - l} ${b - t}"><rect x="${l}" y="${t}" width="100%" height="100%" fill="#8a9aa8"/>${svg}</svg>`;
      x += Math.max(w, name.length * 7) + 12; row = Math.max(row, h);
    }
    y += row + 30;
  }
  return run('rsvg-convert', ['--unlimited'], `<svg xmlns="http://www.w3.org/2000/svg" width="${wide}" height="${y}"><rect width="100%" height="100%" fill="#fff"/>${body}</svg>`);
}

async function main(base, what) {
  if (what === 'layouts') return sheet(base);
  const { svg, box } = layout(base, what, pictures(base), said(), what.endsWith('/places'));
  return run('rsvg-convert', ['--unlimited'], document(svg, box));
}
module.exports = { main };
