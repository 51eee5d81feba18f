/*
 * Plays the tower as a loop: it asks for a floor, fills the map from the answer, lets the fight
 * run, reports the win and takes the next floor from the reply to that report. awaitsFloor_
 * decides whether an incoming floor is opened or only replaces the data of the one being fought.
 * Questions for a floor go through request_, payments for a new life through life_, whose outcome
 * comes back in decided. level_ stays 0 until the first floor is there, and the steps after a lost
 * line depend on that.
 */
#include "game/copies/tower/endlesstowerworld.h"

#include <nlohmann/json.hpp>

#include "game/battlefield/hud.h"
#include "game/copies/tower/endlesstip.h"
#include "game/copies/tower/towervisit.h"
#include "game/data/accountdata.h"
#include "game/data/pendingchanges.h"
#include "game/net/copyserver.h"
#include "game/net/servermanager.h"
#include "game/net/vipmanager.h"
#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "game/ui/settings.h"
#include "game/ui/systemtip.h"
#include "game/ui/texttip.h"
#include "game/ui/tools.h"

namespace solvane {

namespace {

constexpr int towerMap = 209, walkingSpeed = 60;
constexpr Point antStart{200, 200};
constexpr Point bornPoints[] = {{400, 400}, {550, 300}, {600, 450},  {650, 200},
                                {700, 400}, {900, 600}, {1100, 500}, {1150, 200}};

Point anyBornPoint() { return SmallCodeTools::getRandItemInArr(bornPoints); }
// The queen is as tall as three ants: higher up her head would be outside of the picture.
Point anyHoverPoint() {
    // y grows downwards, so the larger value is the lower place: {650, 200} becomes {650, 340},
    // while {900, 600} stays as it is.
    constexpr double highest = 340;
    const Point at = anyBornPoint();
    return {at.x, std::max(at.y, highest)};
}
std::int64_t freeRelives() { return VipManager::instance().vipPowerData.endlessReliveTime; }
std::int64_t coins() { return AccountData::instance().kestuCoin(); }

}  // namespace

void EndlessTowerWorld::initialize() {
    // Which monsters a floor brings is known only after loading, so the common families and both
    // bosses are loaded beforehand.
    FileList files = TowerVisit::monsterFamilies();
    files.skeletons.insert(files.skeletons.end(),
                           {"COPYCHAR/LeienSkillEffect", "COPYCHAR/Leien", "COPYCHAR/zhunhuang"});
    files.atlases = {"COPYGAME/monsterskill2", "COPYGAME/spriteMonsterSkill", EndlessTip::atlas};
    files.map = towerMap;
    load({.files = files, .music = "Music 9"});
}

void EndlessTowerWorld::startGame() {
    switchPause = 2;
    addSelfToWorld(antStart);
    showMonsterCount();
    monsters().dieSignal.add(this, [this] { showMonsterCount(); });
    GameConfigDlg::exitSignal().add(this, [this] { goBack(); });

    // The handlers have to be in place before the question goes out, or its answer would find
    // nobody listening.
    listen();
    askFloor();
}

void EndlessTowerWorld::listen() {
    CopyServer& server = CopyServer::instance();
    server.onEndlessRelive({this, &EndlessTowerWorld::onReliveSelf});
    server.onVipFreeRelive({this, &EndlessTowerWorld::onFreeRelive});
    server.on<fromCopy::TowerMonsters>({this, &EndlessTowerWorld::onFloor});
    server.wayBack = "";  // until there is a floor, its loss is made good here
}

void EndlessTowerWorld::selfAdded(SelfCharacterCtrl& self) {
    SoloWorld::selfAdded(self);
    if (controls()) controls()->showTopInfo(false);
}

void EndlessTowerWorld::goBack() {
    CopyServer& server = CopyServer::instance();
    if (!server.isConnect() && level_ != 0) return;  // the loss of the line leads away
    // Does something only after a win that hasn't been counted yet; after a loss, or before the
    // first floor, isCounted_ is already true.
    countFloor();
    if (level_ != 0)
        server.sendEndlessResult(isWon_ ? CopyServer::WINANDBACK : CopyServer::LOSSANDBACK, level_, floor_.randNum);
    raise(Event::complete);
}

// ---- floors

void EndlessTowerWorld::askFloor() {
    CopyServer::instance().getEndlessMonsterData(
        request_.begin<fromCopy::TowerMonsters>({}, {this, &EndlessTowerWorld::floorLost}));
}

// The floor is paid for, so it is asked for once more; the first one also on a new line, where the old one has ended.
// The answer to one question may also end the wait for the other, just before it is heard.
void EndlessTowerWorld::floorLost() {
    // The first loss reads false here and leaves true behind, so a second one in a row is the
    // last. flushMonsters clears the flag, which gives each new floor its own second chance.
    const bool isLast = std::exchange(isAskedAgain_, true);
    auto goOn = [this, isLast] {
        // Looked at when this step runs, not when it was planned: a floor may have been opened in
        // between, and then there is nothing left to ask for.
        if (!awaitsFloor_) return;
        const bool isConnected = CopyServer::instance().isConnect();
        if (isLast || (!isConnected && level_ != 0)) return goBack();
        isConnected ? askFloor() : reconnect();
    };
    if (isLast) return FrameLoop::instance().post(Callback<>(this, goOn));
    PendingChanges::instance().known.addOnce(this, goOn);
}

void EndlessTowerWorld::reconnect() {
    // The new line needs its handlers and an empty wayBack again before the floor is asked for,
    // just as in startGame.
    auto connected = [this] {
        listen();
        askFloor();
    };
    // Kept as a member because each attempt of tryToConnect hands over the same callback. All
    // attempts so belong to one request, and its loss leads to goBack.
    connected_ = request_.begin<fromCopy::Login>({this, connected}, {this, &EndlessTowerWorld::goBack});
    tryToConnect();
}

void EndlessTowerWorld::tryToConnect() {
    constexpr double secondsBetween = 2;
    // A failed attempt plans the next one two seconds later. No attempts are counted here; the end
    // comes from the request that reconnect has begun.
    auto failed = [this] { after(secondsBetween, this, &EndlessTowerWorld::tryToConnect); };
    ServerManager::instance().connectCopy(ServerManager::ENDLESS, {connected_, {this, failed}}, "");
}

// Of several answers the last one counts at the server.
void EndlessTowerWorld::onFloor(const fromCopy::TowerMonsters& reply) {
    // Outside of a wait the monsters on the map stay, and only level_ and floor_ change. Later
    // reports and payments then carry the level and randNum of the newest answer.
    if (awaitsFloor_) return flushMonsters(reply.challenge_level, reply.floor);
    level_ = reply.challenge_level;
    floor_ = reply.floor;
}

void EndlessTowerWorld::flushMonsters(int level, const fromCopy::TowerFloor& floor) {
    logReply("flushMonsters",
             {{"challenge_level", level}, {"gift_level", floor.gift_level}, {"monsterArr", floor.monsterArr}});
    // From here on goBack does nothing once the line is gone, because this way back takes the
    // player out instead.
    CopyServer::instance().wayBack = "HALL";
    // Has to be set before the monsters are added, since addMonster files their species under
    // level_.
    level_ = level;
    floor_ = floor;
    isWon_ = awaitsFloor_ = isAskedAgain_ = false;
    monsters().clear();
    reopen();
    // Needs the player's ant in the world, which is why startGame adds it before asking for a
    // floor.
    SelfCharacterCtrl& self = *localController();
    self.setHp(self.maxHp());
    UILayer().updateCharHP(self.siteID(), self.hp());
    int seat = firstMonsterSeat;
    // The seat moves on even when addMonster skips a record: with an unknown species in the second
    // of three, the others still get seats 4 and 6.
    for (const std::array<int, 8>& record : floor.monsterArr) addMonster(record, seat++);
    showMonsterCount();
    switchCtrl(PLAYER);
}

void EndlessTowerWorld::addMonster(const std::array<int, 8>& record, int seat) {
    // The record has its own order, with attack before defence. The values are therefore named
    // here and handed to attr by name, not by position.
    const auto [species, attack, defence, luck, agility, damage, armour, blood] = record;
    const CopyMonsterRole* role = CopyMonsterRoleList::instance().getRoleBySpieceType(species);
    if (!role) return;
    MonsterData data(*role);
    data.attr = {
        .defence = defence, .attack = attack, .agility = agility, .luck = luck, .armour = armour, .damage = damage};
    data.blood = blood;
    if (species == Species::zhunhuang || species == Species::leien) {
        data.isfly = species == Species::leien;
        // Only leien flies and gets a place in the air; zhunhuang stands on one of the ground
        // points.
        const Point at = data.isfly ? anyHoverPoint() : anyBornPoint();
        if (const Ref<BossCtrl> boss = monsters().spawnBoss(data, seat, at))
            boss->setAttackSkill(data.isfly ? LeienBossCtrl::NORMALSKILL : int{ZhunHuangBossCtrl::hangFire});
    } else {
        // FloorBoxes shows this species in the floor's window later. If a floor mixes species, the
        // last one added remains; bosses are not noted.
        TowerVisit::instance().met[level_] = species;
        data.move_speed = walkingSpeed;
        monsters().spawn(data, seat, anyBornPoint());
    }
}

void EndlessTowerWorld::showMonsterCount() { showLeftNumText("leftMonster", monsters().living()); }

void EndlessTowerWorld::monstersTurn() {
    // Each queen takes a new random place before the base class plays the turn, so her attack
    // starts from there.
    for (const Ref<IMonsterCtrl>& monster : monsters().all()) {
        if (auto* queen = dynamic_cast<LeienBossCtrl*>(monster.get())) queen->setPosition(anyHoverPoint());
    }
    SoloWorld::monstersTurn();
}

// Webs and stings hurt here, and leave no bad state.
void EndlessTowerWorld::monsterAttackHandle(const std::string&, IMonsterCtrl& attacker) {
    SoloWorld::monsterAttackHandle(std::string(IMonsterCtrl::ATTACK), attacker);
}

void EndlessTowerWorld::ended(bool win) {
    isWon_ = win;
    // A loss is marked as counted at once, so countFloor passes over it; a win stays open until it
    // is reported.
    isCounted_ = !win;
}

// When the server is told of it.
void EndlessTowerWorld::countFloor() {
    // Both ways out of the tip come through here, and the exchange lets only the first of them
    // report the win.
    if (std::exchange(isCounted_, true)) return;
    MissionReport::instance().report(MissionReport::towerFloorWon);
    // A gift is expected only on the very floor that carries it: with gift_level 10, winning floor
    // 10 counts and floor 9 doesn't.
    if (floor_.gift_level == level_) CopyServer::instance().expectGift();
}

void EndlessTowerWorld::showTip() {
    auto goOn = [this] {
        scene().setDark(false);
        countFloor();
        // Set before the result is sent: if its reply is lost, floorLost goes on only while this
        // is true, and onFloor then opens the floor it gets.
        awaitsFloor_ = true;
        CopyServer::instance().sendEndlessResult(
            CopyServer::WINANDNEXT, level_, floor_.randNum,
            request_.begin<fromCopy::TowerNext>({this, &EndlessTowerWorld::onWinAndGoNext},
                                                {this, &EndlessTowerWorld::floorLost}));
    };
    scene().setDark(true);
    add(make<EndlessTip>(level_, floor_, Callback<>(this, goOn), Callback<>(this, &EndlessTowerWorld::goBack)));
}

void EndlessTowerWorld::onWinAndGoNext(const fromCopy::TowerNext& reply) {
    logReply("onWinAndGoNext", {{"flag", reply.flag}, {"challenge_level", reply.challenge_level}});
    // Only 0 means success, and then the next floor is already in this reply, so askFloor isn't
    // needed. Any other flag ends the visit.
    if (reply.flag != 0) {
        TextTip::instance().showByLang("endlessNextFail");
        return goBack();
    }
    flushMonsters(reply.challenge_level, reply.floor);
}

// ---- after a loss

void EndlessTowerWorld::askRelive() {
    // Read once, so that the text of the question and the step behind its button are of the same
    // kind.
    const bool isFree = freeRelives() > 0;
    const std::string question = isFree ? LangManager::t("vipReliveInEndless", {freeRelives()})
                                        : LangManager::t("reliveTip", {TowerVisit::instance().ReliveCost});
    SystemTip::instance().showSystemAlert(
        question + "\n" + LangManager::t("endlessLoss"),
        {this, isFree ? &EndlessTowerWorld::reliveFree : &EndlessTowerWorld::relivePaid},
        {this, &EndlessTowerWorld::goBack});
}

void EndlessTowerWorld::reliveFree() {
    // The balance is handed over as a function, not as a number, so that it can be read anew at a
    // later time.
    life_.pay(&freeRelives, [this] {
        CopyServer::instance().vipFreeRelive(level_, floor_.randNum, life_.reply<fromCopy::TowerFreeRelive>());
    });
}

void EndlessTowerWorld::relivePaid() {
    // At a cost of 10, a player with 10 coins may go on, and one with 9 is led out without asking
    // the server.
    if (coins() < TowerVisit::instance().ReliveCost) {
        TextTip::instance().showByLang("kestybz");
        return goBack();
    }
    life_.pay(&coins, [this] {
        CopyServer::instance().endlessRelive(level_, floor_.randNum, life_.reply<fromCopy::TowerRelive>());
    });
}

void EndlessTowerWorld::onFreeRelive(const fromCopy::TowerFreeRelive& reply) {
    if (reply.flag != 0) TextTip::instance().showByLang("vipReliveFail");
    life_.answered(reply.flag == 0);
}

void EndlessTowerWorld::onReliveSelf(const fromCopy::TowerRelive& reply) {
    logReply("onReliveSelf", {{"flag", reply.flag}});
    // Only a refusal during an open payment leaves the tower here; any other reply is passed to
    // life_ as granted or not.
    if (reply.flag == 0 || !life_.isOpen()) return life_.answered(reply.flag == 0);
    TextTip::instance().showByLang("kestubz");
    goBack();
}

void EndlessTowerWorld::decided(bool isGranted) {
    // An outcome that comes when the fight is running again, or after a win, changes nothing.
    if (!isOver() || isWon_) return;
    if (!isGranted) return askRelive();
    SystemTip::instance().reset();  // a late answer finds the question asked again
    // The fight goes on where it stopped: unlike flushMonsters, this clears no monsters, and those
    // left keep their seats.
    reliveSelfPlayer();
    reopen();
    switchIn(2, {this, [this] { switchCtrl(PLAYER); }});
}

}  // namespace solvane
