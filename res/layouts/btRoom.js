// Lobby and room of the fights between players.
const { bimo, sekar, joko } = require('../art/tools/cast');

module.exports = ({ kit: { put, nine, lib, text, ant, ownerTag, stroke2 } }) => {
  const placed = (id, x, y, w, h) =>
    `<g id="${id}"><rect x="${x}" y="${y}" width="${w}" height="${h}" fill="none"/></g>`;
  // one seat; the ant stands on the lower edge of playerPos
  const seat =
    `<g id="bg">${put('seat-blue', 0, 0)}${nine('pill', 14, 326, 188, 44)}</g><g id="podium">` +
    `${put('podium', 24, 258, 168)}</g>${placed('playerPos', 20, 140, 176, 158)}<g id="nameText">` +
    `${text('Bimo', 108, 38, 24)}</g><g id="levelText">${text('LV12', 108, 356, 22, { wide: 2.5, fill: '#FFE08A' })}` +
    `</g>\n` +
    `    <g id="roomOwnerTextBg">${ownerTag(46, 50)}</g>` +
    `<g id="roomOwnerText">${text('Ketua', 122, 76, 18, { wide: 2.5, glow: '#7A3B08' })}</g><g id="ready">` +
    `${put('ready', 42, 284)}${text('Siap', 108, 318, 24, { glow: '#1B5A2A' })}</g>\n` +
    `    ${placed('vipIconPos', 19, 335, 54, 27)}${placed('loadingPos', 23, 248, 170, 32)}` +
    `${placed('numberViewPos', 70, 212, 60, 40)}`;
  const slot = `<g id="img">${put('skill', 0, 0, 72)}</g>${placed('pos', 13, 11, 46, 46)}`,
    small = (part, more = '') => ({ svg: put(part, 0, 0, 72) + more, width: 72, height: 72 });
  const switchable = (id, colour, y, picture, label, glow) =>
    `<g id="${id}">${nine('button-' + colour, 198, y, 156, 64)}${lib(picture, 208, y + 9, 38, { line: 2.5 })}` +
    `${text(label, 296, y + 40, 19, { glow })}</g>`;
  const props = colour =>
      switchable('propButton', colour, 506, 'magic-wand', 'Jurus', colour === 'blue' ? '#12407E' : '#7A3B08'),
    weapons = colour =>
      switchable('weaponButton', colour, 580, 'crossed-swords', 'Senjata', colour === 'blue' ? '#12407E' : '#7A3B08');
  // its word is what was chosen last
  const picker =
    `<g id="pickerButton">${nine('button-yellow', 534, 120, 144, 62)}` +
    `${stroke2('M642 145L650 153L658 145', 5)}</g>`;
  // who might come: pass by while the server looks for opponents
  const passing = [
    ['boy', bimo],
    ['girl', sekar],
    ['boy', joko],
    ['girl', { hat: 'hat-caping', clothes: 'clothes-leaf' }],
    ['boy', { hat: 'hat-kamboja', clothes: 'clothes-batik' }],
    ['girl', { hat: 'hat-coconut', clothes: 'clothes-leaf', wing: 'wing-dragonfly' }],
  ];
  return {
    folder: 'BT',
    layouts: {
      btHallLayout: {
        from: 'mock-lobby',
        parts: {
          listPos: { kind: 'pos', box: [210, 181, 664, 454] },
          pickerListPos: { kind: 'pos', box: [540, 183, 132, 186] },
          vipIcon: { kind: 'pos', box: [934, 300, 72, 36] },
          playerPos: 'pos',
          nobody: 'image',
          refreshBtn: 'btn',
          searchRoomBtn: 'btn',
          createRoomBtn: 'btn',
          backBtn: 'btn',
          title: { sprite: {} },
          pickerButton: { kind: 'btn', as: picker },
          fightButton: 'btn',
          infoLevelText: 'text 120',
          infoFightText: 'text 120',
          rankingText: 'text 120',
          leftPart: 'skip',
        },
      },
      btHallItemLayout: {
        from: 'mock-lobby',
        root: 'room2',
        parts: {
          joinButton: 'btn',
          button: 'choice',
          lock: 'image',
          roomId: 'text 74',
          roomOwner: 'text 200',
          mode: 'text 130',
          playerNum: 'text 64',
        },
      },
      btHallCreateRoomDlg: {
        from: 'mock-createroom',
        origin: 'box',
        parts: {
          btnS_close: 'btn',
          choice0: 'choice',
          choice1: 'choice',
          choice2: 'choice',
          choice3: 'choice',
          btnS_btHallCreateButton: 'btn',
          inputPW: 'text',
        },
      },
      btHallSearchRoomDlg: {
        from: 'mock-searchroom',
        origin: 'box',
        parts: { btnS_close: 'btn', okBtn: 'btn', searchCode: 'text', password: 'text', info1: 'word' },
      },
      btRoomLayout: {
        from: 'mock-room',
        parts: {
          startButton: 'btn',
          readyButton: 'btn',
          cancelButton: 'btn',
          propButton: { kind: 'btn', up: props('blue'), down: props('yellow') },
          weaponButton: { kind: 'btn', up: weapons('blue'), down: weapons('yellow') },
          inviteButton: 'btn',
          changeRoomButton: 'btn',
          backButton: 'btn',
          title: 'image',
          roomWord: 'word',
          roomIdText: 'text 130',
          startHint: 'text 440',
          propListPos: { kind: 'pos', box: [372, 555, 630, 84] },
          multiPlayer0: 'pos',
          multiPlayer1: 'pos',
          multiPlayer2: 'pos',
          multiPlayer3: 'pos',
          'menu-left': 'skip',
          'menu-right': 'skip',
        },
        places: { singlePlayer0: [300, 92, 216, 380], singlePlayer1: [849, 92, 216, 380] },
      },
      btRoomPlayerLayout: {
        from: seat,
        parts: {
          bg: { kind: 'image', picture: 'img_btRoomPlayerBoxBg1' },
          podium: 'image',
          nameText: 'text 190x36',
          levelText: 'text 170x36',
          roomOwnerTextBg: 'image',
          roomOwnerText: 'word',
          ready: 'image',
          playerPos: 'pos',
          loadingPos: 'pos',
          numberViewPos: 'pos',
          vipIconPos: 'pos',
        },
      },
      btRoomPropItem: {
        from: slot,
        area: [0, 0, 78, 72],
        parts: { img: { kind: 'image', picture: 'img_btRoomItem1' }, pos: 'pos' },
      },
    },
    pictures: {
      img_btRoomPlayerBoxBg2: { svg: put('seat-red', 0, 0) + nine('pill', 14, 326, 188, 44), width: 216, height: 380 },
      img_btRoomItem2: small('skill', stroke2('M36 22V46M24 34H48', 6)),
      img_btRoomItem3: small('slot-locked', text('VIP', 36, 66, 20, { fill: '#FFE08A' })),
      img_btRoomItem4: small('slot-locked'),
      img_btHallselectBg1: 'input:132x54',
      img_btHallselectBg2: 'row-on:132x54',
      zdpp_anti_unmatch: { svg: put('waiting-ant', 0, 0, 116), width: 116, height: 158 },
      zdpp26: { svg: nine('bar-green', 4, 4, 162, 24), width: 170, height: 32 },
      zdpp27: 'bar:170x32',
      'num%': { svg: put('num-percent', 0, 0), view: [0, 0, 44, 60], width: 56, height: 76 },
      charloop: {
        svg: passing
          .map(([sex, worn], i) => ant(sex, worn, 92, 150 + (i * 1060) / 6, 0.42, { shadow: false }))
          .join(''),
        width: 176,
        height: 1060,
      },
    },
  };
};
