// tools/commands.sh packs when a source has changed, and only then; it installs also on a busy machine. What was stopped
// is done again.
const test = require('node:test');
const assert = require('node:assert');
const { execFileSync, spawnSync } = require('child_process');
const fs = require('fs');
const os = require('os');
const path = require('path');

const commands = path.join(__dirname, '..', '..', 'tools', 'commands.sh');
// an empty folder with that script, and how to write more into it
function makeHome(t) {
  const home = fs.mkdtempSync(path.join(os.tmpdir(), 'commands-'));
  t.after(() => fs.rmSync(home, { recursive: true }));
  const write = (file, text = '') => {
    fs.mkdirSync(path.dirname(path.join(home, file)), { recursive: true });
    fs.writeFileSync(path.join(home, file), text, { mode: 0o755 });
  };
  write('tools/commands.sh', fs.readFileSync(commands));
  return { home, write };
}

const code = ['src/game/battle/core/weapons.cpp', 'src/game/monsters/shells.cpp', 'package.json', 'package-lock.json'];

for (const from of ['a repository', 'an export'])
  test(`the package of ${from} is made again when a source has changed`, t => {
    const { home, write } = makeHome(t);
    const run = (program, ...args) => execFileSync(program, args, { cwd: home });
    const isPacked = () => {
      run('bash', '-c', 'rm -f build/packed; . tools/commands.sh; make_package');
      return fs.existsSync(path.join(home, 'build', 'packed'));
    };
    for (const file of [...code, 'res/hats.tsv']) write(file);
    write('.gitignore', '/build/\n*.png');
    write('tools/pack', '#!/bin/sh\nmkdir -p build/package\ntouch build/packed');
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

test('a dead package source and another program that installs are no end, a cmake that is too old is', t => {
  const { home, write } = makeHome(t);
  const fake = (program, script) => write(`bin/${program}`, `#!/bin/sh\n${script}`);
  const install = () =>
    execFileSync('bash', ['-c', '. tools/commands.sh; install_missing'], {
      cwd: home,
      env: { ...process.env, PATH: `${home}/bin:${process.env.PATH}`, SOLVANE_BROWSER: 'here' },
      encoding: 'utf8',
      stdio: 'pipe',
    });
  for (const program of ['dpkg-query', 'apt-cache', 'sleep']) fake(program, '');
  fake('sudo', 'exec "$@"');
  fake(
    'apt-get',
    `case "$*" in *update*) echo "E: The repository does not have a Release file." >&2; exit 100 ;; esac
     [ ! -e asked ] || exec touch installed
     touch asked
     echo "E: Could not get lock /var/lib/dpkg/lock-frontend. It is held by process 7 (other)" >&2
     exit 100`,
  );

  assert.match(install(), /Waiting for .*lock-frontend. It is held by process 7 \(other\)/);
  assert.ok(fs.existsSync(path.join(home, 'installed')));

  fs.rmSync(path.join(home, 'installed'));
  fake('cmake', 'echo cmake version 3.18.4');
  assert.throws(install, /cmake 3.25 or later is needed/);
  assert.ok(!fs.existsSync(path.join(home, 'installed')), 'before a gigabyte is installed');
});

test('who stops a command half-way and takes the change back has it done again', t => {
  const { home, write } = makeHome(t);
  const env = { ...process.env, PATH: `${home}/bin:${process.env.PATH}` };
  for (const file of code) write(file);
  write('bin/ninja', '#!/bin/sh');
  for (const [command, program, source] of [
    ['build play', 'bin/cmake', 'CMakePresets.json'],
    ['make_package', 'tools/pack', 'res/hats.tsv'],
  ]) {
    const made = 'mkdir -p build/play build/package\ntouch build/play/build.ninja\necho >>ran';
    write(program, `#!/bin/sh\n${made}\n[ ! -e stop ] || kill -KILL $PPID`);
    const runs = text => {
      write('ran');
      write(source, text);
      spawnSync('bash', ['-c', `. tools/commands.sh; ${command}`], { cwd: home, env });
      return fs.readFileSync(path.join(home, 'ran')).length;
    };
    assert.deepEqual(['old', 'old'].map(runs), [1, 0], command);
    write('stop');
    assert.equal(runs('new'), 1, command);
    fs.rmSync(path.join(home, 'stop'));
    assert.deepEqual(['old', 'old'].map(runs), [1, 0], command);
  }
});

test('who stops ninja while cmake runs again, and so loses build.ninja, can build again', t => {
  const { home, write } = makeHome(t);
  write('CMakePresets.json');
  write('bin/cmake', '#!/bin/sh\nmkdir -p build/play\ntouch build/play/build.ninja');
  write('bin/ninja', '#!/bin/sh\nrm build/play/build.ninja');
  const env = { ...process.env, PATH: `${home}/bin:${process.env.PATH}` };
  const build = () => spawnSync('bash', ['-c', '. tools/commands.sh; build play'], { cwd: home, env }).status;
  assert.deepEqual([build(), build()], [0, 0]);
});

test("who stops the browser's installation is asked once more, and then no longer", t => {
  for (const [end, asked] of [
    ['kill -KILL $$', [1, 1, 0]],
    ['true', [1, 0, 0]],
  ]) {
    const { home, write } = makeHome(t);
    for (const program of ['dpkg-query', 'apt-cache', 'apt-get', 'sudo']) write(`bin/${program}`, '#!/bin/sh');
    const install = `. tools/commands.sh; install_browser() { echo >>asked; ${end}; }; install_missing`;
    const env = { ...process.env, PATH: `${home}/bin:${process.env.PATH}`, SOLVANE_BROWSER: '' };
    const runs = asked.map(() => {
      write('asked');
      spawnSync('bash', ['-c', install], { cwd: home, env });
      return fs.readFileSync(path.join(home, 'asked')).length;
    });
    assert.deepEqual(runs, asked, end);
  }
});

test('what npm has left half-way is installed again', t => {
  const { home, write } = makeHome(t);
  write('tools/lib/draw.js', fs.readFileSync(path.join(__dirname, '..', '..', 'tools', 'lib', 'draw.js')));
  write('package.json', '{ "dependencies": { "pictures": "1" } }');
  write('node_modules/pictures/half');
  write('bin/npm', '#!/bin/sh\ntouch asked');
  spawnSync('node', ['tools/lib/draw.js'], {
    cwd: home,
    env: { ...process.env, PATH: `${home}/bin:${process.env.PATH}` },
  });
  assert.ok(fs.existsSync(path.join(home, 'asked')));
});

test('a player sees the texts of the server that he plays on', t => {
  const { home, write } = makeHome(t);
  const fake = (file, script) => write(file, `#!/bin/sh\n${script}`);
  write('play', fs.readFileSync(path.join(__dirname, '..', '..', 'play')));
  for (const file of [...code, 'CMakePresets.json', 'res/tables/levels.tsv']) write(file);
  fake('tools/pack', 'mkdir -p build/package');
  for (const program of ['dpkg-query', 'apt-cache', 'apt-get', 'sudo', 'ninja']) fake(`bin/${program}`, '');
  fake('bin/cmake', 'mkdir -p build/play; echo cmake version 3.25.1');
  fake('build/play/standins', 'echo here; cat');
  // The game keeps what it has once downloaded.
  fake(
    'build/play/solvane',
    'cd "$4"; [ -e res ] || { mkdir res; echo "$SOLVANE_WEB" >res/lan.xml; }; cat res/lan.xml',
  );
  const env = { ...process.env, PATH: `${home}/bin:${process.env.PATH}`, XDG_DATA_HOME: home, DISPLAY: ':0' };
  const seen = web => {
    const said = execFileSync('./play', { cwd: home, env: { ...env, SOLVANE_WEB: web }, encoding: 'utf8' });
    return said.trimEnd().split('\n').pop();
  };
  const servers = ['', 'http://a.test', 'http://b.test', ''];
  assert.deepEqual(servers.map(seen), ['here', 'http://a.test', 'http://b.test', 'here']);
});

test('each command says how it is used, also through a link, and refuses what it does not know', t => {
  const { home } = makeHome(t);
  for (const command of ['play', 'test', 'bench']) {
    const link = path.join(home, command);
    fs.symlinkSync(path.join(__dirname, '..', '..', command), link);
    const run = word => spawnSync(link, [word], { encoding: 'utf8', timeout: 60000 });
    for (const word of ['--help', '-h']) assert.match(run(word).stdout, new RegExp(`^.*\\./${command} `, 'm'), word);
    assert.equal(run('--no-such-option').status, 2, command);
  }
});

test('./test runs what any of its words names', t => {
  const { home, write } = makeHome(t);
  write('test', fs.readFileSync(path.join(__dirname, '..', '..', 'test')));
  write('tests/unit/kit/list_test.cpp', 'TEST(ListTest, Scrolls) {\nTEST(ListTest, Ends) {');
  write('tests/unit/net/wire_test.cpp', 'TEST(WireTest, Ends) {');
  write('tests/scenarios/shop_test.cpp', 'TEST_P(Books, OfTheShop) {');
  for (const file of [...code, 'res/hats.tsv', 'CMakePresets.json']) write(file);
  const fakes = {
    'tools/pack': 'mkdir -p build/package',
    'bin/cmake': 'mkdir -p build/test/Testing/Temporary; echo cmake version 3.25.1',
    'bin/ninja': 'echo $* >built',
    'bin/ctest': 'echo $SOLVANE_CASES $* >ran; touch build/test/Testing/Temporary/LastTest.log',
  };
  for (const program of ['dpkg-query', 'apt-cache', 'apt-get', 'sudo']) fakes[`bin/${program}`] = '';
  for (const [file, script] of Object.entries(fakes)) write(file, `#!/bin/sh\n${script}`);
  const env = { ...process.env, PATH: `${home}/bin:${process.env.PATH}`, SOLVANE_BROWSER: 'here' };
  const run = (...words) => spawnSync('./test', words, { cwd: home, env }).status;
  const read = file => fs.readFileSync(path.join(home, file), 'utf8');

  assert.equal(run('Mishaps/Books.OfTheShop/late', 'list'), 0);
  assert.match(read('built'), / scenarios test_kit build.ninja$/m);
  assert.match(read('ran'), /^Books.OfTheShop:ListTest.Scrolls:ListTest.Ends /);
  const chosen = new RegExp(read('ran').split(' -R ')[1].trim());
  const named = run => `Mishaps/Books.OfTheShop/${run}  # GetParam() = ${run}`;
  const names = ['test_kit', 'test_net', named('late'), named('lost')];
  assert.deepEqual(
    names.filter(name => chosen.test(name)),
    [names[0], names[2]],
  );
  assert.equal(run('list', 'nothing'), 1);
});
