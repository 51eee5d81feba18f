// Daily sign-in: the month's prizes, and what a tap brought.
module.exports = ({ kit: { nine, put, text, button } }) => {
  const { frame, title } = require('../art/tools/kit-shop'),
    g = (id, svg) => `<g id="${id}">${svg}</g>`,
    slot = (id, x) => g(id, nine('slot', x, 302, 160, 156));
  const alone =
    frame(442, 232, 480, 346, true) +
    slot('item0', 602) +
    g('txt_num', text('X1', 748, 446, 28, { at: 'end', wide: 2.5 })) +
    button('green', 572, 474, 220, 68, 'Asyik!', 28, 'btn_sure') +
    title('Dapat!', 682, 180, 380);
  const box = x => ({ kind: 'pos', box: [x + 22, 320, 116, 116] });
  return {
    folder: 'OTHER',
    layouts: {
      SignInMainLayout: {
        from: 'mock-signin',
        origin: 'box',
        parts: { txt_dayNum: 'text 76', pos_list: { kind: 'pos', box: [215, 180, 940, 530] }, btnS_close: 'btn' },
      },
      DayItemLayout: {
        from: 'mock-signin',
        root: 'day12',
        only: true,
        parts: {
          vip_symbol: 'image',
          canSignState: { kind: 'image', first: true },
          signedState: { kind: 'image', first: true },
          img_signed: 'image',
          ani: { kind: 'image', pivot: [316, 445] },
          pos_picture: { kind: 'pos', box: [278, 407, 76, 76] },
          txt_vip: 'text 60x42',
          txt_num: 'text 80',
        },
      },
      SignVipFrame: {
        from: 'mock-signreward',
        root: 'dialog',
        parts: {
          item0: box(512),
          item1: box(692),
          txt_num: 'text 90',
          txt_num1: 'text 90',
          txt_vipTip: 'text 140',
          btn_sure: 'btn',
        },
      },
      SignFrame: {
        from: alone,
        origin: 'box',
        parts: { item0: { kind: 'frame', box: [624, 320, 116, 116] }, txt_num: 'text 90', btn_sure: 'btn' },
      },
    },
    pictures: {
      itemBg: 'slot:152x100',
      canSignState: 'slot-on:152x100',
      goldCoin: { svg: put('coin-gold', 0, 0, 100), width: 100, height: 100 },
      kestu_coin: { svg: put('coin-dew', 0, 0, 100), width: 100, height: 100 },
    },
  };
};
