// Pictures that any screen may show, by the names that the code asks for.

module.exports = ({ kit }) => {
  const { put, lib, text, stroke2 } = kit,
    sized = (svg, width, height, more) => ({ svg, width, height, ...more });
  // the shade that a frame throws on the paper below its upper edge, from x on
  const shade = (x, width) =>
    sized(`<rect x="${x}" y="25" width="${width - x}" height="5" fill="#E2A863"/>`, width, 32);
  const round = (colour, sign, down) =>
      sized(
        put('round-' + colour, 0, 0, 80) +
          (down ? put('round-down', 0, 0, 80) : '') +
          `<g transform="translate(0 ${down ? 3 : 0})">${sign}</g>`,
        80,
        80,
      ),
    left = stroke2('M48 20L28 38L48 56', 10);
  // of skills and props in a fight
  const skills = Object.fromEntries(
    [...kit.parts.keys()].filter(id => id.startsWith('fightgoods')).map(part => [part, { part, pixels: 1.5 }]),
  );
  const special = name => sized(lib(name, 2, 2, 60), 64, 64, { pixels: 1.5 });
  const exp = look =>
    `<text x="70" y="63" font-family="DejaVu Sans Condensed" font-weight="bold" font-style="oblique" ` +
    `font-size="46" stroke-linejoin="round" ${look}>EXP</text>`;
  return {
    folder: 'UI',
    pictures: {
      close: 'close',
      close1: 'close-down',
      back0: round('blue', left),
      back1: round('blue', left, true),
      // ground of dialogs at any size, with a shade along its top: end, band, middle
      tip_dlg_image: 'frame',
      q137: shade(25, 84),
      q136: shade(0, 20),
      q135: shade(0, 120),
      tips_scale9: 'tip',
      toast: 'toast',
      pill: 'pill', // under a few words on pictures
      resultbg: { part: 'night', pixels: 0.45 }, // under results and dialogs
      numCircleBg: 'badge',
      dx0: 'check-off',
      dx1: 'check-on',
      scrollMark: sized('<rect width="6" height="24" rx="3" fill="#D9791C"/>', 6, 24),
      gameGoldIcon: 'coin-gold',
      kestuCoinIcon: 'coin-dew',
      unionDevoteIcon: 'coin-union',
      rwCoin: sized(put('coin-gold', 0, 0, 100), 100, 100),
      rwExp: sized(
        lib('glowing-star', 0, 14, 64, { line: 4 }) +
          // as the number that follows it is written; the outline carries it on paper
          exp('fill="none" stroke="#381C0A" stroke-width="13"') +
          exp('fill="#fff" stroke="#FF0" stroke-width="4" paint-order="stroke"'),
        180,
        92,
      ),
      ...skills,
      fightgoods4: skills.fightgoods10,
      fightgoods99: special('fire'),
      fightgoods50: special('red-heart'),
      fightgoods51: special('robot'),
      fb10: { part: 'star-plate', pixels: 2 },
      fb11: sized(put('star', 0, 0, 27), 27, 27, { pixels: 3 }), // grade of a copy's stage
    },
  };
};
