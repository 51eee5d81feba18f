/*
 * Runs the room in which a team gathers before a boss fight. After loading, build() sets up seats,
 * start logic and menu, then listens to the server, and last enters the room in one of three ways:
 * back from a fight, as its creator, or by number. Each way ends in showRoom(), and later messages
 * change single seats through seat() and unseat(). Seats, the player list and the start logic must
 * be kept in step, so changes of players tell all three. holdsSeat_ decides whether the server
 * still has to be told on leaving.
 */
#include "game/copies/team/teamroom.h"

#include "game/copies/maps/cities.h"
#include "game/copies/team/teamstart.h"
#include "game/data/copylist.h"
#include "game/data/playerdatalist.h"
#include "game/net/copyserver.h"
#include "game/shell/assets.h"
#include "game/shell/followwindow.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "game/ui/dimming.h"
#include "game/ui/doors.h"
#include "game/ui/soundmanager.h"
#include "game/ui/systemtip.h"
#include "game/ui/texttip.h"
#include "platform/display/display.h"

namespace solvane {

namespace {
constexpr int heroDifficulty = 2;
PlayerDataList& players() { return PlayerDataList::instance(); }
bool isForQueen() { return CopyList::instance().currentCopyData->cpid == spriteCity.cpid; }  // else for the spider
}  // namespace

TeamRoom::TeamRoom() = default;
TeamRoom::~TeamRoom() = default;

void TeamRoom::initialize() {
    // Read and cleared in one go, so that the next visit is not taken for a return as well.
    isReturn_ = std::exchange(_copyModeOptionsData().isBackFromFight, false);
    SoundManager::instance().keepBgSound("Music 5");
    files_.loadForScreen({.atlases = {"COPYGAME/teamRoom"}}, {this, &TeamRoom::build}, "TEAMLIST");
}

void TeamRoom::dispose() {
    // Leaving the room and taking down the start logic must happen once, even if dispose() is
    // called again.
    if (disposed()) return;
    exit();
    // It was given this screen and its seats, so it goes before they are taken apart.
    start_.reset();
    UIExportScreen::dispose();
}

// ---- the view

void TeamRoom::build() {
    content().add(Assets::picture("teamHall"));
    LayoutUitl("teamRoom").buildLayout("TeamRoom", content());
    showBoss();
    // On these two ways the options already hold number, name and difficulty. Who joins by number
    // sees them only after onJoined() has stored them.
    if (isReturn_ || _copyModeOptionsData().createBtn == 1) showRoomTexts();
    addSeats();
    // Needs the seats built, and must exist before enter(), since showRoom() reports to it.
    start_ = std::make_unique<TeamStart>(*this, *this, seats_);
    // Hidden until showRoom() knows who owns the room.
    showPart("btnS_invite", false);
    onTap("btnS_invite", this, &TeamRoom::invite);
    onTap("btnS_close", this, &TeamRoom::askToLeave);
    if (Node* close = part("btnS_close")) {
        followWindow(*close, [close] {
            const Point corner = Assets::rightTop();
            close->setPosition(corner.x - close->width(), corner.y + close->height() / 3);
        });
    }
    stepAsideForDialogs(content(), {"roomHead", "text_roomId", "text_roomName", "btnS_close"});
    MainMenu::instance().show(*this, *this);
    addSeatMenu();

    // The listeners come before the entry, so that no news about the seats is lost between the
    // reply and their binding. The seat menu has to exist by now too, as unseat() may hide it.
    bindServer();
    enter();
}

void TeamRoom::showBoss() {
    // Only the queen's stage changes the picture; for the spider the layout's own one stays.
    if (auto* picture = part<Picture>("bossImage"); picture && isForQueen())
        picture->setTexture(Assets::sAsset().texture("spritefb"));
    setText("text_bossName", LangManager::t(isForQueen() ? "leien" : "zhunhuang"));
    setText("text_fight", LangManager::t("fight") + ":");
    setText("text_fightValue", LangManager::t("unknow"));
    setText("text_diffi", LangManager::t("diffi") + ":");
}

void TeamRoom::showRoomTexts() {
    const CopyModeOptionsData& room = _copyModeOptionsData();
    setText("text_roomId", std::to_string(room.teamRoomId));
    setText("text_roomName", oneLine(room.teamRoomName));
    setText("text_diffiValue", LangManager::t(room.diff == heroDifficulty ? "copyGameHero" : "copyGameNormal"));
}

void TeamRoom::addSeats() {
    seats_.build(*this);
    for (const Ref<TeamSeat>& each : seats_) {
        // The plain pointer is enough, as the handler belongs to the seat; a Ref in it would make
        // the seat keep itself alive.
        TeamSeat* seat = each.get();
        seat->onTap("btnOpen", this, [this, seat] { setSeatOpen(*seat, true); });
        seat->onTap("btn_close", this, [this, seat] { setSeatOpen(*seat, false); });
    }
}

void TeamRoom::addSeatMenu() {
    seatMenu_ = make<Group>();
    LayoutUitl("teamRoom").buildLayout("seatMenu", *seatMenu_);
    seatMenu_->setVisible(false);
    add(seatMenu_);
    if (Node* button = seatMenu_->find("checkBtn")) button->on(Event::tap).add(this, &TeamRoom::check);
    if (Node* button = seatMenu_->find("kickBtn")) button->on(Event::tap).add(this, &TeamRoom::kick);
    // Listens to touches on the whole stage, because one beside the menu has to close it.
    Display::game().touchBegan.add(this, &TeamRoom::touched);
}

// ---- the way in and out

void TeamRoom::enter() {
    CopyModeOptionsData& room = _copyModeOptionsData();
    const Callback<> giveUp{this, &TeamRoom::leave};
    if (isReturn_) {
        auto back = [this](const fromCopy::BackToRoom& reply) {
            if (reply.flag == 1) showRoom({reply.players, reply.siteArr});
        };
        return CopyServer::instance().backToRoomFromCopyGame(
            request_.begin<fromCopy::BackToRoom>({this, back}, giveUp));
    }
    if (room.createBtn == 1) {
        CopyServer::instance().sendCreateRoomDone();
        showRoom(room.retData);
        // Used up once the room is shown, so that a later entry does not show this creation's data
        // again.
        room.createBtn = 0;
        // No waiting is begun here, as the room is already on screen and the refusal that follows
        // is expected.
        return CopyServer::instance().joinInRoom(0, {this, &TeamRoom::onJoined});
    }
    CopyServer::instance().joinInRoom(room.roomId,
                                      request_.begin<fromCopy::JoinRoom>({this, &TeamRoom::onJoined}, giveUp));
}

// Who has made the room asks for room 0, and is refused.
void TeamRoom::onJoined(const fromCopy::JoinRoom& reply) {
    if (reply.flag != 1) {
        if (selfData().ownsRoom()) return;
        // Who was refused has no seat, so exit() must not tell the server that he leaves one.
        holdsSeat_ = false;
        return leave();
    }
    CopyModeOptionsData& room = _copyModeOptionsData();
    // The server's answer replaces what was noted before, and it has to be stored before
    // showRoomTexts() reads it.
    room.teamRoomId = reply.roomId;
    room.teamRoomName = reply.roomName;
    room.diff = reply.diff;
    showRoomTexts();
    showRoom({reply.players, reply.siteArr});
}

void TeamRoom::showRoom(const TeamSeating& room) {
    // Everything is rebuilt from nothing: first the list and the seats are emptied, then the
    // players sit down, and last the places are opened or closed.
    players().removePlayers();
    for (const Ref<TeamSeat>& each : seats_) each->clear();
    for (const CopyRoomPlayerRecord& player : room.playerInfo) seat(player);
    for (const Ref<TeamSeat>& each : seats_) {
        // The server may send fewer places than there are seats; the rest stay as they are.
        if (each->number >= std::ssize(room.siteArr)) break;
        const int state = room.siteArr[static_cast<std::size_t>(each->number)];
        // Only 0, closed, and 1, open, change a seat. Any other value leaves it as the players'
        // loop above has set it.
        if (state == 0 || state == 1) each->setOpen(state == 1);
    }
    // Comes after the players are seated, because seat() is what brings houseOwner up to date.
    showPart("btnS_invite", selfData().ownsRoom());
    start_->roomShown();
}

void TeamRoom::seat(const CopyRoomPlayerRecord& player) {
    TeamSeat* place = seats_.at(player.siteID);
    if (!place) return;
    // Somebody else on this seat is removed from the player list first. The same player is merely
    // refreshed, so an open seat menu stays.
    if (place->mid() != player.uid) unseat(*place);
    place->seat(player);
    players().copyGameAddSinglePlayer(player);
    if (place != seats_.own()) return;
    // The rest concerns only the player himself: his site, ownership and energy follow the
    // server's record.
    players().setSelfSite(player.siteID, 0);
    selfData().houseOwner = player.houseOwner;
    selfData().setEnergy(player.energy);
}

void TeamRoom::askToLeave() {
    auto yes = [this] {
        // Readiness is withdrawn before he goes, while he still has the seat it belongs to.
        if (TeamSeat* own = seats_.own(); own && own->isReady()) CopyServer::instance().playerReady(false);
        leave();
    };
    SystemTip::instance().showSystemAlert(LangManager::t("leave"), {this, yes});
}

// Only signals that the screen is done. The server is told by exit(), which dispose() calls.
void TeamRoom::leave() { raise(Event::complete); }

void TeamRoom::exit() {
    // Leaves at most once, and not at all when the flag was cleared before: after a refusal, after
    // the server has removed him, or when the fight begins.
    if (!std::exchange(holdsSeat_, false)) return;
    selfData().houseOwner = 0;
    players().removePlayers();
    CopyServer::instance().leaveRoom();
}

// ---- what the server tells

void TeamRoom::bindServer() {
    CopyServer& server = CopyServer::instance();
    server.otherJoinInRoom({this, [this](const fromCopy::OtherJoins& player) {
                                // An unknown site is dropped, and so is news of his own joining,
                                // which the reply to his request already covers.
                                if (!seats_.at(player.siteID) || player.uid == selfData().uid) return;
                                seat(player);
                                seats_.at(player.siteID)->setReady(false);
                                start_->playerJoined();
                            }});
    server.onOpenCloseSite({this, [this](const fromCopy::CloseSite& told) {
                                TeamSeat* changed = seats_.at(told.site);
                                // A seat with somebody on it is left alone, whatever the message
                                // says.
                                if (changed && changed->mid() == 0) changed->setOpen(told.flag == 1);
                            }});
    server.onPlayerUseEnergy({this, [this](const fromCopy::UseEnergy& told) {
                                  if (TeamSeat* changed = seats_.at(told.siteId)) changed->setEnergy(told.energy);
                              }});
    server.onKickOut({this, [this](const fromCopy::KickPlayer& told) { onKicked(told.site); }});
    server.otherLeaveRoom({this, &TeamRoom::onLeft});
    server.onChangeClothes({this, &TeamRoom::onClothes});
    server.onGameStart({this, &TeamRoom::onGameStart});

    // Some servers tell only the others what the player wears and has drunk.
    GoodsList::instance().changed.add(this, [this] {
        if (TeamSeat* own = seats_.own()) own->dress({});
    });
    selfData().energySignal.add(this, [this] {
        if (TeamSeat* own = seats_.own()) own->setEnergy(selfData().energy);
    });
}

void TeamRoom::unseat(TeamSeat& seat) {
    players().removePlayerByUID(seat.mid());
    // The menu acts on picked_, so it must not stay open for a player who is gone.
    if (seat.mid() == picked_) seatMenu_->setVisible(false);
    seat.clear();
}

void TeamRoom::onLeft(const fromCopy::LeaveRoom& told) {
    TeamSeat *left = seats_.at(told.siteId), *owner = seats_.at(told.ownerSite);
    if (!left) return;
    if (left == seats_.own()) {
        // The server has already taken him out, so exit() has nothing to send.
        holdsSeat_ = false;
        return leave();
    }
    unseat(*left);
    if (owner && owner->mid() != 0) {
        owner->setOwner(true);
        // A new owner starts as not ready. The exception is the player himself when he owned the
        // room already: his readiness stays. This has to be asked before houseOwner is set below,
        // which would change the answer.
        if (owner != seats_.own() || !selfData().ownsRoom()) owner->setReady(false);
        if (owner == seats_.own() && !selfData().ownsRoom()) {
            selfData().houseOwner = 1;
            showPart("btnS_invite");
            start_->becameOwner();
        }
    }
    start_->playerLeft();
}

void TeamRoom::onKicked(int seat) {
    TeamSeat* kicked = seats_.at(seat);
    if (!kicked) return;
    if (kicked == seats_.own()) {
        toastByLang("teamList3");
        // As in onLeft(): the seat is gone, and leaving must not be reported.
        holdsSeat_ = false;
        return leave();
    }
    unseat(*kicked);
    start_->playerLeft();
}

void TeamRoom::onClothes(const fromCopy::ChangeClothes& told) {
    TeamSeat* changed = seats_.at(told.site);
    if (!changed) return;
    changed->dress(told.propInfo);
    const Ref<PlayerData> player = players().getDataByUID(changed->mid());
    // For himself the list is not added, only his seat is dressed.
    if (player && player.get() != &selfData()) player->addPropInfo(told.propInfo);  // the fight dresses its ants by it
}

void TeamRoom::onGameStart(const fromCopy::StartGame& told) {
    auto& health = _copyModeOptionsData().playerInfoArr;
    // Emptied first, so that no health from an earlier fight remains for a seat that is vacant
    // now.
    health = {};
    for (const auto& player : told.playerInfoArr) {
        // The seat lookup also guards the index: a site without a seat is never written.
        if (seats_.at(player.site)) health[static_cast<std::size_t>(player.site)] = player.hp;
    }
    // The team goes on into the fight. Otherwise exit() would give up the seat, the ownership and
    // the player list while the screen changes.
    holdsSeat_ = false;
    Navigator::instance().show(isForQueen() ? "LEIENTWORLD" : "ZHUNHUANGWORLD");
}

// ---- what the player does

void TeamRoom::setSeatOpen(TeamSeat& seat, bool open) {
    if (!selfData().ownsRoom()) return;
    // Shown at once, without waiting for the server; its message later sets the same state again.
    seat.setOpen(open);
    open ? CopyServer::instance().openSite(seat.number) : CopyServer::instance().closeSite(seat.number);
}

void TeamRoom::touched(const Touch& touch) {
    // A touch on the open menu is meant for its buttons, and picked_ must still be the player it
    // was opened for.
    if (seatMenu_->visible() && touch.isOn(*seatMenu_)) return;
    seatMenu_->setVisible(false);
    for (const Ref<TeamSeat>& each : seats_) {
        if (each->mid() == 0 || !touch.isOn(*each)) continue;
        // The uid is kept rather than the seat, so that check and kick mean the player even if the
        // seat changes hands.
        picked_ = each->mid();
        // Keeps the lower edge on the stage: with a stage 768 high and a menu of 150, a touch at
        // 700 places it at 618.
        seatMenu_->setPosition(touch.at.x, std::min(touch.at.y, stageHeight - seatMenu_->height()));
        seatMenu_->setVisible(true);
        if (auto* button = seatMenu_->find<Button>("kickBtn")) {
            button->setEnabled(false);  // the other thumb may press it, and means who was picked before
            button->setEnabled(selfData().ownsRoom() && each.get() != seats_.own());
        }
    }
}

void TeamRoom::check() {
    seatMenu_->setVisible(false);
    profile_.show(*this, picked_);
}

void TeamRoom::kick() {
    CopyServer::instance().kickPlayer(picked_);
    for (const Ref<TeamSeat>& each : seats_) {
        // The seat is cleared without waiting for the server's word, and unseat() closes the menu
        // along with it.
        if (each->mid() == picked_) unseat(*each);
    }
    start_->playerLeft();
}

void TeamRoom::invite() {
    if (!selfData().ownsRoom()) return toastByLang("invite8");
    // With all seats taken there is no place to invite anybody to.
    if (seats_.playerNum() == teamSeats) return toastByLang("teamList1");
    openDialog("inviteFriends", *this);
}

}  // namespace solvane
