/*
 * Two dialogs over one layout: one shows a message of the union's board, the other writes one.
 * Both set up their parts in loadAssetDone(), where the reader hides the send button and the
 * sender turns the two texts into inputs. send() posts the cleaned texts, and success ends in
 * onclose(), which also tells whoever opened the dialog. When the answer was lost, closeIfPosted()
 * looks for the message on the board instead.
 */
#include "game/union/board/messagesheets.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/data/playerdatalist.h"
#include "game/shell/textfilters.h"
#include "game/ui/scrollmark.h"
#include "game/ui/texttip.h"
#include "platform/kit/scrollbox.h"
#include "platform/kit/textinput.h"

namespace solvane {

UnionMessageReadDlg::UnionMessageReadDlg(UnionMessageItemModel message)
    : UnionCoreDlg("UnionMessage", "unionSendMessageLayOut"), message_(std::move(message)) {}

void UnionMessageReadDlg::loadAssetDone() {
    showPart("btnS_unionSendMessageBtn", false);
    setText("titleTF", message_.mTitle);
    setText("contentTF", message_.mContent);
    auto* text = part<TextBox>("contentTF");
    if (!text) return;
    // The window takes over the text's size and place, so both are read before the text is set to
    // grow and moved to the window's origin.
    auto* window = content().add(make<ScrollBox>(text->width(), text->height()));
    window->setPosition(text->x(), text->y());
    addScrollMark(*window);
    text->setAlign(HAlign::left, VAlign::top);
    text->setFit(TextBox::Fit::grow);
    text->setPosition(0, 0);
    window->content().add(text);
}

UnionMessageSendDlg::UnionMessageSendDlg(Callback<> closed)
    : UnionCoreDlg("UnionMessage", "unionSendMessageLayOut"), closed_(std::move(closed)) {}

void UnionMessageSendDlg::loadAssetDone() {
    title_ = &inputFor("titleTF");
    text_ = &inputFor("contentTF");
    text_->setMultiline(true);
    title_->maxChars = UnionBoard::longestTitle;
    text_->maxChars = UnionBoard::longestText;
    onTap("btnS_unionSendMessageBtn", this, &UnionMessageSendDlg::send);
}

void UnionMessageSendDlg::onclose() {
    UnionCoreDlg::onclose();
    closed_();
}

void UnionMessageSendDlg::send() {
    constexpr int mostMessages = 5;
    auto cleaned = [](const TextInput* input) { return RegExpFilter::expectSpace(Trim::trim(input->text())).text; };
    const std::string title = cleaned(title_), text = cleaned(text_);
    // Checked after trimming, so that a title or text of blanks alone counts as empty and nothing
    // is sent.
    if (title.empty() || text.empty()) return TextTip::instance().showByLang("unionMessageTip0");
    // The callback keeps its own copies of title and text, so it later compares what was sent,
    // even if the player has changed the inputs since.
    request_.perform({.done = {this, &UnionMessageSendDlg::onclose},
                      .refusals = {{102, "unionmessageFull", mostMessages}},
                      .cleared = {this, [=, this] { closeIfPosted(title, text); }}},
                     &GameTable::leaveUnionMsg, title, text);
}

// What stands on the board, though its answer was lost, isn't offered for sending again.
void UnionMessageSendDlg::closeIfPosted(const std::string& title, const std::string& text) {
    auto isOurs = [=](const Value& row) {
        return asText(member(row, "mrolename")) == selfData().babyName && asText(member(row, "title")) == title &&
               asText(member(row, "content")) == text;
    };
    auto look = [=, this](const Value& reply) {
        // Without a match the dialog stays open with its inputs, and the player can send again.
        if (std::ranges::any_of(rowsIn(member(reply, "list")), isOurs)) onclose();
    };
    request_.ask({.done = {this, look}}, &GameTable::getUnionMsgLists);
}

}  // namespace solvane
