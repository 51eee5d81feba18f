/*
 * Shows the open rooms of the chosen stage and leads into one by picking, quick match, number or a
 * new room. Once the files are loaded, build() lays out the screen and asks for the list, which
 * showRooms() fills in. Joining somebody else's room passes through enterRoom(), while onCreated()
 * notes a room of his own; both leave their choice in the shared copy mode options, which the room
 * screen reads on entry. The rows draw themselves from the RoomData they are given.
 */
#include "game/copies/team/teamlist.h"

#include "game/copies/copymodeoptions.h"
#include "game/copies/maps/cities.h"
#include "game/copies/team/btseekroomdlg.h"
#include "game/data/playerdatalist.h"
#include "game/hall/payprops.h"
#include "game/net/copyserver.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "game/ui/soundmanager.h"
#include "game/ui/texttip.h"
#include "game/ui/tools.h"
#include "platform/display/display.h"
#include "platform/tween/tween.h"

namespace solvane {

void TeamList::initialize() {
    selfData().houseOwner = 0;  // however the last room was left
    SoundManager::instance().keepBgSound("Music 5");
    files_.loadForScreen({.atlases = {"COPYGAME/teamRoom"}}, {this, &TeamList::build});
}

// ---- the view

void TeamList::build() {
    auto* hall = addAt(Assets::picture("teamHall"), 0);
    hall->tint = 0x8E8488;
    LayoutUitl("teamRoom").buildLayout("teamList", content());
    addList();
    onTap("btnRefresh", this, &TeamList::listRooms);
    onTap("btn_quickPlay", this, &TeamList::quickPlay);
    onTap("btnS_creatTeam", this, &TeamList::createRoom);
    onTap("btnS_findRoom", this, [this] { make<BtSeekRoomDlg>(*this)->open(); });
    onTap("btn_close", this, &TeamList::close);
    grow();

    PayProps::instance().fetch();
    listRooms();
}

void TeamList::addList() {
    rooms_ = PlacedList::at<TeamListItemRender>("item", content(), ListLayout::column(8));
    rooms_->name = "rooms";
    rooms_->onPick(this, &TeamList::picked);
    if (Node* text = part("loadText")) text->setTouchable(false);
}

void TeamList::grow() {
    Group& window = content();
    // Pivot and position are the same point, so the window grows out of the middle of the stage
    // and lies where the layout put it once the scale is 1.
    window.setPivot(stageWidth / 2, stageHeight / 2);
    window.setPosition(stageWidth / 2, stageHeight / 2);
    window.setScale(0);
    // The rooms stay out of sight until the growing is over, even if the list arrives sooner.
    rooms_->setVisible(false);
    tween(&window, 0.5, ease::inOut).to(Prop::scale, 1).onComplete(this, [this] { rooms_->setVisible(true); });
}

// ---- rooms

void TeamList::listRooms() {
    // One list at a time: a tap on refresh while one is awaited does nothing.
    if (listing_.running()) return;
    // What is passed here runs when the wait fails; it takes away the loading text, which
    // showRooms() would otherwise replace.
    listing_.begin({this, [this] { setText("loadText", ""); }});
    setText("loadText", LangManager::t("upLoad"));
    showPart("nobody", false);
    rooms_->clearData();
    PlayerDataList::instance().removePlayers();
    CopyServer::instance().showRoomList(stage_->cpdtlid, {this, &TeamList::showRooms});
}

void TeamList::showRooms(const fromCopy::RoomList& list) {
    // Without this the wait would go on, and listRooms() would turn every later refresh away.
    listing_.end();
    rooms_->setData(list.rooms);
    showPart("nobody", list.rooms.empty());
    setText("loadText", list.rooms.empty() ? LangManager::t("teamListEmpty") : "");
}

void TeamList::enterRoom(int roomId) {
    _copyModeOptionsData().roomId = roomId;
    // Tells TeamRoom::enter() to join by number. A 1 left over from a room of his own would send
    // it down the creator's path.
    _copyModeOptionsData().createBtn = 0;
    Navigator::instance().show("TEAMROOM");
}

void TeamList::picked(const RoomData& room) {
    // The list may be some time old, but a room known to be fighting or full is refused here
    // without asking the server.
    if (room.state == RoomData::fighting || room.isFull()) return TextTip::instance().showByLang("teamList0");
    enterRoom(room.roomId);
}

void TeamList::quickPlay() {
    auto matched = [](const fromCopy::QuickMatch& reply) {
        reply.flag == 0 ? TextTip::instance().showByLang("teamList4") : enterRoom(reply.roomId);
    };
    CopyServer::instance().quickMatch(stage_->cpdtlid, request_.begin<fromCopy::QuickMatch>({this, matched}));
}

void TeamList::createRoom() {
    const auto failed = [this] {
        // The first failure only sets the flag, so he may try again; the second one leaves the
        // screen.
        if (std::exchange(hasWaited_, true)) close();  // which ends the line
    };
    CopyServer::instance().createRoom(
        stage_->cpdtlid, request_.begin<fromCopy::CreateRoom>({this, &TeamList::onCreated}, {this, failed}));
}

void TeamList::onCreated(const fromCopy::CreateRoom& reply) {
    if (reply.flag != 1) return TextTip::instance().showByLang("createTeamFail");
    CopyModeOptionsData& chosen = _copyModeOptionsData();
    // With this flag and retData below, the room screen can show the room at once, without waiting
    // for a reply about it.
    chosen.createBtn = 1;
    chosen.teamRoomId = reply.roomId;
    chosen.teamRoomName = LangManager::t(cityOf(stage_->cpid).name);
    chosen.diff = reply.diff;
    chosen.retData = {{reply.player}, reply.siteArr};
    // Must be set before the room opens: the creator's own join is refused there, and only an
    // owner stays in spite of it.
    selfData().houseOwner = 1;
    Navigator::instance().show("TEAMROOM");
}

void TeamList::close() { Navigator::instance().show(cityScreen(stage_->cpid)); }

// ---- TeamListItemRender

void TeamListItemRender::initialize() { buildLayoutByName("teamRoom", "teamListItem"); }

void TeamListItemRender::commitData() {
    const auto* room = data().get<RoomData>();
    // A row may be asked to draw while it has no room; it then keeps its texts.
    if (!room) return;
    setText("roomId", std::to_string(room->roomId));
    setText("roomName", oneLine(room->roomName));
    setText("owner", oneLine(room->owner));
    setText("playerNum", std::to_string(room->num) + "/" + std::to_string(room->total));
    if (auto* count = part<TextBox>("playerNum")) count->setColour(room->isFull() ? 0xB71B01 : 0x442405);
    if (auto* state = part<Picture>("state"))
        state->setTexture(Assets::sAsset().texture(room->state == RoomData::waiting ? "fb84" : "fb85"));
}

}  // namespace solvane
