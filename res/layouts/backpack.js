// The bag, its worn slots, its tiles and what opens beside them.
const { tabs } = require('../art/tools/mock-backpack'),
  { g, spot } = require('../art/tools/kit-shop');
const from = 'mock-backpack';
const each = (count, part) => Object.fromEntries(Array.from({ length: count }, (_, i) => part(i)));

module.exports = ({ kit: { nine, text, dark } }) => ({
  folder: 'UI',
  layouts: {
    Backpack: {
      from,
      parts: {
        ...each(3, i => ['tab' + i, { kind: 'btn', up: tabs(-1), down: tabs(i) }]),
        ...each(7, i => ['key' + i, 'text 140']),
        ...each(7, i => ['value' + i, 'text 80']),
        character: 'skip',
        worn: 'skip',
        popup: 'skip',
        role_rect: 'pos',
        btnCheckEquip: 'btn',
        weapon: { kind: 'pos', box: [470, 504, 120, 92] },
        txt_level: 'text 120',
        btnShop: 'btn',
        list: { kind: 'pos', box: [626, 174, 514, 530] },
        txt_empty: { sprite: {} },
        btnS_close: 'btn',
        gameGold: 'text 102',
        kestuCoin: 'text 66',
        btnS_recharge: 'btn',
      },
    },
    bagPopup: {
      from,
      root: 'popup',
      origin: [940, 304], // so that it stays on the list's panel when its place is as far right as it may be
      parts: { btnCheck: 'btn', btnSell: 'btn', btnWear: 'btn', btnUse: 'btn', btnRenew: 'btn' },
    },
    bagTile: {
      from,
      root: 'item0',
      origin: [626, 181],
      parts: {
        focus: 'image',
        name: 'text 150x36',
        picture: { kind: 'pos', box: [675, 220, 70, 70] },
        number: 'text 62',
        badge: 'image',
        badgeText: 'text 84',
        level: 'text 152',
        validity: 'text 144',
      },
    },
    wornPanel: {
      from,
      root: 'worn',
      origin: [0, 0],
      parts: {
        ...each(10, i => ['slot' + i, { kind: 'pos', box: [i < 5 ? 224 : 506, 116 + (i % 5) * 72, 84, 64] }]),
        btnCloseEquip: 'btn',
        picker: { sprite: { pickerList: 'pos', pickerTiles: 'skip' } },
        slotPopup: { sprite: { btnCheckWorn: 'btn', btnTakeOff: 'btn' } },
      },
    },
    wornSlot: {
      from:
        g('caption', dark('Senjata', 42, 39, 18, { bold: false })) +
        g('number', text('+8', 78, 59, 18, { at: 'end', wide: 2.5 })),
      parts: { caption: 'text 72', number: 'text 50' },
    },
    pickerTile: {
      from:
        nine('slot', 0, 0, 160, 160) + g('focus', nine('slot-on', 0, 0, 160, 160)) + spot('picture', 24, 24, 112, 112),
      parts: { focus: 'image', picture: 'pos' },
    },
  },
});
