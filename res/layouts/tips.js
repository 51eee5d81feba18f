// What a thing is: the tip of equipment and that of everything else. Both grounds are drawn by code.
const from = 'mock-itemtip',
  origin = [289, 135],
  keys = [0, 1, 2, 3].flatMap(i => [
    ['key' + i, `key${i} 140`],
    ['value' + i, `value${i} 64`],
    ['synValue' + i, `synValue${i} 58`],
  ]);

module.exports = ({ kit: { button, put } }) => {
  const drawn = (label, colour) => ({ from: button(colour, 0, 0, 147, 64, label, 24, 'button'), id: 'button' });
  return {
    folder: 'UI',
    pictures: {
      'bb_takeoff_0 bb_takeoff_1': { from, id: 'bntBuy' },
      'bb-10 bb-11': drawn('Jual', 'yellow'),
      'bb-13 bb-14': drawn('Pakai', 'green'),
      'bb-15 bb-16': drawn('Pakai', 'green'),
      'bb26 bb27': drawn('Perpanjang', 'green'),
      goodsSlot0: 'slot',
      ...Object.fromEntries([1, 2, 3, 4].map(quality => ['goodsSlot' + quality, 'slot-' + quality])),
      goodsSlotOn: 'slot-on',
      star: { svg: [0, 1, 2, 3, 4].map(i => put('star', i * 28, 0, 28)).join(''), width: 140, height: 28 },
      star2: { svg: [0, 1, 2, 3, 4].map(i => put('star-off', i * 28, 0, 28)).join(''), width: 140, height: 28 },
    },
    screens: {
      checkDetail: {
        from,
        origin,
        items: {
          bg: 'bg',
          goodsName: 'goodsName 274',
          level: 'level 150',
          type: 'type 150',
          grade: 'grade 150',
          star: 'star',
          property: 'property 274',
          ...Object.fromEntries(keys),
          value4: 'value4 190',
          strengthAddValue: 'strengthAddValue 80',
          line: 'line 274',
          desc: [20, 391, 264, 96],
          priceKey: 'priceKey 110',
          priceValue: 'priceValue 90',
          img_buyType: 'coin',
          goodsImg: [18, 58, 112, 112],
          bntBuy: 'bntBuy',
          btn0: 'btn0',
          btn1: 'btn1',
        },
      },
      shopSmallTip: {
        items: {
          bg: [0, 0, 304, 360],
          goodsBox: [18, 58, 112, 112],
          goodsName: [15, 14, 274, 36],
          type: [142, 62, 150, 28],
          desc: [20, 180, 264, 110],
          price: [20, 304, 110, 36],
          value: [120, 304, 90, 36],
          img_buyType: [214, 302, 38, 38],
          bntBuy: [78, 366, 147, 64],
          btn0: [0, 366, 147, 64],
          btn1: [157, 366, 147, 64],
        },
      },
    },
  };
};
