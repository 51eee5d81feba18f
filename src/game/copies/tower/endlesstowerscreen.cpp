/*
 * Brings the player into the tower, shows how far he has come and sends him on to the fight. The
 * steps follow each other: files, connection to the copy server, state. The first state builds the
 * view, later ones redraw it, and a failure on the way there raises complete and leads out. Prices
 * are kept in TowerVisit and the floor reached in floor_. Both may change while a question is
 * open, so an agreed price is compared with the present one before anything is bought.
 */
#include "game/copies/tower/endlesstowerscreen.h"

#include <nlohmann/json.hpp>

#include "game/copies/tower/endlessrank.h"
#include "game/copies/tower/towervisit.h"
#include "game/data/accountdata.h"
#include "game/data/playerdatalist.h"
#include "game/hall/btskilldlg.h"
#include "game/hall/payprops.h"
#include "game/net/copyserver.h"
#include "game/net/servermanager.h"
#include "game/net/vipmanager.h"
#include "game/shell/lang.h"
#include "game/ui/dimming.h"
#include "game/ui/guidehooks.h"
#include "game/ui/settings.h"
#include "game/ui/soundmanager.h"
#include "game/ui/systemtip.h"
#include "game/ui/texttip.h"
#include "game/ui/tools.h"

namespace solvane {

namespace {

// Both the number on view and the decision in fight() come from here, so they can't differ.
int triesLeft() { return VipManager::instance().vipPowerData.freeEnterEndlessTime; }

// Tells the player itself when coins are short, so callers just return. An exact amount is enough:
// 50 coins pay a price of 50.
bool canPay(std::int64_t coins) {
    if (AccountData::instance().kestuCoin() >= coins) return true;
    TextTip::instance().showByLang("kestybz");
    return false;
}

}  // namespace

// ---- the way in

void EndlessTowerScreen::initialize() {
    // Read and reset in one step, so the flag counts for a single entry. Left standing, it would
    // make a later visit from elsewhere look like a return from a fight.
    const bool isBackFromFight = std::exchange(TowerVisit::instance().isFightToWorld, false);
    SoundManager::instance().keepBgSound();
    // Stays up through loading, connecting and the wait for the state. build() takes it down, or
    // dispose() if it never comes to that.
    LoadingOverlay::instance().showLoading();
    FileList files = TowerVisit::monsterFamilies();
    files.atlases = {"BT/endlessTower"};
    files_.load(files, {this, [this, isBackFromFight] { connect(isBackFromFight); }},
                {this, [this] { raise(Event::complete); }});
}

void EndlessTowerScreen::connect(bool isBackFromFight) {
    // Watches the whole way to the first state, not just the login: build() ends it.
    connecting_.begin({this, [this] { raise(Event::complete); }});
    // A return from the fight can use the open connection. If that was lost meanwhile, the player
    // logs in like anyone else.
    if (isBackFromFight && CopyServer::instance().isConnect()) {
        CopyServer::instance().wayBack = "HALL";  // a fight without a floor hasn't set it
        return askState();
    }
    ServerManager::instance().connectCopy(ServerManager::ENDLESS,
                                          {this, [this](const fromCopy::Login&) { askState(); }});
}

void EndlessTowerScreen::askState() {
    // Bound before the request goes out, so that the answer finds its handler.
    CopyServer::instance().onEndlessData({this, &EndlessTowerScreen::onState});
    CopyServer::instance().getEndlessData();
}

// Also later, when it was in doubt what has come of a flight or a bought try.
void EndlessTowerScreen::onState(const fromCopy::TowerData& state) {
    logReply("EndlessData", {{"currentLevel", state.currentLevel},
                             {"peakLevel", state.peakLevel},
                             {"challengeTime", state.challengeTime},
                             {"vipTime", state.vipTime},
                             {"freeRelive", state.freeRelive}});
    TowerVisit& visit = TowerVisit::instance();
    visit.FlyCost = state.flyLevelCost;
    visit.ReliveCost = state.reliveCost;
    visit.ChallengeCost = state.challengeCost;
    // exchange() gives the old value: false at the first state, which makes isFirst true, and true
    // from then on.
    const bool isFirst = !std::exchange(isBuilt_, true);
    if (isFirst) build();
    show(state);
    if (!isFirst) return;
    PayProps::instance().fetch();
    guideProcess();
}

void EndlessTowerScreen::dispose() {
    // A repeated call must not get as far as the overlay, which may by then be up for another
    // screen.
    if (disposed()) return;
    if (!isBuilt_) LoadingOverlay::instance().hiddenLoading();
    UIExportScreen::dispose();
}

// ---- the view

void EndlessTowerScreen::build() {
    connecting_.end();
    LoadingOverlay::instance().hiddenLoading();
    LayoutUitl("endlessTower").buildLayout("endlessTowerUI", content());
    onTap("btnS_close", this, [this] { raise(Event::complete); });
    onTap("rankBtn", this, [this] {
        // The panel gives itself this name, so a second tap finds it and doesn't lay another on
        // top.
        if (!find("endlessRank")) add(make<EndlessRank>());
    });
    onTap("introBtn", this, [] { HelpDlg::show(LangManager::t("endless_help")); });
    onTap("flyBtn", this, &EndlessTowerScreen::askFly);
    onTap("addBtn", this, &EndlessTowerScreen::askBuyTime);
    onTap("fightBtn", this, &EndlessTowerScreen::fight);
    stepAsideForDialogs(content(), {"rankBtn", "introBtn", "box4", "img_lock4"});
    Node* tries = part("limitTxt");
    // Belongs here and not in show(), where the text would sink by another 13 with each new state.
    if (tries && selfData().vipLevel == 0) tries->setY(tries->y() + 13);  // alone in its row
}

void EndlessTowerScreen::show(const fromCopy::TowerData& state) {
    showPart("flyBtn", state.peakLevel > state.currentLevel);
    setText("highTxt", LangManager::t("endless_txt3", {state.peakLevel}));
    if (selfData().vipLevel != 0)
        setText("vipTimeTxt", "VIP" + std::to_string(selfData().vipLevel) + "+" + std::to_string(state.vipTime));
    showTries();
    showFloor(state.currentLevel, state.nextGiftLevel);
}

void EndlessTowerScreen::showFloor(int reached, int giftFloor) {
    // Kept because the price of a flight is reckoned from it.
    floor_ = reached;
    setText("currentTxt", LangManager::t("endless_txt0", {reached}));
    // At floor 27 with the gift at 30 the text says 3. At 30 or above it stays empty.
    const int floorsToGo = difference(giftFloor, reached);  // none ahead: no gift is left
    setText("currentTip", floorsToGo > 0 ? LangManager::t("endless_txt1", {floorsToGo}) : "");
    boxes_.show(content(), reached);
}

void EndlessTowerScreen::showTries() { setText("limitTxt", LangManager::t("endless_txt2", {triesLeft()})); }

void EndlessTowerScreen::guideProcess(std::string_view) {
    constexpr int stepInTower = 20;
    HallGuide& guide = HallGuide::instance();
    if (guide.getMissionFlag() == MissionKind::endlessMission) guide.announce({{part("fightBtn"), stepInTower}});
}

// ---- flying to the peak

std::int64_t EndlessTowerScreen::priceOfFlight() const {
    // Widened before the multiplication, so that a long flight can't overflow an int. From floor
    // 25 to a peak of 40 at 20 a floor it comes to 15 * 20 = 300.
    return std::int64_t{difference(selfData().endlessHighLevel, floor_)} * TowerVisit::instance().FlyCost;
}

void EndlessTowerScreen::askFly() {
    if (selfData().endlessHighLevel <= 0) return TextTip::instance().showByLang("endless_fly_tip");
    // A player at his peak has 0 floors to fly and gets a tip instead of a question.
    const int floors = difference(selfData().endlessHighLevel, floor_);
    if (floors <= 0) return TextTip::instance().showByLang("endless_fly_top");
    const std::int64_t price = priceOfFlight();
    // The price is captured with the question, so fly() knows what the player agreed to.
    SystemTip::instance().showSystemAlert(LangManager::t("endless_txt6", {std::to_string(price), floors}),
                                          {this, [this, price] { fly(price); }});
}

void EndlessTowerScreen::fly(std::int64_t price) {
    // If he agreed to 300 at floor 25 and a new state puts him at 30, the flight to 40 now costs
    // 200. He is then asked again with the new price.
    if (price != priceOfFlight()) return askFly();  // the state has come anew
    if (floor_ <= 0) TextTip::instance().showByLang("endless_fly_tip1");
    if (!canPay(price)) return;
    CopyServer::instance().sendFlyToTop(selfData().endlessHighLevel,
                                        request_.begin<fromCopy::FlyToTop>({this, &EndlessTowerScreen::onFlown}));
}

void EndlessTowerScreen::onFlown(const fromCopy::FlyToTop& reply) {
    logReply("onFlyToTop", {{"flag", reply.flag}, {"currentLevel", reply.currentLevel}});
    // Any flag but 0 leaves the view and floor_ as they were.
    if (reply.flag != 0) return;
    // This moves floor_ too. flyBtn stays as it is until the next state, but once he is at the
    // peak a tap on it ends in askFly() with a tip.
    showFloor(reply.currentLevel, reply.giftLevel);
    TextTip::instance().showByLang("endless_fly_tip2");
}

// ---- tries

void EndlessTowerScreen::askBuyTime() {
    const int price = TowerVisit::instance().ChallengeCost;
    SystemTip::instance().showSystemAlert(LangManager::t("endless_txt5", {price}),
                                          {this, [this, price] { buyTime(price); }});
}

void EndlessTowerScreen::buyTime(int price) {
    // The same rule as for a flight: a price that changed during the question is put to him anew.
    if (price != TowerVisit::instance().ChallengeCost) return askBuyTime();
    if (!canPay(price)) return;
    CopyServer::instance().sendEndlessBuyTime(
        request_.begin<fromCopy::TowerBuyTime>({this, &EndlessTowerScreen::showTries}));
}

void EndlessTowerScreen::fight() {
    if (!SmallCodeTools::checkEquipWeapon()) return;
    // Without a try the tap turns into the offer to buy one. The fight doesn't follow by itself:
    // he has to press again.
    if (triesLeft() <= 0) return askBuyTime();
    auto* loadout = add(make<BtSkillDlg>());
    loadout->explain(LangManager::t("endless_loadout"));
    loadout->closeSignal.add(this, [this] {
        // Nothing else can be pressed in the half second before the fight, such as the close
        // button, which would lead out of the screen.
        setTouchable(false);
        after(0.5, this, &EndlessTowerScreen::enterWorld);
    });
}

void EndlessTowerScreen::enterWorld() {
    // Set before the event, since that leads away from this screen. The next initialize() reads
    // it.
    TowerVisit::instance().isFightToWorld = true;
    raise("showFight");
}

}  // namespace solvane
