// The list of team rooms, the search for one, and the room.
const list = 'mock-teamlist',
  room = 'mock-teamroom';

// the groups of the first of several rows or seats are called "PREFIX-name"
const within = (prefix, parts) =>
  Object.fromEntries(Object.entries(parts).map(([name, part]) => [`${prefix}-${name}`, { ...part, name }]));
const numbered = (prefix, count, part) =>
  Object.fromEntries(Array.from({ length: count }, (_, i) => [prefix + i, part(i)]));
const text = w => ({ kind: 'text', w }),
  image = { kind: 'image' },
  btn = { kind: 'btn' };

module.exports = ({ kit: { put, nine } }) => ({
  folder: 'COPYGAME',
  layouts: {
    teamList: {
      from: list,
      parts: {
        background: 'skip',
        item: { kind: 'pos', box: [224, 172, 917, 448] },
        nobody: 'image',
        loadText: 'text 800x120',
        btnRefresh: 'btn',
        btnS_findRoom: { kind: 'btn', picture: 'btnS_findRoom' },
        btnS_creatTeam: { kind: 'btn', picture: 'btnS_creatTeam' },
        btn_quickPlay: { kind: 'btn', picture: 'btnS_quickPlay' },
        btn_close: 'btn',
      },
    },
    teamListItem: {
      from: list,
      root: 'item0',
      parts: within('item0', {
        bg: { kind: 'image', picture: 'fb87' },
        roomId: text(96),
        roomName: text(290),
        owner: text(124),
        playerNum: text(70),
        state: { kind: 'image', picture: 'fb84' },
      }),
    },
    btSeekRoomDlg: {
      from: 'mock-teamlist-search',
      root: 'btSeekRoomDlg',
      origin: [0, 0],
      parts: { roomidtext: 'text 410x60', dzrs15: 'btn', closeBtn: 'btn' },
    },
    TeamRoom: {
      from: room,
      parts: {
        background: 'skip',
        'menu-left': 'skip',
        'menu-right': 'skip',
        seatMenu: 'skip',
        ...numbered('sprite_player', 4, i => ({ kind: 'pos', box: [[221, 438][i % 2], [104, 374][i >> 1], 208, 262] })),
        roomHead: 'image',
        text_roomId: 'text 100',
        text_roomName: 'text 270',
        bossImage: 'image',
        text_bossName: 'text 440',
        text_fight: 'text 130',
        text_fightValue: 'text 66',
        text_diffi: 'text 106',
        text_diffiValue: 'text 130',
        second: { kind: 'pos', box: [803, 190, 200, 126] },
        btnS_select: 'btn',
        btnS_select1: { kind: 'btn', last: true },
        ...numbered('prop', 8, () => 'frame'),
        btnS_invite: 'btn',
        btnS_fight: 'btn',
        btnS_stopFight: 'btn',
        image_disFight: 'image',
        readyBtn: 'btn',
        cancelBtn: 'btn',
        btnS_close: 'btn',
      },
    },
    TeamSeat: {
      from: room,
      root: 'sprite_player0',
      origin: [221, 104],
      parts: {
        ...within('sprite_player0', {
          playerBg: image,
          text_name: text(100),
          text_level: text(40),
          img_owner: image,
          img_ready: image,
          btn_close: btn,
          btnOpen: btn,
        }),
        pos0: { kind: 'pos', name: 'pos' },
        barBg0: { kind: 'image', name: 'barBg', picture: 'fb92' },
        energyBar0: { kind: 'image', name: 'energyBar', picture: 'fb91', as: nine('bar-yellow', 270, 328, 142, 24) },
        energy0: { kind: 'text', name: 'energy', w: 104, h: 28 },
        bottle0: { kind: 'image', name: 'bottle', picture: 'image_bottle' },
      },
    },
    seatMenu: {
      from: room,
      root: 'seatMenu',
      parts: { checkBtn: 'btn', kickBtn: { kind: 'btn', picture: 'btnS_outRoom' } },
    },
  },
  pictures: {
    teamHall: { from: room, id: 'background', box: [0, 0, 1365, 768] },
    fb85: { from: list, id: 'item3-state', box: [962, 464, 164, 40] },
    spritefb: {
      svg:
        `<clipPath id="window"><rect width="458" height="198" rx="14"/></clipPath><g clip-path="url(#window)">` +
        `<rect width="458" height="198" fill="url(#sky-dusk)"/>${put('cloud-a', 14, 16, 120)}` +
        `${put('cloud-b', 350, 34, 84)}<path d="M0 168Q126 142 246 152T492 164V198H0Z" fill="#7CC9A0"/>` +
        `${put('mushroom', 26, 92, 84)}${put('flowers', 348, 130, 96)}${put('boss-butterfly', 121, 2, 216)}</g>`,
      width: 458,
      height: 198,
    },
  },
});
