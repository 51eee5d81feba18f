// Shapes that the effects are made of, in the line of res/art/style.md: flat tones, light from above, an ink outline
// round what can hit.
const INK = '#3A1828';
const f = n => +(+n).toFixed(1);

// the same numbers every time, so that a picture only changes when its source does
const random = seed => () => {
  seed = (seed + 0x6d2b79f5) | 0;
  let t = Math.imul(seed ^ (seed >>> 15), 1 | seed);
  t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
  return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
};
const around = (n, draw, turn = 0) =>
  Array.from({ length: n }, (_, i) => draw((2 * Math.PI * i) / n + turn, i)).join('');
const polar = (x, y, a, r) => [x + r * Math.cos(a), y + r * Math.sin(a)];

// path of a star with n spikes; `uneven` makes every other spike shorter by that share
function star(x, y, n, outer, inner, turn = 0, uneven = 0) {
  const at = [];
  for (let i = 0; i < 2 * n; i++) {
    const [a, b] = polar(x, y, turn + (Math.PI * i) / n, i % 2 ? inner : outer * (i % 4 ? 1 - uneven : 1));
    at.push(`${f(a)} ${f(b)}`);
  }
  return `M${at.join('L')}Z`;
}
const path = (d, fill, line = 0, more = '') =>
  `<path d="${d}" ` +
  `fill="${fill}"` +
  (line ? ` stroke="${INK}" stroke-width="${f(line)}" stroke-linejoin="round" stroke-linecap="round"` : '') +
  `${more}/>`;

// a cloud of balls as one form: common outline, shade below, light above. balls: [x, y, r]
function cloud(balls, { base, shade, light, line = 4 }) {
  const seen = balls.filter(b => b[2] > 0.6),
    all = (fill, k, up) =>
      seen.map(([x, y, r]) => `<circle cx="${f(x)}" cy="${f(y - r * up)}" r="${f(r * k)}" fill="${fill}"/>`).join('');
  return (
    (line
      ? seen
          .map(([x, y, r]) => `<circle cx="${f(x)}" cy="${f(y)}" r="${f(r + Math.min(line, r * 0.5))}" fill="${INK}"/>`)
          .join('')
      : '') +
    all(shade, 1, 0) +
    all(base, 0.88, 0.12) +
    (light
      ? seen
          .filter(b => b[2] > 9)
          .filter((b, i) => i % 2 === 0)
          .map(
            ([x, y, r]) =>
              `<circle cx="${f(x - r * 0.25)}" cy="${f(y - r * 0.45)}" r="${f(r * 0.24)}" fill="${light}"/>`,
          )
          .join('')
      : '')
  );
}
// a flame between its foot and its tip, leaning to one side
const flame = (x, y, w, h, lean = 0) =>
  `M${f(x - w / 2)} ${f(y - h * 0.3)}C${f(x - w * 0.62)} ${f(y - h * 0.62)} ${f(x - w * 0.05 + lean * 0.4)} ` +
  `${f(y - h * 0.62)} ${f(x + lean)} ${f(y - h)}C${f(x + w * 0.16 + lean * 0.5)} ${f(y - h * 0.7)} ` +
  `${f(x + w * 0.64)} ${f(y - h * 0.6)} ${f(x + w / 2)} ${f(y - h * 0.3)}C${f(x + w * 0.46)} ${f(y)} ` +
  `${f(x - w * 0.46)} ${f(y)} ${f(x - w / 2)} ${f(y - h * 0.3)}Z`;

const mix = (a, b, t) =>
  '#' +
  [1, 3, 5]
    .map(i =>
      Math.round(parseInt(a.slice(i, i + 2), 16) * (1 - t) + parseInt(b.slice(i, i + 2), 16) * t)
        .toString(16)
        .padStart(2, '0'),
    )
    .join('');
const out = t => 1 - (1 - t) ** 3; // quick, then slow
const within = (t, from, to) => Math.max(0, Math.min(1, (t - from) / (to - from)));

// names of a sequence, so that they sort: PREFIX00, PREFIX01, …
const frames = (prefix, n, draw) =>
  Object.fromEntries(
    Array.from({ length: n }, (_, i) => [prefix + String(i).padStart(2, '0'), draw(n > 1 ? i / (n - 1) : 0, i)]),
  );

module.exports = { INK, f, random, around, polar, star, path, cloud, flame, mix, out, within, frames };
