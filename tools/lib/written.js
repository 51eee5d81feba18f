// Reads back what the packer wrote.
const fs = require('fs');
const path = require('path');
const { decode, encode } = require('../../res/maps/tools/png');
const svg = require('../layouts/svg');

// An XML document as its root element: { tag, children, …attributes }.
const read = text => flat(svg.parse(text).children[0]);
const flat = ({ tag, attrs, children }) => ({
  tag,
  children: children.map(flat),
  ...Object.fromEntries(Object.entries(attrs).map(([name, value]) => [name, svg.decode(value)])),
});

// The pictures of an atlas, by the path of its page without the ending:
//   { name: { page, density, x, y, w, h, columns, rows, left, top, fullW, fullH, jointX, jointY } }, all in pixels
//   page is { name, png, width, height, density }
function atlas(base) {
  const png = fs.readFileSync(base + '.png');
  const { density = 1, children } = read(fs.readFileSync(base + '.xml', 'utf8'));
  const [width, height] = [png.readUInt32BE(16), png.readUInt32BE(20)];
  const page = { name: path.basename(base), png, width, height, density: +density };
  return Object.fromEntries(
    children.map(({ name, ...given }) => {
      const p = Object.fromEntries(PLACE.filter(k => given[k]).map(k => [k, +given[k]]));
      const { columns, rows } = given;
      return [name, { page, density: page.density, left: 0, top: 0, fullW: p.w, fullH: p.h, columns, rows, ...p }];
    }),
  );
}
const PLACE = ['x', 'y', 'w', 'h', 'left', 'top', 'fullW', 'fullH', 'density', 'jointX', 'jointY'];

// Which line of the page each line of a folded picture shows.
function unfolded(count, folds = '') {
  const more = new Map(folds.split(' ').map(f => f.split('+').map(Number)));
  return Array.from({ length: count }, (_, line) => Array(1 + (more.get(line) ?? 0)).fill(line)).flat();
}

// A picture of an atlas as PNG, at its untrimmed size.
function cut({ page, x, y, w, h, left, top, fullW, fullH, columns, rows }) {
  page.pixels ??= decode(page.png);
  const data = Buffer.alloc(fullW * fullH * 4);
  const from = unfolded(w, columns);
  unfolded(h, rows).forEach((row, r) =>
    from.forEach((column, c) =>
      data.writeUInt32BE(
        page.pixels.data.readUInt32BE(((y + row) * page.width + x + column) * 4),
        ((top + r) * fullW + left + c) * 4,
      ),
    ),
  );
  return encode({ width: fullW, height: fullH, data });
}

module.exports = { read, atlas, cut };
