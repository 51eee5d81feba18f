/*
 * Draws the lobby's rows: rooms with a join button, and the kinds of rooms to choose from. Each
 * row builds its view once in initialize; commitData then fills it from the data and selectDraw
 * shows whether it is chosen.
 */
#include "game/hall/roomrows.h"

#include "game/shell/eventcenter.h"
#include "game/shell/lang.h"
#include "game/shell/staticstring.h"
#include "game/shell/textfilters.h"
#include "game/ui/tools.h"

namespace solvane {

// ---- BtRoomItemListRender

void BtRoomItemListRender::initialize() {
    buildLayoutByName("btRoom", "btHallItemLayout");
    auto wrap = [this](const char* name) {
        auto* button = part<Button>(name);
        // Null when the layout lacks the button, which is why each later use asks first.
        return button ? make<FashionButton>(*button) : nullptr;
    };
    join_ = wrap("joinButton");
    ground_ = wrap("button");
    if (join_) {
        join_->setTriggerFunction(this, [this] {
            // The data is read at the tap and not when the row is built, so the room sent is the
            // one shown now.
            if (auto* room = data().get<BtRoomData>())
                EventCenter::GameEvent().dispatch(GameEvent::JOIN_BATTLE_ROOM, *room);
        });
    }
}

void BtRoomItemListRender::commitData() {
    auto* room = data().get<BtRoomData>();
    if (!room) return;
    const std::vector<std::string> modes = LangManager::ta("fightModeArr");
    // A free room takes entry 2 of the translated names and other rooms entry 1. When the list is
    // too short the text stays empty.
    const std::size_t mode = room->mode == StaticString::FIGHT_MODE_FREE ? 2 : 1;
    setText("roomId", std::to_string(room->roomId));
    setText("roomOwner", oneLine(room->roomName));
    setText("mode", mode < modes.size() ? modes[mode] : "");
    setText("playerNum", std::to_string(room->currentPlayer) + "/" + std::to_string(room->maxPlayer));
    showPart("lock", room->isLock());
    if (join_) join_->setGray(room->isJoin == 0);
    if (ground_) ground_->setGray(room->isFight != 0);
}

// A room that can't be joined never looks chosen.
void BtRoomItemListRender::selectDraw() {
    if (!ground_ || !join_) return;
    // The grey of a room that is fighting is read before setSelect and put back after it, so
    // choosing the row doesn't change it.
    const bool isGray = ground_->isGray();
    ground_->setSelect(isSelected() && !join_->isGray());
    ground_->setGray(isGray);
}

// ---- BtRoomModeItemRender

void BtRoomModeItemRender::initialize() {
    // Comes first, because the text below is centred on bg.
    setBackground("img_btHallselectBg1", "img_btHallselectBg2");
    text_ = make<TextBox>(100, 30, "", 20);
    text_->setFit(TextBox::Fit::shrink);
    SmallCodeTools::setDisplayObjectToCenter(*bg, *text_);
    add(text_);
}

void BtRoomModeItemRender::commitData() { text_->setText(data().as<std::string>()); }

void BtRoomModeItemRender::selectDraw() {
    text_->setColour(isSelected() ? 0x000000 : 0xFFFFFF);
    bg->setTexture(isSelected() ? bgFocusTexture : bgNormalTexture);
}

}  // namespace solvane
