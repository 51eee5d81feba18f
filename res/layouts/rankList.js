// The arena: the fighter on the left, three lists on the right.
const { tab, g, place, silhouette, nobody } = require('../art/tools/duel');
const tabs = {
  rankAllBtn: [478, 'trophy', '50 Besar'],
  rankOtherBtn: [697, 'crossed-swords', 'Lawan'],
  rankRewardBtn: [916, 'wrapped-gift', 'Riwayat'],
};
const tabPart = ([id, [x, picture, name]]) => [
  id,
  {
    kind: 'btn',
    up: tab(id, x, 120, 214, false, picture, name),
    down: tab(id, x, 120, 214, true, picture, name),
    last: true,
  },
];

module.exports = ({ kit: { put, nine, lib, text, dark, button, portrait } }) => {
  // a head without a picture of its own shows an ant's shape, which is nobody's
  const face = (id, x, y) =>
    g(
      id,
      put('head-ally', x, y, 60) +
        `<svg x="${x + 10}" y="${y + 10}" width="40" height="38">` +
        `${silhouette(portrait('boy', {}, 18, 57, 0.145), '#1C6BBE')}</svg>` +
        place('posHead', x + 10, y + 10, 40, 38),
    );
  const row = past =>
    nine('row', 0, 0, 670, 68) +
    place('pos_icon', 14, 6, 56, 56) +
    g('rankNum', dark(past ? '26/12' : 148, 42, 42, 22)) +
    face('head', 84, 4) +
    g('playerName', dark('Bang Jago', 160, 42, 21, { at: 'start' })) +
    place('pos_vip', 350, 16, 64, 34) +
    (past
      ? place('pos_win', 440, 10, 48, 48) +
        g('rewardIcon', dark('Selesai', 596, 42, 21, { fill: '#0E7B00' })) +
        g('rewardBtn', button('yellow', 532, 4, 128, 60, 'Ambil', 21)) +
        g('fightNum', dark('', 470, 42, 22))
      : lib('crossed-swords', 530, 17, 34, { line: 2 }) + g('fightNum', dark(405, 610, 42, 22)));
  const own =
    nine('row-on', 486, 634, 670, 84) +
    g('rankNum', dark(148, 528, 684, 24)) +
    face('faceBookPic', 570, 646) +
    g('playerName', dark('Bimo', 646, 684, 22, { at: 'start' })) +
    place('pos_vip', 836, 659, 64, 34) +
    lib('crossed-swords', 1016, 659, 34, { line: 2 }) +
    g('fightNum', dark(57, 1096, 684, 24));
  const cells = {
    pos_icon: 'pos',
    rankNum: 'text 76',
    head: { sprite: { posHead: 'pos' } },
    playerName: 'text 190',
    pos_vip: 'pos',
    fightNum: 'text 80',
  };
  const details = Object.fromEntries(
    Array.from({ length: 6 }, (_, i) => [
      ['textInfo' + i, 'text 150'],
      ['txt' + i, 'text 74'],
    ]).flat(),
  );
  const list = (h, below = '') => ({
    from: below + place('pos_list', 486, 196, 670, h),
    origin: [486, 196],
    parts: { pos_list: 'pos', ...(below && { nobody: 'image' }) },
  });
  const medal = n => ({ svg: lib(n + '-place-medal', 0, 0, 56), width: 56, height: 56 }),
    flag = n => ({ svg: lib(n, 0, 0, 48), width: 48, height: 48 });
  return {
    folder: 'BT',
    layouts: {
      rankLayout: {
        from: 'mock-arena',
        also: ['mock-arena-near#fightBtn'],
        parts: {
          spritePos: 'pos',
          character: 'pos',
          weapon: 'pos',
          btnS_back: 'btn',
          hint: { sprite: {} },
          title: { sprite: {} },
          ...Object.fromEntries(Object.entries(tabs).map(tabPart)),
          fightBtn: { kind: 'btn', last: true },
          level: 'text 140',
          shownName: 'text 210',
          ...details,
        },
      },
      rankSprite0: {
        from: own,
        origin: [486, 196],
        parts: {
          rankNum: 'text 80',
          faceBookPic: { sprite: { posHead: 'pos' } },
          playerName: 'text 180',
          pos_vip: 'pos',
          fightNum: 'text 100',
        },
        places: { pos_list: [486, 196, 670, 432] },
      },
      rankSprite1: list(432),
      rankSprite2: list(522, nobody(820, 256)),
      rankListOneItem: { from: row(false), parts: cells },
      rankListTwoItem: { from: row(true), parts: { ...cells, rewardBtn: 'btn', pos_win: 'pos', rewardIcon: 'image' } },
    },
    pictures: {
      img_rankListIcon1: medal('1st'),
      img_rankListIcon2: medal('2nd'),
      img_rankListIcon3: medal('3rd'),
      img_rankListRewardFlag1: flag('trophy'),
      img_rankListRewardFlag2: flag('face-with-head-bandage'),
    },
  };
};
