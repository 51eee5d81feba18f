// What lobby, rooms and copy cities share: the energy bar, its fill and its track.
module.exports = { folder: 'BT', pictures: { nlz1: 'bar-yellow:175x24', nlz2: 'bar:175x32' } };
