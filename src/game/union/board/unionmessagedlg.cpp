/*
 * Lists the union's messages and opens a sheet to read one or to write one. Once the layout is
 * loaded, the list is created before the board is asked for, because the reply goes straight into
 * `list_`. Each reply is turned into a new set of rows, which the list gets together.
 */
#include "game/union/board/unionmessagedlg.h"

#include <nlohmann/json.hpp>

#include "game/shell/textfilters.h"
#include "game/union/common/unionrow.h"
#include "platform/base/text.h"

namespace solvane {

namespace {

class UnionMessageListItemRender : public UnionRow<UnionMessageItemModel> {
  public:
    UnionMessageListItemRender() : UnionRow("UnionMessage", "unionMessageItem") {
        setBackground("unionMessageItemBg2", "unionMessageItemBg");
    }

  private:
    void show(const UnionMessageItemModel& message) override {
        setText("nameTF", message.mName);
        setText("titleTF", message.mTitle);
        setText("timeTF", message.mDate);
    }
};

}  // namespace

void UnionMessageDlg::loadAssetDone() {
    list_ = PlacedList::at<UnionMessageListItemRender>("listPos", content(), ListLayout::column(6));
    list_->onPick(this, &UnionMessageDlg::read);
    onTap("btnS_unionMessageBtn", this,
          [this] { add(make<UnionMessageSendDlg>(Callback<>(this, &UnionMessageDlg::fetch))); });
    fetch();
}

void UnionMessageDlg::fetch() {
    request_.ask({.done = {this, &UnionMessageDlg::onMessages}}, &GameTable::getUnionMsgLists);
}

void UnionMessageDlg::onMessages(const Value& reply) {
    constexpr int mostShown = 1000;  // of a text, which may have several lines
    std::vector<UnionMessageItemModel> messages;
    for (const Value& row : rowsIn(member(reply, "list"))) {
        auto text = [&](const char* key) { return oneLine(asText(member(row, key))); };
        // Only the content bypasses oneLine. It is cut to its first 1000 characters instead, and
        // the row carries it along unseen for the reading sheet.
        messages.push_back({text("mrolename"), text("title"), text("addtime"),
                            firstCharacters(asText(member(row, "content")), mostShown)});
    }
    list_->refresh(messages);
}

// The sheet takes its message by value, so a later refresh of the list doesn't change what is
// being read.
void UnionMessageDlg::read(const UnionMessageItemModel& message) { add(make<UnionMessageReadDlg>(message)); }

}  // namespace solvane
