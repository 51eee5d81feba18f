// The wedding ceremony: what lies behind its opening, the three parties and their couples. layouts/wedding.js has their
// places.
const { scene, newlyweds, NEWLYWEDS, backdrop } = require('../art/tools/mock-ceremony');
const whole = svg => ({ svg, width: 1365, height: 768 });
const couple = { svg: newlyweds, view: NEWLYWEDS, width: NEWLYWEDS[2], height: NEWLYWEDS[3], pixels: 1.5 };

module.exports = {
  folder: 'OTHER',
  pictures: {
    weddingBegin: whole(backdrop),
    ...Object.fromEntries(
      [1, 2, 3].flatMap(type => [
        ['jh' + type, whole(scene(type))],
        ['jhman' + type, couple],
      ]),
    ),
  },
};
