// Makes an atlas: draws its pictures, puts them on a page, describes the page (res/FORMATS.md). Finished pages are kept
// in build/cache.
const fs = require('fs');
const path = require('path');
const { once } = require('events');
const { Worker } = require('worker_threads');
const { drawPicture, keep, hash, turn, cache } = require('./draw');
const { attributes } = require('../layouts/svg');

const draw = async ({ name, picture }) => {
  const png = Buffer.isBuffer(picture)
    ? picture
    : await drawPicture(picture).catch(e => {
        throw new Error(`${name}: ${e.message}`);
      });
  return { name, png, finer: picture.pixels ?? 1, joint: picture.joint ?? [] };
};

// page.js runs in threads that go with the packer, and what it has made is kept in the cache.
const script = path.join(__dirname, 'page.js');
const code = [script, require.resolve('../../res/maps/tools/png')].map(file => fs.readFileSync(file));
const idle = [];
async function written(way, pngs) {
  const file = path.join(cache, 'atlases', hash(...code, way, ...pngs.map(png => hash(png))));
  if (!fs.existsSync(file + '.json'))
    await turn(async () => {
      const thread = idle.pop() ?? new Worker(script);
      thread.ref();
      thread.postMessage({ way, pngs });
      const [{ png, places = [] }] = await once(thread, 'message');
      thread.unref();
      idle.push(thread);
      keep(file + '.png', png);
      keep(file + '.json', JSON.stringify(places));
    });
  return { png: fs.readFileSync(file + '.png'), places: JSON.parse(fs.readFileSync(file + '.json', 'utf8')) };
}

function describe(picture, place, density) {
  const { name, finer, joint } = picture;
  const { x, y, w, h, left, top, fullW, fullH } = place;
  const folds = list => (list?.length ? list.map(([line, more]) => `${line}+${more}`).join(' ') : undefined);
  const trimmed = w !== fullW || h !== fullH;
  return attributes({
    name,
    x,
    y,
    w,
    h,
    columns: folds(place.columns),
    rows: folds(place.rows),
    ...(trimmed && { left, top, fullW, fullH }),
    density: finer === 1 ? undefined : density * finer,
    jointX: joint[0],
    jointY: joint[1],
  });
}

// list: [{ name, picture }]. Gives { png, xml, looks: name → hash of the drawing }.
async function makeAtlas(list, { density, mipmap }) {
  const pictures = (await Promise.all(list.map(draw))).sort((a, b) => (a.name < b.name ? -1 : 1));
  const twin = pictures.find((p, i) => i && p.name === pictures[i - 1].name);
  if (twin) throw new Error(`it has two pictures named ${twin.name}`);
  const { png, places } = await written(
    mipmap ? 'mipmap' : 'atlas',
    pictures.map(p => p.png),
  );
  const rows = pictures.map((p, i) => `  <picture${describe(p, places[i], density)}/>\n`);
  return {
    png,
    xml: `<atlas${attributes({ density: density === 1 ? undefined : density })}>\n${rows.join('')}</atlas>\n`,
    looks: new Map(pictures.map(({ name, png }) => [name, hash(png)])),
  };
}
module.exports = { makeAtlas, written };
