// The map of the spider city.
module.exports = require('../art/tools/kit-copies').cityLayout('spidercity', 10);
