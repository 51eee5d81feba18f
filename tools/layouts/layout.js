// Turns a drawing whose groups bear names into a layout: a list of items and the pictures that they show.
//
// The source of a layout names the groups that code looks up, and what each becomes:
//   'image'     a picture, its words included
//   'btn'       an image button; 'choice': one whose pressed look is the chosen look of its row or box
//   'text'      a text that code fills: 'text 220' is 220 wide, 'text 220x60' 60 high as well. What stands behind it in the group is drawn.
//   'word'      a text that code looks up but leaves as it is
//   'pos'       a place: the box of the unpainted rectangle that begins the group, else of its drawing, which is left out
//   'frame'     a place within a frame: the first drawing of the group is the frame and stays
//   'skip'      nothing
//   'still'     an image button that looks the same while pressed
//   { sprite: { … } }    a container with parts of its own. `area` [x, y, w, h]: it is at least that large, though nothing is drawn there
// More is said with an object: { kind, name, w, h, align, pivot: [x, y], picture, box, up, down, last, origin }. `up`, `down`: a drawing that shows the button so;
// `box`: the place, where the drawing isn't it; `last`, `first`: lies above or below all others;
// `full`: a bar that the drawing shows scaled, at its full length;
// `as`: another drawing in place of the group's.
// A layout may also take groups of other drawings (`also`: ['mock-arena-near#fightBtn']) and have `places` { name: [x, y, width, height] } where nothing is drawn.
// All that isn't named is drawn as it stands, in as few pictures as the depth of the others allows; its words become texts.
const { whole, write, walk, byId, matrix, times, isPlain, ONE, join, meet, around, painted, numbers } = require('./svg');

const ALWAYS_OUT = new Set(['behind', 'dim']);
const SCENE = new Set(['defs', 'clipPath', 'linearGradient', 'radialGradient', 'filter', 'mask', 'title']);
const LINE = 1.164, MIDDLE = .346;                    // of the font: height of a line, middle of a line above its baseline
const letters = s => s.replace(/\d/g, d => 'ABCDEFGHIJ'[d]);     // the names of a button's two pictures end in their only digit
const area = b => (b[2] - b[0]) * (b[3] - b[1]);
const colour = s => parseInt(s.slice(1).replace(/^(.)(.)(.)$/, '$1$1$2$2$3$3'), 16);

const shown = n => { const { display, ...attrs } = n.attrs; return { ...n, attrs }; };

function specOf(s) {
  if (typeof s === 'object') return s.sprite ? { kind: 'sprite', ...s } : s;
  const [kind, size] = s.split(' '), [w, h] = (size || '').split('x').map(Number);
  return { kind, ...(w && { w }), ...(h && { h }) };
}

// One layout object in the making: `pictures` fills with what its layouts show.
class Maker {
  constructor(given) { Object.assign(this, { bake: false, ...given, pictures: {}, images: {}, layouts: {}, samples: {} }); }

  fault(what) { this.pack.fault(this.source, what); }

  // SVG with its words translated and, where `box` would be too narrow for them, smaller; without the names of groups, and with what it refers to elsewhere in the drawing
  drawing(nodes, m, texts, box) {
    const plain = n => {
      const attrs = { ...n.attrs };
      if (!SCENE.has(n.tag)) delete attrs.id;
      if (n.tag !== 'text') return { ...n, attrs, children: n.children.filter(c => texts || c.tag !== 'text').map(plain) };
      const now = this.words.say(n.text, this.source), size = +attrs['font-size'], x = +attrs.x, own = this.words.width(n.text, size, true);
      const left = box && x - box[0], right = box && box[2] - x, free = { middle: 2 * Math.min(left, right) - 8, start: right - 12, end: left - 12 }[attrs['text-anchor'] || 'start'], room = Math.max(own, free || 1.2 * own), wide = this.words.width(now, size, true);
      return { ...n, text: now, attrs: { ...attrs, 'font-size': wide > room ? (size * room / wide).toFixed(1) : size } };
    };
    const body = nodes.map(plain).map(write).join(''), named = new Set([...body.matchAll(/ id="([^"]+)"/g)].map(x => x[1]));
    const others = new Set([...body.matchAll(/url\(#([^)]+)\)/g)].map(x => x[1]).filter(id => !named.has(id) && !this.pack.kit.parts.has(id)));
    return [...others].map(id => byId(this.root, id)).filter(Boolean).map(write).join('') + `<g transform="matrix(${m.join(' ')})">${body}</g>`;
  }
  picture(name, svg, [l, t, r, b]) {
    const now = { svg, view: [l, t, r - l, b - t], width: r - l, height: b - t };
    if (this.pictures[name] && JSON.stringify(this.pictures[name]) !== JSON.stringify(now)) this.fault(`two pictures are named ${name}`);
    this.pictures[name] = now;
  }

  text(list, m, spec, name, word) {
    const seen = new Map(list.map(n => [n.attrs.y, n])), lines = [...seen.values()], n = lines[lines.length - 1], a = numbers(n.attrs), k = m[0];
    const size = Math.round(a['font-size'] * k * 10) / 10, bold = n.attrs['font-weight'] === 'bold', anchor = n.attrs['text-anchor'] || 'start';
    const s = lines.map(l => l.text).join('\n'), rest = s.includes('\n');
    const shown = word ? lines.map(l => this.words.say(l.text, this.source)).join('\n') : '';
    const w = spec.w ?? Math.ceil(word ? this.words.widest(s, size, bold) * 1.04 + 8 : this.words.width(s, size, bold) * 1.4 + size), h = spec.h ?? Math.ceil(size * LINE * lines.length + 6);
    const x = m[0] * a.x + m[4], y = lines.reduce((sum, l) => sum + m[3] * l.attrs.y + m[5], 0) / lines.length - size * MIDDLE;
    const item = { type: 'text', name, x: Math.round(anchor === 'start' ? x : anchor === 'end' ? x - w : x - w / 2), y: Math.round(y - h / 2), w, h, text: shown, font: 'Verdana', size, color: colour(n.attrs.fill), bold, italic: false, align: spec.align || { start: 'left', end: 'right', middle: 'center' }[anchor] };
    if (n.attrs.stroke) Object.assign(item, { glow: colour(n.attrs.stroke), glowSize: Math.round(a['stroke-width'] * k * 5) / 10 });
    return { item, sample: word ? undefined : s, box: [item.x, item.y, item.x + w, item.y + h], rest };
  }

  // the box of a drawing with its words
  box(node, m) {
    let box = painted(node, this.root, m);
    const see = (n, at) => {
      if (n.tag === 'text') {
        const a = numbers(n.attrs), w = this.words.widest(n.text, a['font-size'], true) + 2 * a['stroke-width'], left = a.x - { start: 0, middle: w / 2, end: w }[n.attrs['text-anchor'] || 'start'];
        box = join(box, around(times(at, matrix(n)), [left - 4, a.y - a['font-size'] - 4, left + w + 4, a.y + a['font-size'] * .35 + 4]));
      } else for (const c of n.children) see(c, times(at, matrix(n)));
    };
    see(node, m);
    return box;
  }

  // adds what isn't named to the lowest picture that it may join: nothing between them lies over it
  scenery(out, node, m) {
    const box = this.bake ? this.box(node, m) : painted(node, this.root, m);
    if (!box) return;
    for (let i = out.length - 1; i >= 0; i--) {
      const o = out[i];
      if (o.nodes && area(join(o.box, box)) <= 1.3 * (area(o.box) + (meet(o.box, box) ? 0 : area(box)))) { o.nodes.push([node, m]); o.box = join(o.box, box); return; }
      if (o.item?.type !== 'pos' && meet(o.box, box)) break;
    }
    out.push({ nodes: [[node, m]], box });
  }

  visit(node, m, parts, out, layout, only = false) {
    for (const c of node.children) {
      const id = c.attrs.id, given = id && parts[id];
      if (SCENE.has(c.tag) || (!given && ALWAYS_OUT.has(id)) || given === 'skip') continue;
      const inside = times(m, matrix(c));
      if (given) { this.used.add(id); this.part(id, specOf(given), c, m, out, layout); continue; }
      const listed = [...walk(c)].some(n => n !== c && n.attrs.id && parts[n.attrs.id]);
      if ((c.attrs.display === 'none' || only) && !listed) continue;
      if (c.tag === 'text' && !this.bake) { if (isPlain(inside)) out.push(this.text([c], inside, {}, '', true)); else this.fault(`${layout}: "${c.text}" is turned; name its group and make it an image`); continue; }
      if (c.tag === 'g' && !c.attrs['data-part'] && (listed || (!this.bake && isPlain(inside) && [...walk(c)].some(n => n.tag === 'text')))) this.visit(c, inside, parts, out, layout, only);
      else this.scenery(out, c, m);
    }
  }

  part(id, spec, node, m, out, layout) {
    if (spec.as) node = { tag: 'g', attrs: {}, children: this.open(spec.as).children };
    if (spec.kind === 'frame') { this.scenery(out, node.children[0], times(m, matrix(node))); spec = { ...spec, kind: 'pos' }; }
    const name = spec.name || id, inside = times(m, matrix(node)), seen = shown(spec.full ? { ...node, attrs: { ...node.attrs, transform: node.attrs.transform.replace(/scale\([^)]*\)/, '') } } : node);
    const first = node.tag === 'rect' ? node : node.children[0], marker = first?.tag === 'rect' && first.attrs.fill === 'none' && !first.attrs.stroke && first;
    const a = marker && numbers(marker.attrs), k = inside[0];
    const marked = marker && [k * a.x + inside[4], inside[3] * a.y + inside[5], k * (a.x + a.width) + inside[4], inside[3] * (a.y + a.height) + inside[5]];
        const box = painted(seen, this.root, m) || (spec.kind === 'image' && this.box(seen, m)), own = `${letters(layout)}_${letters(name)}`;

    if (spec.kind === 'pos') { const b = spec.box ? [spec.box[0], spec.box[1], spec.box[0] + spec.box[2], spec.box[1] + spec.box[3]] : marked || box; if (!b) return this.fault(`${layout}: ${id} has no size`); out.push({ item: { type: 'pos', name, x: b[0], y: b[1], w: b[2] - b[0], h: b[3] - b[1] }, box: b }); return; }
    if (spec.kind === 'text' || spec.kind === 'word') {
      const texts = [...walk(node)].filter(n => n.tag === 'text');
      if (!texts.length && !marked) return this.fault(`${layout}: ${id} has no text`);
      this.visit({ ...node, children: node.children.filter(c => c.tag !== 'text') }, inside, {}, out, layout);
      const made = texts.length ? this.text(texts, inside, spec, name, spec.kind === 'word') : this.text([{ tag: 'text', text: '', attrs: { x: a.x, y: a.y, fill: '#fff', stroke: '#381C0A', 'stroke-width': 5, 'font-size': 20, 'font-weight': 'bold' } }], inside, spec, name, false);
      if (marked && !spec.w) { Object.assign(made.item, { x: marked[0], y: marked[1], w: marked[2] - marked[0], h: marked[3] - marked[1] }); made.box = marked; }
      out.push(made);
      return;
    }
    if (spec.kind === 'sprite') {
      const cname = spec.layout || `${layout}_${name}`, { extent } = this.layout(cname, seen, { parts: spec.sprite, origin: spec.origin || 'box', matrix: m, area: spec.area });
      const [ox, oy] = this.layouts[cname].origin;
      out.push({ item: { type: 'sprite', cname, name, x: ox, y: oy, w: extent[2] - extent[0], h: extent[3] - extent[1], sx: 1, sy: 1 }, box: [extent[0] + ox, extent[1] + oy, extent[2] + ox, extent[3] + oy] });
      return;
    }
    if (spec.kind === 'label') {
      const t = [...walk(node)].find(n => n.tag === 'text'), b = spec.box;
      out.push({ item: { type: 'label', name, x: b[0], y: b[1], w: b[2], h: b[3], size: +t.attrs['font-size'], colour: t.attrs.fill, bold: t.attrs['font-weight'] === 'bold', ...(t.attrs.stroke && { glow: t.attrs.stroke, glowSize: t.attrs['stroke-width'] / 2 }) }, box: [b[0], b[1], b[0] + b[2], b[1] + b[3]] });
      return;
    }
    if (!box) return this.fault(`${layout}: ${id} has nothing to show`);
    if (spec.kind === 'image') {
      const b = whole(box), texture = spec.picture || own, [px, py] = spec.pivot || [b[0], b[1]];
      this.picture(texture, this.drawing([seen], m, spec.texts !== false, b), b);
      this.images[texture] = { x: b[0] - px, y: b[1] - py };
      out.push({ item: { type: 'image', cname: texture, name, x: px, y: py, w: b[2] - b[0], h: b[3] - b[1], sx: 1, sy: 1 }, box: b, first: spec.first });
      return;
    }
    if (['btn', 'choice', 'still', 'building'].includes(spec.kind)) {
      const other = which => { const n = byId(this.open(spec[which]), id); if (!n) { this.fault(`${spec[which].slice(0, 40)} has no ${id}`); return seen; } return shown(n); };
      let [up, down] = this.looks[spec.kind](seen, box);
      if (spec.up) up = other('up');
      if (spec.down) down = other('down');
      const b = whole(join(painted(up, this.root, m), painted(down, this.root, m)) || box), place = marked ? whole(join(b, marked)) : b, texture = spec.picture || own;
      this.picture(texture + 1, this.drawing([up], m, true, b), place);
      this.picture(texture + 2, this.drawing([down], m, true, b), place);
      const [l, t, r, low] = place;
      out.push({ item: { type: 'btnImage', cname: texture, name, x: l, y: t, w: r - l, h: low - t, sx: 1, sy: 1 }, box: place, last: spec.last });
      return;
    }
    if (spec.kind === 'clip') {      // of a native form: up, over, down, disabled, or the groups that are its frames
      const looks = spec.frames ? spec.frames.map(n => byId(this.root, n)) : this.looks.clip(seen), b = whole(looks.reduce((all, n) => join(all, this.box(shown(n), m)), undefined));
      const frames = looks.map(n => `${own}_${looks.indexOf(n) + 1}`);
      frames.forEach((texture, i) => this.picture(texture, this.drawing([shown(looks[i])], m, true, b), b));
      out.push({ item: { type: 'clip', name, x: b[0], y: b[1], frames }, box: b });
      return;
    }
    if (spec.kind === 'input') {
      const t = [...walk(node)].find(n => n.tag === 'text'), b = spec.box;
      this.visit({ ...node, children: node.children.filter(c => c.tag !== 'text') }, inside, {}, out, layout);
      out.push({ item: { type: 'input', name, x: b[0], y: b[1], w: b[2], h: b[3], text: this.words.say(spec.hint, this.source), size: +t.attrs['font-size'], colour: spec.colour }, box: [b[0], b[1], b[0] + b[2], b[1] + b[3]] });
      return;
    }
    if (spec.kind === 'group') {
      const inner = [];
      this.visit(seen, m, spec.parts, inner, layout);
      for (const id of Object.keys(spec.parts)) this.used.add(id);
      out.push({ item: { type: 'group', name, x: 0, y: 0, children: inner.map(o => o.item) }, box: inner.reduce((all, o) => join(all, o.box), undefined) });
      return;
    }
    this.fault(`${layout}: ${id} can't be "${spec.kind}"`);
  }

  // a group anywhere in a drawing: [node, matrix of its parents]
  group(root, id) {
    this.root = root;
    const find = (n, m) => { if (n.attrs.id === id) return [n, m]; for (const c of n.children) { const f = find(c, times(m, matrix(n))); if (f) return f; } }, found = find(root, ONE);
    if (!found) { this.fault(`a drawing has no ${id}`); return []; }
    return [shown(found[0]), found[1]];
  }
  boxOf(root, id) {
    const [node, m] = this.group(root, id), marker = node?.children[0];
    return node && whole(painted(node, root, m) || this.box({ ...marker, attrs: { ...marker.attrs, fill: '#000' } }, times(m, matrix(node))));
  }

  // the place of a group, or of the text in it when a width is given: 'name 200'
  placeOf(root, place) {
    const [id, size] = place.split(' ');
    if (!size) return this.boxOf(root, id);
    const [node, m] = this.group(root, id), texts = node && [...walk(node)].filter(n => n.tag === 'text');
    return texts && this.text(texts, times(m, matrix(node)), specOf('text ' + size), id).box;
  }

  // pictures that code asks for by name
  named(names, given) {
    if (!given.id) { this.pictures[names[0]] = given; return; }
    const { from, id, box, look = 'btn', texts = true } = given, root = this.open(from), groups = [id].flat().map(i => this.group(root, i)).filter(g => g[0]);
    if (!groups.length) return;
    const seen = groups.reduce((all, [n, m]) => join(all, texts ? this.box(n, m) : painted(n, root, m)), undefined), b = box ? [box[0], box[1], box[0] + box[2], box[1] + box[3]] : whole(seen);
    const looks = groups.map(([n, m]) => [names.length > 1 ? this.looks[look](n, b) : [n], m]);
    names.forEach((name, i) => this.picture(name, looks.map(([ways, m]) => this.drawing([ways[i]], m, texts, b)).join(''), b));
  }

  // `source` is the drawing; `origin` the point of it that becomes (0, 0): [x, y], or 'box' for the upper left corner of all items
  layout(name, source, { parts = {}, places = {}, also = [], origin = [0, 0], matrix: m = ONE, root, only, area }) {
    if (root) { this.root = root; this.used = new Set(); }
    const out = [];
    if (area) { const [x, y, w, h] = area; out.push({ item: { type: 'pos', name: 'area', x, y, w, h }, box: [x, y, x + w, y + h] }); }
    this.visit(source, times(m, matrix(source)), parts, out, name, only);
    for (const from of also) { const [drawing, id] = from.split('#'), [node, at] = this.group(this.open(drawing), id); if (node) this.visit({ tag: 'g', attrs: {}, children: [node] }, at, parts, out, name); }
    if (root) this.root = root;
    for (const [n, [x, y, w, h]] of Object.entries(places)) out.push({ item: { type: 'pos', name: n, x, y, w, h }, box: [x, y, x + w, y + h] });
    const depth = o => (o.last ? 1 : 0) - (o.first ? 1 : 0);
    out.sort((a, b) => depth(a) - depth(b));
    let count = 0;
    const stage = root && origin[0] === 0 && origin[1] === 0;       // nothing beyond the stage is ever seen
    const items = out.filter(o => o.item || o.nodes).map(o => {
      if (o.item) { if (!o.item.cname) o.item.cname = o.item.name || 'text'; return o; }
      const b = whole(stage ? meet(o.box, [0, 0, 1365, 768]) || o.box : o.box), texture = `${letters(name)}_ground${count++}`;
      this.picture(texture, o.nodes.map(([n, at]) => this.drawing([n], at, this.bake)).join(''), b);
      this.images[texture] = { x: 0, y: 0 };
      return { item: { type: 'image', cname: texture, name: '', x: b[0], y: b[1], w: b[2] - b[0], h: b[3] - b[1], sx: 1, sy: 1 }, box: b };
    });
    const extent = items.reduce((b, o) => join(b, o.box), undefined) || [0, 0, 0, 0], [ox, oy] = origin === 'box' ? [extent[0], extent[1]] : origin;
    this.layouts[name] = { origin: [ox, oy], items: items.map(({ item, sample }) => { const i = { ...item, x: item.x - ox, y: item.y - oy }; if (sample !== undefined) this.samples[`${name}/${item.name}`] = sample; return { ...i, skx: 0, sky: 0 }; }) };
    if (root) for (const id of Object.keys(parts)) if (!this.used.has(id) && parts[id] !== 'skip') this.fault(`${name}: the drawing has no ${id}`);
    return { extent: [extent[0] - ox, extent[1] - oy, extent[2] - ox, extent[3] - oy] };
  }
}
module.exports = { Maker };
