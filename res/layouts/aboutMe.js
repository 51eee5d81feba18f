// Profile of a player.
const list = (ids, kind) => Object.fromEntries(ids.map(id => [id, kind]));
module.exports = {
  folder: 'UI',
  layouts: {
    AboutMe: {
      from: 'mock-profile',
      origin: 'box',
      parts: {
        ...list(['name0', 'name1', 'name2', 'name3', 'name4'], 'word'),
        txtName: 'text 210',
        txtId: 'text 176',
        txtLevel: 'text 96',
        txtExp: 'text 400',
        ...list(['txt2', 'txt3', 'txt4', 'txt5', 'txt6', 'txt7'], 'text 206'),
        ...list(['txt10', 'txt11', 'txt12'], 'text 108'),
        bar: { kind: 'image', full: true },
        pos: 'pos',
        btnClose: 'pos',
        btn_account: 'btn',
        btn_shop: 'btn',
        btn_addFriend: 'btn',
        vipLevelTitle3: 'skip',
        hero: 'skip',
      },
    },
  },
};
