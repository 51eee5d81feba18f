// Texts that code writes into layouts and places: would a player still be able to read them? The client shrinks what
// doesn't fit, without an end.
const fs = require('fs');
const path = require('path');
const { home, tree } = require('./draw');
const { width } = require('../../res/art/tools/letters');

const LEAST = 12; // points
const LINE = 1.164; // of the size: height of a line
const KEY = String.raw`LangManager::t\("(\w+)"`;
const WRITTEN = new RegExp(String.raw`(?:setText\("(\w+)", |part<TextBox>\("(\w+)"\)->setText\()${KEY}`, 'g');
const PLACED = new RegExp(String.raw`addText\("(\w+)", (\d+), (\d+), ${KEY}[^,]*\), (\d+)`, 'g');

// the largest size at which a text fits into a box, in as many lines as there is room for; Latin words aren't broken
function fitting(text, { w, h, size, bold }) {
  const lines = text.split('\n');
  const words = text.split(/\s|(?<=[\u2e80-\uffff])/u);
  for (let s = size; s > 1; s -= 0.5) {
    const count = lines.reduce((n, line) => n + Math.max(1, Math.ceil(width(line, s, bold) / (w + 1))), 0);
    const fitsAcross = words.every(word => width(word, s, bold) <= w + 1);
    if (fitsAcross && (count === 1 || count * s * LINE <= h)) return s;
  }
  return 1;
}

function fits(pack, folder = path.join(home, 'src')) {
  const said = new Map(['core', 'features'].flatMap(t => pack.table('text/' + t)).map(row => [row.key, row]));
  const boxes = []; // { layout, name, w, h, size, bold }
  for (const file of fs.readdirSync(path.join(pack.to, 'res/asset')).filter(f => f.endsWith('.info')))
    for (const [layout, items] of Object.entries(
      JSON.parse(fs.readFileSync(path.join(pack.to, 'res/asset', file), 'utf8')).layout,
    ))
      boxes.push(...items.filter(item => item.type === 'text').map(item => ({ layout, ...item })));

  const hold = (file, key, box) => {
    for (const language of pack.languages) {
      const text = (said.get(key)?.[language] ?? '').replace(/\\n/g, '\n').replace(/parma\d/g, '99');
      const points = fitting(text, box);
      if (points < Math.min(LEAST, box.size))
        pack.fault(
          path.relative(home, file),
          `"${text}" (${key}) is too wide for ${box.name}: it fits at ${points} points, and needs ${LEAST}`,
        );
    }
  };
  for (const file of tree(folder).filter(f => f.endsWith('.cpp'))) {
    const code = fs.readFileSync(file, 'utf8');
    const own = boxes.filter(({ layout }) => code.includes(`"${layout.replace(/_\w+$/, '')}"`));
    for (const [, a, b, key] of code.matchAll(WRITTEN)) {
      const named = list => list.filter(({ name }) => name === (a ?? b));
      const all = named(boxes); // a class may write into the layout of its base
      for (const box of all.length === 1 ? all : named(own)) hold(file, key, box);
    }
    for (const [, name, w, h, key, size] of code.matchAll(PLACED))
      hold(file, key, { name, w: +w, h: +h, size: +size, bold: false });
  }
}
module.exports = { fits };
