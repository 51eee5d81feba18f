const { put, nine, dark, button, save } = require('./kit'),
  { group, first, dim } = require('./kit-social'),
  { label, nothing, dialog, sign } = require('./kit-union'),
  { nest } = require('./mock-unionhall');
const behind = group('behind', nest) + dim();

const messages = [
  ['Malam ini lawan bos', 'Pak Bagus', '2025-03-05 19:40'],
  ['Selamat datang semut baru', 'Sekar', '2025-03-05 08:12'],
  ['Siapa punya busur', 'Joko', '2025-03-04 21:05'],
].map(([about, from, date], i) => {
  const y = 128 + i * 88,
    own = first(i);
  return (
    nine('row', 212, y, 940, 82) +
    own(
      'unionMessageItem',
      sign('pushpin', 230, y + 18, 44) +
        own('titleTF', dark(about, 294, y + 37, 22, { at: 'start' })) +
        own('nameTF', label(from, 294, y + 65)) +
        own('timeTF', label(date, 1130, y + 48, 18, 'end')),
    )
  );
});
save(
  'mock-unionboard',
  behind +
    dialog(
      'unionMessageLayOut',
      'Papan Pesan',
      [174, 66, 1017, 684],
      nine('panel', 200, 116, 965, 504) +
        group('listPos', messages.join('')) +
        nothing('Belum ada pesan. Jadilah yang pertama!', 682, 376) +
        put('notice-board', 224, 630, 112) +
        label('Ketuk pesan untuk membacanya.', 356, 680, 20) +
        button('green', 896, 636, 256, 76, 'Tulis Pesan', 26, 'btnS_unionMessageBtn'),
    ),
  'Message board',
);

save(
  'mock-unionletter',
  behind +
    dialog(
      'unionSendMessageLayOut',
      'Pesan',
      [282, 134, 800, 548],
      nine('letter', 312, 178, 740, 476) +
        label('Judul', 344, 236, 20) +
        nine('row', 440, 198, 580, 62) +
        group('titleTF', dark('Malam ini lawan bos', 458, 237, 23, { at: 'start' })) +
        nine('row', 344, 272, 676, 280) +
        group('contentTF', label('Kumpul di Sarang Bos setelah makan malam', 364, 420, 22)) +
        button('green', 562, 564, 240, 72, 'Kirim', 26, 'btnS_unionSendMessageBtn'),
    ),
  'A message of the board',
);
