// The result of a duel and the card draw, which rests until a fight is over. Sizes follow from the sums of the screens
// that show them.
const { INK, f, frames, cloud } = require('./draw/shapes');

// Words of the drawings in the other languages.
const WORDS = {
  'Menang!': ['Thắng rồi!', '胜利！'],
  Kalah: ['Thua rồi', '失败'],
  'Total EXP': ['Tổng EXP', '总经验'],
  Tanding: ['Trận đấu', '对战'],
  Pasangan: ['Bạn đời', '伴侣'],
  Acara: ['Sự kiện', '活动'],
  Serikat: ['Bang hội', '公会'],
  'Tim kamu': ['Đội mình', '我方'],
  Lawan: ['Đối thủ', '对手'],
  Nama: ['Tên', '名字'],
  Level: ['Cấp', '等级'],
  EXP: ['EXP', '经验'],
  'Pilih kartu hadiahmu!': ['Chọn thẻ thưởng nào!', '翻开一张牌，奖励归你！'],
};

// The card turns about its upright axis.
function card(put, t) {
  const turn = Math.cos(Math.PI * t),
    w = Math.max(0.05, Math.abs(turn)),
    near = 1 - 0.09 * (1 - Math.abs(turn)),
    lean = 8 * Math.sin(Math.PI * t) * Math.sign(turn);
  const face = put(turn > 0 ? 'card-back' : 'card-front', 0, 0),
    shade = 0.42 * Math.sin(Math.PI * t);
  return (
    `<g transform="translate(65 110) matrix(${f(w * 100) / 100} ${f(lean) / 130} 0 ${near.toFixed(3)} 0 0) ` +
    `translate(-65 -110)">${face}` +
    `<rect width="130" height="220" rx="18" fill="${INK}" opacity="${shade.toFixed(2)}"/></g>`
  );
}

// from back to front: picture, left, top, size, turn
const prizes = [
  ['crown', 276, 0, 88, 0],
  ['gem-stone', 208, 34, 78, -12],
  ['honey-pot', 354, 30, 82, 10],
  ['package', 146, 68, 98, -8],
  ['scroll', 412, 68, 92, 10],
  ['wrapped-gift', 264, 56, 112, 0],
  ['test-tube', 212, 106, 66, -6],
  ['wrapped-gift', 350, 92, 80, 6],
  ['ring', 108, 122, 50, -12],
  ['sparkles', 484, 118, 50, 0],
];

module.exports = ({ kit, say }) => {
  const { put, nine, lib, text } = kit,
    sized = (svg, width, height, more) => ({ svg, width, height, ...more });
  const word = s => {
    const w = WORDS[s.trim()];
    if (!w) throw new Error(`"${s}" has no translation in res/atlases/result.js`);
    return say(s, ...w);
  };
  const cut = (group, box) => ({ expression: `mock-${group}@${box}`, texts: word });
  return {
    folder: 'GAME',
    pictures: {
      rtopbg: cut('result#rtopbg', '182,101,1000,430'),
      rpodium: sized(put('podium', 0, 0, 184), 184, 59),
      rwin: cut('result#rwin', '442,40,480,122'),
      resulttext: cut('result#resulttext', '702,174,250,284'),
      zdjs4: cut('result#zdjs4', '0,0,897,176'),
      rlost: sized(
        `${nine('ribbon', 0, 34, 480, 88)}${lib('cloud-with-rain', 217, 2, 46, { line: 3 })}` +
          `${text(word('Kalah'), 240, 87, 42, { glow: '#3B3F63', wide: 4, fill: '#DDE3F5' })}`,
        480,
        122,
      ),
      g1: { part: 'glow-wide', pixels: 2 },
      g2: { part: 'glow-gold', pixels: 2 },
      g3: { part: 'glow-stars', pixels: 2 },
      // hangs left of the title, over the ant; its picture is placed by its middle
      blackclouds: sized(
        cloud(
          [
            [44, 168, 32],
            [92, 150, 40],
            [150, 144, 42],
            [202, 160, 36],
            [122, 176, 30],
            [174, 178, 28],
          ],
          { base: '#7A80A4', shade: '#525978', light: '#BCC2DC', line: 0 },
        ),
        460,
        220,
      ),
      rtitle: cut('cards#rtitle', '382,40,601,54'),
      // below a single row of cards
      rprizes: sized(
        `<path d="M20 176Q320 96 620 176Z" fill="#4A2242"/>` +
          prizes.map(([name, x, y, s, turn]) => lib(name, x, y, s, { turn })).join(''),
        640,
        176,
      ),
      ...frames('poker00', 12, t => sized(card(put, t), 130, 220)),
    },
  };
};
