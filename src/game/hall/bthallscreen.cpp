/*
 * Lists the rooms of a chosen mode and sends the player's wish to enter one to the battle server.
 * Once the files are loaded, build puts up the view, binds the notices and the server's refusals
 * and asks for the first list. From then on a change of mode or a refresh leads to ask, while a
 * chosen room, a search or the fight button asks for a place. waiting_ spans both kinds of
 * request: the list's reply or a refusal ends it, so a new request that begins it needs such an
 * end too.
 */
#include "game/hall/bthallscreen.h"

#include "game/battle/figures.h"
#include "game/data/playerdatalist.h"
#include "game/hall/roomdialogs.h"
#include "game/net/battleserver.h"
#include "game/shell/eventcenter.h"
#include "game/shell/lang.h"
#include "game/shell/staticstring.h"
#include "game/shell/timepiece.h"
#include "game/ui/dimming.h"
#include "game/ui/guidehooks.h"
#include "game/ui/layoututil.h"
#include "game/ui/tools.h"
#include "game/ui/vipbadges.h"
#include "platform/display/display.h"

namespace solvane {

void BtHallScreen::initialize() { entrance_.open(files_, {"BT/btRoom", "BT/btdlg"}, {this, &BtHallScreen::build}); }

// ---- the view

void BtHallScreen::build() {
    // The list of players is shared with the room screen, so those of a former room go before a
    // new one can add to it.
    PlayerDataList::instance().removePlayers();
    LayoutUitl("btRoom").buildLayout("btHallLayout", content());
    addButtons();
    addPickerWord();
    addRoomList();
    addModeList();
    showPlayer();
    stepAsideForDialogs(content(), {"backBtn", "title"});
    EventCenter::GameEvent().add(GameEvent::JOIN_BATTLE_ROOM, this, [this](const Notice& notice) {
        if (const auto* room = notice.as<BtRoomData>()) join(*room);
    });
    EventCenter::GameEvent().add(GameEvent::SEARCH_BT_ROOM, this, [this](const Notice& notice) {
        if (const auto* wish = notice.as<RoomWish>()) seek(wish->room, wish->password);
    });
    // A room that opens ends the lobby, and the wait with it.
    BattleServer::instance().onFindRoomError({this, &BtHallScreen::refused});
    BattleServer::instance().onFindRoomEmpty({this, &BtHallScreen::refused});
    // Comes after the lists are made, since ask reads the chosen mode and its reply fills rooms_
    // and shows or hides noRooms_.
    ask();
    MainMenu::instance().show(*this, content());
    showWay();
}

void BtHallScreen::addButtons() {
    onTap("refreshBtn", this, &BtHallScreen::refresh);
    onTap("pickerButton", this, [this] { modes_->setVisible(!modes_->visible()); });
    onTap("fightButton", this, [this] {
        waiting_.begin();  // until the room opens
        BattleServer::instance().quickJoin(0);
    });
    onTap("createRoomBtn", this, [this] { add(make<CreateRoomDlg>()); });
    onTap("searchRoomBtn", this, [this] { add(make<SearchRoomDlg>())->askForRoom(); });
    onTap("backBtn", this, [this] { raise(Event::complete); });
}

// The chosen kind stands on the button, beside its arrow.
void BtHallScreen::addPickerWord() {
    auto* button = part<Button>("pickerButton");
    if (!button) return;
    constexpr double arrow = 38;
    pickerWord_ = make<TextBox>(button->width() - arrow, button->height() - 4, "", 20);
    pickerWord_->setBold(true);
    pickerWord_->setFit(TextBox::Fit::shrink);
    pickerWord_->setOutline(0x7A3B08, 3);
    pickerWord_->setTouchable(false);
    button->add(pickerWord_);
}

void BtHallScreen::addRoomList() {
    rooms_ = PlacedList::at<BtRoomItemListRender>("listPos", content(), SmallCodeTools::getListRowsLayout(2));
    rooms_->name = "rooms";
    noRooms_ = make<TextBox>(rooms_->width(), rooms_->height(), LangManager::t("noRooms"), 22, 0x442405);
    noRooms_->setPosition(rooms_->x(), rooms_->y());
    noRooms_->setTouchable(false);
    content().add(noRooms_);
    showNoRooms(false);
}

void BtHallScreen::showNoRooms(bool visible) {
    noRooms_->setVisible(visible);
    showPart("nobody", visible);
}

void BtHallScreen::addModeList() {
    modes_ = PlacedList::at<BtRoomModeItemRender>("pickerListPos", content(), SmallCodeTools::getListRowsLayout(0));
    modes_->name = "modes";
    modes_->setData(LangManager::ta("fightModeArr"));
    // Chosen before the "picked" listener is there, so this sends no request; build asks once by
    // itself when the view stands.
    modes_->setSelectedIndex(0);
    modes_->setVisible(false);
    modes_->on(Event::change).add(this, "picked", [this] {
        if (modes_->selectedIndex() >= 0) ask();
    });
    // A tap on the mode that is chosen already changes nothing, so the touch closes the list and
    // not the change.
    modes_->onTouch().add(this, "chosen", [this](TouchEvent& event) {
        if (event.find(*modes_, TouchPhase::ended)) modes_->setVisible(false);
    });
    // The button is left out because its own tap toggles the list: closed here at the touch, the
    // list would be opened again by that tap.
    Display::game().touchBegan.add(this, "elsewhere", [this](const Touch& touch) {
        Node* button = part("pickerButton");
        if (!touch.isOn(*modes_) && !(button && touch.isOn(*button))) modes_->setVisible(false);
    });
}

void BtHallScreen::showPlayer() {
    PlayerData& self = selfData();
    if (Node* place = part("playerPos")) content().add(getCharcterByData(self, *place))->setScale(-0.6, 0.6);
    Node* place = part("vipIcon");
    if (self.vipLevel > 0 && place) {
        auto* badge = content().add(make<VipButton>(self.vipLevel));
        badge->setPosition(place->x(), place->y());
        // The badge takes on the width of its place: a picture 80 wide in a place 40 wide is drawn
        // at 0.5.
        badge->setScale(place->width() / badge->up()->width());
    }
    setText("infoLevelText", std::to_string(self.level()));
    setText("infoFightText", std::to_string(self.totalAblility()));
    setText("rankingText", std::to_string(self.ranking));
}

void BtHallScreen::showWay() {
    Node* fight = part("fightButton");
    const bool isNew = selfData().level() < StaticString::GUIDE_LEVEL;
    if (fight && isNew && _guideOptionsData().pos == "btRoom")
        HallGuide::instance().guide(*fight, LangManager::t("guide14"));
}

// ---- rooms

void BtHallScreen::ask() {
    if (pickerWord_) pickerWord_->setText(modes_->selectedItem().as<std::string>());
    waiting_.begin();
    BattleServer::instance().getFightList({this,
                                           [this](const fromBattle::RoomList& reply) {
                                               entrance_.arrived();
                                               waiting_.end();
                                               // A list that was asked for begins at the top;
                                               // showRooms alone, as refused uses it, doesn't
                                               // scroll.
                                               rooms_->scrollTo(0, 0);
                                               showRooms(reply);
                                           }},
                                          modes_->selectedIndex());
}

void BtHallScreen::showRooms(const fromBattle::RoomList& reply) {
    rooms_->refill(reply.roomArr);
    showNoRooms(reply.roomArr.empty());
}

// The list that the room was in is old.
void BtHallScreen::refused() {
    // Ends the wait that seek or quickJoin began, then fetches the chosen mode's list again
    // without beginning a new wait.
    waiting_.end();
    BattleServer::instance().getFightList({this, &BtHallScreen::showRooms}, modes_->selectedIndex());
}

void BtHallScreen::refresh() {
    constexpr unsigned pause = 15000;  // ms
    // Goes back to the first mode with one request either way: from mode 2 the change of index
    // calls ask through "picked", while at 0 nothing changes and ask must be called directly.
    modes_->selectedIndex() == 0 ? ask() : modes_->setSelectedIndex(0);
    setGrey(part("refreshBtn"));
    Timepiece::instance().addDelayCall(pause, this, [this] { setGrey(part("refreshBtn"), false); });
}

void BtHallScreen::seek(int room, const std::string& password) {
    if (waiting_.running()) return;  // the overlay keeps fingers away, but not keys
    waiting_.begin();
    BattleServer::instance().seekRoom(room, password);
}

void BtHallScreen::join(const BtRoomData& room) {
    // Stands until the room opens, where BtRoom::initialize overwrites it with the type that the
    // server's record holds.
    PlayerDataList::instance().pk_type = room.type;
    if (!room.isLock()) {
        seek(room.roomId, "");
    } else {
        add(make<SearchRoomDlg>())->askForPassword(room.roomId);
    }
}

}  // namespace solvane
