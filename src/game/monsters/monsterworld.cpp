/*
 * Takes a fight against monsters from its files to the clip at its end. load() fetches the files,
 * begin() waits a moment, and start() builds the map, listens for landed attacks and hands over to
 * startGame(); after that update() drives the monsters frame by frame. `gameOver_` shuts out both
 * later attacks and a second end. What follows the end belongs to `end_` and not to the world, so
 * that reopen() can cancel it alone.
 */
#include "game/monsters/monsterworld.h"

#include "game/battle/autofight.h"
#include "game/battle/sounds.h"
#include "game/battlefield/hud.h"
#include "game/shell/assets.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/ui/soundmanager.h"

namespace solvane {

MonsterWorld::~MonsterWorld() { MonsterWorld::dispose(); }

// ---- start

void MonsterWorld::load(Setting setting) {
    setting_ = std::move(setting);
    for (const char* atlas : {"BT/battlefieldSpritesheet", "BT/BattlefieldUI", "BT/emoticon", "COPYGAME/monsterskill"})
        setting_.files.atlases.push_back(atlas);
    if (!setting_.music.empty()) battleMusic(setting_.music);
    LoadingOverlay::instance().showLoading();
    files_.load(setting_.files, {this, [this] { loaded(); }},
                {this, [back = setting_.back] { Navigator::instance().show(back); }});
}

void MonsterWorld::begin(double seconds) {
    Assets::sAsset().restTown();  // still behind the loading picture
    after(seconds, this, &MonsterWorld::start);
}

void MonsterWorld::start() {
    LoadingOverlay::instance().hiddenLoading();
    init();
    if (controls()) controls()->copyTimeLimit = setting_.copyTimeLimit;
    buildWorld(setting_.files.map);
    scene().getMap().terrain().mapSolid = true;
    // An attack under way survives stopTurn() and may land after the end; the test lets it pass
    // without effect.
    monsters_.attackSignal.add(this, "attack", [this](const std::string& kind, IMonsterCtrl& attacker) {
        if (!gameOver_) monsterAttackHandle(kind, attacker);
    });
    // Set before startGame(), because gameOver() does nothing without it and a fight can already
    // be decided in there.
    started_ = true;
    startGame();
}

void MonsterWorld::dispose() {
    if (disposed()) return;
    // A world that is left before start() may still have the loading picture up, and nothing else
    // would take it down.
    if (!started_) LoadingOverlay::instance().hiddenLoading();
    if (!setting_.music.empty()) SoundManager::instance().stopBgSound();
    // The monsters refer to this world, so they go while it still stands.
    monsters_.dispose();
    TurnWorld::dispose();
}

// ---- turns

bool MonsterWorld::isShowing() { return localController()->isBusy() || TurnWorld::isShowing(); }

ICharacterCtrl* MonsterWorld::combatantAt(int seat) {
    // Ants are asked first: if an ant and a monster had the same seat, the ant would be found.
    if (CharacterCtrl* ant = getCtrlBySiteID(seat)) return ant;
    return monsters_.at(seat);
}

void MonsterWorld::update(double seconds) {
    timePass_ += seconds;
    monsters_.frame();
}

void MonsterWorld::monsterAttackHandle(const std::string& kind, IMonsterCtrl& attacker) {
    ICharacterCtrl* victim = attacker.victim();
    // The attacker may have no victim, or an earlier blow has already brought it to 0.
    if (!victim || victim->hp() <= 0) return;
    if (kind == MonsterCtrl::ATTACK_PALSY || kind == MonsterCtrl::ATTACK_CHAIN) {
        hurt().stateOfParalysis(*victim, kind);
    } else {
        hurt().dropHp(attacker, *victim);
    }
}

// ---- end

void MonsterWorld::gameOver(bool win) {
    // The flag is raised on the way in, so a second death during the steps below changes nothing.
    // Before the start it stays down, since the test ends at `started_`.
    if (!started_ || std::exchange(gameOver_, true)) return;
    voidTurn();
    stopMyGo();
    stopCountdown();
    monsters_.stopTurn();
    AutoFightManager::instance().hideCaption();  // what ends the fight stands in its place
    if (controls() && controls()->minute()) controls()->minute()->stop();
    if (localController()) localController()->ctrlStart(false);
    ended(win);
    // ended() may have disposed of the world; then nothing more may be scheduled on it.
    if (disposed()) return;
    // Each stage, the wait, the hearing and the clip, hangs on `end_`, so a reopen() during one of
    // them keeps endShown() from being called.
    after(beforeClip, &end_, [this, win] { hear(Callback<>(&end_, [this, win] { playEnd(win); }), Waits::yes); });
}

void MonsterWorld::playEnd(bool win) {
    if (!win) battleSound("sound 28");
    gameOverAnimation(win, {&end_, [this, win] { endShown(win); }});
}

void MonsterWorld::reopen() {
    gameOver_ = false;
    end_.dropCallbacks();
}

// ---- shows

void MonsterWorld::showLeftNumText(std::string_view key, int count) {
    showInfo(LangManager::t(key) + std::to_string(count));
}

void MonsterWorld::showPortrait(std::string_view picture) {
    if (!controls()) return;
    ResAssetManager& assets = Assets::sAsset();
    Group& boxes = controls()->content();
    auto* button = boxes.add(make<Button>(assets.texture("btnS_btUIHeadBtn1"), assets.texture("btnS_btUIHeadBtn2")));
    button->name = "portrait";
    Assets::positionDisplay(*button, "bfUILayer", "charbox3");
    auto* head = boxes.add(make<Picture>(assets.texture(picture)));
    head->setTouchable(false);
    // Scaled by its longer side to 0.7 of the button's height: for a button 100 high and a head of
    // 80 x 50 the factor is 0.875, which makes it 70 x 43.75.
    head->setScale(0.7 * button->height() / std::max(head->width(), head->height()));
    head->setPosition(button->x() + (button->width() - head->width()) / 2,
                      button->y() + (button->height() - head->height()) / 2 - 2);
}

void MonsterWorld::playCloud(Point at) {
    auto* cloud =
        scene().ctrlInfoLayer().add(make<PictureAnimation>(Assets::sAsset().textures("yun00", "monsterskill"), 5));
    cloud->setScaleX(1.5);
    cloud->setPosition(at.x - cloud->width() / 2, at.y);
    cloud->on(Event::complete).add(cloud, &Node::dispose);
    cloud->joinClock();
}

}  // namespace solvane
