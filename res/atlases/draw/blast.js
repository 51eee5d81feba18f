// The explosion of a shell, frame by frame: flash, spiked burst, puffs that swell, part and vanish, bits that fly out and fall.
const { f, random, polar, star, path, cloud, mix, out, within } = require('./shapes');

// radius: of what the shell destroys. bits(x, y, size, turn, i): one flying bit. colours: of the burst from outside in, and of the puffs
function blast(t, { x, y, radius: R, burst, puffs, bits, count = 9, seed = 1 }) {
  const rnd = random(seed), grow = out(within(t, 0, .22)), gone = within(t, .3, .52), turn = rnd() * 6;
  let o = '';
  // puffs: a ring that swells behind the burst, then breaks up outwards
  const born = within(t, .1, .45), thin = within(t, .5, 1), n = 11;
  if (born > 0) {
    const balls = Array.from({ length: n }, (_, i) => {
      const a = turn + 2 * Math.PI * i / n + (rnd() - .5) * .35, big = .27 + .15 * rnd(), far = (.42 + .3 * out(born) + .34 * thin) * R;
      const [bx, by] = polar(x, y, a, far);
      return [bx, by - R * .22 * thin, R * big * out(born) * (1 - thin ** (1.1 + .8 * rnd())) * 1.1];
    });
    if (thin < .3) balls.push([x, y, R * .62 * (1 - thin / .3 * .5)]);
    o += cloud(balls, { base: mix(puffs[0], puffs[1], within(t, .35, .8)), shade: mix(puffs[2], puffs[3], within(t, .35, .8)), light: t < .8 ? '#FFF6E4' : '' });
  }
  // bits: fast at first, then they fall; they come out from behind the burst
  for (let i = 0; i < count; i++) {
    const a = turn + 2 * Math.PI * i / count + rnd() * .5, speed = .75 + .55 * rnd(), fly = within(t, .08, 1), size = R * (.15 + .07 * rnd()) * Math.min(1, 2.4 * (1 - fly));
    const [bx, by] = polar(x, y, a, R * (.2 + speed * out(fly)));
    if (fly > 0 && size > 1.5) o += bits(f(bx), f(by + R * .45 * fly * fly), f(size), f(a * 57 + fly * 420 * (i % 2 ? 1 : -1)), i);
  }
  if (gone < 1) {
    const r = R * (.55 + .67 * grow) * (1 - .62 * gone), hot = .85 - .25 * gone;
    o += path(star(x, y, 11, r, r * .68, turn, .22), burst[0], 5) + path(star(x, y, 11, r * hot, r * hot * .64, turn + .05, .2), burst[1]) + path(star(x, y, 9, r * hot * .68, r * hot * .44, turn + .3, .2), burst[2]);
  }
  return o;
}
module.exports = { blast };
