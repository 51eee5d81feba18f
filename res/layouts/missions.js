// Missions: list on the left, the chosen one with its prizes on the right. Places count from (186, 0) of the stage.
const from = 'mock-missions',
  origin = [186, 0];

module.exports = ({ kit: { nine, lib, text, dark, put } }) => {
  const tab = (s, picture) => ({
    from: ['tab', 'tab-on']
      .map(
        (part, i) =>
          `<g id="${part}">${nine(part, 0, i ? 0 : 8, 172, i ? 70 : 60)}` +
          `${lib(picture, 14, i ? 15 : 20, 36, { line: 2.5 })}` +
          `${i ? dark(s, 108, 42, 21) : text(s, 108, 46, 20, { wide: 2.5 })}</g>`,
      )
      .join(''),
    box: [0, 0, 172, 70],
  });
  const main = tab('Utama', 'scroll'),
    daily = tab('Harian', 'spiral-calendar');
  return {
    folder: 'UI',
    pictures: {
      mission: { from, id: 'mission' },
      bb_bg: { from, id: 'bg1' },
      rw2: { from, id: ['bg2', 'topbar', 'elder', 'bottomBar'] },
      // of the identity form, which stands on this dialog's ground
      55: 'panel:578x470',
      bb46: { svg: '<path d="M0 2H530" stroke="#E2A863" stroke-width="4"/>', width: 530, height: 4 },
      'rw12 rw13': { from, id: 'submitBtn' },
      'rw12-2': { from, id: 'submitBtnOff' },
      'rw20 rw21': { from, id: 'goBtn' },
      rw24: { ...main, id: 'tab' },
      rw25: { ...main, id: 'tab-on' },
      rw8: { ...daily, id: 'tab' },
      rw9: { ...daily, id: 'tab-on' },
      rwList: 'panel:410x548',
      rwSlot: 'slot:113x108',
      rw16: 'row:386x69',
      rw17: 'row-on:386x69',
      rw18: 'row-done:386x69',
      rw7: { svg: put('mark-new', 0, 0, 38), width: 38, height: 38 },
      rw19: { svg: put('mark-worn', 0, 0, 38), width: 38, height: 38 },
    },
    screens: {
      missionDlg: {
        from,
        origin,
        items: {
          mission: 'mission',
          bg1: 'bg1',
          bg2: 'bg2',
          topbar: [384, 104, 578, 470],
          bottomBar: [408, 190, 530, 4],
          closeBtn: 'closeBtn',
          dailyMissionBtn: [54, 98, 172, 70],
          activeMissionBtn: [231, 98, 172, 70],
          submitBtn: 'submitBtn',
          text1: [480, 180, 456, 72],
          text2: [604, 270, 326, 144],
          listBack: [38, 164, 410, 548],
          list: [50, 173, 386, 530],
          textPos: [54, 14, 322, 40],
          item0: 'item0',
          item1: 'item1',
          item2: 'item2',
          item3: 'item3',
        },
      },
    },
  };
};
