// The office of a union and its six pop-ups.
const { group } = require('../art/tools/kit-social');
const { tick } = require('../art/tools/kit-union');

const all = (kind, names) => Object.fromEntries(names.map(name => [name, kind]));
const orders = ['Invite', 'Manage', 'Donate', 'Detail', 'Apply', 'StepDown', 'Exit', 'Dispose', 'Ask'];
const facts = ['Donate', 'MemberNum', 'ApplyNum', 'MyDonate'];
const list = (...box) => ({ kind: 'pos', box });
// applications and invitations lie on the same sheet
const choice = name => ({
  sheet: { kind: 'image', name, picture: 'unionManagerChoiceBg' },
  allPos: 'pos',
  listPos: list(322, 242, 720, 336),
  txt_nothing: { sprite: {} },
});
const touchable = '<rect width="64" height="64" fill="#fff" fill-opacity="0"/>';

const layouts = {
  unionManagerLayout: [
    'unionoffice',
    {
      ...all(
        'btn',
        orders.map(name => `btnS_unionManager${name}Btn`),
      ),
      ...all(
        'text 150',
        facts.map(name => `unionManager${name}TF`),
      ),
      ...all('word 150', ['fact0', 'fact1', 'fact2', 'fact3']),
      members: list(218, 236, 592, 474),
      btnS_close: 'btn',
    },
  ],
  unionManagerPlayerListItemLayout: [
    'unionoffice',
    { rankTF: 'text 104', memberTF: 'text 220', levelTF: 'text 56', donateTF: 'text 88' },
  ],
  unionManagerApplyListLayout: [
    'unionapplications',
    { ...choice('unionManagerApplyListBg'), btnS_unionManagerApplyListOk: 'btn', btnS_unionManagerApplyListDel: 'btn' },
  ],
  unionManagerInviteLayout: [
    'unioninvite',
    { ...choice('unionManagerInviteBg'), btnS_unionManagerInviteLayoutInviteBtn: 'btn' },
  ],
  unionManagerApplyListItemLayout: [
    'unionapplications',
    { tickPos: 'pos', nameTF: 'text 320', levelTF: 'text 80', fightTF: 'text 150' },
  ],
  unionManagerDetailLayout: ['unionlog', { listPos: list(322, 216, 720, 404), txt_nothing: { sprite: {} } }],
  unionManagerDetailItemLayout: ['unionlog', { titleTF: 'text 500x54', dateTF: 'text 180' }],
  unionManagerFireLayout: ['unionstepdown', { listPos: list(432, 286, 500, 178), btnS_unionManagerSubmitBtn: 'btn' }],
  unionManagerFireItemLayout: ['unionstepdown', { tickPos: 'pos', nameTF: 'text 390' }],
  unionManagerApplyInfoLayout: [
    'unionlimits',
    { reqlevelTF: 'text 160x56', reqcapTF: 'text 160x56', submitBtn: 'btn' },
  ],
  unionManagerDonateLayout: [
    'uniondonate',
    {
      ...all('pos', ['exchangePos', 'donatePos']),
      ...all('text 290', ['nameTxt0', 'nameTxt1', 'personTF', 'unionTF']),
      numTF: 'text 330x56',
      btnS_unionManagerAllBtn: 'btn',
      btnS_unionManagerSubmitBtn: 'btn',
    },
  ],
};

module.exports = {
  folder: 'Union',
  layouts: {
    ...Object.fromEntries(
      Object.entries(layouts).map(([root, [mock, parts]]) => [root, { from: 'mock-' + mock, root, parts }]),
    ),
    unionManagerCheckBoxSelectAll: {
      from:
        group('box', touchable + tick(0, 0, false)) +
        group('unionManagerCheckBoxSelectAllselectIcon', tick(0, 0, true)),
      parts: { box: 'image', unionManagerCheckBoxSelectAllselectIcon: 'image' },
    },
  },
};
