// The map of the sprite city.
module.exports = require('../art/tools/kit-copies').cityLayout('spritecity', 10);
