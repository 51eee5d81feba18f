// The map of the sky city.
module.exports = require('../art/tools/kit-copies').cityLayout('skycity', 9);
