// Turns a skeleton's source (res/skeletons) into its document and the list of its pictures. Sources are written in the
// units and the space of the drawings:
//
//   { folder, mipmap, density, pictures: { name: picture },
//     figures: { name: { bones: [bone, …], animations: { label: animation } } } }
//   picture    { svg, box, local, enlarged }: SVG elements and the box [x, y, width, height] that they fill, in the
//              figure's space, or, when `local`, round the joint of any bone that shows it; `enlarged`: how many times
//              larger than drawn
//   density    pixels in a unit of the document, which is two units of the drawings: 2 when left out, 1 for what is
//              shown at its own size
//   bone       { name, on, at: [x, y], picture, place, shift: [x, y], figure, rest }
//              `at` is the joint in the figure's space, `on` the parent, `shift` moves the picture; `place` names a
//              picture that only animations show; all pictures of a bone need the same box
//   animation  { frames, loop, tracks: { bone: [[frame, values, ease], …] } }
//              values: x y r (rotation) kx ky (skew) sx sy a (alpha) p (picture) o (order); ease "inout" when left out
const { attributes } = require('../layouts/svg');

const HALF = 2; // drawing units in a unit of the document
const NAMES = {
  x: 'x',
  y: 'y',
  r: 'rotation',
  kx: 'skewX',
  ky: 'skewY',
  sx: 'scaleX',
  sy: 'scaleY',
  a: 'alpha',
  p: 'picture',
  o: 'order',
};
const LENGTHS = new Set(['x', 'y']);
const FACTORS = new Set(['sx', 'sy', 'a']);

function values(given) {
  const out = {};
  for (const [k, v] of Object.entries(given)) {
    if (!NAMES[k]) throw new Error(`no value "${k}" in a key`);
    if (typeof v === 'number' && Math.abs(v - (FACTORS.has(k) ? 1 : 0)) < 0.004 && k !== 'o') continue;
    out[NAMES[k]] = LENGTHS.has(k) ? v / HALF : v;
  }
  return out;
}

function bone(b, all, pictures) {
  const parent = b.on && all.find(p => p.name === b.on);
  if (b.on && !parent) throw new Error(`bone ${b.name} hangs on ${b.on}, which does not exist`);
  if (parent && all.indexOf(parent) > all.indexOf(b))
    throw new Error(`bone ${b.name} stands before its parent ${b.on}`);
  const [x, y] = b.at;
  const [px, py] = parent ? parent.at : [0, 0];
  const [dx, dy] = b.shift || [0, 0];
  const place = {};
  // a bone that starts empty still says where a picture of its animations hangs
  const shown = b.picture || b.place;
  if (shown) {
    if (!pictures[shown]) throw new Error(`bone ${b.name} shows ${shown}, which does not exist`);
    const {
      box: [left, top],
      local,
    } = pictures[shown];
    Object.assign(place, { left: (left + dx - (local ? 0 : x)) / HALF, top: (top + dy - (local ? 0 : y)) / HALF });
  }
  return (
    `    <bone` +
    attributes({
      name: b.name,
      parent: b.on,
      x: (x - px) / HALF,
      y: (y - py) / HALF,
      ...values(b.rest || {}),
      picture: b.picture,
      ...place,
      figure: b.figure,
    }) +
    `/>\n`
  );
}

function animation(label, { frames, loop, tracks = {} }, bones, pictures) {
  let out = `    <animation${attributes({ name: label, frames, loop: loop ? 'true' : undefined })}>\n`;
  for (const [name, keys] of Object.entries(tracks)) {
    if (!bones.some(b => b.name === name)) throw new Error(`animation ${label} moves ${name}, which does not exist`);
    out += `      <track bone="${name}">`;
    keys.forEach(([frame, given, ease = 'inout'], i) => {
      if (given.p && !pictures[given.p]) throw new Error(`animation ${label} shows ${given.p}, which does not exist`);
      if (frame > frames || (i && frame <= keys[i - 1][0]))
        throw new Error(`animation ${label}: key ${frame} of ${name} is out of order`);
      const told = ease === 'linear' || i === keys.length - 1 ? undefined : ease;
      out += `<key${attributes({ frame, ...values(given), ease: told })}/>`;
    });
    out += '</track>\n';
  }
  return out + '    </animation>\n';
}

function write(name, { pictures = {}, figures = {} }) {
  let out = `<skeletons name="${name}">\n`;
  for (const [title, { bones, animations }] of Object.entries(figures)) {
    try {
      out +=
        `  <figure name="${title}">\n` +
        bones.map(b => bone(b, bones, pictures)).join('') +
        Object.entries(animations)
          .map(([label, a]) => animation(label, a, bones, pictures))
          .join('') +
        '  </figure>\n';
    } catch (e) {
      throw new Error(`${title}: ${e.message}`);
    }
  }
  return out + '</skeletons>\n';
}

module.exports = { write };
