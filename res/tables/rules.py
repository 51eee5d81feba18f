"""The rules of a fight, as the game itself has them: rules.cpp over src/game/battle/core, compiled at first use.

python3 rules.py      what rules.js must know of weapons, as JSON"""
import ctypes, json, os, re, subprocess, tempfile
from functools import cache
from pathlib import Path
from typing import NamedTuple

HERE = Path(__file__).parent
HOME = HERE.parents[1]


def is_fresh(made, needs):
    """Whether none of the files that went into it has changed: the compiler has listed them in needs"""
    if not made.exists() or not needs.exists():
        return False
    files = (Path(name.replace('\\ ', ' ')) for name in re.findall(r'(?:\\ |[^\s\\])+', needs.read_text())[1:])
    return all(file.exists() and file.stat().st_mtime <= made.stat().st_mtime for file in files)


def library():
    made, needs = HOME / 'build' / 'rules.so', HOME / 'build' / 'rules.d'
    if not is_fresh(made, needs):
        made.parent.mkdir(exist_ok=True)
        fresh = Path(tempfile.mkdtemp(dir=made.parent))  # several scripts may begin at once
        flags = '-std=c++20', '-O2', '-ffp-contract=off', '-shared', '-fPIC', f'-I{HOME}/src', '-MMD'
        subprocess.run(['c++', *flags, str(HERE / 'rules.cpp'), '-o', str(fresh / made.name)], check=True)
        for file in needs, made:
            os.replace(fresh / file.name, file)
        fresh.rmdir()
    return ctypes.CDLL(str(made))


def function(name, result, *arguments):
    found = getattr(RULES, name)
    found.restype, found.argtypes = result, arguments
    return found


RULES = library()
real, whole, flag = ctypes.c_double, ctypes.c_int, ctypes.c_bool
loss = function('loss', whole, *[real] * 5, whole, whole, flag, real, whole)
mean_loss = function('mean_loss', real, *[real] * 5)
weapon = function('weapon', flag, whole, ctypes.POINTER(real))
pictures = function('pictures', ctypes.c_char_p)
shown = function('drops', whole, whole, flag, ctypes.POINTER(whole))
shot = function('shot', None, ctypes.POINTER(whole), whole, ctypes.POINTER(whole))
cost = cache(function('cost', whole, whole))
speed = function('speed', real, whole, real, real, real)
falls = function('falls', flag, whole, ctypes.POINTER(real), ctypes.POINTER(real), whole)
burst = function('burst', real, whole, ctypes.POINTER(real), whole, whole, real, real)


class Weapon(NamedTuple):
    """Of a group (frame // 10): degrees between which it aims, radius of its blast"""

    low: int
    high: int
    blast: int


def weapons():
    facts = (real * 3)()
    return {group: Weapon(*map(int, facts)) for group in range(100, 200) if weapon(group, facts)}


def drops(city, hero):
    """The pieces that the dialog of a city shows as won on a road: {(category, frame)}"""
    pairs = (whole * 20)()
    count = shown(city - 1, hero, pairs)
    return {(pairs[2 * n], pairs[2 * n + 1]) for n in range(count)}


@cache
def shells(*props):
    """What a shot with these props fires: [(factor, plus)], the thousandths of its damage, for each shell"""
    facts = (whole * 3)()
    shot((whole * len(props))(*props), len(props), facts)
    return [(facts[1], facts[2])] * facts[0]


WEAPONS = weapons()


def of_weapons():
    """arms: what a weapon can do that none before it could, as [least angle, most angle, number of its fall];
    falls: [how much speed upwards a shell loses, how much further right it goes than it was shot] in each frame;
    otherwise: weapons whose shells do that differently with each shot;
    pictures: what the shells show, name* for a sequence"""
    frames, known, arms, otherwise = 2000, [], {}, []
    for group, weapon in WEAPONS.items():
        drops, asides = (real * frames)(), (real * frames)()
        if not falls(group, drops, asides, frames):
            otherwise.append(group)
            continue
        fall = [[round(drop, 6), round(aside, 6)] for drop, aside in zip(drops, asides)]
        if fall not in known:
            known.append(fall)
        arm = [weapon.low, weapon.high, known.index(fall)]
        if arm not in arms.values():
            arms[f'weapon {group}'] = arm
    shown = sorted(set(pictures().decode().split()))
    return {'arms': arms, 'falls': known, 'otherwise': otherwise, 'pictures': shown}


if __name__ == '__main__':
    print(json.dumps(of_weapons()))
