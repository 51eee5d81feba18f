// The wedding hall with its five panels, and the places of the ceremony.
const { preview, NEWLYWEDS } = require('../art/tools/mock-ceremony');
const SCENE_X = 170.5;
const view = parts => ({ sprite: parts, origin: [0, 0] });
const tab = (down, up = 'mock-wedding') => ({ kind: 'btn', up, down });
const exchange = view({
  smallRing: 'pos',
  addFlag: 'word',
  rose: 'pos',
  roseNum: 'text 110',
  goodsBox: 'pos',
  rewardBtn: 'btn',
});

module.exports = {
  folder: 'OTHER',
  layouts: {
    weddingLayout: {
      from: 'mock-wedding-propose',
      also: [
        'mock-wedding#weddingSprite',
        'mock-wedding-divorce#divorceBtnsGroup',
        'mock-wedding-divorce#divorceInfo',
        'mock-wedding-rings#exchangeSprite',
      ],
      parts: {
        bgSprite: view({
          frame: { kind: 'image', first: true },
          page: { kind: 'image', first: true },
          popBtn: tab('mock-wedding-propose'),
          weddingBtn: tab('mock-wedding', 'mock-wedding-propose'),
          divorceBtn: tab('mock-wedding-divorce'),
          exchangeBtn: tab('mock-wedding-rings'),
          helpBtn: 'btn',
          closeBtn: 'btn',
        }),
        popInfo: view({ popInfoTxt: { kind: 'pos', box: [234, 212, 520, 344] }, popBtn: 'btn' }),
        weddingSprite: view({
          changeWeddingBG: 'pos',
          leftBtn: 'btn',
          rightBtn: 'btn',
          title: 'text 634',
          desc: 'text 634x60',
          okBtn: 'btn',
        }),
        divorceBtnsGroup: view({ divorceBtn: 'btn', forceDivorceBtn: 'btn' }),
        divorceInfo: view({ popBtn: 'btn' }),
        exchangeSprite: view({ exchange0: exchange, exchange1: exchange, exchange2: exchange }),
      },
    },
  },
  pictures: Object.fromEntries(
    [1, 2, 3].map(type => ['mov_weddingChange' + type, { svg: preview(type), width: 696, height: 360 }]),
  ),
  screens: {
    wedding: { items: { bg: [-SCENE_X, 0, 1365, 768], ant: [NEWLYWEDS[0] - SCENE_X, ...NEWLYWEDS.slice(1)] } },
  },
};
