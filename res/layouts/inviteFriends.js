// Whom to invite into a room.
const from = 'mock-invite';

module.exports = {
  folder: 'OTHER',
  layouts: {
    inviteFriends: {
      from,
      parts: {
        item: { kind: 'pos', box: [316, 152, 732, 424] },
        noPlayer: { sprite: {} },
        loadText: 'word',
        txtNum: 'text 380',
        txtSecond: 'text 240',
        btnRefresh: 'btn',
        btn_close: 'btn',
      },
    },
    InviteFriendItem: {
      from,
      root: 'InviteFriendItem',
      parts: {
        bg: { kind: 'image', picture: 'fb105' },
        stranger: 'image',
        boy: 'image',
        girl: 'image',
        txt_name: 'text 280x32',
        txt_level: 'text 80x32',
        btn_invite: 'btn',
        img_invited: { kind: 'image', picture: 'fb104' },
      },
    },
  },
  pictures: { fb106: 'row-on:732x78' },
};
