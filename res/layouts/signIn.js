// Daily sign-in: the month's prizes, and what a tap brought.
module.exports = ({ kit: { put } }) => {
  const { reward, prize } = require('../art/tools/mock-signin'),
    box = x => ({ kind: 'pos', box: [x + 32, 432, 96, 96] });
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
          ani: { kind: 'image', pivot: [326, 451] },
          pos_picture: { kind: 'pos', box: [294, 419, 64, 64] },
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
          txt_name: 'text 140x24',
          txt_name1: 'text 140x24',
          txt_vipTip: 'text 140',
          btn_sure: 'btn',
        },
      },
      SignFrame: {
        from: reward(prize(0, 602, 'txt_num', 'txt_name')),
        origin: 'box',
        parts: { item0: box(602), txt_num: 'text 90', txt_name: 'text 140x24', btn_sure: 'btn' },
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
