/*
 * Gives a monster its sounds, its drawn direction and its missiles from a table looked up by
 * species. setStatus plans the shot that belongs to an attack, and awaitsShot_ then decides which
 * event ends the status: the end of the animation, through onAnimationComplete, or that of the
 * shot, through shootComplete. Eyes need both in a row, as their shot leaves only when the
 * attack's animation is over.
 */
#include "game/monsters/monster.h"

#include "game/battle/battlescene.h"
#include "game/battle/igameworld.h"
#include "game/monsters/animations.h"
#include "game/monsters/monsterctrl.h"
#include "game/monsters/shells.h"

namespace solvane {

struct SpeciesFacts {
    struct Sounds {
        std::string_view move{}, attack{}, dizzy{}, angel{};
    };
    int type = 0;
    bool isDrawnFacingRight = false;
    Sounds sounds{};
    const Launch* launch = nullptr;  // of "attack"
    double launchAfter = 0;          // seconds
};

namespace {

// The table's rows hold pointers to some of these, so they have to live as long as the program.
// Members that aren't named keep the defaults of Launch.
constexpr Launch spittle{.shell = &Shell::SpittleBullet, .sound = "sound 35"};
constexpr Launch stone{.shell = &Shell::StoneBullet, .lobs = true};
constexpr Launch fireBall{.shell = &Shell::FireBallBullet, .lobs = true};
constexpr Launch boulder{.shell = &Shell::TouShiCheBullet, .from = {-30, -100}, .lobs = true};
constexpr Launch web{.shell = &Shell::CobWebBullet, .above = 20, .sound = "sound 41"};
constexpr Launch glance{.shell = &Shell::EyeBullet, .from = {0, 0}, .ahead = 0, .elevation = 70, .leans = false};
constexpr Launch breath{.shell = &Shell::DragonBullet,
                        .from = {-200, -150},
                        .ahead = 0,
                        .elevation = 0,
                        .leans = false,
                        .sound = "sound 33"};

constexpr SpeciesFacts::Sounds crawler{"sound 31", "sound 29", "", "sound 32"};
constexpr SpeciesFacts::Sounds guard{"Zhizhushouwei_move", "Zhizhushouwei_attack", "Zhizhushouwei_dizzy",
                                     "Zhizhushouwei_angel"};
constexpr bool left = false, right = true;

// Sounds come in the order move, attack, dizzy, angel, and an empty one names no sound. The worm,
// for instance, has none for its attack and throws its spittle 0.7 seconds into it.
constexpr SpeciesFacts allSpecies[] = {
    {1, left, crawler},
    {3, left, crawler},
    {Species::worm, left, {"sound 31", "", "", "sound 32"}, &spittle, 0.7},
    {5, left, {"", "sound 33"}},
    {6, left, {"", "sound 33"}},
    {Species::archer, left, {"", "Zhizhusheshou_attack", "Zhizhusheshou_dizzy", "Zhizhushouwei_angel"}, &stone, 1.2},
    {10, left, guard},
    {Species::spy, right, {"Zhizhucike_move", "Zhizhucike_attack", "Zhizhucike_dizzy", "Zhizhucike_angel"}},
    {Species::weaver, left, guard},
    {Species::wizard, right, {}, &fireBall, 2.6},
    {17, right},
    {Species::bloodWizard, right},
    {20, right},
    {Species::catapult, right, {}, &boulder, 0.5},
    {Species::dragon, left, {"", "dragon_fire_ball", "dragon_attacked", "dragon_die"}, &breath, 1.2},
};

const SpeciesFacts& factsOf(int type) {
    // For a type that the table doesn't list: drawn facing left, no sounds, no launch. It is
    // static because Monster keeps a reference to what this returns.
    static constexpr SpeciesFacts plain;
    const auto* found = std::find_if(std::begin(allSpecies), std::end(allSpecies),
                                     [type](const SpeciesFacts& facts) { return facts.type == type; });
    return found == std::end(allSpecies) ? plain : *found;
}

}  // namespace

Monster::Monster(const Ref<Group>& figure, const MonsterData& data)
    : MonsterBass(figure, data, factsOf(data.spiece_type).isDrawnFacingRight),
      species_(factsOf(data.spiece_type)),
      isEye_(dynamic_cast<EyeAnimation*>(figure.get()) != nullptr) {}

// These two play the attack's animation, while status() keeps the real name, by which the
// controller and soundOf tell them apart.
std::string_view Monster::labelOf(std::string_view status) const {
    return status == MonsterCtrl::ATTACK_PALSY || status == MonsterCtrl::ATTACK_CHAIN ? MonsterCtrl::ATTACK : status;
}

std::string_view Monster::soundOf(std::string_view status) const {
    if (status == MonsterCtrl::MOVE) return species_.sounds.move;
    if (status == MonsterCtrl::ATTACK || status == MonsterCtrl::ATTACK_CHAIN) return species_.sounds.attack;
    if (status == MonsterCtrl::ATTACK_PALSY) return "sound 38";
    if (status == MonsterCtrl::DIZZY) return species_.sounds.dizzy;
    return status == MonsterCtrl::ANGEL ? species_.sounds.angel : "";
}

void Monster::setStatus(std::string_view status) {
    // Has to come first: it counts up the statuses, and whatever later plans is tied to the count
    // at that moment. A shot planned before it would be dropped with the last status.
    MonsterBass::setStatus(status);
    const bool attacks = status == MonsterCtrl::ATTACK;
    awaitsShot_ = true;
    if (status == MonsterCtrl::ATTACK_CHAIN) {
        later(0.7, {this, [this] { fire(web); }});
    } else if (attacks && species_.type == Species::bloodWizard) {
        later(1.2, {this, &Monster::curse});
    } else if (attacks && species_.launch) {
        later(species_.launchAfter, {this, [this] { fire(*species_.launch); }});
        // The dragon's attack ends with its animation, although it launches something too.
        awaitsShot_ = species_.type != Species::dragon;
    } else {
        awaitsShot_ = false;
    }
}

void Monster::curse() {
    // The animation doesn't end this status, so without a target it is reported here; otherwise
    // the turn would go on waiting for an effect that never starts.
    if (!target()) return report();
    showOnTarget(make<AnimationBullet>(*target(), AnimationBullet::XueSpriteWizardBullet));
}

void Monster::onAnimationComplete() {
    if (awaitsShot_) return;
    // Returns without a report, which follows from shootComplete when the glance has ended.
    if (isEye_ && status() == MonsterCtrl::ATTACK) return fire(glance);
    report();
}

void Monster::shootComplete() {
    ctrl()->gameworld()->scene().cameraFocusCtrlByTouch(true);
    // In the remaining case the animation reports the status, and here only the camera is given
    // back.
    if (awaitsShot_ || isEye_) report();
}

}  // namespace solvane
