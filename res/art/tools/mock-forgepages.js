// The forge's first page, its transfer, and what it shows after a synthesis.
const { put, nine, goods, text, dark, button, save } = require('./kit'),
  { room, account, forge, help, check, gear } = require('./mock-forge');
const { g, spot, title, arrow, plus, SPARKS, hearth, stone, stock } = require('./kit-shop');

// ---- four cards, each with a look into its corner of the forge; x is the card's middle
const sign = x => plus(x, 240, 9, 8);
const CARDS = [
  {
    id: 'qiangHuaBtn',
    look: ['yellow', 'Perkuat', 'anvil'],
    words: ['Naikkan daya rusak', 'dan zirah'],
    art: x => goods(stock.meriam, x - 84, 186, 128) + goods(stock.batu, x + 14, 170, 76),
  },
  {
    id: 'transformBtn',
    look: ['blue', 'Pindah', 'anvil'],
    words: ['Bawa level Perkuat', 'ke barang lain'],
    art: x => goods(stock.palu, x - 98, 202, 76) + goods(stock.busur, x + 22, 202, 76) + arrow(x, 240, 0.9),
  },
  {
    id: 'synthesisBtn',
    look: ['purple', 'Padukan', 'brazier'],
    words: ['Permata memberi', 'bonus atribut'],
    art: x => goods(stock.batok, x - 98, 202, 76) + stone('red', 3, x + 27, 206, 68) + sign(x),
  },
  {
    id: 'additionBtn',
    look: ['green', 'Asah', 'brazier'],
    words: ['Naikkan atribut asli', 'sampai batasnya'],
    art: x => goods(stock.rompi, x - 98, 202, 76) + put('gem-green', x + 27, 206, 68) + sign(x),
  },
];
const around = SPARKS.filter(([, y]) => y < 0.25 || y > 0.5); // the middle belongs to the goods
const card = ({ id, look: [colour, name, tool], words, art }, i) => {
  const x = 188 + i * 250,
    middle = x + 120;
  return g(
    id,
    nine('sheet', x, 128, 240, 496),
    hearth(x + 14, 142, 212, 272, tool, around),
    art(middle),
    ...words.map((s, k) => dark(s, middle, 458 + k * 28, 19, { bold: false })),
    button(colour, x + 14, 520, 212, 84, name, 28),
  );
};
save('mock-forge-select', room('Bengkel') + CARDS.map(card).join('') + account(410), 'Forge');

// ---- transfer; its sparks fly beside the two boxes
const beside = [
  [0.05, 0.2, 9],
  [0.05, 0.52, 7],
  [0.09, 0.83, 6],
  [0.5, 0.14, 8],
  [0.95, 0.2, 9],
  [0.95, 0.52, 7],
  [0.93, 0.78, 8],
];
const side = (id, slot, x, label, key, level, damage) =>
  g(id + 'Label', text(label, x + 99, 146, 20, { wide: 2.5 })) +
  g(
    slot,
    spot('', x + 44, 158, 110, 110),
    nine('slot-' + stock[key].q, x + 44, 158, 110, 110),
    goods(stock[key], x + 53, 166, 92),
  ) +
  g(id + 'Name', text(stock[key].name, x + 99, 300, 20, { wide: 2.5 })) +
  nine('row', x, 350, 198, 92) +
  g(id + 'Level', dark('Level: ' + level, x + 99, 387, 19)) +
  g(id + 'Attribute', dark('Daya rusak: ' + damage, x + 99, 421, 19));
save(
  'mock-forge-transfer',
  forge('Pindah', gear) +
    g(
      'transferPage',
      help,
      hearth(202, 114, 404, 226, 'anvil', beside),
      arrow(404, 212, 1.5),
      side('source', 'box1', 202, 'Sumber', 'meriam', 8, 257),
      side('target', 'box2', 408, 'Penerima', 'busur', 3, 223),
      g('odds', text('Peluang: 100%', 404, 490, 26, { fill: '#0E7B00', glow: '' })),
      check('zyok1', 524, true),
      put('coin-dew', 272, 532, 48),
      g('price', dark('4000', 332, 565, 24, { at: 'start' })),
      check('zyok', 592, false),
      g('stoneBox', spot('', 270, 598, 52, 52), goods(stock.batu, 270, 598, 52)),
      g(
        'stones',
        dark('Perlu 10 Batu Pindah,', 332, 619, 19, { at: 'start', bold: false }),
        dark('kamu punya 24', 332, 643, 19, { at: 'start', bold: false }),
      ),
      button('blue', 202, 664, 404, 76, 'Pindah', 30, 'transferBtn'),
    ),
  'Forge: transfer',
);

// ---- the result
const result = ([label, base, bonus, risen], i) => {
  const y = 232 + i * 70;
  return g(
    'attr' + i,
    nine('input', 220, y, 368, 60),
    g('attrText', text(label, 238, y + 38, 21, { at: 'start', wide: 2.5 })),
    g('base_bold', text(base, 458, y + 39, 24, { at: 'end', wide: 2.5 })),
    g('img', `<rect x="466" y="${y + 12}" width="36" height="36" opacity="0"/>`, plus(484, y + 30, 9, 6)),
    g('add_bold', text(bonus, 510, y + 39, 24, { at: 'start', wide: 2.5, fill: risen ? '#FF3B30' : '#fff' })),
  );
};
const RESULTS = [
  ['Serangan:', 28, 30, true],
  ['Kelincahan:', 12, 20],
  ['Pertahanan:', 14, 10],
  ['Hoki:', 9, 0],
];
save(
  'mock-forge-done',
  g('behind', forge('Padukan', gear)) +
    g(
      'hccgTipLayout',
      // lighter inside, or the ribbon's outline is lost on it
      g(
        'bg',
        nine('tip', 202, 114, 404, 420),
        `<rect x="213" y="125" width="382" height="398" rx="10" fill="#8C4B33"/>`,
      ),
      title('Berpadu!', 404, 132, 372, 30),
      ...RESULTS.map(result),
    ),
  'Forge: result',
);
