// Draws a layout from the package alone, as the client builds it: from the .info file and the atlases. Texts that code
// fills show what the mock-up has there.
const fs = require('fs');
const path = require('path');
const { run, kit, home, tree } = require('../lib/draw');
const { atlas, cut } = require('../lib/written');
const { width } = require('../../res/art/tools/letters');
const { encode } = require('./svg');
const { said } = require('.');

const hex = n => '#' + n.toString(16).padStart(6, '0');

// name → PNG of a picture of a package, cut when first asked for
function pictures(base) {
  const all = Object.assign(
    {},
    ...tree(path.join(base, 'res', 'textures'))
      .filter(f => f.endsWith('.xml') && fs.existsSync(f.replace(/xml$/, 'png')))
      .map(f => atlas(f.slice(0, -4))),
  );
  const cuts = {};
  return name => all[name] && (cuts[name] ??= cut(all[name]).toString('base64'));
}

// SVG of a layout at (0, 0); `find` gives pictures, `sample` what code would write into a text, `marks` outlines the
// places
function compose(info, name, { find, sample = () => '', marks = false }) {
  const problems = [];
  const items = info.layout[name];
  if (!items) throw new Error(`no layout ${name}; there are ${Object.keys(info.layout).join(', ')}`);
  const image = (texture, i) => {
    const png = find(texture);
    const at = info.images[texture] || { x: 0, y: 0 };
    if (!png) {
      problems.push(`${name}: no picture ${texture}`);
      return '';
    }
    return (
      `<image href="data:image/png;base64,${png}" x="${i.x + at.x}" y="${i.y + at.y}" width="${i.w}" ` +
      `height="${i.h}" preserveAspectRatio="none"/>`
    );
  };
  const text = i => {
    const s = i.text || sample(name, i.name) || '';
    const lines = s.split('\n');
    const wide = width(s, i.size, i.bold);
    const k = Math.min(1, i.w / Math.max(1, wide), i.h / (lines.length * i.size * 1.164));
    const size = i.size * k;
    const x = i.x + { left: 0, center: i.w / 2, right: i.w }[i.align];
    const anchor = { left: 'start', center: 'middle', right: 'end' }[i.align];
    return lines
      .map(
        (l, n) =>
          `<text x="${x}" y="${i.y + i.h / 2 + size * 0.346 + (n - (lines.length - 1) / 2) * size * 1.164}" ` +
          `font-family="DejaVu Sans" font-size="${size}" ` +
          `text-anchor="${anchor}"${i.bold ? ' font-weight="bold"' : ''} fill="${hex(i.color)}"` +
          (i.glowSize
            ? ` stroke="${hex(i.glow)}" stroke-width="${i.glowSize * 2}" stroke-linejoin="round" paint-order="stroke"`
            : '') +
          `>${encode(l)}</text>`,
      )
      .join('');
  };
  const kinds = {
    image: i => image(i.cname, i),
    btnImage: i => {
      const [, p, n] = /^(\D+)(\d+)?/.exec(i.cname);
      return image(p + (n ?? 1), i);
    },
    text,
    pos: i =>
      marks
        ? `<rect x="${i.x}" y="${i.y}" width="${i.w || 4}" height="${i.h || 4}" fill="#f0f" fill-opacity=".12" ` +
          `stroke="#f0f"/><text x="${i.x + 3}" y="${i.y + 12}" font-size="11" font-family="DejaVu Sans" fill="#f0f">` +
          `${i.name}</text>`
        : '',
    sprite: i => `<g transform="translate(${i.x} ${i.y})">${compose(info, i.cname, { find, sample, marks }).svg}</g>`,
  };
  return { svg: items.map(i => kinds[i.type](i)).join(''), problems };
}
const extent = (info, name) =>
  info.layout[name].reduce((b, i) => {
    const { x = 0, y = 0 } = info.images[i.cname] || {};
    return b
      ? [Math.min(b[0], i.x + x), Math.min(b[1], i.y + y), Math.max(b[2], i.x + x + i.w), Math.max(b[3], i.y + y + i.h)]
      : [i.x + x, i.y + y, i.x + x + i.w, i.y + y + i.h];
  }, undefined);

function load(base, object) {
  const file = path.join(base, 'res', 'asset', object + '.info');
  if (!fs.existsSync(file)) throw new Error(`the package ${base} has no ${object}.info`);
  return JSON.parse(fs.readFileSync(file, 'utf8'));
}

const document = (svg, [l, t, r, b]) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${r - l}" height="${b - t}" ` +
  `viewBox="${l} ${t} ${r - l} ${b - t}">` +
  `<rect x="${l}" y="${t}" width="${r - l}" height="${b - t}" fill="#8a9aa8"/>${svg}</svg>`;

// 'btRoom/btHallLayout' → its SVG and its box; a screen is shown as the stage shows it, anything else whole
function layout(base, what, find, samples, marks) {
  const [object, name] = what.split('/');
  const info = load(base, object);
  const { svg, problems } = compose(info, name, { find, marks, sample: (l, n) => samples[object]?.[`${l}/${n}`] });
  const box = extent(info, name);
  for (const p of problems) console.error(`${object}.info, ${p}`);
  return {
    svg,
    box: box[2] - box[0] > 1300 ? [0, 0, 1365, 768] : box.map((n, i) => (i < 2 ? Math.floor(n) : Math.ceil(n))),
  };
}

// every layout, and under each object the mock-ups that it was cut from
async function sheet(base) {
  const find = pictures(base);
  const samples = said();
  const wide = 2400;
  const scale = 0.42;
  let y = 0;
  let body = '';
  for (const file of fs.readdirSync(path.join(base, 'res', 'asset')).sort()) {
    const object = file.slice(0, -5);
    const source = fs.readFileSync(path.join(home, 'res', 'layouts', object + '.js'), 'utf8');
    const shown = [
      ...Object.keys(load(base, object).layout).map(name => ({
        name,
        ...layout(base, `${object}/${name}`, find, samples),
      })),
      ...(await Promise.all(
        [...new Set([...source.matchAll(/'(mock-[\w-]+)/g)].map(m => m[1]))].map(async name => ({
          name,
          box: [0, 0, 1365, 768],
          svg:
            `<image width="1365" ` +
            `height="768" ` +
            `href="data:image/png;base64,` +
            (await run('rsvg-convert', ['--unlimited'], kit.mock(name))).toString('base64') +
            `"/>`,
        })),
      )),
    ];
    let x = 0;
    let row = 0;
    body += `<text x="8" y="${y + 26}" font-family="DejaVu Sans" font-weight="bold" font-size="20">${object}</text>`;
    y += 36;
    for (const {
      name,
      svg,
      box: [l, t, r, b],
    } of shown) {
      const w = (r - l) * scale;
      const h = (b - t) * scale;
      if (x + w > wide) {
        x = 0;
        y += row + 24;
        row = 0;
      }
      body +=
        `<text x="${x + 8}" y="${y + 12}" font-family="DejaVu Sans" font-size="12">${name}</text>` +
        `<svg x="${x + 8}" y="${y + 16}" width="${w}" height="${h}" viewBox="${l} ${t} ${r - l} ${b - t}">` +
        `<rect x="${l}" y="${t}" width="100%" height="100%" fill="#8a9aa8"/>${svg}</svg>`;
      x += Math.max(w, name.length * 7) + 12;
      row = Math.max(row, h);
    }
    y += row + 30;
  }
  return run(
    'rsvg-convert',
    ['--unlimited'],
    `<svg xmlns="http://www.w3.org/2000/svg" width="${wide}" height="${y}">` +
      `<rect width="100%" height="100%" fill="#fff"/>${body}</svg>`,
  );
}

async function main(base, what) {
  if (what === 'layouts') return sheet(base);
  const { svg, box } = layout(base, what, pictures(base), said(), what.endsWith('/places'));
  return run('rsvg-convert', ['--unlimited'], document(svg, box));
}
module.exports = { main };
