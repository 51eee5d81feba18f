// Makes an atlas: draws its pictures, puts them on a page, describes the page (res/FORMATS.md). Finished pages are kept
// in build/cache.
const fs = require('fs');
const path = require('path');
const { once } = require('events');
const { Worker } = require('worker_threads');
const { drawPicture, keep, hash, turn, cache } = require('./draw');

const script = path.join(__dirname, 'page.js');

const escape = s => s.replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;').replace(/"/g, '&quot;');
const attributes = o =>
  Object.entries(o)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => ` ${name}="${typeof value === 'number' ? +value.toFixed(2) : escape(value)}"`)
    .join('');

const draw = async ({ name, picture }) => {
  const png = Buffer.isBuffer(picture)
    ? picture
    : await drawPicture(picture).catch(e => {
        throw new Error(`${name}: ${e.message}`);
      });
  return { name, png, finer: picture.pixels ?? 1, joint: picture.joint ?? [] };
};

// page.js, in threads that go with the packer
const idle = [];
const arrange = job =>
  turn(async () => {
    const worker = idle.pop() ?? new Worker(script);
    worker.ref();
    worker.postMessage(job);
    const [{ error, page }] = await once(worker, 'message');
    worker.unref();
    idle.push(worker);
    if (error) throw new Error(error);
    return page;
  });

// What page.js has made of these, in the cache.
const code = hash(...[script, require.resolve('../../res/maps/tools/png')].map(f => fs.readFileSync(f)));
const made = (...from) => path.join(cache, 'atlases', hash(code, ...from));

// The PNG of a picture that is a file of its own, as the client reads it soonest.
async function quickPng(png, solid = false) {
  const file = made(String(solid), png) + '.png';
  if (!fs.existsSync(file)) keep(file, (await arrange({ alone: png, solid })).png);
  return fs.readFileSync(file);
}

async function pageOf(pictures, mipmap) {
  const file = made(String(mipmap), ...pictures.map(p => hash(p.png)));
  if (!fs.existsSync(file + '.json')) {
    const { png, places } = await arrange({ pictures: pictures.map(p => p.png), mipmap });
    keep(file + '.png', png);
    keep(file + '.json', JSON.stringify(places));
  }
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
  const { png, places } = await pageOf(pictures, mipmap);
  const rows = pictures.map((p, i) => `  <picture${describe(p, places[i], density)}/>\n`);
  return {
    png,
    xml: `<atlas${attributes({ density: density === 1 ? undefined : density })}>\n${rows.join('')}</atlas>\n`,
    looks: new Map(pictures.map(({ name, png }) => [name, hash(png)])),
  };
}
module.exports = { makeAtlas, quickPng };
