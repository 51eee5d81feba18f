// What a named group of a drawing can become. The source of a layout gives each a word, or an object when there is more
// to say:
//   'image'     a picture, its words included
//   'btn'       an image button · 'choice': pressed = chosen in a list · 'still': looks the same while pressed
//   'text'      a text that code fills: 'text 220' is 220 wide, 'text 220x60' 60 high as well. What stands behind it in
//               the group is drawn
//   'word'      a text that code looks up but leaves as it is
//   'pos'       a place: the box of the unpainted rectangle that begins the group, else of its drawing, which is
//               left out
//   'frame'     a place within a frame: the first drawing of the group is the frame and stays
//   'skip'      nothing
//   { sprite: { … } }    a container with parts of its own; `area` [x, y, width, height]: it is at least that large,
//                        though nothing is drawn there
// More to say: { kind, … } with
//   name        when the group is called otherwise
//   align       of a text
//   box         the place, where the drawing isn't it
//   pivot       [x, y] of a picture that turns or grows from there
//   picture     the name that code knows the picture by
//   up, down    drawings that show the button so
//   as          another drawing in place of the group's
//   full        a bar that the drawing shows scaled: at its full length
//   first, last lies below or above all others
//   w, h        of a text
// Native forms have their own: 'clip' (frames: groups), 'input', 'label', 'group'.
//
// Each function gets the group `at` its place and returns what enters the layout: { item, box } or nothing after a
// fault.
const { whole, walk, byId, join, painted, numbers } = require('./svg');

// the names of a button's two pictures end in their only digit
const letters = s => s.replace(/\d/g, d => 'ABCDEFGHIJ'[d]);
const edges = ([x, y, w, h]) => [x, y, x + w, y + h];
const place = ([l, t, r, b]) => ({ x: l, y: t, w: r - l, h: b - t });
const shown = n => {
  const { display, ...attrs } = n.attrs;
  return { ...n, attrs };
};
const textsOf = n => [...walk(n)].filter(c => c.tag === 'text');

// the unpainted rectangle that begins a group and gives its exact box
function marked(node, inside) {
  const first = node.tag === 'rect' ? node : node.children[0];
  if (first?.tag !== 'rect' || first.attrs.fill !== 'none' || first.attrs.stroke) return;
  const a = numbers(first.attrs);
  const x = inside[0] * a.x + inside[4];
  const y = inside[3] * a.y + inside[5];
  return [x, y, x + inside[0] * a.width, y + inside[3] * a.height];
}

// what lies behind the words of a group
const backdrop = (maker, { node, inside, out, layout }) =>
  maker.visit({ ...node, children: node.children.filter(c => c.tag !== 'text') }, inside, {}, out, layout);

const kinds = {
  pos(maker, { name, spec, mark, painted: drawn }) {
    const box = spec.box ? edges(spec.box) : mark || drawn();
    return box ? { item: { type: 'pos', name, ...place(box) }, box } : maker.fault(`${name} has no size`);
  },
  frame(maker, at) {
    maker.scenery(at.out, at.node.children[0], at.inside);
    return kinds.pos(maker, at);
  },

  text(maker, at, word = false) {
    const { node, inside, spec, name, mark } = at;
    const texts = textsOf(node);
    if (!texts.length && !mark) return maker.fault(`${name} has no text`);
    backdrop(maker, at);
    const plain = {
      tag: 'text',
      text: '',
      attrs: { x: 0, y: 0, fill: '#fff', stroke: '#381C0A', 'stroke-width': 5, 'font-size': 20, 'font-weight': 'bold' },
    };
    const made = maker.text(texts.length ? texts : [plain], inside, spec, name, word);
    if (mark && !spec.w) {
      Object.assign(made.item, place(mark));
      made.box = mark;
    }
    return made;
  },
  word: (maker, at) => kinds.text(maker, at, true),

  sprite(maker, { name, spec, node, matrix, layout }) {
    const cname = spec.layout || `${layout}_${name}`;
    const size = maker.layout(cname, shown(node), {
      parts: spec.sprite,
      origin: spec.origin || 'box',
      matrix,
      area: spec.area,
    });
    const [x, y] = maker.layouts[cname].origin;
    const [l, t, r, b] = size;
    return {
      item: { type: 'sprite', cname, name, x, y, w: r - l, h: b - t, sx: 1, sy: 1 },
      box: [l + x, t + y, r + x, b + y],
    };
  },

  image(maker, { name, spec, node, matrix, own, painted: drawn }) {
    const found = drawn() || maker.box(node, matrix);
    if (!found) return maker.fault(`${name} has nothing to show`);
    const box = whole(found);
    const texture = spec.picture || own;
    const [x, y] = spec.pivot || box;
    maker.picture(texture, maker.drawing([node], matrix, spec.texts !== false, box), box);
    maker.images[texture] = { x: box[0] - x, y: box[1] - y };
    return { item: { type: 'image', cname: texture, name, ...place(box), x, y, sx: 1, sy: 1 }, box };
  },

  btn(maker, { id, name, spec, node, matrix, own, mark, painted: drawn }) {
    const box = drawn();
    if (!box) return maker.fault(`${name} has nothing to show`);
    const looks = maker.looks[spec.kind](node, box);
    const other = from => {
      const n = byId(maker.open(from), id);
      if (!n) maker.fault(`another look of ${id} is missing`);
      return n && shown(n);
    };
    const [up, down] = ['up', 'down'].map((way, i) => (spec[way] && other(spec[way])) || looks[i]);
    const seen = whole(join(painted(up, maker.root, matrix), painted(down, maker.root, matrix)) || box);
    const at = mark ? whole(join(seen, mark)) : seen;
    const texture = spec.picture || own;
    [up, down].forEach((look, i) => maker.picture(texture + (i + 1), maker.drawing([look], matrix, true, seen), at));
    return { item: { type: 'btnImage', cname: texture, name, ...place(at), sx: 1, sy: 1 }, box: at };
  },
  choice: (maker, at) => kinds.btn(maker, at),
  still: (maker, at) => kinds.btn(maker, at),

  // native forms
  clip(maker, { name, spec, node, matrix, own }) {
    const looks = spec.frames ? spec.frames.map(n => byId(maker.root, n)) : maker.looks.clip(node);
    const box = whole(looks.reduce((all, n) => join(all, maker.box(shown(n), matrix)), undefined));
    const frames = looks.map(n => `${own}_${looks.indexOf(n) + 1}`); // equal looks share a picture
    frames.forEach((texture, i) => maker.picture(texture, maker.drawing([shown(looks[i])], matrix, true, box), box));
    return { item: { type: 'clip', name, x: box[0], y: box[1], frames }, box };
  },
  input(maker, at) {
    const { name, spec, node } = at;
    backdrop(maker, at);
    return {
      item: {
        type: 'input',
        name,
        ...place(edges(spec.box)),
        text: maker.words.say(spec.hint, maker.source),
        size: +textsOf(node)[0].attrs['font-size'],
        colour: spec.colour,
      },
      box: edges(spec.box),
    };
  },
  label(maker, { name, spec, node }) {
    const a = textsOf(node)[0].attrs;
    const glow = a.stroke && { glow: a.stroke, glowSize: a['stroke-width'] / 2 };
    return {
      item: {
        type: 'label',
        name,
        ...place(edges(spec.box)),
        size: +a['font-size'],
        colour: a.fill,
        bold: a['font-weight'] === 'bold',
        ...glow,
      },
      box: edges(spec.box),
    };
  },
  group(maker, { name, spec, node, matrix, layout }) {
    const inner = [];
    maker.visit(node, matrix, spec.parts, inner, layout);
    return {
      item: { type: 'group', name, x: 0, y: 0, children: inner.map(o => o.item) },
      box: inner.reduce((all, o) => join(all, o.box), undefined),
    };
  },
};

function specOf(given) {
  if (typeof given === 'object') return given.sprite ? { kind: 'sprite', ...given } : given;
  const [kind, size] = given.split(' ');
  const [w, h] = (size || '').split('x').map(Number);
  return { kind, ...(w && { w }), ...(h && { h }) };
}
module.exports = { kinds, specOf, letters, shown, marked };
