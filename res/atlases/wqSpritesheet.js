// Weapons, their shells in flight, what they leave in the ground, and their explosions.
const { INK, path, star } = require('./draw/shapes'),
  { explosion, bit, chips } = require('./draw/shells');
const { crater } = require('./draw/crater');

// A shell's picture is 160 wide and shown at 50, the grenade's at 40.
const burst = (prefix, radius, how, shown = 50) =>
  explosion(prefix, 11, { shell: [160, 160], shown: shown / 160, scale: 3, at: [30, 80], radius, ...how });

const FIRE = ['#F0762C', '#FFC93C', '#FFF6D8'],
  SMOKE = ['#FFB24A', '#D9C2A2', '#D9791C', '#A98D70'];
const stars = colours => bit(i => path(star(0, 0, 5, 1.25, 0.58, -Math.PI / 2), colours[i % colours.length], 0.35));
const rind = bit(i =>
  i % 3
    ? path('M-1.2-.1A1.2 1.2 0 0 0 1.2-.1L.9-.4H-.9Z', '#3DA35A', 0.35) +
      path('M-.9-.15A.9 .8 0 0 0 .9-.15Z', '#EF4459')
    : path('M0-.7C.5-.2 .5 .6 0 .7C-.5 .6-.5-.2 0-.7Z', INK),
);
const leaf = bit(i =>
  i % 2
    ? path('M-1.3 .2C-.6-.9 .6-.9 1.3 .2C.4 .5-.4 .5-1.3 .2Z', '#3DA35A', 0.35)
    : path('M-.8-.8H.8V.8H-.8Z', '#FFB72E', 0.35) + path('M-.4 0H.4', 'none', 0, ' stroke="#D9791C" stroke-width=".3"'),
);
const flake = bit(i =>
  i % 2
    ? `<g fill="none" stroke-linecap="round">${[
        ['#3A1828', 0.85],
        ['#fff', 0.4],
      ]
        .map(([c, w]) => `<path d="M0-1V1M-.87-.5L.87 .5M-.87 .5L.87-.5" stroke="${c}" stroke-width="${w}"/>`)
        .join('')}</g>`
    : path('M0-1L.8 0L0 1L-.8 0Z', '#9ADCFF', 0.35),
);
const splinter = bit(i =>
  path(i % 2 ? 'M-1.4-.3L1.2-.5L1.5 .1L-1 .5Z' : star(0, 0, 5, 1.15, 0.55), i % 2 ? '#B5763F' : '#FFE08A', 0.35),
);

// Shells: 160 × 160, drawn at half of that, since they are never seen larger.
const shell = (svg, more) => ({ svg, width: 160, height: 160, pixels: 0.6, ...more });
const ball = (fill, shade, marks) =>
  `<circle cx="80" cy="80" r="74" fill="${INK}"/><circle cx="80" cy="80" r="65" fill="${shade}"/>` +
  `<path d="M15 80A65 65 0 0 1 145 80C145 118 116 130 80 130S15 118 15 80Z" fill="${fill}"/>${marks}` +
  `<path d="M38 52A50 50 0 0 1 70 30" fill="none" stroke="#fff" stroke-opacity=".75" stroke-width="11" ` +
  `stroke-linecap="round"/>`;
const stripes = colour =>
  [-44, -16, 14, 42]
    .map(
      (x, i) =>
        `<path d="M${80 + x * 0.5} ${18 + Math.abs(x) * 0.2}C${80 + x * 1.3} 50 ${80 + x * 1.3} 108 ` +
        `${80 + x * 0.5} ${142 - Math.abs(x) * 0.2}" fill="none" stroke="${colour}" stroke-width="11" ` +
        `stroke-linecap="round"/>`,
    )
    .join('');
const melon = ball('#58BE3F', '#2B8A3E', stripes('#1B7A52'));
const snow = ball(
  '#F4FBFF',
  '#9ADCFF',
  '<path d="M104 62h0M118 88h0M92 100h0M56 92h0M76 66h0" stroke="#9ADCFF" stroke-width="12" stroke-linecap="round"/>',
);
const arrow = (shaft, feathers, tip) =>
  `<g stroke="${INK}" stroke-width="9" stroke-linejoin="round"><path d="M30 72H196V88H30Z" fill="${shaft}"/>` +
  `<path d="M10 52L44 52L62 72V88L44 108H10L24 80Z" fill="${feathers}"/>` +
  `<path d="M188 50L234 80L188 110L198 80Z" fill="${tip}"/></g>`;
const rocket =
  `<g stroke="${INK}" stroke-width="9" stroke-linejoin="round">` +
  `<path d="M40 50L10 22H52L78 50ZM40 110L10 138H52L78 110Z" fill="#B11F45"/>` +
  `<path d="M30 46H104C136 48 148 66 152 80C148 94 136 112 104 114H30C22 92 22 68 30 46Z" fill="#EF4459"/></g>\n` +
  `<path d="M34 92H142C134 102 122 109 104 110H34Z" fill="#B11F45"/><path d="M62 46H84V114H62Z" fill="#FFF0CF"/>` +
  `<path d="M62 92H84V110H62Z" fill="#E2A863"/>` +
  `<circle cx="116" cy="78" r="12" fill="#9ADCFF" stroke="${INK}" stroke-width="7"/>` +
  `<path d="M96 58H112" stroke="#FF9FA0" stroke-width="7" stroke-linecap="round"/>`;

module.exports = ({ kit }) => {
  const { lib, put, box } = kit,
    own = (name, size = 150, more = {}) => lib(name, (160 - size) / 2, (160 - size) / 2, size, { line: 8, ...more }),
    sign = name => lib(name, 88, 84, 70, { line: 7 });
  const part = (name, turn = 0) => {
    const b = box(name),
      k = 150 / Math.max(b[2], b[3]);
    return `<g transform="rotate(${turn} 80 80)">${put(name, 80 - (b[2] * k) / 2, 80 - (b[3] * k) / 2, b[2] * k)}</g>`;
  };
  const rim = (outer, inner, glow) =>
    `<g transform="translate(112 112)">${path(star(0, 0, 22, 108, 96, 0, 0.04), outer)}` +
    `<circle r="88" fill="${inner}"/>` +
    `<circle r="83" fill="none" stroke="${glow}" stroke-width="6" stroke-dasharray="22 17 8 30" ` +
    `stroke-linecap="round"/></g>`;
  return {
    folder: 'GAME',
    pictures: {
      xg0: shell(melon),
      xg1: shell(melon + sign('fire')),
      bl0: shell(own('pineapple')),
      bl1: shell(own('pineapple') + sign('high-voltage')),
      grenade: shell(own('bomb')),
      grenade0: shell(own('bomb')),
      grenade1: shell(own('bomb') + sign('snowflake')),
      missile0: shell(part('weapon-bamboo-cannon')),
      missile1: shell(own('rocket')),
      daodan01: shell(rocket),
      mallet: shell(part('weapon-mallet')),
      xq: shell(snow),
      bow0: shell(own('bow-and-arrow')),
      jian0: shell(arrow('#B5763F', '#35A3EE', '#DDD5CC'), { width: 240 }),
      jian1: shell(arrow('#B5763F', '#EF4459', '#FFB72E') + lib('fire', 176, 16, 70, { line: 7 }), { width: 240 }),
      k1: crater(kit.put('crater-hole', 0, 0), 160),
      k0: crater(kit.put('crater-rim', 0, 0), 224),
      xgk0: crater(rim('#45202A', '#7A2436', '#FF7A84'), 224),
      xqk0: crater(rim('#2C4A78', '#4E8FC4', '#F4FBFF'), 224),
      ...burst('xgbz00', 80, {
        burst: ['#EF4459', '#FF9FA0', '#FFF0CF'],
        puffs: ['#EF6472', '#FFC2BC', '#B11F45', '#DE8C8C'],
        seed: 5,
        bits: rind,
        count: 11,
      }),
      ...burst('mc00', 70, {
        burst: ['#FFB72E', '#FFE08A', '#FFFFFF'],
        puffs: ['#E9C79A', '#EBDCC4', '#B58A5C', '#BDA589'],
        seed: 8,
        bits: splinter,
      }),
      ...burst('ddbz00', 80, { burst: FIRE, puffs: SMOKE, seed: 3, bits: chips(['#FFB72E', '#8D8178']) }),
      ...burst(
        'l00',
        75,
        {
          burst: ['#EF4459', '#FFB72E', '#FFF6D8'],
          puffs: ['#F08A4B', '#CFC4BA', '#B9502B', '#958A82'],
          seed: 12,
          bits: stars(['#FFE08A', '#FF9FA0', '#9ADCFF', '#B5EC7E']),
          count: 10,
        },
        40,
      ),
      ...burst('blbz00', 70, {
        burst: ['#D9791C', '#FFD24A', '#FFFBE0'],
        puffs: ['#FFD24A', '#FFF0B0', '#D9991C', '#D6BE78'],
        seed: 21,
        bits: leaf,
        count: 11,
      }),
      ...burst('xq00', 85, {
        burst: ['#35A3EE', '#9ADCFF', '#FFFFFF'],
        puffs: ['#CBEBFB', '#F4FBFF', '#6FB7E4', '#A9D3EC'],
        seed: 30,
        bits: flake,
        count: 10,
      }),
    },
  };
};
