"""Fights of typical players: duels, stages, bosses."""
import random

from player import AIM, HEALS, LEARNING, LOST_TRACK, MONSTER_ATTACK, MONSTER_TURN, OWN_TURN, TEAM
from rows import roles, table
from rules import WEAPONS, cost, shells
from shots import Ant, aimed, loss, shot, worth

TWICE, HEAL, RAGE = 1, 11, 99  # props: two volleys, health, the angry shot
HARDER = 3, 5, 6, 7, 8  # those that make a hit harder
HELPERS = {1: (17, 19, 31), 2: (23, 25, 33)}  # whom a boss calls, by difficulty


def hits(r, ant, other, share, volleys):
    """What the shells of a turn cost the other; share: what their burst is worth"""
    for factor, plus in volleys if share else ():
        yield loss(ant, other, r, factor, plus, splash=share < 1)


class Fighter:
    """A player's ant in one fight: picks skills, drinks, rages, shoots."""

    def __init__(self, ant, r, learning=0):
        """learning: the error of somebody who doesn't know the skills yet"""
        self.ant, self.r, self.blood, self.anger, self.heals, self.tries = ant, r, ant.blood, 0, HEALS, 0
        self.learning = learning

    def hurt(self, amount):
        self.blood -= amount
        self.anger = min(100, self.anger + int(amount * 100 / self.ant.blood))

    def heal(self):
        self.heals, self.blood = self.heals - 1, min(self.ant.blood, self.blood + 500)

    def turn(self, distance, moved=False, walk=0, free=True):
        """-> where the shells burst, and [(factor, plus)] of each"""
        points, props = self.ant.points - walk - self.r.choice((0, 0, 0, 40)), []
        self.anger = min(100, self.anger + 10)
        if free and not self.learning:
            if self.blood < 0.4 * self.ant.blood and self.heals and points >= cost(HEAL):
                self.heal()
                points -= cost(HEAL)
            if points >= cost(TWICE):
                points -= cost(TWICE)
                props.append(TWICE)
            for skill in HARDER:
                if points >= cost(skill):
                    points -= cost(skill)
                    props.append(skill)
            if self.anger >= 100:
                self.anger = 0
                props.append(RAGE)
        error = self.learning or (LOST_TRACK if moved else AIM[min(self.tries, 2)])
        self.tries += 1
        return aimed(self.r, self.ant.group, distance, error), shells(*props)


def duel(first, second, r):
    """-> (did the first win, turns of the winner)"""
    pair, distance = (Fighter(first, r), Fighter(second, r)), r.randint(250, 850)
    for turn in range(80):
        a, d = pair[turn % 2], pair[1 - turn % 2]
        place, volleys = a.turn(distance, moved=r.random() < 0.15)
        for lost in hits(r, a.ant, d.ant, worth(place, WEAPONS[a.ant.group].blast), volleys):
            d.hurt(lost)
        if d.blood <= 0:
            return turn % 2 == 0, turn // 2 + 1
    return False, 40


class Monster:
    def __init__(self, role, x, r):
        self.role, self.x, self.blood, self.new, self.webbed = role, x, role['blood'], True, False
        self.ant = ant_of(role)
        near, species = role['reach'] == 1, role['species']
        self.distance = role['distance']
        if self.distance and species != 11:
            spread = int(self.distance * 0.2)
            self.distance -= r.randint(-spread, spread)
        if near and species != 11:
            self.away = self.distance - 10
        else:
            self.away = 0 if species in (9, 11) else r.randint(100, 200)

    def reaches(self, player):
        """Walks within its budget; does it get to attack?"""
        gap, budget = abs(self.x - player), self.role['move']
        if self.role['species'] == 12 and not self.webbed:
            return True
        if self.distance and gap >= self.distance:
            step = min(budget, gap - self.distance + 1)
        elif gap <= self.away:
            step = -min(budget, self.away - gap + 1)
        else:
            return True
        self.x += -step if self.x > player else step
        gap = abs(self.x - player)
        return gap > self.away and (not self.distance or gap < self.distance)


def ant_of(role):
    return Ant(**{name: role[name] for name in ('attack', 'defence', 'agility', 'luck', 'damage', 'armour', 'blood')})


class Wave:
    def __init__(self, role):
        self.role, self.came, self.rested, self.monsters = role, 0, 0, []

    def next(self, r):
        """Those who come now"""
        wave = self.role['wave']
        alive = any(monster.blood > 0 for monster in self.monsters)
        if self.came >= wave['count'] / wave['at_once'] or alive and self.rested <= wave['rest']:
            return []
        x = float(r.choice(wave['points'].split('|')).split(',')[0])
        coming = [Monster(self.role, x - n * (self.role['width'] // 2), r) for n in range(wave['at_once'])]
        self.came, self.rested = self.came + 1, 0
        self.monsters += coming
        return coming


class Stage:
    """One run of a stage as its world plays it."""

    def __init__(self, waves, player, r, start, gate):
        self.waves, self.r, self.start, self.gate = [Wave(role) for role in waves], r, start, gate
        self.player, self.monsters, self.seconds, self.state = player, [], 3, ''

    def targets(self):
        """Those who can be hit, when all have come that are due"""
        for wave in self.waves:
            self.monsters += wave.next(self.r)
        self.monsters = [monster for monster in self.monsters if monster.blood > 0]
        return [monster for monster in self.monsters if monster.role['hit']]

    def attacked(self):
        """The monsters' turn"""
        self.seconds += MONSTER_TURN
        if self.gate and self.r.random() < 0.3:
            self.player.hurt(int(0.1 * self.player.ant.blood))
        for monster in self.monsters:
            if monster.new:
                monster.new = False
            elif monster.reaches(self.start):
                self.seconds += MONSTER_ATTACK
                if monster.role['species'] == 12 and not monster.webbed:
                    monster.webbed, self.state = True, 'chain'
                elif monster.role['species'] == 11 and not self.state:
                    self.state = 'palsy'
                else:
                    self.player.hurt(loss(monster.ant, self.player.ant, self.r))
        for wave in self.waves:
            wave.rested += 1

    def attack(self, targets):
        """The player's turn"""
        self.seconds += OWN_TURN
        player, free = self.player, self.state != 'chain'
        target = min(targets, key=lambda m: (m.blood > 0.5 * m.role['blood'], abs(m.x - self.start)))
        distance, moved = abs(target.x - self.start), target.role['reach'] == 1
        place, volleys = player.turn(max(150, distance), moved, walk=max(0, 150 - distance) if free else 0, free=free)
        for monster in targets if place is not None else ():
            away = place + (target.x - monster.x) or (0 if monster is target else 1)
            share = worth(away, WEAPONS[player.ant.group].blast, monster.role['width'] / 2)
            for lost in hits(self.r, player.ant, monster.ant, share, volleys):
                monster.blood -= int(lost * (0.93 if self.state == 'palsy' else 1))
                if monster.blood <= 0:
                    break
        self.state = ''


def stage(waves, ant, r, minutes=9, start=500, gate=False, learning=0):
    """-> (won, seconds, turns)"""
    run = Stage(waves, Fighter(ant, r, learning), r, start, gate)
    for turn in range(1, 60):
        if not run.targets():
            return True, run.seconds, turn - 1
        run.attacked()
        if run.player.blood <= 0:
            return False, run.seconds, turn
        targets = run.targets()
        if not targets:
            return True, run.seconds, turn - 1
        run.attack(targets)
        if run.seconds > minutes * 60:
            return False, run.seconds, turn
    return False, run.seconds, turn


class Boss:
    """A team against a boss that acts after each of them had a turn."""

    def __init__(self, role, skills, helpers, ant, r, hero):
        self.role, self.skills, self.helpers, self.r, self.hero = role, skills, helpers, r, hero
        self.players = [Fighter(ant, r) for _ in range(TEAM)]
        self.ant, self.blood, self.minions = ant_of(role), role['blood'], []

    def living(self):
        return [player for player in self.players if player.blood > 0]

    def attacked(self, player):
        r, ant = self.r, player.ant
        place, volleys = player.turn(r.randint(400, 880), moved=r.random() < 0.4)
        share = worth(place, WEAPONS[ant.group].blast, self.role['width'] / 3)
        if len(self.minions) > 1:
            self.minions[0].blood -= sum(hits(r, ant, self.minions[0].ant, share, volleys))
        else:
            self.blood -= sum(hits(r, ant, self.ant, share, volleys))
        self.minions = [minion for minion in self.minions if minion.blood > 0]

    def attack(self):
        r, part, living = self.r, self.blood / self.role['blood'], self.living()
        state = 'hang' if part > 0.4 else 'wild' if self.hero and part <= 0.3 else 'land'
        choice = [skill for skill in self.skills if skill['state'] in (state, 'any')]
        skill = r.choices(choice, [skill['weight'] for skill in choice])[0]
        for player in living if skill['hits'] == 'all' else [r.choice(living)] if skill['hits'] == 'one' else ():
            player.hurt(int(loss(self.ant, player.ant, r) * skill['force'] / 100))
        if self.role['species'] == 13 and skill['skill'] == 0:
            self.minions += [Monster(helper, 700, r) for helper in r.sample(self.helpers, 2)]
        for minion in self.minions:
            if not minion.new:
                player = r.choice(living)
                player.hurt(loss(minion.ant, player.ant, r))
            minion.new = False


def boss(role, skills, helpers, ant, r, hero=False):
    """-> (won, seconds)"""
    fight, seconds = Boss(role, skills, helpers, ant, r, hero), 0
    for _ in range(40):
        for player in fight.living():
            seconds += OWN_TURN + 2
            fight.attacked(player)
            if fight.blood <= 0:
                return True, seconds
        fight.attack()
        seconds += 8 + MONSTER_ATTACK * len(fight.minions)
        if not fight.living():
            return False, seconds
    return False, seconds


# the props that a player's copy takes in a turn, and how often
TAKEN, TAKEN_HEALED = (0, 1, 1, 3, 3, 5, 5, 6, 6, 7, 7, 8), (0, 1, 1, 3)


def mirror(ant, r):
    """The duel with one's own copy. It errs by no more than three points of speed, but spends its turn on one skill or
    a heal."""
    player, robot, distance, seconds = Fighter(ant, r), Fighter(ant, r), r.randint(300, 600), 3
    robot.heals = 3
    while True:
        seconds += OWN_TURN + 7
        place, volleys = player.turn(distance, moved=r.random() < 0.15)
        for lost in hits(r, ant, ant, worth(place, WEAPONS[ant.group].blast), volleys):
            robot.hurt(lost)
        if robot.blood <= 0:
            return True, seconds, seconds // 18
        healed = robot.blood < 0.5 * ant.blood and robot.heals
        if healed:
            robot.heal()
        share = worth(shot(r, ant.group, distance, r.choice((-1, 0, 0, 0, 1, 1))), WEAPONS[ant.group].blast)
        volleys = shells(r.choice(TAKEN_HEALED if healed else TAKEN)) if share else ()
        for lost in hits(r, ant, ant, share, volleys):
            player.hurt(lost)
        if player.blood <= 0:
            return False, seconds, seconds // 18


def eggs(minutes, r):
    """Eleven eggs, one flight a turn, some need two or three; what a flight misses by a few steps is walked."""
    left, seconds = 11, 0
    while left and seconds < minutes * 60:
        place = aimed(r, 109, r.randint(200, 700), AIM[0])
        left -= place is not None and abs(place) < 80 and r.random() < 0.75
        seconds += OWN_TURN + MONSTER_TURN
    return not left, seconds, int(seconds / (OWN_TURN + MONSTER_TURN))


def cast(row):
    """The waves of a stage, and whom its boss calls"""
    everybody = roles()
    waves = [role for role in everybody if role.get('stage') == row['stage']]
    return waves, [role for role in everybody if role['role'] in HELPERS[row['difficulty']]]


def play(row, ant, waves, helpers, count=800):
    """-> [(won, seconds, turns)] of one stage"""
    r = random.Random(row['stage'])
    if row['kind'] == 'eggs':
        return [eggs(row['minutes'], r) for _ in range(count)]
    if row['kind'] == 'mirror':
        return [mirror(ant, r) for _ in range(count)]
    if row['kind'] == 'boss':
        skills = [skill for skill in table('bosses') if skill['species'] == waves[0]['species']]
        return [(*boss(waves[0], skills, helpers, ant, r, hero=row['difficulty'] == 2), 0) for _ in range(count)]
    learning = LEARNING.get(row['level'], 0)
    return [stage(waves, ant, r, row['minutes'], gate=row['kind'] == 'gate', learning=learning) for _ in range(count)]
