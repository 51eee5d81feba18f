// Items of the native forms as native/forms.json has them.
const item = i =>
  (
    kinds[i.type] ||
    (() => {
      throw new Error(`no ${i.type} in a native form`);
    })
  )(i);
const kinds = {
  image: i => ({ name: i.name || 'picture', x: i.x, y: i.y, frames: [i.cname] }),
  clip: i => ({ name: i.name, x: i.x, y: i.y, frames: i.frames }),
  input: i => ({ name: i.name, x: i.x, y: i.y, w: i.w, h: i.h, text: i.text, size: i.size, colour: i.colour }),
  label: i => {
    const { type, ...rest } = i;
    return rest;
  },
  group: i => ({ name: i.name, x: i.x, y: i.y, children: i.children.map(item) }),
};
module.exports = layouts => Object.fromEntries(Object.entries(layouts).map(([name, items]) => [name, items.map(item)]));
