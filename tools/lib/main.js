// The steps of the packer, and its end: a list of what is wrong, or the list of files.
const fs = require('fs');
const path = require('path');
const { open } = require('./package');
const { home } = require('./draw');
const files = require('./files');
const { check } = require('./checks');

const sources = folder =>
  fs
    .readdirSync(path.join(home, 'res', folder))
    .filter(n => n.endsWith('.js'))
    .map(n => n.slice(0, -3))
    .sort();

// the atlases of res/atlases, one file each
async function atlases(pack, wanted) {
  await Promise.all(
    sources('atlases').map(async name => {
      if (!wanted('atlases') && !wanted(name)) return;
      const source = require(path.join(home, 'res', 'atlases', name));
      const { pictures, ...rest } = typeof source === 'function' ? await source(pack) : source;
      await pack.writeAtlas({
        name,
        ...rest,
        pictures: Object.entries(pictures).map(([n, picture]) => ({ name: n, picture })),
      });
    }),
  );
}

const skeletons = async (pack, wanted) => {
  if (wanted('skeletons')) await require('../skeletons').build(pack);
};
// last, since they may ask for any picture; each of their sources is a step of its own, too
const layouts = (pack, wanted) => require('../layouts').build(pack, wanted);
const step = name => async (pack, wanted) => {
  if (wanted(name)) await files[name](pack);
};
const steps = { ...Object.fromEntries(Object.keys(files).map(n => [n, step(n)])), atlases, skeletons, layouts };

// what a step finds in the package
const AFTER = { atlases: ['maps'], layouts: ['skeletons', 'atlases'] };

function options(args) {
  const o = { names: [] };
  for (let i = 0; i < args.length; i++) {
    if (args[i] === '--edition') o.edition = +args[++i];
    else if (args[i] === '--to') o.to = path.resolve(args[++i]);
    else if (args[i] === '--progress') o.progress = true;
    else if (args[i].startsWith('-')) throw new Error(`unknown option ${args[i]}`);
    else o.names.push(args[i]);
  }
  const known = [...Object.keys(steps), ...sources('atlases'), ...sources('layouts')];
  const unknown = o.names.filter(n => !known.includes(n));
  if (unknown.length) throw new Error(`${unknown.join(', ')}: neither an atlas, nor a layout, nor a step`);
  return o;
}

// Writes the list of all files. What an earlier run listed and a run for the whole package didn't write is out of date.
function finish(pack, whole) {
  const index = path.join(pack.to, 'index.txt');
  const before = fs.existsSync(index) ? fs.readFileSync(index, 'utf8').split('\n').filter(Boolean) : [];
  const now = new Set([...(whole ? [] : before), ...pack.files, 'index.txt']);
  pack.write('index.txt', [...now].sort().join('\n') + '\n');
  for (const file of before) if (!now.has(file)) fs.rmSync(path.join(pack.to, file), { force: true });
}

async function main(args) {
  try {
    const { names, progress, ...where } = options(args);
    const pack = open(where);
    const began = Date.now();
    const all = Object.keys(steps);
    let done = 0;
    const make = async name => {
      await steps[name](pack, names.length && !names.includes(name) ? n => names.includes(n) : () => true);
      if (progress) console.log(`[${++done}/${all.length}] Packed ${name}`);
    };
    const made = {};
    for (const name of all) made[name] = Promise.all((AFTER[name] ?? []).map(n => made[n])).then(() => make(name));
    await Promise.all(Object.values(made));
    if (!names.length) await check(pack);
    finish(pack, !names.length);
    for (const fault of pack.faults) console.error(fault);
    if (pack.faults.length) throw new Error(`${pack.faults.length} faults in the sources`);
    console.log(
      `${pack.files.size} files in ${path.relative(process.cwd(), pack.to) || '.'}, ` +
        `${((Date.now() - began) / 1000).toFixed(1)} s`,
    );
  } catch (e) {
    console.error(process.env.DEBUG ? e : e.message);
    process.exitCode = 1;
  }
}
module.exports = { main };
