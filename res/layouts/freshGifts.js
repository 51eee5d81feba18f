// A new level, and what it gives. Both popups stand on one ground; the stars fly from their places.
const up = 'mock-levelup',
  gift = 'mock-levelgift',
  origin = [334, 76],
  slots = [0, 1, 2];
module.exports = ({ kit: { put } }) => ({
  folder: 'UI',
  pictures: {
    ...Object.fromEntries(
      [...'0123456789'].map(d => ['levelNum' + d, { svg: put('num-' + d, 0, 0, 88), width: 88, height: 120 }]),
    ),
    gift3: { from: up, id: 'title' },
    gift2: { from: up, id: 'bg2' },
    gift5: { from: up, id: 'bg3' },
    gift0: { from: gift, id: 'title' },
    gift1: { from: gift, id: 'levelBg' },
    gift4: { from: gift, id: 'levelUp' },
    qd15: 'slot:188x204',
    gift6: 'star',
    giftGround: { from: up, id: 'bg' },
  },
  screens: {
    freshGifts: {
      from: gift,
      origin,
      items: {
        bg: 'bg',
        title: 'title',
        levelBg: 'levelBg',
        levelUp: 'levelUp',
        level: 'level',
        bg2: [29, 271, 638, 210],
        bg3: [178, 136, 340, 360], // the toast of the mission that brought the level hides stars, not the number
        txt_level: [321, 336, 54, 74],
        ...Object.fromEntries(
          slots.flatMap(i => [
            ['box' + i, [52 + 202 * i, 288, 188, 204]],
            ['goodsImg' + i, [92 + 202 * i, 300, 108, 108]],
            ['num' + i, `num${i} 90`],
            ['name' + i, `name${i} 176`],
          ]),
        ),
        ...Object.fromEntries([0, 1, 2, 3, 4, 5, 6].map(i => ['star' + i, 'star' + i])),
      },
    },
  },
});
