// The four letters: a proposal and a request for a divorce, each as it is written and as it is read.
const { group, frame, title, close } = require('../art/tools/kit-social');

module.exports = ({ kit: { nine, put, lib, dark, button } }) => {
  const left = { at: 'start' },
    plain = { ...left, bold: false };
  const letter = (heading, body, parts) => ({
    from:
      group('paper', frame(282, 140, 800, 530) + nine('letter', 314, 184, 736, 360)) +
      body +
      title(heading, { y: 88, w: 400 }) +
      close(1016, 104, 'closeBtn'),
    parts: { paper: { kind: 'image', picture: 'weddingLetterPaper' }, closeBtn: 'btn', okBtn: 'btn', ...parts },
  });
  const words = group('inputText', dark('Maukah kamu?', 358, 378, 25, plain)),
    wordsBox = 'text 648x164',
    form = colour => nine('row', 340, 276, 684, 190) + words + button(colour, 552, 558, 260, 80, 'Kirim', 30, 'okBtn'),
    answers = (yes, colour) =>
      `<path d="M358 270H900" stroke="#E9C68E" stroke-width="2"/>` +
      words +
      button('blue', 398, 558, 260, 80, 'Tolak', 28, 'cancelBtn') +
      button(colour, 706, 558, 260, 80, yes, 28, 'okBtn'),
    roses = lib('bouquet', 352, 474, 54) + lib('two-hearts', 412, 482, 40),
    wilted = lib('wilted-flower', 352, 474, 54);
  return {
    folder: 'OTHER',
    layouts: {
      popInputLayout: letter(
        'Lamaran',
        dark('Untuk', 346, 242, 20, plain) +
          nine('row', 436, 204, 356, 60) +
          group('friendName', dark('Sekar', 454, 242, 23, left)) +
          button('blue', 804, 202, 220, 66, 'Pilih Teman', 22, 'chooseBtn') +
          form('green') +
          roses,
        { friendName: 'text 322', chooseBtn: 'btn', inputText: wordsBox },
      ),
      agreePopLayout: letter(
        'Lamaran',
        put('stamp', 926, 190, 94) +
          group('babyName', dark('Untuk Sekar:', 358, 248, 27, left)) +
          answers('Aku Mau!', 'green') +
          roses +
          dark('Dengan cinta,', 970, 482, 20, { at: 'end', bold: false }) +
          group('popMan', dark('Bimo', 970, 516, 27, { at: 'end', fill: '#B11F45' })),
        { babyName: 'text 540', inputText: wordsBox, popMan: 'text 480', cancelBtn: 'btn' },
      ),
      divorceInputLayout: letter(
        'Surat Cerai',
        dark('Tulis pesan untuk pasanganmu:', 346, 246, 25, left) + form('red') + wilted,
        { inputText: wordsBox },
      ),
      agreeDivorceLayout: letter(
        'Surat Cerai',
        lib('broken-heart', 940, 206, 72) +
          dark('Pasanganmu ingin bercerai:', 358, 248, 27, left) +
          answers('Setuju', 'red') +
          wilted,
        { inputText: wordsBox, cancelBtn: 'btn' },
      ),
    },
  };
};
