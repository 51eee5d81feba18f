"""The typical player, as balance.py takes them to be. Compare this with real players first."""

AIM = 1.7, 1.35, 1.1  # error of the first, second and later shots at a place, in frames of the power bar
LOST_TRACK = 1.5  # the same at a target that has moved
LEARNING = {1: 3.3, 2: 2.7, 3: 2.2}  # the same for all shots in stages of the first levels, which use no skills yet
HEALS = 2  # healing props carried into a fight
OWN_TURN, MONSTER_TURN, MONSTER_ATTACK = 11, 3, 2.2  # seconds
EVENING = {'duel won': 3.3, 'duel lost': 2.7, 'stage': 8}
SHOPPING = 4  # times an evening
MISSIONS_DONE = 0.8  # share of the daily missions
UNION = 7, 60  # contribution an evening, from this level
MATTERS = 0.01  # purchases matter when they win their owner about one more duel in a hundred
TEAM = 3  # ants in a boss fight
