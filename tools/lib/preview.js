// Contact sheets: every picture of an atlas at its untrimmed size, with its name.
const fs = require('fs'), path = require('path');
const { drawPicture, home, tree } = require('./draw'), { decode, encode } = require(path.join(home, 'res', 'maps', 'tools', 'png'));
const attrs = s => Object.fromEntries([...s.matchAll(/(\w+)="([^"]*)"/g)].map(m => [m[1], m[2].replace(/&lt;/g, '<').replace(/&gt;/g, '>').replace(/&quot;/g, '"').replace(/&amp;/g, '&')]));

// { name: { png, w, h } } of an atlas, by the path of its page without the ending; w and h are points when a pixel of the atlas is one
function pictures(base) {
  const page = decode(base + '.png'), xml = fs.readFileSync(base + '.xml', 'utf8'), density = +(attrs(/<atlas[^>]*>/.exec(xml)[0]).density || 1);
  return Object.fromEntries([...xml.matchAll(/<picture [^>]*>/g)].map(m => {
    const p = attrs(m[0]), [x, y, w, h] = ['x', 'y', 'w', 'h'].map(k => +p[k]), width = +(p.fullW || w), height = +(p.fullH || h), left = +(p.left || 0), top = +(p.top || 0), data = Buffer.alloc(width * height * 4);
    for (let r = 0; r < h; r++) page.data.copy(data, ((top + r) * width + left) * 4, ((y + r) * page.width + x) * 4, ((y + r) * page.width + x + w) * 4);
    const k = (p.density || density) / density;
    return [p.name, { png: encode({ width, height, data }), w: width / k, h: height / k }];
  }));
}

async function atlas(base, largest = 260) {
  const all = Object.entries(pictures(base)), wide = 1600;
  let x = 12, y = 12, row = 0, body = '';
  for (const [name, { png, w, h }] of all) {
    const k = Math.min(1, largest / Math.max(w, h)), pw = w * k, ph = h * k, cell = Math.max(pw, Math.min(130, name.length * 7));
    if (x + cell > wide - 12) { x = 12; y += row + 26; row = 0; }
    body += `<rect x="${x}" y="${y}" width="${pw}" height="${ph}" fill="#A9DCD8"/><image x="${x}" y="${y}" width="${pw}" height="${ph}" preserveAspectRatio="none" href="data:image/png;base64,${png.toString('base64')}"/>` +
      `<text x="${x}" y="${y + ph + 13}" font-family="DejaVu Sans" font-size="11" fill="#3A1828">${name.replace(/&/g, '&amp;')}</text>`;
    x += cell + 10; row = Math.max(row, ph);
  }
  const height = y + row + 30;
  return drawPicture({ svg: `<rect width="${wide}" height="${height}" fill="#C7E9E6"/>${body}`, width: wide, height });
}

async function main(args) {
  try {
    const k = args.indexOf('--edition'), edition = k < 0 ? '3' : args.splice(k, 2)[1], [name, out] = args, folder = path.join(home, 'build', 'package', edition);
    if (!out) throw new Error('tools/preview NAME OUT.png [--edition 1|2|3]');
    if (name.includes(':')) return fs.writeFileSync(out, await drawPicture(require('../skeletons').strip(path.join(folder, 'res', 'textures', '0.5x'), ...name.split(':'))));
    if (/\/|^layouts$|^places$/.test(name)) return fs.writeFileSync(out, await require('../layouts/preview').main(folder, name));
    const base = tree(path.join(folder, 'res', 'textures')).find(f => path.basename(f) === name + '.xml');
    if (!base) throw new Error(`no atlas ${name} in ${folder}: run tools/pack first`);
    fs.writeFileSync(out, await atlas(base.slice(0, -4)));
  } catch (e) { console.error(process.env.DEBUG ? e : e.message); process.exitCode = 1; }
}
module.exports = { main, atlas, pictures };
