// Worship: a card for each member of a higher level, and what is left of the day's counts.
const from = 'mock-unionworship';

module.exports = {
  folder: 'Union',
  layouts: {
    UnionWorshipLayOut: {
      from,
      root: 'UnionWorshipLayOut',
      parts: {
        listPos: { kind: 'pos', box: [212, 128, 940, 470] },
        txt_nothing: { sprite: {} },
        leftTF: 'text 280',
        vipTimeTF: 'text 280',
        numTF: 'text 280',
        btnS_UnionWorshipRewardBtn: 'btn',
        btnS_UnionWorshipInfoBtn: 'btn',
        btnS_close: 'btn',
      },
    },
    UnionWorshipItemLayOut: {
      from,
      root: 'UnionWorshipItemLayOut',
      parts: { nameTF: 'text 232', levelTF: 'text 80', fightTF: 'text 80', btnS_UnionWorshipItemBtn: 'btn' },
    },
  },
};
