// Craters are bowls, wider than deep: round ones sink an ant that is hit again and again into a shaft where no shell
// finds it.
const DEPTH = 0.75;
// A round drawing of `size` x `size` as the picture of a crater's hole or rim.
const crater = (svg, size) => ({
  svg: `<g transform="translate(0 ${(size * (1 - DEPTH)) / 2}) scale(1 ${DEPTH})">${svg}</g>`,
  width: size,
  height: size,
});
module.exports = { DEPTH, crater };
