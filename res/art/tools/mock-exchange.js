const { put, nine, lib, goods, dark, button, save } = require('./kit'),
  { town } = require('./mock-hall');
const { g, later, spot, dim, frame, title, close, stock } = require('./kit-shop');

// an offer; the first one carries the names of the layout
const offer = (chosen, [key, count], i) => {
  const x = 218 + (i % 2) * 305,
    y = 121 + (i >> 1) * 117,
    n = (id, body) => (i ? body : g(id, body)),
    small = (s, dy) => dark(s, x + 112, y + dy, 18, { at: 'start', bold: false });
  return g(
    'offer' + i,
    n('propItem', nine(i === chosen ? 'row-on' : 'row', x, y, 300, 112)),
    n('propPos', nine('slot-' + stock[key].q, x + 10, y + 10, 92, 92) + goods(stock[key], x + 18, y + 18, 76)),
    n('propName', dark(stock[key].name, x + 112, y + 38, 20, { at: 'start' })),
    n('propCount', small('Jumlah: ' + count, 66)),
    n('propValidDate', small('Permanen', 92)),
  );
};
const offers = chosen =>
  'batu 20,tiket 3,madu 2,sayap 1,sarung 1,sepatu 1,caping 1,rompi 1,rubi 10,batik 1'
    .split(',')
    .map((s, i) => offer(chosen, s.split(' '), i))
    .join('');

const needs = [
  ['sayap', 1],
  ['rubi', 20],
];
const need = i => {
  const y = 370 + i * 50,
    [key, count] = needs[i] || [];
  return (
    g('itemPos' + i, spot('', 866, y, 48, 48), key ? goods(stock[key], 866, y, 48) : '') +
    g('itemTxt' + i, dark(key ? `${stock[key].name} X${count}` : '', 922, y + 31, 19, { at: 'start' }))
  );
};

// the stall's counter, on which the chosen offer is shown
const counter =
  `<svg x="850" y="108" width="306" height="204" viewBox="0 0 314 204" preserveAspectRatio="none">` +
  `<rect width="314" height="204" rx="14" fill="#BFEAF2"/>` +
  `<path d="M0 150Q157 128 314 150V190A14 14 0 0 1 300 204H14A14 14 0 0 1 0 190Z" fill="#8BD06C"/></svg>` +
  put('cloud-b', 864, 132, 66) +
  put('cloud-b', 1090, 160, 58) +
  put('podium', 918, 246, 170) +
  put('worker-fruit', 860, 248, 54) +
  put('worker-petal', 1092, 248, 54);

save(
  'mock-exchange',
  `<g id="behind">${town}</g>${dim}\n` +
    `<g id="dialog">${frame()}${nine('panel', 208, 108, 632, 606)}\n` +
    `${g('props_pos', offers(3))}\n${counter}\n` +
    `${g('chosenPos', spot('', 939, 132, 128, 128), goods(stock.sayap, 939, 132, 128))}` +
    `${nine('panel', 850, 322, 306, 310)}${g('descTxt', dark('Barang yang dibutuhkan:', 1003, 357, 20))}` +
    `${[0, 1, 2, 3, 4].map(need).join('')}\n` +
    `${later(
      g(
        'nothingChosen',
        lib('wrapped-gift', 948, 158, 110),
        lib('backhand-index-pointing-left', 958, 420, 90),
        dark('Pilih hadiah di kiri', 1003, 556, 20, { bold: false }),
      ),
    )}\n` +
    `${button('green', 850, 640, 306, 74, 'Tukar', 29, 'exchangeBtn')}` +
    `${title('Tukar Hadiah', 682, 14, 440, 33)}${close('btnS_close')}</g>`,
  'Exchange center',
);

module.exports = { offers };
