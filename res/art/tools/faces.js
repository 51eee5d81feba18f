// Faces that players of the stand-ins have as their pictures: four boys, then four girls.
const { put, portrait } = require('./kit');

const sky = ['#BFEAF2', '#FFE08A', '#C9EFA6', '#DDB1F5'];
const face = (sex, hat, i) => ({
  svg:
    `<rect width="80" height="76" rx="12" fill="${sky[i]}"/>${put('bush', -10, 48, 100)}` +
    portrait(sex, hat ? { hat } : {}, 34, 118, 0.31),
  width: 80,
  height: 76,
});
module.exports = ['boy', 'girl'].flatMap((sex, girl) =>
  ['', 'hat-coconut', 'hat-caping', girl ? 'hat-kamboja' : 'hat-blangkon'].map((hat, i) => face(sex, hat, i)),
);
