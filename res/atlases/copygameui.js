// Buttons of the levels on the maps of copies, as normal and as hero stages, and their lock.
module.exports = ({ kit: { put, box } }) => {
  const button = (part, down) => {
    const [, , w, h] = box(part);
    return {
      svg:
        `<g transform="translate(${w / 2} ${h}) scale(${down ? 0.96 : 1}) translate(${-w / 2} ${-h})">` +
        `${put(part, 0, 0)}</g>`,
      width: w,
      height: h,
    };
  };
  return {
    folder: 'COPYGAME',
    pictures: {
      fb8: button('level'),
      fb9: button('level', true),
      fb49: button('level-hero'),
      fb50: button('level-hero', true),
      fb110: button('level-spider'),
      fb111: button('level-spider', true),
      fb47: button('level-spider-hero'),
      fb48: button('level-spider-hero', true),
      锁头: 'lock',
    },
  };
};
