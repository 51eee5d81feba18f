// Pictures that any screen may show, by the names that the code asks for.
module.exports = {
  folder: 'UI',
  pictures: {
    close: 'close', close1: 'close-down',
    tip_dlg_image: 'frame', tips_scale9: 'tip', numCircleBg: 'badge',
    dx0: 'check-off', dx1: 'check-on',
    gameGoldIcon: 'coin-gold', kestuCoinIcon: 'coin-dew', unionDevoteIcon: 'coin-union',
  },
};
