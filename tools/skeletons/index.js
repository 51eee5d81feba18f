// Writes the skeletons: res/skeletons/*.js → documents and atlases of the package, then checks that code finds what it asks for.
const fs = require('fs'), path = require('path');
const { write } = require('./document'), { load, pose, draw, pages } = require('./pose'), { check } = require('./needs');
const home = path.join(__dirname, '..', '..', 'res', 'skeletons'), { decode } = require('../../res/maps/tools/png');

// every skeleton of the sources by name; `motion` and the like export no skeletons
function sources(pack) {
  const all = {};
  for (const file of fs.readdirSync(home).filter(n => n.endsWith('.js')).sort()) {
    const source = require(path.join(home, file));
    if (typeof source !== 'function') continue;
    for (const [name, skeleton] of Object.entries(source(pack.kit, pack))) {
      if (all[name]) throw new Error(`two skeletons are named ${name}`);
      all[name] = skeleton;
    }
  }
  return all;
}

// the box of all that can be seen of a picture, so that it sits in the middle of a slot
async function tightened(pack, picture) {
  const { svg, box: [x, y, width, height] } = picture, { width: columns, data } = decode(await pack.drawPicture({ svg, view: [x, y, width, height], width, height }));
  let left = width, top = height, right = 0, bottom = 0;
  for (let i = 3; i < data.length; i += 4) if (data[i]) {
    const px = (i >> 2) % columns, py = Math.floor((i >> 2) / columns);
    left = Math.min(left, px); right = Math.max(right, px + 1); top = Math.min(top, py); bottom = Math.max(bottom, py + 1);
  }
  return { ...picture, box: [x + left, y + top, right - left, bottom - top] };
}

async function build(pack) {
  await Promise.all(Object.entries(sources(pack)).map(async ([name, skeleton]) => {
    const { folder, mipmap, pictures, density = 2 } = skeleton;
    pack.write(`res/textures/0.5x/${folder}/skeleton_${name}.xml`, write(name, skeleton));
    const list = await Promise.all(Object.entries(pictures).map(async ([n, p]) => {
      const { svg, box: [x, y, width, height], joint, scale = density / 2 } = p.tight ? await tightened(pack, p) : p;
      return { name: n, picture: { svg, view: [x, y, width, height], width, height, scale, joint: joint && [joint[0] - x, joint[1] - y] } };
    }));
    await pack.writeAtlas({ name, folder, mipmap, density, pictures: list });
  }));
  check(load(path.join(pack.to, 'res', 'textures', '0.5x')), pack.fault);
}

// Frames of an animation side by side as SVG, read back from a written package: { svg, width, height }. `frames` is how many, spread evenly.
function strip(folder, figure, label, { frames = 10, columns = 10, scale = .5, cell = [340, 400], foot = [160, 370], from = 0, to, worn, without = ['pfeng'] } = {}) {
  const lib = load(folder), used = new Set(), animation = lib.figures.get(figure)?.children.find(c => c.tag === 'animation' && c.name === label);
  if (!animation) throw new Error(`no figure ${figure} with an animation ${label}`);
  const length = (to ?? +animation.frames) - from, count = Math.min(frames, length), list = Array.from({ length: count }, (_, i) => from + Math.round(i * length / count)), [w, h] = cell.map(n => n * scale);
  const body = list.map((frame, i) => `<svg x="${i % columns * w}" y="${Math.floor(i / columns) * h}" width="${w - 1}" height="${h - 1}"><rect width="100%" height="100%" fill="#BFE6E4"/><g transform="translate(${foot[0] * scale} ${foot[1] * scale}) scale(${2 * scale})">${draw(lib, pose(lib, figure, label, frame, { worn, without }), used)}</g></svg>` +
    `<text x="${i % columns * w + 6}" y="${Math.floor(i / columns) * h + 16}" font-family="DejaVu Sans" font-size="12" fill="#442405">${frame}</text>`).join('');
  return { svg: `<defs>${pages(used)}</defs>${body}`, width: Math.min(columns, count) * w, height: Math.ceil(count / columns) * h };
}

// What the game puts on an ant for a list of goods pictures, "part/Helm_6_101" …: { worn, without } for `strip`.
function dressed(goods) {
  const worn = {}, without = [];
  let cape = false;
  for (const name of goods) {
    const [, word, category, number] = /^part\/(\w+?)_(\d+)_(\d+)$/.exec(name) || [];
    if (word === 'Helm') worn.hat = name;
    else if (word === 'Clothes') worn.clothes = name;
    else if (word === 'Shoes') worn.leftshoe = worn.rightshoe = name;
    else if (word === 'Glove') { worn.leftglove = name; worn.rightglove = `part/Glove_Sec_${category}_${number}`; }
    else if (word === 'weapon') worn.stone = name;
    else if (word === 'wing' && (number === '101' || number === '102')) cape = true;
    else if (word === 'wing') worn.leftwing = worn.rightwing = name;
  }
  if (!cape) without.push('pfeng');
  return { worn, without };
}

// Every worn good on an ant, the slot's picture beside it, as SVG: { svg, width, height }.
function wardrobe(folder, { columns = 10, scale = .42, label = 'stand', frame = 0, words = 'Helm|Clothes|Shoes|Glove|wing|weapon' } = {}) {
  const lib = load(folder), used = new Set(), list = [...lib.pictures.keys()].filter(n => new RegExp(`^part/(${words})_\\d+_\\d+$`).test(n)), w = 400 * scale, h = 460 * scale;
  const svg = list.map((name, i) => {
    const p = lib.pictures.get(name), k = Math.min(1, 77 / (p.fullW ?? p.w), 77 / (p.fullH ?? p.h)) * p.density;
    return `<g transform="translate(${i % columns * w} ${Math.floor(i / columns) * h})"><g transform="translate(${190 * scale} ${425 * scale}) scale(${2 * scale})">${draw(lib, pose(lib, i % 2 ? 'ant_girl' : 'ant_boy', label, frame, dressed([name])), used)}</g>` +
      `<g transform="translate(2 2) scale(${k * .6})">${draw(lib, [{ picture: name, matrix: [1, 0, 0, 1, 0, 0], left: 0, top: 0, alpha: 1 }], used)}</g><text x="4" y="${h - 3}" font-family="DejaVu Sans" font-size="9">${name.slice(5)}</text></g>`;
  }).join('');
  return { svg: `<defs>${pages(used)}</defs>${svg}`, width: columns * w, height: Math.ceil(list.length / columns) * h };
}

module.exports = { build, strip, dressed, wardrobe, sources };
