// Renders pictures from parts.svg, the mock-ups and the picture library. Scale 1 (default) = a pixel a point.
//   node cut.js frame out.png [scale]                          one part
//   node cut.js frame:400x300 out.png [scale]                  a part stretched by its data-slice
//   node cut.js lib:bomb+snowflake:94 out.png [scale]          goods: main shape, sign, size in points
//   node cut.js mock-hall#hallbg1@-172,0,1709,768 out.png      a group of a mock-up in a box x,y,w,h; a last argument
//                                                              "text" keeps its texts
//   node cut.js all folder [scale]                             every part, one file each
// As a module: describe(what, { texts }) gives { x, y, w, h, body }, the SVG of the picture and its box. `texts` is true
// to keep texts, or a function that turns each into another.
const fs = require('fs'),
  path = require('path'),
  cp = require('child_process');
const { parts, box, put, nine, goods, groupOf, document: whole } = require('./kit');

const group = (drawing, id, texts) =>
  groupOf(drawing, id).replace(/(<text[^>]*>)([^<]*)(<\/text>)/g, (all, open, s, end) =>
    !texts ? '' : texts === true ? all : open + texts(s) + end,
  );
function describe(what, { texts } = {}) {
  let x = 0,
    y = 0,
    w,
    h,
    body,
    m;
  if ((m = /^lib:([a-z0-9-]+)(?:\+([a-z0-9-]+))?(?::(\d+))?$/.exec(what))) {
    w = h = +(m[3] || 94);
    body = goods({ main: m[1], sign: m[2] }, 0, 0, w);
  } else if ((m = /^([\w-]+)#([\w-]+)@([-\d.]+),([-\d.]+),([\d.]+),([\d.]+)$/.exec(what))) {
    [x, y, w, h] = m.slice(3).map(Number);
    body = group(m[1], m[2], texts);
  } else if ((m = /^([a-z0-9-]+):(\d+)x(\d+)$/.exec(what))) {
    w = +m[2];
    h = +m[3];
    body = nine(m[1], 0, 0, w, h);
  } else {
    const b = box(what);
    w = b[2];
    h = b[3];
    body = put(what, 0, 0);
  }
  return { x, y, w, h, body };
}
module.exports = { describe };

function cut(what, file, scale, texts) {
  const { x, y, w, h, body } = describe(what, { texts });
  cp.execFileSync('rsvg-convert', ['-z', scale, '-o', file], {
    input: whole(`<g transform="translate(${-x} ${-y})">${body}</g>`, w, h),
  });
}
if (require.main === module) {
  const [what, to, scale = '1', texts] = process.argv.slice(2);
  if (!to) {
    console.error(fs.readFileSync(__filename, 'utf8').split('\n').slice(0, 6).join('\n'));
    process.exit(1);
  }
  if (what !== 'all') cut(what, to, scale, Boolean(texts));
  else {
    fs.mkdirSync(to, { recursive: true });
    for (const [id, p] of parts)
      if (p.head.startsWith('<symbol') && !id.startsWith('lib-')) cut(id, path.join(to, id + '.png'), scale);
  }
}
