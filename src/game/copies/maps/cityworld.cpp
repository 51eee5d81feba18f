/*
 * Builds the map of one city with a button for each stage, and opens the stages as the grades in
 * CopyList allow. initialize loads the atlases and then runs init, which places the levels,
 * applies the grades, adds the corner with energy, stars and loadout, and hands over to the guide.
 * difficulty_ is set once in the constructor, 2 for the hero road and 1 for the normal one, and
 * goes into each lookup in CopyList. Later grades arrive by the graded signal and run setStarData
 * again. SkyCity overrides three steps to lead a newcomer from the loadout to the first stage.
 */
#include "game/copies/maps/cityworld.h"

#include <cmath>

#include "game/copies/copymodeoptions.h"
#include "game/copies/maps/copygoal.h"
#include "game/copies/maps/energybar.h"
#include "game/data/playerdatalist.h"
#include "game/hall/btskilldlg.h"
#include "game/shell/assets.h"
#include "game/shell/constants.h"
#include "game/shell/followwindow.h"
#include "game/shell/lang.h"
#include "game/ui/dimming.h"
#include "game/ui/soundmanager.h"
#include "game/ui/texttip.h"
#include "game/ui/tools.h"

namespace solvane {

CityWorld::CityWorld(const City& city, const LevelKind& kind)
    : city_(city), kind_(kind), difficulty_(_copyModeOptionsData().isHero ? 2 : 1) {}

void CityWorld::initialize() {
    files_.loadForScreen(
        {.atlases = {"COPYGAME/copygameui", "COPYGAME/cityParts", "COPYGAME/" + std::string(city_.name)}},
        {this, [this] { init(); }});
}

void CityWorld::init() {
    SoundManager::instance().playBgSound("Music 5");
    LayoutUitl(city_.name).buildLayout(city_.name, content());
    setText("title", LangManager::t(city_.name));
    // The levels come first: setStarData, pointAtFirstLevel and guideProcess all work on levelArr.
    createLevel();
    setStarData();
    CopyList::instance().graded.add(this, &CityWorld::setStarData);  // it may be late
    // The exchange clears the request even on the normal road, so the finger is shown at most once
    // for each time it is asked for.
    if (std::exchange(_copyModeOptionsData().isShowFingerFocus, false) && _copyModeOptionsData().isHero)
        pointAtFirstLevel();
    addCorner();
    stepAsideForDialogs(content(), {"bgTitle", "title", "energyBar", "loadoutBtn"});
    MainMenu& menu = MainMenu::instance();
    menu.show(*this, *this);
    menu.returnBtn().setVisible(true);
    guideProcess();
}

// ---- levels

void CityWorld::createLevel() {
    const LevelLook& look = _copyModeOptionsData().isHero ? kind_.hero : kind_.normal;
    for (int stage = 1; stage <= city_.levels; ++stage) {
        const std::string number = std::to_string(stage);
        auto* level = content().add(make<CityWorldLevel>(look, std::to_string(difficulty_) + "-" + number));
        // The layout only holds markers. A level takes the place of its marker and is scaled to
        // its width: a marker 96 wide gives 96 / 128 = 0.75.
        if (const Node* marker = part("btnS_level" + number)) {
            level->setPosition(marker->x(), marker->y());
            level->setScale(marker->width() / CityWorldLevel::ownWidth);
        }
        level->on(Event::tap).add(this, [this, stage] { enterLevel(stage); });
        if (Constants::debug()) level->showLock(false);
        levelArr.push_back(level);
    }
    onTap("boss", this, [this] {  // stands beside its stage
        if (levelArr.back()->touchable()) return enterLevel(city_.levels);
        if (levelArr.back()->isLocked()) tellLock();
    });
    onTouch().add(this, &CityWorld::touched);
}

// Walks the road from the start, unlocking each level until it has unlocked one with grade -1, not
// yet won. With grades 3, 2, -1 on the normal road, levels 1 to 3 open, toWin_ stays "1-3" and
// level 4 keeps its lock. A stage without a row doesn't stop the walk. Nothing is locked again
// here.
void CityWorld::setStarData() {
    int stage = 0;
    for (CityWorldLevel* level : levelArr) {
        // Only a locked level is changed, since showLock(false) also turns touches on and would
        // undo what SkyCity::init turned off for an open level.
        if (level->isLocked()) level->showLock(false);
        toWin_ = std::to_string(difficulty_) + "-" + std::to_string(stage + 1);
        const Ref<CopyDetailData> row = CopyList::instance().getCopyData(city_.cpid, difficulty_, ++stage);
        if (!row) continue;
        if (row->owner_grade == -1) return;
        level->updateStarNum(row->owner_grade);
    }
}

// A locked level lets touches through to the map below.
void CityWorld::touched(TouchEvent& event) {
    const Touch* touch = event.find(content(), TouchPhase::ended);
    if (!touch) return;
    for (CityWorldLevel* level : levelArr) {
        // The box and the touch are both in the level's own coordinates, so its scale on the map
        // doesn't matter.
        const Rect box = level->bounds(level);
        if (level->isLocked() && box.contains(touch->in(*level))) return tellLock();
    }
}

void CityWorld::tellLock() { TextTip::instance().show(LangManager::t("copyGameLocked", {toWin_})); }

void CityWorld::enterLevel(int stage) {
    if (SmallCodeTools::checkEquipWeapon())
        entry_.enter(CopyList::instance().getCopyData(city_.cpid, difficulty_, stage));
}

// ---- beside them

// Energy, stars and the loadout keep to the upper right of what is seen.
void CityWorld::addCorner() {
    constexpr double margin = 8, belowBar = 134;
    AssetManager& assets = Assets::sAsset();
    auto* bar = content().add(make<EnergyBar>());
    const auto countStars = [this, bar] {
        bar->setAllStarNum(CopyList::instance().countGradeByCpId(city_.cpid, difficulty_));
    };
    countStars();
    CopyList::instance().graded.add(bar, countStars);
    loadoutBtn = content().add(make<Button>(assets.texture("fb65"), assets.texture("fb66")));
    loadoutBtn->name = "loadoutBtn";
    loadoutBtn->on(Event::tap).add(this, [this] {
        add(make<BtSkillDlg>())->closeSignal.add(this, [this] { loadoutClosed(); });
    });
    // Both are placed from the corner inside the callback, so that they follow it when the window
    // changes.
    followWindow(*this, [bar, button = loadoutBtn] {
        const Point corner = Assets::rightTop();
        bar->setPosition(corner.x - margin - bar->width(), corner.y + margin);
        button->setPosition(corner.x - margin - button->width(), corner.y + belowBar);
    });
}

void CityWorld::pointAtFirstLevel() {
    const CityWorldLevel& first = *levelArr.front();
    auto* finger = content().add(Assets::picture("focusFinger"));
    finger->name = "focusFinger";
    finger->setTouchable(false);
    finger->setPosition(first.x() + (first.width() - finger->width()) / 2, first.y() - finger->height() / 2 - 20);
    // The finger swings from top to 20 below it and back, in about 63 frames, as the phase grows
    // by 0.1 each frame. It starts at top because cos(0) is 1.
    finger->onFrame().add(finger, [finger, top = finger->y(), phase = std::make_shared<double>()] {
        *phase += 0.1;
        finger->setY(top + 10 * (1 - std::cos(*phase)));
    });
}

void CityWorld::guideProcess(std::string_view) {
    constexpr int stepOnMap = 40;
    HallGuide& guide = HallGuide::instance();
    guide.setCurrentProcess(*this);
    const std::optional<CopyGoal> goal = CopyGoal::current();
    const bool isHere = goal && goal->isIn(city_) && goal->isHero == (difficulty_ == 2);
    // The boss is stage 10, so a goal there gets no arrow in a city with 9 levels.
    if (!isHere || goal->stage > city_.levels) return;
    auto level = levelArr.begin() + goal->stage - 1;
    while (level != levelArr.begin() && (*level)->isLocked()) --level;  // the way there begins with what is open
    guide.announce({{*level, stepOnMap}});
}

// ---- SkyCity

void SkyCity::init() {
    CityWorld::init();
    // Must follow the base init, which creates loadoutBtn and the levels. From here the menu and
    // all levels are off, leaving the loadout as the way on.
    inGuide_ = isFirstCopyGuided();
    if (!inGuide_) return;
    HallGuide::instance().guide(*loadoutBtn, LangManager::t("guide17"));
    MainMenu::instance().isEnable(false);
    for (CityWorldLevel* level : levelArr) level->setTouchable(false);
}

void SkyCity::loadoutClosed() {
    if (!isFirstCopyGuided()) return;
    HallGuide::instance().guide(*levelArr.front(), LangManager::t("guide9"));
    // Only the first level gets its touches back; the others stay as init left them.
    levelArr.front()->setTouchable(true);
}

void SkyCity::enterLevel(int stage) {
    if (inGuide_) HallGuide::instance().stop();
    // Without a weapon the newcomer has to reach the bag first, so the guide's hold on the menu
    // ends here, before the base class checks the weapon.
    if (inGuide_ && !selfData().getWeapon()) {
        inGuide_ = false;
        MainMenu::instance().isEnable(true);  // the bag is there
    }
    CityWorld::enterLevel(stage);
}

}  // namespace solvane
