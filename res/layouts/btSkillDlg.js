// What the player takes into a fight: eight places, a list of skills and supplies or of weapons.
const { tab } = require('../art/tools/duel');
const skills = on => tab('propButton', 208, 116, 230, on, 'magic-wand', 'Jurus & Bekal'),
  weapons = on => tab('weaponButton', 443, 116, 186, on, 'crossed-swords', 'Senjata');

module.exports = {
  folder: 'BT',
  layouts: {
    propBox: {
      from: 'mock-loadout',
      origin: 'box',
      parts: {
        btnS_close: 'btn',
        propButton: { kind: 'btn', up: skills(false), down: skills(true), last: true },
        weaponButton: { kind: 'btn', up: weapons(false), down: weapons(true), last: true },
        propListPos: 'pos',
        txt_how: 'word 480',
        txt_empty: { sprite: {} },
        ...Object.fromEntries(Array.from({ length: 8 }, (_, i) => ['item' + i, 'pos'])),
      },
    },
    weaponAndProp: {
      from: 'mock-loadout',
      root: 'offer0',
      parts: { pos: 'pos', title: 'text 336x28', desc: 'text 336x46', addText: 'text' },
    },
  },
};
