// Makes the layouts: res/layouts/NAME.js → asset/NAME.info, its pictures in the atlas NAME, and its groups of ScreensPos.xml.
//
// A source exports an object, or a function of the package (tools/lib/package.js) which gives it:
//   folder      of the atlas below textures/0.5x
//   layouts     { name: { from, root, origin, parts, only, area } }: the drawing (a mock-up's name, or SVG of its own), the group in it to begin with, the point
//               that becomes (0, 0) ('box': the upper left corner of all), and what its named groups become (see parts.js).
//               `only`: nothing but these
//   pictures    { name: picture } that code asks for by name: as in res/atlases, or { from, id, box, look, texts, pixels } for a group of a drawing (or a list of groups), its words
//               included unless texts is false. Two names, 'close close1': the group at rest and pressed, by the `look` 'btn', 'choice', 'switch' or 'building'
//   screens     { name: { from, origin, items: { name: id or [x, y, width, height] } } }; 'id 200': the box of a text, 200 wide
//   forms       { name: { from, parts } }: drawn before the atlases are loaded; they become native/forms.json and its atlas
const fs = require('fs');
const path = require('path');
const { mocks, home } = require('../lib/draw');
const { byId } = require('./svg');
const { words } = require('./words');
const { Maker } = require('./layout');
const folder = path.join(home, 'res', 'layouts');

const round = n => Math.round(n * 100) / 100;
const list = pictures => Object.entries(pictures).map(([name, picture]) => ({ name, picture }));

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
    return `    <Item name="${item}" x="${round(b[0])}" y="${round(b[1])}" width="${round(b[2] - b[0])}" height="${round(b[3] - b[1])}"/>\n`;
  });
  return `  <Screen name="${name}">\n${rows.join('')}  </Screen>\n`;
}

async function build(pack, wanted = () => true) {
  const files = fs
    .readdirSync(folder)
    .filter(f => f.endsWith('.js'))
    .sort();
  const asked = files.filter(f => wanted('layouts') || wanted(f.slice(0, -3)));
  if (!asked.length) return;
  const open = require('./drawings')(await mocks());
  const common = { pack, open, words: words(pack), looks: require('./pressed')(pack.kit) };
  const samples = {};
  const screens = [];
  const owners = new Map();
  await Promise.all(
    files.map(async file => {
      const name = file.slice(0, -3);
      const given = require(path.join(folder, file));
      const source = typeof given === 'function' ? given(pack) : given;
      const maker = new Maker({ ...common, source: `res/layouts/${file}`, bake: Boolean(source.forms) });
      for (const [n, s] of Object.entries(source.screens || {})) screens.push(screen(n, s, maker));
      if (!asked.includes(file)) return;

      for (const [layout, { from, root: id, origin, ...rest }] of Object.entries({
        ...source.layouts,
        ...source.forms,
      })) {
        const root = open(from);
        const start = id ? byId(root, id) : root;
        if (start) maker.layout(layout, start, { ...rest, root, origin: origin ?? (id || rest.only ? 'box' : [0, 0]) });
        else maker.fault(`${layout}: ${from} has no ${id}`);
      }
      for (const [names, p] of Object.entries(source.pictures || {})) maker.named(names.split(' '), p);
      for (const picture of Object.keys(maker.pictures)) {
        const other = owners.get(picture) || pack.find(picture)?.atlas;
        if (other) maker.fault(`the atlas ${other} has a picture ${picture}, too`);
        owners.set(picture, name);
      }
      const layouts = Object.fromEntries(Object.entries(maker.layouts).map(([k, l]) => [k, l.items]));
      for (const [k, v] of Object.entries(maker.samples)) samples[`${name}/${k}`] = v;
      if (source.forms) {
        pack.write('native/forms.json', JSON.stringify(require('./forms')(layouts)));
        await pack.writeAtlas({ name: 'forms', base: 'native/forms', density: 1, pictures: list(maker.pictures) });
        return;
      }
      if (source.layouts)
        pack.write(`res/asset/${name}.info`, JSON.stringify({ images: maker.images, layout: layouts }));
      if (Object.keys(maker.pictures).length)
        await pack.writeAtlas({ name, folder: source.folder, pictures: list(maker.pictures) });
    }),
  );
  pack.write('res/ScreensPos.xml', `<screens>\n${screens.sort().join('')}</screens>\n`);
  fs.writeFileSync(path.join(home, 'build', 'layout-samples.json'), JSON.stringify(samples)); // for previews only: what code will write into the texts
}
module.exports = { build };
