// The ten VIP levels: powers, condition, gift.
const { nine } = require('../art/tools/kit');
const list = (names, kind) => Object.fromEntries(names.map(n => [n, kind]));
module.exports = {
  folder: 'OTHER',
  layouts: {
    vipMainViewLayout: {
      from: 'mock-vip',
      origin: 'box',
      parts: {
        infoSprite: {
          sprite: {
            vipLevelTxt: 'text 150',
            vipMoneyTxt: 'text 420',
            condition: 'text 700',
            txt_vip_num: 'text 500',
            powerTitle: { sprite: {} },
            powerInfoListPos: { kind: 'frame', box: [334, 380, 394, 306] },
            btn_pre: 'btn',
            btn_next: 'btn',
            rechargeBtn: 'btn',
            loadingBar: {
              sprite: {
                loadingBar: { kind: 'image', as: nine('bar-yellow', 470, 134, 428, 24) },
                loadingTxt: 'text 380',
              },
            },
          },
        },
        rewardSprite: {
          sprite: {
            rewardBtn: 'btn',
            ...list(['box0', 'box1', 'box2', 'box3'], 'frame'),
            ...list(['boxTxt0', 'boxTxt1', 'boxTxt2', 'boxTxt3'], 'text 80'),
          },
        },
        btnS_close: 'btn',
      },
    },
  },
};
