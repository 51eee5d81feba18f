// The mixer's ears: a sound that breaks the mix is named.
const test = require('node:test');
const assert = require('node:assert');
const fs = require('fs');
const os = require('os');
const path = require('path');
const { measure } = require('../../res/sound/measure');

const audio = path.join(__dirname, '..', '..', 'res', 'sound', 'audio');

test('sounds that are too loud or too quiet are named', async t => {
  const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'sounds-'));
  t.after(() => fs.rmSync(folder, { recursive: true }));
  // a crawling blast, and music and steps that bang
  const given = {
    'Music 12': 'Music 12',
    bgGame: 'sound 24',
    'sound 14': 'sound 14',
    'sound 16': 'sound 20',
    'sound 31': 'sound 24',
  };
  for (const [name, from] of Object.entries(given))
    fs.copyFileSync(path.join(audio, from + '.ogg'), path.join(folder, name + '.ogg'));
  const { found, faults } = await measure(folder);
  assert.match(found.join('\n'), /^Music 12 +-2\d\.\d LUFS$/m);
  const all = faults.join('\n');
  assert.match(all, /^bgGame: is too loud/m);
  assert.match(all, /^sound 14: is louder on a phone than a blast/m);
  assert.match(all, /^sound 26: is missing/m);
  assert.match(all, /^five monsters that crawl: is louder than a blast/m);
  assert.doesNotMatch(all, /^Music 12/m);
});
