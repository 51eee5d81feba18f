#!/usr/bin/env python3
"""Sets the numbers of the monsters in tower.tsv for the ant of each floor's level, and shows how often that ant wins.

Who stands on a floor, its level and its gift are the table's own. Run it after a change of those, of gear or of
levels."""
import random
from statistics import mean

from career import Career
from fights import stage
from rows import attributes, table
from rules import WEAPONS
from shots import SHOTS, Ant, best_shots, mean_loss
from tuning import damage_that_takes, nice, store

HITS = 5, 11  # plain ones that fell a whole floor: the first, the last
HURT = 0.3, 0.42  # share of the ant's life that all monsters of a floor take when each strikes once
ALONE = 0.6  # of that, for a boss: it strikes every turn until the end
PLACES = '400,400|550,300|600,450|650,200|700,400|900,600|1100,500|1150,200'
COLUMNS = 'blood', 'damage', 'attack', 'defence', 'agility', 'luck', 'armour'


def tune(rows, ant, height):
    """height: 0 on the first floor, 1 on the last. -> the rows' monsters as a stage plays them"""
    first = {m['species']: m for m in reversed(table('monsters'))}
    cast = [{**first[row['species']], **attributes(row['level'])} for row in rows]
    body = Ant(defence=cast[0]['defence'], armour=cast[0]['armour'])
    blood = (HITS[0] + (HITS[1] - HITS[0]) * height) * mean_loss(ant, body)
    hurt = (HURT[0] + (HURT[1] - HURT[0]) * height) * ant.blood * (ALONE if cast[0]['boss'] else 1)
    all_blood, all_damage = (sum(m[c] * row['count'] for m, row in zip(cast, rows)) for c in ('blood', 'damage'))
    for m, row in zip(cast, rows):
        m['blood'] = nice(blood * m['blood'] / all_blood)
        m['damage'] = damage_that_takes(hurt * m['damage'] / all_damage, m, ant, 5)
        m['wave'] = {'count': row['count'], 'at_once': row['count'], 'rest': 99, 'points': PLACES}
    return cast


def main():
    SHOTS.update({group: best_shots(group) for group in WEAPONS})
    ants = Career().play().ants()
    rows, changed = table('tower'), {}
    top = rows[-1]['floor']
    print('floor  level   won  turns')
    for floor in range(1, top + 1):
        lines = [n for n, row in enumerate(rows) if row['floor'] == floor]
        level = rows[lines[0]]['level']
        ant, r = ants[level], random.Random(floor)
        cast = tune([rows[n] for n in lines], ant, (floor - 1) / (top - 1))
        changed.update({n: {c: m[c] for c in COLUMNS} for n, m in zip(lines, cast)})
        runs = [stage(cast, ant, r, minutes=99, start=200) for _ in range(200)]
        print(f'{floor:5}  {level:5}  {mean(run[0] for run in runs):4.0%}  {mean(run[2] for run in runs):5.1f}')
    store('tower', changed)


if __name__ == '__main__':
    main()
