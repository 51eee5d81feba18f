"""What a player wears, evening by evening, who buys what helps most."""
import math
from statistics import mean
from typing import NamedTuple

from player import EVENING, MATTERS, MISSIONS_DONE, SHOPPING, UNION
from rows import ATTRIBUTES, bonuses, goods_list, number_of, span, table
from rules import WEAPONS
from shots import SHOTS, Ant, mean_loss, worth

STRENGTHEN = 10, 50, 200, 600, 1200, 2500, 4000, 6000, 9000, 12500, 18000, 24000  # experience, 10 a stone
TRANSFER = 100, 100, 100, 100, 50, 40, 30, 20, 10, 5, 5, 5  # chance with 10 stones, %
STONE, MOVE_STONE = (15, 1013), (40, 1013)
TOKENS = (34, 1011), (34, 1021), (34, 1031)
CHEST = 25, 1041  # what contribution buys best
BODY = 11, 1, 6  # categories that can be strengthened
ROLLED = 'attack', 'defence', 'agility', 'luck'
HELPS = 0.004  # the least gain that anything is bought for


class Worn(NamedTuple):
    goods: dict
    strong: int = 0
    synthesis: int = 0
    added: bool = False


def shelves():
    """What can be worn, by category"""
    found = {}
    for row in table('goods'):
        if row['category'] < 15:
            row['rolls'] = [span(row[name]) for name in ROLLED]
            found.setdefault(row['category'], []).append(row)
    return found


def dressed(blood, worn, suits=()):
    """worn: category -> Worn"""
    total = dict.fromkeys(ATTRIBUTES, 0)
    for goods, strong, synthesis, added in worn.values():
        for name, (low, high) in zip(ROLLED, goods['rolls']):
            total[name] += (high if added else (low + high) / 2) + 10 * synthesis
        total['damage'] += goods['damage'] * 1.1**strong
        total['armour'] += goods['armour'] * 1.1**strong
        total['health'] = max(total['health'], goods['health'])
    pairs = {number_of(piece.goods) for piece in worn.values()}
    for suit in suits:
        count = sum(pair in pairs for pair, _ in goods_list(suit['parts']))
        for needed, name, value in bonuses(suit):
            total[name] += value * (count >= needed)
    health = total.pop('health')
    group = worn[11].goods['frame'] // 10 if 11 in worn else 109
    return Ant(**total, blood=blood * (1 + health / 100) + total['defence'], group=group)


def hit_rates():
    """How much of a whole hit a shot of each kind of weapon is on average"""

    def of(group):
        likely = [math.exp(-((n - 5) ** 2) / 3.4) for n in range(11)]
        return 11 * mean(
            worth(b, WEAPONS[group].blast) * p / 3.26 for _, bursts in SHOTS[group] for p, b in zip(likely, bursts)
        )

    return {group: of(group) for group in SHOTS}


def strength(ant, other, hit):
    """How much of the other this ant outlasts, as a logarithm."""
    skill = 2.7 + 0.18 * ((ant.points >= 245) + (ant.points >= 250) + (ant.points >= 265))
    return math.log(mean_loss(ant, other) * skill * hit[ant.group] * ant.blood / mean_loss(other, ant))


class Prices:
    """What things are worth in gold."""

    def __init__(self):
        goods = table('goods')
        self.pay = {row['what']: row for row in table('rewards')}
        self.gold = {number_of(row): row['gold'] for row in goods}
        self.chest = next(row['union'] for row in goods if number_of(row) == CHEST)  # in contribution
        gems = [sum(self.gold[c, 1001 + 10 * n] for c in (16, 17, 18, 19)) for n in range(1, 6)]
        self.synthesis = [gem + 4000 * n for n, gem in enumerate(gems, 1)]
        self.addition = 4 * (sum(self.gold[20, frame] for frame in (1011, 1021, 1031, 1041)) + 2000)
        self.sign_in = mean(self.of(row['goods']) for what, row in self.pay.items() if what.startswith('sign-in'))

    def of(self, cell):
        """Of goods that are given: stones are used, packs hold more, all else is worth nothing."""
        total = 0
        for pair, count in goods_list(cell):
            inner = self.pay.get('%d/%d' % pair)
            if inner:
                total += count * (inner['gold'] + self.of(inner['goods']))
            elif pair[0] in (15, 40):
                total += count * self.gold.get(pair, 0)
        return total


class Career:
    def __init__(self):
        self.levels, self.suits, self.shelves = table('levels'), table('suits'), shelves()
        self.prices, self.hit = Prices(), hit_rates()
        self.daily = [row for row in table('missions') if row['type'] == 2]
        self.main = [row for row in table('missions') if row['type'] == 1 and row['mission'] < 1130]
        self.swaps = [(goods_list(row['gives'])[0], goods_list(row['needs'])) for row in table('exchange')]
        self.level, self.experience, self.evening = 1, 0, 0
        self.gold, self.tokens = self.prices.pay['first day']['gold'], dict.fromkeys(TOKENS, 0)
        self.worn = {category: Worn(self.piece(category, frame)) for category, frame in ((11, 1091), (1, 1011))}
        self.last_purchase, self.gained = 0, 0
        # the outcome: what is worn by level, (evenings, level, what) of purchases that matter, evenings by level
        self.wardrobes, self.waits, self.arrived = {}, [], {1: 0}

    def piece(self, category, frame):
        return next((row for row in self.shelves.get(category, ()) if row['frame'] == frame), None)

    def ant(self, worn):
        return dressed(self.levels[self.level - 1]['blood'], worn, self.suits)

    def income(self, column):
        """Of an evening"""
        pay, level = self.prices.pay, self.level
        total = sum(
            times * (pay[what][column] + level * pay[what][column + '_level']) for what, times in EVENING.items()
        )
        if column == 'gold' and level >= UNION[0]:
            total += UNION[1] / self.prices.chest * self.prices.of('%d/%d' % CHEST)
        missions = [row for row in self.daily if row['level'] <= level]
        goods = [self.prices.of(row['prizes']) if column == 'gold' else 0 for row in missions]
        return total + MISSIONS_DONE * sum(row[column] + more for row, more in zip(missions, goods))

    def earn(self, gold):
        self.gold += gold / SHOPPING
        self.experience += self.income('exp') / SHOPPING
        reached = [row for row in table('stages') if row['level'] <= self.level]
        city = max(reached, key=lambda row: (row['level'], row['city']))['city']
        ((token, count),) = goods_list(self.prices.pay[f'city {city} stage']['goods'])
        self.tokens[token] += count * EVENING['stage'] / SHOPPING

    def do_missions(self):
        for row in [row for row in self.main if row['level'] <= self.level][:3]:
            self.main.remove(row)
            self.experience += row['exp']
            self.gold += row['gold'] + self.prices.of(row['prizes'])

    def rise(self):
        while self.level < len(self.levels) and self.experience >= self.levels[self.level]['experience']:
            self.level += 1
            self.arrived[self.level] = self.evening

    def swap_tokens(self):
        """Keeps what the pieces of the next levels cost; the rest goes into stones."""
        least = {number_of(row): row['level'] for shelf in self.shelves.values() for row in shelf}
        stone = self.prices.gold[STONE]
        worth = {needs[0][0]: count * stone / needs[0][1] for (pair, count), needs in self.swaps if pair == STONE}
        soon = range(self.level - 1, self.level + 7)
        for token, held in self.tokens.items():
            wanted = [needs for (pair, _), needs in self.swaps if least.get(pair, 0) in soon]
            kept = sum(count for needs in wanted for other, count in needs if other == token)
            self.gold += max(0, held - kept) * worth[token]
            self.tokens[token] = min(held, kept)

    def pieces(self):
        """Everything that gold buys: what would be worn, and its price"""
        for category, shelf in self.shelves.items():
            current = self.worn.get(category)
            strong = current.strong if current else 0
            moved = 1000 / TRANSFER[strong - 1] * self.prices.gold[MOVE_STONE] if strong else 0
            for row in shelf:
                price = row['gold'] or 250 * row['union'] * (self.level >= UNION[0])
                if price and row['level'] <= self.level and row['sex'] != 2 and not (current and row is current.goods):
                    yield category, Worn(row, strong), price + moved
            if not current:
                continue
            if category in BODY and strong < 12:
                yield category, current._replace(strong=strong + 1), STRENGTHEN[strong] / 10 * self.prices.gold[STONE]
            if category in BODY and current.synthesis < 5:
                price = self.prices.synthesis[current.synthesis]
                yield category, current._replace(synthesis=current.synthesis + 1), price
            if not current.added:
                yield category, current._replace(added=True), self.prices.addition

    def swapped_pieces(self):
        """What the exchange center gives for the tokens at hand: what would be worn, and its price"""
        for (pair, _), needs in self.swaps:
            piece = self.piece(*pair)
            ((token, count),) = [need for need in needs if need[0] in self.tokens]
            if piece and piece['level'] <= self.level and self.tokens[token] >= count:
                current = self.worn.get(pair[0])
                yield pair[0], Worn(piece, current.strong if current else 0), (token, count)

    def shop(self, earned):
        """Buys as long as something helps; may save for what the next visits can pay."""
        before = self.ant(self.worn)

        def useful(offers):
            now = strength(self.ant(self.worn), before, self.hit)
            for category, state, price in offers:
                gain = strength(self.ant({**self.worn, category: state}), before, self.hit) - now
                if gain > HELPS:
                    yield gain, price, category, state

        while True:
            swap = next(useful(self.swapped_pieces()), None)
            if swap:
                gain, (token, count), *what = swap
                self.tokens[token] -= count
                self.wear(gain, *what)
                continue
            offers = list(useful(self.pieces()))
            near = [offer for offer in offers if offer[1] < self.gold + 1.5 * earned]
            if near:
                best = max(near, key=lambda offer: offer[0] / offer[1])
            else:
                best = min(offers, key=lambda offer: offer[1], default=None)
            if not best or best[1] > self.gold:
                return
            gain, price, *what = best
            self.gold -= price
            self.wear(gain, *what)

    def wear(self, gain, category, state):
        self.worn = {**self.worn, category: state}
        self.gained += gain
        if self.gained >= MATTERS:
            self.waits.append((self.evening - self.last_purchase, self.level, state.goods['name']))
            self.last_purchase, self.gained = self.evening, 0

    def play(self):
        """Every evening up to the last level"""
        while self.level < len(self.levels):
            earned = self.income('gold') + self.prices.sign_in
            if self.evening:
                self.earn(earned)
            self.evening += 1 / SHOPPING
            self.do_missions()
            self.rise()
            self.swap_tokens()
            self.shop(earned)
            for reached in range(len(self.wardrobes) + 1, self.level + 1):
                self.wardrobes[reached] = self.worn
        return self

    def ants(self):
        """The player at each level"""
        return {
            level: dressed(self.levels[level - 1]['blood'], worn, self.suits) for level, worn in self.wardrobes.items()
        }
