// tools/format and tools/tidy look at the sources wherever they lie, or say that they don't.
const test = require('node:test');
const assert = require('node:assert');
const { execFileSync, spawnSync } = require('child_process');
const fs = require('fs');
const os = require('os');
const path = require('path');

const tools = path.join(__dirname, '..', '..', 'tools');
process.env.GIT_CONFIG_GLOBAL = os.devNull; // whose owners are trusted, how commits are signed

for (const place of ['a repository', 'a repository of another owner', 'an export'])
  test(`the sources of ${place} are looked at`, t => {
    const home = fs.mkdtempSync(path.join(os.tmpdir(), 'checks-'));
    t.after(() => fs.rmSync(home, { recursive: true }));
    const write = (file, text) => {
      fs.mkdirSync(path.dirname(path.join(home, file)), { recursive: true });
      fs.writeFileSync(path.join(home, file), text, { mode: 0o755 });
    };
    const git = (...args) => execFileSync('git', ['-c', 'user.name=a', '-c', 'user.email=a', ...args], { cwd: home });
    for (const tool of ['format', 'tidy']) write(`tools/${tool}`, fs.readFileSync(path.join(tools, tool)));
    if (place !== 'an export') {
      git('init', '-q');
      git('commit', '-q', '--allow-empty', '-m', 'empty');
    }
    write('src/main.cpp', 'int  main() {}');
    // Whoever is asked finds a fault.
    for (const program of ['bin/clang-format-14', 'bin/ccache', 'node_modules/.bin/prettier'])
      write(program, '#!/bin/sh\nexit 1');
    const env = { ...process.env, PATH: `${home}/bin:${process.env.PATH}` };
    if (place.endsWith('owner')) env.GIT_TEST_ASSUME_DIFFERENT_OWNER = '1';
    const run = (tool, option) => spawnSync(path.join(home, 'tools', tool), [option], { env, encoding: 'utf8' });

    assert.equal(run('format', '--check').status, 1);
    const tidy = run('tidy', '--changed');
    assert.equal(tidy.status, place === 'an export' ? 77 : 123); // nothing to compare with; a fault
    assert.doesNotMatch(tidy.stderr, /fatal/);
  });
