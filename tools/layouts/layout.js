// Turns a drawing whose groups bear names into a layout: a list of items and the pictures that they show.
// What a named group becomes: parts.js. All else is drawn as it stands, in as few pictures as the depth of the named
// ones allows; its words become texts.
const {
  whole,
  write,
  walk,
  byId,
  matrix,
  times,
  isPlain,
  ONE,
  join,
  meet,
  around,
  painted,
  numbers,
} = require('./svg');
const { rooms } = require('./plates');
const { kinds, specOf, letters, shown, marked } = require('./parts');

const ALWAYS_OUT = new Set(['behind', 'dim']);
const SCENE = new Set(['defs', 'clipPath', 'linearGradient', 'radialGradient', 'filter', 'mask', 'title']);
const STAGE = [0, 0, 1365, 768];
const LINE = 1.164;
const MIDDLE = 0.346; // of the font: height of a line, middle of a line above its baseline
const SIDE = { start: 'left', middle: 'center', end: 'right' };
const area = b => (b[2] - b[0]) * (b[3] - b[1]);
const colour = s => parseInt(s.slice(1).replace(/^(.)(.)(.)$/, '$1$1$2$2$3$3'), 16);
const anchor = n => n.attrs['text-anchor'] || 'start';

// how wide a word may get that begins, ends or has its middle at x between two edges
const room = (x, [l, , r], side) =>
  ({ middle: 2 * Math.min(x - l, r - x) - 24, start: r - x - 12, end: x - l - 12 })[side];
const LEAST = 12; // points: nobody reads smaller letters on a phone

// One layout object in the making: `pictures` fills with what its layouts show.
class Maker {
  constructor(given) {
    Object.assign(this, { bake: false, rooms: rooms(), ...given, pictures: {}, images: {}, layouts: {}, samples: {} });
  }

  fault(what) {
    this.pack.fault(this.source, what);
  }

  // SVG with its words translated and, where `box` would be too narrow for them, smaller; without the names of groups,
  // and with what it refers to elsewhere in the drawing
  drawing(nodes, m, texts, box) {
    const plain = n => {
      const attrs = { ...n.attrs };
      if (!SCENE.has(n.tag)) delete attrs.id;
      return n.tag === 'text'
        ? this.translated({ ...n, attrs }, box)
        : { ...n, attrs, children: n.children.filter(c => texts || c.tag !== 'text').map(plain) };
    };
    const body = nodes.map(plain).map(write).join('');
    const named = new Set([...body.matchAll(/ id="([^"]+)"/g)].map(x => x[1]));
    const others = new Set(
      [...body.matchAll(/url\(#([^)]+)\)/g)]
        .map(x => x[1])
        .filter(id => !named.has(id) && !this.pack.kit.parts.has(id)),
    );
    return (
      [...others]
        .map(id => byId(this.root, id))
        .filter(Boolean)
        .map(write)
        .join('') + `<g transform="matrix(${m.join(' ')})">${body}</g>`
    );
  }
  translated(n, box) {
    const now = this.words.say(n.text, this.source);
    const { 'data-row': row, ...attrs } = n.attrs;
    const fitting = this.fitting(n, box);
    this.readable(n, fitting, this.rooms(this.root, n));
    const all = row ? [...walk(this.root)].filter(o => o.attrs['data-row'] === row) : [];
    const size = Math.min(fitting(now), ...all.map(o => this.fitting(o)(this.words.say(o.text, this.source))));
    // A smaller word has the same middle, Chinese signs reach lower, and the empty half of one at the end doesn't count.
    const x = +attrs.x + (anchor(n) === 'middle' && /[！？。]$/.test(now) ? size / 4 : 0),
      y = attrs.y - MIDDLE * (attrs['font-size'] - size) - (/^[\u2E80-\u9FFF]/.test(now) ? 0.07 * size : 0);
    return { ...n, text: now, attrs: { ...attrs, x: +x.toFixed(1), y: +y.toFixed(1), 'font-size': +size.toFixed(1) } };
  }
  // how large a word may be in the place of that of a drawing
  fitting(n, box) {
    const size = +n.attrs['font-size'];
    const own = this.words.width(n.text, size, true);
    const beside = Math.max(own, (box && room(+n.attrs.x, box, anchor(n))) || 1.2 * own);
    const plate = this.rooms(this.root, n)?.room ?? Infinity;
    const free = plate < Infinity && anchor(n) === 'middle' ? plate : Math.min(beside, plate);
    return s => size * Math.min(1, free / this.words.width(s, size, true));
  }
  // Holds a word of a drawing against its plate, in every language.
  readable(n, fitting, { scale = 1, part = 'place' } = {}) {
    for (const s of this.words.isWord(n.text) ? this.words.everywhere(n.text) : []) {
      const points = fitting(s) * scale;
      if (points < LEAST - 0.05)
        this.fault(`"${s}" is too wide for its ${part}: it fits at ${points.toFixed(1)} points, and needs ${LEAST}`);
    }
  }
  picture(name, svg, [l, t, r, b], pixels) {
    const now = { svg, view: [l, t, r - l, b - t], width: r - l, height: b - t, ...(pixels && { pixels }) };
    if (this.pictures[name] && JSON.stringify(this.pictures[name]) !== JSON.stringify(now))
      this.fault(`two pictures are named ${name}`);
    this.pictures[name] = now;
  }

  // a text item from text elements, one for each line; of two at the same height, a shadow and its word, the last
  // counts
  text(list, m, spec, name, word) {
    const lines = [...new Map(list.map(n => [n.attrs.y, n])).values()];
    const n = lines[lines.length - 1];
    const a = numbers(n.attrs);
    const side = anchor(n);
    const bold = n.attrs['font-weight'] === 'bold';
    const size = Math.round(a['font-size'] * m[0] * 10) / 10;
    const sample = lines.map(l => l.text).join('\n');
    const plate = this.rooms(this.root, n);
    const free = word && lines.length === 1 && plate ? plate.room * m[0] : Infinity;
    if (word) this.readable(n, s => a['font-size'] * Math.min(1, free / this.words.width(s, size, bold)), plate);
    const w =
      spec.w ??
      Math.ceil(
        word
          ? Math.min(free, this.words.widest(sample, size, bold) * 1.04 + 8)
          : this.words.width(sample, size, bold) * 1.4 + size,
      );
    const h = spec.h ?? Math.ceil(size * LINE * lines.length + 6);
    const x = m[0] * a.x + m[4] - { start: 0, middle: w / 2, end: w }[side];
    const middle = lines.reduce((sum, l) => sum + m[3] * l.attrs.y + m[5], 0) / lines.length - size * MIDDLE;
    const item = {
      type: 'text',
      name,
      x: Math.round(x),
      y: Math.round(middle - h / 2),
      w,
      h,
      text: word ? lines.map(l => this.words.say(l.text, this.source)).join('\n') : '',
      font: 'Verdana',
      size,
      color: colour(n.attrs.fill),
      bold,
      italic: false,
      align: spec.align || SIDE[side],
      ...(n.attrs.stroke && { glow: colour(n.attrs.stroke), glowSize: Math.round(a['stroke-width'] * m[0] * 5) / 10 }),
    };
    return { item, sample: word ? undefined : sample, box: [item.x, item.y, item.x + w, item.y + h] };
  }

  // the box of a drawing with its words
  box(node, m) {
    let box = painted(node, this.root, m);
    const see = (n, at) => {
      if (n.tag === 'text') {
        const a = numbers(n.attrs);
        const w = this.words.widest(n.text, a['font-size'], true) + 2 * a['stroke-width'];
        const left = a.x - { start: 0, middle: w / 2, end: w }[n.attrs['text-anchor'] || 'start'];
        box = join(
          box,
          around(times(at, matrix(n)), [
            left - 4,
            a.y - a['font-size'] - 4,
            left + w + 4,
            a.y + a['font-size'] * 0.35 + 4,
          ]),
        );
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
      if (o.nodes && area(join(o.box, box)) <= 1.3 * (area(o.box) + (meet(o.box, box) ? 0 : area(box)))) {
        o.nodes.push([node, m]);
        o.box = join(o.box, box);
        return;
      }
      if (o.item?.type !== 'pos' && !(o.depth > 0) && meet(o.box, box)) break;
    }
    out.push({ nodes: [[node, m]], box });
  }

  // goes through a group: named parts enter `out` as items, all else as scenery or, with `only`, not at all
  visit(node, m, parts, out, layout, only = false) {
    for (const c of node.children) {
      const id = c.attrs.id;
      const given = id && parts[id];
      const inside = times(m, matrix(c));
      if (SCENE.has(c.tag) || (!given && ALWAYS_OUT.has(id)) || given === 'skip') continue;
      if (given) {
        this.part(id, specOf(given), c, m, out, layout);
        continue;
      }
      const below = [...walk(c)];
      const holds = below.some(n => n !== c && n.attrs.id && parts[n.attrs.id]);
      const speaks = !this.bake && isPlain(inside) && below.some(n => n.tag === 'text');
      if ((c.attrs.display === 'none' || only) && !holds) continue;
      if (c.tag === 'text' && !this.bake) {
        if (isPlain(inside)) out.push(this.text([c], inside, {}, '', true));
        else this.fault(`${layout}: "${c.text}" is turned; name its group and make it an image`);
      } else if (c.tag === 'g' && !c.attrs['data-part'] && (holds || speaks))
        this.visit(c, inside, parts, out, layout, only);
      else this.scenery(out, c, m);
    }
  }

  part(id, spec, group, m, out, layout) {
    this.used.add(id);
    const make = kinds[spec.kind];
    const name = spec.name || id;
    const inside = times(m, matrix(group));
    if (!make) {
      this.fault(`${layout}: ${id} can't be "${spec.kind}"`);
      return;
    }
    let node = shown(spec.as ? { tag: 'g', attrs: {}, children: this.open(spec.as).children } : group);
    if (spec.full)
      node = { ...node, attrs: { ...node.attrs, transform: node.attrs.transform.replace(/scale\([^)]*\)/, '') } };
    const made = make(this, {
      id,
      name,
      spec,
      node,
      matrix: m,
      inside,
      out,
      layout,
      own: `${letters(layout)}_${letters(name)}`,
      mark: marked(group, inside),
      painted: () => painted(node, this.root, m),
    });
    if (made) out.push({ ...made, depth: spec.last ? 1 : spec.first ? -1 : 0 });
  }

  // a group anywhere in a drawing: [node, matrix of its parents]
  group(root, id) {
    this.root = root;
    const find = (n, m) => {
      if (n.attrs.id === id) return [n, m];
      for (const c of n.children) {
        const f = find(c, times(m, matrix(n)));
        if (f) return f;
      }
    };
    const found = find(root, ONE);
    if (!found) {
      this.fault(`a drawing has no ${id}`);
      return [];
    }
    return [shown(found[0]), found[1]];
  }
  boxOf(root, id) {
    const [node, m] = this.group(root, id);
    const marker = node?.children[0];
    return (
      node &&
      whole(
        painted(node, root, m) ||
          this.box({ ...marker, attrs: { ...marker.attrs, fill: '#000' } }, times(m, matrix(node))),
      )
    );
  }

  // the place of a group, or of the text in it when a width is given: 'name 200'
  placeOf(root, place) {
    const [id, size] = place.split(' ');
    if (!size) return this.boxOf(root, id);
    const [node, m] = this.group(root, id);
    const texts = node && [...walk(node)].filter(n => n.tag === 'text');
    return texts && this.text(texts, times(m, matrix(node)), specOf('text ' + size), id).box;
  }

  // pictures that code asks for by name
  named(names, given) {
    if (!given.id) {
      this.pictures[names[0]] = given;
      return;
    }
    const { from, id, box, look = 'btn', texts = true, pixels } = given;
    const root = this.open(from);
    const groups = [id]
      .flat()
      .map(i => this.group(root, i))
      .filter(g => g[0]);
    if (!groups.length) return;
    const seen = groups.reduce((all, [n, m]) => join(all, texts ? this.box(n, m) : painted(n, root, m)), undefined);
    const b = box ? [box[0], box[1], box[0] + box[2], box[1] + box[3]] : whole(seen);
    const looks = groups.map(([n, m]) => [names.length > 1 ? this.looks[look](n, b) : [n], m]);
    names.forEach((name, i) => {
      const svg = looks.map(([ways, m]) => this.drawing([ways[i]], m, texts, b)).join('');
      this.picture(name, svg, b, pixels);
    });
  }

  // Makes the layout `name` from a group and gives its box. `origin` is the point that becomes (0, 0): [x, y], or 'box'
  // for the upper left corner of all items.
  layout(
    name,
    group,
    { parts = {}, places = {}, also = [], origin = [0, 0], matrix: m = ONE, root, only, area: least },
  ) {
    if (root) {
      this.root = root;
      this.used = new Set();
    }
    const out = [];
    const spot = (n, [x, y, w, h]) =>
      out.push({ item: { type: 'pos', name: n, x, y, w, h }, box: [x, y, x + w, y + h] });
    if (least) spot('area', least);
    this.visit(group, times(m, matrix(group)), parts, out, name, only);
    for (const [from, id] of also.map(s => s.split('#'))) {
      const [node, at] = this.group(this.open(from), id);
      if (node) this.visit({ tag: 'g', attrs: {}, children: [node] }, at, parts, out, name);
    }
    if (root) this.root = root;
    for (const [n, box] of Object.entries(places)) spot(n, box);
    out.sort((a, b) => (a.depth || 0) - (b.depth || 0));
    if (root)
      for (const id of Object.keys(parts))
        if (!this.used.has(id) && parts[id] !== 'skip') this.fault(`${name}: the drawing has no ${id}`);

    let count = 0;
    const clipped = root && origin[0] === 0 && origin[1] === 0; // nothing beyond the stage is ever seen
    const items = out.map(o =>
      o.item
        ? o
        : this.ground(`${letters(name)}_ground${count++}`, o.nodes, whole((clipped && meet(o.box, STAGE)) || o.box)),
    );
    const box = items.reduce((b, o) => join(b, o.box), undefined) || [0, 0, 0, 0];
    const [ox, oy] = origin === 'box' ? box : origin;
    for (const { item, sample } of items) if (sample !== undefined) this.samples[`${name}/${item.name}`] = sample;
    this.layouts[name] = {
      origin: [ox, oy],
      items: items.map(({ item }) => ({
        ...item,
        cname: item.cname || item.name || 'text',
        x: item.x - ox,
        y: item.y - oy,
        skx: 0,
        sky: 0,
      })),
    };
    return [box[0] - ox, box[1] - oy, box[2] - ox, box[3] - oy];
  }
  ground(texture, nodes, box) {
    this.picture(texture, nodes.map(([n, at]) => this.drawing([n], at, this.bake)).join(''), box);
    this.images[texture] = { x: 0, y: 0 };
    return {
      item: {
        type: 'image',
        cname: texture,
        name: '',
        x: box[0],
        y: box[1],
        w: box[2] - box[0],
        h: box[3] - box[1],
        sx: 1,
        sy: 1,
      },
      box,
    };
  }
}
module.exports = { Maker };
