// Spider city: stones, webs, thorns out of the ground.
const { INK, f, path, frames, polar, out, within } = require('./draw/shapes'),
  { explosion, chips, boulder } = require('./draw/shells');

const threads = (x, y, r, turn = 0, stroke = '#fff', w = 4) => {
  const n = 8,
    at = (k, s) =>
      polar(x, y, turn + (k * 2 * Math.PI) / n, r * s)
        .map(f)
        .join(' '),
    d =
      Array.from({ length: n }, (_, k) => `M${x} ${y}L${at(k, 1)}`).join('') +
      [0.34, 0.62, 0.88]
        .map(s =>
          Array.from(
            { length: n },
            (_, k) =>
              `M${at(k, s)}Q${polar(x, y, turn + ((k + 0.5) * 2 * Math.PI) / n, r * s * 0.78)
                .map(f)
                .join(' ')} ${at(k + 1, s)}`,
          ).join(''),
        )
        .join('');
  return (
    `<path d="${d}" fill="none" stroke="${stroke}" stroke-width="${w}" stroke-linecap="round" ` +
    `stroke-linejoin="round"/>`
  );
};
// opens over its victim, then tears; shown twice as large, its middle 20 and -20 beside the shell's corner
const web = t => {
  const r = 46 * out(within(t, 0, 0.4)),
    x = 75 + 5,
    y = 75 + 25;
  return (
    `<g opacity="${f(1 - within(t, 0.7, 1))}">${threads(x, y, r, t * 0.3, INK, 7)}` +
    `${threads(x, y, r, t * 0.3, '#fff', 3.5)}</g>`
  );
};
// thorns shoot up one after the other and sink again
const thorns = t =>
  [
    [50, 84, 0],
    [26, 58, 0.12],
    [80, 70, 0.06],
    [108, 50, 0.16],
    [132, 30, 0.22],
  ]
    .map(([x, h, late]) => {
      const up = out(within(t, late, late + 0.22)) * (1 - within(t, 0.66, 0.95)),
        y = 118;
      return up < 0.05
        ? ''
        : path(
            `M${x - 15} ${y}Q${x - 5} ${f(y - h * up * 0.6)} ${x + 6} ${f(y - h * up * 1.25)}Q${x + 8} ` +
              `${f(y - h * up * 0.5)} ${x + 15} ${y}Z`,
            '#8A5BB0',
            5,
          ) +
            `<path d="M${x + 3} ${f(y - h * up * 0.9)}Q${x + 6} ${f(y - h * up * 0.4)} ${x + 11} ` +
            `${y - 3}H${x + 3}Z" fill="#5F3A82"/>`;
    })
    .join('') + path(`M8 120Q80 ${f(104 - 8 * Math.sin(Math.PI * t))} 152 120Q80 134 8 120Z`, '#7A4A2E', 4);

module.exports = ({ kit: { put } }) => ({
  folder: 'COPYGAME',
  pictures: {
    ...frames('石头子弹b', 6, (_, i) => ({ svg: boulder(i, 6, 60), width: 60, height: 60 })),
    ...explosion('石头爆炸b', 16, {
      shell: [60, 60],
      shown: 1,
      scale: 1.2,
      at: [20, -10],
      burst: ['#A89A90', '#D8CEC6', '#fff'],
      puffs: ['#C9BBAE', '#E2D8CE', '#8E8078', '#B3A69B'],
      bits: chips(['#A89A90', '#7C6F68']),
      seed: 4,
      count: 12,
    }),
    蜘蛛网子弹: {
      svg:
        `<circle cx="30" cy="30" r="25" fill="#F4FBFF" stroke="${INK}" stroke-width="6"/>` +
        `<g transform="translate(6 6) scale(.8)">${threads(30, 30, 28, 0.3, '#B9C6DA', 3.4)}</g>`,
      width: 60,
      height: 60,
    },
    ...frames('蜘蛛网爆炸', 8, t => ({ svg: web(t), width: 150, height: 150, pixels: 1.6 })),
    ...frames('地刺效果', 14, t => ({ svg: thorns(t), width: 160, height: 132 })),
    s2: { svg: put('monster-spider-archer', 0, 0), view: [58, 20, 150, 150], width: 90, height: 90 },
  },
});
