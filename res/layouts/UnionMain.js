// The hall of a union, and the grounds of the text buttons that its dialogs make.
const rooms = ['Worship', 'Book', 'Office', 'Copy', 'Storage', 'Store'].flatMap((name, i) => [
  ['btnS_union' + name, 'btn'],
  ['roomTxt' + i, 'word'],
]);

module.exports = {
  folder: 'Union',
  layouts: {
    unionMainLayOut: {
      from: 'mock-unionhall',
      parts: {
        ...Object.fromEntries(rooms),
        unionMainTitle: { sprite: { unionNameTF: 'text 250', LevelTF: 'text 48', btnS_unionLevelBtn: 'btn' } },
        btnS_unionBack: 'btn',
        unionBg: 'skip',
        'menu-left': 'skip',
        'menu-right': 'skip',
      },
    },
  },
  pictures: {
    s9_YellowBtn: 'label-yellow',
    s9_YellowOverBtn: 'label-yellow-down',
    s9_GreenBtn: 'label-green',
    s9_GreenOverBtn: 'label-green-down',
  },
};
