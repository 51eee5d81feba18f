// What the office opens over itself. Code adds the close buttons and the tick boxes, which are 64 x 64.
const { put, nine, dark, button, stroke2, save } = require('./kit'),
  { group, first, dim, frame } = require('./kit-social'),
  { label, heads, nothing, heading, popup, field, tick, sign } = require('./kit-union'),
  { place } = require('./duel'),
  { nest } = require('./mock-unionhall');
const show = (name, body, about) => save(name, group('behind', nest) + dim() + body, about);
const box = (id, x, y, on) => place(id, x, y, 64, 64, tick(x, y, on));

const players = [
  ['Melati Hutan', 17, 1935],
  ['Si Kecil', 8, 460],
  ['Rangga', 15, 1280],
].map(([name, level, power], i) => {
  const y = 242 + i * 68,
    own = first(i);
  return own(
    'unionManagerApplyListItemLayout',
    nine('row', 322, y, 720, 64) +
      box(i ? '' : 'tickPos', 328, y, i === 1) +
      own('nameTF', dark(name, 404, y + 40, 22, { at: 'start' })) +
      own('levelTF', dark(level, 780, y + 40, 21)) +
      own('fightTF', dark(power, 940, y + 40, 21)),
  );
});
const choice = (id, words, none, buttons) =>
  group(
    id,
    group('sheet', frame(282, 137, 800, 556) + nine('panel', 310, 174, 744, 412)) +
      box('allPos', 328, 176, false) +
      heads(215, [
        ['Pilih semua', 404, 'start'],
        ['Level', 780],
        ['Kekuatan', 940],
      ]) +
      group('listPos', players.join('')) +
      nothing(none, 682, 420) +
      buttons +
      heading(words, 137),
  );
show(
  'mock-unionapplications',
  choice(
    'unionManagerApplyListLayout',
    'Pendaftar',
    'Belum ada pendaftar.',
    button('red', 442, 594, 228, 66, 'Tolak', 26, 'btnS_unionManagerApplyListDel') +
      button('green', 694, 594, 228, 66, 'Terima', 26, 'btnS_unionManagerApplyListOk'),
  ),
  'Applications',
);
show(
  'mock-unioninvite',
  choice(
    'unionManagerInviteLayout',
    'Undang',
    'Semua semut sudah punya serikat.',
    button('green', 552, 594, 260, 66, 'Undang', 26, 'btnS_unionManagerInviteLayoutInviteBtn'),
  ),
  'Inviting players',
);

const events = [
  ['Sekar menyumbang 500 untuk kas serikat.', '2025-03-05 19:40'],
  ['Selamat datang di serikat, Joko!', '2025-03-04 08:12'],
].map(([words, date], i) => {
  const y = 216 + i * 68,
    own = first(i);
  return own(
    'unionManagerDetailItemLayout',
    nine('row', 322, y, 720, 64) +
      own('titleTF', label(words, 340, y + 39)) +
      own('dateTF', label(date, 1026, y + 39, 18, 'end')),
  );
});
show(
  'mock-unionlog',
  popup(
    'unionManagerDetailLayout',
    'Catatan',
    [282, 144, 800, 536],
    nine('panel', 310, 204, 744, 428) +
      group('listPos', events.join('')) +
      nothing('Catatan serikat masih kosong.', 682, 418),
  ),
  'Event log',
);

const deputies = ['Sekar', 'Pak Bagus'].map((name, i) => {
  const y = 286 + i * 76,
    own = first(i);
  return own(
    'unionManagerFireItemLayout',
    nine('row', 432, y, 500, 72) +
      box(i ? '' : 'tickPos', 440, y + 4, i === 0) +
      own('nameTF', dark(name, 520, y + 46, 26, { at: 'start' })),
  );
});
show(
  'mock-unionstepdown',
  popup(
    'unionManagerFireLayout',
    'Ganti Ketua',
    [392, 170, 580, 420],
    sign('crown', 428, 216, 48) +
      label('Siapa yang akan jadi ketua?', 492, 250, 22) +
      nine('panel', 420, 274, 524, 200) +
      group('listPos', deputies.join('')) +
      button('green', 552, 486, 260, 72, 'Serahkan', 26, 'btnS_unionManagerSubmitBtn'),
  ),
  'Handing over the chair',
);

const demand = (id, y, picture, words, value) =>
  nine('row', 404, y, 556, 88) +
  picture +
  dark(words, 488, y + 52, 21, { at: 'start' }) +
  field(id, 748, y + 12, 200, value);
show(
  'mock-unionlimits',
  popup(
    'unionManagerApplyInfoLayout',
    'Syarat Masuk',
    [372, 180, 620, 392],
    demand('reqlevelTF', 228, put('star', 418, 244, 54), 'Level minimal', 12) +
      demand('reqcapTF', 326, sign('crossed-swords', 422, 346, 48), 'Kekuatan minimal', 1500) +
      label('Isi 0 supaya siapa pun boleh mendaftar.', 682, 448, 19, 'middle') +
      button('green', 552, 468, 260, 72, 'Simpan', 26, 'submitBtn'),
  ),
  'Requirements for joining',
);

const gift = (id, x, on, words, from, to) =>
  nine('row', x, 184, 342, 136) +
  box(id, x + 8, 220, on) +
  dark(words, x + 202, 220, 21) +
  from +
  stroke2(`M${x + 184} 270h34m-14 -14l14 14l-14 14`, 6) +
  to;
const outcome = (i, y, words, id, value) =>
  put('coin-union', 352, y - 27, 38) +
  group('nameTxt' + i, label(words, 402, y, 21)) +
  group(id, dark(value, 1010, y, 23, { at: 'end', fill: '#0E7B00' }));
show(
  'mock-uniondonate',
  popup(
    'unionManagerDonateLayout',
    'Donasi',
    [302, 138, 760, 508],
    gift('exchangePos', 334, true, 'Tukar embun', put('coin-dew', 436, 238, 64), put('coin-union', 574, 238, 64)) +
      gift(
        'donatePos',
        688,
        false,
        'Isi kas serikat',
        put('coin-union', 790, 238, 64),
        put('building-union', 924, 234, 88),
      ) +
      dark('Jumlah', 352, 374, 22, { at: 'start' }) +
      field('numTF', 484, 334, 370, 750) +
      button('blue', 866, 332, 164, 68, 'Semua', 24, 'btnS_unionManagerAllBtn') +
      nine('panel', 334, 412, 696, 116) +
      outcome(0, 456, 'Kontribusi didapat: ', 'personTF', '750') +
      outcome(1, 502, 'Kontribusiku: ', 'unionTF', '4820+750') +
      button('green', 552, 542, 260, 72, 'Donasi', 26, 'btnS_unionManagerSubmitBtn'),
  ),
  'Donation',
);
