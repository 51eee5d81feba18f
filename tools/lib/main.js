// The steps of the packer, and its end: a list of what is wrong, or the list of files.
const fs = require('fs');
const path = require('path');
const { parseArgs } = require('util');
const { open } = require('./package');
const { home } = require('./draw');
const files = require('./files');
const { check } = require('./checks');
const layouts = require('../layouts');
const skeletons = require('../skeletons');

const sources = folder =>
  fs
    .readdirSync(path.join(home, 'res', folder))
    .filter(n => n.endsWith('.js'))
    .map(n => n.slice(0, -3))
    .sort();

// the atlases of res/atlases, one file each
async function atlases(pack, wanted) {
  await Promise.all(
    sources('atlases')
      .filter(wanted)
      .map(async name => {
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

const steps = { ...files, skeletons: skeletons.build, atlases, layouts: layouts.build };
const PARTED = ['atlases', 'layouts']; // each of their sources can be made alone
const AFTER = { atlases: ['maps'], layouts: ['skeletons', 'atlases'] }; // what a step finds in the package

function options(args) {
  const { values, positionals: names } = parseArgs({
    args,
    allowPositionals: true,
    options: { edition: { type: 'string', default: '3' }, to: { type: 'string' }, progress: { type: 'boolean' } },
  });
  const known = [...Object.keys(steps), ...PARTED.flatMap(sources)];
  const unknown = names.filter(n => !known.includes(n));
  if (unknown.length) throw new Error(`${unknown.join(', ')}: neither an atlas, nor a layout, nor a step`);
  return { ...values, names, edition: +values.edition };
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
      const whole = !names.length || names.includes(name);
      if (whole || PARTED.includes(name)) await steps[name](pack, part => whole || names.includes(part));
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
