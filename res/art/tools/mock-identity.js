// The identity form of the Chinese edition: an ant shows its card, the fields stand beside it.
const { put, nine, text, dark, portrait, button, group, dim, save } = require('./kit'),
  { town, frame, title } = require('./kit-forms'),
  { posed } = require('./posed'),
  { sekar } = require('./cast');

const card =
  `<g transform="rotate(-4 166 420)"><rect x="36" y="334" width="260" height="172" rx="16" fill="#EAF7FF" ` +
  `stroke="#3A1828" stroke-width="5"/><path d="M38.500 372V350A13.500 13.500 0 0 1 52 336.500H280A13.500 13.500 0 0 1 293.500 350V372Z" ` +
  `fill="#35A3EE"/><rect x="56" y="388" width="88" height="98" rx="10" fill="#BFEAF2" stroke="#1C6BBE" stroke-width="4"/>` +
  `<svg x="58" y="390" width="84" height="94">${portrait('girl', sekar, 38, 128, 0.36)}</svg>` +
  `<path d="M164 402H272M164 430H272M164 458H226" stroke="#9ADCFF" stroke-width="10" stroke-linecap="round"/>` +
  `${put('star', 242, 446, 40)}</g>`;
const hand = (x, y) => `<circle cx="${x}" cy="${y}" r="21" fill="#FFAE3B" stroke="#3A1828" stroke-width="5"/>`;
// 332 x 600: scenery without outlines, before it who is to be looked at
const holder =
  `<clipPath id="meadow"><rect x="8" y="8" width="316" height="584" rx="14"/></clipPath>${nine('panel', 0, 0, 332, 600)}` +
  `<g clip-path="url(#meadow)"><rect width="332" height="600" fill="#A9E3F7"/>${put('cloud-a', 20, 40, 130)}` +
  `${put('cloud-b', 210, 90, 100)}${put('volcano', 40, 250, 250)}` +
  `<path d="M0 360C90 330 240 330 332 366V600H0Z" fill="#A6DD86"/>` +
  `<path d="M0 470C110 440 230 446 332 474V600H0Z" fill="#8BD06C"/></g>` +
  posed('girl', { ...sekar, weapon: '', wing: '' }, 158, 500, 1, { shadow: false }) +
  `<g transform="translate(0 26)">${card}</g>` +
  hand(36, 456) +
  hand(298, 438) +
  `<g clip-path="url(#meadow)"><path d="M0 528C110 510 240 512 332 530V600H0Z" fill="#6DBB55"/>` +
  `${put('flowers', 18, 500, 84)}${put('bush', 226, 520, 110)}</g>`;

const field = (id, label, y) => dark(label, 538, y + 42, 30, { at: 'end' }) + nine('input', 554, y, 384, 64, id);
module.exports = { holder };
save(
  'mock-identity',
  group('behind', town) +
    dim() +
    `<g transform="translate(186 0)">${frame(0, 66, 993, 684)}<g transform="translate(32 104)">${holder}</g>` +
    `${nine('panel', 384, 104, 578, 470)}${dark('请填写真实身份信息，证明你已年满18岁。', 673, 160, 24)}` +
    `<path d="M408 190H938" stroke="#E2A863" stroke-width="4"/>` +
    `${field('name', '姓名', 270)}${field('number', '身份证号', 390)}` +
    `${text('请检查身份证号！', 554, 498, 20, { fill: '#B71B01', glow: '', at: 'start' })}` +
    `${button('green', 543, 606, 260, 78, '提交', 30)}${title('实名认证', 496, 14, 400)}</g>`,
  'Identity',
);
