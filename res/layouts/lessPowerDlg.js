// Too little energy, on the ground "bg3" of the settings. It may come anywhere in the copies, also in their fights.
const { title } = require('../art/tools/kit-forms');

module.exports = ({ kit: { button, goods, nine } }) => {
  const drawn = svg => ({ from: `<g id="drawn">${svg}</g>`, id: 'drawn' });
  const answer = (colour, label) => drawn(button(colour, 0, 0, 240, 80, label, 30));
  return {
    folder: 'UI',
    pictures: {
      lessPowerTitle: drawn(title('Energi Habis', 210, 0, 420)),
      lessPowerPotion: drawn(
        nine('slot-2', 0, 0, 144, 144) + goods({ main: 'honey-pot', sign: 'high-voltage' }, 14, 12, 116),
      ),
      'leave1 leave2': answer('blue', 'Batal'),
      'drink1 drink2': answer('green', 'Pakai'),
      'buy0 buy1': answer('green', 'Beli'),
    },
    screens: {
      lessPowerDlg: {
        items: {
          title: [177, -46, 420, 88],
          potion: [315, 72, 144, 144],
          txt: [87, 230, 600, 100],
          cancel: [131, 348, 240, 80],
          buy: [403, 348, 240, 80],
        },
      },
    },
  };
};
