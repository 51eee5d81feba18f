// The maps of duels, small: sky and ground together.
const fs = require('fs'),
  path = require('path');

module.exports = pack => {
  const image = file =>
    `<image width="2048" ` +
    `height="1152" ` +
    `href="data:image/png;base64,` +
    fs.readFileSync(path.join(pack.to, 'res', 'MAP_SMALL', file + '.png')).toString('base64') +
    `"/>`;
  const duels = pack
    .table('maps/maps')
    .map(m => m.id)
    .filter(id => +id > 1000);
  return {
    folder: 'BT',
    pictures: Object.fromEntries(
      duels.map(id => [
        'smallmap' + id,
        { svg: image(`map_${id}_bg`) + image('map_' + id), view: [0, 0, 2048, 1152], width: 192, height: 108 },
      ]),
    ),
  };
};
