// Writes the skeletons: res/skeletons/*.js → documents and atlases of the package, then checks that code finds what it asks for.
const fs = require('fs'), path = require('path');
const { write } = require('./document'), { load, pose, draw, pages } = require('./pose'), { check } = require('./needs');
const home = path.join(__dirname, '..', '..', 'res', 'skeletons');
const DENSITY = 2;      // see res/FORMATS.md: a pixel for each unit of the drawings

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

async function build(pack) {
  await Promise.all(Object.entries(sources(pack)).map(async ([name, skeleton]) => {
    const { folder, mipmap, pictures } = skeleton;
    pack.write(`res/textures/0.5x/${folder}/skeleton_${name}.xml`, write(name, skeleton));
    await pack.writeAtlas({
      name, folder, mipmap, density: DENSITY,
      pictures: Object.entries(pictures).map(([n, { svg, box: [x, y, width, height], joint, scale }]) => ({ name: n, picture: { svg, view: [x, y, width, height], width, height, scale }, joint: joint && [joint[0] - x, joint[1] - y] })),
    });
  }));
  check(load(path.join(pack.to, 'res', 'textures', '0.5x')), pack.fault);
}

// Frames of an animation side by side as SVG, read back from a written package: { svg, width, height }. `frames` is how many, spread evenly.
function strip(folder, figure, label, { frames = 10, columns = 10, scale = .5, cell = [340, 400], foot = [160, 370], from = 0, to, worn, without = ['pfeng'] } = {}) {
  const lib = load(folder), used = new Set(), animation = lib.figures.get(figure)?.children.find(c => c.tag === 'animation' && c.name === label);
  if (!animation) throw new Error(`no figure ${figure} with an animation ${label}`);
  const length = (to ?? +animation.frames) - from, count = Math.min(frames, length), list = Array.from({ length: count }, (_, i) => from + Math.round(i * length / count)), [w, h] = cell.map(n => n * scale);
  const body = list.map((frame, i) => `<g transform="translate(${i % columns * w + foot[0] * scale} ${Math.floor(i / columns) * h + foot[1] * scale}) scale(${2 * scale})">${draw(lib, pose(lib, figure, label, frame, { worn, without }), used)}</g>` +
    `<text x="${i % columns * w + 6}" y="${Math.floor(i / columns) * h + 16}" font-family="DejaVu Sans" font-size="12" fill="#442405">${frame}</text>`).join('');
  return { svg: `<defs>${pages(used)}</defs>${body}`, width: Math.min(columns, count) * w, height: Math.ceil(count / columns) * h };
}

module.exports = { build, strip, sources };
