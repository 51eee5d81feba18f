/*
 * Drives a game client from login to logout by touches, against servers that the test starts for
 * it. A step usually taps a control, waits until a screen or node is there, and takes a picture,
 * so a step that fails to arrive stops at its wait. The steps build on one another: a login needs
 * the login screen that start() ends with, openRoom() needs the hall, and fightRobot() the room.
 * The player touches and reads, servers.run() changes what the servers know, and the navigator
 * tells which screen is up.
 */
#include "scenarios/road.h"

#include "app/startup.h"
#include "game/battle/core/flight.h"
#include "game/battle/gameworld.h"
#include "game/battlefield/controls.h"
#include "game/progress/guide/pointer.h"
#include "game/shell/assets.h"
#include "game/shell/hooks.h"
#include "platform/display/display.h"
#include "platform/kit/navigator.h"
#include "platform/native/extension.h"
#include "servers/features/missions.h"

namespace solvane {

// The id alone isn't enough: the game's display must be running too, so a screen that is named
// while the display stands still counts as not shown.
bool isOn(const char* screen) { return Display::game().running() && Navigator::instance().activeId() == screen; }

// Edition 3 gives the source folder followed by /build/package/3. Servers and client both take
// their package from here, so they agree unless the options name another.
static std::string packageOf(int edition) { return SOLVANE_SOURCE "/build/package/" + std::to_string(edition); }

// Works on a copy, so the caller's options stay as they are. A package that is already named wins
// over the edition's.
static Player::Options withPackage(Player::Options options, int edition) {
    if (options.package.empty()) options.package = packageOf(edition);
    return options;
}

// Members are initialised in the order of the class, not of this list: town_ has to come first,
// since servers refers into it. The shared pointer keeps the servers alive until the last Evening
// of the town is gone.
Evening::Evening(const std::string& name, const Player::Options& options, int edition)
    : town_(std::make_shared<standin::Servers>(
          standin::Options{.resources = SOLVANE_SOURCE "/res", .package = packageOf(edition), .edition = edition})),
      edition_(edition),
      servers(*town_),
      player(name, withPackage(options, edition)) {
    // Done once for each town, by its first client; the constructor for a further client leaves it
    // out.
    servers.run([this](standin::Stage&) { player.complaints.listen(); });
    servers.admit(player.client);
}

// Shares the host's servers instead of starting new ones, so what one client changes there the
// other finds. Either may be destroyed first, since both hold the town.
Evening::Evening(const std::string& name, const Evening& host, const Player::Options& options)
    : town_(host.town_), edition_(host.edition_), servers(*town_), player(name, withPackage(options, edition_)) {
    servers.admit(player.client);
}

// The device's login, or else the only one that the edition has.
static const char* awaitLogin(Player& player) {
    // Either button ends the wait. Where both are there, devicelogin is taken.
    player.waitFor("a login button", [&] { return player.see("devicelogin") || player.see("weibologin"); });
    return player.see("devicelogin") ? "devicelogin" : "weibologin";
}

void Evening::start() {
    launchGame();
    player.frames(2);
    player.picture("splash");
    player.seconds(3);
    awaitLogin(player);
    player.picture("login");
}

// A device without a role gets the form, one with a role goes straight to the screen, so the first
// wait accepts either. With a role already there the name isn't used, which is why later logins
// may pass an empty one.
void Evening::logIn(const std::string& ant, const char* screen) {
    player.tap(awaitLogin(player));
    player.waitFor("the role form or the game", [&] { return player.see("enterGame") || isOn(screen); });
    if (player.see("enterGame")) {
        player.type("roleName", ant);
        player.picture("role");
        player.tap("enterGame");
    }
    player.waitFor(
        screen, [screen] { return isOn(screen); }, 60);
}

void Evening::enter(const std::string& ant) {
    logIn(ant);
    player.seconds(3);
    player.picture("hall");
}

// Makes the role on the servers before the client logs in, so that logIn() finds no form to fill.
void Evening::enter(const std::string& ant, int level, int vipLevel, int sex) {
    servers.run([&, device = "1 " + deviceIdentifier("")](standin::Stage& stage) {
        standin::Account& account = stage.world.login(device);
        // An account that has a name keeps its role: level, vipLevel and sex are then ignored.
        if (!account.babyName.empty()) return;
        stage.world.giveRole(account, ant, sex);
        stage.world.furnish(account, level, vipLevel);
    });
    enter(ant);
}

void Evening::beginLesson(const std::string& ant) {
    // Has to be set before the login, so that the new role is taught from its first entry.
    servers.run([](standin::Stage& stage) { stage.features.get<standin::MissionRules>().teaches = true; });
    logIn(ant, "FRESHGAMEWORLD");
    player.waitFor("guideArrow");
    player.seconds(1.5);  // until the first weapon lies there
}

// Each round reads the name of the control that is pointed at and holds it, until no arrow is left
// and the cards are up. With a name in `until` it returns while the arrow still stands there,
// without touching the control. An empty `until` never matches, because an empty name has left the
// loop one line earlier.
void Evening::followLesson(std::string_view until) {
    // Ends the loop if the guide keeps pointing however often its control is touched.
    constexpr int mostTouches = 100;
    std::string last;
    for (int touches = 0, steps = 0; touches < mostTouches; ++touches) {
        player.waitFor("an arrow or the cards", [this] { return pointed() || player.see("card5"); });
        const std::string control = pointedAt();
        if (control.empty()) break;
        if (control == until) return;
        // A control that is pointed at several times in a row gets one picture. Step 1 makes 101,
        // and without its first digit that is 01, so the pictures sort in their order.
        if (std::exchange(last, control) != control) player.picture("lesson" + std::to_string(100 + ++steps).substr(1));
        player.hold(control, control == "upBtn" || control == "rightBtn" ? 1 : 0.2);
    }
    player.seconds(1);
    player.tap("card2");
    player.seconds(1.5);
    player.picture("lesson-card");
    player.waitFor("the hall", [] { return isOn("HALL"); });
}

void Evening::learn(const std::string& ant) {
    beginLesson(ant);
    followLesson();
    player.waitFor("the finger on the missions", [this] { return pointedAt() == "missionBtn"; });
    player.picture("hall");
}

void Evening::openRoom() {
    player.tap("yxdt");
    player.waitFor("createRoomBtn");
    player.seconds(1);
    player.picture("lobby");
    player.tap("createRoomBtn");
    player.seconds(1);
    player.picture("createroom");
    player.tap("choice1");  // opponents are found for us
    player.tap("btnS_btHallCreateButton");
    player.waitFor("the room", [] { return isOn("BTROOM"); });
    player.waitFor("startButton");
    player.seconds(1);
    player.picture("room");
}

// Holds the fire button as long as the shot needs to reach the opponent.
void Evening::shootAt(int seat) {
    auto* world = dynamic_cast<GameWorld*>(Navigator::instance().activeScreen());
    if (!world) return;
    const Character& ant = *world->localController()->character();
    const Point to = world->scene().controllerOf(seat)->icharacter()->position();
    // Turns only if the ant looks the other way; a target at the same x counts as left. As `ant`
    // is a reference, the lines below read its place and angle after the turn.
    if (world->localController()->direction() != (to.x > ant.x()))
        player.hold(to.x > ant.x() ? "rightBtn" : "leftBtn", 0.1);
    const double speed = speedTo(world->localController()->course(), to.x - ant.x(), ant.y() - to.y, ant.angle);
    // The share of the full speed becomes a length on the power bar: half of KEDU on a bar 400
    // wide is 200.
    const double charge = speed / BtControlBar::KEDU * player.waitFor("powerItem").ownBounds().width;
    // The charge is reckoned at 4 a frame, so 200 takes 50 frames. Rounding comes before the
    // division, so that the hold lasts a whole number of frames.
    player.hold("shootBtn", std::round(charge / 4) / framesPerSecond);
}

void Evening::shootRobot() {
    player.waitFor(
        "the fight", [] { return isOn("ROBOTBATTLEFIELD"); }, 60);
    player.seconds(3);
    player.picture("fight");
    auto* world = dynamic_cast<GameWorld*>(Navigator::instance().activeScreen());
    // A robot whose controller is gone counts as dead, so that is asked before its hp is read.
    auto isOver = [&] {
        ICharacterCtrl* other = world->scene().controllerOf(robot);
        return !other || other->hp() <= 0 || world->localController()->hp() <= 0;
    };
    for (int turn = 1;; ++turn) {
        // The fight may end during the other's turn, and then the own turn never comes. So the
        // wait accepts both, and the end is asked for again before the shot.
        player.waitFor(
            "the own turn", [&] { return isOver() || world->localController()->isCtrl(); }, 60);
        if (isOver()) break;
        shootAt(robot);
        player.seconds(1.8);
        if (turn == 1) player.picture("shot");
    }
}

void Evening::fightRobot() {
    player.tap("startButton");
    shootRobot();
    player.seconds(2);
    player.picture("end");
    // The name alone could still be that of the fight, so the fire button must be gone as well.
    // The ant has to be called Bimo for this wait to end.
    player.waitFor("the result", [&] { return player.reads("Bimo") && !player.see("shootBtn"); });
    player.seconds(2);
    player.picture("result");
    player.waitFor("card11");
    player.seconds(1);
    player.tap("card2");
    player.seconds(2);
    player.picture("cards");
    player.waitFor(
        "the room", [] { return isOn("BTROOM"); }, 60);
    player.seconds(2);
    player.picture("room-again");
}

// The arrow goes before the finger. Without either, the cast of a null pointer gives null again.
Pointer* Evening::pointer() const {
    Node* arrow = player.see("guideArrow");
    return dynamic_cast<Pointer*>(arrow ? arrow : player.see("guideFinger"));
}

Node* Evening::pointed() const { return pointer() ? pointer()->target() : nullptr; }

// An empty name means that nothing is pointed at; followLesson() ends its loop by it.
std::string Evening::pointedAt() const { return pointed() ? pointed()->name : ""; }

void Evening::tapPointed() {
    player.waitFor("the guide to point", [this] { return pointer() != nullptr; });
    // Touches the middle of the place: a box at x 100 that is 40 wide is touched at 120.
    const Rect box = pointer()->place();
    player.tapAt({box.x + box.width / 2, box.y + box.height / 2});
}

void Evening::logout() {
    // Runs inside the frame loop, not directly from the test. The wait after it lets the caller
    // tap the login button at once.
    FrameLoop::instance().run([] { SessionControl::instance().logout(); });
    awaitLogin(player);
}

void Evening::leaveRoom() {
    player.tap("backButton");
    player.waitFor("the lobby", [] { return isOn("SHOW_BT_HALL"); });
    player.tap("backBtn");
    player.waitFor("the hall", [] { return isOn("HALL"); });
    player.seconds(1);
}

void Evening::leaveFight(const char* to) {
    player.tap("setButton");
    player.seconds(1);
    const Rect leave = *Assets::getPosition("configDlg", "suggestionBtn");
    // The position counts from the dialog's corner, which lies at 295 and 143 on the stage. A
    // button at x 100 that is 60 wide is touched at 295 + 100 + 30 = 425.
    player.tapAt({682 - 387 + leave.x + leave.width / 2, 384 - 241 + leave.y + leave.height / 2});
    player.waitFor(to, [to] { return isOn(to); });
}

}  // namespace solvane
