/*
 * Plays one stage for one player on top of SoloWorld. initialize() takes the stage from CopyList
 * and loads its scenery; startGame() connects the signals, puts the fighters in place and gives
 * the first turn away. Monsters come from the rows of the stage that waves_ lets through in
 * beforeSwitch(), and each defeat that counts lowers allMonsters_. ended() and endShown() lead a
 * win to the cards of prize_ and a loss to the countdown of relive_, from which onRelived() takes
 * the run up again.
 */
#include "game/copies/single/copygameworld.h"

#include <algorithm>
#include <cmath>

#include "game/battle/sounds.h"
#include "game/battlefield/hud.h"
#include "game/copies/single/eggctrl.h"
#include "game/monsters/monsterfactory.h"
#include "game/net/copyserver.h"
#include "game/net/servermanager.h"
#include "game/shell/assets.h"
#include "game/shell/missionreport.h"
#include "game/ui/guidehooks.h"
#include "game/ui/texttip.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"

namespace solvane {
namespace {

constexpr int firstMap = 201, eggMap = 202, gateMap = 204, mirrorMap = 206;

struct Scenery {
    FileList files;
    const char *music, *portrait;
};

// Cities without a case of their own get the worm's scenery. The map and what depends on it are
// added by initialize().
Scenery sceneryOf(int cpid) {
    if (cpid == 2) {
        return {{{"COPYGAME/badstate", "COPYGAME/monsterskill2"}, {"COPYCHAR/spider"}, {}}, "Music 14", "s2"};
    }
    if (cpid == 3) {
        return {{{"COPYGAME/spriteMonsterSkill"}, {"COPYCHAR/sprite"}, {}}, "Music 11", "wizard"};
    }
    return {{{}, {"COPYCHAR/worm"}, {}}, "Music 11", "120x120毛虫1"};
}

// A whole number from 0 to most - 1, given that next() stays below 1.
double randomBelow(int most) { return std::floor(Random::instance().next() * most); }

}  // namespace

// The blinking gate of map 204. Its origin is its middle.
class StoneGate : public Picture {
  public:
    static constexpr const char* file = "COPYGAME/stone";  // has been loaded

    StoneGate() : Picture(Assets::sAsset().texture("stone")) {
        centrePivot();
        Assets::positionDisplay(*this, "map204", "stonedoor");
        // One blink takes about 31 frames (2π / 0.2). The sine is below zero for half of them,
        // which max() turns into a gate that can't be seen.
        onFrame().add(this, "blink", [this] {
            setAlpha(std::max(0.0, std::sin(count_)));
            count_ += 0.2;
        });
    }
    bool bars(const Node& ant) const { return ant.x() + ant.width() >= x(); }  // it stands in the gate, or behind it

  private:
    double count_ = 0;
};

bool CopyGameWorld::isEggStage() const { return copyData_->mapid == eggMap; }
// Goes by city, difficulty and stage, not by mirrorMap, which only decides where addPlayer() puts
// the ant.
bool CopyGameWorld::isMirrorStage() const {
    return copyData_->cpid == 2 && copyData_->difficulty == 2 && copyData_->stage == 5;
}
bool CopyGameWorld::allowsAutoFight() const { return copyData_->cpid != 1 || copyData_->cpdtlid != 6; }

// ---- start

void CopyGameWorld::initialize() {
    // Kept in a member, so that the run stays with its stage even if CopyList moves on to another.
    copyData_ = CopyList::instance().currentCopyData;
    if (!copyData_) return Navigator::instance().show("HALL");
    Scenery city = sceneryOf(copyData_->cpid);
    city.files.map = copyData_->mapid;
    city.files.atlases.push_back(CopyGameTips::atlas);
    if (copyData_->mapid == gateMap) city.files.pictures.push_back(StoneGate::file);
    load({city.files, city.music, cityScreen(copyData_->cpid), true});
}

void CopyGameWorld::startGame() {
    ServerManager::instance().connectCopy(ServerManager::DUPLICATE, {&relive_, &ReliveControl::askFreeRelives}, "");
    // Losing the line doesn't end the run: the waves are played here, and ReliveControl connects
    // again when a life is paid for.
    CopyServer::instance().socketSignal.add(this, [](const std::string& news) {
        if (news == BaseServer::CLOSE) TextTip::instance().showByLang("netSafetyError");  // and the run goes on
    });
    relive_.reliveSignal.add(this, &CopyGameWorld::onRelived);
    // waves_ hears of every death reported here, but only monsters whose influ_through isn't 0
    // lower the number shown.
    monsters().dieSignal.add(this, "count", [this](IMonsterCtrl& monster) {
        waves_.died(monster.data().roleid);
        if (monster.data().influ_through != 0) countDefeat();
    });
    if (TimerMinute* clock = controls() ? controls()->minute() : nullptr) {
        clock->startMinute(copyData_->powerTips);
        clock->timeoverSignal.add(this, "time", [this] { gameOver(false); });
    }
    addPlayer();
    if (copyData_->mapid == gateMap) stoneGate_ = scene().getMap().add(make<StoneGate>());
    if (isMirrorStage()) {
        // The copy starts at x 200, 400, 600 or 800.
        selfMirror_ = CopyGameRobotCtrl::addRobotToWorld(*this, {200 + 200 * randomBelow(4), 100});
        addFighter(*selfMirror_, 1);
    }
    allMonsters_ = std::max(0, toInt(copyData_->taskContent));
    showLeftNumText();
    // With eggs or the mirror the player begins, otherwise the monsters do.
    switchCtrl(isMirrorStage() || isEggStage() ? PLAYER : MONSTER);
    greetNewcomer();
    explainStage();
}

void CopyGameWorld::addPlayer() {
    if (copyData_->mapid == mirrorMap) return addSelfToWorld({725, 300});
    if (isEggStage()) {
        scene().camera().zoomFocus(1.333);
        if (controls()) controls()->hideVersus();
        return addSelfToWorld({340, 800});
    }
    addSelfToWorld({500, 300});
    if (!isMirrorStage()) showPortrait(sceneryOf(copyData_->cpid).portrait);
}

void CopyGameWorld::greetNewcomer() {
    // The greeting comes once: pos moves on to "mission" here, so the next stage finds another
    // value.
    if (_guideOptionsData().pos != "copyGame") return;
    _guideOptionsData().pos = "mission";
    TextTip::instance().showByLang("guide19");
    MissionReport& missions = MissionReport::instance();
    missions.report(MissionReport::guidedCopyStarted, 0, 11);
    missions.report(MissionReport::guidedCopyStarted, 0, 15);
    // A grade below 0 means that the stage hasn't been won yet.
    if (copyData_->owner_grade < 0) missions.report(MissionReport::stageCleared, 0, 1);  // now he has
}

// Until it is won, a stage that isn't won by shooting all monsters says how it is.
void CopyGameWorld::explainStage() {
    constexpr double toRead = 2.5;  // seconds
    const bool isSpecial = isEggStage() || isMirrorStage() || copyData_->mapid == gateMap;
    if (!isSpecial || copyData_->owner_grade >= 0) return;
    TextTip::instance().show(copyData_->winCondition);
    after(toRead, this, [this] { TextTip::instance().show(copyData_->taskTips); });
}

// ---- waves

void CopyGameWorld::beforeSwitch() {
    for (const CopyMonster& row : copyData_->monsterList) {
        // waves_ decides whether a row is due; a row it doesn't take is offered again at the next
        // switch.
        if (waves_.take(row)) flushMonsters(row);
    }
}

void CopyGameWorld::flushMonsters(const CopyMonster& row) {
    const CopyMonsterRole* role = CopyMonsterRoleList::instance().getRoleById(row.roleid);
    if (!role) return logLine(LogLevel::error, "CopyGameWorld", "no role " + std::to_string(row.roleid));
    // Drawn once for the whole row; spawn() then spreads its monsters by their place.
    const Point at = birthPoint(row);
    for (int place = 0; place < row.produce_num; ++place) spawn(MonsterData(*role), at, place);
    // Compares addresses, so the row must be the one in monsterList and not a copy of it.
    if (&row == &copyData_->monsterList.front() && !isEggStage()) playCloud(at);
}

// Another one of the row's, if a monster lies there dying.
Point CopyGameWorld::birthPoint(const CopyMonster& row) {
    // Only dying monsters block a point, and only by x: one at 350 blocks 300, one at 360 doesn't.
    // Living ones are no hindrance.
    const auto isTaken = [&](Point at) {
        constexpr double room = 60;
        return std::ranges::any_of(monsters().all(), [&](const Ref<IMonsterCtrl>& monster) {
            return monster->isDie() && std::abs(monster->monster().x() - at.x) < room;
        });
    };
    // A row without points gets an x from 100 to 1423.
    const Point drawn = row.getRandomBronpoint().value_or(Point{100 + randomBelow(1324), 100});
    const auto free = std::ranges::find_if_not(row.bornPoints, isTaken);
    // The drawn point wins if it is free, else the first free one of the row. If all are taken,
    // the drawn one is used all the same, so a monster is never held back.
    return isTaken(drawn) && free != row.bornPoints.end() ? *free : drawn;
}

// The `place`-th of its wave: a little behind the others, and a little faster.
void CopyGameWorld::spawn(MonsterData data, Point at, int place) {
    if (data.remake == MonsterFactory::egg) {
        // Counts from 1 to places and starts again at 1, so a further egg takes up a number used
        // before.
        eggNum_ = eggNum_ % EggCtrl::places + 1;
        EggCtrl::lay(monsters(), data, eggNum_, at)->collectedSignal.add(this, [this] {
            countDefeat();
            // Collecting the last egg ends the stage at once, without waiting for the turn to
            // change.
            if (isWon()) gameOver(true);
        });
        return;
    }
    // The first of a wave gets 50, the third 70.
    data.move_speed = 50 + 10 * place;
    // The seat is used up even when no monster comes of it, so numbers may have gaps but don't
    // repeat.
    const Ref<MonsterCtrl> monster = monsters().spawn(data, ++lastSeat_, at);
    if (!monster) return;
    monster->firstShowRunAction = false;
    MonsterBass& body = monster->monster();
    // With a width of 80, the third of a wave stands 80 to the left of the point.
    body.setX(at.x - place * half(body.width()));
    const std::string stand = "monster" + std::to_string(data.spiece_type);
    // On the first map a place laid out for this kind of monster replaces the x set above, so this
    // has to come later.
    if (copyData_->mapid == firstMap && Assets::findPosition("map201", stand))
        Assets::positionDisplay(body, "map201", stand);
    body.jump();
}

void CopyGameWorld::countDefeat() {
    // Stops at 0, since taskContent and the monsters that really come are separate data and
    // needn't agree.
    allMonsters_ = std::max(0, allMonsters_ - 1);
    showLeftNumText();
}

void CopyGameWorld::showLeftNumText() {
    const char* key = isEggStage() ? "lastCount" : isMirrorStage() ? "robotSelf" : "leftMonster";
    SoloWorld::showLeftNumText(key, allMonsters_);
}

// ---- turns

bool CopyGameWorld::isWon() { return SoloWorld::isWon() && (!selfMirror_ || selfMirror_->isDie()); }

void CopyGameWorld::myCtrlStartInit(bool started) {
    SoloWorld::myCtrlStartInit(started);
    if (started && isEggStage()) localController()->usePlane();
}

void CopyGameWorld::monstersTurn() {
    // Comes first because the damage may kill the player; then the game is over and nobody may
    // take a turn.
    hitStoneGate();
    if (isOver()) return;
    // The copy takes the place of the waves: neither waves_ nor the base's turn runs on this
    // stage.
    if (selfMirror_) {
        scene().camera().swapFocus(selfMirror_->character());
        return selfMirror_->ctrlStart(true);
    }
    waves_.monstersTurnBegun();
    SoloWorld::monstersTurn();
}

void CopyGameWorld::hitStoneGate() {
    SelfCharacterCtrl& self = *localController();
    if (!stoneGate_ || !stoneGate_->bars(*self.character())) return;
    // With 1000 hp at most, each turn begun at the gate costs 100, however little is left.
    hurt().dropHpByChar(self, self.maxHp() / 10);
    self.playCry();
}

void CopyGameWorld::slottingCompleteSignalHandle(int seat, Landing& landing) {
    // The copy must count its own shot before the base handles the landing.
    if (selfMirror_ && seat == selfMirror_->siteID()) selfMirror_->countShoot(landing);
    SoloWorld::slottingCompleteSignalHandle(seat, landing);
}

// The copy heals itself.
void CopyGameWorld::addHp(int seat, int amount) {
    if (seat == ownSeat()) SoloWorld::addHp(seat, amount);
}

void CopyGameWorld::dieSignalHandle(int seat, const std::string& how) {
    if (seat != ownSeat()) countDefeat();
    SoloWorld::dieSignalHandle(seat, how);
}

// ---- end

void CopyGameWorld::ended(bool win) {
    // Won or lost, the copy must not go on acting after the end.
    if (selfMirror_) selfMirror_->ctrlStart(false);
    if (!win) return;
    after(isEggStage() ? 0 : beforeClip, this, [] { battleSound("sound 27"); });
    // Asked now and shown in endShown(), so the answer has the time between to arrive. A loss asks
    // for nothing.
    prize_.ask(copyData_, CopyPrize::getGrade(timePass()));
}

void CopyGameWorld::endShown(bool win) {
    const Callback<> leave{this, &CopyGameWorld::backToMap};
    if (!win) {
        relive_.startCountdown(leave);
        // A run can also be lost alive, when the time is up; then there is no life to buy, and the
        // tips say so.
        return showTips(localController()->hp() <= 0 ? CopyGameTips::RELIVEMODE : CopyGameTips::LOST);
    }
    // Runs when the cards are done or the prize has failed; a win without any card goes straight
    // to `leave`.
    auto offerNext = [this, leave] {
        const Ref<CountDownTimer> countdown = CountDownTimer::show(*this, 10, leave);
        countdown->setY(countdown->y() + 150);
        showTips(CopyGameTips::WIN);
    };
    prize_.show(*this, {this, offerNext}, leave);
}

void CopyGameWorld::showTips(CopyGameTips::State state) {
    tips_ = make<CopyGameTips>(state);
    tips_->reliveSignal.add(&relive_, &ReliveControl::showReliveDlg);
    add(tips_);
}

void CopyGameWorld::onRelived() {
    tips_->dispose();
    // The world must be open again before the player is put back and a turn is given out.
    reopen();
    reliveSelfPlayer();
    // Who died in the monsters' turn gets the next one himself. Who died in his own turn, by his
    // own shot for instance, has used it, and afterPlayer() says who follows. Against the mirror
    // it is afterPlayer() in both cases.
    switchCtrl(currentCtrl() == MONSTER && !selfMirror_ ? PLAYER : afterPlayer());
}

void CopyGameWorld::backToMap() { Navigator::instance().show(cityScreen(copyData_->cpid)); }

}  // namespace solvane
