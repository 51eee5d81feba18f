// The mail box with its three views, and the rows of their lists.
const { tab } = require('../art/tools/mock-mail');
const tabButton = id => ({ kind: 'btn', up: tab(id, false), down: tab(id, true) });
const slots = { file_1: 'image', file_2: 'image', file_3: 'image', file_4: 'image', goods: 'skip' };
// `area` is what takes the finger
const tick = area => ({ sprite: { selectIcon: 'image' }, area });
const view = parts => ({ sprite: parts, origin: [0, 0] });

module.exports = ({ kit: { nine, dark } }) => {
  const cell = (id, s, x) => `<g id="${id}">${dark(s, x, 42, 21)}</g>`,
    row = part => ({ svg: nine(part, 0, 0, 650, 68), width: 650, height: 68 });
  return {
    folder: 'OTHER',
    layouts: {
      mailLayout: {
        from: 'mock-mail-inbox',
        also: [
          'mock-mail#messgeReadView',
          ...['sendMailView', 'friendListView', 'bagPannel'].map(id => 'mock-mail-write#' + id),
        ],
        parts: {
          frame: { kind: 'image', first: true },
          page: { kind: 'image', first: true },
          btnS_receive: tabButton('btnS_receive'),
          btnS_send: tabButton('btnS_send'),
          btnS_close: 'btn',
          mailListView: view({
            btnSelectAll: tick([254, 184, 220, 52]),
            list: { kind: 'pos', box: [254, 236, 856, 400] },
            emptyText: { sprite: {} },
            btnS_delete: 'btn',
            btnS_oneKeyReceive: 'btn',
          }),
          messgeReadView: view({
            friendName_tf: 'text 660',
            title_tf: 'text 660',
            content_tf: { kind: 'pos', box: [240, 242, 876, 286] },
            btnS_back: 'btn',
            btnS_oneKeyReceive: 'btn',
            ...slots,
          }),
          sendMailView: view({
            friendName_tf: 'text 436',
            title_tf: 'text 668x52',
            content_tf: 'text 878x218',
            sendMailViewTitle: 'image',
            btnS_friendList: 'btn',
            btnS_file: 'btn',
            btnS_sendMail: 'btn',
            ...slots,
          }),
          friendListView: {
            ...view({
              title0: 'word',
              title1: 'word',
              title2: 'word',
              title3: 'word',
              list: 'pos',
              btnS_closePanel: 'btn',
            }),
          },
          bagPannel: { ...view({ list: 'pos', emptyText: { sprite: {} }, btnS_closePanel: 'btn' }) },
        },
      },
      messageView: {
        from: 'mock-mail-inbox',
        root: 'messageView',
        origin: [254, 236],
        parts: {
          bg: { kind: 'image', picture: 'messageViewBg' },
          btnSelectAll: tick([254, 236, 76, 74]),
          name_tf: 'text 470',
          title_tf: 'text 490',
          date_tf: 'text 190',
          fileIcon: 'image',
        },
      },
      mailFriendItem: {
        from:
          cell('playerId', '100482', 75) +
          cell('playerName', 'Sekar', 270) +
          cell('level', '14', 440) +
          cell('state', 'Lajang', 565),
        parts: { playerId: 'text 130', playerName: 'text 240', level: 'text 80', state: 'text 150' },
      },
    },
    pictures: { friendListItemViewBg1: row('row-on'), friendListItemViewBg2: row('row') },
  };
};
