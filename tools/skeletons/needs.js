// What code asks of the skeletons: a figure, the bones it looks up, the animations it plays. "wing > leftwing" is a
// bone of the figure that wing carries.
const ANT = [
  'body',
  'shadow',
  'stone',
  'pfeng',
  'hat',
  'clothes',
  'leftshoe',
  'rightshoe',
  'leftglove',
  'rightglove',
  'wing > leftwing',
  'wing > rightwing',
];
const MONSTER = ['stand', 'move', 'attack', 'dizzy', 'angel'];
const NEEDS = {
  ant_boy: { bones: ANT, animations: ['stand', 'run', 'shot', 'shot2', 'cry', 'stop'] },
  ant_girl: { bones: ANT, animations: ['stand', 'run', 'shot', 'shot2', 'cry', 'stop'] },
  // the models of the monster table
  ...Object.fromEntries(
    [
      'Caterpillar',
      'Snail',
      'Worm',
      'Ladybug',
      'Beetle',
      'SpiderArcher',
      'SpiderGuard',
      'SpiderSpy',
      'SpiderWeaver',
      'SpriteWizard',
      'SpriteGuard',
      'SpriteBlood',
      'SpriteGiant',
      'SpriteCatapult',
    ].map(name => [name, { animations: MONSTER }]),
  ),
  Dragon: { animations: MONSTER },
  zhunhuang: {
    // the bones that turn red
    bones: [
      'head',
      'headTop',
      'body',
      'leftProtect',
      'rightProtect',
      'leftLeg1',
      'leftSmallLeg1',
      'leftLeg2',
      'leftSmallLeg2',
      'leftLeg3',
      'leftSmallLeg3',
      'rightLeg1',
      'rightLeg2',
      'rightLeg3',
      'breath',
    ],
    animations: [
      'hangstand',
      'landstand',
      'wildstand',
      'hangdizzy',
      'landdizzy',
      'wilddizzy',
      'hangcall',
      'hangfire',
      'hangbuff',
      'hangflash',
      'landflash',
      'wildflash',
      'hangbite',
      'landbite',
      'wildbite',
      'landimpale',
      'wildimpale',
      'hangdrop',
      'hangdropAndSike',
      'angel',
    ],
  },
  Leien: { animations: ['stand', 'attack', 'skill0', 'dizzy', 'angel'] },
  scorpionKind: { animations: ['stand', 'attack0', 'attack1', 'attack2', 'dizzy', 'angel'] },
  ...Object.fromEntries(
    ['LeienBullet', 'starRain', 'tornado', 'scropionBullet'].map(name => [name, { animations: ['attack'] }]),
  ),
  ...Object.fromEntries(
    ['shopLight', 'copySmoke', 'copyEye', 'forgeSmoke', 'haiou', 'firework', 'colorpapers', 'weddingBeginAni'].map(
      name => [name, { animations: ['tmp'] }],
    ),
  ),
};

function check(lib, fault) {
  for (const [name, { bones = [], animations }] of Object.entries(NEEDS)) {
    const figure = lib.figures.get(name);
    if (!figure) {
      fault('res/skeletons', `code asks for the figure ${name}`);
      continue;
    }
    for (const wanted of bones) {
      const [outer, inner] = wanted.split(' > '),
        bone = figure.children.find(c => c.tag === 'bone' && c.name === outer),
        child = inner && lib.figures.get(bone?.figure);
      if (!bone || (inner && !child?.children.some(c => c.tag === 'bone' && c.name === inner)))
        fault('res/skeletons', `code asks for the bone ${wanted} of ${name}`);
    }
    for (const wanted of animations)
      if (!figure.children.some(c => c.tag === 'animation' && c.name === wanted))
        fault('res/skeletons', `code asks for the animation ${wanted} of ${name}`);
  }
}
module.exports = { check };
