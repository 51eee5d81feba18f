// What lies in the corner of every city's map: the energy bar with the stars, and the button of the loadout.
const { energy, loadout } = require('../art/tools/kit-copies');

module.exports = {
  folder: 'COPYGAME',
  layouts: {
    energy: {
      from: energy(60, 27),
      root: 'energyBar',
      parts: {
        energy1Other: 'text 68',
        energy3Other: 'image',
        energy4Other: 'text 44',
        energy5Other: 'text 50',
        txtNumOther: 'text 48',
      },
    },
  },
  pictures: { 'fb65 fb66': { from: loadout('loadout'), id: 'loadout' } },
};
