// The package of one edition while it is made. The packer opens it and gives it, as `pack`, to everything that adds to it:
//
//   pack.drawPicture(picture) → Promise of a PNG. A picture is an expression or { …, width, height, scale, texts }:
//     'close'                                a part of res/art at its own size
//     'button-green:260x72'                  a part stretched to a size by its nine-slice
//     'lib:bomb+snowflake:94'                a library picture with its outline, a small sign, its size
//     'mock-lobby#board@200,100,640,480'     a group of a mock-up, cut in the box x,y,w,h
//     { svg, width, height, view }           SVG elements of your own; they may <use> any part of res/art and lib-NAME. `view` is the viewBox, [0, 0, width, height] when left out
//     { part, width, height }, { expression } the same as above, spelled out
//     scale: pixels per unit (1); pixels: the same, but in an atlas the picture keeps its size in points, so that one shown enlarged is sharp; joint: [x, y], for what a skeleton wears; texts: true keeps the texts of a mock-up, a function turns each into another, else there are none.
//   pack.writeAtlas({ name, folder, density, pictures: [{ name, picture }], mipmap }) → Promise. Writes res/textures/0.5x/FOLDER/NAME.png and .xml. `picture` is anything that
//     drawPicture takes, or a PNG. density is such that a pixel is a point when left out (see res/FORMATS.md). Frames of a sequence are pictures whose names sort.
//     `base` is another path in the package than that, without its ending.
//   pack.write(file, data)      any other file, by its path in the package: pack.write('res/asset/btRoom.info', json)
//   pack.text(key)              a text of the edition; an unknown key is an error. pack.language is 'zh', 'vi' or 'id', pack.edition 1, 2 or 3
//   pack.say(id, vi, zh)        a word that is drawn into a picture, in the language of the edition
//   pack.find(name)             { atlas, folder, width, height } (points) of a picture that an atlas has already, or undefined
//   pack.fault(source, what)    notes a fault of a source; the packer goes on, lists all of them at the end and fails
//   pack.kit                    the drawing helpers of res/art/tools/kit.js;  pack.goods: picture(art, x, y, size) and worn(category, art) of res/tables/goods.js
//
// To add an atlas, add a file res/atlases/NAME.js that exports { folder, density, pictures } or a function of pack which gives it; pictures is { name: picture, … }.
const fs = require('fs'), path = require('path'), { Worker } = require('worker_threads');
const { drawPicture, keep, hash, turn, kit, home, cache } = require('./draw');
// how many times larger the client shows a picture, by the name of its atlas
const SKELETONS = ['hats', 'prop', 'charcher_boy', 'charcher_girl', 'dragon', 'worm', 'spider', 'zhunhuang', 'sprite', 'Leien', 'LeienSkillEffect', 'hallAni', 'weddingOpen', 'firework', 'scorpionKind'];
const SCALES = { UI_1: .4, UI_2: .4, ui_3: .4, ui4: .4, wedding: .35, ...Object.fromEntries(SKELETONS.map(n => [n, 1])) };
const scaleOf = name => SCALES[name] ?? (/^map_\d+(_bg)?$/.test(name) ? 1 : .5);
const LANGUAGES = { 1: 'zh', 2: 'vi', 3: 'id' };
const escape = s => String(s).replace(/&/g, '&amp;').replace(/</g, '&lt;').replace(/>/g, '&gt;').replace(/"/g, '&quot;');

const makePage = (job) => turn(() => new Promise((done, fail) => {
  const worker = new Worker(path.join(__dirname, 'page.js'));
  worker.once('message', m => { worker.terminate(); if (m.error) fail(new Error(m.error)); else done(m.done); });
  worker.once('error', fail);
  worker.postMessage(job);
}));

// rows of res/NAME.tsv as objects
function table(name) {
  const [head, ...rows] = fs.readFileSync(path.join(home, 'res', name + '.tsv'), 'utf8').trimEnd().split('\n').map(line => line.split('\t'));
  return rows.map(row => Object.fromEntries(head.map((column, i) => [column, row[i] ?? ''])));
}

function open({ edition = 3, to = path.join(home, 'build', 'package', String(edition)) } = {}) {
  const language = LANGUAGES[edition];
  if (!language) throw new Error(`no edition ${edition}: 1 Chinese, 2 Vietnamese, 3 Indonesian`);
  const texts = new Map(['core', 'features'].flatMap(n => table('text/' + n)).map(row => [row.key, row[language]]));
  const files = new Set(), pictures = new Map(), faults = [], atlases = [];
  const pack = { edition, language, to, drawPicture, kit, texts, files, faults, atlases, table, goods: require(path.join(home, 'res', 'tables', 'goods.js')) };

  pack.text = key => { if (!texts.has(key)) throw new Error(`no text "${key}" in res/text`); return texts.get(key); };
  pack.say = (id, vi, zh) => ({ id, vi, zh })[language];
  pack.find = name => pictures.get(name);
  pack.fault = (source, what) => { faults.push(`${source}: ${what}`); };
  pack.write = (file, data) => {
    const full = path.join(to, file), now = Buffer.from(data);
    files.add(file);
    if (!fs.existsSync(full) || !fs.readFileSync(full).equals(now)) keep(full, now);
  };
  pack.writeAtlas = async ({ name, folder, base = `res/textures/0.5x/${folder}/${name}`, density = SKELETONS.includes(name) ? 2 : 1 / scaleOf(name), pictures: list, mipmap = false }) => {
    const drawn = await Promise.all(list.map(async ({ name: n, picture }) => {
      try { return { name: n, pixels: picture.pixels ?? 1, joint: picture.joint, png: Buffer.isBuffer(picture) ? picture : await drawPicture(picture) }; } catch (e) { throw new Error(`${n} of atlas ${name}: ${e.message}`); }
    }));
    drawn.sort((a, b) => a.name < b.name ? -1 : 1);
    const twin = drawn.find((p, i) => i && p.name === drawn[i - 1].name);
    if (twin) throw new Error(`atlas ${name} has two pictures named ${twin.name}`);
    const made = path.join(cache, 'atlases', hash(fs.readFileSync(path.join(__dirname, 'page.js')), String(mipmap), ...drawn.flatMap(p => [p.name, '\0', hash(p.png)])));
    if (!fs.existsSync(made + '.json')) {
      const { png, ...rest } = await makePage({ pictures: drawn, mipmap }).catch(e => { throw new Error(`atlas ${name}: ${e.message}`); });
      keep(made + '.png', png);
      keep(made + '.json', JSON.stringify(rest));
    }
    const points = density * scaleOf(name), finer = new Map(drawn.map(p => [p.name, p.pixels])), joints = new Map(drawn.filter(p => p.joint).map(p => [p.name, p.joint])), { places } = JSON.parse(fs.readFileSync(made + '.json', 'utf8'));
    pack.write(base + '.png', fs.readFileSync(made + '.png'));
    pack.write(base + '.xml', `<atlas${density === 1 ? '' : ` density="${density}"`}>\n` + places.map(p => `  <picture name="${escape(p.name)}" x="${p.x}" y="${p.y}" w="${p.w}" h="${p.h}"` +
      (p.w === p.fullW && p.h === p.fullH ? '' : ` left="${p.left}" top="${p.top}" fullW="${p.fullW}" fullH="${p.fullH}"`) + (finer.get(p.name) === 1 ? '' : ` density="${density * finer.get(p.name)}"`) +
      (joints.has(p.name) ? ` jointX="${joints.get(p.name)[0]}" jointY="${joints.get(p.name)[1]}"` : '') + '/>\n').join('') + '</atlas>\n');
    for (const p of places) pictures.set(p.name, { atlas: name, folder, width: p.fullW / points / finer.get(p.name), height: p.fullH / points / finer.get(p.name) });
    atlases.push({ name, folder, pictures: places.map(p => p.name), looks: new Map(drawn.map(p => [p.name, hash(p.png)])) });
  };
  return pack;
}
module.exports = { open, table, scaleOf, SKELETONS };
