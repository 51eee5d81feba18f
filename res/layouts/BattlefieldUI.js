// Controls and displays over every fight, the aiming arc, the picker of skills and weapons.
const { tab } = require('../art/tools/duel');

module.exports = ({ kit: { put, nine, lib, text, button } }) => {
  const placed = (id, x, y, w, h) =>
    `<g id="${id}"><rect x="${x}" y="${y}" width="${w}" height="${h}" fill="none"/></g>`;
  const round = (id, colour, x, y, s, picture, k = 0.56) =>
    `<g id="${id}">${put('round-' + colour, x, y, s)}` +
    `${lib(picture, x + (s * (1 - k)) / 2, y + (s * (1 - k)) / 2 - 2, s * k)}</g>`;

  // A fighter's box: head and bar, mirrored for opponents. The game puts the ant's head at (40, 115) of the box.
  const face = { ally: 'head-ally', foe: 'head-foe' },
    boxes = { char0: [262, 10], char1: [262, 112], char2: [775, 10, true], char3: [775, 112, true] };
  const head = (id, x, y, part) => `<g id="${id}">${put(part, x, y)}</g>`;
  const box = ([id, [x, y, foe]]) => {
    const at = foe ? x + 232 : x,
      bar = foe ? x : x + 84;
    return (
      `<g id="${id}"><g id="blood">${nine('bar', bar, y + 40, 244, 36)}<g id="hpBar">` +
      `${nine(foe ? 'bar-red' : 'bar-green', bar + (foe ? 10 : 14), y + 46, 220, 24)}</g></g>` +
      `${head('btnHead', at, y, foe ? face.foe : face.ally)}${placed('pos_headIcon', at + 16, y + 16, 64, 64)}</g>`
    );
  };
  const boxPart = ([id, [x, y, foe]]) => {
    const at = foe ? x + 232 : x;
    return [
      id,
      {
        origin: [at + (foe ? 12 : 4), y + 10],
        sprite: {
          blood: { sprite: { hpBar: 'image' } },
          btnHead: {
            kind: 'btn',
            up: head('btnHead', at, y, foe ? face.foe : face.ally),
            down: head('btnHead', at, y, 'head-turn'),
          },
          pos_headIcon: 'pos',
        },
      },
    ];
  };
  const pad = (id, part, x, y) => `<g id="${id}">${put(part, x, y)}</g>`;
  const hud =
    Object.entries(boxes).map(box).join('') +
    placed('btTimerPos', 614, 4, 136, 128) +
    placed('copyTimerPos', 599, 46, 168, 42) +
    `<g id="vsFlag">${put('vs', 649, 134, 66)}</g>` +
    round('setButton', 'blue', 1275, 12, 80, 'gear') +
    round('emotionIcon', 'green', 10, 12, 80, 'beaming-face-with-smiling-eyes', 0.62) +
    round('autoFightBtn', 'yellow', 1275, 164, 80, 'robot', 0.6) +
    round('reliveBtn', 'green', 1275, 508, 80, 'red-heart') +
    round('skillBtn', 'purple', 1240, 262, 96, 'crossed-swords') +
    placed('angerPos', 1218, 372, 128, 128) +
    button('blue', 10, 518, 94, 64, 'Lewat', 21, 'passBtn') +
    `<g id="directionLayout">${pad('upBtn', 'pad-up', 110, 516)}${pad('leftBtn', 'pad-left', 10, 590)}` +
    `${pad('rightBtn', 'pad-right', 210, 590)}${pad('downBtn', 'pad-down', 110, 664)}</g>` +
    // The bar grows by 4 a frame, so its length is the time that a finger has: at 400 a frame is one step of speed,
    // about 60 points on the ground.
    `<g id="control"><g id="powerTrack">${put('power-track', 766, 650)}</g><g id="memoryItem">${put('power-last', 782, 662)}</g>` +
    `<g id="powerItem">${put('power-fill', 782, 662)}</g><g id="memoryMark">${put('power-mark', 770, 648)}</g>` +
    `<g id="holdHint">${text('Tahan tombol tembak, lalu lepas', 982, 681, 19)}</g><g id="shootBtn">` +
    `${put('shoot', 1196, 600, 158)}</g></g>`;

  // pressed arrows and the fire button have pictures of their own
  const own = (id, part, x, y, w) => ({ kind: 'btn', down: `<g id="${id}">${put(part, x, y, w)}</g>` });
  const skills = on => tab('skillBtn', 432, 234, 226, on, 'magic-wand', 'Jurus & Bekal'),
    weapons = on => tab('weaponBtn', 664, 234, 184, on, 'crossed-swords', 'Senjata');
  return {
    folder: 'BT',
    layouts: {
      BattlefieldUI: {
        from: hud,
        parts: {
          ...Object.fromEntries(Object.entries(boxes).map(boxPart)),
          btTimerPos: 'pos',
          copyTimerPos: 'pos',
          angerPos: 'pos',
          vsFlag: 'image',
          reliveBtn: 'btn',
          passBtn: 'btn',
          setButton: 'btn',
          emotionIcon: 'btn',
          skillBtn: 'btn',
          autoFightBtn: 'btn',
          directionLayout: {
            sprite: {
              upBtn: own('upBtn', 'pad-up-down', 110, 516),
              downBtn: own('downBtn', 'pad-down-down', 110, 664),
              leftBtn: own('leftBtn', 'pad-left-down', 10, 590),
              rightBtn: own('rightBtn', 'pad-right-down', 210, 590),
            },
          },
          control: {
            sprite: {
              powerTrack: 'image',
              memoryItem: 'image',
              powerItem: 'image',
              memoryMark: { kind: 'image', pivot: [782, 648] },
              holdHint: 'image',
              shootBtn: own('shootBtn', 'shoot-down', 1196, 600, 158),
            },
          },
        },
      },
      // both turn about (0, 0); the pointer is as long as the arc's radius
      btUIControlCircle: {
        from:
          `<g id="memoryPoint"><circle r="7" fill="#FFEC00" opacity=".6"/></g><g id="point">` +
          `${put('aim-pointer', 0, -20)}</g>`,
        parts: { memoryPoint: { kind: 'image', pivot: [0, 0] }, point: { kind: 'image', pivot: [0, 0] } },
      },
      btUIPopDlg: {
        from: 'mock-picker',
        origin: 'box',
        parts: {
          nothing: 'image',
          pos_list: 'pos',
          closeBtn: 'btn',
          skillBtn: { kind: 'btn', up: skills(false), down: skills(true), last: true },
          weaponBtn: { kind: 'btn', up: weapons(false), down: weapons(true), last: true },
        },
      },
      btUIPropAndWeaponLayout: {
        from: 'mock-picker',
        root: 'skill0',
        parts: { btn: 'btn', pos_prop: 'pos', text: 'text' },
      },
    },
    // the bar of slots that waits below the stage
    pictures: {
      bottombar: 'plate:1365x96',
      skillbox0: { svg: put('skill', 0, 0, 80), width: 80, height: 80 },
      skillbox1: { svg: put('skill-down', 0, 0, 80), width: 80, height: 80 },
      skillbox2: { svg: put('slot-locked', 0, 0, 80), width: 80, height: 80 },
      plane0: { svg: put('round-blue', 0, 0, 80) + lib('kite', 18, 16, 44), width: 80, height: 80 },
      plane1: {
        svg: put('round-blue', 0, 0, 80) + put('round-down', 0, 0, 80) + lib('kite', 18, 20, 44),
        width: 80,
        height: 80,
      },
      msg: { svg: put('round-green', 0, 0, 80) + lib('speech-balloon', 16, 16, 48), width: 80, height: 80 },
    },
    screens: {
      bfUILayer: {
        items: {
          bottombar: [0, 672, 1365, 96],
          ...Object.fromEntries(Array.from({ length: 8 }, (_, i) => ['s' + (i + 1), [326 + 92 * i, 8, 80, 80]])),
          plane: [1070, 8, 80, 80],
          msg: [210, 8, 80, 80],
          charbox3: [1007, 10, 96, 96],
        },
      },
    },
  };
};
