// Writes the skeletons: res/skeletons/*.js → documents and atlases of the package, then checks that code finds what it
// asks for (needs.js).
// To add one, add a file there that exports a function of pack.kit and pack, giving { NAME: skeleton }; what a skeleton
// is: document.js; monsters share beast.js.
// To see it: tools/preview FIGURE:all OUT.png
const fs = require('fs');
const path = require('path');
const { write } = require('./document');
const { load } = require('./pose');
const { check } = require('./needs');
const { strip } = require('./preview');
const home = path.join(__dirname, '..', '..', 'res', 'skeletons');
const { decode } = require('../../res/maps/tools/png');
const { trim } = require('../lib/page');

// every skeleton of the sources by name; `motion` and the like export no skeletons
function sources(pack) {
  const all = {};
  for (const file of fs
    .readdirSync(home)
    .filter(n => n.endsWith('.js'))
    .sort()) {
    const source = require(path.join(home, file));
    if (typeof source !== 'function') continue;
    for (const [name, skeleton] of Object.entries(source(pack.kit, pack))) {
      if (all[name]) throw new Error(`two skeletons are named ${name}`);
      all[name] = skeleton;
    }
  }
  return all;
}

// the box of all that can be seen of a picture, so that it sits in the middle of a slot
async function tightened(pack, picture) {
  const {
    svg,
    box: [x, y, width, height],
  } = picture;
  const drawn = decode(await pack.drawPicture({ svg, view: [x, y, width, height], width, height }));
  const { left, top, w, h } = trim(drawn);
  return { ...picture, box: [x + left, y + top, w, h] };
}

async function build(pack) {
  await Promise.all(
    Object.entries(sources(pack)).map(async ([name, skeleton]) => {
      const { folder, mipmap, pictures, density = 2 } = skeleton;
      pack.write(`res/textures/0.5x/${folder}/skeleton_${name}.xml`, write(name, skeleton));
      const list = await Promise.all(
        Object.entries(pictures).map(async ([n, p]) => {
          const {
            svg,
            box: [x, y, width, height],
            joint,
            enlarged = 1,
          } = p.tight ? await tightened(pack, p) : p;
          const scale = (enlarged * density) / 2;
          return {
            name: n,
            picture: {
              svg,
              view: [x, y, width, height],
              width,
              height,
              scale,
              joint: joint && [(joint[0] - x) * scale, (joint[1] - y) * scale],
            },
          };
        }),
      );
      await pack.writeAtlas({ name, folder, mipmap, density, pictures: list });
    }),
  );
  check(load(path.join(pack.to, 'res', 'textures', '0.5x')), pack.fault);
}

module.exports = { build, sources, strip };
