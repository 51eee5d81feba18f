// Draws pictures: SVG in, PNG out. What was drawn once is kept in build/cache by its content.
const fs = require('fs');
const path = require('path');
const os = require('os');
const cp = require('child_process');
const crypto = require('crypto');
const { setImmediate } = require('timers/promises');
const { promisify } = require('util');
const execFile = promisify(cp.execFile);
const home = path.join(__dirname, '..', '..');
const cache = path.join(home, 'build', 'cache');
const pictures = path.join(cache, 'pictures');
const art = path.join(home, 'res', 'art');
// the picture library and the font of emoji, on first use; npm writes the list of them last
const { dependencies } = require(path.join(home, 'package.json'));
const needed = [...Object.keys(dependencies), '.package-lock.json'];
if (!needed.every(name => fs.existsSync(path.join(home, 'node_modules', name))))
  cp.execFileSync('npm', ['ci', '--no-audit', '--no-fund'], { cwd: home, stdio: ['ignore', 2, 2] });
const kit = require(path.join(art, 'tools', 'kit'));
const { describe } = require(path.join(art, 'tools', 'cut'));
const workers = +process.env.JOBS || os.availableParallelism();

const hash = (...parts) => parts.reduce((h, p) => h.update(p), crypto.createHash('sha1')).digest('hex');

// written beside and renamed, so that a second run, or a broken one, never leaves half a file
function keep(file, data) {
  fs.mkdirSync(path.dirname(file), { recursive: true });
  const part = `${file}.${process.pid}`;
  fs.writeFileSync(part, data);
  fs.renameSync(part, file);
}

let busy = 0;
const waiting = [];
async function turn(work) {
  if (busy >= workers) await new Promise(go => waiting.push(go));
  else busy++;
  try {
    return await work();
  } finally {
    const next = waiting.shift();
    if (next) next();
    else busy--;
  }
}

// the standard output of a program that is fed `input`; rejects with its error text
const run = (program, args, input = '') =>
  turn(async () => {
    const running = execFile(program, args, { encoding: 'buffer', maxBuffer: Infinity });
    running.child.stdin.on('error', () => {});
    running.child.stdin.end(input);
    try {
      return (await running).stdout;
    } catch (e) {
      if (e.code === 'ENOENT') throw new Error(`${program} isn't installed`);
      throw new Error(`${program}: ${String(e.stderr).trim() || 'ended with ' + e.code}`);
    }
  });

const tree = folder =>
  fs
    .readdirSync(folder, { withFileTypes: true })
    .flatMap(e => (e.isDirectory() ? tree(path.join(folder, e.name)) : path.join(folder, e.name)))
    .sort();

// A folder of the cache, filled by `make` unless it is there, and anew when one of these files has changed. A run beside
// this one may be quicker.
async function madeOnce(name, sources, make) {
  const made = hash(...sources.flatMap(f => [path.relative(home, f), fs.readFileSync(f)]));
  const folder = path.join(cache, `${name}-${made.slice(0, 12)}`);
  if (fs.existsSync(folder)) return folder;
  const part = `${folder}.${process.pid}`;
  fs.mkdirSync(part, { recursive: true });
  await make(part);
  try {
    fs.renameSync(part, folder);
  } catch {
    fs.rmSync(part, { recursive: true });
  }
  return folder;
}

// The Chinese font has these signs in the middle of their square. Print has them at its left, and so does the client:
// by how much of the size they move. What follows them stays in its place.
const MOVED = { '，': 0.34, '：': 0.36, '；': 0.33, '！': 0.36, '？': 0.2 };
const printed = svg =>
  svg.replace(/(?<=>)[^<>]*[，：；！？][^<>]*(?=<\/text>)/g, words => {
    const [first, ...rest] = words.split(/([，：；！？])/);
    const moved = rest.map((s, i) => [s, s in MOVED ? -MOVED[s] : MOVED[rest[i - 1]]]).filter(([s]) => s);
    return first + moved.map(([s, by]) => `<tspan dx="${by}em">${s}</tspan>`).join('');
  });

// The SVG document of a picture and its size; see the page of package.js for what can be given.
function picture(what) {
  if (typeof what === 'string') what = { expression: what };
  const { pixels = 1, scale = pixels, texts } = what;
  let { svg, view, width, height } = what;
  const expression = what.expression ?? what.part;
  if (svg === undefined) {
    const stretched = what.part && width && !/:/.test(what.part) ? `${what.part}:${width}x${height}` : expression;
    const d = describe(stretched, { texts });
    svg = d.body;
    view = [d.x, d.y, d.w, d.h];
    width ??= d.w;
    height ??= d.h;
  }
  view ??= [0, 0, width, height];
  if (!(width > 0 && height > 0)) throw new Error('a picture needs a width and a height');
  // It fills its last pixels, too; a hair less, so that rounding adds no more.
  const [w, h] = [width, height].map(n => {
    const pixels = +(n * scale).toFixed(3);
    return Number.isInteger(pixels) ? n : (Math.ceil(pixels) - 0.001) / scale;
  });
  const drawing = kit.document(
    `<svg x="0" y="0" width="${w}" height="${h}" viewBox="${view.join(' ')}" preserveAspectRatio="none">${svg}</svg>`,
    w,
    h,
  );
  const document = printed(drawing);
  for (const [, id] of document.matchAll(/href="#([^"]+)"/g))
    if (!document.includes(`id="${id}"`)) throw new Error(`no part or library picture ${id}`);
  return { document, scale };
}

// One process draws all pictures that are asked for at once: to start it takes longer than some twenty of them.
fs.mkdirSync(pictures, { recursive: true });
let batch;
async function drawAll(documents) {
  await setImmediate();
  batch = undefined;
  return JSON.parse(await run('python3', ['-B', path.join(__dirname, 'draw.py'), workers], JSON.stringify(documents)));
}
async function draw(file, ...document) {
  if (!batch) {
    const documents = {};
    batch = { documents, faults: drawAll(documents) };
  }
  batch.documents[file] = document;
  const fault = (await batch.faults)[file];
  if (fault) throw new Error(fault);
}

// The PNG of a picture.
async function drawPicture(what) {
  const { document, scale } = picture(what);
  const file = path.join(pictures, hash(document, String(scale)) + '.png');
  if (!fs.existsSync(file)) await draw(file, document, scale);
  return fs.promises.readFile(file);
}

module.exports = { drawPicture, madeOnce, run, turn, hash, keep, tree, kit, home, cache, art };
