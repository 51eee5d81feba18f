// Draws a pose from the written files, document and atlas, by the rules of res/FORMATS.md: what it shows is what the
// game shows.
const fs = require('fs');
const path = require('path');
const { read, atlas } = require('../lib/written');
const { times } = require('../layouts/svg');

const EASE = {
  linear: t => t,
  in: t => t * t,
  out: t => 1 - (1 - t) ** 2,
  inout: t => t * t * (3 - 2 * t),
  hold: () => 0,
};
const ADDED = ['x', 'y', 'rotation', 'skewX', 'skewY'];
const FACTORS = ['scaleX', 'scaleY', 'alpha'];

// the values of a track at a frame
function at(track, frame) {
  const keys = track.children;
  const next = keys.findIndex(k => +k.frame > frame);
  const a = keys[next < 0 ? keys.length - 1 : Math.max(0, next - 1)];
  const b = next > 0 ? keys[next] : a;
  const t = a === b ? 0 : EASE[a.ease || 'linear']((frame - a.frame) / (b.frame - a.frame));
  const out = {};
  for (const n of ADDED) out[n] = +(a[n] || 0) * (1 - t) + +(b[n] || 0) * t;
  for (const n of FACTORS) out[n] = +(a[n] ?? 1) * (1 - t) + +(b[n] ?? 1) * t;
  for (const k of keys)
    if (+k.frame <= frame) for (const n of ['picture', 'order']) if (k[n] !== undefined) out[n] = k[n];
  return out;
}

function matrix({ x, y, rotation, skewX, skewY, scaleX, scaleY }) {
  const u = ((rotation + skewY) * Math.PI) / 180;
  const v = ((rotation + skewX) * Math.PI) / 180;
  return [Math.cos(u) * scaleX, Math.sin(u) * scaleX, -Math.sin(v) * scaleY, Math.cos(v) * scaleY, x, y];
}

// All skeletons of a folder of a package (textures/0.5x): figures by name and pictures by name.
function load(folder) {
  const lib = { figures: new Map(), pictures: new Map() };
  for (const sub of fs.readdirSync(folder))
    for (const file of fs
      .readdirSync(path.join(folder, sub))
      .filter(n => /^skeleton_.*\.xml$/.test(n))
      .sort()) {
      for (const f of read(fs.readFileSync(path.join(folder, sub, file), 'utf8')).children) lib.figures.set(f.name, f);
      for (const [title, p] of Object.entries(atlas(path.join(folder, sub, file.slice(9, -4)))))
        lib.pictures.set(title, p);
    }
  return lib;
}

// Every visible picture of a figure in a pose, in drawing order: { picture, matrix, left, top, alpha }. `worn` gives
// bones the pictures that the game puts on them, `without` names bones taken out.
function pose(lib, figure, label, frame, { worn = {}, without = [] } = {}) {
  const f = lib.figures.get(figure);
  if (!f) throw new Error(`no skeleton has a figure ${figure}`);
  const bones = f.children.filter(c => c.tag === 'bone');
  const animation = f.children.find(c => c.tag === 'animation' && c.name === label);
  const placed = new Map();
  const shown = [];
  for (const b of bones) {
    const rest = {
      x: +b.x,
      y: +b.y,
      rotation: +(b.rotation || 0),
      skewX: +(b.skewX || 0),
      skewY: +(b.skewY || 0),
      scaleX: +(b.scaleX ?? 1),
      scaleY: +(b.scaleY ?? 1),
      alpha: +(b.alpha ?? 1),
    };
    const track = animation?.children.find(t => t.bone === b.name);
    const now = track ? at(track, frame) : {};
    for (const n of ADDED) rest[n] += now[n] || 0;
    for (const n of FACTORS) rest[n] *= now[n] ?? 1;
    const parent = b.parent ? placed.get(b.parent) : { m: [1, 0, 0, 1, 0, 0] };
    if (!parent || without.includes(b.name)) continue;
    const m = times(parent.m, matrix(rest));
    placed.set(b.name, { m });
    let name = now.picture ?? b.picture;
    let left = +(b.left || 0);
    let top = +(b.top || 0);
    if (worn[b.name]) {
      name = lib.pictures.has(worn[b.name] + '_worn') ? worn[b.name] + '_worn' : worn[b.name];
      const p = lib.pictures.get(name);
      if (p) {
        left = -(p.jointX ?? (p.fullW ?? p.w) / 2) / p.density;
        top = -(p.jointY ?? (p.fullH ?? p.h) / 2) / p.density;
      }
    }
    const order = now.order !== undefined ? +now.order : undefined;
    if (b.figure)
      shown.push({
        order,
        parts: pose(lib, b.figure, label, frame, { worn }).map(p => ({
          ...p,
          matrix: times(m, p.matrix),
          alpha: p.alpha * rest.alpha,
        })),
      });
    else
      shown.push({
        order,
        parts: name && rest.alpha > 0 ? [{ picture: name, matrix: m, left, top, alpha: rest.alpha }] : [],
      });
  }
  const moved = shown.filter(s => s.order !== undefined);
  const list = shown.filter(s => s.order === undefined);
  for (const s of moved.sort((a, b) => a.order - b.order)) list.splice(s.order, 0, s);
  return list.flatMap(s => s.parts);
}

// A pose as SVG elements; pages collects the atlas pages that it uses, which the document has to define (see `pages`).
function draw(lib, parts, used) {
  return parts
    .map(({ picture, matrix: m, left, top, alpha }) => {
      const p = lib.pictures.get(picture);
      if (!p) throw new Error(`no atlas has the picture ${picture}`);
      used.add(p.page);
      const d = p.density;
      const x = left + +(p.left || 0) / d;
      const y = top + +(p.top || 0) / d;
      return (
        `<g transform="matrix(${m.map(n => n.toFixed(4)).join(' ')})"` +
        `${alpha < 1 ? ` opacity="${alpha.toFixed(3)}"` : ''}>` +
        `<svg x="${x}" y="${y}" width="${p.w / d}" height="${p.h / d}" viewBox="${p.x} ${p.y} ${p.w} ${p.h}">` +
        `<use href="#page-${p.page.name}"/></svg></g>`
      );
    })
    .join('');
}
const pages = used =>
  [...used]
    .map(
      p =>
        `<image id="page-${p.name}" width="${p.width}" height="${p.height}" ` +
        `href="data:image/png;base64,${p.png.toString('base64')}"/>`,
    )
    .join('');

module.exports = { load, pose, draw, pages };
