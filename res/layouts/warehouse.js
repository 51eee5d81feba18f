// The warehouse of a union: entry, the own store, the rent hall, and putting an item up for rent.
const { group } = require('../art/tools/kit-social');
const { pageTab } = require('../art/tools/kit-union');

const list = (...box) => ({ kind: 'pos', box });
const page = i => ({ kind: 'btn', up: pageTab(i, false), down: pageTab(i, true), last: true });
const kinds = Object.fromEntries([1, 2, 3, 4, 5, 6, 7, 8].map(n => ['btn' + n, 'choice']));

module.exports = ({ kit: { put, nine, text } }) => {
  const renting = group('renting', nine('pill', 10, 50, 132, 44) + text('Disewakan', 76, 79, 20, { fill: '#FFE08A' }));
  return {
    folder: 'Union',
    layouts: {
      WarehouseClassify: {
        from: 'mock-warehouse',
        root: 'WarehouseClassify',
        parts: {
          btnS_myware: 'btn',
          btnS_rent: 'btn',
          LevelTF: 'text 40',
          btnS_unionLevelBtn: 'btn',
          btnS_close: 'btn',
        },
      },
      MyWarehouseLayout: {
        from: 'mock-mywarehouse',
        root: 'MyWarehouseLayout',
        parts: {
          bagPos: list(205, 174, 456, 542),
          storePos: list(691, 174, 456, 542),
          btnS_back: 'btn',
          btnS_helpbtn1: 'btn',
          btnS_intoMyware: 'btn',
          btnS_toBag: 'btn',
        },
      },
      GridLayout: {
        from: group('lock', put('lock', 48, 38, 56)) + renting,
        area: [0, 0, 152, 146],
        parts: { lock: 'image', renting: 'image' },
      },
      RentGoodsLayout: {
        from: 'mock-renthall',
        root: 'RentGoodsLayout',
        parts: {
          item0: page(0),
          item1: page(1),
          textBg1: 'image',
          txt_search: 'text 226x50',
          btnS_search: 'btn',
          txt_contribution: 'text 150',
          area: list(208, 190, 156, 526),
          list: list(366, 192, 786, 524),
          list_btn0: { sprite: { btn1: 'still', btn2: 'btn' } },
          renting: 'skip',
          txt_none: { sprite: {} },
          txt_nothing: { sprite: {} },
          btn_rent: 'btn',
          btn_cancell_rent: 'btn',
          btnS_back: 'btn',
          btnS_helpbtn: 'btn',
        },
      },
      list_btns_layout1: { from: 'mock-renthall', root: 'kinds', origin: [208, 190], parts: kinds },
      RentGoodsListLayout: {
        from: 'mock-renthall',
        root: 'RentGoodsListLayout',
        origin: [366, 194],
        also: ['mock-renthall#renting'],
        parts: {
          txt_name: 'text 141',
          txt_level: 'text 130',
          txt_price: 'text 130',
          txt_time: 'text 130',
          renting: 'image',
          card: 'skip',
          goods: 'skip',
        },
      },
      IwantRentLayout: {
        from: 'mock-rentout',
        root: 'IwantRentLayout',
        parts: {
          rect: list(205, 174, 456, 542),
          goods_frame_bg: 'pos',
          btn_hour3: 'choice',
          btn_hour7: 'choice',
          txt_rentprice: 'text 356x56',
          txt_storageFee: 'text 90',
          btnS_ok: 'btn',
          btnS_helpbtn: 'btn',
          btnS_close: 'btn',
        },
      },
    },
    pictures: { btnS_rentGoods_bg1: 'row:153x256', btnS_rentGoods_bg2: 'row-on:153x256' },
  };
};
