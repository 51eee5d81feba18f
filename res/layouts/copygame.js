// The hub of the copies, and the choice of a road through a city: its ground with the normal road, then the hero road,
// open and closed. All of it lies in points of the stage.
const each = (names, kind) => Object.fromEntries(names.map(name => [name, kind]));
const numbered = (prefix, from, count) => Array.from({ length: count }, (_, i) => prefix + (from + i));

module.exports = {
  folder: 'COPYGAME',
  layouts: {
    copygame: {
      from: 'mock-copyhub',
      parts: {
        ...each(['tkzc', 'lszc', 'jlxg'], { kind: 'btn', last: true }),
        ...each(numbered('name', 0, 3), { kind: 'text', w: 210, last: true }),
        ...each(['returnBtn', 'menu-left', 'menu-right'], 'skip'),
      },
    },
    copyMode: {
      from: 'mock-difficulty',
      root: 'selectDiffDlg',
      origin: [0, 0],
      parts: {
        txtName: 'text 270',
        txtHave0: 'text 80',
        starNum: 'text 120',
        txt0: 'text 240',
        ...each(numbered('goods', 0, 6), 'pos'),
        btnStart: 'btn',
        hero: 'skip',
      },
    },
    copyModeHero: {
      from: 'mock-difficulty',
      root: 'hero',
      origin: [0, 0],
      parts: {
        txtHave1: 'text 80',
        starNum1: 'text 120',
        txt2: 'text 240',
        ...each(numbered('goods1', 0, 6), 'pos'),
        btnStart1: 'btn',
      },
    },
    copyModeClosed: {
      from: 'mock-difficulty-closed',
      root: 'closed',
      origin: [0, 0],
      parts: { tip: { kind: 'text', w: 250, align: 'right' }, tip1: 'text 384' },
    },
  },
};
