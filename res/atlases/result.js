// The result of a duel and the card draw, which rests until a fight is over. Sizes follow from the sums of the screens
// that show them.
const { INK, f, frames, cloud } = require('./draw/shapes');

// Words of the drawings in the other languages.
const WORDS = {
  'Menang!': ['Chiến thắng!', '胜利！'],
  Kalah: ['Thua rồi', '失败'],
  'Total EXP': ['Tổng EXP', '总经验'],
  Tanding: ['Trận đấu', '对战'],
  Pasangan: ['Bạn đời', '伴侣'],
  Acara: ['Sự kiện', '活动'],
  Serikat: ['Hội', '公会'],
  'Tim kamu': ['Đội bạn', '我方'],
  Lawan: ['Đối thủ', '对手'],
  Nama: ['Tên', '名字'],
  Level: ['Cấp', '等级'],
  EXP: ['EXP', '经验'],
  'Pilih kartu hadiahmu!': ['Chọn thẻ thưởng nào!', '翻开一张卡，奖励归你！'],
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
      ...frames('poker00', 12, t => sized(card(put, t), 130, 220)),
    },
  };
};
