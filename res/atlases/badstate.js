// Marks of ants that can't move or aim, as in every fight.
module.exports = pack => {
  const { 麻痹, 枷锁 } = require('./fight')(pack).pictures;
  return { folder: 'COPYGAME', pictures: { 麻痹, 枷锁 } };
};
