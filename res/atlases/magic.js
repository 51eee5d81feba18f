// Skills, the anger shot and its show.
const { f, star, path, frames, around, polar, random, flame, out, within } = require('./draw/shapes');
const { silhouette } = require('../art/tools/duel');

// Skill used: a ring opens on the ground, light rises round the ant, stars spiral up. 35 above the lower edge is the
// ant's middle.
function spell(t) {
  const open = out(within(t, 0, 0.3)),
    fade = 1 - within(t, 0.72, 1),
    ring = (rx, colour, w, o) =>
      `<ellipse cx="122" cy="176" rx="${f(rx)}" ry="${f(rx * 0.16)}" fill="none" stroke="${colour}" ` +
      `stroke-width="${w}" opacity="${f(o)}"/>`;
  // beams round the ant, each at its own pace, thinner towards their ends
  const beam = (a, k, colour, o) => {
    const x = 122 + 50 * Math.cos(a),
      y = 176 + 8 * Math.sin(a),
      long = 150 * out(within(t, 0.06 + k * 0.12, 0.5 + k * 0.16)) * (0.72 + 0.28 * Math.sin(k * 9 + 1)),
      up = 90 * within(t, 0.55 + k * 0.12, 1);
    return long - up < 4
      ? ''
      : `<path d="M${f(x)} ${f(y - up)}L${f(x - 8)} ${f(y - up - (long - up) * 0.25)}L${f(x)} ` +
          `${f(y - long - 6)}L${f(x + 8)} ${f(y - up - (long - up) * 0.25)}Z" fill="${colour}" ` +
          `opacity="${f(o * fade)}"/>`;
  };
  let o =
    `<ellipse cx="122" cy="176" rx="${f(60 * open)}" ry="${f(9.6 * open)}" fill="#6F35A0" ` +
    `opacity="${f(0.55 * fade)}"/>` +
    Array.from({ length: 11 }, (_, k) =>
      beam(k * 0.571, (k * 0.37) % 1, ['#A45CD6', '#DDB1F5', '#FFFFFF'][k % 3], [0.7, 0.8, 0.75][k % 3]),
    ).join('') +
    ring(60 * open, '#DDB1F5', 5, fade) +
    ring(72 * out(within(t, 0.15, 0.7)), '#FFE08A', 3, fade * within(t, 0.15, 0.3));
  for (let i = 0; i < 9; i++) {
    const k = within(t, i * 0.055, i * 0.055 + 0.5),
      a = i * 2.2 + k * 5,
      r = 9 * Math.sin(Math.PI * k),
      x = 122 + (52 - 14 * k) * Math.cos(a),
      y = 172 - 150 * out(k) + 7 * Math.sin(a);
    if (r > 1)
      o += path(star(x, y, i % 3 ? 4 : 5, r, r * (i % 3 ? 0.3 : 0.5), a), ['#FFE08A', '#FFFFFF', '#DDB1F5'][i % 3]);
  }
  return o;
}

// Anger gathers for three and a half seconds: sparks are drawn in, the flames round the ant grow, then all bursts
// outwards. Its foot is 50 above the lower edge.
function anger(i) {
  const end = within(i, 31, 37),
    grow = out(within(i, 0, 12)) * (1 - end) ** 0.5,
    loop = i % 5,
    x = 140,
    y = 250,
    rnd = random(40 + loop);
  let o = '';
  if (end < 1) {
    const tongue = (dx, w, h, lean, c) => path(flame(x + dx, y + 6, w, h * grow, lean), c);
    const set = (k, c, o) =>
      `<g opacity="${o}">` +
      [-62, -36, -10, 18, 44, 66]
        .map((dx, j) =>
          tongue(
            dx * k,
            50 * k + 10,
            (120 + 46 * Math.sin(loop * 1.257 + j * 2.1)) * k * (1 - Math.abs(dx) / 190),
            10 * Math.sin(loop * 1.257 + j),
            c,
          ),
        )
        .join('') +
      `</g>`;
    o +=
      `<ellipse cx="${x}" cy="${y}" rx="${f(92 * grow)}" ry="${f(13 * grow)}" fill="#EF4459" opacity=".5"/>` +
      set(1.25, '#EF4459', 0.75) +
      set(0.95, '#F0762C', 0.9) +
      set(0.62, '#FFD24A', 1);
    for (let k = 0; k < 12; k++) {
      // drawn in from far
      const a = k * 0.55 + 0.2,
        p = (k * 0.37 + loop / 5) % 1,
        far = 135 * (1 - p) + 34,
        [sx, sy] = polar(x, y - 78, -a, far),
        [tx, ty] = polar(x, y - 78, -a, far + 22 * (1 - p) + 6);
      o +=
        `<path d="M${f(sx)} ${f(sy)}L${f(tx)} ${f(ty)}" stroke="${k % 2 ? '#FFE08A' : '#FF9FA0'}" ` +
        `stroke-width="${f(3 + 4 * p)}" stroke-linecap="round" opacity="${f(Math.min(1, 3 * p) * (1 - end))}"/>`;
    }
  }
  if (end > 0) {
    const r = 40 + 150 * out(end),
      w = 34 * (1 - end);
    o +=
      `<g opacity="${f(1 - end * end)}">` +
      `<ellipse cx="${x}" cy="${y - 70}" rx="${f(Math.min(r, 138 - w / 2))}" ry="${f(Math.min(r, 138 - w / 2))}" ` +
      `fill="none" stroke="#FFE08A" stroke-width="${f(w + 2)}"/>` +
      `${path(star(x, y - 70, 12, 120 * (1 - end * 0.6), 52 * (1 - end), end), '#FFF6D8')}</g>`;
  }
  return o;
}

// Flames that arch over the full gauge.
function blaze(i, n) {
  const w = (i / n) * 2 * Math.PI,
    layer = (c, rise, wide, line) =>
      path(
        Array.from({ length: 11 }, (_, k) => {
          const a = Math.PI * (k / 10),
            x = 62 - 45 * Math.cos(a),
            y = 76 - 38 * Math.sin(a),
            h = (19 + 9 * Math.sin(2 * w + k * 2.4)) * rise * (0.5 + 0.7 * Math.sin(a));
          return (
            `<g transform="translate(${f(x)} ${f(y)}) rotate(${f((k - 5) * 7)})">` +
            `${path(flame(0, 9, wide, h + 9, 5 * Math.sin(w + k)), c, line)}</g>`
          );
        }).join(''),
        'none',
      ).replace(/^<path d="([\s\S]*)" fill="none"\/>$/, '$1');
  return layer('#EF4459', 1.1, 25, 0) + layer('#F0762C', 0.86, 21, 0) + layer('#FFD24A', 0.5, 14, 0);
}

// One of the great flames of the anger show.
function tongue(t) {
  const sway = lag => Math.sin(2 * Math.PI * t - lag);
  return (
    path(flame(110, 440, 190, 410 + 24 * sway(1), 40 * sway(0)), '#EF4459') +
    path(flame(110, 440, 140, 310 + 24 * sway(2), 32 * sway(1)), '#F0762C') +
    path(flame(110, 440, 88, 200 + 20 * sway(3), 22 * sway(2)), '#FFD24A')
  );
}

function bolt(i) {
  const rnd = random(60 + i * 7),
    at = [[50, 0]];
  for (let y = 26; y <= 260; y += 26) at.push([50 + (rnd() - 0.5) * 64 * Math.min(1, y / 60), y]);
  const d = 'M' + at.map(p => p.map(f).join(' ')).join('L'),
    side = at[3 + (i % 4)],
    branch = `M${f(side[0])} ${side[1]}l${f(i % 2 ? 22 : -22)} 24l${f(i % 2 ? -4 : 4)} 16l${f(i % 2 ? 14 : -14)} 22`;
  const line = (c, w, o = 1) =>
    `<path d="${d}${i % 3 === 2 ? '' : branch}" fill="none" stroke="${c}" stroke-width="${w}" ` +
    `stroke-linejoin="bevel" stroke-linecap="round" opacity="${o}"/>`;
  return line('#A45CD6', 15, 0.55) + line('#DDB1F5', 8) + line('#FFFFFF', 3.6);
}

module.exports = ({ kit }) => {
  const { put, box } = kit,
    rig = (name, more = '') => put(name, ...box(name), more),
    sized = (svg, width, height, more) => ({ svg, width, height, ...more });
  // A shadow in the flames, which may be any ant: fists raised, eyes glowing.
  const turn = (part, degrees, joint) => `<g transform="rotate(${degrees} ${joint})">${part}</g>`,
    p = n => rig('ant-boy-' + n);
  const shape =
    `${turn(p('leg-far'), -26, '24 -68')}${p('body')}${turn(p('leg-near'), 24, '-16 -68')}` +
    `${turn(p('arm-far') + rig('glove-red-far'), -40, '32 -126')}` +
    `${turn(p('arm-near') + rig('glove-red-near'), 62, '-26 -126')}` +
    turn(p('antenna-far') + p('antenna-near') + p('head'), -6, '4 -146');
  const rim = around(12, a => `<g transform="translate(${f(5 * Math.cos(a))} ${f(5 * Math.sin(a))})">${shape}</g>`),
    eyes = path('M-18-238L32-214Q22-192 0-198Q-20-208-18-238ZM88-242L50-215Q58-196 74-202Q90-212 88-242Z', '#FFE08A');
  const angry =
    `<g transform="translate(150 300) scale(.72)">${silhouette(rim, '#FFF6D8')}${silhouette(shape, '#2A0716')}` +
    `${eyes}</g>`;
  return {
    folder: 'GAME',
    pictures: {
      ...frames('jntx000', 14, t => sized(spell(t * 0.97), 244, 190, { pixels: 1.2 })),
      ...frames('glow00', 37, (_, i) => sized(anger(i), 280, 300, { pixels: 0.75 })),
      ...frames('fire0', 8, (_, i) => sized(blaze(i, 8), 124, 100, { pixels: 1.5 })),
      ...frames('angerFlame0', 5, (_, i) => sized(tongue(i / 5), 220, 440, { pixels: 1.25 })),
      ...frames('sd100', 6, (_, i) => sized(bolt(i), 116, 264, { view: [-8, 0, 116, 264], pixels: 1.6 })),
      '5ytdhgb': sized('<rect width="64" height="36" fill="#2A0716"/>', 64, 36),
      y6uykjik: sized(angry, 300, 320, { pixels: 2 }),
      lineio: sized('<path d="M7 0L13 110L7 220L1 110Z" fill="#FFE08A"/>', 14, 220),
      yjh: sized(
        `${path('M8 34L20 10L48 4L74 18L82 42L66 64L30 68L10 56Z', '#6E5A58', 5)}` +
          `<path d="M12 44L34 40L52 50L78 44L65 61L31 65L13 54Z" fill="#4A3A3E"/>` +
          `<path d="M30 12L40 28L34 40M58 14L60 30L74 36" fill="none" stroke="#FFB72E" stroke-width="5" ` +
          `stroke-linecap="round" stroke-linejoin="round"/>` +
          `<path d="M22 18L44 10" stroke="#A08C88" stroke-width="5" stroke-linecap="round"/>`,
        90,
        74,
        { pixels: 1.4 },
      ),
    },
  };
};
