/*
 * Builds the loadout dialog, whose one set of places and one list of offers serve both pages and
 * are filled anew at each turn. Skills live in skills_, a working copy that saveData writes back
 * to GoodsList; props and weapons go through PayProps and WeaponChangeManager, with request_
 * letting one exchange run at a time. The constructor loads the files and build creates the parts;
 * from then on a tap on an offer runs through picked, a tap on a place through touched. Answers
 * may come after a turn of the page, so page() is checked before they draw.
 */
#include "game/hall/btskilldlg.h"

#include <algorithm>

#include "game/data/playerdatalist.h"
#include "game/data/viptable.h"
#include "game/gateway/gateway.h"
#include "game/net/battleserver.h"
#include "game/net/vipmanager.h"
#include "game/shell/lang.h"
#include "game/shell/staticstring.h"
#include "game/ui/guidehooks.h"
#include "game/ui/texttip.h"
#include "game/ui/tools.h"
#include "platform/display/display.h"
#include "platform/tween/tween.h"

namespace solvane {

namespace {
constexpr std::size_t spareWeapons = 2;
enum Type { skillCard = 1, payProp = 2 };

std::vector<int>& props() { return GoodsList::instance().payPorpIdArr; }

// What is stored now. An earlier choice that was given up doesn't count.
std::vector<int> storedSkills() {
    std::vector<int> ids = GoodsList::instance().getBTPropAndSkill();
    // The props stand behind the skills, so cutting their number off the end leaves the skills: 3
    // ids with 1 prop keep the first 2. The list must never be shorter than props().
    ids.resize(ids.size() - props().size());
    return ids;
}

bool opensLastPlace() { return VipManager::instance().getVipPowerTimes(VipManager::FIGHT_GOODS) > 0; }

void tellWhoOpensLastPlace() {
    // Climbs to the lowest level with an amount above 0: with 0, 0, 1 for levels 1 to 3 it names
    // 3. If no level below the highest has one, the highest is named.
    int level = 1;
    while (level < VipTable::MAX_VIP_LEVEL && VipTable::amount(VipTable::FIGHT_GOODS, level) == 0) ++level;
    TextTip::instance().show(LangManager::t("vipPlace", {level}));
}

}  // namespace

BtSkillDlg::BtSkillDlg(Page page) : first_(page), skills_(storedSkills()) {
    files_.loadForDialog({.atlases = {"BT/btSkillDlg"}}, *this, {this, &BtSkillDlg::build});
}

void BtSkillDlg::build() {
    name = "BtSkillDlg";
    buildLayout("btSkillDlg", "propBox");
    showMark();
    SmallCodeTools::setDisplayObjectInStageMiddle(content());
    addCloseButtonEvent();
    // explain may have been called before the files were there; its text has waited in
    // explanation_.
    if (!explanation_.empty()) setText("txt_how", explanation_);
    tabs_.wrap(content(), {"propButton", "weaponButton"}, {this, [this](bool moves) {
                                                               saveData();
                                                               // Remembers the player's own turn, so that the
                                                               // answer of initWeapon below doesn't throw him back
                                                               // to the page asked for at first.
                                                               first_ = page();
                                                               turnTo(first_, moves);
                                                           }});
    addPlaces();
    // The skills are shown at once, whatever page was asked for; the weapon page waits until
    // initWeapon has answered.
    turnTo(skills);
    PayProps::instance().fetched.add(this, [this] {
        if (page() == skills) fillPlaces();
    });
    WeaponChangeManager::instance().changed.add(this, [this] {
        if (page() == weapons) updateWeaponShow();
    });
    // If the weapons aren't known, the page stays as it is. Otherwise first_ is drawn, and the
    // list goes back to its top only if that is another page.
    WeaponChangeManager::instance().initWeapon({this, [this](bool isKnown) {
                                                    if (isKnown) turnTo(first_, first_ != page());
                                                }});
}

void BtSkillDlg::addPlaces() {
    offers_ = PlacedList::at<BtSkillDlgItemRender>("propListPos", content(), SmallCodeTools::getListRowsLayout(5, 30),
                                                   "txt_empty");
    offers_->name = "offers";
    offers_->onPick(this, &BtSkillDlg::picked);
    for (int i = 0; i < StaticString::MAX_PROP_NUM; ++i) {
        auto place = make<BtSelectItem>();
        place->name = "place" + std::to_string(i);
        if (Node* area = part("item" + std::to_string(i))) SmallCodeTools::setDisplayObjectInSamePos(*area, *place);
        place->on(Event::tap).add(this, "touched" + std::to_string(i), [this, at = place.get()] { touched(*at); });
        content().add(place);
        places_.push_back(place);
    }
}

void BtSkillDlg::explain(const std::string& text) {
    explanation_ = text;
    setText("txt_how", text);
}

// ---- closing

void BtSkillDlg::saveData() { GoodsList::instance().setBTPropAndSkill(std::vector(props()), skills_); }

// The reference keeps the dialog alive through its own removal. The choice is saved before the
// signal, so that listeners read the new one.
void BtSkillDlg::onCloseHandle() {
    Ref<BtSkillDlg> self(this);
    saveData();
    removeFromParent();
    closeSignal.dispatch();
    dispose();
}

void BtSkillDlg::dispose() {
    files_.dispose();
    request_.dispose();
    UIExportSprite::dispose();
}

void BtSkillDlg::onClose() {
    saveData();
    closeSignal.dispatch();
    setTouchable(false);
    // Pivot and position move by the same half stage, so the picture stays where it is and shrinks
    // towards its middle.
    setPivot(stageWidth / 2, stageHeight / 2);
    setPosition(x() + stageWidth / 2, y() + stageHeight / 2);
    tween(this, 0.3, ease::in).to(Prop::scale, 0).onComplete(this, &BtSkillDlg::removeSelf);
}

// ---- pages

void BtSkillDlg::turnTo(Page page, bool moves) {
    tabs_.choose(page);
    if (moves) offers_->scrollTo(0, 0);
    page == skills ? updateSkillShow() : updateWeaponShow();
    guideProcess();
}

// The skill or prop that the mission names; when any will do, the first that isn't taken along yet.
void BtSkillDlg::guideProcess(std::string_view) {
    HallGuide& guide = HallGuide::instance();
    if (guide.getMissionFlag() != MissionKind::useFightSkill) return;
    if (page() != skills) return guide.announce({{part("propButton"), 40}});
    const int wanted = guide.getUnCompleteSubMissions()->pframe;
    for (int i = 0; i < offers_->size(); ++i) {
        const int id = offers_->item(i).as<LoadoutItem>().id;
        // A named id must match exactly. With 0, skills already chosen are passed over: with 5 and
        // 7 in skills_ and offers 5, 7, 9, row 2 is shown.
        if (wanted != 0 ? id != wanted : std::ranges::count(skills_, id) > 0) continue;
        offers_->scrollToIndex(i);
        // In the meantime the player may have turned the page, and row i would then be a weapon.
        after(0.3, this, [this, i] {
            if (page() == skills) HallGuide::instance().announce({{offers_->rowAt(i), 50}});
        });
        return;
    }
}

void BtSkillDlg::updateSkillShow() {
    std::vector<LoadoutItem> offers;
    for (int type : {skillCard, payProp}) {
        for (const FightGoodsData& goods : GoodsList::instance().getFightGoodsListByType(type))
            offers.push_back(LoadoutItem::of(goods.frame));
    }
    offers_->refresh(offers);
    fillPlaces();
}

// Skills come first, props follow without a gap: two skills and one prop fill places 0 to 2. An id
// without goods data leaves its place empty.
void BtSkillDlg::fillPlaces() {
    std::vector<int> ids = skills_;
    ids.insert(ids.end(), props().begin(), props().end());
    for (std::size_t i = 0; i < places_.size(); ++i) {
        const bool isKnown = i < ids.size() && GoodsList::instance().getFightDataByID(ids[i]);
        places_[i]->setItem(isKnown ? LoadoutItem::of(ids[i]) : LoadoutItem());
    }
    // Done last, since the lock covers whatever was put into the last place. When that place is
    // open, the start index equals the size and nothing is locked.
    vipLock(opensLastPlace() ? places_.size() : places_.size() - 1, LoadoutItem::lock);
}

void BtSkillDlg::updateWeaponShow() {
    const auto& packed = WeaponChangeManager::instance().weaponVec();
    // Compares onlyID, not the objects, so a packed weapon isn't offered again even if the two
    // lists hold different objects for it.
    auto isPacked = [&](const GoodsData& weapon) {
        return std::any_of(packed.begin(), packed.end(), [&](const auto& w) { return w->onlyID == weapon.onlyID; });
    };
    std::vector<LoadoutItem> offers;
    constexpr int notWorn = 2;
    for (const GoodsList::Item& weapon : GoodsList::instance().getWQ(notWorn)) {
        if (!weapon->isExpired() && !isPacked(*weapon)) offers.push_back(LoadoutItem::of(weapon));
    }
    offers_->refresh(offers);
    for (std::size_t i = 0; i < places_.size(); ++i)
        places_[i]->setItem(i < packed.size() ? LoadoutItem::of(packed[i]) : LoadoutItem());
    // Only the first two places take weapons; the rest become closed, a kind that touched ignores,
    // unlike a lock.
    vipLock(spareWeapons, LoadoutItem::closed);
}

void BtSkillDlg::vipLock(std::size_t first, LoadoutItem::Kind look) {
    for (std::size_t i = first; i < places_.size(); ++i) places_[i]->setItem({look, 0, nullptr});
}

BtSelectItem* BtSkillDlg::freePlace() const {
    auto found = std::find_if(places_.begin(), places_.end(), [](const auto& place) { return place->isEmpty(); });
    return found == places_.end() ? nullptr : found->get();
}

// ---- taking along

void BtSkillDlg::picked(const LoadoutItem& item) {
    // Checked before the kinds part, so a full row stops skills, props and weapons alike, and no
    // purchase is begun without a place to show it.
    if (!freePlace()) return TextTip::instance().showByLang("propItemBoxFull");
    if (item.kind == LoadoutItem::weapon) return pack(item.goods);
    const FightGoodsData* goods = GoodsList::instance().getFightDataByID(item.id);
    if (!goods) return;
    if (goods->type == payProp) return buy(goods->frame);
    // Only skills are checked for duplicates here; props have already gone to buy.
    if (std::find(skills_.begin(), skills_.end(), item.id) != skills_.end()) return;
    skills_.push_back(item.id);
    add(item);
}

void BtSkillDlg::buy(int id) {
    if (request_.running()) return;
    // Whether the player is in a room is noted when he buys, not when the answer comes. In a room
    // every failure gets the same words; elsewhere only a full stock is explained.
    auto answered = [this, id, isInRoom = BattleServer::instance().isConnect()](PayProps::Result result) {
        if (result == PayProps::Result::done) return add(LoadoutItem::of(id));
        if (isInRoom) return TextTip::instance().showByLang("buySkillCardFail");
        if (result == PayProps::Result::full)
            TextTip::instance().show(LangManager::t("payPropIsFull", {opensLastPlace() ? 4 : 3}));
    };
    PayProps::instance().buy(id, request_.begin<PayProps::Result>({this, answered}));
}

void BtSkillDlg::add(const LoadoutItem& item) {
    // If the weapons are showing by now, the free place is theirs. The prop then appears when
    // fillPlaces next reads props().
    BtSelectItem* place = page() == skills ? freePlace() : nullptr;
    if (place) place->setItem(item);
}

// No place is filled here: the listener for changed, set in build, redraws places and offers.
void BtSkillDlg::pack(const Ref<GoodsData>& weapon) {
    if (!request_.running()) WeaponChangeManager::instance().pack(weapon, weaponReply("add weapon error:"));
}

// The refusal is kept as a bare pointer until the answer comes, so pass a literal. With ret 5 and
// msg "full" the player reads "add weapon error:5|full"; success says nothing.
Reply<Value> BtSkillDlg::weaponReply(const char* refusal) {
    auto answered = [refusal](const Value& answer) {
        if (succeeded(answer)) return;
        TextTip::instance().show(refusal + asText(member(answer, "ret")) + "|" + asText(member(answer, "msg")));
    };
    return request_.begin<Value>({this, answered});
}

// ---- leaving behind

void BtSkillDlg::touched(BtSelectItem& place) {
    // A copy, because the place is emptied below while the item is still needed.
    const LoadoutItem item = place.item();
    if (item.kind == LoadoutItem::lock) return tellWhoOpensLastPlace();
    if (request_.running() || (item.kind != LoadoutItem::fightGoods && item.kind != LoadoutItem::weapon)) return;
    place.setItem({});
    if (item.kind == LoadoutItem::weapon)
        return WeaponChangeManager::instance().unpack(item.goods, weaponReply("remove weapon error:"));
    const FightGoodsData* goods = GoodsList::instance().getFightDataByID(item.id);
    if (goods && goods->type == payProp) {
        // One that is refused is there again when the page is shown next.
        PayProps::instance().giveBack(item.id, request_.begin<PayProps::Result>({}));
    } else {
        // The other places don't move up. With 5, 7, 9 chosen, taking away 5 and picking 11 shows
        // 11 in place 0, yet skills_ is 7, 9, 11, the order that the next fillPlaces shows.
        std::erase(skills_, item.id);
    }
}

}  // namespace solvane
