/*
 * Shows the player's goods in tabs beside the ant and its abilities, and leads the player to wear
 * or use an item. GoodsList's changed signal drives it: updateData() then brings the list, the
 * worn panel and the ant up to date. Picking a tile opens the popup, which hands the chosen action
 * to GoodsActions. Two kinds of help run beside this: inGuide_ marks the newcomer's guide with its
 * finger, while guideProcess() puts up arrows for the current mission. Both start in opened(),
 * once the content has grown to full size.
 */
#include "game/items/backpack/backpack.h"

#include <algorithm>

#include "game/battle/figures.h"
#include "game/data/playerdatalist.h"
#include "game/gateway/recharge.h"
#include "game/items/backpack/bagtiles.h"
#include "game/items/backpack/goodsactions.h"
#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "game/ui/blockers.h"
#include "game/ui/doors.h"
#include "platform/display/display.h"
#include "platform/tween/tween.h"

namespace solvane {

namespace {

constexpr double wornPanelWidth = 390, panelSeconds = 0.5;

// Whether a mission that wants something used or worn counts this item. 0: any will do.
bool isMeant(const GuideGoal& goal, const GoodsData& item) {
    const bool serves = goal.actioncode == MissionReport::itemUsed ? GoodsActions::isUsable(item) : item.isEquipment;
    // With pcate 11 and pframe 0, any item of type 11 counts. With both 0, an itemUsed mission
    // takes any usable item, and another mission any piece of equipment.
    return (goal.pcate == 0 ? serves : item.typeID == goal.pcate) && (goal.pframe == 0 || item.frameID == goal.pframe);
}

}  // namespace

Backpack::Backpack() {
    name = "backpack";
    addAt(make<DlgMark>(), 0);
    buildLayout("backpack", "Backpack");
    addCloseButtonEvent();
    onTap("btnShop", this, &Backpack::goShopping);
    onTap("btnS_recharge", this, [] { openRecharge(); });
    followBalances(*this, "gameGold", "kestuCoin");
    addCharacter();
    addList();
    // Must follow addCharacter() and addList(), since it fills the list, the worn panel and the
    // ant they set up.
    updateData();
    GoodsList::instance().changed.add(this, &Backpack::updateData);
    GoodsActions::updatePlayerEnergy();  // a potion is only drunk below the full energy

    // Pivot and position are the same point, so the content grows out of the middle of the stage
    // and, at scale 1, lies where the layout put it.
    content().setPivot(stageWidth / 2, stageHeight / 2);
    content().setPosition(stageWidth / 2, stageHeight / 2);
    content().setScale(0);
    list_->setVisible(false);
    tween(&content(), 0.5, ease::outBack).to(Prop::scale, 1).onComplete(this, &Backpack::opened);
}

void Backpack::addCharacter() {
    std::vector<std::string> abilities = LangManager::ta("detailsNameArr1");
    for (std::size_t i = 0; i < abilities.size(); ++i) setText("key" + std::to_string(i), abilities[i] + ":");
    weapon_ = make<GoodsSlot>(boxOf(part("weapon")));
    content().add(weapon_);

    const Rect box = boxOf(part("role_rect"));
    auto* touchArea = content().add(make<ClickSprite>());
    touchArea->name = "character";
    touchArea->setPosition(box.x, box.y);
    // The transparent quad gives the touch area the size of role_rect and is also the box the ant
    // is made for.
    Quad* area = touchArea->add(make<Quad>(box.width, box.height));
    area->setAlpha(0);
    character_ = getCharcterByData(selfData(), *area);
    character_->setScale(0.6);
    touchArea->add(character_);
    touchArea->on(Event::tap).add(this, [this] {
        // Being touchable stands for "open" here. hideEquipList() clears it at once, while the
        // panel stays visible until it has faded, so a tap during the fade opens it again.
        if (!inGuide_) worn_->touchable() ? hideEquipList() : showEquipList();
    });

    content().add(worn_);
    worn_->setVisible(false);
    worn_->setTouchable(false);
    worn_->signal.add(this, &Backpack::hideEquipList);
    onTap("btnCheckEquip", this, &Backpack::showEquipList);
}

void Backpack::addList() {
    tabs_.wrap(*this, "tab", {this, &Backpack::showTab});
    list_ = PlacedList::at<BackpackItemRenderer>("list", content(), ListLayout::tiledRows(5, 5, 5), "txt_empty");
    list_->setDirections(false, true);
    list_->onPick(this, &Backpack::pick);
    content().add(popup_);
    popup_->wearPressed.add(this, [this] {
        Node* close = part("btnS_close");
        if (inGuide_ && close) HallGuide::instance().guide(*close);
    });
}

// ---- coming and going

void Backpack::opened() {
    list_->setVisible(true);
    if (_guideOptionsData().pos == "backpack") beginFirstGuide();
    guideProcess();
}

void Backpack::onCloseHandle() {
    // Closing ends the newcomer's guide, whether or not something was worn. The position is moved
    // on before posGuide() is called below.
    if (inGuide_) {
        HallGuide::instance().stop();
        _guideOptionsData().pos = "mission";
    }
    GoodsActions::tellRooms();
    content().setTouchable(false);
    list_->setVisible(false);
    // The opening growth may still be running and would work against the shrinking.
    tweens().removeAll(&content());
    tween(&content(), 0.3, ease::in).to(Prop::scale, 0).onComplete(this, [this] {
        // After dispose() no member is used any more, just the guide's singleton.
        dispose();
        HallGuide::instance().posGuide();
    });
}

void Backpack::goShopping() {
    GoodsActions::tellRooms();
    dispose();
    openScreen("SHOP");
}

// ---- the items

GoodsList::Items Backpack::itemsOfTab() const {
    constexpr int notWorn = 2;
    const GoodsList& goods = GoodsList::instance();
    const int tab = tabs_.chosen();
    return tab == weapons ? goods.getWQ(notWorn) : tab == equipment ? goods.getFZ(notWorn) : goods.getOther();
}

void Backpack::showTab(bool moves) {
    // In the order of the enum Tab, as chosen() is the index: 1 is equipment and gives
    // "equipInfo".
    constexpr std::string_view steps[] = {"weaponInfo", "equipInfo", "propInfo"};
    // Without moves the list is left as it is, but the mission's arrow still gets its step.
    if (moves) {
        list_->show(itemsOfTab());
        list_->setAlpha(0);
        tween(list_, 0.6, ease::out).to(Prop::alpha, 1);
    }
    guideProcess(steps[tabs_.chosen()]);
}

void Backpack::updateData() {
    // Old and new rows are compared before refresh(), which would overwrite the old ones. If 7, 8,
    // 9 lose the 7, rows 0 and 1 now hold 8 and 9 and both rest; row 2 is beyond the new end and
    // isn't looked at.
    const GoodsList::Items items = itemsOfTab();
    for (int i = 0; i < static_cast<int>(items.size()); ++i) {
        const ListRow* tile = list_->rowAt(i);
        const auto before = list_->item(i).as<GoodsList::Item>();
        if (tile && before && before->onlyID != items[static_cast<std::size_t>(i)]->onlyID) rest(*tile);
    }
    list_->refresh(items);
    worn_->updateEquipImg();
    showPlayer();
}

// Something else comes to lie there. A finger on its way was meant for what lay there before, and the next tap for the
// buttons that would have opened: it must not choose what lies below them.
void Backpack::rest(const ListRow& tile) {
    constexpr double toSee = 0.4, toPress = 1;  // s
    const auto ignoreNext = [this] {
        Node* next = ignoreTouches(list_->content(), toPress);
        // Not before the list has found the touch in itself: it may become a swipe.
        next->onTouch().add(this, [next](TouchEvent&) { after(0, next, &Node::dispose); });
    };
    if (tile.touchId() >= 0) ignoreNext();  // that one has come to nothing, too
    Node* sheet = ignoreTouches(tile, toSee);
    // A touch that begins on the tile within these 0.4 s also spends the next touch on the whole
    // list.
    sheet->onTouch().add(this, [sheet, ignoreNext](TouchEvent& event) {
        if (event.find(*sheet, TouchPhase::began)) ignoreNext();
    });
}

void Backpack::pick(const GoodsList::Item& item) {
    constexpr double rightmost = 320, aboveFinger = 50;
    const Point finger = content().pointFrom(stage(), Display::game().lastTouch());
    // In the content's coordinates, since the popup is its child. With the list at x 400 and the
    // finger at 800, the popup goes to 720, so it doesn't run off to the right.
    popup_->show(item, {std::min(finger.x, list_->x() + rightmost), finger.y - aboveFinger});
    const GuideGoal goal = HallGuide::instance().getUnCompleteSubMissions().value_or(GuideGoal{});
    // Expired equipment gets no arrow, because the popup offers to renew it and hides the wear
    // button.
    if (isMeant(goal, *item) && (!item->isEquipment || !item->isExpired()))
        guideProcess(item->isEquipment ? "useWeapon" : "useProp");
    // Has to come after show(), which resets the popup's insisting.
    if (inGuide_) guideToWearing(*item);
}

// ---- the ant

void Backpack::showPlayer() {
    constexpr int shownAbilities = 7;
    const Ability ability = selfData().ability();
    for (int i = 0; i < shownAbilities; ++i) setText("value" + std::to_string(i), std::to_string(ability[i]));
    setText("txt_level", "LV" + std::to_string(selfData().level()));
    character_->initData(selfData().getPropData());
    character_->wearWeapon(selfData().getWeapon());
    weapon_->show(selfData().getWeapon().get());
}

void Backpack::showEquipList() {
    showPart("btnCheckEquip", false);
    worn_->setVisible(true);
    worn_->setTouchable(true);
    worn_->setX(-wornPanelWidth / 5);
    worn_->setAlpha(0);
    worn_->jump();
    // Stops a hiding tween that is still running; its end would make the panel invisible again.
    tweens().removeAll(worn_.get());
    tween(worn_.get(), panelSeconds, ease::out).to(Prop::x, 0).to(Prop::alpha, 1);
}

void Backpack::hideEquipList() {
    worn_->setTouchable(false);
    tween(worn_.get(), panelSeconds, ease::out)
        .to(Prop::x, -wornPanelWidth / 4)
        .to(Prop::alpha, 0)
        .onComplete(this, [this] {
            worn_->setVisible(false);
            showPart("btnCheckEquip");
        });
}

// ---- the finger, for a newcomer's first item

void Backpack::beginFirstGuide() {
    // The tab comes first, because itemsOfTab() reads the chosen one.
    tabs_.choose(equipment);
    GoodsList::Items toWear = itemsOfTab();  // without what is worn
    std::erase_if(toWear, [](const GoodsList::Item& item) { return !GoodsActions::isWearable(*item); });
    // With nothing to wear, the guide counts as done and the bag stays free to use.
    if (toWear.empty()) {
        _guideOptionsData().pos = "mission";
        return;
    }
    inGuide_ = true;
    list_->show(toWear);
    for (const char* closed : {"tab0", "tab2", "btnShop", "btnS_recharge"}) setGrey(part(closed));
    HallGuide::instance().guide(*list_, LangManager::t("guide13"));
}

void Backpack::guideToWearing(const GoodsData& item) {
    Node* wear = popup_->part("btnWear");
    // The guide goes on only if the picked item can be worn and its button is shown. Otherwise
    // inGuide_ ends here, and the ant can be tapped again.
    inGuide_ = item.isWear && wear && wear->visible();
    popup_->insistOnWearing(inGuide_);
    HallGuide::instance().stop();  // its words asked for what is done now
    if (inGuide_) HallGuide::instance().guide(*wear);
}

// ---- the arrow, for a mission

void Backpack::guideProcess(std::string_view step) {
    // Called again at each stage of a mission. For itemWorn with pcate 11, the call without a step
    // points at the weapons tab, "weaponInfo" at the matching tile and "useWeapon" at the wear
    // button. Other goals are ignored, save anyItemWorn, which gets tab and list at once and
    // nothing at later steps.
    constexpr int weaponType = 11;
    HallGuide& guide = HallGuide::instance();
    const GuideGoal goal = guide.getUnCompleteSubMissions().value_or(GuideGoal{});
    if (goal.actioncode == MissionReport::anyItemWorn && step.empty()) {
        return guide.announce({{tabs_.button(equipment), 20}, {list_, 30}});
    }
    const bool toUse = goal.actioncode == MissionReport::itemUsed;
    if (!toUse && goal.actioncode != MissionReport::itemWorn) return;
    if (step.empty()) {
        guide.announce({{tabs_.button(toUse ? props : goal.pcate == weaponType ? weapons : equipment), 20}});
    } else if (step.ends_with("Info")) {
        guideToItem(goal);
    } else {
        guide.announce({{popup_->part(step == "useProp" ? "btnUse" : "btnWear"), 40}});
    }
}

void Backpack::guideToItem(const GuideGoal& goal) {
    const GoodsList::Items items = itemsOfTab();
    const auto found = std::find_if(items.begin(), items.end(), [&](const auto& item) { return isMeant(goal, *item); });
    // The shown tab may hold nothing that fits; then no arrow appears.
    if (found == items.end()) return;
    const int index = static_cast<int>(found - items.begin());
    list_->scrollToIndex(index);
    // The tile is looked up by its index after the scrolling has had 0.3 s, not before, as rows
    // are tied to what the list shows.
    after(0.3, this, [this, index] { HallGuide::instance().announce({{list_->rowAt(index), 30}}); });
}

}  // namespace solvane
