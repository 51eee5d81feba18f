// Friends: the dialog, its row, and the actions for a chosen player, which the arena shows, too.
const { title } = require('../art/tools/kit-social');

module.exports = ({ kit: { nine, lib, text, dark, put } }) => {
  const tabs = {
    friendBtn: on =>
      `<g id="friendBtn">${on ? nine('tab-on', 204, 116, 171, 68) : nine('tab', 204, 124, 171, 58)}` +
      `${lib('handshake', 218, on ? 130 : 134, 36, { line: 2.5 })}` +
      `${on ? dark('Teman', 308, 157, 20) : text('Teman', 308, 160, 19, { wide: 2.5 })}</g>`,
    onlineBtn: on =>
      `<g id="onlineBtn">${on ? nine('tab-on', 380, 116, 170, 68) : nine('tab', 380, 124, 170, 58)}` +
      `${put('round-green', 394, on ? 134 : 138, 28)}` +
      `${on ? dark('Online', 480, 157, 20) : text('Online', 480, 160, 19, { wide: 2.5 })}</g>`,
  };
  // each in the middle of its share: code cuts the plate to those that are shown
  const share = 88;
  const act = (i, colour, sign, label, glow) =>
    `<g id="btn${i}">${nine('button-' + colour, 16, 12 + share * i, 176, 64)}` +
    `${lib(sign, 28, 23 + share * i, 36, { line: 2.5 })}${text(label, 124, 50 + share * i, 20, { glow })}</g>`;
  return {
    folder: 'UI',
    pictures: {
      img_chooseFriend: { from: title('Pilih Teman', { x: 210, y: 0, w: 420 }), id: 'title' },
      ...Object.fromEntries(
        ['two-hearts', 'ring', 'grey-heart'].map((sign, i) => [
          'img_friendMarryState' + (i + 1),
          { svg: lib(sign, 3, 3, 46, { line: 2.5 }), width: 52, height: 52 },
        ]),
      ),
    },
    // the general chooser, on the stage; its rows are FriendItemLayout
    screens: {
      SelectFriendView: {
        items: {
          frame: [382, 66, 600, 640],
          title: [472, 14, 420, 88],
          bg: [424, 108, 516, 52],
          title0: [444, 116, 108, 36],
          title1: [564, 116, 170, 36],
          title2: [758, 116, 70, 36],
          title3: [825, 116, 104, 36],
          list: [432, 172, 500, 502],
        },
      },
    },
    layouts: {
      FriendDlg: {
        from: 'mock-friends',
        root: 'FriendDlg',
        origin: [0, 0],
        parts: {
          ...Object.fromEntries(
            Object.entries(tabs).map(([id, draw]) => [
              id,
              { kind: 'btn', up: draw(false), down: draw(true), last: true },
            ]),
          ),
          btnS_close: 'btn',
          loadText: 'text 300',
          pos_list: { kind: 'pos', box: [212, 240, 500, 420] },
          FriendButtonsLayout: 'skip',
          hero: 'skip',
          hero2: 'skip',
        },
      },
      FriendItemLayout: {
        from: 'mock-friends',
        root: 'FriendItemLayout',
        parts: {
          btn: 'still',
          playerId: 'text 100',
          playerName: 'text 196',
          level: 'text 44',
          pos_marry: { kind: 'pos', box: [631, 253, 52, 52] },
        },
      },
      FriendButtonsLayout: {
        from:
          act(0, 'blue', 'speech-balloon', 'Obrolan', '#12407E') +
          act(1, 'yellow', 'identification-card', 'Profil', '#7A3B08') +
          act(2, 'green', 'handshake', 'Tambah', '#1B5A2A') +
          act(3, 'red', 'wastebasket', 'Hapus', '#6E1236'),
        area: [0, 0, 208, 4 * share],
        parts: { btn0: 'btn', btn1: 'btn', btn2: 'btn', btn3: 'btn' },
      },
    },
  };
};
