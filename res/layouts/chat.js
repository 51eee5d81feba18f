// Chat window, built in code. Its frames are nine-slices; a tab's two pictures are as high as the chosen one.
const from = 'mock-chat',
  tabs = [
    ['Sekitar', 'speech-balloon'],
    ['Dunia', 'globe-showing-asia-australia'],
    ['Serikat', '#coin-union'],
    ['Pribadi', 'handshake'],
    ['Sistem', 'megaphone'],
  ];

module.exports = ({ kit: { nine, lib, put, text, dark } }) => {
  const sign = s => (s[0] === '#' ? put(s.slice(1), 10, 12, 40) : lib(s, 12, 14, 36, { line: 2.5 })),
    tab = ([s, picture], i, on) => ({
      from:
        `<g id="tab${i}${on}">` +
        (on
          ? nine('tab-on', 0, 0, 175, 68) + sign(picture) + dark(s, 111, 41, 20)
          : nine('tab', 0, 8, 175, 58) +
            `<g transform="translate(0 8)">${sign(picture)}</g>` +
            text(s, 111, 46, 19, { wide: 2.5 })) +
        `</g>`,
      id: `tab${i}${on}`,
      box: [0, 0, 175, 68],
    });
  return {
    folder: 'UI',
    pictures: {
      ...Object.fromEntries(
        tabs.flatMap((t, i) => [
          [`chat_tab_${i}_up`, tab(t, i, false)],
          [`chat_tab_${i}_down`, tab(t, i, true)],
        ]),
      ),
      scale9_chat_bg0: 'frame:72x72',
      chat_corner: { svg: put('frame-corner', 0, 0, 72), width: 72, height: 72 },
      loudspeakerIcon: { svg: lib('loudspeaker', 8, 5, 34, { line: 2.5 }), width: 52, height: 44 },
      chat_title: { from, id: 'title' },
      scale9_chat_bg1: 'panel:72x72',
      scale9_chat_bg2: { svg: '<rect width="72" height="72" rx="10" fill="#F9DCA8"/>', width: 72, height: 72 },
      chat_row: 'row:72x72',
      'talk14 talk13': { from, id: 'btnSend' },
      'btn_choose_friend0 btn_choose_friend1': { from, id: 'btnFriend', texts: false },
      chat_text_bg0: 'input:742x60',
      chat_text_bg1: 'input:554x60',
    },
    screens: {
      chatRoom: {
        from,
        origin: [174, 34],
        items: {
          chatBg: [0, 20, 1017, 698],
          title: 'title',
          btnClose: 'btnClose',
          ...Object.fromEntries(tabs.map((t, i) => ['tabBar' + i, [32 + 180 * i, 46, 175, 68]])),
          bgFrame0: 'bgFrame0',
          bgFrame: 'bgFrame',
          btnSend: 'btnSend',
          txt: [68, 634, 702, 48],
          textInput: 'textInput',
          btnFriend: 'btnFriend',
          textFriend: 'textFriend',
          txtFriend: [256, 634, 514, 48],
        },
      },
    },
  };
};
