/*
 * Builds the dialogs that create a room and search for one. CreateRoomDlg sends its choices to the
 * battle server and blocks further tries while it waits. SearchRoomDlg sends a RoomWish over the
 * game's bus instead, yet hears from the battle server how the search failed. Both put inputs for
 * digits over the text boxes of their layouts.
 */
#include "game/hall/roomdialogs.h"

#include "game/net/battleserver.h"
#include "game/shell/eventcenter.h"
#include "game/ui/tools.h"
#include "platform/base/numbers.h"

namespace solvane {

namespace {
constexpr int passwordDigits = 6, roomDigits = 4;

// None when the layout lacks the text; then there is nothing to type either.
Ref<TextInput> digitsOver(TextBox* field, int maxChars) {
    // An input is returned even so, which lets the dialogs use their fields without asking for
    // null.
    if (!field) return make<TextInput>(0, 0);
    Ref<TextInput> input = UITools::createInputByTextField(*field, maxChars);
    input->allowed = "0-9";
    input->name = field->name;
    return input;
}
}  // namespace

// ---- CreateRoomDlg

CreateRoomDlg::CreateRoomDlg() {
    buildLayout("btRoom", "btHallCreateRoomDlg");
    showMark();
    SmallCodeTools::setDisplayObjectInStageMiddle(content());
    addCloseButtonEvent();
    // The order decides what is sent: index 0 is "choice1" and index 1 is "choice0", so choose(1)
    // starts with "choice0".
    modes_.wrap(content(), {"choice1", "choice0"}, {});
    modes_.choose(1);
    types_.wrap(content(), {"choice2", "choice3"}, {});
    password_ = digitsOver(part<TextBox>("inputPW"), passwordDigits);
    onTap("btnS_btHallCreateButton", this, &CreateRoomDlg::create);
    password_->on(TextInput::enter).add(this, &CreateRoomDlg::create);
    // Either refusal ends the wait, after which create works again.
    BattleServer::instance().onFindRoomError({&waiting_, &Waiting::end});
    BattleServer::instance().onFindRoomEmpty({&waiting_, &Waiting::end});
}

void CreateRoomDlg::create() {
    // Button and Enter both lead here; while an answer is awaited a second try sends nothing.
    if (waiting_.running()) return;
    waiting_.begin();  // a refusal may be silence
    BattleServer::instance().createRoom(modes_.chosen(), types_.chosen(), password_->text());
}

// ---- SearchRoomDlg

SearchRoomDlg::SearchRoomDlg() {
    buildLayout("btRoom", "btHallSearchRoomDlg");
    showMark();
    SmallCodeTools::setDisplayObjectInStageMiddle(content());
    addCloseButtonEvent();
    room_ = digitsOver(part<TextBox>("searchCode"), roomDigits);
    password_ = digitsOver(part<TextBox>("password"), passwordDigits);
    onTap("okBtn", this, &SearchRoomDlg::search);
    for (const Ref<TextInput>& input : {room_, password_})
        input->on(TextInput::enter).add(this, &SearchRoomDlg::search);
    BattleServer& server = BattleServer::instance();
    server.onFindRoomError({this, &SearchRoomDlg::failed});
    // No such room: the focus goes back to its number.
    server.onFindRoomEmpty({this, [this] { room_->focus(); }});
}

void SearchRoomDlg::askForRoom() { room_->focus(); }

void SearchRoomDlg::askForPassword(int room) {
    room_->setText(std::to_string(room));
    // The room is settled already, so only its password can be typed.
    room_->setEditable(false);
    password_->focus();
}

void SearchRoomDlg::search() {
    EventCenter::GameEvent().dispatch(GameEvent::SEARCH_BT_ROOM, RoomWish{toInt(room_->text()), password_->text()});
}

void SearchRoomDlg::failed(const fromBattle::FindRoomError& error) {
    constexpr int full = 2, wrongPassword = 4;
    // A full room closes the dialog. A wrong password colours the hint red and puts the focus back
    // for another try; other codes leave everything as it is.
    if (error.code == full) {
        dispose();
    } else if (error.code == wrongPassword) {
        if (auto* hint = part<TextBox>("info1")) hint->setColour(0xFF0000);
        password_->focus();
    }
}

}  // namespace solvane
