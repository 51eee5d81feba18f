// What follows the player from screen to screen: menu bar, side menu, player panel; and the slot of the loadout.
module.exports = ({ say, kit: { nine, put, text, balance } }) => {
  const locked = why => ({ svg: put('slot-locked', 0, 0, 104) + why, width: 104, height: 104 });
  const panel =
    `${nine('pill', 70, 14, 200, 44)}${put('head-ally', 8, 8, 108)}<g id="headPos">` +
    `<rect x="16" y="15" width="92" height="92" fill="none"/></g><g id="playerName">` +
    `${text('Bimo', 126, 45, 26, { at: 'start' })}</g>${put('star', 250, 4, 62)}<g id="level">` +
    `${text('12', 281, 46, 22)}</g>` +
    balance('goldCoin', 124, 66, 176, 'coin-gold', '').replace(/<text.*?<\/text>/, '') +
    balance('kestuCoin', 308, 66, 186, 'coin-dew', '', true).replace(/<text.*?<\/text>/, '') +
    `<g id="goldText">${text('12.450', 184, 100, 24, { at: 'start', wide: 2.5 })}</g><g id="kestuText">` +
    `${text('380', 368, 100, 24, { at: 'start', wide: 2.5 })}</g>`;
  // light that runs round a menu button with news, under its face; shown at 1.3 from 11 left and 16 above the button's
  // corner, where it ends halfway to the next button
  const runner = i =>
    [
      [116, 4, '#F0762C', 0.7],
      [86, 6, '#F0762C', 1],
      [52, 4, '#FFC93C', 1],
      [20, 6, '#FFF6D8', 1],
    ]
      .map(
        ([long, wide, colour, alpha]) =>
          `<rect x="7.8" y="11.6" width="66" height="66" rx="18" fill="none" stroke="${colour}" ` +
          `stroke-width="${wide}" stroke-linecap="round" opacity="${alpha}" ` +
          `stroke-dasharray="${long} ${233.1 - long}" ` +
          `stroke-dashoffset="${(long - (i * 233.1) / 12).toFixed(1)}"/>`,
      )
      .join('');
  return {
    folder: 'UI',
    layouts: {
      mainMenu: {
        from: 'mock-room',
        only: true,
        origin: [0, 0],
        parts: {
          'menu-left': {
            name: 'leftPart',
            sprite: { chatBtn: 'btn', emotionBtn: 'btn' },
            area: [0, 666, 196, 102],
            layout: 'leftPart',
          },
          'menu-right': {
            name: 'rightPart',
            sprite: {
              exchangeBtn: 'btn',
              backPackBtn: 'btn',
              missionBtn: 'btn',
              emailBtn: 'btn',
              friendBtn: 'btn',
              setBtn: 'btn',
              menuBtn: 'btn',
            },
            area: [706, 666, 659, 102],
            layout: 'rightPart',
          },
        },
      },
      scrollMenu: {
        from: 'mock-hall',
        root: 'scrollMenu',
        area: [0, 128, 104, 378],
        parts: { activityBtn: 'btn', signInBtn: 'btn', paymentBtn: 'btn', vipBtn: 'btn' },
      },
      playerInfo: {
        from: panel,
        parts: {
          headPos: 'pos',
          playerName: 'text 124x40',
          level: 'text 48',
          goldCoin: 'still',
          kestuCoin: 'still',
          goldText: 'text 110',
          kestuText: 'text 80',
        },
        area: [0, 0, 500, 118],
      },
      btSelectItem: {
        from: 'mock-loadout',
        root: 'item0',
        parts: { img: { kind: 'image', picture: 'pComponentSelectItem1' }, pos: 'pos', text: 'text' },
      },
    },
    pictures: {
      ...Object.fromEntries(
        Array.from({ length: 12 }, (_, i) => [
          'start200' + String(i).padStart(2, '0'),
          { svg: runner(i), width: 82, height: 90 },
        ]),
      ),
      pComponentSelectItem3: locked(text('VIP', 52, 95, 26, { fill: '#FFE08A' })),
      pComponentSelectItem4: locked(text(say('Maks. 2', 'Tối đa 2', '最多2件'), 52, 93, 19)),
    },
  };
};
