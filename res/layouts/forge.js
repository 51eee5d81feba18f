// The forge: its room and first page, the bench of all other pages, strengthening and transfer.
const { g } = require('../art/tools/kit-shop');
const side = id => ({
  [id + 'Label']: 'text 180',
  [id + 'Name']: 'text 180',
  [id + 'Level']: 'text 180',
  [id + 'Attribute']: 'text 180',
});

module.exports = ({ kit: { nine } }) => ({
  folder: 'FORGE',
  layouts: {
    forgeRoom: {
      from: 'mock-forge-select',
      parts: {
        backBtn: 'btn',
        ribbon: 'image',
        title: 'text 190',
        exitBtn: 'btn',
        qiangHuaBtn: 'btn',
        transformBtn: 'btn',
        synthesisBtn: 'btn',
        additionBtn: 'btn',
        accountInfo: 'skip',
      },
      places: { accountInMiddle: [410, 668, 546, 88], accountUnderList: [634, 668, 546, 88] },
    },
    accountInfo: {
      from: 'mock-forge',
      root: 'accountInfo',
      origin: [634, 668],
      parts: { gold: 'text 112', kestu: 'text 74', rechargeBtn: 'btn' },
    },
    forgeBench: {
      from: 'mock-forge',
      root: 'bench',
      origin: [0, 0],
      parts: { goodsList: { kind: 'pos', box: [647, 116, 520, 524] } },
    },
    forgeGoodsBox: {
      from: 'mock-forge',
      root: 'tile0',
      origin: [647, 116],
      parts: {
        bg: { kind: 'image', picture: 'forgebg11' },
        focus: 'image',
        picture: { kind: 'pos', box: [657, 125, 80, 80] },
        worn: { kind: 'image', picture: 'bb-17' },
        number: 'text 84x26',
      },
    },
    strengthPage: {
      from: 'mock-forge',
      root: 'strengthPage',
      origin: [0, 0],
      parts: {
        helpBtn: 'btn',
        itemName: 'text 400',
        box1: 'pos',
        gauge: { kind: 'image', as: g('full', nine('bar-yellow', 208, 366, 392, 24)) },
        exp: 'text 300',
        level: 'text 230',
        nextLevel: 'text 90',
        attribute: 'text 230',
        nextAttribute: 'text 90',
        stoneBox: 'pos',
        stoneName: 'text 220',
        stoneTotal: 'text 220',
        addStoneBtn: 'btn',
        yjqhok: 'pos',
        forgeBtn: 'btn',
      },
    },
    transferPage: {
      from: 'mock-forge-transfer',
      root: 'transferPage',
      origin: [0, 0],
      parts: {
        helpBtn: 'btn',
        box1: 'pos',
        box2: 'pos',
        ...side('source'),
        ...side('target'),
        odds: 'text 400',
        zyok1: 'pos',
        price: 'text 200',
        zyok: 'pos',
        stoneBox: 'pos',
        stones: 'text 270x56',
        transferBtn: 'btn',
      },
    },
  },
});
