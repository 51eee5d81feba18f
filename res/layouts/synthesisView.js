// The forge's synthesis and addition, their stones for sale, and the tip that tells the result.
const { g, title, arrow, plus } = require('../art/tools/kit-shop');
const four = (name, part) => Object.fromEntries([0, 1, 2, 3].map(i => [name + i, part]));

module.exports = ({ kit: { put, nine, button } }) => {
  const pay = (i, x, coin) => ({
    kind: 'btn',
    up: g('btnS_choose' + i, nine('button-blue', x, 552, 198, 76), put(coin, x + 22, 562, 48)),
    down: g('btnS_choose' + i, nine('button-yellow-down', x, 552, 198, 76), put(coin, x + 22, 566, 48)),
  });
  const page = action => ({
    from: 'mock-synthesis',
    root: 'synthesisLayout',
    origin: [0, 0],
    parts: {
      goodsbox0: { kind: 'pos', box: [262, 156, 132, 132] },
      goodsbox1: { kind: 'pos', box: [414, 156, 132, 132] },
      plusSign: 'image',
      text0: 'text 112',
      text1: 'text 112',
      percentName: 'word 96',
      percentText: 'text 116',
      btnS_quickBuy: 'btn',
      btnS_choose0: pay(0, 202, 'coin-gold'),
      btnS_choose1: pay(1, 408, 'coin-dew'),
      goldText: 'text 110',
      kestuText: 'text 110',
      btnS_synthesis: action,
      forgeBuyButtonGroup: 'skip',
      tipPos: 'pos',
    },
  });
  const sign = svg => ({ svg, width: 36, height: 36 });
  const heading = words => ({ from: title(words, 186, 0, 372, 30), id: 'title', box: [0, 0, 372, 88] });
  return {
    folder: 'FORGE',
    layouts: {
      synthesisLayout: page('btn'),
      additionLayout: page({ kind: 'btn', name: 'btnS_addition', as: button('green', 202, 652, 404, 88, 'Asah', 32) }),
      forgeBuyButtonGroup: {
        from: 'mock-synthesis',
        root: 'forgeBuyButtonGroup',
        origin: [0, 0],
        parts: four('btn', { sprite: { stoneImg: 'pos', text: 'text 112' } }),
      },
      hccgTipLayout: {
        from: 'mock-forge-done',
        root: 'hccgTipLayout',
        origin: [202, 114],
        parts: {
          bg: 'image',
          title: 'image',
          ...four('attr', {
            sprite: {
              attrText: 'text 156',
              base_bold: 'text 64',
              img: 'image',
              add_bold: 'text 68',
            },
          }),
        },
      },
    },
    pictures: {
      forgeHccgTitleImg: heading('Berpadu!'),
      forgejccgTitleImg: heading('Bertambah!'),
      forgePlusIcon: sign(plus(18, 18, 9, 6)),
      forgebg14: sign(arrow(18, 18, 0.75)),
    },
  };
};
