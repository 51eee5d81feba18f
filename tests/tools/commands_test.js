// make_package of tools/commands.sh packs when a source has changed, and only then.
const test = require('node:test');
const assert = require('node:assert');
const { execFileSync } = require('child_process');
const fs = require('fs');
const os = require('os');
const path = require('path');

const commands = path.join(__dirname, '..', '..', 'tools', 'commands.sh');
const code = ['src/game/battle/core/weapons.cpp', 'src/game/monsters/shells.cpp', 'package.json', 'package-lock.json'];

for (const from of ['a repository', 'an export'])
  test(`the package of ${from} is made again when a source has changed`, t => {
    const home = fs.mkdtempSync(path.join(os.tmpdir(), 'commands-'));
    t.after(() => fs.rmSync(home, { recursive: true }));
    const run = (program, ...args) => execFileSync(program, args, { cwd: home });
    const write = (file, text = '') => {
      fs.mkdirSync(path.dirname(path.join(home, file)), { recursive: true });
      fs.writeFileSync(path.join(home, file), text, { mode: 0o755 });
    };
    const isPacked = () => {
      run('bash', '-c', 'rm -f build/packed; . tools/commands.sh; make_package');
      return fs.existsSync(path.join(home, 'build', 'packed'));
    };
    for (const file of [...code, 'res/hats.tsv']) write(file);
    write('.gitignore', '/build/\n*.png');
    write('tools/pack', '#!/bin/sh\nmkdir -p build/package\ntouch build/packed');
    fs.copyFileSync(commands, path.join(home, 'tools', 'commands.sh'));
    if (from === 'a repository') {
      run('git', 'init', '-q');
      run('git', 'add', '.');
    }

    assert.ok(isPacked(), 'at first');
    write('res/README.md');
    if (from === 'a repository') write('res/drawn.png');
    assert.ok(!isPacked(), 'what is no source changes nothing');
    write('res/hats.tsv', 'straw');
    assert.ok(isPacked(), 'an edited file');
    write('res/shoes.tsv');
    assert.ok(isPacked(), 'a new one');
    fs.rmSync(path.join(home, 'res', 'hats.tsv'));
    assert.ok(isPacked(), 'one less');
    assert.ok(!isPacked());
  });
