// Draws what goods.tsv names in its column "art", from the parts and the picture library of ../art.
//     node goods.js [ART] [OUT.png]     the contact sheet: every picture, then the worn pieces on ants
// picture(art, x, y, size) is a goods picture; worn(category, art) a piece in the ant's own coordinates.
const fs = require('fs'),
  path = require('path'),
  cp = require('child_process');
const kit = require(
  path.resolve((require.main === module && process.argv[2]) || path.join(__dirname, '../art'), 'tools/kit'),
);
const { parts, box, put, lib, text } = kit;

const COLOURS = {
  red: '#E8384F',
  green: '#3DA35A',
  blue: '#2E8FE0',
  yellow: '#FFB72E',
  purple: '#A45CD6',
  grey: '#9A8F86',
  brown: '#B5693A',
  pink: '#F58AB4',
  teal: '#23B5A8',
  black: '#4A3A48',
  white: '#F4EBDD',
};
// worn parts whose goods picture is a part of its own
const SLOT = {
  'glove-red': 'goods-gloves',
  'shoe-blue': 'goods-shoes',
  'clothes-leaf': 'goods-vest',
  'wing-dragonfly': 'goods-wings',
};
// of library pictures on an ant
const PLACE = { 6: [-72, -396, 165], 1: [-62, -166, 128], 2: [-46, -94, 70], 8: [-170, -262, 150], 7: [-70, -114, 58] };

// whether the slot shows another picture than the ant wears
const drawnApart = art => /^lib-|\+/.test(art) || art.split(':')[0] in SLOT;

const split = art => {
  const [, main, colour, sign] = /^([^:+]+)(?::(\w+))?(?:\+([\w-]+))?$/.exec(art);
  return { main, colour, sign };
};

function toHsl(hex) {
  const [r, g, b] = (hex.length === 4 ? [...hex.slice(1)].map(c => c + c) : hex.slice(1).match(/../g)).map(
    c => parseInt(c, 16) / 255,
  );
  const top = Math.max(r, g, b),
    low = Math.min(r, g, b),
    l = (top + low) / 2,
    d = top - low;
  return d
    ? [
        60 * (top === r ? ((g - b) / d + 6) % 6 : top === g ? (b - r) / d + 2 : (r - g) / d + 4),
        d / (1 - Math.abs(2 * l - 1)),
        l,
      ]
    : [0, 0, l];
}
function toHex(h, s, l) {
  return (
    '#' +
    [0, 8, 4]
      .map(n => {
        const k = (n + h / 30) % 12,
          v = l - s * Math.min(l, 1 - l) * Math.max(-1, Math.min(k - 3, 9 - k, 1));
        return Math.round(255 * v)
          .toString(16)
          .padStart(2, '0');
      })
      .join('')
  );
}

// a part's drawing with its main colour, and the shades near it, turned into another
function tinted(id, colour) {
  const body = parts.get(id).text.replace(/^<symbol[^>]*>|<\/symbol>$/g, '');
  if (!colour) return body;
  const main = toHsl(/fill="(#[0-9A-Fa-f]{6})"/.exec(body)[1]),
    goal = toHsl(COLOURS[colour]);
  return body.replace(/"(#[0-9A-Fa-f]{3,6})"/g, (same, c) => {
    const [h, s, l] = toHsl(c),
      away = Math.abs(h - main[0]);
    if (c.toUpperCase() === kit.INK || s < 0.25 || Math.min(away, 360 - away) > 28) return same;
    return (
      `"` +
      toHex(goal[0], Math.min(1, (goal[1] * s) / main[1]), Math.max(0.05, Math.min(0.95, goal[2] + l - main[2]))) +
      `"`
    );
  });
}
function part(id, colour, x, y, size) {
  const b = box(id),
    k = size / Math.max(b[2], b[3]),
    w = b[2] * k,
    h = b[3] * k;
  return (
    `<svg x="${x + (size - w) / 2}" y="${y + (size - h) / 2}" width="${w}" height="${h}" viewBox="${b.join(' ')}">` +
    `${tinted(id, colour)}</svg>`
  );
}
const any = (name, colour, x, y, size, line = 3) =>
  name.startsWith('lib-')
    ? lib(name.slice(4), x, y, size, { line })
    : parts.has(name)
      ? part(name, colour, x, y, size)
      : lib(name, x, y, size, { line });

function picture(art, x, y, size) {
  const { main, colour, sign } = split(art);
  const [right, down] = sign?.startsWith('num-') ? [0, 0] : [0.58, 0.56]; // a level keeps clear of the tile's count
  return (
    any(SLOT[main] || main, colour, x + size * 0.05, y + size * 0.05, size * 0.9) +
    (sign ? any(sign, '', x + size * right, y + size * down, size * 0.42, 2.5) : '')
  );
}

function worn(category, art) {
  const { main, colour } = split(art),
    [x, y, size] = PLACE[category];
  if (!main.startsWith('lib-'))
    return category === 7
      ? { far: tinted(main + '-far', colour), near: tinted(main + '-near', colour) }
      : tinted(main, colour);
  const draw = (left, top, s) => lib(main.slice(4), left, top, s, { line: 10 });
  if (category === 7) return { far: draw(36, -130, size), near: draw(x, y, size) };
  return category === 2
    ? `<g transform="translate(${2 * x + size} 0) scale(-1 1)">${draw(x, y, size)}</g>`
    : draw(x, y, size);
}

function ant(sex, o, x, y, scale) {
  const rig = name => put(name, ...box(name)),
    p = name => rig(`ant-${sex}-${name}`),
    glove = o[7] || { far: '', near: '' },
    cape = o.cape ? o[8] : '',
    wing = o.cape ? '' : o[8] || '';
  return (
    `<g transform="translate(${x} ${y}) scale(${scale})">${rig('ant-shadow')}<g transform="translate(26 -6)">` +
    `${wing}</g>${p('antenna-far')}${p('antenna-near')}${p('leg-far')}<g transform="translate(40 0)">${o[2] || ''}` +
    `</g>` +
    `${p('body')}${p('leg-near')}${o[2] || ''}${cape}${wing}${o[1] || ''}${p('arm-far')}${glove.far}` +
    `${p('arm-near')}${glove.near}${p('head')}${o[6] || ''}</g>`
  );
}

function table(name) {
  const [head, ...rows] = fs
    .readFileSync(path.join(__dirname, name + '.tsv'), 'utf8')
    .trim()
    .split('\n')
    .map(line => line.split('\t'));
  return rows.map(row => Object.fromEntries(head.map((column, n) => [column, row[n]])));
}

function sheet(out) {
  const goods = table('goods'),
    seen = new Map(),
    columns = 20,
    width = columns * 70 + 20;
  for (const row of goods) if (!seen.has(row.art)) seen.set(row.art, row.name);
  let body = '',
    n = 0;
  for (const [art, name] of seen) {
    const x = 18 + (n % columns) * 70,
      y = 12 + Math.floor(n++ / columns) * 76;
    body += picture(art, x, y, 54) + text(name, x + 27, y + 66, 7.5, { fill: '#442405', glow: '', bold: false });
  }
  const top = Math.ceil(n / columns) * 76 + 180,
    dressed = [];
  for (const suit of table('suits')) {
    // every suit, then the other pieces as they come
    const pieces = suit.parts
      .split(' ')
      .map(p => goods.find(g => `${g.category}/${g.frame}` === p.split('*')[0]))
      .filter(g => PLACE[g.category]);
    dressed.push([suit.name, pieces]);
  }
  const left = Object.fromEntries(
    Object.keys(PLACE).map(c => [
      c,
      [
        ...new Map(
          goods
            .filter(g => g.category === c && !dressed.some(([, p]) => p.some(q => q.art === g.art)))
            .map(g => [g.art, g]),
        ).values(),
      ],
    ]),
  );
  while (Object.values(left).some(l => l.length))
    dressed.push([
      '',
      Object.values(left)
        .map(l => l.shift())
        .filter(Boolean),
    ]);
  dressed.forEach(([name, pieces], i) => {
    const x = 74 + (i % 11) * 128,
      y = top + Math.floor(i / 11) * 172,
      o = { cape: pieces.some(g => g.art.startsWith('cape')) };
    for (const g of pieces) o[g.category] = worn(+g.category, g.art);
    body +=
      ant(pieces.some(g => g.sex === '2') ? 'girl' : 'boy', o, x, y, 0.38) +
      text(name, x, y + 16, 10, { fill: '#442405', glow: '', bold: false });
  });
  const height = top + Math.ceil(dressed.length / 11) * 172 - 140;
  cp.execFileSync('rsvg-convert', ['-o', out], {
    input: kit.document(`<rect width="${width}" height="${height}" fill="#F6E7C8"/>${body}`, width, height),
  });
}

module.exports = { picture, worn, drawnApart, PLACE };
if (require.main === module) sheet(process.argv[3] || path.join(__dirname, 'goods.png'));
