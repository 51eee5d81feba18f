// Buying one thing.
module.exports = {
  folder: 'UI',
  layouts: {
    BuyDlg: {
      from: 'mock-buydialog',
      origin: 'box',
      area: [376, 138, 613, 499], // its middle is the frame's
      parts: {
        txt_name: 'text 270',
        amount: 'text 90',
        txt_price0: 'text 160',
        preBtn: 'btn',
        nextBtn: 'btn',
        btnS_Buy: 'btn',
        btnS_Close: 'btn',
        icon_pos: 'pos',
        goodsbox: { kind: 'pos', box: [466, 282, 160, 160] },
      },
    },
  },
};
