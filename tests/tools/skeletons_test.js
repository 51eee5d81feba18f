// Skeletons: a source, written and read back, poses as it was meant; what is missing is named.
const test = require('node:test');
const assert = require('node:assert');
const { write } = require('../../tools/skeletons/document');
const { read } = require('../../tools/lib/written');
const { pose } = require('../../tools/skeletons/pose');
const { check } = require('../../tools/skeletons/needs');

const box = [0, 0, 20, 10];
const pictures = {
  arm: { svg: '', box: [40, -100, 20, 60] },
  hand: { svg: '', box: [-4, -4, 8, 8], local: true },
  fist: { svg: '', box },
};
const figure = {
  bones: [
    { name: 'arm', at: [50, -90], picture: 'arm' },
    { name: 'hand', on: 'arm', at: [50, -50], picture: 'hand' },
    { name: 'glove', on: 'hand', at: [50, -40] },
  ],
  animations: {
    wave: {
      frames: 20,
      loop: true,
      tracks: {
        arm: [
          [0, {}, 'linear'],
          [10, { r: 90, x: 8 }],
          [20, {}],
        ],
        hand: [
          [0, {}, 'hold'],
          [10, { p: 'fist', a: 0.5 }],
        ],
      },
    },
  },
};
const library = figures => ({
  figures: new Map(read(write('sample', { pictures, figures })).children.map(f => [f.name, f])),
  pictures: new Map([
    ['hat', { w: '12', h: '8', density: 2 }],
    ['cap', { w: '4', h: '4', density: 2 }],
    ['cap_worn', { w: '4', h: '4', density: 2, jointX: '10', jointY: '-6' }],
  ]),
});
// where the upper left corner of a picture comes to lie, in drawing units
const corner = ({ matrix: m, left, top }) =>
  [m[0] * left + m[2] * top + m[4], m[1] * left + m[3] * top + m[5]].map(n => Math.round(n * 20) / 10);

test('a written figure poses as its source says', () => {
  const lib = library({ man: figure });
  const shown = (frame, more) =>
    Object.fromEntries(pose(lib, 'man', 'wave', frame, more).map(p => [p.picture, corner(p)]));
  assert.deepEqual(shown(0), { arm: [40, -100], hand: [46, -54] }, 'at rest all is where it was drawn');
  assert.deepEqual(
    shown(10),
    { arm: [68, -100], fist: [22, -94] },
    'a quarter turn takes the hand along, which has another picture now',
  );
  assert.deepEqual(
    shown(10, { worn: { glove: 'cap' } }).cap_worn,
    [2, -100],
    'what is worn lies with its joint on the bone',
  );
  assert.deepEqual(shown(0, { worn: { glove: 'hat' } }).hat, [44, -44], 'or with its middle');
  assert.deepEqual(
    Object.keys(shown(0, { without: ['arm'] })),
    [],
    'a bone that is taken out takes along what hangs on it',
  );
});

test('faults of a skeleton are named', () => {
  const broken = change => () => {
    const f = structuredClone(figure);
    change(f);
    write('sample', { pictures, figures: { man: f } });
  };
  assert.throws(
    broken(f => {
      f.bones[0].on = 'hand';
    }),
    /man: bone arm stands before its parent hand/,
  );
  assert.throws(
    broken(f => {
      f.bones[1].picture = 'foot';
    }),
    /bone hand shows foot/,
  );
  assert.throws(
    broken(f => {
      f.animations.wave.tracks.leg = [];
    }),
    /wave moves leg/,
  );
  assert.throws(
    broken(f => {
      f.animations.wave.tracks.arm[1][0] = 30;
    }),
    /key 30 of arm/,
  );
  const faults = [];
  check(library({ ant_boy: figure }), (source, what) => faults.push(what));
  for (const wanted of ['the bone wing > leftwing of ant_boy', 'the animation run of ant_boy', 'the figure ant_girl'])
    assert.ok(faults.includes('code asks for ' + wanted), wanted);
});
