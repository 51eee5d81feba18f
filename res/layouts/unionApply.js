// For a player without a union: the list of unions, founding one, and the invitations received.
module.exports = {
  folder: 'Union',
  layouts: {
    applyUnionLayOut: {
      from: 'mock-unionlist',
      root: 'applyUnionLayOut',
      origin: [0, 0],
      parts: {
        btnS_createUnionBtn: 'btn',
        btnS_inviteInfoButton: 'btn',
        btnS_close: 'btn',
        txt_nothing: { sprite: {} },
        waiting: 'word',
        noneAsked: 'word',
        unionList: { kind: 'pos', box: [196, 268, 720, 465] },
        applyList: { kind: 'pos', box: [955, 253, 200, 475] },
      },
    },
    unionListItem: {
      from: 'mock-unionlist',
      root: 'unionListItem',
      origin: [196, 268],
      parts: { clevel: 'text 36', cname: 'text 316', rid: 'text 280', cnum: 'text 60', btnS_applyUnionBtn: 'btn' },
    },
    unionApplyListItem: {
      from: 'mock-unionlist',
      root: 'unionApplyListItem',
      origin: [955, 253],
      parts: { unionNameTF: 'text 176x50' },
    },
    createUnionLayOut: {
      from: 'mock-unioncreate',
      root: 'createUnionLayOut',
      parts: {
        unionNameTF: { kind: 'word', w: 380, h: 56 },
        coinTF: 'text 150',
        kestuCoinTF: 'text 150',
        btnS_createByCoinBtn: 'btn',
        btnS_createByBYCoinBtn: 'btn',
        btnS_close: 'btn',
      },
    },
    inviteInfoLayout: {
      from: 'mock-unioninvited',
      root: 'inviteInfoLayout',
      parts: {
        listPos: { kind: 'pos', box: [334, 222, 696, 308] },
        txt_nothing: { sprite: {} },
        btnS_refuseInviteBtn: 'btn',
        btnS_acceptInviteBtn: 'btn',
        btnS_close: 'btn',
      },
    },
    invitedItemLayout: {
      from: 'mock-unioninvited',
      root: 'invitedItemLayout',
      parts: { smallBtn: 'choice', UnionName: 'text 440', inviteTime: 'text 150' },
    },
  },
};
