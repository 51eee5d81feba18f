// What must hold for a whole package. Every fault names the source that is to be mended.
const fs = require('fs');
const path = require('path');
const asked = require('./asked');
const { fits } = require('./fits');
const needs = require('./needs');
const { starts } = require('./starts');
// loaded at the start, all into one table of names
const START = /^res\/(asset|audio|textures\/0\.5x\/(CHAR|GAME|UI))\//;

// two sequences, both asked for with the name of their atlas: of a victory, and of goods that appear
const TWICE = /^star00/;

function names(pack) {
  const files = new Map();
  for (const file of [...pack.files].filter(f => START.test(f))) {
    const key = path.basename(file);
    const other = files.get(key);
    if (other)
      pack.fault(file, `has the name of ${other}; all files that are loaded at the start need names of their own`);
    else files.set(key, file);
  }
  const always = new Map();
  const atlases = pack.atlases
    .map(a => ({ ...a, start: START.test(`res/textures/0.5x/${a.folder}/`) }))
    .sort((a, b) => b.start - a.start);
  for (const atlas of atlases)
    for (const name of atlas.pictures) {
      const other = always.get(name);
      if (other && !TWICE.test(name) && other.looks?.get(name) !== atlas.looks?.get(name))
        pack.fault(
          `atlas ${atlas.folder}/${atlas.name}`,
          `its picture ${name} has the name of another in ${other.name}, which is always loaded`,
        );
      if (atlas.start) always.set(name, atlas);
    }
}

// the textures that an item of a layout shows, and the layouts that it holds
function shown({ type, cname }) {
  if (type === 'image') return { pictures: [cname] };
  if (type === 'btnImage') {
    const [number] = /\d+/.exec(cname) || [];
    const [word = ''] = /\D+/.exec(cname) || [];
    return { pictures: number ? [word + number, word + (+number + 1)] : [word + 1, word + 2] };
  }
  return { layouts: type === 'sprite' ? [cname] : [] };
}

function layouts(pack, has) {
  for (const file of [...pack.files].filter(f => f.endsWith('.info'))) {
    const { images, layout } = JSON.parse(fs.readFileSync(path.join(pack.to, file), 'utf8'));
    const source = `res/layouts/${path.basename(file, '.info')}.js`;
    for (const [name, items] of Object.entries(layout))
      for (const item of items) {
        const { pictures = [], layouts: inner = [] } = shown(item);
        const at = `${name} / ${item.name || item.cname}`;
        for (const p of pictures) {
          if (!has(p)) pack.fault(source, `${at} shows the picture ${p}, which no atlas has`);
          if (item.type === 'image' && !images[p])
            pack.fault(source, `${at} shows ${p}, which has no entry in "images"`);
        }
        for (const l of inner) if (!layout[l]) pack.fault(source, `${at} holds the layout ${l}, which isn't there`);
      }
  }
}

async function check(pack) {
  names(pack);
  const all = new Set(pack.atlases.flatMap(a => a.pictures));
  const list = [...all];
  const has = name => (name.endsWith('*') ? list.some(n => n.startsWith(name.slice(0, -1))) : all.has(name));
  layouts(pack, has);
  const need = (source, wanted, there) => {
    const missing = wanted.filter(n => !there(n));
    if (missing.length) pack.fault(source, `there is no ${missing.join(', ')}`);
  };
  const needAll = (kind, lists, there) => {
    for (const [place, wanted] of Object.entries(lists))
      need(`tools/lib/needs.js, ${kind} of "${place}"`, wanted, there);
  };
  needAll('pictures', needs.pictures, has);
  if (pack.edition === 1) needAll('pictures', needs.chinese, has);
  for (const [source, wanted] of Object.entries(asked.shells())) need(source, wanted, has);
  needAll('texts', needs.texts, name => pack.texts.has(name));
  asked.texts(pack);
  asked.pictures(pack, pack.edition === 1 ? [] : Object.values(needs.chinese).flat());
  asked.parts(pack);
  await starts(pack);
  fits(pack);
}
module.exports = { check, names, layouts };
