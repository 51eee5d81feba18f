"""What the tables say: their rows, and what stands in a cell. README.md tells what the columns mean."""
import csv, re
from pathlib import Path

HERE = Path(__file__).parent
LANGUAGES = 'id', 'vi', 'zh'  # the first in the columns name, text …, the others beside them: vi, text_vi
ATTRIBUTES = {'defence': 101, 'attack': 102, 'agility': 103, 'luck': 104, 'armour': 105, 'damage': 106, 'health': 107}


def table(name):
    """Rows of a table; whole numbers as int, an empty cell as 0 in a column of numbers and '' elsewhere."""
    with open(HERE / f'{name}.tsv', encoding='utf-8', newline='') as file:
        rows = list(csv.DictReader(file, delimiter='\t', quoting=csv.QUOTE_NONE))
    for column in rows[0]:
        filled = [row[column] for row in rows if row[column]]
        if filled and all(re.fullmatch(r'-?\d+', cell) for cell in filled):
            for row in rows:
                row[column] = int(row[column] or 0)
    return rows


def goods_list(cell):
    """'15/1013*5 26/3' -> [((15, 1013), 5), ((26, 3), 1)]"""
    return [((int(c), int(f)), int(n or 1)) for c, f, n in re.findall(r'(\d+)/(\d+)(?:\*(\d+))?', str(cell))]


def number_of(row):
    """Category and frame, by which goods are known everywhere."""
    return row['category'], row['frame']


def span(cell):
    """'14-22' -> (14, 22)"""
    low, _, high = str(cell or 0).partition('-')
    return int(low), int(high or low)


def bonuses(suit):
    """'2 attack 20, 4 armour 30' -> [(2, 'attack', 20), (4, 'armour', 30)]"""
    return [(int(n), name, int(value)) for n, name, value in re.findall(r'(\d) (\w+) (\d+)', suit['bonus'])]


def attributes(level):
    """Of a monster that is made for ants of this level."""
    return dict(defence=10 + 6 * level, attack=10 + 6 * level, agility=10, luck=3 * level, armour=50 + 9 * level)


def roles():
    """Monster roles: the table's own, then one for each wave of a stage, with that wave's blood and damage."""
    kinds = table('monsters')
    levels = {row['stage']: row['level'] for row in table('stages')}
    first = {}
    for row in kinds:
        first.setdefault(row['species'], row)
        row['level'] = 20
    seen = {}
    for line, wave in enumerate(table('waves')):
        stage = wave['stage']
        seen[stage] = seen.get(stage, 0) + 1
        wave['role'] = 1000 + stage * 10 + seen[stage]
        own = {column: wave[column] for column in ('role', 'blood', 'damage', 'stage')}
        kinds.append({**first[wave['species']], **own, 'level': levels[stage], 'wave': wave, 'place': line})
    for row in kinds:
        row.update(attributes(row['level']))
    return kinds
