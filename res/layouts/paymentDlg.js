// Recharge of the Indonesian edition: one tab for each way to pay.
const channels = {
  googleBtn: ['Google Play', 'play-button', 204],
  telkBtn: ['Telkomsel', 'mobile-phone', 186],
  indosatBtn: ['Indosat', 'antenna-bars', 166],
  esiaBtn: ['Esia', 'satellite-antenna', 134],
  zingMobileBtn: ['Zing Mobile', 'mobile-phone-with-arrow', 204],
};

module.exports = ({ kit: { put, nine, lib, text, dark } }) => {
  let next = 204;
  const buttons = Object.entries(channels).map(([id, [name, picture, w]]) => {
    const x = next,
      draw = on =>
        `<g id="${id}">${on ? nine('tab-on', x, 116, w, 68) : nine('tab', x, 124, w, 58)}` +
        `${lib(picture, x + 14, on ? 132 : 135, 32, { line: 2.5 })}` +
        `${on ? dark(name, x + w / 2 + 20, 155, 20) : text(name, x + w / 2 + 20, 159, 19, { wide: 2.5 })}</g>`;
    next += w + 5;
    return [id, { kind: 'btn', up: draw(false), down: draw(true), last: true }];
  });
  return {
    folder: 'OTHER',
    layouts: {
      paymentLayout: {
        from: 'mock-recharge',
        origin: 'box',
        parts: {
          tipTxt: 'text 152',
          btnS_close: 'btn',
          ...Object.fromEntries(buttons),
          kestuTxt: 'text 76',
          listPos: { kind: 'pos', box: [211, 189, 952, 524] },
        },
      },
      paymentItem: {
        from: 'mock-recharge',
        root: 'item2',
        parts: {
          img_itemBg: 'skip',
          kestu: 'text 140',
          icon_pos: 'pos',
          btn_buy: 'btn',
          money: 'text 180',
          hot_icon: 'image',
        },
        origin: [448, 194],
      },
    },
    pictures: {
      img_itemBg: { from: 'mock-recharge', id: 'img_itemBg', box: [448, 194, 232, 258] },
      ...Object.fromEntries([0, 1, 2, 3, 4, 5].map(i => ['rechargeIcon_' + i, 'dew-' + i])),
    },
  };
};
