// How a button looks while it is pressed, made from how it looks at rest.
const { copy, write, parse, walk } = require('./svg');

const CHOSEN = { slot: 'slot-on', row: 'row-on', 'check-off': 'check-on' };
const FREE = Object.fromEntries(Object.entries(CHOSEN).map(([a, b]) => [b, a]));
const nameOf = n => n.attrs['data-part'] || (n.tag === 'use' && n.attrs.href?.slice(1)) || '';
const shifted = (n, y) => ({ tag: 'g', attrs: { transform: `translate(0 ${y})` }, children: [n] });
const redrawn = (n, part) => {
  const now = copy(n);
  const from = nameOf(n);
  for (const c of walk(now)) {
    if (c.attrs.href === '#' + from) c.attrs.href = '#' + part;
    if (c.attrs['data-part'] === from) c.attrs['data-part'] = part;
  }
  return now;
};
const swap = (n, table) => {
  const part = table[nameOf(n)];
  return part ? redrawn(n, part) : { ...n, children: n.children.map(c => swap(c, table)) };
};

// Stretched parts are drawn in nine pieces, whose edges show once they no longer lie on whole pixels. So each piece
// reaches a little under the next, and is cut off as a whole: cut shape by shape, its dark ground would show.
function joined(n) {
  if (n.tag !== 'svg' || !n.attrs.viewBox) return { ...n, children: n.children.map(joined) };
  const { width, height, viewBox } = n.attrs;
  const [x, y, w, h] = viewBox.split(' ').map(Number);
  const wider = 1 + 1 / width;
  const higher = 1 + 1 / height;
  const attrs = {
    ...n.attrs,
    width: width * wider,
    height: height * higher,
    viewBox: [x, y, w * wider, h * higher].join(' '),
  };
  return { ...n, attrs, children: [{ tag: 'g', attrs: { style: 'isolation:isolate' }, children: n.children }] };
}

module.exports = kit => {
  const has = part => kit.parts.has(part);
  const isFace = n => has(nameOf(n) + '-down') || /^round-/.test(nameOf(n));
  const holdsFace = n => [...walk(n)].some(isFace);

  // a face becomes its pressed part, or gets the shade of pressed round buttons; what stands on it sinks with it
  function sink(n) {
    if (has(nameOf(n) + '-down')) return redrawn(n, nameOf(n) + '-down');
    if (/^round-/.test(nameOf(n))) return { tag: 'g', attrs: {}, children: [copy(n), redrawn(n, 'round-down')] };
    if (n.tag === 'g' && holdsFace(n)) return { ...n, children: n.children.map(sink) };
    return shifted(n, 4);
  }
  // what has no face shrinks a little towards a point and changes its brightness
  const shrink = (n, [x, y], size, light) =>
    parse(
      `<filter id="light-${light}" x="-.1" y="-.1" width="1.2" height="1.2" color-interpolation-filters="sRGB">` +
        `<feComponentTransfer><feFuncR type="linear" slope="${light}"/><feFuncG type="linear" slope="${light}"/>` +
        `<feFuncB type="linear" slope="${light}"/></feComponentTransfer></filter>` +
        `<g filter="url(#light-${light})">` +
        `<g transform="translate(${x * (1 - size)} ${y * (1 - size)}) scale(${size})">${write(joined(n))}</g></g>`,
    );

  // what can't be used: grey face, plain glow round its words
  function grey(n) {
    const part = nameOf(n).replace(/^(button|round)-\w+$/, '$1-grey');
    if (part && part !== nameOf(n)) return redrawn(n, part);
    return {
      ...n,
      attrs: n.tag === 'text' && n.attrs.stroke ? { ...n.attrs, stroke: '#3C3C3C' } : n.attrs,
      children: n.children.map(grey),
    };
  }

  return {
    // the four frames of a native button: up, over, down, disabled
    clip(n) {
      return [n, n, sink(n), grey(n)];
    },
    // up and down look of a button whose drawing is `n` in `box`
    btn(n, box) {
      return [n, holdsFace(n) ? sink(n) : shrink(n, [(box[0] + box[2]) / 2, (box[1] + box[3]) / 2], 0.95, 0.88)];
    },
    still: n => [n, n],
    switch: n => [swap(n, { 'switch-on': 'switch-off' }), swap(n, { 'switch-off': 'switch-on' })],
    // of one in a list of choices: pressed = chosen
    choice(n) {
      return [swap(n, FREE), swap(swap(n, FREE), CHOSEN)];
    },
    // of a building: shrinks towards its foot, gets lighter
    building(n, box) {
      return [n, shrink(n, [(box[0] + box[2]) / 2, box[3]], 0.96, 1.12)];
    },
  };
};
module.exports.joined = joined;
