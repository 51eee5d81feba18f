// The steps that need no atlas: fonts, sounds, maps, texts, tables and the small files around them.
const fs = require('fs');
const path = require('path');
const { run, madeOnce, tree, home, art, kit } = require('./draw');
const { attributes, parse, write } = require('../layouts/svg');
const { joined } = require('../layouts/pressed');
const { measure } = require('../../res/sound/measure');
const res = path.join(home, 'res');
const read = file => fs.readFileSync(file);

function fonts(pack) {
  for (const { file, package: name, licence } of pack.table('fonts/fonts')) {
    const source = path.resolve(home, file);
    if (!fs.existsSync(source)) throw new Error(`no font ${file}: install the package ${name}`);
    pack.write('fonts/' + path.basename(file), read(source));
    const terms = path.resolve(home, licence || `/usr/share/doc/${name}/copyright`);
    pack.write(`fonts/${path.basename(name)}-licence.txt`, read(terms));
  }
}

async function native(pack) {
  const folder = path.join(res, 'native');
  await Promise.all(
    Object.entries(require(path.join(folder, 'pictures.js'))(pack)).map(([name, picture]) =>
      pack.writePicture(`native/${name}.png`, picture),
    ),
  );
  pack.write('native/trail.json', read(path.join(folder, 'trail.json')));
}

// the pictures of res/pictures, which are files of their own
async function pictures(pack) {
  const sources = tree(path.join(res, 'pictures')).map(file => require(file));
  await Promise.all(
    sources.flatMap(source =>
      Object.entries(source.pictures).map(([name, picture]) =>
        pack.writePicture(`res/textures/0.5x/${source.folder}/${name}.png`, picture),
      ),
    ),
  );
}

// What the stand-ins' web server shows: faces of players, and pages whose words and links it fills in.
async function pages(pack) {
  await Promise.all(
    require(path.join(art, 'tools', 'faces')).map(async (picture, i) =>
      pack.write(`web/face${i}.png`, await pack.drawPicture(picture)),
    ),
  );
  for (const [name, draw] of Object.entries(require(path.join(art, 'tools', 'mock-webpages')))) {
    const drawing = write(joined(parse(draw(key => `{${key}}`))));
    pack.write(`web/${name}.svg`, kit.document(drawing, 920, 690));
  }
}

async function sounds(pack) {
  const folder = path.join(res, 'sound', 'audio');
  for (const n of fs.readdirSync(folder)) pack.write('res/audio/' + n, read(path.join(folder, n)));
  for (const fault of (await measure(folder)).faults) pack.fault('res/sound', fault);
}

async function maps(pack) {
  const { ids, pictures } = require('../../res/maps/tools/draw');
  await Promise.all(
    Object.entries(Object.assign({}, ...ids().map(pictures))).map(([name, picture]) =>
      pack.writePicture(`res/${name.startsWith('map_') ? 'MAP_SMALL' : 'textures/0.5x/COPYGAME'}/${name}.png`, picture),
    ),
  );
}

function texts(pack) {
  const rows = [...pack.texts].map(([key, text]) => `  <config${attributes({ id: key, value: text })}/>\n`);
  pack.write('res/lan.xml', `<?xml version="1.0" encoding="utf-8"?>\n<LangContent>\n${rows.join('')}</LangContent>\n`);
  const banned = pack.table('text/banned').filter(row => [pack.language, 'all'].includes(row.language));
  pack.write('native/banned.txt', banned.map(row => row.expression + '\r\n').join(''));
}

async function tables(pack) {
  const folder = path.join(res, 'tables');
  const sources = fs
    .readdirSync(folder)
    .filter(n => /\.(py|cpp|tsv)$/.test(n))
    .map(n => path.join(folder, n));
  const weapons = path.join(home, 'src/game/battle/core/weapons.cpp'); // whose angles the goods' texts tell
  const made = await madeOnce('tables-' + pack.language, [...sources, weapons], to =>
    run('python3', ['-B', path.join(folder, 'make.py'), to, pack.language]),
  );
  for (const n of fs.readdirSync(made)) pack.write('res/' + n, read(path.join(made, n)));
}

// the version log that the client starts from; the resource server's copy goes on from here
function rest(pack) {
  pack.write(
    'res/ChangerLog.xml',
    '<?xml version="1.0" encoding="utf-8"?>\n<content>\n  <version>161</version>\n  <changerList version="2">\n   ' +
      ' <file>xml.data</file>\n  </changerList>\n</content>\n',
  );
  const info = require('@iconify-json/fluent-emoji-flat/info.json');
  pack.write(
    'licences/pictures.txt',
    `Many pictures of this game use drawings of "${info.name}" ` +
      `(${info.author.url}).\n\n${MIT.replace('HOLDER', info.author.name)}`,
  );
}
const MIT = `MIT License

Copyright (c) HOLDER

Permission is hereby granted, free of charge, to any person obtaining a copy of this software and
associated documentation files (the "Software"), to deal in the Software without restriction,
including without limitation the rights to use, copy, modify, merge, publish, distribute,
sublicense, and/or sell copies of the Software, and to permit persons to whom the Software is
furnished to do so, subject to the following conditions:

The above copyright notice and this permission notice shall be included in all copies or substantial
portions of the Software.

THE SOFTWARE IS PROVIDED "AS IS", WITHOUT WARRANTY OF ANY KIND, EXPRESS OR IMPLIED, INCLUDING BUT
NOT LIMITED TO THE WARRANTIES OF MERCHANTABILITY, FITNESS FOR A PARTICULAR PURPOSE AND
NONINFRINGEMENT. IN NO EVENT SHALL THE AUTHORS OR COPYRIGHT HOLDERS BE LIABLE FOR ANY CLAIM, DAMAGES
OR OTHER LIABILITY, WHETHER IN AN ACTION OF CONTRACT, TORT OR OTHERWISE, ARISING FROM, OUT OF OR IN
CONNECTION WITH THE SOFTWARE OR THE USE OR OTHER DEALINGS IN THE SOFTWARE.
`;
module.exports = { fonts, native, pictures, pages, sounds, maps, texts, tables, rest };
