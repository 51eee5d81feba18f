// The store of a union: five tiers of goods beside an ant that tries them on.
const { tierTab } = require('../art/tools/kit-union');
const from = 'mock-unionstore';

const tabs = [...'abcde'].map((letter, i) => [
  'btnS_UnionStoreItemBtn' + letter,
  { kind: 'btn', up: tierTab(i, false), down: tierTab(i, true), last: true },
]);
const abilities = [0, 1, 2, 3, 4, 5].flatMap(i => [
  ['textInfo' + i, 'text 136'],
  ['txt' + i, 'text 66'],
]);

module.exports = {
  folder: 'Union',
  layouts: {
    UnionStoreLayout: {
      from,
      root: 'UnionStoreLayout',
      parts: {
        ...Object.fromEntries([...tabs, ...abilities]),
        list: { kind: 'pos', box: [206, 184, 700, 462] },
        character: { kind: 'pos', box: [944, 168, 180, 220] },
        LevelTF: 'text 40',
        unionCoinTF: 'text 146',
        coinTF: 'text 146',
        kestuCoin: 'text 146',
        btnS_unionLevelBtn: 'btn',
        btnS_close: 'btn',
      },
    },
    UnionStoreItemLayout: {
      from,
      root: 'UnionStoreItemLayout',
      parts: {
        btnS_storeItemBg: 'still',
        titleTF: 'text 360',
        buyTypeIcon: 'image',
        priceTF: 'text 116',
        btnS_UnionStoreBuyBtn: 'btn',
        goods: 'skip',
      },
    },
  },
};
