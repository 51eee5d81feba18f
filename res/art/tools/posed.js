// Ants in a pose, for title, forms and loading screens.
const { f, put, box } = require('./kit');

const turn = (part, degrees, joint) => (degrees ? `<g transform="rotate(${degrees} ${joint})">${part}</g>` : part);
// an ant in a pose: degrees for head, near and far arm (with the weapon), both legs and the whole body
function posed(
  sex,
  worn,
  x,
  y,
  scale,
  { flip = false, id = '', shadow = true, head = 0, near = 0, far = 0, legNear = 0, legFar = 0, lean = 0 } = {},
) {
  const rig = (part, more = '') => (part ? put(part, ...box(part), more) : ''),
    p = n => rig(`ant-${sex}-${n}`),
    w = (k, end = '', more = '') => (worn[k] ? rig(worn[k] + end, more) : '');
  return (
    `<g${id ? ` id="${id}"` : ''} transform="translate(${f(x)} ${f(y)}) scale(${flip ? -scale : scale} ${scale})">` +
    `${shadow ? rig('ant-shadow') : ''}` +
    turn(
      (worn.wing ? `<g transform="translate(26 -6)">${w('wing')}</g>` : '') +
        turn(p('leg-far') + w('shoe', '', ' transform="translate(40 0)"'), legFar, '24 -68') +
        turn(p('antenna-far') + p('antenna-near'), head, '4 -146') +
        p('body') +
        turn(p('leg-near') + w('shoe'), legNear, '-16 -68') +
        w('cape') +
        w('wing') +
        w('clothes') +
        turn(p('arm-far') + w('weapon') + w('glove', '-far'), far, '32 -126') +
        turn(p('arm-near') + w('glove', '-near'), near, '-26 -126') +
        turn(p('head') + w('hat'), head, '4 -146'),
      lean,
      '0 -60',
    ) +
    '</g>'
  );
}
module.exports = { posed };
