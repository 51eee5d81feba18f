/*
 * Plays a solo stage from login to the prize cards. The constructor prepares the account at the
 * server before the client enters, openStage picks the stage and waits for its fight, and fight
 * alternates awaitTurn with playTurn until the stage is over. The world and the fighter are looked
 * up afresh at each use, so they are valid only while the stage is the active screen; on another
 * screen the cast in world() throws.
 */
#include "scenarios/raider.h"

#include "game/battle/autofight.h"
#include "platform/native/extension.h"
#include "scenarios/marksman.h"

namespace solvane {

Raider::Raider(const std::string& name, int level, int vipLevel, const Player::Options& options, int edition)
    : Evening(name, options, edition) {
    start();
    servers.run([&, device = "1 " + deviceIdentifier("")](standin::Stage& stage) {
        standin::Account& account = stage.world.login(device);
        stage.world.giveRole(account, "Bimo", 0);
        stage.world.furnish(account, level, vipLevel);
        stage.world.temper(account);
    });
    enter("Bimo");
}

CopyGameWorld& Raider::world() { return dynamic_cast<CopyGameWorld&>(*Navigator::instance().activeScreen()); }

void Raider::openStage(int cpdtlid) {
    for (const auto& stage : CopyList::instance().list()) {
        if (stage->cpdtlid == cpdtlid) CopyList::instance().currentCopyData = stage;
    }
    FrameLoop::instance().run([] {
        Navigator::instance().clear();
        Navigator::instance().show("COPYGAMEWORLD");
    });
    awaitFight();
}

void Raider::awaitFight() {
    player.waitFor("the stage", [&] { return isOn("COPYGAMEWORLD") && world().hasStarted() && !world().isOver(); });
}

bool Raider::awaitTurn() {
    // The end is tested first, because a finished fight may bring no further turn of his own.
    player.waitFor(
        "the own turn", [&] { return world().isOver() || self().isCtrl(); }, 60);
    return !world().isOver();
}

int Raider::fight() {
    int turns = 0;
    for (; awaitTurn(); ++turns) playTurn();
    return turns;
}

void Raider::playTurn() {
    if (self().isPlane()) return collectEgg();
    FrameLoop::instance().run([&] { Marksman(world()).playTurn(); });
}

void Raider::turnCards() {
    player.waitFor("card5");
    player.seconds(1);
    player.tap("card2");
    player.tryTap("card3");  // a hero stage has two prizes
    player.waitFor("copyGameTip");
}

void Raider::collectEgg() {
    AutoFightManager& automatic = AutoFightManager::instance();
    // Switched on for this one turn; stop() below gives the next turn back to Marksman.
    FrameLoop::instance().run([&] {
        automatic.isRunning = true;
        automatic.startShoot(self());
    });
    player.waitFor("the flight", [&] { return world().isOver() || !self().isCtrl(); });
    automatic.stop();
}

}  // namespace solvane
