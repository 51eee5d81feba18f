/*
 * Loads the files that the screens need, then raises the screens and keeps coins, day and update
 * offer current while a player is logged in. start() shows a bar until the share is 1; loaded()
 * then puts navigator and layers in place, starts the poll and calls enterGame(). A round of the
 * poll either fetches the sign record, which noteDay() reads, or goes to getActivityState(), whose
 * reply feeds gotCoins() and offerUpdate(). The flag entered_ gates this: enterGame() sets it and
 * leave() clears it, while the display and the timer live on between logins.
 */
#include "app/game.h"

#include <algorithm>

#include "app/loadding.h"
#include "app/screens.h"
#include "game/battle/gameworld.h"
#include "game/battlefield/hooks.h"
#include "game/data/accountdata.h"
#include "game/data/gatewayrecords.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/data/valuewire.h"
#include "game/gateway/remoting.h"
#include "game/net/gameserver.h"
#include "game/progress/missions/missionmanager.h"
#include "game/progress/signin/signrecord.h"
#include "game/shell/application.h"
#include "game/shell/assets.h"
#include "game/shell/constants.h"
#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "game/shell/resmanager.h"
#include "game/shell/systime.h"
#include "game/ui/playtime.h"
#include "game/ui/soundmanager.h"
#include "game/ui/systemtip.h"
#include "game/ui/widgets.h"
#include "platform/base/memory.h"
#include "platform/display/display.h"
#include "platform/native/alert.h"
#include "platform/native/app.h"
#include "platform/skeleton/skeleton.h"

namespace solvane {

// ---- start-up

namespace {
// A gauge in the middle of its background picture, near the foot of the stage. start() sets its
// ratio from outside.
class StartGameProgress : public Group {
  public:
    StartGameProgress() {
        auto* bar = add(make<Picture>(nativePicture("ProgressBackground")));
        progressBar = add(make<Gauge>(nativePicture("Progress")));
        // Half of what the background has over the gauge, cut to whole units: widths of 300 and
        // 281 give 9.
        progressBar->setPosition(std::floor((bar->width() - progressBar->width()) / 2),
                                 std::floor((bar->height() - progressBar->height()) / 2));
        progressBar->setRatio(0);
        setPosition((stageWidth - bar->width()) / 2, stageHeight * 0.9);
    }
    Gauge* progressBar;
};
}  // namespace

void GameFiles::fetch() {
    const ResManager& resources = ResManager::instance();
    // Notes the current version and compares it with the one noted before. A second call for the
    // same version ends here and leaves the share as it is, so a load under way isn't begun twice;
    // a new version starts over from 0.
    if (std::exchange(version_, resources.serverVersion) == resources.serverVersion) return;
    ResAssetManager& assets = Assets::sAsset();
    for (const std::string& file :
         resources.getAllResByDir({"textures/0.5x/CHAR", "textures/0.5x/GAME", "textures/0.5x/UI", "asset", "audio"})) {
        assets.enqueue(file);
    }
    assets.enqueue(resources.getResFile("ScreensPos.xml"));
    share = 0;
    assets.load(this, [this, version = version_](double loaded) {
        // The callback carries the version it was started for. Once a newer fetch has begun,
        // reports of the older load are ignored, or they would overwrite the share of the new one.
        if (version != version_) return;
        if (loaded == 1) returnFreeMemory();
        // The share is stored before it is told, so a listener that reads the field sees the same
        // value as the one it is given.
        arrived.dispatch(share = loaded);
    });
}

void Game::start(Ref<Texture> background) {
    GameFiles& files = GameFiles::instance();
    files.fetch();
    // The files may have come during the login; then no bar is needed.
    if (files.share == 1) return loaded();

    auto* screen = add(make<Group>());
    screen->add(make<Picture>(background));
    Gauge* gauge = screen->add(make<StartGameProgress>())->progressBar;
    // The load may be under way already, and the signal tells later changes only, so the bar has
    // to begin at the present share.
    gauge->setRatio(files.share);
    files.arrived.add(this, [screen, gauge, this](double share) {
        gauge->setRatio(share);
        if (share < 1) return;
        // The full bar stays for 0.15 s before the first screen takes its place.
        after(0.15, this, [screen, this] {
            screen->dispose();
            loaded();
        });
    });
}

void Game::loaded() {
    Navigator& navigator = Navigator::instance();
    registerScreens(Screens::instance());
    // This has to be connected before enterGame() shows the first screen, or that change would go
    // unnoticed.
    navigator.changed.add(this, &Game::screenChanged);
    navigator.clearing.add(this, [](const std::string& id) { Application::log("Game", " onScreenClear " + id); });
    // The order of adding is the order of height: the screens lowest, then the tips, then the
    // front layer.
    add(&navigator);
    add(tipLayer_);
    add(frontLayer_);
    ready_ = true;
    onFrame().add(this, "skeletons", [](double seconds) { skeletonClock().advance(seconds); });
    for (Signal<>* told : {&selfData().signedSiganal, &selfData().unsignedSignal}) told->add(this, &Game::noteDay);
    after(1, this, &Game::getActivityState);
    poll_.start(15000, 0, this, &Game::poll);
    SessionControl::instance().entered.dispatch();
    enterGame();
}

// Whoever is needed again is held by somebody else, too.
static void clearBut(Group& group, std::initializer_list<const Node*> kept) {
    // Removing a node changes the group, so the children are copied first and the copy is walked.
    // The references also keep each node alive until its turn has come.
    std::vector<Ref<Node>> nodes;
    for (int i = 0; i < group.count(); ++i) nodes.emplace_back(group.at(i));
    for (const Ref<Node>& node : nodes) {
        if (std::find(kept.begin(), kept.end(), node.get()) == kept.end()) node->removeFromParent();
    }
}

void Game::leave() {
    // Cleared before anything is taken down. The poll timer isn't stopped, but its rounds end in
    // getActivityState() without a question, and an answer still on its way is ignored when it
    // arrives.
    entered_ = asking_ = false;
    Navigator::instance().clear();
    LoadingOverlay::instance().hiddenLoading();
    clearBut(*tipLayer_, {});
    clearBut(*frontLayer_, {});
    // The navigator and both layers stay, emptied, because enterGame() uses them again without
    // adding them.
    clearBut(*this, {&Navigator::instance(), tipLayer_.get(), frontLayer_.get()});
    clearBut(*parent(), {this});
}

void Game::enterGame() {
    Navigator& navigator = Navigator::instance();
    entered_ = true;
    PlayerData& self = selfData();
    if (self.isfreshpack == 0) {
        SoundManager::instance().stopBgSound();
        navigator.show("FRESHGAMEWORLD");
        self.isFreshGuide = true;
    } else {
        navigator.show("HALL");
    }
    // What was known belongs to the last login. With no day noted, noteDay() doesn't take another
    // player's day for a new one, and with 0 as the last half hour the poll() below asks for the
    // sign record at once.
    day_.clear();
    signRecordAt_ = 0;
    poll();
    self.isAdult = Constants::lanVersion() != 1;
    if (self.isAdult) return;
    auto answered = [&self](const Value& reply) {
        const Value& info = member(reply, "info");
        // A failed answer, or one without a year of birth, leaves the flag at false as set above.
        if (!succeeded(reply) || birthYear(info) == 0) return;
        self.isAdult = asInt(member(info, "status")) != 0 && isOfAge(birthYear(info));  // a minor without a proof
    };
    Remoting::instance().getIndulgeInfo({this, answered});
}

// ---- screens

void Game::screenChanged(const std::string& id) {
    const ScreenFacts& screen = Screens::instance().active();
    Application::log("Game", "IN_" + id + ":" + std::to_string(screen.place));
    GameServer::instance().sendScreenPlace(screen.place);
    if (!dynamic_cast<GameWorld*>(Navigator::instance().activeScreen())) Assets::sAsset().wakeTown();
    // A challenge that broke off ends here at the latest: the next fight is an ordinary one.
    if (id == "HALL") FightKind::instance() = {};
    ServerManager::instance().keepOnly(screen.line);
}

// ---- the poll

// The server's day begins at some half hour of its own clock. The client's copy of that may be a little wrong.
constexpr int leeway = 5;  // s
// Counts whole half hours: 5399 s gives 2 and 5400 s gives 3. Two moments with the same count have
// no possible start of a day between them.
static std::int64_t halfHours(double serverSeconds) { return static_cast<std::int64_t>(serverSeconds) / 1800; }

// One question a round: for the day when a new one may have begun, else for the coins.
void Game::poll() {
    // The leeway is taken off so that the question doesn't come too early. With a boundary at
    // 1800, a round at 1803 still counts as half hour 0, and one at 1806 as 1, which asks for the
    // record.
    const std::int64_t now = halfHours(SysTime::serverTime() - leeway);
    if (!entered_ || std::exchange(signRecordAt_, now) == now) return getActivityState();
    SignRecord::fetch();
}

// Every record names its day, whoever has asked for it. With a new one come new missions and tries.
void Game::noteDay() {
    const std::string before = std::exchange(day_, selfData().signData().today);
    PendingChanges& changes = PendingChanges::instance();
    if (before.empty()) {  // the missions were asked for at the start, and a day may have begun since
        // Here the leeway is added, to ask once too often rather than miss a new day. If the
        // player's data are from 1790 and it is now 1797, 1802 counts as the next half hour, and
        // the missions are marked stale.
        if (halfHours(PlayerDataList::instance().now) != halfHours(SysTime::serverTime() + leeway))
            changes.markStale(Holding::missions);
    } else if (before != day_) {
        // Reached only when a known day gives way to another; a record that names the same day
        // again changes nothing.
        MissionManager::instance().beginDay();
        changes.markStale(Holding::missions | Holding::energy | Holding::tries | Holding::vip);
    }
}

void Game::getActivityState() {
    if (asking_) asking_ = alertIsUp() || SystemTip::instance().isUp();  // another question may have taken its place
    if (asking_ || !entered_) return;
    // Balance and moment are captured when the question is sent, to be compared when the answer
    // comes. If 100 coins were held and a payment has left 70 meanwhile, an answer of 100 is
    // dropped, and a later round asks again. The update offer in the same reply is still looked
    // at.
    auto answered = [this, held = AccountData::instance().kestuCoin(),
                     moment = PendingChanges::instance().rest(Holding::balances)](const Value& reply) {
        if (!entered_ || !succeeded(reply)) return;
        std::optional<double> coins;  // some leave them out
        ValueReader(reply).named("kestuCoin", coins);
        // A balance that has crossed a payment is from before it, or holds what its reply is yet to book.
        if (coins && held == AccountData::instance().kestuCoin() &&
            PendingChanges::instance().hasRestedSince(moment, Holding::balances))
            gotCoins(*coins);
        offerUpdate(reply);
    };
    Remoting::instance().mobileUpdate({this, answered});
}

void Game::gotCoins(double coins) {
    AccountData& account = AccountData::instance();
    const std::int64_t before = account.kestuCoin();
    account.updateAccount(Balances{.kestuCoin = coins});
    // Measured on the account before and after, not on the reply. From 100 to 120 reports 20 as
    // bought; an equal or lower balance is taken over without a report.
    const std::int64_t gain = account.kestuCoin() - before;
    if (gain > 0) MissionReport::instance().report(MissionReport::coinsBought, static_cast<int>(gain));
}

void Game::offerUpdate(const Value& reply) {
    // Either button sets asked_, and leave() doesn't reset it, so an answered offer isn't repeated
    // at the next login. An offer that was displaced without an answer can come again.
    if (asInt(member(reply, "update")) != 1 || asked_) return;
    asking_ = true;
    auto answered = [this] {
        asking_ = false;
        asked_ = true;
    };
    // Copied out of the reply, since the button is pressed long after this function has returned;
    // the callback keeps its own copy.
    std::string address = asText(member(reply, "updateUrl"));
    Application::systemAlert(LangManager::t("updateTips"), asText(member(reply, "updateMsg")),
                             {LangManager::t("yes"), LangManager::t("no")},
                             {Callback<>(this,
                                         [=] {
                                             NativeApp::instance().openPage(address);
                                             answered();
                                         }),
                              Callback<>(this, answered)});
}

}  // namespace solvane
