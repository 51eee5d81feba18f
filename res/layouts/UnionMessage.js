// The message board of a union, and the sheet on which a message is read or written.
module.exports = {
  folder: 'Union',
  layouts: {
    unionMessageLayOut: {
      from: 'mock-unionboard',
      root: 'unionMessageLayOut',
      parts: {
        listPos: { kind: 'pos', box: [212, 128, 940, 480] },
        txt_nothing: { sprite: {} },
        btnS_unionMessageBtn: 'btn',
        btnS_close: 'btn',
      },
    },
    unionMessageItem: {
      from: 'mock-unionboard',
      root: 'unionMessageItem',
      origin: [212, 128],
      parts: { titleTF: 'text 620', nameTF: 'text 400', timeTF: 'text 200' },
    },
    unionSendMessageLayOut: {
      from: 'mock-unionletter',
      root: 'unionSendMessageLayOut',
      parts: {
        titleTF: 'text 544x54',
        contentTF: 'text 636x252',
        btnS_unionSendMessageBtn: 'btn',
        btnS_close: 'btn',
      },
    },
  },
  pictures: { unionMessageItemBg2: 'row:940x82', unionMessageItemBg: 'row-on:940x82' },
};
