/*
 * Builds the town from the "hall" places of the assets, turns taps on buildings into screens or
 * dialogs, and points the guide's finger. initialize clears what a fight left, then adds
 * background, buildings, menu and panel in drawing order; greeting and chores follow, since they
 * look up buttons made before. HallMemory outlives the single Hall, so notices aren't repeated at
 * each return. posGuide follows the stored guide position, guideProcess the current mission.
 */
#include "game/hall/hall.h"

#include <algorithm>
#include <map>
#include <set>

#include "game/battlefield/loadout.h"
#include "game/data/goodslist.h"
#include "game/data/pendingchanges.h"
#include "game/data/playerdatalist.h"
#include "game/gateway/friends.h"
#include "game/hall/hallani.h"
#include "game/hall/payprops.h"
#include "game/hall/playerinfobox.h"
#include "game/hall/sidemenu.h"
#include "game/shell/assets.h"
#include "game/shell/followwindow.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/staticstring.h"
#include "game/ui/blockers.h"
#include "game/ui/doors.h"
#include "game/ui/guidehooks.h"
#include "game/ui/notice.h"
#include "game/ui/soundmanager.h"
#include "platform/display/display.h"
#include "platform/tween/tween.h"

namespace solvane {

namespace {

// In drawing order. Other buildings of the town are closed.
struct Door {
    std::string_view building;
    std::string_view screen;  // "": a dialog over the hall
};
constexpr Door doors[] = {{"sc", "SHOP"},  {"yxdt", "SHOW_BT_HALL"}, {"mwsl", "COPYGAME"}, {"wqgf", "FORGE"},
                          {"mrt", "RANK"}, {"wjt", "ENDLESSTOWER"},  {"gh", "SHOW_UINON"}, {"jh", ""}};

struct HallMemory {
    bool isFirstRun = true;
    std::set<int> expiredGear;  // of which the player has been told
};

// It is taken off when the goods are read.
void tellOfExpiredGear() {
    const GoodsList& goods = GoodsList::instance();
    if (std::ranges::any_of(goods.getEquipment(1), &GoodsData::isExpired))
        PendingChanges::instance().markStale(Holding::goods);
    // Gathered afresh each time, so gear that is no longer expired is forgotten and would be told
    // of again.
    std::set<int> expired;
    for (const GoodsList::Item& item : goods.inBodyExpiration) expired.insert(item->onlyID);
    // Stores the new set and compares it with the old one. From {3} to {3, 8} the toast shows
    // because of 8; from {3, 8} to {8} nothing is new and it stays silent.
    if (!std::ranges::includes(std::exchange(Client::of<HallMemory>().expiredGear, expired), expired))
        toastByLang("wornExpired");
}

// Points at the arrow that unfolds the menu while the button is folded away. Over the finger the words would hide the
// name of a building.
void guideInMenu(std::string_view name, const std::string& text) {
    const MainMenu& menu = MainMenu::instance();
    // Without such a button nothing is pointed at, and the guide stays as it was.
    MenuButton* button = menu.button(menu.rightMenu().folded() ? RightMenu::MENUBUTTON : name);
    if (!button) return;
    HallGuide::instance().guide(*button->imageBtn(), text);
    HallGuide::instance().putWordsBeside();
}

}  // namespace

void Hall::initialize() {
    // Whatever a lost fight has left behind.
    DisableAll::instance().setEnabled(false);
    LoadData::reset();
    LoadingOverlay::instance().hiddenLoading();
    PlayerDataList::instance().removePlayers();

    SoundManager::instance().playBgSound("bgGame");
    MainMenu& menu = MainMenu::instance();
    menu.isEnable(true);
    addBackground();
    addBuildings();
    add(make<HallAni>());  // the gull flies behind all buttons
    menu.show(*this, *this);
    addPanel();
    // A fresh player gets the celebration instead of notice, expiry check and finger; welcome
    // clears the flag, so the next hall takes the other way.
    selfData().isFreshGuide ? welcome() : firstVisit();
    startChores();
}

void Hall::exit() { SessionControl::instance().logout(); }

// ---- the town

void Hall::addBackground() {
    constexpr double cloudSeconds = 50;
    AssetManager& assets = Assets::sAsset();
    // A picture wider than the stage gets a negative x and loses the same on both sides: 1200 on a
    // stage of 1000 starts at -100.
    auto centred = [](Picture* picture) { picture->setX((stageWidth - picture->width()) / 2); };
    auto* sky = add(make<Picture>(assets.texture("hallbg2")));
    sky->setBlend(Blend::none);
    centred(sky);
    auto* cloud = add(make<Picture>(assets.texture("yun1")));
    // Starts wholly outside, left of and below the stage, and drifts to the upper right. Added
    // between the two backgrounds, it passes behind hallbg1.
    cloud->setPosition(-cloud->width(), stageHeight + 50);
    tween(cloud, cloudSeconds).to(Prop::x, stageWidth).to(Prop::y, -100).repeat(0);
    centred(add(make<Picture>(assets.texture("hallbg1"))));
}

// Every item of the town that has a picture of its own; the others are places for something else.
void Hall::addBuildings() {
    ResAssetManager& assets = Assets::sAsset();
    const ResAssetManager::Places* places = assets.getScreenPos("hall");
    if (!places) return;
    for (const auto& [name, box] : *places) {
        Ref<Texture> picture = assets.texture(name);
        if (!picture) continue;
        auto* button = add(make<Button>(picture, assets.texture(name + "1")));
        button->name = name;
        button->setPosition(box.x, box.y);
        button->setSize(box.width, box.height);
        button->on(Event::tap).add(this, "enter", [this, name = name] { enter(name); });
    }
    // Adding a button again brings it to the front, so the doors end up stacked in the order of
    // the table, above the other buildings.
    for (const Door& door : doors) {
        if (auto* button = find<Button>(door.building)) add(button);
    }
}

void Hall::enter(std::string_view building) {
    for (const Door& door : doors) {
        if (door.building != building) continue;
        if (door.screen.empty()) {
            openDialog("wedding", *this);
        } else {
            openScreen(door.screen);
        }
        return;
    }
    // A building without a door passes an empty id, and openScreen tells the player that it is
    // closed unless the Navigator knows such a screen.
    openScreen({});
}

void Hall::addPanel() {
    auto* player = add(make<PlayerInfoBox>());
    auto* menu = add(make<ScrollMenu>());
    // The offset is taken once, here: a box 90 high puts the menu 100 below the corner. Later
    // changes of the box's height don't move the menu.
    followWindow(*this, [player, menu, below = player->height() + 10] {
        const Point corner = Assets::leftTop();
        player->setPosition(corner.x, corner.y);
        menu->setPosition(corner.x, corner.y + below);
    });
}

// ---- who comes in

// The first level and its gift; then the way to the first mission.
void Hall::welcome() {
    constexpr double celebration = 6;  // seconds
    selfData().isFreshGuide = false;
    openDialog("levelUp", Display::game().stage(), 1);
    after(celebration, this, [] { guideInMenu("missionBtn", LangManager::t("guide0")); });
}

void Hall::firstVisit() {
    bool& isFirstRun = Client::of<HallMemory>().isFirstRun;
    if (std::exchange(isFirstRun, false)) GameNotice::show(true);
    tellOfExpiredGear();
    needFriends();
    // Must come before posGuide, which uses up inGuide and reads pos.
    if (!_guideOptionsData().inGuide) _guideOptionsData().pos = "mission";  // unless the player has come for the way
    posGuide();
}

void Hall::startChores() {
    PayProps::instance().fetch();
    WeaponChangeManager::instance().initWeapon();
    HallGuide& guide = HallGuide::instance();
    auto* fights = find<Button>("yxdt");
    MenuButton* missions = MainMenu::instance().button("missionBtn");
    if (fights && missions) guide.showGuideInPlace(*missions->imageBtn(), *fights);
    guide.setCurrentProcess(*this);
}

// ---- the way

void Hall::posGuide() {
    GuideOptionsData& place = _guideOptionsData();
    HallGuide& guide = HallGuide::instance();
    // A request counts once. Asked for with "forge", the finger points at "wqgf" even for a player
    // at or above GUIDE_LEVEL; the next call without a request stops the guide for him, while
    // lower levels are still guided.
    const bool isAskedFor = std::exchange(place.inGuide, false);
    if (selfData().level() >= StaticString::GUIDE_LEVEL && !isAskedFor) {
        guide.stop();
        return;
    }
    struct Row {
        std::string_view pos, target, text;
    };
    constexpr Row rows[] = {{"mission", "missionBtn", "guide4"}, {"shop", "sc", "guide5"},
                            {"forge", "wqgf", "guide6"},         {"backpack", "backPackBtn", "guide7"},
                            {"btRoom", "yxdt", "guide8"},        {"copyGame", "mwsl", "guide9"}};
    const Row* found =
        std::find_if(std::begin(rows), std::end(rows), [&](const Row& row) { return row.pos == place.pos; });
    // An unknown position falls back to the first row, the missions.
    if (found == std::end(rows)) found = rows;
    const std::string text = LangManager::t(found->text);
    // Menu buttons come first because they may be folded away, which guideInMenu handles; any
    // other target is looked for among the hall's own children.
    if (MainMenu::instance().button(found->target)) return guideInMenu(found->target, text);
    if (Node* target = find(found->target)) guide.guide(*target, text);
}

void Hall::guideProcess(std::string_view) {
    constexpr int stepInHall = 10;
    using enum MissionKind;
    // Several missions share a building; the use of a fight skill also leads to "yxdt". A kind
    // that isn't listed announces nothing.
    static const std::map<MissionKind, std::string_view> ways = {
        {copyMission, "mwsl"},   {endlessMission, "wjt"}, {fight1v1Mission, "yxdt"}, {fight2v2Mission, "yxdt"},
        {useFightSkill, "yxdt"}, {forgeMission, "wqgf"},  {marryMission, "jh"},      {unionMission, "gh"}};
    HallGuide& guide = HallGuide::instance();
    auto way = ways.find(guide.getMissionFlag());
    if (way != ways.end()) guide.announce({{find(way->second), stepInHall}});
}

}  // namespace solvane
