"""What must hold for the tables. Every fault names the row that is to be mended."""
import csv, re

from rows import HERE, LANGUAGES, bonuses, goods_list, number_of, roles, table
from rules import WEAPONS, drops

# the game asks for these by number
NAMED = """15/1013 40/1013 16/1011 16/1021 16/1031 16/1041 16/1051 17/1011 17/1021 17/1031 17/1041 17/1051 18/1011
    18/1021 18/1031 18/1041 18/1051 19/1011 19/1021 19/1031 19/1041 19/1051 20/1011 20/1021 20/1031 20/1041 25/1011
    25/1012 25/1013 25/1014 25/1015 26/3 34/1081 34/1091 36/1071 36/1081 42/1011 42/1021 42/1031 4/1012 4/1022 4/1032
    4/1042 11/1091 11/1082 1/1031 2/1031 6/1031 7/1031 1/1201 2/1201 6/1201 7/1201 8/1201 1/1202 2/1202 6/1202 7/1202
    8/1202 1/1211 2/1211 6/1211 7/1211 8/1211 1/1212 2/1212 6/1212 7/1212 8/1212 1/1221 2/1221 6/1221 7/1221 1/1222
    2/1222 6/1222 7/1222"""
MISSIONS = '1011 1012 1013 1014 1015 1023 1024 1034 1041 1044 1045 1054 1055 1056 2070 2071'

LONGEST = {
    'goods': (19, 80),
    'missions': (24, 90),
    'goals': (36, 0),
    'suits': (19, 60),
    'skills': (19, 80),
    'monsters': (22, 80),
    'maps': (22, 0),
    'guide': (60, 0),
}  # letters of a name, of a text
SELLS_FOR = 50, 100, 200, 500, 1000  # by quality
LISTS = {
    'suits': ['parts'],
    'exchange': ['gives', 'needs'],
    'missions': ['prizes', 'boys', 'girls'],
    'rewards': ['goods'],
    'smelts': ['source', 'product'],
}  # columns that name goods


class Faults(list):
    def claim(self, fine, *what):
        if not fine:
            self.append(' '.join(map(str, what)))

    def once(self, name, values):
        values = list(values)
        for value in {v for v in values if values.count(v) > 1}:
            self.append(f'{name} {value} stands there more than once')


def cells(faults, path):
    claim = faults.claim
    head, *lines = path.read_text(encoding='utf-8').split('\n')
    columns = head.split('\t')
    others = '|'.join(LANGUAGES[1:])
    words = [n for n, c in enumerate(columns) if re.fullmatch(rf'(name|text|{others}|win|lose|tip)(_({others}))?', c)]
    translated = {c[:-2] + other for c in columns if re.fullmatch('(.+_)?vi', c) for other in LANGUAGES[1:]}
    claim(translated <= set(columns), path.name, 'has no column', *sorted(translated - set(columns)))
    limits = LONGEST.get(path.stem, (0, 0))
    for number, line in enumerate(lines, 2):
        at = path.name, number
        if not line:
            claim(number == len(lines) + 1, *at, 'is empty')
            continue
        row = line.split('\t')
        claim(len(row) == len(columns), *at, 'has', len(row), 'cells')
        claim(all(cell == cell.strip() and '  ' not in cell for cell in row), *at, 'has stray blanks')
        for n in words:
            limit = limits[columns[n].startswith('text')] or len(row[n])
            claim(0 < len(row[n]) <= limit, *at, columns[n], 'is empty or too long:', row[n])


def levels(faults):
    steps = [row['experience'] for row in table('levels')]
    rising = all(a < b for a, b in zip(steps, steps[1:]))
    faults.claim(len(steps) == 45 and steps[0] == 0 and rising, 'levels: 45 of them, from 0 upwards')


def one_of_goods(claim, row):
    category, frame = number_of(row)
    name, price = row['name'], row['gold'] or row['dew'] or row['union']
    claim(category != 11 or frame // 10 in WEAPONS, name, 'is no known kind of weapon')
    claim(category != 8 or not 1010 <= frame < 1030 or frame in (1011, 1021), name, 'would fly as another cape')
    claim(not row['gold'] or row['gold'] > SELLS_FOR[row['quality'] - 1], name, 'sells for more than it costs')
    claim(category > 14 or row['days'] or not price, name, 'is sold for no time')
    claim(not row['union'] or not row['gold'] and row['place'] == 'union', name, 'belongs to the union alone')
    claim(row['place'] == '' or price, name, 'has a place but no price')


def goods(faults):
    claim = faults.claim
    items = {number_of(row): row for row in table('goods')}
    faults.once('goods', map(number_of, table('goods')))
    claim(120 <= len(items) <= 180, len(items), 'goods')
    for pair, _ in goods_list(NAMED):
        claim(pair in items, 'missing goods', pair)
    claim(items[15, 1013]['dew'], 'the strengthening stone needs a price in dew')
    for row in items.values():
        one_of_goods(claim, row)
    for name, columns in LISTS.items():
        for pair, _ in goods_list([row[column] for row in table(name) for column in columns]):
            claim(pair in items, name, 'gives or asks for unknown goods', pair)
    priced = {pair for pair, row in items.items() if row['union']}
    claim({number_of(row) for row in table('union')} == priced, 'union store and union prices differ')
    made = {row['source']: row['product'] for row in table('smelts')}
    claim(not set(made) & set(made.values()), 'a smelted piece is smelted again')
    few = all(len(goods_list(row['needs'])) <= 5 for row in table('exchange'))
    claim(few, 'an offer asks for more than five things')


def suits(faults):
    claim = faults.claim
    rows, skills = table('suits'), table('skills')
    faults.once('suit parts', (pair for suit in rows for pair, _ in goods_list(suit['parts'])))
    effects = {row['effect'] for row in table('effects')}
    claim(all(row['effect'] in effects for row in skills), 'a skill without effect')
    known = {0, *(row['skill'] for row in skills)}
    for suit in rows:
        counts = [worn for worn, *_ in bonuses(suit)]
        in_order = counts and counts == sorted(counts) and counts[-1] <= len(goods_list(suit['parts']))
        claim(in_order, suit['name'], 'has its bonuses out of order')
        claim(suit['skill'] in known, suit['name'], 'has an unknown skill')


def missions(faults):
    claim = faults.claim
    rows, goals = table('missions'), table('goals')
    numbers = {row['mission'] for row in rows}
    faults.once('missions', (row['mission'] for row in rows))
    missing = {int(number) for number in MISSIONS.split()} - numbers
    claim(not missing, 'missing missions', missing)
    claim(numbers == {row['mission'] for row in goals}, 'missions and goals differ')
    for row in rows:
        most = max(len(goods_list([row['prizes'], row[sex]])) for sex in ('boys', 'girls'))
        claim(most <= 2, row['name'], 'has more than two prizes')
    opens = {row['mission']: row['level'] for row in rows if row['type'] == 1}
    climbs = [(opens[goal['mission']], goal['times']) for goal in goals if goal['action'] == 117]
    for level in range(1, len(table('levels'))):
        open_to_all = any(first <= level < last for first, last in climbs)
        claim(open_to_all, 'at level', level, 'no mission asks for a higher one, which takes neither money nor company')
    codes = {row['code'] for row in table('actions')}
    places = {0, *(row['stage'] for row in table('stages'))}
    for goal in goals:
        claim(goal['action'] in codes and goal['times'] > 0, 'goal', goal['name'], 'counts nothing')
        claim(goal['action'] not in (172, 174) or goal['frame'] in places, 'goal', goal['name'], 'names no stage')


def stage(claim, place, row, waves, species, maps):
    """place: city, difficulty, number"""
    city, difficulty, number = place
    kind, where = row['kind'], row['map']
    right = ((city - 1) * 2 + difficulty - 1) * 10 + number % 10
    claim(row['stage'] == right and where in maps, place, 'has a wrong number or map')
    claim((kind == 'mirror') == (place == (2, 2, 5)), place, 'is or is not the duel with a mirror')
    claim(bool(waves) != (kind == 'mirror'), place, 'has wrong waves')
    claim((kind == 'boss') == (number == 10), place, 'is or is not the fight with a boss')
    claim(kind != 'boss' or [w['species'] for w in waves] == [{2: 13, 3: 22}.get(city)], place, 'needs its one boss')
    claim((where == 202) == (kind == 'eggs') and (where == 204) == (kind == 'gate'), place, 'is on the wrong map')
    for wave in waves:
        claim(wave['species'] in species and wave['blood'] > 0, place, 'has a wave without monsters')
        inside = where != 203 or all(int(point.split(',')[0]) < 1216 for point in wave['points'].split('|'))
        claim(inside, place, 'has monsters beyond the edge')


def stages(faults):
    claim = faults.claim
    rows, waves, monsters = table('stages'), table('waves'), table('monsters')
    species, maps = {row['species'] for row in monsters}, {row['mapid'] for row in table('maps')}
    faults.once('stages', (row['stage'] for row in rows))
    found = {(row['city'], row['difficulty'], row['number']): row for row in rows}
    wanted = {(c, d, n) for c in (1, 2, 3) for d in (1, 2) for n in range(1, 10 if c == 1 else 11)}
    claim(set(found) == wanted, 'stages are missing or too many')
    for place, row in found.items():
        stage(claim, place, row, [wave for wave in waves if wave['stage'] == row['stage']], species, maps)
    claim([w['count'] for w in waves if w['species'] == 8] == [11], 'there are eleven eggs')
    if all(wave['species'] in species for wave in waves):
        faults.once('roles', (row['role'] for row in roles()))
    claim({17, 19, 23, 25} <= {row['role'] for row in monsters}, 'the spider emperor calls in vain')
    claim(all(re.fullmatch('[A-Za-z]+', row['model']) for row in monsters), 'a model name has more than letters')


def pieces(faults):
    """A stage brings what the dialog of its city shows."""
    pay = {row['what']: row['goods'] for row in table('rewards')}
    for city in (1, 2, 3):
        for hero, what in enumerate((f'city {city} piece', f'city {city} hero piece')):
            brought = {pair for pair, _ in goods_list(pay.get(what, ''))}
            faults.claim(brought == drops(city, hero), what, 'is not what the city shows:', drops(city, hero))


def maps(faults):
    """The maps are those that ../maps draws, and monsters come where those have places for them."""
    claim = faults.claim
    with open(HERE / '../maps/maps.tsv', encoding='utf-8', newline='') as file:
        drawn = {int(row['id']): row for row in csv.DictReader(file, delimiter='\t')}
    names = {row['mapid']: row['name'] for row in table('maps')}
    claim(names == {number: row['name'] for number, row in drawn.items()}, 'the drawn maps are others')
    places = {row['stage']: drawn[row['map']]['places'] for row in table('stages') if row['map'] in drawn}
    for wave in table('waves'):
        fine = set(wave['points'].split('|')) <= set(re.findall(r'\d+,\d+', places.get(wave['stage'], '')))
        claim(fine, 'stage', wave['stage'], 'has monsters where its map has no place for them')


def check():
    """-> everything that is wrong with the tables"""
    faults = Faults()
    for path in HERE.glob('*.tsv'):
        cells(faults, path)
    for part in levels, goods, suits, missions, stages, pieces, maps:
        part(faults)
    return faults
