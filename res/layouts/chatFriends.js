// The chat's choice of a friend, which stands above its button.
const { group, frame, title, close } = require('../art/tools/kit-social');

module.exports = ({ kit: { nine, put, text, dark } }) => ({
  folder: 'OTHER',
  layouts: {
    ChatFriendDlg: {
      from:
        frame(210, 150, 540, 500) +
        group('pos_list', '<rect x="246" y="200" width="464" height="416" fill="none"/>') +
        title('Pilih Teman', { x: 480, y: 98, size: 30, w: 380 }) +
        close(684, 116),
      parts: { pos_list: 'pos', btnS_close: 'btn' },
    },
    ChatFriendListItem: {
      from:
        group('btn', nine('row', 0, 0, 464, 68)) +
        group('playerId', dark('100482', 66, 42, 21)) +
        group('playerName', dark('Sekar', 132, 42, 21, { at: 'start' })) +
        put('star', 396, 8, 50) +
        group('level', text('14', 421, 41, 19)),
      parts: { btn: 'choice', playerId: 'text 100', playerName: 'text 254', level: 'text 44' },
    },
  },
});
