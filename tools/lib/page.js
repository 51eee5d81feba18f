// Puts many pictures on one page: trims them, finds them places, writes the page as PNG. A picture that is a file of its
// own is only written anew. Runs as a worker, since big pages keep a processor busy for seconds.
const { parentPort } = require('worker_threads');
const path = require('path');
const { decode, encode } = require(path.join(__dirname, '..', '..', 'res', 'maps', 'tools', 'png'));
const GAP = 2;
const LARGEST = 4096;

// the box of all that can be seen; a clear picture keeps one pixel
function trim({ width, height, data }) {
  let left = width;
  let top = height;
  let right = 0;
  let bottom = 0;
  for (let y = 0, i = 3; y < height; y++)
    for (let x = 0; x < width; x++, i += 4)
      if (data[i]) {
        if (x < left) left = x;
        if (x >= right) right = x + 1;
        if (y < top) top = y;
        bottom = y + 1;
      }
  return right ? { left, top, w: right - left, h: bottom - top } : { left: 0, top: 0, w: 1, h: 1 };
}

// Lines that are all alike are kept once: [line, how many more], with lines counted as kept. Short runs aren't worth it.
const SHORT = 16;
function alike(count, same) {
  const folds = [];
  let kept = 0;
  for (let i = 0; i < count; kept++) {
    let end = i + 1;
    while (end < count && same(end)) end++;
    const more = end - i - 1;
    if (more >= SHORT) folds.push([kept, more]);
    else kept += more;
    i = end;
  }
  return folds;
}

// Panels are mostly one colour: without what goes on as it is, a page takes half the memory, and half the time to load.
function fold({ w, h, data }) {
  const least = 40000; // pixels
  const pixels = new Uint32Array(data.buffer, data.byteOffset, w * h);
  const rows =
    w * h < least
      ? []
      : alike(h, y => data.compare(data, (y - 1) * w * 4, y * w * 4, y * w * 4, (y + 1) * w * 4) === 0);
  const columns =
    w * h < least
      ? []
      : alike(w, x => {
          for (let i = x; i < pixels.length; i += w) if (pixels[i] !== pixels[i - 1]) return false;
          return true;
        });
  const [fewerW, fewerH] = [columns, rows].map(folds => folds.reduce((n, [, more]) => n + more, 0));
  if ((w - fewerW) * (h - fewerH) > 0.8 * w * h) return { w, h, data };
  const lines = (count, folds) => {
    const all = [];
    for (let i = 0, next = 0; i < count; i++) {
      all.push(i);
      if (folds[next]?.[0] === all.length - 1) i += folds[next++][1];
    }
    return all;
  };
  const kept = lines(w, columns);
  const small = new Uint32Array((w - fewerW) * (h - fewerH));
  let at = 0;
  for (const y of lines(h, rows)) for (const x of kept) small[at++] = pixels[y * w + x];
  return { w: w - fewerW, h: h - fewerH, data: Buffer.from(small.buffer), columns, rows };
}

// Places boxes on a page of a width, the largest first, each where it leaves the least room beside it. Gives the height
// used, or nothing when they don't fit.
function place(boxes, width, limit) {
  let free = [{ x: 0, y: 0, w: width, h: limit }];
  let used = 0;
  for (const b of boxes) {
    const w = b.w + GAP;
    const h = b.h + GAP;
    let best;
    let rank = Infinity;
    for (const f of free)
      if (f.w >= w && f.h >= h) {
        const r = (f.y + h) * 65536 + Math.min(f.w - w, f.h - h);
        if (r < rank) {
          rank = r;
          best = f;
        }
      }
    if (!best) return;
    b.x = best.x;
    b.y = best.y;
    used = Math.max(used, b.y + h);
    const next = [];
    for (const f of free) {
      if (b.x >= f.x + f.w || b.x + w <= f.x || b.y >= f.y + f.h || b.y + h <= f.y) {
        next.push(f);
        continue;
      }
      if (b.x > f.x) next.push({ x: f.x, y: f.y, w: b.x - f.x, h: f.h });
      if (b.x + w < f.x + f.w) next.push({ x: b.x + w, y: f.y, w: f.x + f.w - b.x - w, h: f.h });
      if (b.y > f.y) next.push({ x: f.x, y: f.y, w: f.w, h: b.y - f.y });
      if (b.y + h < f.y + f.h) next.push({ x: f.x, y: b.y + h, w: f.w, h: f.y + f.h - b.y - h });
    }
    free = next.filter(
      (a, i) =>
        !next.some(
          (c, j) =>
            i !== j &&
            c.x <= a.x &&
            c.y <= a.y &&
            c.x + c.w >= a.x + a.w &&
            c.y + c.h >= a.y + a.h &&
            (i > j || c.w !== a.w || c.h !== a.h || c.x !== a.x || c.y !== a.y),
        ),
    );
  }
  return used;
}

const power = n => 2 ** Math.ceil(Math.log2(n));

// the smallest page of some widths
function arrange(boxes, square) {
  const order = [...boxes].sort((a, b) => b.h - a.h || b.w - a.w);
  const area = boxes.reduce((n, b) => n + (b.w + GAP) * (b.h + GAP), 0);
  const widest = Math.max(...boxes.map(b => b.w)) + GAP;
  const widths = new Set(
    square
      ? [256, 512, 1024, 2048, 4096].map(n => n - GAP)
      : [0.7, 0.85, 1, 1.2, 1.5, 2].map(k => Math.min(LARGEST - GAP, Math.max(widest, Math.ceil(Math.sqrt(area) * k)))),
  );
  let best;
  for (const width of widths) {
    const height = width >= widest && place(order, width, LARGEST - GAP);
    if (!height) continue;
    const w = square ? width + GAP : Math.max(...boxes.map(b => b.x + b.w)) + 2 * GAP;
    const h = square ? power(height + GAP) : height + GAP;
    // of equal pages the squarer one
    const less = best && (w * h - best.width * best.height || Math.max(w, h) - Math.max(best.width, best.height));
    if (!best || less < 0) best = { width: w, height: h, at: boxes.map(b => [b.x + GAP, b.y + GAP]) };
  }
  return best;
}

// An opaque side goes on for a pixel: else a picture that is shown enlarged would fade out there.
function prolong(page, { x, y, w, h }) {
  const at = (column, row) => ((y + row) * page.width + x + column) * 4;
  const copy = (length, from, to) => {
    const all = Array.from({ length }, (_, i) => i);
    if (all.every(i => page.data[from(i) + 3] === 255))
      for (const i of all) page.data.copyWithin(to(i), from(i), from(i) + 4);
  };
  copy(
    w,
    i => at(i, 0),
    i => at(i, -1),
  );
  copy(
    w,
    i => at(i, h - 1),
    i => at(i, h),
  );
  copy(
    h,
    i => at(0, i),
    i => at(-1, i),
  );
  copy(
    h,
    i => at(w - 1, i),
    i => at(w, i),
  );
}

// PNGs → { png, places: [{ x, y, w, h, columns, rows, left, top, fullW, fullH }] }, a place for each; equal pictures share theirs
function page(pngs, mipmap) {
  const boxes = new Map();
  const places = pngs.map(png => {
    const full = decode(Buffer.from(png));
    const t = trim(full);
    const data = Buffer.alloc(t.w * t.h * 4);
    for (let y = 0; y < t.h; y++)
      full.data.copy(
        data,
        y * t.w * 4,
        ((t.top + y) * full.width + t.left) * 4,
        ((t.top + y) * full.width + t.left + t.w) * 4,
      );
    const box = mipmap ? { ...t, data } : fold({ ...t, data });
    const key = [box.w, box.h, box.columns, box.rows].join() + box.data.toString('latin1');
    if (!boxes.has(key)) boxes.set(key, box);
    return { box: boxes.get(key), left: t.left, top: t.top, fullW: full.width, fullH: full.height };
  });
  const all = [...boxes.values()];
  const found = arrange(all, mipmap);
  if (!found)
    throw new Error(`${pngs.length} pictures don't fit on a page of ${LARGEST} x ${LARGEST}: split the atlas`);
  const { width, height } = found;
  const data = Buffer.alloc(width * height * 4);
  all.forEach((b, i) => {
    [b.x, b.y] = found.at[i];
    for (let y = 0; y < b.h; y++) b.data.copy(data, ((b.y + y) * width + b.x) * 4, y * b.w * 4, (y + 1) * b.w * 4);
    prolong({ width, data }, b);
  });
  return {
    png: encode({ width, height, data }),
    places: places.map(({ box: { data: _, ...box }, ...p }) => ({ ...box, ...p })),
  };
}

// A picture that is a file of its own. When it is `solid`, every pixel is opaque or clear.
function single(png, solid) {
  const picture = decode(Buffer.from(png));
  const { data } = picture;
  if (solid)
    for (let i = 0; i < data.length; i += 4)
      if (data[i + 3] < 128) data.fill(0, i, i + 4);
      else data[i + 3] = 255;
  return { png: encode(picture) };
}

const WAYS = {
  atlas: pngs => page(pngs, false),
  mipmap: pngs => page(pngs, true),
  single: ([png]) => single(png, false),
  solid: ([png]) => single(png, true),
};
module.exports = { trim };
parentPort?.on('message', ({ way, pngs }) => parentPort.postMessage(WAYS[way](pngs)));
