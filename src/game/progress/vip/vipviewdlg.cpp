/*
 * Shows one VIP level per page and asks the game server for its view. showLevel puts up what the
 * client knows, empties the gifts and sends the request; onVipViewInfo receives the views, updates
 * the player's level and standing, and fills in the gifts if the view is for the page now shown.
 * The first view also moves the dialog to the player's own page, unless the player has turned one
 * before. claim asks for the gift of the shown level and greys the button once it is granted.
 */
#include "game/progress/vip/vipviewdlg.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/data/accountdata.h"
#include "game/data/playerdatalist.h"
#include "game/data/shopdatalist.h"
#include "game/hall/mainmenu.h"
#include "game/items/tips/goodsviews.h"
#include "game/net/vipmanager.h"
#include "game/shell/application.h"
#include "game/shell/lang.h"
#include "game/ui/buttons.h"
#include "game/ui/scrollmark.h"
#include "game/ui/texttip.h"
#include "game/ui/widgets.h"

namespace solvane {

constexpr int topLevel = VipManager::MAX_VIP_LEVEL;
constexpr std::size_t giftPlaces = 4;

static std::string conditionOf(int level) {
    return LangManager::t("vipCondition", {level, VipManager::instance().getLevelTipInfo(level).threshold});
}

static std::string jsonOf(const fromGame::VipView& view) {
    Value gifts = Value::array();
    // Each gift becomes an array of three numbers: type, frame, count.
    for (const auto& gift : view.giftArr) gifts.push_back({gift.typeID, gift.frameID, gift.count});
    return writeJson(Value{{"mid", view.uid},
                           {"vipLevel", view.vipLevel},
                           {"kestuCoin", view.kestuCoin},
                           {"nextLevel", view.nextLevel},
                           {"nextLevelCoin", view.nextLevelCoin},
                           {"request_level", view.request_level},
                           {"isReward", view.isReward},
                           {"failreason", view.failreason},
                           {"giftArr", gifts}});
}

void VipViewDlg::write(Group* in, std::string_view name, const std::string& text) {
    // A layout without this text box is accepted; nothing is written then.
    if (auto* box = dynamic_cast<TextBox*>(in->findDeep(name))) box->setText(text);
}

void VipViewDlg::init() {
    info_ = &groupOf(*this, "infoSprite");
    reward_ = &groupOf(*this, "rewardSprite");
    // Must be added before the counts are moved, or the icons would cover them.
    icons_ = reward_->add(make<Group>());
    for (std::size_t i = 0; i < giftPlaces; ++i) {  // the counts lie above the icons
        // Adding a count again moves it to the top. It takes no touches, so that they reach the
        // icon below.
        if (Node* count = reward_->find("boxTxt" + std::to_string(i))) reward_->add(count)->setTouchable(false);
    }
    addPowerList();
    auto onPress = [](Group* in, std::string_view button, Callback<Event&> pressed) {
        if (Node* node = in->find(button)) node->on(Event::tap).add(std::move(pressed));
    };
    onPress(info_, "btn_pre", {this, [this] { turn(-1); }});
    onPress(info_, "btn_next", {this, [this] { turn(1); }});
    onPress(info_, "rechargeBtn", {this, [] { MainMenu::instance().onRechargeBtn(); }});
    onPress(reward_, "rewardBtn", {this, [this] { claim(); }});
    // The reason given for a grey button: the level's condition if the player is below it,
    // otherwise an empty text.
    tellWhenGray(
        reward_->find("rewardBtn"), [this] { return level_ > selfData().vipLevel ? conditionOf(level_) : ""; }, this);

    GameServer::instance().on<fromGame::VipView>({this, &VipViewDlg::onVipViewInfo});
    AccountData::instance().updateSignal.add(  // a recharge may have raised the level
        this, [this] { GameServer::instance().getVipViewInfo(level_, {}); });
    // Fills the page with what is known locally until the first view arrives.
    showStanding({.vipLevel = selfData().vipLevel});
    showLevel(1);
}

void VipViewDlg::addPowerList() {
    const Rect place = boxOf(info_->find("powerInfoListPos"));
    powers_ = info_->add(make<KestuScrollText>(place.width, place.height, "", "Verdana", 24, 0x442405));
    powers_->name = "powerList";
    powers_->setPosition(place.x, place.y);
    addScrollMark(*powers_);
}

// ---- pages

void VipViewDlg::turn(int pages) {
    followsPlayer_ = false;
    // Goes round at both ends. With ten levels, back from page 1 is (1 - 1 - 1 + 10) % 10 + 1 =
    // 10, and on from page 10 is (10 - 1 + 1 + 10) % 10 + 1 = 1. Adding topLevel keeps the left
    // side from going negative, where % would give a negative rest.
    showLevel((level_ - 1 + pages + topLevel) % topLevel + 1);
}

void VipViewDlg::showLevel(int level) {
    level_ = level;
    write(info_, "txt_vip_num", LangManager::t("vipLevelTip", {level}));
    write(info_, "condition", conditionOf(level));
    powers_->setText(VipManager::instance().getLevelTipInfo(level).powerList);
    // The former page's gifts must not stand under the new level while its view is on the way.
    showGifts({}, false);
    // Who leafs on doesn't wait for each page.
    GameServer::instance().getVipViewInfo(
        level_, followsPlayer_ ? page_.begin<fromGame::VipView>({}) : Reply<fromGame::VipView>());
}

void VipViewDlg::onVipViewInfo(const fromGame::VipView& view) {
    Application::log("onVipViewInfo", jsonOf(view));
    selfData().vipLevel = view.vipLevel;
    showStanding(view);
    // A player without a VIP level has 0, which has no page, and gets page 1.
    const int ownPage = std::clamp(view.vipLevel, 1, topLevel);
    // The exchange makes this happen once. The gifts of this view belong to the page being left,
    // so showLevel asks anew.
    if (std::exchange(followsPlayer_, false) && ownPage != level_) return showLevel(ownPage);
    // A view for a page that has been turned meanwhile is dropped here.
    if (view.request_level == level_) showGifts(view.giftArr, view.isReward != 0);
}

// A view without a page is what the client knows by itself: only the level.
void VipViewDlg::showStanding(const fromGame::VipView& view) {
    write(info_, "vipLevelTxt", "VIP " + std::to_string(view.vipLevel));
    const bool isKnown = view.request_level != 0;
    // With 300 of 1000 paid the bar stands at 0.3 and 700 are left to pay. A next sum of 0 fills
    // the bar instead of dividing by it.
    const std::int64_t paid = view.kestuCoin, next = view.nextLevelCoin;
    auto* progress = info_->find<Group>("loadingBar");
    if (auto* bar = progress ? progress->find<Picture>("loadingBar") : nullptr)
        bar->setShare(!isKnown ? 0 : next > 0 ? static_cast<double>(paid) / static_cast<double>(next) : 1);
    write(info_, "loadingTxt", isKnown ? std::to_string(paid) + "/" + std::to_string(next) : "");
    write(info_, "vipMoneyTxt",
          view.vipLevel >= topLevel ? LangManager::t("vipTopLevelTip")
          : isKnown                 ? LangManager::t("vipNextLevelText", {next - paid, view.nextLevel})
                                    : "");
}

// ---- gifts

void VipViewDlg::showGifts(const Gifts& gifts, bool mayClaim) {
    constexpr double rim = 12;
    // Set before the early return, because the right to claim can change while the gifts stay the
    // same.
    setGrey(reward_->find("rewardBtn"), !mayClaim);
    // The exchange hands back the former gifts; if they equal the new ones, the icons stay as they
    // are.
    if (std::exchange(gifts_, gifts) == gifts) return;  // a tip may be open
    icons_->disposeChildren();
    for (std::size_t i = 0; i < giftPlaces; ++i) {
        const std::string number = std::to_string(i);
        // Places without a gift lose their count, and gifts beyond the fourth aren't shown.
        write(reward_, "boxTxt" + number, i < gifts.size() ? "x" + std::to_string(gifts[i].count) : "");
        if (i >= gifts.size()) continue;
        const Rect box = boxOf(reward_->find("box" + number));
        // The rim comes off on both sides: a box 100 wide leaves 76 for the icon.
        const Rect inside{box.x + rim, box.y + rim, box.width - 2 * rim, box.height - 2 * rim};
        const Ref<ShopData> gift = ShopDataList::instance().getSingleData(gifts[i].typeID, gifts[i].frameID);
        icons_->add(make<GoodsDetailView>(inside, gift))->addEvent();
    }
}

void VipViewDlg::claim() {
    // A second tap while the answer is out sends nothing.
    if (claim_.running()) return;
    GameServer::instance().getVipLevelGift(level_, claim_.begin<fromGame::VipGifts>({this, &VipViewDlg::onClaimed}));
}

// The goods come with a push of their own.
void VipViewDlg::onClaimed(const fromGame::VipGifts& reply) {
    Application::log("getVipLevelGift",
                     writeJson(Value{{"mid", reply.uid}, {"flag", reply.flag}, {"giftArr", reply.giftArr}}));
    // Without the flag the gifts and the button stay as they were.
    if (reply.flag == 0) return;
    TextTip::instance().showByLang("ljcg");
    showGifts({}, false);
}

}  // namespace solvane
