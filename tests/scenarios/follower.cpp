/*
 * Plays a newcomer who lives by the missions: he claims what is ready, takes the mission he has
 * tried least, presses go and touches what the game points at until a fight has been fought or
 * nothing more happens. followGuide() is the hub, which looks at the screen once a second and
 * hands over to the kind of fight it finds there. claimAll(), takeNextStep() and tryMission() all
 * end in goHome(), so the next errand can start from the hall. The counters outlast the errands
 * and steer later choices, such as forge or shop after a loss.
 */
#include "scenarios/follower.h"

#include <algorithm>
#include <stdexcept>

#include "game/data/accountdata.h"
#include "game/data/currency.h"
#include "game/data/missiondata.h"
#include "game/data/playerdatalist.h"
#include "game/items/backpack/goodsactions.h"
#include "platform/kit/list.h"
#include "platform/text/textbox.h"
#include "scenarios/itemsway.h"
#include "scenarios/marksman.h"
#include "scenarios/missionways.h"

namespace solvane {

namespace {

constexpr const char *mainTab = "dailyMissionBtn", *dailyTab = "activeMissionBtn";

std::string wordsOn(const Node& node) {
    // A text box gives its own words, a group those of its children in order, and any other node
    // none.
    if (auto* text = dynamic_cast<const TextBox*>(&node)) return text->text();
    std::string words;
    if (auto* group = dynamic_cast<const Group*>(&node)) {
        for (int i = 0; i < group->count(); ++i) words += wordsOn(*group->at(i));
    }
    return words;
}

int priceOf(const ShopData& goods) {
    const std::vector<Offer> offers = goods.getPrice(Currency::gold);
    // What has no offer in gold counts as 0, so it never beats anything and is never bought.
    return offers.empty() ? 0 : offers.front().price;
}

bool isWorthWearing(const ShopData& goods) {
    const GoodsList::Item worn = GoodsList::instance().getGoodsByPosName(GoodsList::slotOf(goods.typeID));
    // The price stands for the quality. It must be strictly higher than that of the thing in the
    // same slot, or dress() would go on exchanging two equally dear things forever.
    return goods.isEquipment && goods.lowerlevel <= selfData().level() && (!worn || priceOf(goods) > priceOf(*worn));
}

}  // namespace

// ---- the dialog

void Follower::openMissions(const char* tab) {
    if (!player.see("MissionDlg")) {
        player.tap("missionBtn");
        player.seconds(1);
    }
    // A tab that takes no touch is left as it stands.
    if (player.waitFor(tab).touchable()) player.tap(tab);
    player.seconds(0.2);
}

int Follower::claimAll() {
    int all = 0, claims = 0;
    do {
        // Adds up round after round until one yields nothing: claims of 3, 1 and 0 give 4. Going
        // home and dressing happen after each round, the empty one included.
        all += claims = claimOnBothTabs();
        goHome();
        dress();
    } while (claims > 0);  // a new level brings missions that are done already
    return all;
}

int Follower::claimOnBothTabs() {
    int claims = 0;
    for (const char* tab : {mainTab, dailyTab}) {
        openMissions(tab);
        auto& list = dynamic_cast<List&>(player.waitFor("MissionDlg/missions"));
        auto canClaim = [this] {
            const Node* button = player.see("submitBtn");
            return button && button->touchable();
        };
        // With no row selected there would be no mission for the button to act on.
        if (list.selectedIndex() < 0 && list.rowAt(0)) player.tap(list.rowAt(0)->name);
        std::map<int, int> asked;
        for (; canClaim(); ++claims) {
            // The id is read before the tap, since a successful claim changes what is selected.
            // One repeat is allowed for the same mission, and a third attempt throws.
            const int id = list.selectedItem().as<Ref<MissionData>>()->msid;
            // A new level is celebrated over the dialog.
            if (++asked[id] > 2) throw std::runtime_error("the claim of " + std::to_string(id) + " was refused");
            player.tap("submitBtn");
            player.seconds(1);
        }
    }
    return claims;
}

Follower::Offer Follower::leastTried() {
    std::vector<Offer> offers;
    for (const char* tab : {mainTab, dailyTab}) {
        openMissions(tab);
        auto& list = dynamic_cast<List&>(player.waitFor("MissionDlg/missions"));
        for (int i = 0; const Node* row = list.rowAt(i); ++i) offers.push_back({tab, row->name, wordsOn(*row)});
    }
    if (offers.empty()) throw std::runtime_error("no mission is left");
    // A title not seen before starts at 0 in the map. Among equals the first wins, so the main tab
    // goes before the daily one and an upper row before a lower.
    return *std::ranges::min_element(offers, {}, [this](const Offer& one) { return tries_[one.title]; });
}

std::string Follower::takeNextStep() {
    constexpr int vain = 5;  // so many others come before
    const Offer offer = leastTried();
    openMissions(offer.tab);
    player.tap(offer.row);
    player.seconds(0.2);
    player.tap("goBtn");
    // A vain try weighs as much as five that led to a fight. If one mission has failed and another
    // keeps leading to fights, the other is taken five times, at counts 0 to 4, before the two are
    // level.
    tries_[offer.title] += followGuide() ? 1 : vain;
    goHome();
    return offer.title;
}

void Follower::tryMission(int id) {
    chooseMission(player, id);
    player.tap("goBtn");
    followGuide();
    goHome();
}

// ---- the way

bool Follower::followGuide() {
    constexpr int mostTouches = 20, patience = 4;  // seconds
    // The fight methods raise fights_, so a higher number than this one means that the guide has
    // led to a fight, won or lost.
    const int before = fights_;
    int touches = 0;
    for (int idle = 0; idle < patience; ++idle) {
        player.seconds(1);
        if (isOn("COPYGAMEWORLD")) fightStages();
        if (isOn("ENDLESSTOWERWORLD")) fightFloor();
        if (pointedAt() == "startButton") fightDuel();
        // A finger back on the mission button also counts as success, as the guide has then come
        // to its end.
        if (fights_ > before || pointedAt() == "missionBtn") return true;
        bool isBusy = player.tryTap("playerActions/btn2");  // the words beside the finger ask for it
        if (!isBusy && pointer()) {
            touchPointed();
            isBusy = true;
        }
        // The obvious buttons are tried only from the second quiet look on, so that a finger which
        // appears late goes first.
        if (!isBusy && !(idle >= 1 && doWhatIsObvious())) continue;
        // The loop raises this to 1 before the next look. Three quiet seconds after a touch
        // therefore end the wait, against four at the start.
        idle = 0;
        if (++touches > mostTouches) throw std::runtime_error("the guide leads round in circles, at " + pointedAt());
    }
    // The guide may fall silent in the room without pointing at the start button; the duel is
    // fought all the same.
    if (isOn("BTROOM")) fightDuel();
    return fights_ > before;
}

// Of a list that is pointed at he tries one row after the other.
void Follower::touchPointed() {
    if (pointed() && player.see(pointedAt() + "/lock"))
        throw std::runtime_error("the arrow shows what is locked: " + pointedAt());
    // What is no list, or a list without rows, is tapped as it is.
    auto* list = dynamic_cast<List*>(pointed());
    const Node* row = list ? list->rowAt(0) : nullptr;
    if (!row) return tapPointed();
    int rows = 1;
    while (list->rowAt(rows)) ++rows;
    // The counter is kept between calls and shared by all lists. With three rows, counts of 0, 1,
    // 2 and 3 choose rows 0, 1, 2 and 0 again, so a row that leads nowhere is not tried forever.
    row = list->rowAt(pointed_++ % rows);
    player.tapAt(row->pointTo(nullptr, {row->width() / 2, row->height() / 2}));
}

// Where nothing points.
bool Follower::doWhatIsObvious() {
    // Only the first of these that can be tapped is used, so their order decides where several are
    // visible.
    for (const char* button :
         {"BtSkillDlg/btnS_close", "fightButton", "btnYes", "btnS_Buy", "btnWear", "btnS_applyUnionBtn"}) {
        if (player.tryTap(button)) return true;
    }
    return false;
}

void Follower::fightDuel() {
    player.tap("startButton");
    player.waitFor(
        "the fight", [] { return isOn("ROBOTBATTLEFIELD"); }, 60);
    // Counted as soon as the battlefield is there, whatever the outcome.
    ++fights_;
    for (;;) {
        player.waitFor(
            "the own turn or the room", [this] { return isOn("BTROOM") || player.see("shootBtn"); }, 90);
        if (isOn("BTROOM")) break;
        FrameLoop::instance().run(
            [] { Marksman(dynamic_cast<GameWorld&>(*Navigator::instance().activeScreen())).playTurn(); });
        // Lets the turn take effect before the shoot button is looked for again.
        player.frames();
    }
    player.waitFor("startButton");
}

// And the next ones, as the result proposes; after a loss he goes to the forge, after the next one to the shop.
void Follower::fightStages() {
    constexpr int atOnce = 3;
    for (int stage = 1;; ++stage) {
        awaitFight();
        ++fights_;
        fight();
        // Cards are turned only after a victory, that is when he is alive and no monster is.
        if (self().hp() > 0 && world().monsters().allDead()) turnCards();
        player.waitFor(
            "the result or the map", [this] { return !isOn("COPYGAMEWORLD") || player.see("copyGameTip"); }, 60);
        // With no losses so far he looks for the forge, with one for the shop, with two for the
        // forge again. The count rises only when the button was really there to tap.
        const bool forges = losses_ % 2 == 0;
        if (player.tryTap(forges ? "copyGameTip/forge" : "copyGameTip/shop")) {
            ++losses_;
            return forges ? strengthen() : goShopping();
        }
        // At the third stage the first condition already ends the loop, so the offer to go on is
        // left untapped.
        if (stage == atOnce || !player.tryTap("copyGameTip/next")) break;
        player.seconds(1);
        // A warning about too little power ends the series. The dialog stays open, and goHome()
        // cancels it.
        if (player.see("lessPowerDlg")) break;
    }
    player.waitFor(
        "the map", [this] { return !isOn("COPYGAMEWORLD") || player.see("lessPowerDlg"); }, 60);
}

// He climbs no higher than he is told to.
void Follower::fightFloor() {
    // Asked on whatever screen is active, including the tower after the end, so both the world and
    // its controller may be missing.
    auto isOwnTurn = [] {
        auto* world = dynamic_cast<GameWorld*>(Navigator::instance().activeScreen());
        return world && world->localController() && world->localController()->isCtrl();
    };
    ++fights_;
    for (;;) {
        player.waitFor(
            "the own turn or the end", [&] { return isOwnTurn() || isOn("ENDLESSTOWER") || player.see("endlessTip"); },
            90);
        if (!isOwnTurn()) break;
        FrameLoop::instance().run(
            [] { Marksman(dynamic_cast<GameWorld&>(*Navigator::instance().activeScreen())).playTurn(); });
        player.frames();
    }
    // Declines the next floor if the tip offers one; without a tip nothing is tapped.
    player.tryTap("endlessTip/cancelBtn");
    player.waitFor(
        "the tower", [] { return isOn("ENDLESSTOWER"); }, 60);
}

// The first three of his things in turn, as long as there are stones, and four times at most.
void Follower::strengthen() {
    player.tap("qiangHuaBtn");
    auto& goods = dynamic_cast<List&>(player.waitFor("goodsList"));
    player.seconds(0.5);
    for (int round = 0; round < 4; ++round) {
        for (int i = 0; i < 3 && goods.rowAt(i); ++i) {
            // The row is fetched by its index each time, so a list that is rebuilt after forging
            // does no harm. Four rounds of three rows make at most twelve attempts.
            const Node& row = *goods.rowAt(i);
            player.tapAt(row.pointTo(nullptr, {row.width() / 2, row.height() / 2}));
            player.seconds(0.3);
            player.tryTap("forgeBtn");
            player.seconds(2);
            if (player.tryTap("btnNo")) return;  // to buy more
        }
    }
}

// The dearest that he may wear and can pay, if it beats his own: one thing from each tab.
void Follower::goShopping() {
    for (const char* tab : {"tab0", "tab1", "tab2"}) {
        if (player.waitFor(tab).touchable()) player.tap(tab);
        player.tap("coin_type1");
        player.seconds(1);
        auto& goods = dynamic_cast<List&>(player.waitFor("list_rect"));
        int best = -1;
        // As most starts at 0, goods without a gold price drop out. With 500 gold and wearable
        // goods at 100, 400 and 600 the choice falls on the one at 400. The gold is read anew for
        // each tab, so earlier purchases are taken into account.
        for (int i = 0, most = 0; i < goods.size(); ++i) {
            const auto entry = goods.item(i).as<Ref<ShopData>>();
            const int price = priceOf(*entry);
            if (price <= most || price > AccountData::instance().gameGold() || !isWorthWearing(*entry)) continue;
            std::tie(best, most) = std::pair(i, price);
        }
        if (best < 0) continue;
        // The row must be scrolled into view and a frame must pass before its button can be
        // tapped.
        goods.scrollToIndex(best);
        player.frames();
        player.tap(goods.rowAt(best)->name + "/btnS_buy");
        player.tap("btnS_Buy");
        // The dialog's closing marks the purchase as done; until then the next tab must wait.
        player.waitFor("the purchase", [this] { return !player.see("buyDlg"); });
    }
    goHome();
    dress();
}

// What he was given or has bought, where it beats what he wears.
void Follower::dress() {
    for (;;) {
        // Read anew in each pass, because putting a thing on changes both the goods and what is
        // worn. The loop ends when nothing left is better.
        const GoodsList::Items items = GoodsList::instance().getEquipment(0);
        const auto found = std::ranges::find_if(
            items, [](const auto& item) { return GoodsActions::isWearable(*item) && isWorthWearing(*item); });
        if (found == items.end()) break;
        if (!player.see("backpack")) openBackpack(player);
        player.tap((*found)->isWeapon ? "tab0" : "tab1");
        player.tap("item" + std::to_string((*found)->onlyID));
        player.seconds(1);
        player.tap("btnWear");
        player.seconds(1);
    }
    goHome();
}

void Follower::goHome() {
    constexpr const char* waysOut[] = {"MissionDlg/closeBtn",
                                       "btnNo",
                                       "lessPowerDlg/cancel",
                                       "btnS_close",
                                       "exitBtn",
                                       "backBtn",
                                       "backButton",
                                       "returnBtn",
                                       "btnS_unionBack",
                                       "btnS_Close",
                                       "weddingHall/closeBtn"};
    // Sixty looks at 0.7 seconds make 42 seconds at most. Each look takes the first way out in the
    // list that is visible. The hall counts as reached only when none is, since a dialog may still
    // lie over it.
    for (int looks = 0; looks < 60; ++looks) {
        player.seconds(0.7);
        const auto* wayOut = std::ranges::find_if(waysOut, [this](const char* name) { return player.see(name); });
        if (wayOut != std::end(waysOut)) {
            player.tap(*wayOut);
        } else if (isOn("HALL")) {
            return;
        }
    }
    // A condition that cannot come true, with no time to wait, reports that he is stuck.
    player.waitFor(
        "a way home", [] { return false; }, 0);
}

}  // namespace solvane
