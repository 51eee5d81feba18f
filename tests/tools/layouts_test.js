// Layouts cut from a drawing: every named group lands where it is drawn, what isn't named keeps its depth, faults name
// their source.
const test = require('node:test');
const assert = require('node:assert');
const fs = require('fs');
const os = require('os');
const path = require('path');
const { open } = require('../../tools/lib/package');
const { words } = require('../../tools/layouts/words');
const { Maker } = require('../../tools/layouts/layout');
const drawings = require('../../tools/layouts/drawings');
const preview = require('../../tools/layouts/preview');
const { decode } = require('../../res/maps/tools/png');

const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'layouts-'));
test.after(() => fs.rmSync(folder, { recursive: true }));
function make(svg, parts, { edition = 3, ...more } = {}) {
  const pack = open({ to: folder, edition });
  const maker = new Maker({
    pack,
    open: drawings,
    source: 'res/layouts/sample.js',
    words: words(pack),
    looks: require('../../tools/layouts/pressed')(pack.kit),
  });
  const root = drawings(svg);
  maker.layout('room', root, { root, parts, ...more });
  return {
    items: maker.layouts.room.items,
    layouts: maker.layouts,
    pictures: maker.pictures,
    faults: pack.faults,
    named: n => maker.layouts.room.items.find(i => i.name === n),
  };
}
const { nine, text, put } = open({ to: folder }).kit;
const at = i => [i.x, i.y, i.w, i.h];

test('named groups become items at their places', () => {
  const svg =
    `<g transform="translate(100 50)">${nine('button-green', 10, 10, 120, 72, 'go')}${text('Kembali', 70, 50, 20)}` +
    `<g display="none"><g id="stop"><rect x="10" y="90" width="60" height="40" fill="none"/></g></g>\n` +
    `    <g id="box" transform="translate(200 0)"><rect width="80" height="60" fill="#fff"/><g id="count">` +
    `${text('12', 70, 30, 20, { at: 'end' })}</g></g></g>`;
  const { named, layouts, pictures, faults } = make(
    svg,
    { go: 'btn', stop: 'pos', box: { sprite: { count: 'text 50' } } },
    { edition: 2 },
  );
  assert.deepEqual(faults, []);
  assert.deepEqual(at(named('go')), [110, 60, 120, 72]);
  assert.deepEqual(at(named('stop')), [110, 140, 60, 40]);
  assert.deepEqual(at(named('box')), [300, 50, 80, 60]);
  const count = layouts.room_box.items.find(i => i.name === 'count');
  assert.deepEqual(
    [count.x + count.w, count.text, count.align],
    [70, '', 'right'],
    'a text that code fills is empty and keeps its edge',
  );
  // the code finds a button's pictures by the first number of their name
  assert.equal(named('go').cname.replace(/\D/g, ''), '');
  for (const look of [1, 2])
    assert.match(pictures[named('go').cname + look].svg, /Quay lại/, 'the word is in the language of the edition');
  assert.match(pictures[named('go').cname + 2].svg, /button-green-down/);
});

test("what isn't named keeps its depth, in as few pictures as that allows", () => {
  const wall = '<rect width="300" height="300" fill="#888"/>';
  const lamp = put('star', 250, 250);
  const over = put('lock', 20, 20);
  const door = `<g id="door">${put('close', 10, 10)}</g>`;
  const order = svg => make(svg, { door: 'image' }).items.map(i => i.name || 'ground');
  assert.deepEqual(order(wall + door + lamp), ['ground', 'door']);
  assert.deepEqual(order(wall + door + over), ['ground', 'door', 'ground']);
});

test('faults name the source', () => {
  const { faults } = make(text('Tak Ada Kata', 10, 20, 20), { door: 'image' });
  assert.equal(faults.length, 2);
  assert.match(
    faults.join('\n'),
    /res\/layouts\/sample\.js: "Tak Ada Kata"[^]*res\/layouts\/sample\.js: room: the drawing has no door/,
  );
});

test('words stay on their plates, and readable in every language', () => {
  const sizes = svg => [...svg.matchAll(/font-size="([\d.]+)"/g)].map(m => +m[1]);
  const button = (w, word, more) =>
    `<g id="go">${nine('button-green', 0, 0, w, 72)}${text(word, w / 2, 40, 20, more)}</g>`;
  const shop = make(button(100, 'Toko'), { go: 'btn' }, { edition: 2 });
  assert.deepEqual(shop.faults, []);
  const [size] = sizes(shop.pictures[shop.named('go').cname + 1].svg);
  assert.ok(size >= 12 && size < 20, `"Cửa hàng" shrinks into the button, to ${size}`);

  const signed = nine('button-green', 0, 0, 220, 72) + put('coin-gold', 12, 16, 40) + text('Toko', 100, 40, 20);
  const beside = make(`<g id="go">${signed}</g>`, { go: 'btn' }, { edition: 2 });
  assert.ok(
    sizes(beside.pictures[beside.named('go').cname + 1].svg)[0] < 20,
    'a word keeps clear of the sign beside it',
  );

  const { faults } = make(button(62, 'Toko'), { go: 'btn' });
  assert.match(faults.join(), /"Cửa hàng" is too wide for its button-green: it fits at \d+\.\d points/);
  assert.doesNotMatch(faults.join(), /"Toko"/);

  const row = `<g id="go">${button(100, 'Toko', { row: 'menu' })}<g transform="translate(0 80)">${button(100, 'Misi', { row: 'menu' })}</g></g>`;
  const two = make(row, { go: 'image' }, { edition: 2 });
  const all = sizes(two.pictures[two.named('go').cname].svg);
  assert.deepEqual(all, [all[0], all[0]], 'the words of a row are equally large');
});

test('a preview shows the texts of a layout', async () => {
  const pack = open({ to: folder });
  const text = { type: 'text', x: 0, y: 0, w: 90, h: 30, size: 20, align: 'left', color: 0xff0000, text: 'Toko' };
  pack.write('res/asset/hut.info', JSON.stringify({ images: {}, layout: { room: [text] } }));
  fs.mkdirSync(path.join(folder, 'res/textures'), { recursive: true });
  const { data } = decode(await preview.main(folder, 'hut/room'));
  assert.ok(
    data.some((value, i) => i % 4 === 0 && value > 240 && data[i + 1] < 20),
    'something is red',
  );
});
