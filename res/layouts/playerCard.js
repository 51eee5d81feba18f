// The card of a player who may be invited to a team.
const { group, frame, title, close } = require('../art/tools/kit-social');

// txt2 to txt12: eight abilities in rows of three, then the three totals
const signs = [
  ...['crossed-swords', 'collision', 'shield', 'military-helmet', 'high-voltage', 'four-leaf-clover'],
  ...['red-heart', 'stopwatch', 'trophy', 'video-game', 'flexed-biceps'],
];
const facts = ['txtName', 'txtLevel', 'txtId', 'txtExp'];

module.exports = ({ kit: { nine, lib, text, button } }) => {
  const left = { at: 'start', wide: 2.5 },
    room = (id, x, y, w, h) => group(id, `<rect x="${x}" y="${y}" width="${w}" height="${h}" fill="none"/>`),
    line = (id, x, y, w) => group(id, `<rect x="${x}" y="${y}" width="${w}" height="2" fill="#FFE08A" opacity=".4"/>`),
    placeOf = i => (i < 8 ? [312 + (i % 3) * 250, 404 + Math.floor(i / 3) * 48] : [312 + (i - 8) * 250, 570]);
  const figure =
    nine('slot', 294, 116, 250, 260) +
    '<rect x="302" y="128" width="234" height="240" rx="11" fill="#A9E3F7"/>' +
    '<path d="M302 306C360 280 478 280 536 306V357Q536 368 525 368H313Q302 368 302 357Z" fill="#A6DD86"/>';
  const back =
    frame(262, 70, 840, 670) +
    figure +
    nine('plate', 556, 116, 514, 260) +
    nine('plate', 294, 388, 776, 236) +
    signs.map((sign, i) => lib(sign, ...placeOf(i), 34, { line: 2.5 })).join('');
  const card =
    group('bg', back) +
    title('Profil', { y: 18, w: 340 }) +
    facts
      .map(
        (id, i) =>
          group(id + '0', text('ID:', 580, 166 + i * 58, 24, { ...left, fill: '#FFE08A' })) +
          group(id, text('1001', 690, 166 + i * 58, 24, left)),
      )
      .join('') +
    line('line1', 576, 304, 474) +
    line('line2', 314, 552, 736) +
    signs
      .map((sign, i) => group('txt' + (i + 2), text('0', placeOf(i)[0] + 42, placeOf(i)[1] + 25, 19, left)))
      .join('') +
    group('acountType', lib('identification-card', 994, 246, 50)) +
    room('headImg', 304, 136, 230, 242) +
    room('vipLevelIcon', 904, 196, 146, 40) +
    button('green', 537, 634, 290, 72, 'Tambah Teman', 26, 'btnAddFriend') +
    button('grey', 537, 634, 290, 72, 'Tambah Teman', 26, 'noAddFriend') +
    close(1036, 34, 'btnClose');
  return {
    folder: 'OTHER',
    layouts: {
      playerCard: {
        from: card,
        parts: {
          bg: { kind: 'image', picture: 'grzl' },
          ...Object.fromEntries(facts.map(id => [id + '0', 'text 104'])),
          txtName: 'text 360',
          txtLevel: 'text 200',
          txtId: 'text 280',
          txtExp: 'text 360',
          ...Object.fromEntries(signs.map((sign, i) => ['txt' + (i + 2), 'text 206'])),
          txt9: 'text 440', // the last of its row
          acountType: { kind: 'image', picture: 'bd11' },
          headImg: 'pos',
          vipLevelIcon: 'pos',
          btnAddFriend: { kind: 'btn', picture: 'grzl' },
          noAddFriend: { kind: 'image', picture: 'grzl1-2' },
          btnClose: 'btn',
        },
      },
    },
  };
};
