// What covers the game while a screen loads: garden, caption, three dots, and one of several little scenes, drawn by
// lot.
const { frames } = require('./draw/shapes');
const { posed } = require('../art/tools/posed');
const cast = require('../art/tools/cast');

module.exports = ({ kit, say }) => {
  const { put, lib, text } = kit,
    sized = (svg, width, height, more) => ({ svg, width, height, ...more });
  // soles on y
  const standing = (sex, worn, x, y, scale, pose) => posed(sex, worn, x, y + 37 * scale, scale, pose);
  const ground = 320; // of the scenes: 16 above the lower edge
  const sekar = { ...cast.sekar, weapon: '', wing: '' },
    bimo = { ...cast.bimo, weapon: '' };
  const scenes = {
    pic_1: { expression: 'mock-loading#pic_1@316,216,732,336' },
    // what flies up comes down on somebody
    pic_2: sized(
      `${put('ant-shadow', 60, ground - 8, 250)}${put('ant-shadow', 470, ground - 8, 190)}` +
        `${put('mushroom', 24, ground - 96, 100)}${put('flowers', 610, ground - 66, 110)}\n` +
        `      ${lib('watermelon', 300, 30, 96, { line: 4.5, turn: -20 })}` +
        `<path d="M236 206Q262 120 306 92M220 172Q240 110 284 70" fill="none" stroke="#fff" stroke-width="7" ` +
        `stroke-linecap="round"/>\n` +
        `      ` +
        standing('boy', cast.bimo, 178, ground, 0.86, { far: -42, lean: -7, legNear: 12, head: -8, near: -20 }) +
        `${standing('girl', sekar, 560, ground, 0.86, { flip: true, head: -12, near: 130, far: -130, legFar: -10 })}`,
      732,
      336,
    ),
    pic_3: sized(
      `${put('ant-shadow', 210, ground - 8, 310)}${put('bush', 20, ground - 94, 180)}` +
        `${put('lamp-post', 640, ground - 120, 60)}\n` +
        `      ${lib('pot-of-food', 290, ground - 150, 150, { line: 5 })}` +
        [0, 2]
          .map(
            i =>
              `<path d="M${328 + i * 38} 152q-14 -18 0 -34t0 -34" fill="none" stroke="#fff" stroke-width="8" ` +
              `stroke-linecap="round" opacity=".85"/>`,
          )
          .join('') +
        `\n` +
        `      ${standing('girl', sekar, 206, ground, 0.84, { far: -50, head: 6, lean: 5 })}` +
        `${standing('boy', bimo, 528, ground, 0.84, { flip: true, near: 60, far: -60, head: 8 })}` +
        `${lib('hot-pepper', 334, 84, 62, { line: 4, turn: 30 })}`,
      732,
      336,
    ),
    pic_4: sized(
      `${put('cloud-b', 40, 60, 150)}${put('cloud-b', 540, 110, 130)}` +
        `<path d="M20 250C120 300 230 290 300 210" fill="none" stroke="#fff" stroke-width="7" ` +
        `stroke-linecap="round" stroke-dasharray="2 22"/>\n` +
        `      <g transform="translate(410 190) rotate(-14) scale(2.1)">` +
        `${kit.portrait('girl', sekar, -14, 30, 0.27)}${kit.portrait('boy', bimo, 14, 36, 0.27)}` +
        `<path d="M-74-20L86 10L-36 44L-26 17Z" fill="#fff" stroke="#3A1828" stroke-width="3.4" ` +
        `stroke-linejoin="round"/><path d="M-26 17L86 10L-36 44Z" fill="#C9D8EC"/>` +
        `<path d="M-74-20L86 10L-26 17Z" fill="none" stroke="#3A1828" stroke-width="2.4" stroke-linejoin="round"/>` +
        `</g>${put('gull', 600, 30, 90)}`,
      732,
      336,
    ),
  };
  return {
    folder: 'UI',
    pictures: {
      yfn2: { expression: 'mock-loading#yfn2@0,0,1365,768', pixels: 0.8 },
      loading: sized(text(say('Memuat', 'Đang tải', '加载中'), 2, 33, 30, { at: 'start' }), 148, 44),
      ...frames('po_', 3, (_, i) =>
        sized([0, 1, 2].map(k => put(k <= i ? 'dot-on' : 'dot-off', k * 26, 0)).join(''), 72, 20),
      ),
      ...scenes,
    },
  };
};
