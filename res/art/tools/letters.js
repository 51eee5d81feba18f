// How wide texts are in the game's fonts (res/fonts).
const fs = require('fs'),
  path = require('path');

// letter → advance, in units of the em
function read(file) {
  const data = fs.readFileSync(file),
    tables = {};
  for (let i = 0; i < data.readUInt16BE(4); i++)
    tables[data.toString('latin1', 12 + 16 * i, 16 + 16 * i)] = data.readUInt32BE(20 + 16 * i);
  const em = data.readUInt16BE(tables.head + 18),
    last = data.readUInt16BE(tables.hhea + 34) - 1,
    glyphs = new Map();
  for (let i = 0; i < data.readUInt16BE(tables.cmap + 2); i++) {
    const at = tables.cmap + data.readUInt32BE(tables.cmap + 8 + 8 * i);
    if (data.readUInt16BE(at) !== 4) continue; // letters beyond the first 65536 aren't in our texts
    const count = data.readUInt16BE(at + 6) / 2,
      row = (n, k) => at + 14 + 2 * k + n * 2 * count + (n > 0 ? 2 : 0);
    for (let k = 0; k < count; k++) {
      const [end, start, delta, shift] = [0, 1, 2, 3].map(n => data.readUInt16BE(row(n, k)));
      for (let c = start; c <= end && c < 0xffff; c++) {
        const found = shift ? data.readUInt16BE(row(3, k) + shift + 2 * (c - start)) : c;
        if (found) glyphs.set(c, (found + delta) & 0xffff);
      }
    }
  }
  const advance = glyph => data.readUInt16BE(tables.hmtx + 4 * Math.min(glyph, last)) / em;
  return letter => (glyphs.has(letter) ? advance(glyphs.get(letter)) : undefined);
}

const files = fs.readFileSync(path.join(__dirname, '../../fonts/fonts.tsv'), 'utf8').match(/^\/\S+/gm),
  font = name => read(files.find(file => path.basename(file) === name)),
  faces = { plain: font('DejaVuSans.ttf'), bold: font('DejaVuSans-Bold.ttf') },
  chinese = font('DroidSansFallbackFull.ttf');
const line = (s, face) =>
  [...s.normalize('NFC')].reduce((sum, c) => sum + (face(c.codePointAt(0)) ?? chinese(c.codePointAt(0)) ?? 1), 0);
// of the widest line
const width = (s, size, bold = true) =>
  size *
  Math.max(
    ...String(s)
      .split('\n')
      .map(l => line(l, bold ? faces.bold : faces.plain)),
  );

// Of a word of the mock-ups in the edition that needs most room for it.
const said = new Map(
  fs
    .readFileSync(path.join(__dirname, '../../layouts/words.tsv'), 'utf8')
    .split('\n')
    .map(row => [row.split('\t')[0], row.split('\t')]),
);
const widest = (s, size, bold = true) => Math.max(...(said.get(s) ?? [s]).map(word => width(word, size, bold)));

module.exports = { width, widest };
