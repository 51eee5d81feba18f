// Pictures that every fight shows by name: bars, digits, marks over the ants, banners, win and loss.
const { INK, f, star, path, frames, around, random, cloud } = require('./draw/shapes'),
  dragon = require('../skeletons/dragon');

// the clock of a turn; in the last seconds it rings. Its middle is the middle of the picture, where the digits stand.
const clock = (put, turn, alarm) =>
  `<g transform="rotate(${turn} 68 64)${alarm ? ' translate(6.8 6.4) scale(.9)' : ''}">` +
  `${put('clock', 3.4, -2.5, 129.2)}` +
  (alarm
    ? `<circle cx="68" cy="64" r="36.5" fill="#B11F45"/>` +
      `<path d="M32 64A36 36 0 0 1 104 64C88 50 48 50 32 64Z" fill="#EF4459"/>`
    : '') +
  `</g>` +
  (alarm
    ? around(
        2,
        (a, i) =>
          `<path d="M${i ? 6 : 130} 44q${i ? -5 : 5} 14 0 28" fill="none" stroke="${INK}" stroke-width="5" ` +
          `stroke-linecap="round"/>`,
      )
    : '');

// a ray of the victory: stars that run outwards along a beam; its foot is the middle of the clip
function ray(i, n) {
  const beam =
    `<linearGradient id="beam" gradientUnits="userSpaceOnUse" x1="0" y1="240" x2="0" y2="8">` +
    `<stop offset="0" stop-color="#FFE08A" stop-opacity=".7"/><stop offset="1" stop-color="#FFE08A" stop-opacity="0"/>` +
    `</linearGradient><path d="M60 380L10 8H110Z" fill="url(#beam)"/><path d="M60 380L38 8H82Z" fill="url(#beam)"/>`;
  return (
    beam +
    [0, 1, 2]
      .map(k => {
        const t = (i / n + k / 3) % 1,
          r = 6 + 17 * Math.sin(Math.PI * t);
        return path(
          star(60 + 10 * Math.sin(t * 9 + k), 330 - 300 * t, 5, r, r * 0.48, t * 5 - 1.57),
          ['#FFB72E', '#FF9C5C', '#FFE08A'][k],
          5,
        );
      })
      .join('')
  );
}
// Rain, falling a whole step in one loop. It stands at the right of its picture: one screen shows it left of its
// cloud's middle, one right below.
function rain(i, n) {
  const rnd = random(4);
  return Array.from({ length: 26 }, () => {
    const x = 172 + 230 * rnd(),
      y = (rnd() + i / n) % 1,
      long = 16 + 12 * rnd(),
      fade = Math.min(1, y * 6, (1 - y) * 5);
    return (
      `<path d="M${f(x - y * 14)} ${f(y * 216 + 4)}l${f(-long * 0.2)} ${f(long)}" stroke="#9ADCFF" stroke-width="5" ` +
      `stroke-linecap="round" opacity="${f(fade * 0.95)}"/>`
    );
  }).join('');
}

// the first lesson's dragon, as it flies there
const dragonHead = kit => {
  const { pictures } = dragon(kit).dragon,
    part = name => pictures['dragon/' + name].svg;
  return (
    `<g transform="translate(112 128) scale(.36)">${part('mane')}${part('jaw')}${part('head')}` +
    `<g transform="translate(-212 -250)">${part('eyes')}</g></g>`
  );
};

module.exports = ({ kit, say }) => {
  const { lib, put, nine, text, portrait, stroke2 } = kit;
  const sized = (svg, width, height, more) => ({ svg, width, height, ...more });
  const title = (s, x, y, size, colour = '#FFE08A', glow = '#6E1236') =>
    text(s, x, y, size, { fill: INK, glow: INK, wide: size * 0.14 }) +
    text(s, x, y, size, { fill: colour, glow, wide: size * 0.075 });
  const digit = name => ({ svg: put(name, 0, 0), view: [3, 0, 38, 60], width: 33, height: 52 });
  const wings =
    `<g stroke="${INK}" stroke-width="5" stroke-linejoin="round">` +
    `<path d="M44 96C10 70 0 92 8 108C0 116 10 130 44 120Z" fill="#F4FBFF"/>` +
    `<path d="M96 96C130 70 140 92 132 108C140 116 130 130 96 120Z" fill="#F4FBFF"/></g>`;
  const stone =
    `<ellipse cx="70" cy="140" rx="66" ry="9" fill="${INK}" opacity=".28"/>` +
    `<g stroke="${INK}" stroke-width="6" stroke-linejoin="round">` +
    `<path d="M22 138V62A48 48 0 0 1 118 62V138Z" fill="#BDB2A8"/><path d="M10 122H130V142H10Z" fill="#8D8178"/>` +
    `</g>\n` +
    `    <path d="M25 100H115V119H25Z" fill="#8D8178"/>` +
    `<path d="M38 50A36 36 0 0 1 62 26" fill="none" stroke="#fff" stroke-width="7" stroke-linecap="round"/>` +
    `${put('kamboja', 44, 44, 52)}` +
    `<path d="M92 24L82 42L90 52L82 64" fill="none" stroke="#8D8178" stroke-width="5" stroke-linecap="round" ` +
    `stroke-linejoin="round"/>`;
  return {
    folder: 'GAME',
    pictures: {
      // bars and marks
      dz50: 'map-bar',
      dz51: 'map-bar-hp',
      dz52: 'map-bar-points',
      dz63: 'anger-track',
      dz66: 'anger-ring',
      dz62: sized(put('anger-core', 0, 0) + lib('fire', 18, 14, 60, { line: 3.5 }), 96, 96),
      focus: sized(put('turn-arrow', 0, 0, 72), 72, 82),
      jndbox: 'skill',
      麻痹: sized(put('round-purple', 0, 0, 50) + lib('high-voltage', 9, 7, 32, { line: 2.5 }), 50, 50, { pixels: 2 }),
      枷锁: sized(put('round-grey', 0, 0, 50) + lib('chains', 9, 7, 32, { line: 2.5 }), 50, 50, { pixels: 2 }),
      die: sized(
        `<ellipse cx="70" cy="14" rx="30" ry="8" fill="none" stroke="${INK}" stroke-width="11"/>` +
          `<ellipse cx="70" cy="14" rx="30" ry="8" fill="none" stroke="#FFE08A" stroke-width="5"/>${wings}` +
          `${portrait('boy', {}, 68, 156, 0.36)}`,
        140,
        150,
      ),
      tombstone: sized(stone, 140, 165),
      img_monster1: sized(dragonHead(kit), 80, 80, { pixels: 1.5 }),
      // digits: cropped, since they are laid a full width apart; most are shown at half their size, where more pixels
      // would fray
      ...Object.fromEntries([...'0123456789'].map(d => ['num' + d, digit('num-' + d)])),
      numadd: digit('num-add'),
      numdec: digit('num-dec'),
      fb60: { svg: put('num-colon', 0, 0), view: [11, 0, 22, 60], width: 20, height: 52 },
      dropHpbg: sized(
        path(star(130, 62, 17, 128, 100, 0.1, 0.12), '#B11F45', 6, ' transform="translate(0 32) scale(1 .48)"') +
          path(star(130, 62, 17, 110, 86, 0.1, 0.12), '#EF4459', 0, ' transform="translate(0 32) scale(1 .48)"') +
          path(star(130, 62, 15, 88, 70, 0.3, 0.12), '#FFB72E', 0, ' transform="translate(0 32) scale(1 .48)"'),
        260,
        124,
      ),
      ...frames('timebg', 4, (_, i) => sized(clock(put, [0, 7, 0, -7][i], i % 2), 136, 128)),
      // own turn: crosses the screen from right to left
      go: sized(
        `<g transform="matrix(-1 0 0 1 700 0)"><path d="M60 34H640L690 85L640 136H60L100 85Z" fill="${INK}"/>` +
          `<path d="M70 41H637L680 85L637 129H70L108 85Z" fill="#D9791C"/>` +
          `<path d="M70 41H637L680 85L671 95L104 95L108 85Z" fill="#FFB72E"/>` +
          `<path d="M124 54H628" stroke="#FFE08A" stroke-width="6" stroke-linecap="round"/>\n` +
          `        <path d="M4 62H50M22 85H76M4 108H50" stroke="#fff" stroke-width="9" stroke-linecap="round"/>` +
          `${path(star(160, 85, 12, 84, 60, 0.2, 0.1), '#FFF0CF', 6)}${put('weapon-bamboo-cannon', 92, 42, 140)}</g>` +
          `${title(say('Giliranmu!', 'Lượt của bạn!', '轮到你了！'), 262, 106, say(58, 48, 58), '#fff', '#7A3B08')}`,
        700,
        172,
      ),
      // victory
      win: sized(
        `${path(star(320, 175, 20, 170, 142, 0.1, 0.08), '#EF4459', 7)}` +
          `${path(star(320, 175, 20, 148, 124, 0.1, 0.08), '#FFF0CF')}${lib('trophy', 232, 26, 176, { line: 7 })}` +
          `${nine('ribbon', 40, 192, 560, 120)}${title(say('Menang!', 'Thắng rồi!', '胜利！'), say(320, 320, 336), 260, say(66, 58, 66))}`,
        640,
        350,
      ),
      glow: sized(`<g opacity=".3">${put('glow-gold', 0, 0, 320)}</g>`, 320, 320),
      ...frames('star00', 8, (_, i) => sized(ray(i, 8), 120, 380)),
      // defeat: the rain falls out of the cloud
      lost: sized(
        `${cloud(
          [
            [150, 92, 46],
            [220, 74, 54],
            [300, 68, 58],
            [370, 82, 50],
            [430, 98, 40],
            [260, 100, 42],
            [340, 102, 42],
          ],
          { base: '#8C93B4', shade: '#5D6488', light: '#C9CEE4', line: 6 },
        )}` +
          `${nine('ribbon', 40, 240, 440, 100)}` +
          `${title(say('Kalah...', 'Thua rồi...', '失败了…'), 260, 298, say(52, 46, 52), '#DDE3F5', '#3B3F63')}`,
        520,
        350,
      ),
      ...frames('lost00', 8, (_, i) => sized(rain(i, 8), 450, 250)),
    },
  };
};
