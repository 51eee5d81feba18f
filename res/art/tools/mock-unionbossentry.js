// The way to the union's boss, and the ranking of the unions that have beaten it.
const { put, nine, text, dark, button, save } = require('./kit'),
  { group, later, first, dim, help } = require('./kit-social'),
  { label, heads, nothing, dialog, tab, sign } = require('./kit-union');

const behind = `<rect width="1365" height="768" fill="#B06A3C"/>${dim()}`;

// a window on the crater in which it lives
const lair = (x, y, w, h) =>
  nine('slot', x, y, w, h) +
  `<clipPath id="lair"><rect x="${x + 8}" y="${y + 10}" width="${w - 16}" height="${h - 18}" rx="11"/></clipPath>` +
  `<g clip-path="url(#lair)"><rect x="${x}" y="${y}" width="${w}" height="${h}" fill="url(#sky-crater)"/>` +
  `<circle cx="${x + 130}" cy="${y + 110}" r="62" fill="#FFE9B8" opacity=".25"/>` +
  `<circle cx="${x + 130}" cy="${y + 110}" r="40" fill="#FFE0A0"/>${put('volcano-red', x + 380, y + 176, 520)}` +
  `${put('spire', x + 30, y + 244, 70)}${put('spire', x + 96, y + 294, 50)}` +
  `<path d="M${x} ${y + h - 110}q190 -34 380 -6t400 -12V${y + h}H${x}Z" fill="#96463E"/>` +
  `<path d="M${x} ${y + h - 76}q${w / 2} -36 ${w} 0V${y + h}H${x}Z" fill="#D9822F"/>` +
  `<path d="M${x} ${y + h - 46}q${w / 2} -30 ${w} 0V${y + h}H${x}Z" fill="#5E3B40"/>` +
  `${put('bone', x + 70, y + h - 92, 70)}${put('pebble-a', x + w - 120, y + h - 96, 50)}</g>`;

save(
  'mock-unionbossentry',
  behind +
    dialog(
      'unionBossLayout',
      'Sarang Bos',
      [282, 66, 800, 684],
      lair(318, 114, 728, 502) +
        group(
          'boss0',
          `<rect x="500" y="192" width="384" height="350" fill="none"/>` +
            `<ellipse cx="686" cy="533" rx="140" ry="9" fill="#3A1828" opacity=".28"/>` +
            `<g transform="translate(730 542) scale(-.84 .84)">${put('boss-scorpion', -150, -414)}</g>`,
        ) +
        text('Ketuk bos untuk menantangnya!', 682, 592, 24) +
        nine('panel', 318, 628, 496, 84) +
        sign('alarm-clock', 338, 644, 50) +
        label('Jadwal', 406, 661) +
        group('time1', dark('2014-03-05 20:00-21:30', 406, 692, 24, { at: 'start' })) +
        later(group('time2', label('20:00', 794, 661, 19, 'end'))) +
        group('rankBtn', button('yellow', 826, 634, 220, 72, 'Peringkat', 26)),
    ),
  'Union boss, entry',
);

const medals = [
  ['#FFB72E', '#D9791C'],
  ['#DDD5CC', '#8D8178'],
  ['#F2B184', '#B0642F'],
];
const medal = (n, x, y) =>
  `<circle cx="${x}" cy="${y}" r="23" fill="${medals[n][0]}" stroke="${medals[n][1]}" stroke-width="4"/>`;
const row = ([name, time], i) => {
  const y = 212 + i * 75,
    part = first(i),
    cell = (id, words, x, at) => part(id, dark(words, x, y + 43, 22, { at, ...(i === 2 && { fill: '#0000D0' }) }));
  return (
    nine('row', 262, y, 840, 70) +
    part(
      'unionRankItemLayout',
      (i ? '' : later([1, 2].map(n => group('medal' + (n + 1), medal(n, 342, y + 35))).join(''))) +
        (i < 3 ? part('medal1', medal(i, 342, y + 35)) : '') +
        cell('rankTF', i + 1, 342, 'middle') +
        cell('nameTF', name, 450, 'start') +
        cell('timeTF', time, 982, 'middle'),
    )
  );
};
const unions = [
  ['RangrangSakti', '06:41'],
  ['KoloniGulaJawa', '10:05'],
  ['Semut Merah', '12:30'],
  ['LaskarRemahRoti', '21:17'],
  ['AnakKebun', '01:00:05'],
];

save(
  'mock-unionbossrank',
  behind +
    dialog(
      'unionRankLayout',
      'Sarang Bos',
      [214, 66, 936, 684],
      nine('panel', 250, 168, 864, 456) +
        tab('rankBtn', 270, 104, 180, 'Peringkat', true) +
        heads(200, [
          ['Urutan', 342],
          ['Serikat', 450, 'start'],
          ['Waktu tempur', 982],
        ]) +
        group('listPos', unions.map(row).join('')) +
        nothing('Belum ada serikat yang menang.', 682, 410) +
        nine('panel', 250, 636, 592, 76) +
        sign('trophy', 268, 651, 46) +
        group('myUnionRankInfo', label('Peringkat serikatmu', 330, 682, 22)) +
        group('myUnionRank', dark('3', 818, 684, 28, { at: 'end' })) +
        group('btnS_reward', button('green', 854, 638, 260, 72, 'Ambil Hadiah', 26)),
    ).replace(/<\/g>$/, help(1007, 36) + '</g>'),
  'Union boss, ranking',
);
