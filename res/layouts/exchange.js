// The exchange center and its offers.
const { offers } = require('../art/tools/mock-exchange');
const lines = [0, 1, 2, 3, 4].flatMap(i => [
  ['itemPos' + i, 'pos'],
  ['itemTxt' + i, 'text 222x48'],
]);
module.exports = {
  folder: 'OTHER',
  layouts: {
    exchangeCenterLayout: {
      from: 'mock-exchange',
      origin: 'box',
      parts: {
        props_pos: { kind: 'pos', box: [218, 116, 605, 590] },
        chosenPos: 'pos',
        nothingChosen: 'image',
        descTxt: 'text 282',
        ...Object.fromEntries(lines),
        exchangeBtn: 'btn',
        btnS_close: 'btn',
      },
    },
    propLayout: {
      from: 'mock-exchange',
      root: 'offer0',
      origin: [218, 121],
      parts: {
        propItem: { kind: 'btn', up: offers(1), down: offers(0) },
        propPos: { kind: 'pos', box: [228, 131, 92, 92] },
        propName: 'text 178',
        propCount: 'text 178',
        propValidDate: 'text 178',
      },
    },
  },
};
