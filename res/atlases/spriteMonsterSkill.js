// Sprite city: catapult stones, fire balls, blood magic.
const { INK, f, path, star, frames, out, within } = require('./draw/shapes'),
  { explosion, chips, sparks, fireball, boulder } = require('./draw/shells');

// a red circle opens under its victim and bites
const bite = t => {
  const open = out(within(t, 0, 0.3)),
    snap = within(t, 0.35, 0.5),
    gone = 1 - within(t, 0.75, 1),
    x = 90,
    y = 100,
    tooth = (k, up) => {
      const tx = x - 44 + k * 22;
      return (
        `M${tx - 10} ${f(y + up * (54 - 46 * snap))}L${tx} ${f(y + up * (18 - 24 * snap))}L${tx + 10} ` +
        `${f(y + up * (54 - 46 * snap))}Z`
      );
    };
  const ring = (r, c, w) => `<circle cx="${x}" cy="${y}" r="${f(r)}" fill="none" stroke="${c}" stroke-width="${w}"/>`;
  return (
    `<g opacity="${f(gone)}">` +
    `${open > 0.1 ? ring(70 * open, INK, 12) + ring(70 * open, '#EF4459', 6) + ring(54 * open, '#FF9FA0', 3) : ''}` +
    `${open > 0.6 ? path([0, 1, 2, 3, 4].map(k => tooth(k, -1) + tooth(k, 1)).join(''), '#FFF0CF', 5) : ''}` +
    (snap > 0.9
      ? path(star(x, y, 10, 60 * (1 - within(t, 0.5, 0.8)), 26 * (1 - within(t, 0.5, 0.8)), t * 3), '#EF4459', 4)
      : '') +
    `</g>`
  );
};
module.exports = ({ kit: { put, box, portrait } }) => ({
  folder: 'COPYGAME',
  pictures: {
    ...frames('投石车子弹00', 6, (_, i) => ({ svg: boulder(i, 6, 200), width: 200, height: 200, pixels: 0.5 })),
    ...explosion('投石车子弹爆炸00', 16, {
      shell: [200, 200],
      shown: 0.3,
      scale: 1.2,
      at: [100, 0],
      burst: ['#D9791C', '#FFD24A', '#fff'],
      puffs: ['#D8CEC6', '#E9E2DB', '#9A8C82', '#BDB0A6'],
      bits: chips(['#A89A90', '#7C6F68']),
      seed: 14,
      count: 12,
    }),
    ...frames('精灵巫师火球00', 5, (_, i) => ({
      svg: fireball(i, 5, [110, 74], ['#23B5A8', '#9FF0D8', '#fff']),
      width: 110,
      height: 74,
    })),
    ...explosion('精灵巫师火球爆炸00', 16, {
      shell: [110, 74],
      shown: 1,
      scale: 1.2,
      at: [30, 20],
      burst: ['#23B5A8', '#9FF0D8', '#fff'],
      puffs: ['#7FE0CC', '#CFF5EC', '#23938A', '#8CCBC0'],
      bits: sparks(['#FFE08A', '#9FF0D8']),
      seed: 19,
    }),
    ...frames('血精灵巫师子弹爆炸00', 14, t => ({ svg: bite(t), width: 180, height: 180 })),
    wizard: {
      svg: ['antenna-far', 'antenna-near', 'head'].map(n => put('ant-sprite-' + n, ...box('ant-sprite-' + n))).join(''),
      view: [-108, -330, 230, 230],
      width: 160,
      height: 160,
    },
  },
});
