// What the maps' check and the packer ask of the game's own weapons: rules.py says what it is.
const path = require('path');
const { execFileSync } = require('child_process');

module.exports = JSON.parse(execFileSync('python3', ['-B', path.join(__dirname, 'rules.py')], { maxBuffer: 1 << 24 }));
