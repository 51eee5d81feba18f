// What flies and how it bursts.
const { INK, f, path, star, frames, polar, random, cloud, out, within } = require('./shapes'),
  { blast } = require('./blast');

// An explosion hangs at a fixed place of its shell's picture and is enlarged with it. Given the shell's size, the scale
// it is shown at, the explosion's own scale and that place, it is drawn so that it covers `radius` points round the
// middle of the shell, at four pixels for five points: it is over before anybody looks closely.
function explosion(prefix, count, { shell: [w, h], shown, scale, at: [x, y], radius = 70, ...how }) {
  const k = shown * scale,
    R = radius / k,
    side = Math.ceil(R * 3.4 + (2 * Math.max(Math.abs(w / 2 - x), Math.abs(h / 2 - y))) / scale);
  return frames(prefix, count, (_, i) => ({
    svg: blast(i / count, { x: side / 2 + (w / 2 - x) / scale, y: side / 2 + (h / 2 - y) / scale, radius: R, ...how }),
    width: side,
    height: side,
    pixels: Math.min(1, Math.ceil(k * 8) / 10),
  }));
}
const bit = draw => (x, y, size, turn, i) =>
  `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${size})">${draw(i)}</g>`;
const chips = colours => bit(i => path('M-1 .3L-.5-.8L.7-.6L1 .4L0 .9Z', colours[i % colours.length], 0.35));
const drops = colours =>
  bit(i => path('M0-1.2C.9-.1 .8 .9 0 .9C-.8 .9-.9-.1 0-1.2Z', colours[i % colours.length], 0.3));
const sparks = colours => bit(i => path(star(0, 0, 4, 1.4, 0.4), colours[i % colours.length], 0.3));

// a ball that burns, flying to the left: the game mirrors it
function fireball(i, n, [w, h], [outer, middle, core]) {
  const a = (i / n) * 2 * Math.PI,
    r = h * 0.36,
    cx = r + 8,
    cy = h / 2,
    tongue = (k, long, c, line) =>
      path(
        [-1, -0.35, 0.35, 1]
          .map((s, j) => {
            const y = cy + s * r * k * 0.72,
              tip = cx + (long - Math.abs(s) * r * 0.5) * (1 + 0.16 * Math.sin(a + j * 1.9));
            return (
              `M${f(cx)} ${f(y - r * k * 0.5)}Q${f(cx + (tip - cx) * 0.6)} ${f(y - r * k * 0.34)} ${f(tip)} ` +
              `${f(y + 4 * Math.sin(a + j))}Q${f(cx + (tip - cx) * 0.5)} ${f(y + r * k * 0.44)} ${f(cx)} ` +
              `${f(y + r * k * 0.5)}Z`
            );
          })
          .join(''),
        c,
        line,
      );
  const disc = (k, c, line) =>
    `<circle cx="${f(cx)}" cy="${f(cy)}" r="${f(r * k)}" ` +
    `fill="${c}"${line ? ` stroke="${INK}" stroke-width="${line}"` : ''}/>`;
  return (
    tongue(1, w - cx - 8, outer, 8) +
    disc(1, outer, 8) +
    tongue(1, w - cx - 8, outer) +
    disc(0.96, outer) +
    tongue(0.66, (w - cx) * 0.62, middle) +
    disc(0.74, middle) +
    disc(0.42, core)
  );
}
const boulder = (i, n, s) =>
  `<g transform="rotate(${(-360 * i) / n} ${s / 2} ${s / 2}) scale(${s / 100})">` +
  `${path('M12 40L28 12L62 8L88 28L92 62L72 90L36 92L10 70Z', '#A89A90', 7)}` +
  `<path d="M14 58L40 54L60 66L90 56L71 86L37 88L13 69Z" fill="#7C6F68"/>` +
  `<path d="M32 22L54 17M64 40l10 6M34 42l8-4" stroke="#D8CEC6" stroke-width="7" stroke-linecap="round"/></g>`;

// a puff out of which something comes
function appear(t, w, h) {
  const rnd = random(17),
    born = out(within(t, 0, 0.35)),
    thin = within(t, 0.45, 1);
  return cloud(
    Array.from({ length: 12 }, (_, k) => {
      const a = (k / 12) * 6.283 + rnd(),
        [x, y] = polar(w / 2, h / 2, a, (0.2 + 0.5 * born + 0.3 * thin) * h * 0.45);
      return [w / 2 + (x - w / 2) * 1.35, y, h * (0.15 + 0.08 * rnd()) * born * (1 - thin ** 1.4)];
    }).concat(thin < 0.5 ? [[w / 2, h / 2, h * 0.26 * born * (1 - thin)]] : []),
    { base: '#F4FBFF', shade: '#B9D3E6', light: '#fff', line: 4 },
  );
}
module.exports = { explosion, bit, chips, drops, sparks, fireball, boulder, appear };
