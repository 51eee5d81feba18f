/*
 * Fills rows from `FriendData` and wraps a scrolling list that reports picks. The base row writes
 * the texts common to all layouts, and the friends' row adds the marriage picture and colours.
 * `PlayerList` turns a selection into `picked` and shows a notice when it is given nobody.
 */
#include "game/social/friends/playerlist.h"

#include "game/data/playerdatalist.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "game/ui/scrollmark.h"
#include "game/ui/tools.h"

namespace solvane {

// ---- rows

void PlayerRow::commitData() {
    const auto* player = data().get<FriendData>();
    // A row without data keeps its texts as they are.
    if (!player) return;
    name = "player" + std::to_string(player->antId);
    setText("playerId", std::to_string(player->antId));
    setText("playerName", oneLine(player->nickName));
    setText("level", std::to_string(player->level));
}

void FriendListItemRender::initialize() {
    buildLayoutByName("FriendDlg", "FriendItemLayout");
    marriage_ = make<Picture>(nullptr);
    // Taps on the picture are left to the row.
    marriage_->setTouchable(false);
    if (Node* place = part("pos_marry")) SmallCodeTools::setDisplayObjectInSamePos(*place, *marriage_);
    content().add(marriage_);
}

void FriendListItemRender::commitData() {
    PlayerRow::commitData();
    const auto* player = data().get<FriendData>();
    if (!player) return;
    const int state = player->marrayState;
    // Relies on `wedded` to `single` being consecutive, with a picture for each, since the number
    // ends the texture's name. A state outside that range hides the picture.
    marriage_->setVisible(state >= FriendData::wedded && state <= FriendData::single);
    if (marriage_->visible()) {
        marriage_->setTexture(Assets::sAsset().texture("img_friendMarryState" + std::to_string(state)));
        marriage_->fitTexture();
    }
    // Starts from black on every commit, so a row that showed the partner before loses the colour.
    // The partner is coloured just when wedded or engaged.
    Colour colour = 0x000000;
    if (player->antId == selfData().partnerID) {
        if (state == FriendData::wedded) colour = 0x0000A0;
        if (state == FriendData::engaged) colour = 0xFF2291;
    }
    // The level stays white, on its star.
    for (const char* text : {"playerId", "playerName"}) {
        if (auto* box = part<TextBox>(text)) box->setColour(colour);
    }
}

// ---- PlayerList

PlayerList::PlayerList(const Rect& box)
    : list_(make<List>(box.width, box.height)),
      empty_(make<TextBox>(box.width, box.height, LangManager::t("noFriends"), 24, 0x442405)) {
    name = "players";
    setPosition(box.x, box.y);
    // Hidden until `show` is given an empty list, so that "no friends" is not claimed before an
    // answer.
    empty_->setVisible(false);
    add(empty_);
    list_->setDirections(false, true);
    list_->setLayout(ListLayout::column(8));
    list_->on(Event::change).add(this, [this] {
        // The item is taken before the selection is cleared. Clearing may raise the change event
        // again; with nothing selected, that call ends at the check.
        const RowData chosen = list_->selectedItem();
        if (!chosen) return;
        list_->setSelectedIndex(-1);
        picked.dispatch(chosen.as<FriendData>());
    });
    add(list_);
    addScrollMark(*list_);
}

void PlayerList::show(const FriendsList::Players& players) {
    empty_->setVisible(players.empty());
    list_->refill(players);
}

void PlayerList::clear() {
    empty_->setVisible(false);
    list_->clearData();
}

}  // namespace solvane
