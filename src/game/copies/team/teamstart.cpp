/*
 * Leads a team from waiting to the request for a fight, driven by the buttons, the ready messages
 * of the copy server and the room's calls when somebody comes or goes. A press first fetches the
 * energy from the game server and goes on from the reply: a member reports himself ready, the
 * owner asks for the start as well. When a message completes the team, the owner's screen counts
 * down and then asks by itself. Whatever makes the team incomplete again must stop that countdown,
 * change the control and lift the lock.
 */
#include "game/copies/team/teamstart.h"

#include "game/copies/maps/lesspowerdlg.h"
#include "game/data/copylist.h"
#include "game/data/playerdatalist.h"
#include "game/hall/mainmenu.h"
#include "game/net/copyserver.h"
#include "game/net/gameserver.h"
#include "game/shell/assets.h"
#include "game/ui/blockers.h"
#include "game/ui/tools.h"

namespace solvane {

namespace {
constexpr int countdownSeconds = 10;
// These share one spot. showControl() goes through this list, so a control left out of it would
// not be hidden when another is shown.
constexpr const char* controls[] = {"btnS_fight", "btnS_stopFight", "image_disFight", "readyBtn", "cancelBtn"};
constexpr const char* loadoutButtons[] = {"btnS_select", "btnS_select1"};

void askForStart() { CopyServer::instance().startGameInRoom(CopyList::instance().currentCopyData->cpdtlid); }
}  // namespace

TeamStart::TeamStart(Group& screen, const Parts& room, const TeamSeats& seats)
    : screen_(screen), room_(room), seats_(seats), items_(make<Group>()) {
    for (const char* name : {"btnS_fight", "readyBtn"}) room_.onTap(name, this, &TeamStart::pressedStart);
    for (const char* name : {"btnS_stopFight", "cancelBtn"}) room_.onTap(name, this, &TeamStart::pressedStop);
    for (const char* name : loadoutButtons) room_.onTap(name, this, &TeamStart::openLoadout);
    // The pictures lie over the loadout row and must not catch taps meant for what is under them.
    items_->setTouchable(false);
    room_.content().add(items_);
    showLoadout();
    // Holds until roomShown() knows who owns the room and who is ready.
    disableStartGameBtn();
    CopyServer::instance().onPlayerReady(
        {this, [this](const fromCopy::Ready& told) { onReady(told.flag != 0, told.site); }});
}

// ---- controls

void TeamStart::showControl(std::string_view shown) {
    std::vector<Node*> spot;
    for (const char* name : controls) spot.push_back(room_.part(name));
    showOneOf(spot, room_.part(shown));
}

void TeamStart::lock(Lock what) {
    for (const char* name : loadoutButtons) {
        if (Node* button = room_.part(name)) button->setTouchable(what == Lock::none);
    }
    MainMenu& menu = MainMenu::instance();
    menu.isEnable(what == Lock::none);
    // Must follow isEnable(), which sets the whole bar: under butChat the bar is off and the left
    // menu alone is opened again.
    if (what == Lock::butChat) menu.leftMenu().content().setTouchable(true);
}

// ---- who is there

void TeamStart::roomShown() {
    if (!selfData().ownsRoom()) return showStartReadyBtn();
    // An owner who is alone passes isAllReady() and can start at once.
    seats_.isAllReady() ? showStartGameBtn() : disableStartGameBtn();
}

// A newcomer isn't ready yet, so the owner loses both the start button and a countdown under way.
// Members have nothing to change.
void TeamStart::playerJoined() {
    if (!selfData().ownsRoom()) return;
    disableStartGameBtn();
    stopCountdown();
    // He may just have pressed start: then the server hears that it was too early.
    if (seats_.own() && seats_.own()->isReady()) return setOwnReady(false);
    // setOwnReady(false) lifts the lock itself. This is for the other case: a countdown had locked
    // everything though the owner never pressed start.
    lock(Lock::none);
}

void TeamStart::playerLeft() {
    // While it counts, the stop button is up and has to stay. The timer is null until the first
    // countdown.
    const bool isCounting = timerSecond_ && timerSecond_->running();
    if (selfData().ownsRoom() && seats_.isAllReady() && !isCounting) showStartGameBtn();
}

void TeamStart::becameOwner() {
    disableStartGameBtn();
    lock(Lock::none);
}

// ---- ready

void TeamStart::pressedStart() {
    // While the energy is still being fetched, a second press does nothing.
    if (request_.running() || !SmallCodeTools::checkEquipWeapon()) return;
    GameServer::instance().sentMsgToGetEnergy(request_.begin<fromGame::Energy>({this, [this] {
                                                                                    if (checkEnergy()) goOn();
                                                                                }}));
}

bool TeamStart::checkEnergy() {
    if (selfData().energy >= LessPowerDlg::energyOfAStage) return true;
    LessPowerDlg::show();
    return false;
}

// Runs when the energy has come, so the team may differ from the one at the press. The owner sends
// the start request and his ready flag and gets the stop button; a member sends the flag alone and
// gets cancelBtn.
void TeamStart::goOn() {
    if (selfData().ownsRoom() && !seats_.isAllReady()) return;  // somebody has come meanwhile
    if (selfData().ownsRoom()) askForStart();
    setOwnReady(true);
    selfData().ownsRoom() ? showStopGameBtn() : showStopReadyBtn();
}

void TeamStart::pressedStop() {
    setOwnReady(false);
    stopCountdown();
    // The owner gets his start button back without a look at the others, because goOn() checks
    // them when it is pressed.
    selfData().ownsRoom() ? showStartGameBtn() : showStartReadyBtn();
}

void TeamStart::setOwnReady(bool ready) {
    CopyServer::instance().playerReady(ready);
    if (TeamSeat* seat = seats_.own()) seat->setReady(ready);
    lock(ready ? Lock::butChat : Lock::none);
}

void TeamStart::onReady(bool ready, int seat) {
    TeamSeat* changed = seats_.at(seat);
    if (!changed || !seats_.own()) return;  // before the room is shown: its reply will say who is ready
    changed->setReady(ready);
    if (!selfData().ownsRoom() || changed == seats_.own())
        return;  // the echo of a stop must not start the countdown again
    // With two members, the first to be ready leaves isAllReady() false, so the start stays
    // disabled; the second makes it true and the countdown begins. If one of them takes it back,
    // the lines below undo it.
    if (seats_.isAllReady()) return startCountdown();
    stopCountdown();
    disableStartGameBtn();
    lock(Lock::none);
}

void TeamStart::startCountdown() {
    showStopGameBtn();
    // The reference outlives a closed dialog, so parent() tells whether it is still up.
    if (btSkillDlg_ && btSkillDlg_->parent() && btSkillDlg_->touchable()) btSkillDlg_->onClose();
    lock(Lock::all);
    // Made once and used again. The handler is added in here too, since adding it at each
    // countdown would send several start requests at the end.
    if (!timerSecond_) {
        timerSecond_ = make<TimerSecond>();
        timerSecond_->name = "countdown";
        timerSecond_->setTouchable(false);
        if (Node* place = room_.part("second")) SmallCodeTools::setDisplayObjectInSameScale(*place, *timerSecond_);
        timerSecond_->timeoverSignal.add(this, [this] {
            if (!SmallCodeTools::checkEquipWeapon()) return pressedStop();  // he has a bag open
            if (!checkEnergy()) return;
            CopyServer::instance().changeClothes();  // the bag says so only when it closes
            askForStart();
        });
    }
    room_.content().add(timerSecond_);
    timerSecond_->start(countdownSeconds, true);
}

void TeamStart::stopCountdown() {
    if (timerSecond_) timerSecond_->stop();
}

// ---- what is taken along

void TeamStart::showLoadout() {
    constexpr double side = 42;
    // The row is rebuilt from nothing, so this may be called any number of times, and count()
    // below starts at 0.
    items_->disposeChildren();
    for (int id : GoodsList::instance().getBTPropAndSkill()) {
        // The count of pictures so far is the number of the next place: prop0 at first, prop2
        // after two. Items beyond the last place are not shown.
        const Node* place = room_.part("prop" + std::to_string(items_->count()));
        if (!place) break;
        auto* picture = items_->add(Assets::picture("fightgoods" + std::to_string(id)));
        picture->setWidth(side);
        picture->setHeight(side);
        SmallCodeTools::setDisplayObjectToCenter(*place, *picture);
    }
    room_.showPart("btnS_select1", items_->count() == 0);
}

// However the dialog goes: props are bought at once.
void TeamStart::openLoadout() {
    btSkillDlg_ = make<BtSkillDlg>();
    btSkillDlg_->closeSignal.add(this, &TeamStart::showLoadout);
    // A close may set off both signals. The second call just draws the same row again.
    btSkillDlg_->on(Event::removed).add(this, &TeamStart::showLoadout);
    screen_.add(btSkillDlg_);
}

}  // namespace solvane
