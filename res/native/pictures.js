// Pictures that are shown or needed before the atlases are loaded, a file each.
const { sky } = require('../art/tools/kit-forms'),
  { posed } = require('../art/tools/posed'),
  { ground } = require('../art/tools/ground'),
  { bimo, sekar } = require('../art/tools/cast');
const { crater } = require('../atlases/draw/crater');

module.exports = ({ kit: { put, nine, lib, portrait } }) => {
  const stage = svg => ({ svg, width: 1365, height: 768 }),
    rays = `<g opacity=".3">${put('rays', -118, -430, 1600)}</g>`;
  const far =
    `${put('cloud-a', 40, 120, 230)}${put('cloud-b', 1080, 90, 170)}${put('volcano-smoke', 716, 224, 200)}` +
    `${put('volcano', 230, 282, 920)}${put('hill-far', -220, 446, 840, 260)}${put('hill-far', 800, 446, 800, 260)}` +
    `${put('terraces-near', -260, 410, 760)}${put('terraces-near', 900, 420, 760)}`;
  const land = ground(
    'land',
    [
      [-80, 606],
      [80, 600],
      [300, 604],
      [440, 612],
      [560, 616],
      [682, 614],
      [800, 616],
      [930, 612],
      [1070, 604],
      [1280, 600],
      [1450, 606],
      [1500, 690],
      [1450, 920],
      [680, 940],
      [-100, 920],
      [-150, 690],
    ],
    {
      specks: 70,
      buried:
        put('bone', 200, 700, 80) +
        put('pebble-a', 90, 666, 56) +
        put('fossil', 1130, 680, 62) +
        put('pebble-b', 1240, 664, 40),
    },
  );
  return {
    RunImage: stage(
      `${sky}${rays}${far}${put('palm', -76, 220, 240)}${put('palm', 1210, 240, 230)}${land}` +
        `${posed('boy', bimo, 420, 650, 1.04, { far: -28, head: -6, near: -10 })}` +
        `${posed('girl', { ...sekar, glove: 'glove-red' }, 950, 650, 1.04, { flip: true, far: -4, head: -6 })}\n` +
        `      ${lib('watermelon', 640, 372, 92, { line: 4.5, turn: 24 })}` +
        `<path d="M604 452Q614 430 634 420M584 424Q596 396 622 384" fill="none" stroke="#fff" stroke-width="8" ` +
        `stroke-linecap="round"/>${put('logo', 282, 4, 800)}`,
    ),
    BgLoading: stage(
      `${sky}${far}${put('palm', -76, 220, 240)}${put('palm', 1210, 240, 230)}${land}${put('logo', 342, 34, 680)}`,
    ),
    ProgressBackground: { part: 'bar', width: 640, height: 44 },
    Progress: { part: 'bar-yellow', width: 616, height: 28 },
    Toast: { svg: nine('toast', 0, 0, 1000, 96), width: 1000, height: 96 },
    Icon: {
      svg: put('round-green', 0, 0, 128) + portrait('boy', {}, 60, 177, 0.46),
      width: 128,
      height: 128,
    },
    k1: crater(put('crater-hole', 0, 0), 160),
    trail: {
      svg: '<circle cx="16" cy="16" r="15" fill="#fff"/><path d="M2 20A15 15 0 0 0 30 20Q16 26 2 20Z" fill="#E8E0DC"/>',
      width: 32,
      height: 32,
    },
  };
};
