// Sheets of what the skeletons look like, drawn from a written package.
const { load, pose, draw, pages } = require('./pose');
const { titleOf } = require('../../res/skeletons/goods');
const GROUND = '#BFE6E4';
const WIDE = 1600;
const MARGIN = 8;

// What the game puts on an ant for a list of goods pictures, "part/Helm_6_101" …: { worn, without }
function dressed(goods) {
  const worn = {};
  let cape = false;
  for (const name of goods) {
    const [, word, category, number] = /^part\/(\w+?)_(\d+)_(\d+)$/.exec(name) || [];
    if (word === 'Helm') worn.hat = name;
    else if (word === 'Clothes') worn.clothes = name;
    else if (word === 'Shoes') worn.leftshoe = worn.rightshoe = name;
    else if (word === 'Glove') {
      worn.leftglove = name;
      worn.rightglove = `part/Glove_Sec_${category}_${number}`;
    } else if (word === 'weapon') worn.stone = name;
    else if (word === 'wing' && (number === '101' || number === '102')) cape = true;
    else if (word === 'wing') worn.leftwing = worn.rightwing = name;
  }
  return { worn, without: cape ? [] : ['pfeng'] };
}

// the box that some poses fill: [left, top, right, bottom]
function extent(lib, poses) {
  const all = [Infinity, Infinity, -Infinity, -Infinity];
  for (const { picture, matrix: m, left, top } of poses.flat()) {
    const p = lib.pictures.get(picture);
    const x0 = left + +(p.left || 0) / p.density;
    const y0 = top + +(p.top || 0) / p.density;
    for (const [x, y] of [
      [x0, y0],
      [x0 + p.w / p.density, y0],
      [x0, y0 + p.h / p.density],
      [x0 + p.w / p.density, y0 + p.h / p.density],
    ]) {
      const px = m[0] * x + m[2] * y + m[4];
      const py = m[1] * x + m[3] * y + m[5];
      all[0] = Math.min(all[0], px);
      all[1] = Math.min(all[1], py);
      all[2] = Math.max(all[2], px);
      all[3] = Math.max(all[3], py);
    }
  }
  return all;
}

// poses in a grid, each with its label, as large as the sheet allows: { svg, width, height }
function sheet(lib, cells, columns, largest = 1.6) {
  const used = new Set();
  const [left, top, right, bottom] = extent(
    lib,
    cells.map(c => c.parts),
  );
  const k = Math.min(largest, (WIDE / columns - MARGIN) / (right - left), 500 / (bottom - top));
  const w = (right - left) * k + MARGIN;
  const h = (bottom - top) * k + MARGIN + 14;
  const svg = cells
    .map(
      ({ label, parts, more = '' }, i) =>
        `<g transform="translate(${(i % columns) * w} ${Math.floor(i / columns) * h})">` +
        `<g transform="translate(${MARGIN / 2 - left * k} ${MARGIN / 2 + 14 - top * k}) scale(${k})">` +
        `${draw(lib, parts, used)}</g>${more}` +
        `<text x="4" y="12" font-family="DejaVu Sans" font-size="11" fill="#442405">${label}</text></g>`,
    )
    .join('');
  const width = Math.ceil(columns * w);
  const height = Math.ceil(Math.ceil(cells.length / columns) * h);
  return {
    svg: `<defs>${pages(used)}</defs><rect width="${width}" height="${height}" fill="${GROUND}"/>${svg}`,
    width,
    height,
  };
}

// Frames of an animation of a figure. label "all": some frames of each of its animations; "wardrobe": an ant in all
// that can be worn, one by one.
// goods: what an ant wears, by the numbers of the goods table: "6/1011,1/1021".
function strip(folder, figure, label, goods = '') {
  const lib = load(folder);
  const found = lib.figures.get(figure);
  const animations = found?.children.filter(c => c.tag === 'animation') ?? [];
  if (!found) throw new Error(`no skeleton has a figure ${figure}; there are ${[...lib.figures.keys()].join(', ')}`);
  if (label === 'wardrobe') {
    const list = [...lib.pictures.keys()].filter(n => /^part\/(Helm|Clothes|Shoes|Glove|wing|weapon)_\d+_\d+$/.test(n));
    return sheet(
      lib,
      list.map(name => ({ label: name.slice(5), parts: pose(lib, figure, 'stand', 0, dressed([name])) })),
      12,
    );
  }
  const chosen = label === 'all' ? animations : animations.filter(a => a.name === label);
  const columns = label === 'all' ? 8 : 10;
  if (!chosen.length)
    throw new Error(`${figure} has no animation ${label}; there are ${animations.map(a => a.name).join(', ')}`);
  const wear = dressed(
    goods
      .split(',')
      .filter(Boolean)
      .map(n => titleOf(...n.split('/').map(Number))),
  );
  return sheet(
    lib,
    chosen.flatMap(a => {
      const count = label === 'all' ? columns : Math.min(+a.frames, 2 * columns);
      return Array.from({ length: count }, (_, i) => {
        const frame = Math.floor((i * a.frames) / count);
        return { label: label === 'all' && !i ? `${a.name} 0` : frame, parts: pose(lib, figure, a.name, frame, wear) };
      });
    }),
    columns,
  );
}

module.exports = { strip, dressed };
