/*
 * Plays a turn in the player's place: startShoot schedules the props after 500 ms and the shot
 * after 3000 ms, and meanwhile moves the ant. On foot it picks a random target and the turn ends
 * in a shot at it; a plane walks toward an egg, then advance searches a route until shoot hands
 * the result to the flight. ctrl_, target_ and route_ carry the turn from one step to the next.
 * The delayed steps test ctrl_ and its world again, because either may be gone by then.
 */
#include "game/battle/autofight.h"

#include <cmath>

#include "game/battle/battlescene.h"
#include "game/battle/battleviews.h"
#include "game/battle/igameworld.h"
#include "game/battle/selfcharacterctrl.h"
#include "game/data/playerdatalist.h"
#include "game/shell/lang.h"
#include "game/shell/mathhelper.h"
#include "game/shell/timepiece.h"
#include "game/ui/tools.h"
#include "platform/base/numbers.h"
#include "platform/display/display.h"
#include "platform/tween/tween.h"

namespace solvane {
namespace {
constexpr int goodsAfter = 500, shotAfter = 3000, cardAfter = 2000;  // ms

constexpr double fewSteps = 80;  // points that everybody can walk beside a flight
}  // namespace

AutoFightManager& AutoFightManager::instance() { return Client::of<AutoFightManager>(); }

void AutoFightManager::setBTUILLayer(Group* layer) { layer_ = Ref<Group>(layer); }

void AutoFightManager::startShoot(SelfCharacterCtrl& ctrl) {
    if (!isRunning || !ctrl.isCtrl() || ctrl.isDie()) return;
    ctrl_ = Ref<SelfCharacterCtrl>(&ctrl);
    // Timers, route and target of an earlier turn go first, or an old shot could still come due in
    // this one.
    dropSteps();
    plays.dispatch();
    Timepiece::instance().addDelayCall(goodsAfter, this, &AutoFightManager::useGoods);
    Timepiece::instance().addDelayCall(shotAfter, this, &AutoFightManager::shoot);
    if (ctrl.isPlane()) {
        stepToEgg();
        joinClock();
    } else {
        chooseTarget();
        stepBack();
    }
    // The caption is built once and stays over later turns until hideCaption or stop. Without a
    // layer the turn is played all the same.
    if (caption_ || !layer_) return;
    caption_ = make<TextBox>(600, 100, LangManager::t("autoFightTip"), 70, 0xD9791C);
    caption_->setBold(true);
    caption_->setFit(TextBox::Fit::shrink);
    caption_->setEffects(UITools::getGlowFilter());
    tween(caption_.get(), 1).delay(2).to(Prop::alpha, 0.3);  // ants fight behind it
    caption_->setTouchable(false);
    caption_->setPosition((stageWidth - 600) / 2, (stageHeight - 100) / 2);
    layer_->add(caption_);
}

void AutoFightManager::stop() {
    isRunning = false;
    dropSteps();
    hideCaption();
    ctrl_ = nullptr;
}

// Leaves ctrl_ and caption_ alone, so startShoot can call it right after setting ctrl_.
void AutoFightManager::dropSteps() {
    Timepiece::instance().removeFun(this, &AutoFightManager::useGoods, Timepiece::DELAY);
    Timepiece::instance().removeFun(this, &AutoFightManager::shoot, Timepiece::DELAY);
    leaveClock();
    route_.reset();
    target_ = nullptr;
}

void AutoFightManager::hideCaption() {
    if (caption_) caption_->dispose();
    caption_ = nullptr;
}

std::vector<ICharacter*> AutoFightManager::targets() const {
    std::vector<ICharacter*> foes;
    BattleScene& scene = ctrl_->gameworld()->scene();
    const int team = selfData().team;
    for (int i = 0; i < scene.charatersLayer().count(); ++i) {
        auto* body = dynamic_cast<ICharacter*>(scene.charatersLayer().at(i));
        ICharacterCtrl* ctrl = body ? body->icharacterCtrl() : nullptr;
        if (!ctrl || !ctrl->canBeHurt()) continue;
        auto player = PlayerDataList::instance().getDataBySiteID(ctrl->siteID());
        const bool isAnt = dynamic_cast<Character*>(&body->node()) != nullptr;
        // An ant without player data stays in the list unless it is local, since its team can't be
        // compared.
        if (isAnt && (ctrl->isLocal() || (player && player->team == team))) continue;
        foes.push_back(body);
    }
    // What stands behind the ground is taken without asking for a controller, so users of the list
    // must not count on icharacterCtrl() here.
    for (int i = 0; i < scene.mapBackCharatersLayer().count(); ++i) {
        if (auto* body = dynamic_cast<ICharacter*>(scene.mapBackCharatersLayer().at(i))) foes.push_back(body);
    }
    return foes;
}

void AutoFightManager::chooseTarget() {
    const std::vector<ICharacter*> all = targets();
    target_ = nullptr;
    if (all.empty()) return;
    // A fraction times the count, cut to an index: 0.6 of 4 candidates is 2.4, thus entry 2.
    // next() has to stay below 1.
    const auto chosen = static_cast<std::size_t>(Random::instance().next() * static_cast<double>(all.size()));
    target_ = Ref<Node>(&all[chosen]->node());
}

// The gap keeps its sign, own x minus target x. Own 540 and target 500 pass on 40; at 650 the gap
// of 150 is over 100 and the ant stays.
void AutoFightManager::stepBack() {
    auto* target = dynamic_cast<ICharacter*>(target_.get());
    if (!target || !ctrl_->gameworld()->autoFightStepsBack()) return;
    const int gap = cutToInt(ctrl_->character()->x() - target->position().x);
    if (std::abs(gap) <= 100) ctrl_->moveInAutoFight(gap);
}

// ---- Whoever flies hunts for eggs, and collects what he touches.

std::vector<Point> AutoFightManager::eggs() const {
    std::vector<Point> places;
    for (const ICharacter* egg : targets()) places.push_back(egg->position());
    return places;
}

void AutoFightManager::stepToEgg() {
    const Terrain& map = ctrl_->gameworld()->scene().terrain();
    if (const auto way = walkToGoal(map, ctrl_->character()->position(), eggs(), fewSteps))
        ctrl_->moveInAutoFight(cutToInt(*way));
}

void AutoFightManager::advance(double) {
    if (!ctrl_ || !ctrl_->gameworld() || ctrl_->status() == CharacterCtrl::MOVE) return;
    const Terrain& map = ctrl_->gameworld()->scene().terrain();
    // The search starts from where the ant stands, so it is built only after the walk has ended,
    // and then thinks one step further a frame.
    if (!route_) route_.emplace(map, ctrl_->character()->position(), eggs(), fewSteps);
    route_->think();
}

// ---- props and shot

void AutoFightManager::useGoods() {
    if (!ctrl_ || !ctrl_->gameworld() || !ctrl_->isCtrl()) return;
    std::vector<int> skills;
    for (const CarriedSkill& skill : BattleLoadout::instance().skills()) {
        if (skill.disabled) continue;
        // Healing is kept out of the pool for the shot and used at once at 30 percent or less: 300
        // of 1000 qualifies, 301 does not.
        if (StaticFightGoods::healthFrom(skill.id) == 0) {
            skills.push_back(skill.id);
        } else if (ctrl_->hp() * 100 <= ctrl_->maxHp() * 30) {
            ctrl_->useSkillById(skill.id);
        }
    }
    if (ctrl_->isPlane()) return;  // it strikes nobody
    ctrl_->gameworld()->UILayer().fireBomb();
    // First a pair that goes well together, in this order; then whatever the points allow.
    static constexpr int rules[4][2] = {{1, 3}, {0, 3}, {2, 1}, {2, 0}};
    const auto& rule = rules[MathHelper::randomWithinRange(0, 3)];
    int done = 0;
    // A match starts the walk again at 0, since the partner may stand earlier in the list. Once
    // both are used, a last pass tries the skills in order while the points cover the cheapest
    // one. If the pair stays incomplete, that pass doesn't happen.
    for (std::size_t i = 0; i < skills.size();) {
        if (ctrl_->actionPoint() < GoodsList::instance().getMyFightGoodsMinActionPoint()) return;
        const bool isNext = done < 2 && skills[i] == rule[done];
        if (isNext || done == 2) ctrl_->useSkillById(skills[i]);
        if (isNext) ++done;
        i = isNext ? 0 : i + 1;
    }
}

// Leaving the clock first ends the search, so next() is asked of a route that no longer changes.
// Without a route target_ decides, which is null if there was nobody to choose.
void AutoFightManager::shoot() {
    leaveClock();
    if (!ctrl_ || !ctrl_->gameworld()) return;
    if (route_) return ctrl_->flyInAuto(route_->next());
    ctrl_->shootTargetInAuto(dynamic_cast<ICharacter*>(target_.get()));
}

void AutoFightManager::autoTurnPocket(Callback<> draw) {
    if (isRunning) Timepiece::instance().addDelayCall(cardAfter, this, [draw] { draw(); });
}

}  // namespace solvane
