// The panel after a won floor of the tower.
module.exports = {
  folder: 'BT',
  layouts: {
    tipLayout: {
      from: 'mock-tower-tip',
      root: 'tipLayout',
      parts: {
        giftBox: { kind: 'pos', box: [458, 294, 120, 120] },
        currentLevelTxt: 'text 330',
        giftLevelTxt: 'text 330',
        timeTip: 'text 120',
        cancelBtn: 'btn',
        okBtn: 'btn',
      },
    },
  },
};
