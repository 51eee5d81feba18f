// Question, settings with help and feedback, notice, play-time reminder: built in code from pictures and places.
// Places count from the upper left corner of the dialog's ground.
const { frame, title } = require('../art/tools/kit-forms');
const { posed } = require('../art/tools/posed');
const { sekar } = require('../art/tools/cast');
const { holder } = require('../art/tools/mock-identity');
const { answer } = require('../art/tools/mock-alert');

module.exports = ({ edition, kit: { put, nine, lib, text, button, stroke2 } }) => {
  const chinese = edition === 1,
    group = (id, svg) => `<g id="${id}">${svg}</g>`,
    drawn = (id, svg, more) => ({ from: group(id, svg), id, ...more });
  // beside the frame there is room for 26 more, or as much as on its left, so that its middle is the dialog's
  const ground = (w, h, more = '', beside = 8, above = 0) =>
    drawn('ground', frame(8, 8 + above, w - 34, h - 16 - above) + more, { box: [0, 0, w - 26 + beside, h] });
  const settings = (id, more) => ({ from: 'mock-settings', id, ...more }),
    ribbon = (s, w = 420) => drawn('title', title(s, 387, -46, w));

  // the three big buttons: lower in the Chinese edition, which has three more below them
  const big = (colour, glow, picture, label) =>
    drawn(
      'big',
      nine('button-' + colour, 0, 0, 214, chinese ? 110 : 196) +
        (chinese
          ? picture(16, 24, 56) + text(label, 135, 60, 20, { glow })
          : picture(61, 24, 92) + text(label, 107, 159, 25, { glow })),
    );
  const of = name => (x, y, s) => lib(name, x, y, s, { line: 4 }),
    door = (x, y, s) =>
      `<g transform="translate(${x} ${y}) scale(${s / 92})">` +
      `<path d="M18 4H74V88H18Z" fill="#FFF0CF" stroke="#3A1828" stroke-width="7" stroke-linejoin="round"/>` +
      `<path d="M26 12H66V80H26Z" fill="#B5764A"/><circle cx="58" cy="48" r="5" fill="#FFE08A"/></g>`;
  const help = ground(940, 700, nine('input', 40, 104, 842, 552) + title('Bantuan', 461, 8, 380), 8, 46),
    // scenery, without outlines: nothing in it is to be touched
    garden =
      `<svg x="50" y="242" width="742" height="204"><clipPath id="bed"><rect width="742" height="204" ` +
      `rx="16"/></clipPath>` +
      `<g clip-path="url(#bed)"><rect width="744" height="208" fill="#A9E3F7"/>${put('cloud-a', 190, 14, 130)}` +
      `${put('cloud-b', 390, 30, 90)}<path d="M0 140C200 100 480 110 744 136V208H0Z" fill="#A6DD86"/>` +
      `<path d="M0 172C260 146 520 150 744 166V208H0Z" fill="#8BD06C"/>${put('palm', 14, 20, 100)}` +
      `${put('bush', 350, 116, 110)}${put('flowers', 170, 146, 84)}</g></svg>`;
  // high enough to cover the settings below it, ribbon and all
  const feedback = ground(
    860,
    660,
    nine('input', 50, 130, 742, 96) +
      garden +
      nine('button-blue', 50, 466, 742, 60) +
      stroke2('M752 480L764 492L752 504', 8) +
      nine('pill', 50, 540, 530, 44) +
      posed('girl', sekar, 670, 462, 0.56, { flip: true }) +
      title('Saran', 421, 8, 420),
    8,
    46,
  );
  const answered = id => ({ from: answer(id, 0), id });
  return {
    folder: 'UI',
    pictures: {
      system_tip: { from: 'mock-alert', id: 'system_tip' },
      'img_publicSureBtn1 img_publicSureBtn2': answered('btnYes'),
      'img_publicCancelBtn1 img_publicCancelBtn2': answered('btnNo'),
      bg3: ground(792, 482, '', 26),
      set_title: ribbon('Pengaturan'),
      'sz2 sz3': settings('bgSound', { look: 'switch' }),
      'sz4 sz5': settings('bgActSound', { look: 'switch' }),
      'sz6 sz7': big('blue', '#12407E', of('open-book'), 'Bantuan'),
      'fansBtn01 fansBtn02': big('blue', '#12407E', of('thumbs-up'), 'Fanpage'),
      'sz8 sz9': big('yellow', '#7A3B08', of('love-letter'), 'Kirim Saran'),
      'sz14 sz15': big('red', '#6E1236', door, 'Keluar'),
      sz10: help,
      sz11: feedback,
      // the line to the fan page ends above it
      'sz12 sz13': drawn('send', button('green', 0, 24, 200, 64, 'Kirim', 28), { box: [0, 0, 200, 88] }),
      notice: ribbon('Pengumuman', 500),
      notice_crier: {
        svg:
          posed('girl', { ...sekar, weapon: '' }, 82, 146, 0.42, { far: -64 }) +
          `<g transform="rotate(24 144 80)">${lib('megaphone', 110, 46, 60, { line: 3 })}</g>`,
        width: 180,
        height: 138,
      },
      'btn_sure0 btn_sure1': drawn('sure', button('green', 0, 0, 240, 70, 'Oke', 30)),
      ...(chinese && {
        'but1 but2': settings('btnCertificate'),
        'sz20 sz21': settings('btn_private'),
        'sz22 sz23': settings('btm_service'),
        chenmi: ribbon('Waktu Bermain'),
        'but5 but6': drawn('known', button('green', 0, 0, 214, 72, 'Oke', 25)),
        'but3 but4': drawn('send', button('green', 0, 0, 260, 78, 'Kirim Data', 30)),
        chenmi2: drawn('title', title('Identitas', 200, 0, 400)),
        text: { svg: holder, width: 332, height: 600 },
        bg2: 'input:384x64',
      }),
    },
    screens: {
      systemTip: {
        from: 'mock-alert',
        origin: [312, 148],
        items: { bg: [0, 44, 740, 384], system_tip: 'system_tip', btnYes: 'btnYes', btnNo: 'btnNo' },
      },
      configDlg: {
        from: 'mock-settings',
        origin: [295, 143],
        items: {
          title: 'title',
          closeBtn: 'closeBtn',
          bgSound: 'bgSound',
          bgActSound: 'bgActSound',
          ...Object.fromEntries(
            ['helpBtn', 'fansBtn', 'suggestionBtn'].map((n, i) => [n, [50 + 230 * i, 202, 214, chinese ? 110 : 196]]),
          ),
          btnCertificate: 'btnCertificate',
          btn_private: 'btn_private',
          btm_service: 'btm_service',
          closeBtn2: [842, 40, 76, 76],
          helpText: [66, 128, 790, 504],
          closeBtn1: [762, 40, 76, 76],
          submit: [592, 512, 200, 88],
          suggestionText: [75, 150, 692, 56],
        },
      },
      notice: {
        from: 'mock-settings',
        origin: [295, 143],
        items: {
          bg: [0, 0, 792, 482],
          title: [137, -46, 500, 88],
          closeBtn: 'closeBtn',
          btn_sure: [267, 374, 240, 70],
          txt_content: [56, 66, 662, 240],
          crier: [44, 314, 180, 138],
        },
      },
      ...(chinese && {
        anitAddictionTip: {
          from: 'mock-settings',
          origin: [295, 143],
          items: {
            bg: [0, 0, 792, 482],
            title: 'title',
            tip1: [187, 112, 400, 35],
            txt2: [108, 206, 185, 35],
            txtHour: [198, 206, 200, 35],
            txtMin: [362, 206, 110, 35],
            txt3: [466, 206, 246, 35],
            btnCertificate: [150, 330, 214, 72],
            btnClose: [410, 330, 214, 72],
          },
        },
        // on the ground of the mission dialog, which has the places of the panel and the line in it; code moves title
        // and close button to the right
        aniAddiction: {
          items: {
            title: [266, 14, 400, 88],
            text: [32, 104, 332, 600],
            btnClose: [857, 30, 76, 76],
            btnCommit: [543, 604, 260, 78],
            txt2: [273, 136, 800, 35],
            txt4: [368, 287, 170, 30],
            txt3: [368, 407, 170, 30],
            inputBg2: [554, 270, 384, 64],
            inputBg1: [554, 390, 384, 64],
            txt6: [574, 278, 344, 48],
            txt5: [574, 398, 344, 48],
            errorTxt: [556, 476, 360, 30],
          },
        },
      }),
    },
  };
};
