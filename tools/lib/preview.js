// Contact sheets: every picture of an atlas at its untrimmed size, with its name.
const fs = require('fs');
const path = require('path');
const { drawPicture, home, tree } = require('./draw');
const written = require('./written');

async function sheet(base, largest = 260) {
  const all = Object.entries(written.atlas(base));
  const wide = 1600;
  let x = 12;
  let y = 12;
  let row = 0;
  let body = '';
  for (const [name, p] of all) {
    const finer = p.density / p.page.density;
    const w = p.fullW / finer;
    const h = p.fullH / finer;
    const k = Math.min(1, largest / Math.max(w, h));
    const pw = w * k;
    const ph = h * k;
    const cell = Math.max(pw, Math.min(130, name.length * 7));
    if (x + cell > wide - 12) {
      x = 12;
      y += row + 26;
      row = 0;
    }
    body +=
      `<rect x="${x}" y="${y}" width="${pw}" height="${ph}" fill="#A9DCD8"/>` +
      `<image x="${x}" y="${y}" width="${pw}" height="${ph}" preserveAspectRatio="none" ` +
      `href="data:image/png;base64,${written.cut(p).toString('base64')}"/>` +
      `<text x="${x}" y="${y + ph + 13}" font-family="DejaVu Sans" font-size="11" fill="#3A1828">` +
      `${name.replace(/&/g, '&amp;')}</text>`;
    x += cell + 10;
    row = Math.max(row, ph);
  }
  const height = y + row + 30;
  return drawPicture({ svg: `<rect width="${wide}" height="${height}" fill="#C7E9E6"/>${body}`, width: wide, height });
}

async function draw(folder, name) {
  const textures = path.join(folder, 'res', 'textures', '0.5x');
  if (name.includes(':')) return drawPicture(require('../skeletons').strip(textures, ...name.split(':')));
  if (name.includes('/') || name === 'layouts') return require('../layouts/preview').main(folder, name);
  const base = tree(textures).find(f => path.basename(f) === name + '.xml');
  if (!base) throw new Error(`no atlas ${name} in ${folder}: run tools/pack first`);
  return sheet(base.slice(0, -4));
}

async function main(args) {
  try {
    const k = args.indexOf('--edition');
    const edition = k < 0 ? '3' : args.splice(k, 2)[1];
    const [name, out] = args;
    if (!out) throw new Error('tools/preview NAME OUT.png [--edition 1|2|3]');
    fs.writeFileSync(out, await draw(path.join(home, 'build', 'package', edition), name));
  } catch (e) {
    console.error(process.env.DEBUG ? e : e.message);
    process.exitCode = 1;
  }
}
module.exports = { main };
