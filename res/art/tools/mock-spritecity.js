const { f, put, lib, trail, terrace, cityTitle, back, menu, energy, loadout, level, save } = require('./kit-copies');

// middle and foot of each level, stars won; the tenth is the boss and larger
const stages = [
  [262, 612, 3],
  [466, 640, 3],
  [674, 604, 3],
  [882, 638, 2],
  [1084, 596, 3],
  [1010, 428, 1],
  [800, 444, 0],
  [592, 446, 0],
  [384, 434, 0],
  [560, 262, 0],
];
const [top, middle, horizon, far, near] = ['#3FB8B0', '#A8EBD0', '#FFF4C8', '#86CDBE', '#76BDB2'];
const sky =
  `<linearGradient id="sky-sprite" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${top}"/>` +
  `<stop offset=".24" stop-color="${middle}"/><stop offset=".42" stop-color="${horizon}"/></linearGradient>` +
  `<rect x="-172" width="1709" height="768" fill="url(#sky-sprite)"/>` +
  `<circle cx="300" cy="150" r="76" fill="#fff" opacity=".25"/><circle cx="300" cy="150" r="46" fill="#FFF8DC"/>` +
  `${put('cloud-a', 70, 150, 150)}${put('cloud-b', 1010, 110, 150)}` +
  `<path d="M-180 280Q20 170 220 262T640 250T1040 236T1550 270V420H-180Z" fill="${far}"/>` +
  `<path d="M-180 310Q120 226 380 300T960 286T1550 290V420H-180Z" fill="${near}"/>`;

// a flower as high as a tree, to the sprites
const giant = (x, foot, height, blossom, size) =>
  `<path d="M${x + 10} ${foot}Q${x - 18} ${foot - height / 2} ${x} ${foot - height}" fill="none" stroke="#4FA884" ` +
  `stroke-width="${f(size / 9)}" stroke-linecap="round"/>` +
  `<path d="M${x} ${foot - height * 0.35}q${size * 0.2} ${-size * 0.42} ${size * 0.56} ${-size * 0.3}` +
  `q${-size * 0.14} ${size * 0.4} ${-size * 0.56} ${size * 0.3}Z" fill="#6CC49A"/>` +
  lib(blossom, x - size / 2, foot - height - size / 2, size, { line: 0 });
const meadow =
  `<path d="M-180 440H1550V768H-180Z" fill="#EE8FBC"/>` +
  `<path d="M-180 704Q300 664 682 704T1550 694V768H-180Z" fill="#DE78AB"/>` +
  terrace('M-180 340C60 310 280 312 390 262C480 222 860 222 960 266C1080 310 1320 306 1550 340', 478, 34, 2.1, [
    '#FBE0EE',
    '#F4AFD0',
    '#C9609A',
    '#8A7A62',
    '#6E6150',
  ]);
const way = trail([
  ...stages.slice(0, 5).map(([x, y]) => [x, y - 12]),
  [1130, 490],
  ...stages.slice(5, 9).map(([x, y]) => [x, y - 12]),
  [396, 306],
  [560, 252],
]);
const road =
  `<path d="${way}" transform="translate(0 5)" fill="none" stroke="#C9609A" stroke-width="26" ` +
  `stroke-linecap="round"/><path d="${way}" fill="none" stroke="#FFF4C8" stroke-width="26" stroke-linecap="round"/>`;
const dust = Array.from({ length: 40 }, (_, i) => `M${(i * 271 + 90) % 1365} ${((i * 137) % 560) + 120}h.1`).join('');
const plants = [
  ['flowers', 330, 530, 84],
  ['kamboja', 562, 540, 40],
  ['flowers', 396, 672, 70],
  ['kamboja', 968, 536, 36],
  ['mushroom', 1200, 600, 52],
  ['kamboja', 690, 340, 32],
  ['flowers', 876, 332, 70],
  ['mushroom', 226, 384, 46],
  ['kamboja', 130, 620, 44],
];

save(
  'mock-spritecity',
  `<g id="map">${sky}${meadow}${giant(88, 420, 150, 'hibiscus', 130)}${giant(1256, 410, 120, 'cherry-blossom', 110)}` +
    `${giant(50, 610, 120, 'sunflower', 110)}${giant(1300, 620, 150, 'hibiscus', 120)}${road}` +
    `${plants.map(plant => put(...plant)).join('')}` +
    `<path d="${dust}" stroke="#fff" stroke-width="6" stroke-linecap="round" opacity=".6"/></g>\n` +
    `${cityTitle('Kota Peri', 360)}\n` +
    `<g id="boss"><ellipse cx="766" cy="286" rx="70" ry="11" fill="#3A1828" opacity=".2"/>` +
    `${put('boss-butterfly', 660, 86, 212)}</g>\n<g id="levels">` +
    stages
      .map(([x, y, stars], i) => {
        const k = i === 9 ? 1.3 : 1.1;
        return level('btnS_level' + (i + 1), '1-' + (i + 1), f(x - 64 * k), f(y - 110 * k), k, { stars, open: i < 7 });
      })
      .join('') +
    `</g>\n${loadout('btnS_PropSkill')}${energy(52, 15)}${back()}${menu(2)}`,
  'Sprite city',
);
