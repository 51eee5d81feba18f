const {
    put,
    nine,
    text,
    dark,
    portrait,
    button,
    again,
    hidden,
    framed,
    ribbon,
    emptiness,
    save,
  } = require('./kit-copies'),
  { group, first, dim } = require('./kit-social');

const players = [
  ['Sekar', 24],
  ['Joko', 21, true],
  ['Melati Hutan', 17],
  ['Pak Bagus', 30],
  ['Si Kecil', 8],
];
const head = (sex, y) => portrait(sex, {}, 356, y + 87, 0.22);
// only a friend's sex is known: all others are brown ants
const brown = drawing =>
  `<filter id="brown" color-interpolation-filters="sRGB"><feColorMatrix type="hueRotate" values="20"/>` +
  `<feColorMatrix type="saturate" values=".7"/></filter><g filter="url(#brown)">${drawing}</g>`;
const row = ([name, level, invited], i) => {
  const y = 152 + i * 86,
    own = first(i);
  const invite = button('green', 890, y + 8, 148, 64, 'Undang', 23, i ? '' : 'btn_invite'),
    mark = own('img_invited', put('mark-worn', 942, y + 17, 44));
  return own(
    'InviteFriendItem',
    own('bg', nine('row', 316, y, 732, 78)) +
      own('stranger', brown(head('boy', y))) +
      (i ? '' : hidden(own('boy', head('boy', y)), own('girl', head('girl', y)))) +
      own('txt_name', dark(name, 394, y + 47, 23, { at: 'start' })) +
      nine('pill', 722, y + 17, 96, 44) +
      own('txt_level', text(level, 770, y + 47, 22, { wide: 2.5, fill: '#FFE08A' })) +
      (invited ? mark : invite + hidden(mark)),
  );
};
const heads = dark('Nama', 394, 126, 20, { at: 'start' }) + dark('Level', 770, 126, 20);

save(
  'mock-invite',
  group('behind', put('hall-inside', -172, 0)) +
    dim() +
    framed(272, 60, 820, 636) +
    group('title_bar', heads) +
    nine('panel', 304, 140, 756, 446) +
    group('item', players.map(row).join('')) +
    hidden(
      emptiness('noPlayer', 'Belum ada pemain online.', 682, 363),
      group('loadText', dark('Memuat...', 682, 370, 24)),
    ) +
    group('text_bg', nine('pill', 304, 600, 400, 44)) +
    group('txtNum', text('Terkirim 1/10 undangan', 504, 630, 21, { wide: 2.5 })) +
    group('txtSecond', dark('[CD: 42 detik]', 940, 630, 21, { at: 'end', fill: '#B71B01' })) +
    group('btnRefresh', nine('button-blue', 956, 590, 84, 64) + again(997, 623, 15, 6)) +
    group('title', ribbon('Undang Teman', 682, 2, 430, 32)) +
    group('btn_close', put('close', 1030, 28, 76)),
  'Invitations',
);
