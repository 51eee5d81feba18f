// Makes the layouts: res/layouts/NAME.js → asset/NAME.info, its pictures in the atlas NAME, and its groups of
// ScreensPos.xml.
//
// A source exports an object, or a function of the package (tools/lib/package.js) which gives it:
//   folder      of the atlas below textures/0.5x
//   layouts     { name: { from, root, origin, parts, only, area, places, also } }
//               from: the drawing, a mock-up's name or SVG of its own; root: the group in it to begin with
//               origin: the point that becomes (0, 0); 'box' is the upper left corner of all
//               parts: what the named groups become (parts.js); only: nothing but these
//               places: { name: [x, y, width, height] } more of them; also: groups of other drawings, 'mock-shop#cart'
//   pictures    { name: picture } that code asks for by name: as in res/atlases, or
//               { from, id, box, look, texts, pixels } for a group of a drawing (or a list of groups), with its words
//               unless texts is false. Two names, 'close close1': the group at rest and pressed, by the `look` 'btn',
//               'choice', 'switch' or 'building'
//   screens     { name: { from, origin, items: { name: id or [x, y, width, height] } } }
//               'id 200' is the box of a text, 200 wide
//   forms       { name: { from, parts } }: drawn before the atlases are loaded; they become native/forms.json and an
//               atlas each
const fs = require('fs');
const path = require('path');
const { keep, home } = require('../lib/draw');
const { byId } = require('./svg');
const { words } = require('./words');
const { Maker } = require('./layout');
const folder = path.join(home, 'res', 'layouts');

const round = n => Math.round(n * 100) / 100;

function screen(name, { from, origin: [ox, oy] = [0, 0], items }, maker) {
  const moved = b => b && [b[0] - ox, b[1] - oy, b[2] - ox, b[3] - oy];
  const rows = Object.entries(items).map(([item, place]) => {
    const b = Array.isArray(place)
      ? [place[0], place[1], place[0] + place[2], place[1] + place[3]]
      : moved(maker.placeOf(maker.open(from), place)); // as large as the picture that is cut from it
    if (!b) {
      maker.fault(`${name}: ${from} has no ${place}`);
      return '';
    }
    return (
      `    <Item name="${item}" x="${round(b[0])}" y="${round(b[1])}" width="${round(b[2] - b[0])}" ` +
      `height="${round(b[3] - b[1])}"/>\n`
    );
  });
  return `  <Screen name="${name}">\n${rows.join('')}  </Screen>\n`;
}

// the layouts and pictures of a source, into `maker`
function cut(source, maker) {
  for (const [name, given] of Object.entries({ ...source.layouts, ...source.forms })) {
    const { from, root: id, origin = id || given.only ? 'box' : [0, 0], ...rest } = given;
    const root = maker.open(from);
    const start = id ? byId(root, id) : root;
    if (start) maker.layout(name, start, { ...rest, root, origin });
    else maker.fault(`${name}: ${from} has no ${id}`);
  }
  for (const [names, picture] of Object.entries(source.pictures || {})) maker.named(names.split(' '), picture);
}

async function write(pack, name, source, maker) {
  const layout = Object.fromEntries(Object.entries(maker.layouts).map(([k, l]) => [k, l.items]));
  const pictures = Object.entries(maker.pictures).map(([n, picture]) => ({ name: n, picture }));
  if (source.forms) {
    const forms = require('./forms')(layout);
    pack.write('native/forms.json', JSON.stringify(forms));
    const framesOf = items => items.flatMap(item => item.frames ?? framesOf(item.children ?? []));
    for (const [form, items] of Object.entries(forms)) {
      const own = pictures.filter(picture => framesOf(items).includes(picture.name));
      await pack.writeAtlas({ name: `form_${form}`, base: `native/form_${form}`, density: 1, pictures: own });
    }
    return;
  }
  if (source.layouts) pack.write(`res/asset/${name}.info`, JSON.stringify({ images: maker.images, layout }));
  if (pictures.length) await pack.writeAtlas({ name, folder: source.folder, pictures });
}

async function build(pack, wanted) {
  const names = fs
    .readdirSync(folder)
    .filter(f => f.endsWith('.js'))
    .map(f => f.slice(0, -3))
    .sort();
  const asked = names.filter(wanted);
  if (!asked.length) return;
  const common = { pack, open: require('./drawings'), words: words(pack), looks: require('./pressed')(pack.kit) };
  const screens = [];
  const samples = {};
  const owners = new Map(pack.atlases.flatMap(({ name, pictures }) => pictures.map(picture => [picture, name])));
  const fileOf = name => `res/layouts/${name}.js`;
  const make = async name => {
    const given = require(path.join(folder, name));
    const source = typeof given === 'function' ? given(pack) : given;
    const maker = new Maker({ ...common, source: fileOf(name), bake: Boolean(source.forms) });
    for (const [n, s] of Object.entries(source.screens || {})) screens.push(screen(n, s, maker)); // all share a file
    if (!asked.includes(name)) return;
    cut(source, maker);
    for (const picture of Object.keys(maker.pictures)) {
      const other = owners.get(picture);
      if (other) maker.fault(`the atlas ${other} has a picture ${picture}, too`);
      owners.set(picture, name);
    }
    samples[name] = maker.samples;
    await write(pack, name, source, maker);
  };
  const blame = name => e => {
    throw new Error(`${fileOf(name)}: ${e.message}`, { cause: e });
  };
  await Promise.all(names.map(name => make(name).catch(blame(name))));
  pack.write('res/ScreensPos.xml', `<screens>\n${screens.sort().join('')}</screens>\n`);
  keep(SAMPLES, JSON.stringify({ ...said(), ...samples }));
}

// What code will write into the texts, for previews: { object: { 'layout/text': words } }
const SAMPLES = path.join(home, 'build', 'layout-samples.json');
const said = () => (fs.existsSync(SAMPLES) ? JSON.parse(fs.readFileSync(SAMPLES, 'utf8')) : {});

module.exports = { build, said };
