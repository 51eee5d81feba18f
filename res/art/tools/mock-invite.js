const { put, nine, text, dark, button, again, hidden, framed, ribbon, save } = require('./kit-copies'),
  { group, first, dim } = require('./kit-social');

const players = [
  ['Sekar', 24],
  ['Joko', 21, true],
  ['Melati Hutan', 17],
  ['Pak Bagus', 30],
  ['Si Kecil', 8],
];
const row = ([name, level, invited], i) => {
  const y = 176 + i * 86,
    own = first(i);
  const invite = button('green', 890, y + 8, 148, 64, 'Undang', 23, i ? '' : 'btn_invite'),
    mark = own('img_invited', put('mark-worn', 942, y + 17, 44));
  return own(
    'InviteFriendItem',
    own('bg', nine('row', 316, y, 732, 78)) +
      put('ant-boy-head', 334, y + 20, 44) +
      own('txt_name', dark(name, 394, y + 47, 23, { at: 'start' })) +
      nine('pill', 722, y + 17, 96, 44) +
      own('txt_level', text(level, 770, y + 47, 22, { wide: 2.5, fill: '#FFE08A' })) +
      (invited ? mark : invite + hidden(mark)),
  );
};
const heads = text('Nama', 394, 152, 21, { wide: 2.5, at: 'start' }) + text('Level', 770, 152, 21, { wide: 2.5 });

save(
  'mock-invite',
  group('behind', put('hall-inside', -172, 0)) +
    dim() +
    framed(272, 84, 820, 636) +
    group('title_bar', heads) +
    nine('panel', 304, 164, 756, 446) +
    group('item', players.map(row).join('')) +
    hidden(
      group('noPlayer', dark('Belum ada pemain online.', 682, 394, 24)),
      group('loadText', dark('Memuat...', 682, 394, 24)),
    ) +
    group('text_bg', nine('pill', 304, 634, 400, 44)) +
    group('txtNum', text('Terkirim 1/10 undangan', 504, 664, 21, { wide: 2.5 })) +
    group('txtSecond', dark('[CD: 42 detik]', 960, 664, 21, { at: 'end', fill: '#B71B01' })) +
    group('btnRefresh', nine('button-blue', 976, 620, 84, 72) + again(1017, 657, 15, 6)) +
    group('title', ribbon('Undang Teman', 682, 32, 430, 32)) +
    group('btn_close', put('close', 1030, 52, 76)),
  'Invitations',
);
