// The endless tower: its screen and the list of champions.
const five = make => Object.assign({}, ...[0, 1, 2, 3, 4].map(make));

module.exports = ({ kit: { nine, dark } }) => {
  const cell = (id, sample, x) => `<g id="${id}">${dark(sample, x, 43, 22)}</g>`;
  return {
    folder: 'BT',
    layouts: {
      endlessTowerUI: {
        from: 'mock-tower',
        parts: {
          ...five(n => ({
            ['box' + n]: 'image',
            ['sign' + n]: 'image',
            ['boxTxt' + n]: 'text 108',
            ['monster' + n]: 'skip',
            ...(n !== 2 && { [(n < 2 ? 'img_complete' : 'img_lock') + n]: { kind: 'image', last: true } }),
          })),
          ...Object.fromEntries(
            ['btnS_close', 'rankBtn', 'introBtn', 'fightBtn', 'flyBtn', 'addBtn'].map(id => [id, 'btn']),
          ),
          currentTxt: 'text 340',
          highTxt: 'text 340',
          currentTip: 'text 364',
          limitTxt: 'text 296',
          vipTimeTxt: 'text 296',
        },
      },
      endlessRankLayout: {
        from: 'mock-tower-rank',
        root: 'rankLayout',
        origin: [0, 0],
        parts: {
          title0: 'text 140',
          title1: 'text 170',
          title2: 'text 170',
          title3: 'text 140',
          rankList: { kind: 'pos', box: [272, 201, 820, 445] },
          txt_nothing: { sprite: {} },
          btnS_back: 'btn',
        },
      },
      rankRow: {
        from:
          `<g id="others">${nine('row', 0, 0, 820, 70)}</g><g id="own">${nine('row-on', 0, 0, 820, 70)}</g>` +
          cell('rank', 1, 83) +
          cell('playerName', 'Rangga', 265) +
          cell('fightNum', 312, 485) +
          cell('levelNum', 64, 710),
        parts: {
          others: { kind: 'image', picture: 'talk38' },
          own: { kind: 'image', picture: 'talk39' },
          rank: 'text 140',
          playerName: 'text 220',
          fightNum: 'text 170',
          levelNum: 'text 140',
        },
      },
    },
  };
};
