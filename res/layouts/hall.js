// The town: two pictures, a cloud and ten buildings, whose name boards are part of them. Closed buildings
// can be pressed, too, and say so in a toast.
const from = 'mock-hall',
  stage = [0, 0, 1365, 768],
  open = ['sc', 'yxdt', 'mwsl', 'wqgf', 'mrt', 'wjt', 'gh', 'jh'],
  closed = ['wdj', 'pmc'];
const each = (names, make) => Object.fromEntries(names.map(n => [n, make(n)]));

module.exports = {
  folder: 'UI',
  pictures: {
    hallbg1: { from, id: 'hallbg1', box: stage },
    hallbg2: { from, id: 'hallbg2', box: stage, pixels: 0.8 },
    yun1: { from, id: 'yun1' },
    ...Object.fromEntries(open.map(id => [`${id} ${id}1`, { from, id, look: 'building' }])),
    ...each(closed, id => ({ from, id })),
  },
  screens: {
    hall: {
      from,
      items: {
        ...each([...closed, ...open], id => id),
        shopLightPos: [256, 484, 60, 60],
        copySmokePos: [500, 166, 90, 90],
        copyEyePos: [468, 221, 68, 22],
        forgeSmokePos: [360, 494, 64, 72],
      },
    },
  },
};
