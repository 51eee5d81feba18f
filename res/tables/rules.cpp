// The rules of a fight for the scripts beside this file: rules.py compiles it, all in one source, and calls it.
#include <algorithm>
#include <ranges>

#include "game/battle/core/damage.cpp"
#include "game/battle/core/flight.cpp"
#include "game/battle/core/shotpower.cpp"
#include "game/battle/core/terrain.cpp"
#include "game/battle/core/weapons.cpp"
#include "game/copies/maps/cities.h"
#include "game/data/fightgoods.cpp"
#include "game/shell/mathhelper.cpp"
#include "platform/base/memory.cpp"
#include "platform/base/numbers.cpp"
#include "platform/base/text.cpp"
#include "platform/client.cpp"
#include "platform/display/bitmap.cpp"
#include "platform/display/shape.cpp"

using namespace solvane;

void solvane::logLine(LogLevel, std::string_view, std::string_view, std::string_view) {}  // an unknown weapon

std::vector<std::string> LangManager::ta(std::string_view) { return {""}; }  // names of props

static const BulletFacts& shellOf(int group) { return factsOf(weaponFacts(group * 10)->kind); }
static const Course& courseOf(int group) { return shellOf(group).course; }

extern "C" {

// least and most angle, radius of the blast; false for an unknown group of weapons
bool weapon(int group, double* facts) {
    const WeaponFacts* weapon = weaponFacts(group * 10);
    if (!weapon) return false;
    facts[0] = weapon->range.least;
    facts[1] = weapon->range.most;
    facts[2] = shellOf(group).bombRange / 2;
    return true;
}

// All pictures of the shells that weapons and planes fire, each after a blank. "*" stands for a sequence.
const char* pictures() {
    static std::string list;
    auto add = [](const BulletFacts& shell, int skin) {
        const std::string end = shell.rate > 0 ? "*" : shell.skinned ? std::to_string(skin) : "";
        list.append(" ")
            .append(shell.picture)
            .append(end)
            .append(" ")
            .append(shell.blast)
            .append("* ")
            .append(shell.brink);
    };
    list.clear();
    for (int group = 100; group < 200; ++group) {
        if (const WeaponFacts* weapon = weaponFacts(group * 10)) add(shellOf(group), weapon->skin);
    }
    add(factsOf(BulletKind::plane), 0);
    return list.c_str();
}

// Category and frame of each piece that the dialog of a city (from 0) shows as won on a road; gives their number.
int drops(int city, bool hero, int* pairs) {
    const City& shown = cities[city];
    for (int i = 0; i < shown.dropKinds; ++i) {
        *pairs++ = dropCategories[i];
        *pairs++ = shown.dropFrame + hero;
    }
    return shown.dropKinds;
}

// Action points that a prop takes.
int cost(int prop) { return StaticFightGoods().getDataByID(prop)->expendForce; }

// shells, hurtfactor and hurtplus of a shot with these props
void shot(const int* props, int count, int* facts) {
    ShotPower power;
    for (int i = 0; i < count; ++i) power.useProp(props[i]);
    facts[0] = power.shells();
    facts[1] = power.hurtfactor;
    facts[2] = power.hurtplus;
}

int loss(double attack, double luck, double damage, double defence, double armour, int factor, int plus, bool spill,
         double spread, int roll) {
    const RoleAttr attacker{attack, 0, 0, luck, damage}, victim{0, defence, 0, 0, 0, armour};
    return lossOf(attacker, victim, factor, plus, spill, spread, roll).loss;
}

// Of all blows: of a thousandfold one, so that no rounding hides what little a point more helps.
double mean_loss(double attack, double luck, double damage, double defence, double armour) {
    constexpr int rolls = 1000;
    constexpr double scale = 1000, spread = 0.95;
    const RoleAttr attacker{scale * attack, 0, 0, luck, scale * damage}, victim{0, defence, 0, 0, 0, armour};
    auto blow = [&](int roll) { return lossOf(attacker, victim, 1000, 1000, false, spread, roll); };
    const auto isCritical = [&](int roll) { return blow(roll).critical; };
    const int critical = *std::ranges::partition_point(std::views::iota(0, rolls), isCritical);
    return (double(critical) * blow(0).loss + double(rolls - critical) * blow(rolls).loss) / rolls / scale;
}

// The speed that takes this group's shell to a place `distance` ahead and `rise` above; infinite when none does.
double speed(int group, double distance, double rise, double angle) {
    const double found = speedTo(courseOf(group), distance, rise, angle);
    return std::isfinite(found) ? found : HUGE_VAL;
}

// Of each of a shell's first frames: by how much its speed upwards drops, and how much further right it goes than with
// the speed that it began with. False when that hangs on how it is shot.
bool falls(int group, double* drops, double* asides, int count) {
    Flight shots[] = {{courseOf(group), {}, 10, 5}, {courseOf(group), {}, 80, 60}, {courseOf(group), {}, 150, 30}};
    const double speeds[] = {shots[0].vx, shots[1].vx, shots[2].vx};
    const auto isSame = [](double a, double b) { return std::abs(a - b) < 1e-6; };
    for (int frame = 0; frame < count; ++frame) {
        for (int i = 0; i < 3; ++i) {
            const Flight before = shots[i];
            shots[i].step();
            const double drop = before.vy - shots[i].vy, aside = shots[i].at.x - before.at.x - speeds[i];
            if (i == 0) drops[frame] = drop, asides[frame] = aside;
            const bool rises = isSame(before.at.y - shots[i].at.y, before.vy);
            if (!rises || !isSame(drop, drops[frame]) || !isSame(aside, asides[frame])) return false;
        }
    }
    return true;
}

// Where a shell bursts on ground of these heights, counted from the target; 0 when it strikes the ant there itself, and
// not a number when it is lost.
double burst(int group, const double* ground, int start, int target, double angle, double speed) {
    constexpr double width = 2048, height = 1152, hand = 50, guard = 65;
    constexpr double halfAnt = 28, head = 95, foot = 5, tooFarBelow = 120;
    const double feet = ground[target], shell = shellOf(group).size / 2;
    Flight flight(courseOf(group), {double(start), ground[start] - hand}, angle, speed, guard);
    while (true) {
        flight.step();
        const auto [x, y] = flight.at;
        if (!flight.armed()) continue;
        if (x < 0 || x > width || y > height) return NAN;
        if (std::abs(x - target) < halfAnt && y > feet - head && y < feet - foot) return 0;
        if (y + shell >= ground[int(x)]) return std::abs(y - feet) < tooFarBelow ? x - target : NAN;
    }
}
}
