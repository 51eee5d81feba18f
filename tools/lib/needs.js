// Names that code looks up in a table of its own or puts together, place by place. The packer finds what is missing.
const range = (prefix, from, to) => Array.from({ length: to - from + 1 }, (_, i) => prefix + (from + i));

// "name*" stands for a sequence: all pictures whose names begin so
exports.pictures = {
  'loading screen': ['yfn2', 'loading', 'pic_*', 'po_*'],
  'all dialogs': ['tip_dlg_image', 'q135', 'q136', 'q137', 'tips_scale9', 'numCircleBg', 'scrollMark', 'dx0', 'dx1', 'close', 'close1', 'resultbg', 'bg3', 'back0', 'back1'],
  'question and notice': ['system_tip', 'img_publicSureBtn1', 'img_publicSureBtn2', 'img_publicCancelBtn1', 'img_publicCancelBtn2', 'notice', 'btn_sure0', 'btn_sure1'],
  settings: ['set_title', 'fansBtn01', 'fansBtn02', ...range('sz', 2, 15)],
  hall: ['hallbg1', 'hallbg2', 'yun1', 'wdj', 'pmc', ...['sc', 'yxdt', 'mwsl', 'wqgf', 'mrt', 'wjt', 'gh', 'jh'].flatMap(n => [n, n + '1'])],
  'lobby and room': ['pComponentSelectItem1', 'pComponentSelectItem3', ...range('img_btRoomItem', 1, 3), 'img_btRoomPlayerBoxBg1', 'img_btRoomPlayerBoxBg2', 'zdpp_anti_unmatch', 'zdpp26', 'zdpp27', 'num%', 'charloop', 'img_btHallselectBg1', 'img_btHallselectBg2'],
  arena: [...range('img_rankListIcon', 1, 3), 'img_rankListRewardFlag1', 'img_rankListRewardFlag2'],
  'skills and props': [0, 1, 2, 3, 4, 5, 6, 7, 8, 10, 11, 12, 15, 50, 51, 99].map(id => 'fightgoods' + id),
  'fight, over the stage': ['bottombar', 'skillbox0', 'skillbox1', 'skillbox2', 'plane0', 'plane1', 'msg', 'dz62', 'dz63', 'dz66', 'timebg*', ...range('num', 0, 9), 'numadd', 'numdec', 'fb60', 'go'],
  'fight, on the map': ['dz50', 'dz51', 'dz52', 'jndbox', 'focus', 'die', 'tombstone', '麻痹', '枷锁', 'dropHpbg', 'jntx000*', 'glow00*'],
  'anger show': ['fire*', 'fire0*', 'sd100*', '5ytdhgb', 'y6uykjik', 'lineio', 'yjh'],
  shells: ['xg0', 'xg1', 'bl0', 'bl1', 'grenade', 'grenade0', 'grenade1', 'missile0', 'missile1', 'daodan01', 'mallet', 'xq', 'bow0', 'jian0', 'jian1', 'k0', 'xgk0', 'xqk0', 'k1', 'planeplay*', 'ld000*'],
  blasts: ['xgbz00*', 'mc00*', 'ddbz00*', 'l00*', 'blbz00*', 'xq00*'],
  'end of a fight': ['win', 'lost', 'glow', 'star00*', 'lost00*', 'resulttext', 'rtopbg', 'rwin', 'rlost', 'rtitle', 'zdjs4', 'g1', 'g2', 'g3', 'blackclouds', 'rwExp', 'rwCoin', 'poker00*'],
  'copies, monsters': ['star00*', 'yun00*', 'eye1000*', 'eye2000*', 'pd000*', 'bz00*', 'tx700*', 'yt00*', 'qiu000*', 'xsbz00*', '石头子弹b*', '石头爆炸b*', '投石车子弹00*', '投石车子弹爆炸00*', '精灵巫师火球00*', '精灵巫师火球爆炸00*', '蜘蛛网子弹', '蜘蛛网爆炸*', '地刺效果*', '血精灵巫师子弹爆炸00*',
    ...range('egg', 1, 6), ...range('光egg', 1, 6), '星星', '锁头', 'fb8', 'fb9', 'fb10', 'fb11', 'fb49', 'fb50', '120x120毛虫1', 's2', 'wizard', 'btnS_btUIHeadBtn1', 'btnS_btUIHeadBtn2'],
  faces: ['bq1', 'bq2', 'bq3', ...range('', 1, 26), ...range('', 1, 26).map(n => n + 'A00*')],
};

// only in edition 1
exports.chinese = {
  'play time, proof of age': ['chenmi', 'chenmi2', 'text', 'bg2', ...range('but', 1, 6)],
  settings: range('sz', 20, 23),
  recharge: ['payment', 'testkestuCoinIcon', 'bigkestuicon'],
};

exports.texts = {
  'skills and props': ['gjk1', 'gjk2', 'ddtk', 'jck1', 'jck2', 'jck3', 'jck4', 'jck5', 'csk', 'smhfk', 'tdhf', 'ltk'].map(name => 'fightGoodsInfo_' + name),
  'bad states': ['chainInfo', 'palsyInfo', 'chainName', 'palsyName'],
  'the pointing finger': range('guide', 3, 9),
  'news of a union': ['upStorageInfo', 'welcomeJoinUnion', 'uplevelUnionPeople', 'assignUnionMember', 'appointVicechairmanInfo', 'armShopUplevelInfo', 'uplevelUnionShopOK'],
  'settings, proof of age': ['fanpage', 'sugemail', 'id', 'name'],
};
