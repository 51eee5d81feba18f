// Faces that players of the stand-ins have as their pictures: four boys, then four girls. Bare-headed, since a face
// stays when its player puts on another hat.
const { put, portrait } = require('./kit');

const sky = ['#BFEAF2', '#FFE08A', '#C9EFA6', '#DDB1F5'];
const face = (sex, colour) => ({
  svg:
    `<rect width="80" height="76" rx="12" fill="${colour}"/>${put('bush', -10, 48, 100)}` +
    portrait(sex, {}, 34, 118, 0.31),
  width: 80,
  height: 76,
});
module.exports = ['boy', 'girl'].flatMap(sex => sky.map(colour => face(sex, colour)));
