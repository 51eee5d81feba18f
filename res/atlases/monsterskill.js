// Copies and the first lesson: what comes out of clouds, eyes that fly, eggs, shells of the sky city and the dragon.
const { INK, f, path, star, frames, around, polar, random, within } = require('./draw/shapes'),
  { explosion, drops, chips, sparks, fireball, appear } = require('./draw/shells'),
  crawlers = require('../skeletons/worm');

// of the caterpillar that crawls through the city
const caterpillarHead = kit => {
  const { pictures } = crawlers(kit).worm,
    part = name => pictures['worm/' + name].svg;
  return (
    `<g transform="translate(106 186) scale(.84)">${part('link3')}${part('feeler')}` +
    `<g transform="translate(42 -4)">${part('feeler')}</g>${part('caterpillar')}` +
    `<g transform="translate(-56 -136)">${part('eyes')}</g></g>`
  );
};

// an eyeball with leaf wings; `wide` opens its lid, `charge` gathers light
function eye(i, n, { wide = 0, charge = 0 } = {}) {
  const flap = Math.sin((i / n) * 2 * Math.PI),
    y = 62 - 4 * flap,
    wing = side =>
      `<g transform="translate(${80 + side * 34} ${y}) scale(${side} 1) rotate(${f(-18 + 26 * flap)})">` +
      `${path('M0 0C14-34 44-38 52-22C40-24 40-12 46-4C34-8 30 4 32 12C20 8 8 12 0 8Z', '#A45CD6', 6)}` +
      `<path d="M6 2Q22-14 40-18" fill="none" stroke="#6F35A0" stroke-width="4" stroke-linecap="round"/></g>`;
  const lid = (1 - wide) * 12;
  return (
    wing(-1) +
    wing(1) +
    `<circle cx="80" cy="${f(y)}" r="40" fill="#fff" stroke="${INK}" stroke-width="7"/>` +
    `<path d="M43 ${f(y + 12)}A38 38 0 0 0 117 ${f(y + 12)}Q80 ${f(y + 30)} 43 ${f(y + 12)}Z" fill="#D9C8E8"/>` +
    `<circle cx="72" cy="${f(y + 3)}" r="${f(19 + 3 * wide)}" fill="#F0762C"/>` +
    `<circle cx="70" cy="${f(y + 3)}" r="${f(11 - 3 * wide)}" fill="${INK}"/>` +
    `<circle cx="65" cy="${f(y - 4)}" r="5" fill="#fff"/>\n` +
    `    <path d="M40 ${f(y - 2)}A41 41 0 0 1 120 ${f(y - 2)}Q80 ${f(y - 30 + lid)} 40 ${f(y - 2)}Z" ` +
    `fill="#A45CD6" stroke="${INK}" stroke-width="6" stroke-linejoin="round"/>` +
    (charge
      ? around(8, a => {
          const [px, py] = polar(70, y + 3, a + i, 44 * (1 - charge) + 20);
          return path(star(px, py, 4, 9 * charge + 3, 3), '#FFE08A', 2);
        })
      : '')
  );
}
// goods appear in a glitter
const glitter = t => {
  const rnd = random(31);
  return (
    Array.from({ length: 12 }, (_, k) => {
      const life = within(t, 0.05 * k, 0.05 * k + 0.45),
        r = 16 * Math.sin(Math.PI * life) * (0.6 + 0.5 * rnd()),
        [x, y] = polar(60, 60, k * 2.4, 10 + 42 * rnd() * (0.4 + life));
      return r > 1 ? path(star(x, y, 4, r, r * 0.25), k % 3 ? '#FFE08A' : '#FFFFFF') : '';
    }).join('') +
    (t < 0.5 ? path(star(60, 60, 8, 46 * Math.sin(Math.PI * t * 2), 12 * Math.sin(Math.PI * t * 2)), '#FFF6D8') : '')
  );
};
const spit = (i, n) => {
  const w = Math.sin((i / n) * 6.283) * 6,
    drop = (x, y, r) => `<circle cx="${x}" cy="${f(y)}" r="${r}" fill="#58BE3F" stroke="${INK}" stroke-width="9"/>`;
  return (
    drop(186, 60 - w, 12) +
    drop(142, 62 + w, 17) +
    path(`M14 60C16 24 62 ${f(18 + w)} 92 36L124 ${f(58 + w)}L92 84C62 ${f(102 - w)} 16 96 14 60Z`, '#58BE3F', 10) +
    '<path d="M24 68C34 92 66 92 90 78L108 64C80 74 46 76 24 68Z" fill="#2B8A3E"/>' +
    '<path d="M34 46Q46 34 62 36" fill="none" stroke="#B5EC7E" stroke-width="9" stroke-linecap="round"/>'
  );
};

const EGGS = [
  ['#FF9FA0', '#EF4459'],
  ['#9ADCFF', '#35A3EE'],
  ['#FFE08A', '#FFB72E'],
  ['#B5EC7E', '#58BE3F'],
  ['#DDB1F5', '#A45CD6'],
  ['#FFF0CF', '#F0762C'],
];
const shape = 'M60 8C88 8 106 48 106 72A46 40 0 0 1 14 72C14 48 32 8 60 8Z';
const egg = ([light, strong], k) =>
  `<path d="${shape}" fill="${light}" stroke="${INK}" stroke-width="7"/><g fill="${strong}">` +
  (k % 2
    ? '<path d="M16 62L32 76L46 62L60 76L74 62L88 76L104 62V78L88 90L74 78L60 90L46 78L32 90L16 78Z"/>'
    : '<circle cx="40" cy="56" r="9"/><circle cx="76" cy="48" r="11"/><circle cx="58" cy="82" r="12"/>' +
      '<circle cx="88" cy="82" r="8"/><circle cx="30" cy="84" r="7"/>') +
  `</g><path d="M38 34Q46 22 56 20" fill="none" stroke="#fff" stroke-width="8" stroke-linecap="round"/>`;
const halo = ([light]) =>
  `<g transform="translate(15 15)">` +
  `<path d="${shape}" fill="none" stroke="${light}" stroke-width="34" stroke-linejoin="round" opacity=".35"/>` +
  `<path d="${shape}" fill="none" stroke="#fff" stroke-width="14" stroke-linejoin="round" opacity=".8"/></g>`;

// a monster as it looks out of its portrait's window, which is a little smaller and has round corners
const face = (svg, [x, y, size], pixels) => ({
  svg:
    `<clipPath id="window"><rect x="${f(x + size * 0.03)}" y="${f(y + size * 0.06)}" width="${f(size * 0.94)}" ` +
    `height="${f(size * 0.91)}" rx="${f(size * 0.2)}"/></clipPath><g clip-path="url(#window)">${svg}</g>`,
  view: [x, y, size, size],
  width: pixels,
  height: pixels,
});

module.exports = ({ kit }) => {
  const { put, lib } = kit,
    sized = (svg, width, height = width, more) => ({ svg, width, height, ...more }),
    each = (name, draw, size) => Object.fromEntries(EGGS.map((c, k) => [name + (k + 1), sized(draw(c, k), size)]));
  return {
    folder: 'COPYGAME',
    pictures: {
      ...frames('star00', 8, t => sized(glitter(0.04 + t * 0.9), 120)),
      ...frames('yun00', 6, (_, i) => ({
        svg: appear((i + 0.5) / 6, 240, 180),
        view: [-14, -16, 268, 212],
        width: 268,
        height: 212,
      })),
      ...frames('eye1000', 6, (_, i) => sized(eye(i, 6), 160, 124)),
      ...frames('eye2000', 6, (t, i) => sized(eye(i, 6, { wide: Math.min(1, t * 1.5), charge: t }), 160, 124)),
      ...frames('pd000', 4, (_, i) => sized(fireball(i, 4, [86, 60], ['#A45CD6', '#DDB1F5', '#fff']), 86, 60)),
      ...explosion('bz00', 8, {
        shell: [86, 60],
        shown: 1,
        scale: 1.2,
        at: [120, -100],
        burst: ['#A45CD6', '#DDB1F5', '#fff'],
        puffs: ['#C99BE8', '#E6D3F2', '#8D5BB5', '#B79BCB'],
        bits: sparks(['#FFE08A', '#DDB1F5']),
        seed: 2,
      }),
      ...frames('tx700', 4, (_, i) => sized(spit(i, 4), 210, 120, { pixels: 0.5 })),
      ...explosion('yt00', 8, {
        shell: [210, 120],
        shown: 0.3,
        scale: 1.2,
        at: [110, 20],
        burst: ['#2B8A3E', '#58BE3F', '#D8F7B0'],
        puffs: ['#7CCB5C', '#C6E8A8', '#2B8A3E', '#7FAF6C'],
        bits: drops(['#58BE3F', '#B5EC7E']),
        seed: 6,
      }),
      ...frames('qiu000', 5, (_, i) => sized(fireball(i, 5, [170, 110], ['#EF4459', '#FFB72E', '#FFF6D8']), 170, 110)),
      ...explosion('xsbz00', 8, {
        shell: [170, 110],
        shown: 0.8,
        scale: 1.2,
        at: [110, 20],
        burst: ['#EF4459', '#FFB72E', '#FFF6D8'],
        puffs: ['#F08A4B', '#D9C2A2', '#B9502B', '#A98D70'],
        bits: chips(['#FFB72E', '#5B4A48']),
        seed: 9,
      }),
      ...each('egg', egg, 120),
      ...each('光egg', halo, 150),
      星星: sized(path(star(30, 30, 4, 29, 8), '#FFE08A', 3), 60),
      // the city's monster beside the fighters
      btnS_btUIHeadBtn1: sized(put('head-foe', 0, 0, 96), 96),
      btnS_btUIHeadBtn2: sized(put('head-turn', 0, 0, 96), 96),
      '120x120毛虫1': face(caterpillarHead(kit), [0, 0, 120], 120),
      // and the bosses of teams
      s1: face(put('boss-spider-emperor', 0, 0), [60, 10, 300], 87),
      boss3: face(put('boss-butterfly', 0, 0), [95, 15, 230], 87),
    },
  };
};
