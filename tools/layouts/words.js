// The words that stand in the mock-ups, in the language of the edition, and how wide they get.
// The mock-ups are written in Indonesian. A word of the text table is found there; all others stand in
// res/layouts/words.tsv.
const { width } = require('../../res/art/tools/letters');

function words(pack) {
  const known = new Map();
  for (const row of [...pack.table('text/features'), ...pack.table('text/core'), ...pack.table('layouts/words')])
    known.set(row.id, row);
  const isWord = s => /\p{L}{2}/u.test(s);
  // in all languages
  const everywhere = s => {
    const row = known.get(s);
    return row ? pack.languages.map(language => row[language]) : [s];
  };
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
    everywhere,
    // the widest of all languages, so that every edition has the same boxes
    widest: (s, size, bold) => Math.max(...everywhere(s).map(t => width(t, size, bold))),
  };
}
module.exports = { words };
