// Nobody is hidden when a fight begins on a screen of 4:3.
const test = require('node:test');
const assert = require('node:assert');
const fs = require('node:fs');
const path = require('node:path');
const { faultsOf, room } = require('../../tools/lib/starts');

test('the buttons take the room that the game leaves them', () => {
  const game = fs.readFileSync(path.join(__dirname, '../../src/game/battle/battlescene.cpp'), 'utf8');
  const numbers = from => game.slice(game.indexOf(from)).split(';')[0].match(/\d+/g).map(Number);
  const { LEFT, RIGHT, HALF_BAR, BELOW_FEET } = room;
  assert.deepEqual(numbers('double pad ='), [LEFT.from, RIGHT.from, RIGHT.count]);
  assert.deepEqual(numbers('return {from'), [LEFT.below, LEFT.above, RIGHT.beside, RIGHT.below, RIGHT.above]);
  assert.deepEqual(numbers('double halfBar ='), [HALF_BAR, BELOW_FEET]);
});

test('who stands below a control at the start is found', () => {
  const gauge = [886, 372, 1014, 500];
  const size = [1536, 864]; // seen at 8/9
  const near = { start: [[500, 500]], monsters: [[1200, 500]] };
  const far = { start: [[100, 400]], monsters: [[1100, 500]] };
  const beyond = { start: [[100, 400]], monsters: [[1300, 500]] };
  const found = stand => faultsOf(stand, size, [gauge]);
  assert.deepEqual(found(near), []); // the view moves on until it stands beside the buttons
  assert.deepEqual(found(beyond), []);
  assert.equal(found(far).length, 1);
  assert.match(found(far)[0], /1100,500/);
  assert.match(
    found({
      born: [
        [100, 400],
        [1100, 500],
      ],
    })[0],
    /1100,500/,
  );
  assert.equal(faultsOf(near, size, [[0, 300, 1024, 600]]).length, 2); // the own ant, too
});
