#!/usr/bin/env python3
"""Sets the numbers of the monsters in tower.tsv for the ant of each floor's level, and shows how often that ant wins.

Who stands on a floor, its level and its gift are the table's own. Run it after a change of those, of gear or of levels."""
import random
from statistics import mean

import balance
import make

SHOTS = 5, 11  # plain hits that fell a whole floor: the first, the last
HURT = 0.3, 0.42  # share of the ant's life that all monsters of a floor take when each strikes once
ALONE = 0.6  # of that, for a boss: it strikes every turn until the end
PLACES = '400,400|550,300|600,450|650,200|700,400|900,600|1100,500|1150,200'
COLUMNS = 'blood', 'damage', 'attack', 'defence', 'agility', 'luck', 'armour'


def tune(rows, ant, height):
    """height: 0 on the first floor, 1 on the last. -> the rows' monsters as balance.stage plays them"""
    first = {m['species']: m for m in reversed(make.table('monsters'))}
    cast = [{**first[row['species']], **make.attributes(row['level'])} for row in rows]
    body = balance.Ant(defence=cast[0]['defence'], armour=cast[0]['armour'])
    blood = (SHOTS[0] + (SHOTS[1] - SHOTS[0]) * height) * balance.mean_loss(ant, body)
    hurt = (HURT[0] + (HURT[1] - HURT[0]) * height) * ant.blood * (ALONE if cast[0]['boss'] else 1)
    all_blood, all_damage = (sum(m[c] * row['count'] for m, row in zip(cast, rows)) for c in ('blood', 'damage'))
    for m, row in zip(cast, rows):
        share = hurt * m['damage'] / all_damage
        m['blood'] = balance.nice(blood * m['blood'] / all_blood)
        m['damage'] = next(
            damage
            for damage in range(5, 99999, 5)
            if balance.mean_loss(balance.Ant(damage=damage, attack=m['attack'], luck=m['luck']), ant) >= share
        )
        m['wave'] = {'count': row['count'], 'at_once': row['count'], 'rest': 99, 'points': PLACES}
    return cast


def main():
    balance.SHOTS.update({group: balance.shots(group) for group in balance.BLAST})
    ants = balance.ants(balance.career()[0])
    table, changed = make.table('tower'), {}
    top = table[-1]['floor']
    print('floor  level   won  turns')
    for floor in range(1, top + 1):
        lines = [n for n, row in enumerate(table) if row['floor'] == floor]
        rows = [table[n] for n in lines]
        ant, r = ants[rows[0]['level']], random.Random(floor)
        cast = tune(rows, ant, (floor - 1) / (top - 1))
        changed.update({n: {c: m[c] for c in COLUMNS} for n, m in zip(lines, cast)})
        runs = [balance.stage(cast, ant, r, minutes=99, start=200) for _ in range(200)]
        print(
            f'{floor:5}  {rows[0]["level"]:5}  {mean(run[0] for run in runs):4.0%}  {mean(run[2] for run in runs):5.1f}'
        )
    balance.store('tower', changed)


if __name__ == '__main__':
    main()
