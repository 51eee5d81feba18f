// The packer: what is read back from an atlas is what was put in, and faults name their source.
const test = require('node:test');
const assert = require('node:assert');
const fs = require('fs');
const os = require('os');
const path = require('path');
const { open } = require('../../tools/lib/package');
const { atlas, cut } = require('../../tools/lib/written');
const { names, layouts } = require('../../tools/lib/checks');
const { texts, pictures, parts } = require('../../tools/lib/asked');
const needs = require('../../tools/lib/needs');
const { fits } = require('../../tools/lib/fits');
const { decode, encode } = require('../../res/maps/tools/png');

const folder = t => {
  const f = fs.mkdtempSync(path.join(os.tmpdir(), 'pack-'));
  t.after(() => fs.rmSync(f, { recursive: true }));
  return f;
};
// a picture with a coloured box somewhere in clear surroundings
function picture(width, height, [x, y, w, h], seed) {
  const data = Buffer.alloc(width * height * 4);
  for (let r = y; r < y + h; r++)
    for (let c = x; c < x + w; c++)
      data.set([(seed * 37) & 255, (r * 5) & 255, (c * 7) & 255, 255 - ((c + r) % 40)], (r * width + c) * 4);
  return encode({ width, height, data });
}

test('an atlas gives back what was put in', async t => {
  const pack = open({ to: folder(t) });
  const given = {};
  // ten of them equal others
  for (let i = 0; i < 40; i++) given['p' + i] = picture(20 + i * 3, 60 - i, [i % 5, i % 7, 10 + i, 12], i % 30);
  given['<麻痹> & "x"'] = picture(9, 9, [0, 0, 0, 0], 1);
  await pack.writeAtlas({
    name: 'sample',
    folder: 'UI',
    pictures: Object.entries(given).map(([name, p]) => ({ name, picture: p })),
  });
  const base = path.join(pack.to, 'res/textures/0.5x/UI/sample');
  const read = atlas(base);
  assert.deepEqual(Object.keys(read).sort(), Object.keys(given).sort());
  for (const [name, png] of Object.entries(given))
    assert.ok(decode(cut(read[name])).data.equals(decode(png).data), name);

  const at = [
    ...new Set(
      [...fs.readFileSync(base + '.xml', 'utf8').matchAll(/x="(\d+)" y="(\d+)" w="(\d+)" h="(\d+)"/g)].map(m =>
        m.slice(1).join(),
      ),
    ),
  ].map(s => s.split(',').map(Number));
  for (const [i, [x, y, w, h]] of at.entries())
    for (const [a, b, c, d] of at.slice(i + 1))
      assert.ok(
        x + w + 2 <= a || a + c + 2 <= x || y + h + 2 <= b || b + d + 2 <= y,
        'two clear pixels lie between pictures',
      );
});

test("an atlas that can't be made says which", async t => {
  const pack = open({ to: folder(t) });
  const write = list => pack.writeAtlas({ name: 'sample', folder: 'UI', pictures: list });
  await assert.rejects(write([{ name: 'a', picture: 'no-such-part' }]), /atlas sample: a: .*no-such-part/);
  await assert.rejects(
    write([{ name: 'a', picture: { svg: '<use href="#lib-no-such"/>', width: 8, height: 8 } }]),
    /lib-no-such/,
  );
  await assert.rejects(write([1, 2].map(() => ({ name: 'a', picture: 'close' }))), /two pictures named a/);
  await assert.rejects(write([{ name: 'a', picture: picture(4200, 2, [0, 0, 4200, 2], 1) }]), /atlas sample.*fit/);
});

test('an edition that nobody knows is refused, and so is a word that one lacks', t => {
  for (const edition of [0, 4, 'abc'])
    assert.throws(() => open({ to: folder(t), edition }), /no edition (0|4|abc): 1 /);
  const { say } = open({ to: folder(t), edition: 1 });
  assert.equal(say('Toko', 'Cửa hàng', '商店'), '商店');
  assert.throws(() => say('Toko', 'Cửa hàng'), /"Toko" isn't said in zh/);
});

test('faults of a package name their source', t => {
  const pack = open({ to: folder(t) });
  const faults = check => {
    pack.faults.length = 0;
    check();
    return pack.faults.join('\n');
  };
  const item = (type, cname) => ({ type, cname });
  pack.write(
    'res/asset/btRoom.info',
    JSON.stringify({
      images: { seat: {}, lamp: {} },
      layout: {
        room: [
          item('image', 'seat'),
          item('image', 'lamp'),
          item('btnImage', 'go3'),
          item('btnImage', 'ok'),
          item('sprite', 'row'),
        ],
      },
    }),
  );
  const has = new Set(['seat', 'go3', 'go4', 'ok1']);
  const found = faults(() => layouts(pack, n => has.has(n)));
  assert.match(found, /res\/layouts\/btRoom\.js: room \/ lamp shows the picture lamp/);
  assert.match(found, /picture ok2/);
  assert.match(found, /layout row/);
  assert.equal(pack.faults.length, 3, found);

  pack.files
    .add('res/audio/x.ogg')
    .add('res/textures/0.5x/GAME/a.png')
    .add('res/textures/0.5x/UI/a.png')
    .add('res/textures/0.5x/BT/x.png');
  const atlas = (name, folder, looks) => ({
    name,
    folder,
    pictures: Object.keys(looks),
    looks: new Map(Object.entries(looks)),
  });
  pack.atlases.push(
    atlas('one', 'UI', { close: 'red', ok: 'green' }),
    atlas('two', 'BT', { close: 'blue', ok: 'green', mine: 'a' }),
    atlas('three', 'BT', { mine: 'b' }),
  );
  assert.equal(faults(() => names(pack)).split('\n').length, 2);
  assert.match(pack.faults[0], /UI\/a\.png.*GAME\/a\.png/);
  assert.match(pack.faults[1], /BT\/two.*close.*one/);

  fs.writeFileSync(
    path.join(pack.to, 'hall.cpp'),
    'lang("sure"); Language::text("nothing", 1); language().list("fightGoodsInfo_" + id); langList("nix_" + id); ' +
      'node.find("other"); lang(state + "Info");' +
      'void warn(const char* key, int n) { toast(lang(key)); } void run() { warn(n ? "yes" : "never", 2); ' +
      'toast("other"); }',
  );
  assert.equal(
    faults(() => texts(pack, pack.to)).match(/hall\.cpp: asks for the text "(nothing|nix_|never)"/g).length,
    3,
  );
  assert.equal(pack.faults.length, 3);

  const code = 'texture("close"); Assets::picture(lit ? "ok" : "dark"); textures("min"); texture("own" + id);';
  fs.writeFileSync(path.join(pack.to, 'hall.cpp'), code);
  assert.match(
    faults(() => pictures(pack, ['own1'], pack.to)),
    /^.*hall\.cpp: asks for the picture "dark".*$/,
  );
});

test('a text that the client would have to shrink beyond reading is a fault, in any language', t => {
  const pack = open({ to: folder(t) });
  const box = (name, w, h) => ({ type: 'text', name, w, h, size: 20, bold: true });
  pack.write('res/asset/hall.info', JSON.stringify({ layout: { room: [box('narrow', 40, 30), box('high', 80, 90)] } }));
  fs.writeFileSync(
    path.join(pack.to, 'room.cpp'),
    'buildLayout("hall", "room"); setText("narrow", LangManager::t("upLoad")); setText("high", LangManager::t("upLoad"));',
  );
  // of a class whose base names the layout
  fs.writeFileSync(path.join(pack.to, 'heir.cpp'), 'setText("narrow", LangManager::t("upLoad"));');
  fits(pack, pack.to);
  for (const file of ['room', 'heir']) assert.ok(pack.faults.some(fault => fault.includes(file + '.cpp')));
  for (const fault of pack.faults) assert.match(fault, /\.cpp: ".+" \(upLoad\) is too wide for narrow: it fits at/);
});

test('a part that the code asks for lies in a layout that is shown there', t => {
  const pack = open({ to: folder(t) });
  const items = (...names) => names.map(name => ({ type: 'btn', name }));
  const layout = { room: [...items('ok'), { type: 'sprite', cname: 'seat', name: 'seat1' }], seat: items('face') };
  pack.write('res/asset/btRoom.info', JSON.stringify({ layout: { ...layout, shop: items('buy') } }));
  pack.write('res/ScreensPos.xml', '<screens></screens>');
  const code = path.join(pack.to, 'src');
  const write = (file, text) => pack.write('src/' + file, text);
  write('base.cpp', '#include "base.h"\nvoid Base::up() { onTap("ok", this); part("no"); }');
  write('room.h', '#include "base.h"');
  write(
    'room.cpp',
    '#include "room.h"\nRoom::Room() { build("room"); list_->name = "rows"; part<List>("rows"); showPart("face");' +
      ' setText("buy", "1"); box->setText("buy"); part("seat" + n); part(all ? "ok" : "okay"); line.find("x"); }',
  );
  parts(pack, code);
  assert.deepEqual(
    pack.faults.map(fault => /(\w+\.\w+): asks for the part "(\w+)"/.exec(fault).slice(1).join(' ')),
    ['base.cpp no', 'room.cpp buy', 'room.cpp okay'],
  );
});

// The package is made again only when res/ changes; code may ask for something new without that.
test('every text and part that the code asks for is there', () => {
  const pack = open();
  texts(pack);
  parts(pack);
  assert.deepEqual(pack.faults, []);
  const inTables = Object.values(needs.texts).flat();
  assert.deepEqual(
    inTables.filter(key => !pack.texts.has(key)),
    [],
  );
});
