/*
 * Builds the dialog from three layouts: the normal road lies on the dialog itself, the hero road
 * on two panels of which update() shows one, open or closed. update() takes a city, reads its
 * grades from CopyList and rewrites the texts, while the icons of the drops are kept between calls
 * for the same city. A tap on either start button leaves through startSignal. guideProcess() can
 * point at a button once update() has set a city.
 */
#include "game/copies/maps/selectdiffdlg.h"

#include "game/copies/maps/copygoal.h"
#include "game/data/copylist.h"
#include "game/data/shopdatalist.h"
#include "game/items/items.h"
#include "game/shell/constants.h"
#include "game/shell/lang.h"

namespace solvane {

SelectDiffDlg::SelectDiffDlg() : Parts(make<Group>()) {
    name = "selectDiffDlg";
    LayoutUitl("copygame").buildLayout("copyMode", *add(&content()));
    hero_ = addPanel("copyModeHero");
    closed_ = addPanel("copyModeClosed");
    drops_ = add(make<Group>());
    drops_->name = "drops";

    setText("txtHave0", LangManager::t("gain"));
    setText("txt0", LangManager::t("dropoutGoods"));
    fill(*hero_, "txtHave1", LangManager::t("gain"));
    fill(*hero_, "txt2", LangManager::t("dropoutGoods"));
    fill(*closed_, "tip", LangManager::t("selectDiffDlgTip1") + std::to_string(OPEN_HORE_STAR_NUM));
    fill(*closed_, "tip1", LangManager::t("selectDiffDlgTip2", {OPEN_HORE_STAR_NUM}));
    onTap("btnStart", this, [this] { startSignal.dispatch(false); });
    if (Node* start = part("btnStart1", hero_)) start->on(Event::tap).add(this, [this] { startSignal.dispatch(true); });
}

Group* SelectDiffDlg::addPanel(std::string_view layout) {
    Group* panel = add(make<Group>());
    LayoutUitl("copygame").buildLayout(layout, *panel);
    return panel;
}

void SelectDiffDlg::fill(const Group& panel, std::string_view textName, const std::string& text) {
    if (auto* box = part<TextBox>(textName, &panel)) box->setText(text);
}

void SelectDiffDlg::update(const City& city) {
    // Both old values are needed below and are gone after the next lines. Cities are told apart by
    // address, so the object must live as long as city_ points to it.
    const bool isOther = std::exchange(city_, &city) != &city, wasOpen = hero_->visible();
    const CopyList& stages = CopyList::instance();
    const int normalStars = stages.countGradeByCpId(city.cpid, 1);
    const bool isEarned = normalStars >= OPEN_HORE_STAR_NUM, isOpen = isEarned || Constants::debug();
    setText("txtName", LangManager::t(city.name));
    setText("starNum", "X " + std::to_string(normalStars));
    // Debug mode opens the panel without the stars: with 12 on the normal road it is shown, but
    // with "X 0".
    fill(*hero_, "starNum1", "X " + std::to_string(isEarned ? stages.countGradeByCpId(city.cpid, 2) : 0));
    hero_->setVisible(isOpen);
    closed_->setVisible(!isOpen);
    if (isOther) {  // else the tip of one may be open
        drops_->disposeChildren();
        addGoodsImg(city, false);
    }
    // When the same city goes from 19 stars to 20, the hero icons join the normal ones already
    // there.
    if (isOpen && (isOther || !wasOpen)) addGoodsImg(city, true);
}

void SelectDiffDlg::addGoodsImg(const City& city, bool hero) {
    for (int i = 0; i < city.dropKinds; ++i) {
        // With dropFrame 3, the normal road's icons take frame 3 and the hero road's frame 4.
        const Node* place = hero ? part("goods1" + std::to_string(i), hero_) : part("goods" + std::to_string(i));
        const Ref<ShopData> goods =
            ShopDataList::instance().getSingleData(dropCategories[i], city.dropFrame + (hero ? 1 : 0));
        drops_->add(make<GoodsDetailView>(boxOf(place), goods))->addEvent();
    }
}

void SelectDiffDlg::guideProcess(std::string_view) {
    constexpr int stepInDialog = 30;
    HallGuide& guide = HallGuide::instance();
    guide.setCurrentProcess(*this);
    const std::optional<CopyGoal> goal = CopyGoal::current();
    if (goal && city_ && goal->isIn(*city_))
        guide.announce({{goal->isHero ? part("btnStart1", hero_) : btnNormal(), stepInDialog}});
}

}  // namespace solvane
