"""Finds the blood and damage of monsters that make a stage as long and as hard as it should be."""
import math
from statistics import mean

from fights import cast, play
from player import LEARNING
from rows import HERE, table
from shots import Ant, mean_loss

GOALS = {1: (0.85, 4.2), 2: (0.60, 5.5)}  # difficulty: share of fights won, own turns in a fight
FIRST = 0.95, 3.8  # the same in the stages of those who still learn
BOSS = 0.60, 270  # share won by a team, seconds
WORST, WORST_FIRST, WORST_BOSS = 0.3, 0.2, 0.45  # of a player's life: the most that a monster takes at once

# Stages that are harder in the real client than here (./test --stages), since several monsters reach the ant at once:
# the shares of the tuned blood and damage that they get. Mend a stage here; --tune overwrites those two columns.
EASED = {9: (1, 0.8), 15: (0.78, 0.65), 33: (0.78, 0.65), 55: (1, 0.9), 57: (0.78, 0.75)}


def nice(number):
    step = 5 if number < 300 else 10 if number < 1000 else 50 if number < 10000 else 500
    return max(step, round(number / step) * step)


def damage_that_takes(life, role, ant, step):
    """The least damage by which a monster's hit costs the ant so much."""
    monsters = (Ant(damage=damage, attack=role['attack'], luck=role['luck']) for damage in range(step, 99999, step))
    return next(monster.damage for monster in monsters if mean_loss(monster, ant) >= life)


def tune(job):
    """Finds the blood and damage that give a stage its length and its share of wins."""
    row, ant = job
    waves, helpers = cast(row)
    if row['kind'] in ('eggs', 'mirror'):
        return row, waves, []
    first = {m['species']: m for m in reversed(table('monsters'))}
    everybody = [(m, first[m['species']]) for m in waves]
    lead, is_boss = waves[0], row['kind'] == 'boss'
    if is_boss:
        share, length, part, worst = *BOSS, 1, WORST_BOSS
        punch = mean_loss(ant, Ant(attack=lead['attack'], defence=lead['defence'], armour=lead['armour']))
        for m in helpers:  # falls to two good shots, strikes a third as hard as the boss
            m['blood'] = nice(2.4 * punch * first[m['species']]['blood'] / 1000)
            everybody.append((m, {'damage': 0.35 * first[lead['species']]['damage']}))
    elif row['level'] in LEARNING:
        share, length, part, worst = *FIRST, 2, WORST_FIRST
    else:
        share, length, part, worst = *GOALS[row['difficulty']], 2, WORST

    def measure(what, scale, answer):
        for m, base in everybody:
            if what in base:
                m[what] = base[what] * scale
        runs = play(row, ant, waves, helpers)
        won = [run[part] for run in runs if run[0]]
        return len(won) / len(runs) if answer == 'share' else mean(won) if won else 999

    def search(what, answer, goal, low, high):
        for _ in range(10):
            middle = math.sqrt(low * high)
            value = measure(what, middle, answer)
            low, high = (low, middle) if (value < goal) == (answer == 'share') else (middle, high)
        return measure(what, low, 'share')

    hardest = max(base['damage'] for _, base in everybody)
    most = damage_that_takes(worst * ant.blood, lead, ant, 10) / hardest
    for _ in range(3):
        search('blood', 'length', length, 0.02, 60)
        left = search('damage', 'share', share, 0.01, most)
    if left > share + 0.02:  # strikes as hard as it may and is still too easy
        search('blood', 'share', share, 0.05, 60)
    for m, _ in everybody:
        for what, ease in zip(('blood', 'damage'), EASED.get(row['stage'], (1, 1))):
            m[what] = nice(nice(m[what]) * ease)
    return row, waves, helpers if is_boss else []


def store(name, changed):
    """Writes changed cells back into a table, and says which differ: {row: {column: value}}"""
    path = HERE / f'{name}.tsv'
    lines = path.read_text(encoding='utf-8').split('\n')
    columns = lines[0].split('\t')
    for number, cells in changed.items():
        row = lines[number + 1].split('\t')
        for column, value in cells.items():
            at = columns.index(column)
            if row[at] != str(value):
                print(f'{path.name}:{number + 2}: {column} {row[at]} -> {value}')
            row[at] = str(value)
        lines[number + 1] = '\t'.join(row)
    path.write_text('\n'.join(lines), encoding='utf-8')
