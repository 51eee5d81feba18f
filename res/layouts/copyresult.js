// The panel at the end of a copy, and the places that two maps of the sky city need.
const fs = require('fs');
const path = require('path');
const { button } = require('../art/tools/mock-copyresult');

// "eggs:720,910|1240,940" of maps.tsv → [[720, 910], [1240, 940]]
function placesOf(map, kind) {
  const rows = fs.readFileSync(path.join(__dirname, '../maps/maps.tsv'), 'utf8').split('\n'),
    row = rows.find(r => r.startsWith(map + '\t'));
  return row
    .match(new RegExp(`${kind}:([^;\t]+)`))[1]
    .split('|')
    .map(place => place.split(',').map(Number));
}

const buttons = {
  'zd1 zd2': 'relive',
  'zd3 zd4': 'next',
  'zd5 zd6': 'forge',
  'zd7 zd8': 'hero',
  'zd10 zd11': 'again',
  'copyGameTip_buyBtn1 copyGameTip_buyBtn2': 'shop',
};
module.exports = {
  folder: 'COPYGAME',
  pictures: {
    zd9: 'toast:89x89',
    ...Object.fromEntries(
      Object.entries(buttons).map(([names, kind]) => [
        names,
        { from: button(kind, kind, 0, 0), id: kind, look: 'btn' },
      ]),
    ),
  },
  screens: {
    copyGameTip: {
      items: {
        tipBg: [0, 0, 944, 148],
        txt: [10, 14, 925, 40],
        ...Object.fromEntries([0, 1, 2, 3].map(i => [`button${i + 1}`, [706 - i * 226, 62, 216, 70]])),
      },
    },
    // x and y are middles
    map202: { items: Object.fromEntries(placesOf(202, 'eggs').map((at, i) => [`egg${i + 1}`, [...at, 90, 90]])) },
    map204: { items: { stonedoor: placesOf(204, 'gate')[0] } },
  },
};
