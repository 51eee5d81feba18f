/*
 * Runs the hub where a city and then a road are chosen. initialize asks for stars and prices while
 * the atlas loads, and build lays out the buttons and the hidden dialog. A tap on a city goes
 * through choose, which remembers the city in whichBtnClick_ and shows the dialog; its startSignal
 * leads to start, which records the road and opens the map. A touch outside the dialog hides it
 * again.
 */
#include "game/copies/maps/copygame.h"

#include "game/copies/copymodeoptions.h"
#include "game/copies/copystock.h"
#include "game/copies/maps/copygoal.h"
#include "game/data/copylist.h"
#include "game/data/playerdatalist.h"
#include "game/hall/payprops.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"
#include "platform/display/display.h"
#include "platform/tween/tween.h"

namespace solvane {

void CopyGame::initialize() {
    askStars();
    PayProps::instance().fetch();
    files_.loadForScreen({.atlases = {"COPYGAME/copygame"}}, {this, &CopyGame::build});
}

void CopyGame::exit() { raise(Event::complete); }

void CopyGame::build() {
    LayoutUitl("copygame").buildLayout("copygame", content());
    for (const City& city : cities) {
        // The captured reference points into the global cities array, so it is still valid when
        // the tap comes.
        onTap(city.button, this, [this, &city] { choose(city); });
        if (auto* label = part<TextBox>("name" + std::to_string(city.cpid - 1))) {
            label->setText(LangManager::t(city.name));
            label->setTouchable(false);  // it lies on the button
        }
    }

    MainMenu& menu = MainMenu::instance();
    menu.show(*this, *this);
    menu.returnBtn().setVisible(true);
    dim_ = add(make<Quad>(stageWidth, stageHeight, 0x1C0A14));
    // Touches pass through the dimming, so another city can be tapped while the dialog is open.
    dim_->setTouchable(false);
    dialog_ = add(make<SelectDiffDlg>());
    dialog_->startSignal.add(this, &CopyGame::start);
    CopyList::instance().graded.add(this, [this] {
        // Grades may arrive while the dialog is open, and it is then filled again for the same
        // city.
        if (dialog_->visible()) dialog_->update(*whichBtnClick_);
    });
    dim_->setVisible(false);
    dialog_->setVisible(false);
    onTouch().add(this, &CopyGame::touched);

    if (isFirstCopyGuided()) leadToFirstCity();
    guideProcess();
}

void CopyGame::leadToFirstCity() {
    if (Node* sky = part(skyCity.button)) HallGuide::instance().guide(*sky);
    if (Node* spiders = part(spiderCity.button)) {
        spiders->setTouchable(false);
        spiders->setSaturation(-1);
    }
    MainMenu::instance().isEnable(false);
}

void CopyGame::choose(const City& city) {
    constexpr double fadeSeconds = 0.8;
    whichBtnClick_ = &city;
    dialog_->update(city);
    for (auto [node, alpha] : {std::pair<Node*, double>{dim_, 0.5}, {dialog_, 1}}) {
        node->setVisible(true);
        node->setAlpha(0);
        tween(node, fadeSeconds, ease::outBack).to(Prop::alpha, alpha);
    }
    dialog_->guideProcess();
    // Comparing addresses works because each city passed in is an element of cities, as skyCity
    // is.
    if (&city != &skyCity || !isFirstCopyGuided()) return;
    if (Node* button = dialog_->btnNormal()) HallGuide::instance().guide(*button);
    dialogStays_ = true;
}

void CopyGame::touched(TouchEvent& event) {
    if (!dialogStays_ && event.find(*this, TouchPhase::began) && !event.find(*dialog_)) hideDialog();
}

void CopyGame::hideDialog() {
    if (!dialog_->visible()) return;
    dim_->setVisible(false);
    dialog_->setVisible(false);
    guideProcess();
}

void CopyGame::start(bool hero) {
    if (!hero) HallGuide::instance().stop();
    // Must be set before the map is shown, as CityWorld reads it in its constructor to choose the
    // difficulty.
    _copyModeOptionsData().isHero = hero;
    const City& city = *whichBtnClick_;
    if (selfData().level() < city.minLevel)
        return TextTip::instance().show(LangManager::t("levelerror") + std::to_string(city.minLevel));
    Navigator::instance().show(cityScreen(city.cpid));
}

void CopyGame::guideProcess(std::string_view) {
    constexpr int stepOnHub = 20;
    HallGuide& guide = HallGuide::instance();
    guide.setCurrentProcess(*this);
    const std::optional<CopyGoal> goal = CopyGoal::current();
    for (const City& city : cities) {
        // At most one city matches, as each cpid is unique. At player level 12 a goal with frame 0
        // counts two open cities and so points at the second; a goal in no listed city announces
        // nothing.
        if (goal && goal->isIn(city)) guide.announce({{part(city.button), stepOnHub}});
    }
}

}  // namespace solvane
