"""What a shot does: its flight over hilly ground for every kind of weapon, and what a hit costs."""
import math, random

from rows import AIM

GRAVITY = 1.2
BLAST = {101: 80, 104: 80, 105: 80, 108: 80, 102: 70, 106: 70, 109: 70, 103: 75, 107: 75, 110: 85, 111: 100}
SHELL = {103: 20, 107: 20, 111: 35}  # radius, else 25
SHOTS = {}  # what best_shots gives for every kind of weapon; balance.py and tower.py fill it


class Ant:
    def __init__(self, attack=0, defence=0, agility=0, luck=0, damage=0, armour=0, blood=0, group=109):
        self.attack, self.defence, self.agility = attack, defence, agility
        self.luck, self.damage, self.armour = luck, damage, armour
        self.blood, self.points, self.group = int(blood), 240 + int(agility / 20), group


def plain_loss(a, d):
    return a.damage * 350 / (d.armour + 400) + 0.175 * a.attack * 800 / (d.defence + 800)


def loss(a, d, r, factor=1000, plus=1000, splash=False):
    hit = int(int(int(plain_loss(a, d) * r.uniform(0.9, 1)) * factor / 1000) * plus / 1000)
    if r.randrange(1000) < int(a.luck * 1000 / (a.luck + 2000)):
        hit = int(hit * (2400 + a.luck) / 1600)
    return int(hit * 0.75) if splash else hit


def mean_loss(a, d):
    return 0.95 * plain_loss(a, d) * (1 + a.luck / (a.luck + 2000) * ((2400 + a.luck) / 1600 - 1))


def worth(burst, radius, half=20):
    """The share of a whole hit that a burst is, so far from the middle of a target."""
    return 1 if burst == 0 else 0.75 if burst is not None and abs(burst) <= radius + half else 0


def hills(r):
    long = r.uniform(20, 70), r.uniform(0.6, 1.6), r.uniform(0, 6.3)
    short = r.uniform(10, 40), r.uniform(2, 4), r.uniform(0, 6.3)
    middle, height, width = r.uniform(700, 1300), r.uniform(0, 160), r.uniform(90, 220)
    return [
        700
        - sum(a * math.sin(2 * math.pi * f * x / 2048 + p) for a, f, p in (long, short))
        - height * math.exp(-(((x - middle) / width) ** 2))
        for x in range(2049)
    ]


def fly(ground, start, target, angle, speed, shell):
    """Where a shell bursts, counted from the target; 0 when it strikes the target itself, None when it is lost."""
    x, y, feet = start, ground[start] - 50, ground[target]
    vx, vy, seen = speed * math.cos(angle), speed * math.sin(angle), False
    while True:
        x, y, vy = x + vx, y - vy, vy - GRAVITY
        seen = seen or math.hypot(x - start, y - ground[start] + 50) > 65
        if not seen:
            continue
        if not 0 <= x <= 2048 or y > 1152:
            return None
        if abs(x - target) < 28 and feet - 95 < y < feet - 5:
            return 0
        if y + shell >= ground[int(x)]:
            return x - target if abs(y - feet) < 120 else None


def angles(distance, rise, speed):
    """In degrees, by halves: the steep and the flat way to a place."""
    inside = speed**4 - GRAVITY * (GRAVITY * distance**2 - 2 * rise * speed**2)
    for sign in (1, -1) if inside >= 0 else ():
        slope = (speed**2 + sign * math.sqrt(inside)) / (GRAVITY * distance)
        yield round(2 * math.degrees(math.atan(slope))) / 2


def best_shots(group, count=220):
    """[(distance, [burst for an error of -5 to 5 frames])]: the best aim from each of many places."""
    r, found = random.Random(group), []
    low, high = AIM[group]
    shell = SHELL.get(group, 25)
    while len(found) < count:
        ground, start, distance = hills(r), r.randint(150, 1100), r.randint(150, 900)
        target, best = start + distance, None

        def bursts(angle, speed, errors):  # the power bar moves two points of speed a frame
            return [fly(ground, start, target, angle, max(2, speed + 2 * n), shell) for n in errors]

        for speed in range(10, 62, 2):
            for degrees in angles(distance, ground[target] - ground[start], speed):
                if low <= degrees <= high:
                    angle = math.radians(degrees)
                    near = bursts(angle, speed, (-1, 0, 1))
                    value = sum(w * worth(b, BLAST[group]) for w, b in zip((0.25, 0.5, 0.25), near))
                    if not best or value > best[0]:
                        best = value, angle, speed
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
