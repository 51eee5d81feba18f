// The stand-ins' two web pages. They fill whatever shape they are shown in: all to read or touch lies within 920 x 690,
// the garden goes on beside it. `w` says the words by their keys, and where links lead.
const { put, nine, lib, text, dark, group, ribbon, save } = require('./kit'),
  { posed } = require('./posed'),
  { bimo, sekar } = require('./cast');

const garden =
  `<rect x="-400" y="-200" width="1720" height="1090" fill="#BFEAF6"/><circle cx="770" cy="120" r="84" fill="#fff" ` +
  `opacity=".4"/><circle cx="770" cy="120" r="52" fill="#FFF3C8"/>${put('cloud-a', -90, 70, 210)}` +
  `${put('cloud-b', 150, 140, 130)}${put('cloud-a', 880, 190, 190)}${put('volcano', 250, 196, 420)}` +
  `${put('terraces', -190, 250, 400)}${put('terraces-near', 720, 260, 420)}` +
  `<path d="M-400 420C-60 350 260 400 460 392S980 350 1320 424V890H-400Z" fill="#A6DD86"/>` +
  `<path d="M-400 560C0 510 300 530 460 530S940 506 1320 564V890H-400Z" fill="#8BD06C"/>` +
  `${put('palm', -152, 345, 150)}${put('palm', 922, 334, 150)}${put('bush', -60, 500, 150)}` +
  `${put('bush', 870, 500, 150)}${put('flowers', -130, 590, 110)}${put('flowers', 960, 590, 110)}`;
const plate = (...box) => nine(...box, '', 1); // a page is shown at any scale
const link = (id, href, ...body) => `<a id="${id}" href="${href}">${body.join('')}</a>`;
const button = (colour, x, y, w, h, label, size, glow, picture = '') =>
  plate('button-' + colour, x, y, w, h) +
  (picture && lib(picture, x + 18, y + 12, 48, { line: 3 })) +
  text(label, x + w / 2 + (picture ? 28 : 0), y + h / 2 + size * 0.36 - 4, size, { glow });
const card = plate('sheet', 220, 128, 480, 392),
  title = label => ribbon(label, 460, 30, 400, 36, 48, 1);

const activities = w =>
  garden +
  card +
  dark(w('giftOfTheDay'), 460, 186, 28) +
  `<path d="M256 206H664" stroke="#E2A863" stroke-width="4"/>` +
  `<g transform="translate(460 306)" fill="#FFD978" opacity=".7">` +
  `${Array.from({ length: 12 }, (_, i) => `<path d="M-7 -50L-16 -92H16L7 -50Z" transform="rotate(${i * 30})"/>`).join('')}` +
  `</g>${put('coin-gold', 404, 250, 112)}` +
  text(w('amount'), 460, 396, 38, { fill: '#FFE08A', wide: 4 }) +
  group('open', link('gift', w('giftLink'), button('green', 340, 414, 240, 78, w('gift'), 30, '#1B5A2A'))) +
  group('done', dark(w('giftTaken'), 460, 462, 24, { fill: '#0E7B00' })) +
  posed('boy', { ...bimo, weapon: '' }, 126, 560, 0.68, { far: -70, near: 40 }) +
  posed('girl', { ...sekar, weapon: '' }, 794, 560, 0.68, { flip: true, far: -70, near: 40 }) +
  link('missions', w('missionsLink'), button('blue', 80, 586, 244, 78, w('missions'), 24, '#12407E', 'scroll')) +
  link('shop', w('shopLink'), button('yellow', 338, 586, 244, 78, w('shop'), 24, '#7A3B08', 'shopping-cart')) +
  link('close', w('closeLink'), button('red', 596, 586, 244, 78, w('close'), 24, '#6E1236')) +
  title(w('activities'));

// the pay page of the Chinese edition
const recharge = w =>
  garden +
  card +
  put('dew-3', 350, 148, 220) +
  text(w('amount'), 460, 346, 32, { fill: '#9ADCFF', wide: 4 }) +
  dark(w('price'), 460, 396, 34) +
  group('open', link('pay', w('payLink'), button('green', 320, 414, 280, 78, w('pay'), 30, '#1B5A2A'))) +
  group('done', dark(w('paid'), 460, 462, 24, { fill: '#0E7B00' })) +
  posed('girl', { ...sekar, weapon: '' }, 126, 560, 0.68, { far: -70, near: 40 }) +
  posed('boy', { ...bimo, weapon: '' }, 794, 560, 0.68, { flip: true, far: -70, near: 40 }) +
  nine('pill', 180, 586, 560, 52) +
  text(w('noMoney'), 460, 619, 20, { glow: '' }) +
  title(w('recharge'));
module.exports = { activities, recharge };

const said = {
  activities: 'Acara',
  giftOfTheDay: 'Hadiah hari ini',
  amount: '500 koin',
  gift: 'Ambil',
  missions: 'Misi',
  shop: 'Toko',
  close: 'Tutup',
};
save(
  'mock-webpages',
  activities(key => said[key] ?? ''),
  'Events',
  920,
  690,
);
