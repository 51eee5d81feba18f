// VIP level of a player: button with word and digit, title on the map and in the profile, small mark in lists.
module.exports = ({ kit: { put, nine, lib, text } }) => {
  const sized = (svg, width, height, more) => ({ svg, width, height, ...more }),
    levels = Array.from({ length: 10 }, (_, i) => i + 1),
    each = (name, make) => Object.fromEntries(levels.map(n => [name + n, make(n)]));
  const figure = (n, w, h) =>
    sized([...String(n)].map((d, i) => put('num-' + d, i * 34, 0)).join(''), w, h, {
      view: [0, 0, n > 9 ? 78 : 44, 60],
    });
  return {
    folder: 'UI',
    pictures: {
      VipButtonInHall0001: 'vip-button',
      VipButtonInHall0002: sized(`<g transform="translate(5 3) scale(.95)">${put('vip-button', 0, 0)}</g>`, 216, 108),
      VIPText: 'vip-word',
      ...each('vipLevelNum000', n => figure(n, n > 9 ? 78 : 52, n > 9 ? 60 : 71)),
      ...each('vipLevelTitle', n =>
        sized(
          nine('vip', 0, 0, 146, 40) +
            lib('crown', 12, 8, 26, { line: 2 }) +
            text('VIP ' + n, 91, 29, 20, { wide: 2.5, glow: '#45206E' }),
          146,
          40,
        ),
      ),
      img_public_vipIcon: sized(lib('crown', 0, 0, 34, { line: 2 }), 34, 34),
      ...each('img_publicNum', n => sized(put('num-' + (n % 10), 0, 0), 22, 30, { view: [0, 0, 44, 60], pixels: 2 })),
    },
  };
};
