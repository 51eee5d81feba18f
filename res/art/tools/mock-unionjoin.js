// The two other ways into a union: founding one, and an invitation.
const { put, nine, dark, button, save } = require('./kit'),
  { group, first, dim } = require('./kit-social'),
  { label, heads, nothing, dialog, field, price, tick, garden } = require('./kit-union'),
  { scene } = require('./mock-unionhall');
const behind = group('behind', scene) + dim();

const pay = (x, amount, coin, value, id, colour, words) =>
  nine('row', x, 404, 332, 156) +
  price(amount, x + 56, 420, 220, coin, value) +
  button(colour, x + 16, 474, 300, 72, words, 24, id);
save(
  'mock-unioncreate',
  behind +
    dialog(
      'createUnionLayOut',
      'Buat Serikat',
      [312, 160, 740, 432],
      garden(344, 204, 236, 188) +
        put('building-union', 366, 224, 192) +
        dark('Nama serikat', 600, 240, 22, { at: 'start' }) +
        field('unionNameTF', 600, 256, 420, 'Tulis nama', 21) +
        label('Paling banyak 16 huruf.', 600, 342, 18) +
        label('Tanpa spasi dan tanda baca.', 600, 366, 18) +
        label('Pendirinya menjadi ketua.', 600, 390, 18) +
        pay(344, 'coinTF', 'coin-gold', '200000', 'btnS_createByCoinBtn', 'yellow', 'Pakai Koin') +
        pay(688, 'kestuCoinTF', 'coin-dew', '200', 'btnS_createByBYCoinBtn', 'blue', 'Pakai Embun'),
    ),
  'Founding a union',
);

const invitations = [
  ['Rangrang Sakti', 101],
  ['Sayap Capung', 103],
].map(([name, id], i) => {
  const y = 222 + i * 68,
    own = first(i);
  return own(
    'invitedItemLayout',
    nine('row', 334, y, 696, 64) +
      own('smallBtn', tick(340, y, i === 1)) +
      own('UnionName', dark(name, 416, y + 40, 22, { at: 'start' })) +
      own('inviteTime', dark(id, 940, y + 40, 21)),
  );
});
save(
  'mock-unioninvited',
  behind +
    dialog(
      'inviteInfoLayout',
      'Undangan',
      [294, 136, 776, 520],
      nine('panel', 322, 180, 720, 360) +
        heads(210, [
          ['Serikat', 416, 'start'],
          ['Nomor', 940],
        ]) +
        group('listPos', invitations.join('')) +
        nothing('Belum ada undangan.', 682, 380) +
        button('red', 442, 552, 228, 72, 'Tolak', 26, 'btnS_refuseInviteBtn') +
        button('green', 694, 552, 228, 72, 'Terima', 26, 'btnS_acceptInviteBtn'),
    ),
  'Invitations into unions',
);
