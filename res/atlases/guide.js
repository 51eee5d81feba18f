// What the guide points with.

module.exports = ({ kit: { lib } }) => {
  // Dots in the corners only: the sides between them are stretched.
  const frame = (colour, width, more = '') =>
    `<rect x="6" y="6" width="60" height="60" rx="18" fill="none" stroke="${colour}" stroke-width="${width}" ${more}/>`;
  const dots = [15, 45, 75]
    .flatMap(degrees => {
      const [x, y] = [Math.cos, Math.sin].map(of => 12 + 18 * of((degrees * Math.PI) / 180));
      return [-1, 1].flatMap(i =>
        [-1, 1].map(j => `<circle cx="${36 + i * x}" cy="${36 + j * y}" r="2" fill="#fff"/>`),
      );
    })
    .join('');
  return {
    folder: 'UI',
    pictures: {
      guide_dotLine: { svg: frame('#3A1828', 11) + frame('#FFC533', 6) + dots, width: 72, height: 72 },
      focusFinger: { svg: lib('backhand-index-pointing-down', -5, 4, 88), width: 96, height: 96, pixels: 1.5 },
    },
  };
};
