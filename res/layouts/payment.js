// Recharge of the Chinese edition: eight tiers of paid coins. Places count from the ground's corner; the dialog grows
// from (400, 350).
const { frame, title } = require('../art/tools/kit-forms');
// the dew of each tier, and what lies before it
const HEAPS = [['0'], ['1'], ['2'], ['3'], ['3', '0'], ['4'], ['4', '2'], ['5']];
const tiers = Array.from({ length: 8 }, (_, i) => [i + 1, 43 + (i % 4) * 181, 147 + (i >> 2) * 257]);

module.exports = ({ edition, kit: { put, nine } }) =>
  edition !== 1
    ? {}
    : {
        folder: 'UI',
        pictures: {
          payment: {
            from:
              `<g id="ground">${frame(8, 52, 784, 640)}${title('Top Up', 400, 0, 380)}` +
              `${nine('pill', 70, 92, 220, 48)}</g>`,
            id: 'ground',
            box: [0, 0, 800, 700],
          },
          testkestuCoinIcon: { svg: put('coin-dew', 0, 0, 56), width: 56, height: 56 },
          bigkestuicon: {
            svg: nine('slot', 0, 0, 172, 250) + nine('pill', 12, 14, 148, 44) + nine('button-green', 12, 178, 148, 64),
            width: 172,
            height: 250,
          },
          ...Object.fromEntries(
            HEAPS.map(([heap, more], i) => [
              'payment_heap' + (i + 1),
              {
                svg: put('dew-' + heap, 0, 0, 120) + (more ? put('dew-' + more, 68, 62, 60) : ''),
                width: 130,
                height: 116,
              },
            ]),
          ),
        },
        screens: {
          paymentdlg: {
            items: {
              closeBtn: [724, 20, 76, 76],
              kestuicon: [58, 88, 56, 56],
              kestuCoin: [124, 92, 160, 48],
              ...Object.fromEntries(
                tiers.flatMap(([n, x, y]) => [
                  ['icon' + n, [x, y, 172, 250]],
                  ['heap' + n, [x + 26, y + 66, 130, 116]],
                  ['coin' + n, [x + 16, y + 16, 140, 40]],
                  ['rmb' + n, [x + 16, y + 184, 140, 46]],
                ]),
              ),
            },
          },
        },
      };
