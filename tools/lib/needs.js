// Names that code looks up in a table of its own or puts together, place by place. Those that it names in the call are
// found by asked.js.
const fs = require('fs');
const path = require('path');
const range = (prefix, from, to) => Array.from({ length: to - from + 1 }, (_, i) => prefix + (from + i));

// number and text of each skill and prop
const fightGoods = 'src/game/data/fightgoods.cpp';
const props = [
  ...fs.readFileSync(path.join(__dirname, '../..', fightGoods), 'utf8').matchAll(/^ *\{(\d+), .*?"(\w*)"/gm),
];

// "name*" stands for a sequence: all pictures whose names begin so
exports.pictures = {
  'question and notice': [
    ...range('img_publicSureBtn', 1, 2),
    ...range('img_publicCancelBtn', 1, 2),
    'btn_sure0',
    'btn_sure1',
  ],
  'missions, guide': ['rw19'],
  'new level': range('levelNum', 0, 9),
  settings: ['fansBtn01', 'fansBtn02', ...range('sz', 2, 9), ...range('sz', 12, 15)],
  hall: ['wdj', 'pmc', ...['sc', 'yxdt', 'mwsl', 'wqgf', 'mrt', 'wjt', 'gh', 'jh'].flatMap(n => [n, n + '1'])],
  'goods and their tips': [
    ...range('goodsSlot', 1, 4),
    'bb_takeoff_0',
    'bb_takeoff_1',
    'bb-10',
    'bb-11',
    ...range('bb-', 13, 16),
    'bb26',
    'bb27',
  ],
  shop: ['item_bg', 'cart_item_bg'],
  'lobby and room': [
    'pComponentSelectItem1',
    'pComponentSelectItem3',
    'pComponentSelectItem4',
    ...range('img_btRoomItem', 1, 4),
  ],
  arena: [...range('img_rankListIcon', 1, 3), ...range('img_rankListRewardFlag', 1, 2)],
  'VIP badges': [...range('vipLevelNum000', 1, 10), ...range('vipLevelTitle', 1, 10), ...range('img_publicNum', 1, 10)],
  'level popups': range('gift', 0, 6),
  [fightGoods]: props.map(([, id]) => 'fightgoods' + id),
  'fight, over the stage': [
    'bottombar',
    ...range('skillbox', 0, 2),
    'plane0',
    'plane1',
    'msg',
    ...range('num', 0, 9),
    'numadd',
    'numdec',
  ],
  'fight, on the map': ['dz50', 'jndbox', '麻痹', '枷锁'],
  'weapons, and what they leave': [
    ...['xg', 'bl', 'grenade', 'missile'].flatMap(n => [n + '0', n + '1']),
    'mallet',
    'xq',
    'bow0',
  ],
  'end of a fight': range('g', 1, 3),
  'copies, monsters': [
    '地刺效果*',
    '血精灵巫师子弹爆炸00*',
    ...range('egg', 1, 6),
    ...range('光egg', 1, 6),
    '锁头',
    'fb8',
    'fb9',
    'fb49',
    'fb50',
    '120x120毛虫1',
    's1',
    's2',
    'boss3',
    'wizard',
  ],
  'maps of the cities': ['fb47', 'fb48', 'fb110', 'fb111'],
  'too little energy': ['leave1', 'leave2', 'drink1', 'drink2', 'buy0', 'buy1'],
  'chat, friends': [
    ...range('chat_tab_', 0, 4).flatMap(tab => [tab + '_up', tab + '_down']),
    ...range('img_friendMarryState', 1, 3),
  ],
  'end of a copy': [...range('zd', 1, 8), 'zd10', 'zd11', ...range('copyGameTip_buyBtn', 1, 2)],
  weddings: range('mov_weddingChange', 1, 3),
  faces: [...range('', 1, 26), ...range('', 1, 26).map(n => n + 'A00*')],
};

// only in edition 1: all that it has of its own
exports.chinese = {
  'play time, proof of age': ['chenmi', 'chenmi2', 'text', 'bg2', ...range('but', 1, 6)],
  settings: range('sz', 20, 23),
  recharge: ['payment', 'testkestuCoinIcon', 'bigkestuicon', ...range('payment_heap', 1, 8)],
};

exports.texts = {
  [fightGoods]: props.map(([, , text]) => text).filter(Boolean),
  'bad states': ['chainInfo', 'palsyInfo', 'chainName', 'palsyName'],
  'the pointing finger': range('guide', 3, 9),
  'news of a union': [
    'upStorageInfo',
    'welcomeJoinUnion',
    'uplevelUnionPeople',
    'assignUnionMember',
    'appointVicechairmanInfo',
    'armShopUplevelInfo',
    'uplevelUnionShopOK',
  ],
  'settings, proof of age': ['fanpage', 'sugemail', 'id', 'name'],
};
