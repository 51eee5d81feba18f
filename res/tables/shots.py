"""What a shot does: its flight over hilly ground for every kind of weapon, and what a hit costs."""
import math, random
from ctypes import c_double

import rules
from rules import WEAPONS

SHOTS = {}  # what best_shots gives for every kind of weapon; balance.py and tower.py fill it


class Ant:
    def __init__(self, attack=0, defence=0, agility=0, luck=0, damage=0, armour=0, blood=0, group=109):
        self.attack, self.defence, self.agility = attack, defence, agility
        self.luck, self.damage, self.armour = luck, damage, armour
        self.blood, self.points, self.group = int(blood), 240 + int(agility / 20), group


def loss(a, d, r, factor=1000, plus=1000, splash=False):
    spread, roll = r.uniform(0.9, 1), r.randrange(1000)
    return rules.loss(a.attack, a.luck, a.damage, d.defence, d.armour, factor, plus, splash, spread, roll)


def mean_loss(a, d):
    return rules.mean_loss(a.attack, a.luck, a.damage, d.defence, d.armour)


def worth(burst, radius, half=20):
    """The share of a whole hit that a burst is, so far from the middle of a target."""
    return 1 if burst == 0 else 0.75 if burst is not None and abs(burst) <= radius + half else 0


def hills(r):
    long = r.uniform(20, 70), r.uniform(0.6, 1.6), r.uniform(0, 6.3)
    short = r.uniform(10, 40), r.uniform(2, 4), r.uniform(0, 6.3)
    middle, height, width = r.uniform(700, 1300), r.uniform(0, 160), r.uniform(90, 220)
    heights = (
        700
        - sum(a * math.sin(2 * math.pi * f * x / 2048 + p) for a, f, p in (long, short))
        - height * math.exp(-(((x - middle) / width) ** 2))
        for x in range(2049)
    )
    return (c_double * 2049)(*heights)


def fly(group, ground, start, target, angle, speed):
    """Where a shell bursts, counted from the target; 0 when it strikes the target itself, None when it is lost."""
    place = rules.burst(group, ground, start, target, angle, speed)
    return None if math.isnan(place) else place


def aims(group, distance, rise):
    """[(angle, speeds that lead to a place)]: in degrees, by halves, the steep ones first"""
    low, high = WEAPONS[group][:2]
    for half in range(2 * high, 2 * low - 1, -1):
        yield half / 2, sorted(rules.speed(group, distance, rise, half / 2 + off) for off in (-0.25, 0.25))


def best_shots(group, count=220):
    """[(distance, [burst for an error of -5 to 5 frames])]: the best aim from each of many places."""
    r, found = random.Random(group), []
    blast = WEAPONS[group].blast
    while len(found) < count:
        ground, start, distance = hills(r), r.randint(150, 1100), r.randint(150, 900)
        target, best = start + distance, None

        def bursts(angle, speed, errors):  # the power bar moves two points of speed a frame
            return [fly(group, ground, start, target, angle, max(2, speed + 2 * n)) for n in errors]

        known = list(aims(group, distance, ground[start] - ground[target]))
        for speed in range(10, 62, 2):
            for degrees, (least, most) in known:
                if least <= speed < most:
                    near = bursts(degrees, speed, (-1, 0, 1))
                    value = sum(w * worth(b, blast) for w, b in zip((0.25, 0.5, 0.25), near))
                    if not best or value > best[0]:
                        best = value, degrees, speed
        if best:
            found.append((distance, bursts(*best[1:], range(-5, 6))))
    return found


def shot(r, group, distance, frames):
    """The burst of a shot at a target that far away, by somebody who errs by that many frames."""
    near = [bursts for at, bursts in SHOTS[group] if abs(at - distance) < 90]
    return r.choice(near)[frames + 5]


def aimed(r, group, distance, error):
    """The same by somebody whose timing errs by so much on average."""
    return shot(r, group, distance, max(-5, min(5, round(r.gauss(0, error)))))
