// The paper plane that carries an ant, and its landing.
const { f, path, frames, cloud, out, random } = require('./draw/shapes');

// The plane points right and flutters; it is shown at 80, its landing hangs off the picture's middle, which is made
// good here.
const W = 160,
  H = 110;
const plane = (kit, i, n) => {
  const w = (i / n) * 2 * Math.PI,
    dash = [24, 55, 86]
      .map((y, k) => {
        const x = 4 + 14 * ((i / n + k * 0.4) % 1);
        return `<path d="M${f(x)} ${y}h${f(20 - ((8 * k) % 3))}" stroke="#fff" stroke-width="6" stroke-linecap="round"/>`;
      })
      .join('');
  return (
    dash +
    `<g transform="translate(${W / 2 + 10} ${f(H / 2 + 3 * Math.sin(w))}) rotate(${f(3 * Math.cos(w))})">` +
    `${kit.portrait('boy', { hat: 'hat-coconut' }, -8, 38, 0.25)}\n` +
    `    <path d="M-64-22L72 8L-30 36L-22 14Z" fill="#fff" stroke="#3A1828" stroke-width="6" ` +
    `stroke-linejoin="round"/><path d="M-22 14L72 8L-30 36Z" fill="#C9D8EC"/>` +
    `<path d="M-64-22L72 8L-22 14Z" fill="none" stroke="#3A1828" stroke-width="4" stroke-linejoin="round"/></g>`
  );
};
const landing = t => {
  const rnd = random(9),
    far = 12 + 62 * out(t),
    balls = Array.from({ length: 14 }, (_, k) => {
      const side = k % 2 ? 1 : -1,
        r = (9 + 10 * rnd()) * Math.min(1, t * 4 + 0.3) * (1 - t) ** 0.8;
      return [110 + side * far * (0.1 + 0.9 * rnd()), 112 - 26 * t * rnd() - r * 0.5, r];
    });
  return cloud(balls, { base: '#EBDCC4', shade: '#C4A987', light: '#fff', line: 3 });
};
module.exports = ({ kit }) => ({
  folder: 'BT',
  pictures: {
    ...frames('planeplay', 6, (_, i) => ({ svg: plane(kit, i, 6), width: W, height: H })),
    ...frames('ld000', 9, (_, i) => ({ svg: landing(i / 9), width: 220, height: 150 })),
  },
});
