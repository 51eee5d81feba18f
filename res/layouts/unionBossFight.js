// The way to the union's boss, and the ranking of the unions.
module.exports = {
  folder: 'OTHER',
  layouts: {
    unionBossLayout: {
      from: 'mock-unionbossentry',
      root: 'unionBossLayout',
      parts: { boss0: 'pos', time1: 'text 390', time2: 'text 160', rankBtn: 'btn', btnS_close: 'btn' },
    },
    unionRankLayout: {
      from: 'mock-unionbossrank',
      root: 'unionRankLayout',
      parts: {
        rankBtn: 'still',
        listPos: { kind: 'pos', box: [262, 212, 840, 402] },
        txt_nothing: { sprite: {} },
        myUnionRankInfo: 'text 300',
        myUnionRank: 'text 180',
        btnS_reward: 'btn',
        helpBtn: 'btn',
        btnS_close: 'btn',
      },
    },
    unionRankItemLayout: {
      from: 'mock-unionbossrank',
      root: 'unionRankItemLayout',
      origin: [262, 212],
      parts: {
        medal1: 'image',
        medal2: 'image',
        medal3: 'image',
        rankTF: 'text 80',
        nameTF: 'text 420',
        timeTF: 'text 180',
      },
    },
  },
  pictures: { unionRankItemBg: 'row:840x70', unionRankItemBgOn: 'row-on:840x70' },
};
