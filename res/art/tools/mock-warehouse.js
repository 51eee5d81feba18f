// The warehouse: its entry, the own store beside the bag, and putting an item up for rent.
const { put, nine, lib, goods, text, dark, ant, button, save } = require('./kit'),
  { group, later, dim, frame, title, help } = require('./kit-social'),
  { label, dialog, field, price, sign } = require('./kit-union'),
  { nest } = require('./mock-unionhall'),
  { bimo, sekar } = require('./cast');
const show = (name, body, about) => save(name, group('behind', nest) + dim() + body, about);

const room = (id, x, colour, name, about, inside) =>
  group(
    id,
    `<g transform="translate(${x} 204) scale(1.25)">` +
      `${put('nest-room', 0, 0, 316, 176, ` color="${colour}"`)}${inside}</g>` +
      nine('sign', x + 88, 396, 220, 48) +
      text(name, x + 198, 428, 24),
  ) + label(about, x + 198, 476, 19, 'middle');
const shelves =
  put('nest-lamp', 176, 4, 60) +
  lib('package', 40, 78, 66) +
  lib('package', 92, 84, 60) +
  lib('package', 68, 34, 58) +
  lib('backpack', 176, 72, 68);
const counter =
  ant('girl', sekar, 78, 152, 0.29) +
  ant('boy', bimo, 246, 152, 0.29, { flip: true }) +
  lib('bow-and-arrow', 132, 34, 56, { line: 2.5 });
show(
  'mock-warehouse',
  dialog(
    'WarehouseClassify',
    'Gudang',
    [242, 150, 880, 484],
    room('btnS_myware', 276, '#FFE3A6', 'Gudangku', 'Simpan barangmu di sini.', shelves) +
      room('btnS_rent', 694, '#BFE6F5', 'Balai Sewa', 'Sewa dan sewakan perlengkapan.', counter) +
      nine('row', 274, 504, 816, 96) +
      put('star', 288, 512, 76) +
      group('LevelTF', text(3, 326, 563, 26)) +
      label('Makin tinggi levelnya, makin banyak kotakmu.', 380, 559) +
      button('yellow', 888, 516, 190, 72, 'Naik Level', 22, 'btnS_unionLevelBtn'),
  ),
  'Warehouse entry',
);

// three cells of 152 x 146 a row, beside them the scroll mark; `null` is a locked one
const cells = (x, y, items) =>
  items
    .map((main, i) => {
      const left = x + (i % 3) * 152,
        top = y + ((i / 3) | 0) * 146;
      if (main === null) return nine('slot', left + 3, top + 2, 146, 140) + put('lock', left + 48, top + 38, 56);
      return nine('slot', left + 3, top + 2, 146, 140) + (main ? goods({ main }, left + 22, top + 18, 108) : '');
    })
    .join('');
const stored = ['bomb', 'boomerang', '', '', null, null, null, null, null];
const shelf = (id, x, picture, name, items) =>
  sign(picture, x + 12, 116) +
  dark(name, x + 62, 146, 24, { at: 'start' }) +
  nine('panel', x, 164, 478, 560) +
  group(id, cells(x + 5, 174, items));
show(
  'mock-mywarehouse',
  group(
    'MyWarehouseLayout',
    frame() +
      shelf('bagPos', 200, 'backpack', 'Tas', ['axe', 'rocket', '#hat-caping', 'honey-pot']) +
      shelf('storePos', 686, 'package', 'Gudangku', stored) +
      title('Gudang', { size: 34 }) +
      button('blue', 186, 12, 144, 66, 'Kembali', 23, 'btnS_back') +
      help(1112, 34, 'btnS_helpbtn1') +
      later(
        button('green', 500, 600, 170, 72, 'Titipkan', 26, 'btnS_intoMyware') +
          button('blue', 700, 600, 170, 72, 'Ke Tas', 26, 'btnS_toBag'),
      ),
  ),
  'The own store',
);

const period = (id, x, words, on) =>
  group(
    id,
    nine(on ? 'slot-on' : 'slot', x, 326, 224, 76) +
      sign('hourglass-done', x + 24, 344) +
      dark(words, x + 136, 373, 24),
  );
show(
  'mock-rentout',
  dialog(
    'IwantRentLayout',
    'Sewakan',
    [174, 66, 1017, 684],
    shelf('rect', 200, 'package', 'Gudangku', stored) +
      group('goods_frame_bg', nine('slot-on', 696, 128, 148, 148)) +
      label('Pilih perlengkapan yang tak', 860, 182, 18) +
      label('terikat dan masih berlaku', 860, 208, 18) +
      label('paling tidak 7 hari.', 860, 234, 18) +
      dark('Lama sewa', 700, 314, 21, { at: 'start' }) +
      period('btn_hour3', 696, '3 jam', true) +
      period('btn_hour7', 932, '7 jam', false) +
      dark('Harga sewa', 700, 442, 21, { at: 'start' }) +
      put('coin-union', 696, 458, 56) +
      field('txt_rentprice', 760, 454, 396, 'Tulis harga sewa') +
      nine('row', 696, 538, 460, 72) +
      label('Biaya pasang', 716, 581, 21) +
      price('txt_storageFee', 982, 552, 160, 'coin-union', 50) +
      button('green', 696, 632, 460, 80, 'Sewakan', 28, 'btnS_ok') +
      help(1044, 36, 'btnS_helpbtn'),
  ),
  'Putting an item up for rent',
);
