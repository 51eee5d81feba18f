/*
 * Seats the players of a room, lets the own player choose what to take along and say "ready", and
 * leads into the fight. initialize binds the server's messages before it lets them flow, then
 * loads the pictures; build makes the view and catches up from the shared PlayerDataList and from
 * early_. A start message leads through loadMap to the fight, in most cases by way of a report to
 * the server and its answer. On that way isMapComing_ keeps the buttons shut, and silence_ hangs
 * up when the server says no more.
 */
#include "game/hall/btroom.h"

#include "game/battlefield/hooks.h"
#include "game/battlefield/talk.h"
#include "game/data/allroomdata.h"
#include "game/data/playerdatalist.h"
#include "game/data/valuewire.h"
#include "game/gateway/remoting.h"
#include "game/hall/btskilldlg.h"
#include "game/hall/fightmap.h"
#include "game/net/battleserver.h"
#include "game/net/vipmanager.h"
#include "game/shell/application.h"
#include "game/shell/assets.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/randomnum.h"
#include "game/shell/staticstring.h"
#include "game/ui/blockers.h"
#include "game/ui/dimming.h"
#include "game/ui/doors.h"
#include "game/ui/guidehooks.h"
#include "game/ui/layoututil.h"
#include "game/ui/screenconstants.h"
#include "game/ui/soundmanager.h"
#include "game/ui/tools.h"
#include "platform/display/display.h"

namespace solvane {

namespace {
// Indices into start_, whose buttons addButtons fills in this same order.
enum StartButton { start, ready, cancel };

int ownSeat() { return selfData().siteID; }
}  // namespace

void BtRoom::initialize() {
    DisableAll::instance().setEnabled(false);
    const RoomEntryRecord& room = BattleServer::instance()._btRoomOptionsData;
    // Type 0 is a duel with two seats, other types get four. It also serves as a number: onReady
    // and onStartRobot want more than type_ players or robots, so one for 0 and two for 1.
    PlayerDataList::instance().pk_type = type_ = room.pk_type;
    PlayerDataList::instance().fightMode = mode_ = room.pk_mode;
    selfData().ready = 0;
    bindServer();
    bindFight();
    // Messages that were held back may run now, so the handlers must be bound before.
    BattleServer::instance().release();
    auto show = [this] {
        build();
        LoadingOverlay::instance().hiddenLoading();
        SoundManager::instance().playBgSound("Music 5");
    };
    files_.loadForScreen({.atlases = {"BT/btdlg", "BT/BattlefieldUI", "BT/btRoom", "BT/battlefieldSpritesheet",
                                      "BT/emoticon", "COPYGAME/copygameui"}},
                         {this, show});
}

void BtRoom::exit() {
    BattleServer::instance().close();
    Navigator::instance().show("SHOW_BT_HALL");
}

// ---- the view

void BtRoom::build() {
    const RoomEntryRecord& room = BattleServer::instance()._btRoomOptionsData;
    AllRoomData::instance().roomID = room.roomid;

    LayoutUitl("btRoom").buildLayout("btRoomLayout", content());
    showNumber(room.roomid);
    // These three come before onReady, which draws the start buttons, locks the loadout and goes
    // through the boxes.
    addButtons();
    addLoadout();
    addSeats();
    stepAsideForDialogs(content(),
                        {"title", "roomWord", "roomIdText", "backButton", "inviteButton", "changeRoomButton"});
    onReady({ownSeat(), selfData().ready});  // as the server has told meanwhile
    MainMenu::instance().show(*this, content());
    if (start_[start] && start_[start]->touchable() && _guideOptionsData().pos == "btRoom")
        HallGuide::instance().guide(*start_[start], LangManager::t("guide14"));
    guideProcess();
    // early_ is emptied before its calls run, so one that queues another doesn't disturb the loop.
    for (const auto& call : std::exchange(early_, {})) call();
}

// What the server says while the room's pictures load isn't lost.
void BtRoom::whenBuilt(std::function<void()> call) { isBuilt() ? call() : early_.push_back(std::move(call)); }

// Points the guide at what the player's mission needs next. For useFightSkill that is the loadout,
// until openLoadout reports its dialog closed with "gameStart" and the start or ready button takes
// over.
void BtRoom::guideProcess(std::string_view step) {
    HallGuide& guide = HallGuide::instance();
    guide.setCurrentProcess(*this);
    Node* go = part(selfData().ownsRoom() ? "startButton" : "readyButton");
    const MissionKind kind = guide.getMissionFlag();
    if (go && !go->touchable() && kind != MissionKind::fight2v2Mission) go = nullptr;  // it waits for others
    if (kind == MissionKind::fight1v1Mission || kind == MissionKind::fight2v2Mission) guide.announce({{go, 30}});
    if (kind != MissionKind::useFightSkill) return;
    guide.announce({step == "gameStart" ? GuideStep{go, 60} : GuideStep{loadout_, 30}});
}

// Word and number together stand in the middle of the ribbon.
void BtRoom::showNumber(int number) {
    auto *word = part<TextBox>("roomWord"), *box = part<TextBox>("roomIdText");
    if (!box) return;
    box->setText(std::to_string(number));
    if (!word) return;
    // Measures the text, not the boxes. If it runs from 300 to 500 on a stage 1000 wide, its
    // middle is 400 and both boxes move by 100, which keeps the gap between them.
    const Rect left = word->textBounds(), right = box->textBounds();
    const double start = word->x() + left.x, end = box->x() + right.right();
    const double aside = stageWidth / 2 - (start + end) / 2;
    word->setX(word->x() + aside);
    box->setX(box->x() + aside);
}

void BtRoom::addButtons() {
    loadoutTabs_.wrap(content(), {"propButton", "weaponButton"}, {this, &BtRoom::updatePropAndSkill});
    if (isMatchedDuel()) tellWhenGray(part("inviteButton"), [] { return LangManager::t("inviteToFreeRoom"); });
    onTap("inviteButton", this, [this] { openDialog("inviteFriends", *this); });
    onTap("changeRoomButton", this, [] { BattleServer::instance().sendChangeRoom(); });
    onTap("backButton", this, &BtRoom::exit);

    start_ = {part("startButton"), part("readyButton"), part("cancelButton")};
    onTap("startButton", this, [this] { pressedStart(start); });
    onTap("readyButton", this, [this] { pressedStart(ready); });
    onTap("cancelButton", this, [this] { pressedStart(cancel); });
}

// The own player first, so that he has the first seat of his team.
void BtRoom::addSeats() {
    const bool isDuel = type_ == 0;
    for (int i = 0; i < (isDuel ? 2 : 4); ++i) {
        // The argument is the box's team: in a duel boxes 0 and 1 are teams 0 and 1; with four
        // seats 0 and 1 are team 0, 2 and 3 team 1.
        auto box = make<BtRoomPlayerBox>(isDuel ? i : i / 2);
        const std::string name = (isDuel ? "singlePlayer" : "multiPlayer") + std::to_string(i);
        box->name = "seat" + std::to_string(i);
        if (Node* place = part(name)) box->setBoxByDisplayObject(*place);
        content().add(box);
        boxes_.push_back(box);
    }
    for (const Ref<PlayerData>& player : PlayerDataList::instance().list()) {
        const bool isOwn = player.get() == &selfData();
        // Whoever is leaving gets no box, nor does another who still has the own siteID: boxOfSeat
        // finds a box by that number, so two can't share it.
        if (isOwn || (player->siteID != selfData().siteID && !player->leaving)) seat(player);
    }
}

// Looks for the siteID of the player in the box, not for the box's own place, so a free seat gives
// null just as an unknown number does.
BtRoomPlayerBox* BtRoom::boxOfSeat(int seat) const {
    for (const Ref<BtRoomPlayerBox>& box : boxes_) {
        if (box->playerData() && box->playerData()->siteID == seat) return box.get();
    }
    return nullptr;
}

// Puts a player into the box that already shows his siteID, or else into the first free one of his
// team; null when there is none. With four seats, a newcomer of team 1 passes boxes 0 and 1 and
// takes 3 if 2 is occupied.
BtRoomPlayerBox* BtRoom::seat(const Ref<PlayerData>& player) {
    BtRoomPlayerBox* known = boxOfSeat(player->siteID);
    for (const Ref<BtRoomPlayerBox>& box : boxes_) {
        const Ref<PlayerData> sits = box->playerData();
        if (box.get() != known && sits && sits->uid == player->uid) box->clear();  // he has changed places
    }
    for (const Ref<BtRoomPlayerBox>& box : boxes_) {
        if (box.get() != known && (known || box->playerData() || box->team() != player->team)) continue;
        box->stopMatchingAni();
        box->updateByData(player);
        return box.get();
    }
    return nullptr;
}

// ---- what is taken along

void BtRoom::addLoadout() {
    loadout_ = PlacedList::at<BtRoomPropItemListRender>("propListPos", content(), SmallCodeTools::getListRowsLayout(0));
    loadout_->name = "loadout";
    loadout_->on(Event::change).add(this, "picked", [this] {
        if (loadout_->selectedIndex() < 0) return;
        // Cleared so that a second tap on the same cell counts as a change again. Clearing is a
        // change too, which the check above ends.
        loadout_->setSelectedIndex(-1);
        openLoadout();
    });
    updatePropAndSkill();
    WeaponChangeManager::instance().initWeapon({this, &BtRoom::updatePropAndSkill});
}

// Fills the row up to MAX_PROP_NUM cells: what the player has, then "add" cells up to `open`, then
// `beyond`. With 5 skills and 7 open, the sixth and seventh offer to add and the rest are locked;
// with one weapon the second cell offers and the rest are closed.
void BtRoom::updatePropAndSkill() {
    constexpr std::size_t spareWeapons = 2;
    const bool isProps = loadoutTabs_.chosen() == BtSkillDlg::skills;
    std::vector<LoadoutItem> cells;
    std::size_t open = spareWeapons;
    if (isProps) {
        UseSkillManager& skills = UseSkillManager::instance();
        skills.initSkillState();
        for (const auto& skill : skills.skillDataVector()) cells.push_back(LoadoutItem::of(skill->id));
        open = VipManager::instance().getVipPowerTimes(VipManager::FIGHT_GOODS) > 0 ? 8 : 7;
    } else {
        for (const auto& weapon : WeaponChangeManager::instance().weaponVec()) cells.push_back(LoadoutItem::of(weapon));
    }
    cells.resize(std::min<std::size_t>(cells.size(), StaticString::MAX_PROP_NUM));
    const LoadoutItem::Kind beyond = isProps ? LoadoutItem::lock : LoadoutItem::closed;
    while (cells.size() < StaticString::MAX_PROP_NUM)
        cells.push_back({cells.size() < open ? LoadoutItem::add : beyond, 0, nullptr});
    loadout_->setData(cells);
}

void BtRoom::openLoadout() {
    // The tab's index is taken as the dialog's page, so the order of the tabs must agree with
    // BtSkillDlg::Page.
    auto* dialog = add(make<BtSkillDlg>(static_cast<BtSkillDlg::Page>(loadoutTabs_.chosen())));
    dialog->on(Event::removed).add(this, [this] {  // also after a tap beside it
        if (stage()) updatePropAndSkill();
    });
    dialog->closeSignal.add(this, [this] { guideProcess("gameStart"); });
}

// ---- ready

void BtRoom::drawStart(bool isReady) {
    showOneOf(start_, start_[isReady ? cancel : selfData().ownsRoom() ? start : ready]);
    checkStart();
}

// The owner starts only when the others are ready; whoever is ready himself can always think again.
void BtRoom::checkStart() {
    const bool isFree = mode_ == StaticString::FIGHT_MODE_FREE;
    // How many must be ready before the owner may start: in a free room 1 or 3, in other modes
    // none for a duel and one with four seats. A free room of four with two ready keeps its owner
    // waiting, as 2 < 3.
    const int needed = type_ == 0 ? (isFree ? 1 : 0) : (isFree ? 3 : 1);
    const bool mustWait = selfData().ownsRoom() && readyCount() < needed;
    for (Node* button : start_) setGrey(button, (mustWait && button != start_[cancel]) || isMapComing_);
    setText("startHint", mustWait ? LangManager::t("waitForReady") : "");
}

int BtRoom::readyCount() const {
    return static_cast<int>(
        std::count_if(boxes_.begin(), boxes_.end(), [](const auto& box) { return box->isReady(); }));
}

bool BtRoom::isMatchedDuel() const { return mode_ == StaticString::FIGHT_MODE_RANDOM && type_ == 0; }

// Uses loadout_ without a check, so callers must see to it that the view is built.
void BtRoom::lock(bool locked) {
    for (const char* name : {"propButton", "weaponButton", "inviteButton", "changeRoomButton", "backButton"}) {
        if (Node* button = part(name)) button->setTouchable(!locked);
    }
    // The loop may have made this button touchable again, but in a matched duel it has to stay
    // grey.
    if (isMatchedDuel()) setGrey(part("inviteButton"));
    loadout_->setTouchable(!locked);
    MainMenu::instance().isEnable(!locked);
}

// Sends the wish but leaves the start buttons as they are: onReady redraws them when the server
// answers for the own seat. The rest is locked or unlocked at once.
void BtRoom::pressedStart(int button) {
    if (button == start && !SmallCodeTools::checkEquipWeapon()) return MainMenu::instance().isEnable(true);
    // Ended by the own seat's answer in onReady or by a map in loadMap; if neither comes, the room
    // hangs up.
    answer_.begin({this, [] { BattleServer::instance().hangUp(); }});
    BattleServer::instance().selfReady(button != cancel);
    lock(button != cancel);
}

void BtRoom::onReady(const fromBattle::PlayerReady& told) {
    if (told.siteID == ownSeat()) answer_.end();
    // Before the view there is nothing to draw; build calls this again with the own player's
    // state.
    if (!isBuilt()) return;
    if (BtRoomPlayerBox* box = boxOfSeat(told.siteID)) box->setReady(told.ready != 0);
    const bool isMatching = mode_ == StaticString::FIGHT_MODE_RANDOM && told.ready != 0;
    // Empty boxes show the search once enough players are ready: one in a duel, two with type 1.
    // With fewer they stay as they are, and a "not ready" or another mode clears them.
    for (const Ref<BtRoomPlayerBox>& box : boxes_) {
        if (box->playerData()) continue;
        if (!isMatching) {
            box->clear();
        } else if (readyCount() > type_) {
            box->startMatchingAni();
        }
    }
    if (told.siteID == ownSeat()) {
        drawStart(told.ready != 0);
        // While the map comes, a late "not ready" must not unlock the room.
        lock(told.ready != 0 || isMapComing_);
    }
    checkStart();
    expectRobotFight();
}

// ---- who is there

void BtRoom::bindServer() {
    BattleServer& server = BattleServer::instance();
    server.otherComeOn({this, [this](const fromBattle::PlayerComes& player) { onPlayerComes(player.mid, false); }});
    server.onRobotCome({this, [this](const fromBattle::RobotComes& robot) {
                            // A robot's uid is made from its seat, so that it can be found and
                            // removed like a player: siteID 3 becomes 1003.
                            constexpr int firstRobot = 1000;
                            BattleRoomPlayerRecord record = robot;
                            record.mid = robot.siteID + firstRobot;
                            PlayerDataList::instance().addPlayer(record);
                            onPlayerComes(record.mid, true);
                            expectRobotFight();
                        }});
    server.onPlayerLeave({this, [this](const fromBattle::PlayerLeaves& who) { onPlayerLeaves(who.uid); }});
    server.playerReady({this, &BtRoom::onReady});
    server.onChangeRoomOwner({this, [this](const fromBattle::RoomOwner& who) { onOwner(who.uid); }});
    server.onFace({this, &BtRoom::onFace});
    server.syncBody({this, &BtRoom::onClothes});
    server.onChangeRoomError({this, [] { toastByLang("noRoomNow"); }});
    server.onChangeRoomFast({this, [] { toastByLang("changeRoomFast"); }});
}

void BtRoom::onPlayerComes(std::uint32_t uid, bool isRobot) {
    HallGuide::instance().stop();
    Ref<PlayerData> player = PlayerDataList::instance().getDataByUID(uid);
    if (!player) return;
    if (isRobot) player->isrobot = true;
    // Before the view there are no boxes and this does nothing; addSeats later takes him from the
    // list.
    seat(player);
    if (isBuilt()) checkStart();  // who comes back from a fight may be ready already
}

// Whoever was ready may want to think again.
void BtRoom::onPlayerLeaves(std::uint32_t uid) {
    Ref<PlayerData> player = PlayerDataList::instance().getDataByUID(uid);
    if (!player || player.get() == &selfData()) return;
    // Without the robot, the fight that expectRobotFight waits for isn't due any more.
    if (player->isrobot) FrameClock::instance().cancel(silence_);
    if (BtRoomPlayerBox* box = boxOfSeat(player->siteID)) box->clear();
    PlayerDataList::instance().removePlayerByUID(player->uid);
    if (!isBuilt()) return;
    drawStart(false);
    BattleServer::instance().selfReady(false);
    lock(false);
}

void BtRoom::onOwner(std::uint32_t uid) {
    Ref<PlayerData> player = PlayerDataList::instance().getDataByUID(uid);
    if (!player) return;
    player->houseOwner = 1;
    if (BtRoomPlayerBox* box = boxOfSeat(player->siteID)) box->setRoomOwner(true);
}

void BtRoom::onFace(const fromBattle::Face& shown) {
    Ref<PlayerData> player = PlayerDataList::instance().getDataByUID(shown.uid);
    BtRoomPlayerBox* box = player ? boxOfSeat(player->siteID) : nullptr;
    constexpr double below = 100;
    if (box) EmotionPlay::playFaceById(shown.type, box->pointTo(box->stage(), {0, 0}) + Point{0, below});
}

void BtRoom::onClothes(const fromBattle::SyncBody& told) {
    if (BtRoomPlayerBox* box = boxOfSeat(told.siteID)) box->updateByData(box->playerData());
}

// ---- the way into the fight

void BtRoom::bindFight() {
    // With people, the loaded map is reported to the server, whose gameStart opens the
    // battlefield. With robots a duel opens as soon as its map is there, while four seats report
    // too and wait for on2v2RobotGameStart.
    BattleServer& server = BattleServer::instance();
    auto loaded = [] { BattleServer::instance().sendLoadMapComplete(); };
    constexpr double pause = 3;
    server.allReadyGo({this, [=, this](const fromBattle::AllReady& map) {
                           whenBuilt([=, this] { loadMap(map, {this, [=, this] { after(pause, this, loaded); }}); });
                       }});
    server.onStartRobot({this, [=, this](const fromBattle::StartRobotFight& map) {
                             // Word of a robot has been lost on the way.
                             if (static_cast<int>(PlayerDataList::instance().getRobotTeam().size()) <= type_)
                                 return BattleServer::instance().hangUp();
                             auto ready = [=, this] {
                                 type_ == 0 ? goTo(ScreenConstants::showRobotBt) : void(after(1 + pause, this, loaded));
                             };
                             whenBuilt([=, this] { loadMap(map, {this, ready}); });
                         }});
    server.gameStart({this, [this](const fromBattle::GameStart& game) {
                          RandomNum::setNext(game.seed);
                          goTo(ScreenConstants::showBattlefield);
                      }});
    server.mapPROGRESS({this, [this](const fromBattle::MapProgress& told) {
                            if (BtRoomPlayerBox* box = boxOfSeat(told.siteID))
                                box->setLoadingRatio(told.percent / 100.0);
                        }});
    server.on2v2RobotGameStart({this, [this] { goTo("show2vs2RobotBt"); }});
    server.on2v2GameTimeOut({this, [this] {
                                 toastByLang("loadMapOvertime1");
                                 after(1, this, [this] { raise(Event::complete); });
                             }});
    server.onGameOver({this, &BtRoom::onGameOver});
    server.onLoadMapOverTime({this, &BtRoom::onMapTimeout});
}

void BtRoom::goTo(const char* event) {
    checkCoupleFight();
    // Called at once and not together with the event: in the second between, messages would still
    // reach the handlers here.
    BattleServer::instance().hold();  // what comes now is for the fight
    after(1, this, [this, event] { raise(event); });
}

void BtRoom::checkCoupleFight() {
    const Ref<PlayerData> mate = PlayerDataList::instance().getTeamPlayerData(selfData().team);
    const std::uint32_t partner = selfData().partnerID;
    // A partnerID of 0 means no partner, and without a mate the answer is false too. The flag is
    // written either way, so that none stays from a former fight.
    const bool isCouple = mate && partner != 0 && mate->uid == partner;
    FightKind::instance().isCoupleFight = isCouple;
    Application::log("checkCoupleFight", isCouple ? "true" : "false");
}

// The room is on its way into a fight or out of it, and can't go on by itself: a server that says no more is left. The
// seconds stand still while the app is in the background, as all that the room does by itself.
void BtRoom::expectServer(int seconds) {
    FrameClock::instance().cancel(silence_);
    silence_ = after(seconds, this, [] { BattleServer::instance().hangUp(); });
}

// Robots may sit down early: the fight follows when everybody else is ready.
void BtRoom::expectRobotFight() {
    const auto& players = PlayerDataList::instance().list();
    // Once loadMap has started its own wait, a late "ready" must not replace or cancel it.
    if (isMapComing_ || std::ranges::none_of(players, &PlayerData::isrobot)) return;
    if (std::ranges::all_of(players, [](const auto& player) { return player->isrobot || player->ready != 0; })) {
        expectServer();
    } else {
        FrameClock::instance().cancel(silence_);
    }
}

// Whoever has risen here, by a mission's reward, is the only one who was told, and while the map loads nobody can any
// more. An answer that is late changes nothing: the fight reads everybody's health as it opens.
void BtRoom::askLevels() {
    auto told = [](const Value& reply) {
        const auto card = readValue<PlayerCard>(reply);
        const Ref<PlayerData> player = PlayerDataList::instance().getDataByUID(card.mid);
        // The larger value wins, so a late or empty reply can't take experience away: with 500
        // known and 450 told it stays 500, and a missing value counts as 0.
        if (player) player->setExp(std::max(player->exp(), card.role.exp.value_or(0)));
    };
    for (const Ref<PlayerData>& player : PlayerDataList::instance().list()) {
        if (!player->isrobot && player.get() != &selfData())
            Remoting::instance().getMemStatus(player->uid, {this, told});
    }
}

void BtRoom::loadMap(const MapStart& map, Callback<> loaded) {
    // The map may come in place of the answer to "ready", whose wait could otherwise hang up while
    // the map loads.
    answer_.end();
    askLevels();
    expectServer(90);  // servers wait a minute for the slowest map
    isMapComing_ = true;
    checkStart();
    lock(true);  // also when a "cancel" has crossed the start
    PlayerDataList& players = PlayerDataList::instance();
    players.mapId = map.mapID;
    // The list is shared and outlives the room, so the points of a former map must go first.
    players.bornPoint.clear();
    for (const auto& [x, y] : map.born) players.bornPoint.push_back({static_cast<double>(x), static_cast<double>(y)});

    // A share of 0.456 becomes 45 percent, for the own box and the server alike; `loaded` runs at
    // exactly 1, after the server has been sent 100. A failure leads back to the hall instead.
    auto progress = [this, loaded](double share, const std::vector<std::string>& failures) {
        if (!failures.empty()) {  // nobody can fight on a map that isn't there
            toastByLang("loadMapOvertime");
            return exit();
        }
        const int percent = static_cast<int>(share * 100);
        if (BtRoomPlayerBox* box = boxOfSeat(ownSeat())) box->setLoadingRatio(percent / 100.0);
        BattleServer::instance().sendMapPROGRESS(percent);
        if (share == 1) loaded();
    };
    loadFightMap(map.mapID, {this, progress});
}

void BtRoom::dropMap() {
    FrameClock::instance().cancel(silence_);
    isMapComing_ = false;
    const int map = PlayerDataList::instance().mapId;
    Assets::btAsset().removeMapTexture(map, "bg");
    Assets::btAsset().removeMapTexture(map);
}

// The server answers with the room, which opens anew.
void BtRoom::backToRoom() {
    // dropMap cancels silence_, so expectServer has to come after it, or the new wait would be
    // cancelled at once.
    dropMap();
    BattleServer::instance().overFlop();
    expectServer();
}

void BtRoom::onGameOver() {
    PlayerDataList::instance().removeLeavingPlayers();
    backToRoom();
    for (const Ref<BtRoomPlayerBox>& box : boxes_) box->hideLoading();
}

void BtRoom::onMapTimeout(const fromBattle::MapTimeout& told) {
    toastByLang(told.uid == selfData().uid ? "loadMapOvertime" : "loadMapOvertime1");
    PlayerDataList::instance().removePlayers();
    backToRoom();
}

}  // namespace solvane
