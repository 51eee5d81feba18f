// Pieces that the dialogs of a union share.
const { put, nine, lib, text, dark, emptiness } = require('./kit'),
  { group, later, frame, title, close } = require('./kit-social');

const label = (words, x, y, size = 19, at = 'start') => dark(words, x, y, size, { at, bold: false });
const heads = (y, columns) => columns.map(([words, x, at = 'middle']) => label(words, x, y, 18, at)).join('');
const nothing = (words, x, y) => later(emptiness('txt_nothing', words, x, y));
const heading = (words, y) =>
  title(words, { y: y - 52, size: 32, w: Math.max(400, 2 * Math.round(words.length * 11 + 90)) });
// a dialog in the middle of the stage; the pop-ups of the office get their close button from code
const popup = (id, words, [x, y, w, h], body) => group(id, frame(x, y, w, h) + body + heading(words, y));
const dialog = (id, words, [x, y, w, h], body) =>
  group(id, frame(x, y, w, h) + body + heading(words, y) + close(x + w - 75, y - 36));
const field = (id, x, y, w, value, size = 24) =>
  nine('input', x, y, w, 64) + group(id, text(value, x + 20, y + 32 + size * 0.36, size, { glow: '', at: 'start' }));
const price = (id, x, y, w, coin, value) =>
  nine('pill', x, y, w, 44) + put(coin, x + 4, y - 1, 46) + group(id, text(value, x + w / 2 + 18, y + 30, 24));
const tick = (x, y, on) => put(on ? 'check-on' : 'check-off', x + 6, y + 6, 52);
// a tab whose panel begins 64 below y
const tab = (id, x, y, w, words, on) =>
  group(
    id,
    on
      ? nine('tab-on', x, y, w, 68) + dark(words, x + w / 2, y + 40, 19)
      : nine('tab', x, y + 8, w, 58) + text(words, x + w / 2, y + 44, 18, { wide: 2.5 }),
  );
const tierTab = (i, on) =>
  tab('btnS_UnionStoreItemBtn' + 'abcde'[i], 206 + i * 127, 108, 122, 'Tingkat ' + (i + 1), on);
const pageTab = (i, on) => tab('item' + i, 204 + i * 155, 116, 150, ['Sewa', 'Milikku'][i], on);
// a window with sky and lawn, in which something stands
const garden = (x, y, w, h) =>
  nine('slot', x, y, w, h) +
  `<rect x="${x + 8}" y="${y + 12}" width="${w - 16}" height="${h - 20}" rx="11" fill="#BFEAF2"/>` +
  `<path d="M${x + 8} ${y + h - 76}q${w / 2 - 8} -40 ${w - 16} 0v57a11 11 0 0 1 -11 11H${x + 19}a11 11 0 0 1 -11 -11Z" ` +
  `fill="#A6DD86"/>${put('cloud-b', x + 18, y + 40, 58)}${put('cloud-b', x + w - 72, y + 24, 50)}`;
const sign = (name, x, y, size = 40) => lib(name, x, y, size, { line: 2.5 });

module.exports = {
  label,
  heads,
  nothing,
  heading,
  popup,
  dialog,
  field,
  price,
  tick,
  tab,
  tierTab,
  pageTab,
  garden,
  sign,
};
