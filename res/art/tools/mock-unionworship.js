const { put, nine, dark, ant, button, save } = require('./kit'),
  { group, later, first, dim, help } = require('./kit-social'),
  { label, dialog, garden, sign } = require('./kit-union'),
  { nest } = require('./mock-unionhall'),
  { bimo, sekar, joko } = require('./cast');

// code stands the ant at (130, 230) of its card
const place = i => 212 + i * 340;
const elders = [
  ['Pak Bagus', 'boy', joko, 31, 4120],
  ['Sekar', 'girl', sekar, 27, 3480],
  ['Rangga', 'boy', bimo, 25, 2950],
].map(([name, sex, worn, level, power], i) => {
  const x = place(i),
    y = 128,
    own = first(i);
  const fact = (id, picture, words, value, line) =>
    picture + label(words, x + 58, line, 18) + own(id, dark(value, x + 240, line, 21, { at: 'end' }));
  return (
    own(
      'UnionWorshipItemLayOut',
      nine('row', x, y, 260, 470) +
        garden(x + 8, y + 8, 244, 254) +
        put('podium', x + 48, y + 199, 164) +
        own('nameTF', dark(name, x + 130, y + 288, 23)) +
        fact('levelTF', put('star', x + 18, y + 302, 32), 'Level', level, y + 326) +
        fact('fightTF', sign('crossed-swords', x + 20, y + 342, 28), 'Kekuatan', power, y + 364) +
        button('green', x + 20, y + 384, 220, 72, 'Hormat', 26, i ? '' : 'btnS_UnionWorshipItemBtn'),
    ) + ant(sex, worn, x + 130, y + 230, 0.55)
  );
});
save(
  'mock-unionworship',
  group('behind', nest) +
    dim() +
    dialog(
      'UnionWorshipLayOut',
      'Beri Hormat',
      [174, 66, 1017, 684],
      nine('panel', 200, 114, 965, 498) +
        [0, 1, 2].map(i => `<g opacity=".6">${put('waiting-ant', place(i) + 68, 196, 116)}</g>`).join('') +
        group('listPos', elders.join('')) +
        later(group('txt_nothing', dark('Tak ada anggota yang levelnya di atasmu.', 682, 420, 22))) +
        nine('row', 206, 624, 380, 92) +
        sign('bouquet', 222, 642, 56) +
        group('leftTF', dark('Sisa hormat: 3', 294, 662, 20, { at: 'start' })) +
        group('vipTimeTF', dark('Sisa hormat VIP: 2', 294, 694, 20, { at: 'start', fill: '#6F35A0' })) +
        nine('row', 598, 624, 562, 92) +
        put('coin-union', 612, 642, 56) +
        group('numTF', dark('Hormat untukmu: 1', 680, 678, 20, { at: 'start' })) +
        button('yellow', 968, 634, 180, 72, 'Ambil', 26, 'btnS_UnionWorshipRewardBtn') +
        help(1044, 36, 'btnS_UnionWorshipInfoBtn'),
    ),
  'Worship',
);
