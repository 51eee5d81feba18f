// The package of one edition while it is made. The packer opens it and gives it, as `pack`, to all that adds to it:
//
//   pack.drawPicture(picture)    Promise of a PNG. A picture is an expression or an object:
//       'close'                                a part of res/art at its own size
//       'button-green:260x72'                  a part stretched to a size by its nine-slice
//       'lib:bomb+snowflake:94'                a library picture with its outline, a small sign, its size
//       'mock-lobby#board@200,100,640,480'     a group of a mock-up, cut in the box x,y,w,h
//       { expression }, { part, width, height }     the same, spelled out
//       { svg, width, height, view }           SVG elements of your own; they may <use> any part of res/art and
//                                              lib-NAME. `view` is the viewBox, else [0, 0, width, height]
//     An object may also have
//       scale     pixels for a unit (1)
//       pixels    the same, but in an atlas the picture keeps its size in points: one that is shown enlarged is sharp
//       joint     [x, y], for what a skeleton wears
//       texts     true keeps the texts of a mock-up, a function turns each into another, else there are none
//   pack.writeAtlas({ name, folder, density, pictures: [{ name, picture }], mipmap, base })
//     Promise. Writes res/textures/0.5x/FOLDER/NAME.png and .xml, or the path `base` with these endings. `picture` is
//     anything that drawPicture takes, or a PNG. Without a density a pixel is a point (see res/FORMATS.md). Frames of a
//     sequence are pictures whose names sort.
//   pack.write(file, data)       any other file, by its path in the package: pack.write('res/asset/btRoom.info', json)
//   pack.writePicture(file, picture)    Promise. Draws a picture that is a file of its own; with `solid: true` every pixel
//     is opaque or clear
//   pack.text(key)               a text of the edition; an unknown key is an error
//   pack.say(id, vi, zh)         a word that is drawn into a picture, in the language of the edition
//   pack.edition, .language      1, 2 or 3; 'zh', 'vi' or 'id'; .languages are those of all editions
//   pack.fault(source, what)     notes a fault of a source; the packer goes on, lists all of them at the end and fails
//   pack.kit                     the drawing helpers of res/art/tools/kit.js
//   pack.goods                   picture(art, x, y, size) and worn(category, art) of res/tables/goods.js
//
// To add an atlas, add a file res/atlases/NAME.js that exports { folder, density, pictures } or a function of pack
// which gives it; pictures is { name: picture, … }.
const fs = require('fs');
const path = require('path');
const { drawPicture, keep, kit, home } = require('./draw');
const { makeAtlas, written } = require('./atlas');

// at which the client shows these atlases (game/shell/assets.cpp); all others at half their size
const SCALES = { UI_1: 0.4, UI_2: 0.4, ui_3: 0.4, ui4: 0.4, wedding: 0.35 };

const LANGUAGES = ['zh', 'vi', 'id']; // of the editions, from 1 on

// rows of res/NAME.tsv as objects
function table(name) {
  const text = fs.readFileSync(path.join(home, 'res', name + '.tsv'), 'utf8');
  const [head, ...rows] = text
    .trimEnd()
    .split('\n')
    .map(line => line.split('\t'));
  const other = LANGUAGES.find(language => language !== 'id' && !head.includes(language)); // 'id' may be called name
  if (head.includes('vi') && other) throw new Error(`res/${name}.tsv has no column ${other}`);
  return rows.map(row => Object.fromEntries(head.map((column, i) => [column, row[i] ?? ''])));
}

class Package {
  constructor(edition, to) {
    this.edition = +edition;
    this.languages = LANGUAGES;
    this.language = LANGUAGES[edition - 1];
    if (!this.language) throw new Error(`there is no edition ${edition}: 1 Chinese, 2 Vietnamese, 3 Indonesian`);
    this.to = path.resolve(to);
    const rows = [...table('text/core'), ...table('text/features')];
    this.texts = new Map(rows.map(row => [row.key, row[this.language]]));
    this.files = new Set(); // that were written
    this.atlases = []; // { name, folder, pictures: [name], looks: name → hash of the drawing }
    this.faults = [];
    Object.assign(this, { drawPicture, kit, table, goods: require(path.join(home, 'res', 'tables', 'goods.js')) });
  }

  // sources take these out of the package
  text = key => {
    if (!this.texts.has(key)) throw new Error(`no text "${key}" in res/text`);
    return this.texts.get(key);
  };
  say = (id, vi, zh) => {
    const word = { id, vi, zh }[this.language];
    if (word === undefined) throw new Error(`"${id}" isn't said in ${this.language}`);
    return word;
  };
  fault = (source, what) => void this.faults.push(`${source}: ${what}`);

  write(file, data) {
    const full = path.join(this.to, file);
    const now = Buffer.from(data);
    this.files.add(file);
    const isThere = fs.existsSync(full);
    if (!isThere || !fs.readFileSync(full).equals(now)) keep(full, now);
    // A run that is stopped leaves the file: the next must know of it.
    if (!isThere) fs.appendFileSync(path.join(this.to, 'index.txt'), file + '\n');
  }

  async writePicture(file, picture) {
    const drawn = await drawPicture(picture).catch(e => {
      throw new Error(`picture ${path.basename(file, '.png')}: ${e.message}`);
    });
    const { png } = await written(picture.solid ? 'solid' : 'single', [drawn]);
    this.write(file, png);
  }

  async writeAtlas({
    name,
    folder,
    base = `res/textures/0.5x/${folder}/${name}`,
    density = 1 / (SCALES[name] ?? 0.5),
    pictures: list,
    mipmap = false,
  }) {
    const { png, xml, looks } = await makeAtlas(list, { density, mipmap }).catch(e => {
      throw new Error(`atlas ${name}: ${e.message}`);
    });
    this.write(base + '.png', png);
    this.write(base + '.xml', xml);
    this.atlases.push({ name, folder, pictures: [...looks.keys()], looks });
  }
}

const open = ({ edition = 3, to = path.join(home, 'build', 'package', String(+edition)) } = {}) =>
  new Package(edition, to);
module.exports = { open };
