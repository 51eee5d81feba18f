// The nest without its rooms, behind everything that the union screen shows.
module.exports = {
  folder: 'Union',
  pictures: { unionBg: { from: 'mock-unionhall', id: 'unionBg', box: [0, 0, 1365, 768] } },
};
