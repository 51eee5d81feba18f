// Nobody is hidden when a fight begins on a screen of 4:3.
const test = require('node:test');
const assert = require('node:assert');
const { faultsOf } = require('../../tools/lib/starts');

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
