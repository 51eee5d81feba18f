// The words that stand in the mock-ups, in the language of the edition, and how wide they get.
// The mock-ups are written in Indonesian. A word of the text table is found there; all others stand in
// res/layouts/words.tsv.

// advance widths of the bold face from the blank on, in hundredths of the size; the plain face is a tenth narrower
const WIDTHS = (
  '35 46 52 84 70 100 87 31 46 46 52 84 38 42 38 37 70 70 70 70 70 70 70 70 70 70 40 40 84 84 84 58 100 77 76 73 ' +
  '83 68 68 82 84 37 37 77 64 100 84 85 73 85 77 72 68 81 77 110 77 72 73 46 37 46 84 50 50 67 72 59 72 68 44 72 ' +
  '71 34 34 67 34 104 71 69 72 72 49 60 48 71 65 92 65 65 58 71 37 71 84'
)
  .split(' ')
  .map(Number);
const lineWidth = (s, size, bold) =>
  ([...s.normalize('NFD').replace(/[\u0300-\u036f]/g, '')].reduce(
    (n, c) => n + (WIDTHS[c.charCodeAt(0) - 32] ?? 100),
    0,
  ) /
    100) *
  size *
  (bold ? 1 : 0.9);
const width = (s, size, bold) => Math.max(...s.split('\n').map(line => lineWidth(line, size, bold)));

function words(pack) {
  const known = new Map();
  for (const row of [...pack.table('text/features'), ...pack.table('text/core'), ...pack.table('layouts/words')])
    known.set(row.id, row);
  const isWord = s => /\p{L}{2}/u.test(s);
  return {
    isWord,
    width,
    // the word in the edition's language; numbers and signs stay as they are
    say(s, source) {
      if (!isWord(s)) return s;
      const row = known.get(s);
      if (row) return row[pack.language];
      pack.fault(source, `"${s}" is neither in res/text nor in res/layouts/words.tsv`);
      return s;
    },
    // the widest of all languages, so that every edition has the same boxes
    widest(s, size, bold) {
      const row = known.get(s);
      return Math.max(...(row ? [row.id, row.vi, row.zh] : [s]).map(t => width(t, size, bold)));
    },
  };
}
module.exports = { words, width };
