// What the code asks for by name, held against what there is: texts, pictures, parts of layouts. A misspelt one costs the
// player a word or a button, and nothing else would tell.
const fs = require('fs');
const path = require('path');
const { home, tree } = require('./draw');

// The names in the first argument of such calls. Of one that is put together, what is there must begin or end with the
// part in quotes. A file's own functions that hand their first argument on to such a call count, too:
// toast("noWeapon").
const SAID = /([=+]\s*)?"((?:[^"\\]|\\.)+)"(\s*\+)?/g;
function asked(code, call) {
  const handsOn = new RegExp(
    String.raw`(\w+)\((?:std::string_view|const std::string&|const char\*) (\w+)[^()]*\)[^;{}]*\{[^}]*${call}\(\2\s*[,)]`,
    'gi',
  );
  const own = [...code.matchAll(handsOn)].map(m => m[1]).join('|') || '(?!)';
  const calls = new RegExp(String.raw`(?:${call}|(?<!\.|->|\w)(?:${own}))\(([^,;(){}]*)`, 'gi');
  return [...code.matchAll(calls)].flatMap(([, given]) =>
    [...given.matchAll(SAID)]
      .filter(([, before]) => !before?.startsWith('=')) // what something is compared with
      .map(([, before, name, after]) => ({ name, fits: before ? 'endsWith' : after && 'startsWith' })),
  );
}
const isAmong = (there, { name, fits }) => there.some(n => (fits ? n[fits](name) : n === name));

// file → its code without comments
const sources = folder =>
  new Map(
    tree(folder)
      .filter(file => /\.(cpp|h)$/.test(file))
      .map(file => [file, fs.readFileSync(file, 'utf8').replace(/^ *\/\/.*|  \/\/ .*/gm, '')]),
  );

// any call whose name holds "lang"
const TEXT = String.raw`(?<!\.|->|\w)\w*lang\w*(?:\(\))?(?:(?:\.|->|::)\w+)*`;
function texts(pack, folder = path.join(home, 'src')) {
  const there = [...pack.texts.keys()];
  for (const [file, code] of sources(folder))
    for (const text of asked(code, TEXT))
      if (!isAmong(there, text))
        pack.fault(path.relative(home, file), `asks for the text "${text.name}", which res/text lacks`);
}

// Pictures lie in an atlas or are files of their own. textures() takes all whose names begin so.
function pictures(pack, elsewhere, folder = path.join(home, 'src')) {
  const files = [...pack.files].filter(file => file.endsWith('.png')).map(file => path.basename(file, '.png'));
  const there = [...pack.atlases.flatMap(atlas => atlas.pictures), ...files, ...elsewhere];
  for (const [file, code] of sources(folder)) {
    const sequences = asked(code, String.raw`\btextures`).map(({ name }) => ({ name, fits: 'startsWith' }));
    for (const picture of [...asked(code, String.raw`\b(?:Assets::picture|addPicture|texture)`), ...sequences])
      if (!isAmong(there, picture))
        pack.fault(path.relative(home, file), `asks for the picture "${picture.name}", which no atlas has`);
  }
}

// layout → the names of all that lies in it
function layoutsOf(pack) {
  const items = new Map();
  const put = (layout, list) => items.set(layout, [...(items.get(layout) ?? []), ...list]);
  for (const file of fs.readdirSync(path.join(pack.to, 'res/asset')).filter(f => f.endsWith('.info'))) {
    const { layout } = JSON.parse(fs.readFileSync(path.join(pack.to, 'res/asset', file), 'utf8'));
    for (const [name, list] of Object.entries(layout)) put(name, list);
  }
  const places = fs.readFileSync(path.join(pack.to, 'res/ScreensPos.xml'), 'utf8');
  for (const [, screen, list] of places.matchAll(/<Screen name="(\w+)">([^]*?)<\/Screen>/g))
    put(
      screen,
      [...list.matchAll(/name="(\w+)"/g)].map(([, name]) => ({ name })),
    );
  // the code asks for the login buttons of all editions
  const flat = given => Object.entries(given).flatMap(([id, to]) => [{ name: to.name ?? id }, ...flat(to.parts ?? {})]);
  for (const i of pack.languages.keys()) {
    const { forms } = require(path.join(home, 'res/layouts/forms'))({ edition: i + 1, kit: pack.kit });
    for (const [name, { parts }] of Object.entries(forms)) put(name, flat(parts));
  }
  const within = (layout, above = []) =>
    above.includes(layout)
      ? []
      : (items.get(layout) ?? []).flatMap(item => [item.name ?? '', ...within(item.cname, [...above, layout])]);
  return new Map([...items.keys()].map(layout => [layout, within(layout)]));
}

// The finders of game/ui/parts.h, of groups and of lists. setText() names a part only where the text follows.
const PART = String.raw`\b(?:(?:part|showPart|onTap|findDeep|(?<=->)find)(?:<\w+>)?|(?:find|PlacedList::at)<\w+>|setText(?=\([^,;(){}]*,))`;
// A part lies in a layout that is named, or gets its name, in the same pair of files (x.h, x.cpp), in a pair that this
// includes, or in one that needs it.
function parts(pack, folder = path.join(home, 'src')) {
  const layouts = layoutsOf(pack);
  const all = sources(folder);
  const pairs = new Map(); // name → { names of parts, includes, includedBy }
  const pairOf = file => {
    const name = path.relative(folder, file).replace(/\.\w+$/, '');
    if (!pairs.has(name)) pairs.set(name, { names: [], includes: new Set(), includedBy: new Set() });
    return pairs.get(name);
  };
  for (const [file, code] of all) {
    const pair = pairOf(file);
    const said = new Set([...code.matchAll(/"(\w+)"/g)].map(m => m[1]));
    for (const [layout, names] of layouts)
      if (said.has(layout) || said.has(layout.replace(/\d+$/, ''))) pair.names.push(...names);
    pair.names.push(...[...code.matchAll(/\bname = "(\w+)"/g)].map(m => m[1]));
    for (const [, included] of code.matchAll(/#include "([^"]+)"/g)) {
      pair.includes.add(pairOf(path.join(folder, included)));
      pairOf(path.join(folder, included)).includedBy.add(pair);
    }
  }
  const above = (pair, seen = new Set()) => {
    if (!seen.has(pair)) for (const user of seen.add(pair) && pair.includedBy) above(user, seen);
    return seen;
  };
  for (const [file, code] of all) {
    const asks = asked(code, PART);
    if (!asks.length) continue;
    const pair = pairOf(file);
    const there = [...pair.includes, ...above(pair)].flatMap(p => p.names);
    for (const part of asks)
      if (!isAmong(there, part))
        pack.fault(path.relative(home, file), `asks for the part "${part.name}", which no layout shown there has`);
  }
}
// file → the pictures of the shells that it describes
function shells() {
  const monsters = 'src/game/monsters/shells.cpp';
  const thrown = fs.readFileSync(path.join(home, monsters), 'utf8').matchAll(/= [^;]*thrown\("([^"]+)"[^"]+"([^"]+)"/g);
  return {
    'src/game/battle/core/weapons.cpp': require('../../res/tables/rules').pictures,
    [monsters]: [...thrown].flatMap(([, shell, blast]) => [shell + '*', blast + '*']),
  };
}
module.exports = { texts, pictures, parts, shells };
