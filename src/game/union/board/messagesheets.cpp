#include "game/union/board/messagesheets.h"

#include "game/shell/textfilters.h"
#include "game/ui/texttip.h"
#include "platform/kit/textinput.h"

namespace solvane {

UnionMessageReadDlg::UnionMessageReadDlg(UnionMessageItemModel message)
    : UnionCoreDlg("UnionMessage", "unionSendMessageLayOut"), message_(std::move(message)) {}

void UnionMessageReadDlg::loadAssetDone() {
    showPart("btnS_unionSendMessageBtn", false);
    setText("titleTF", message_.mTitle);
    setText("contentTF", message_.mContent);
    if (auto* text = part<TextBox>("contentTF")) text->setAlign(HAlign::left, VAlign::top);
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
    if (title.empty() || text.empty()) return TextTip::instance().showByLang("unionMessageTip0");
    request_.perform(
        {.done = {this, &UnionMessageSendDlg::onclose}, .refusals = {{102, "unionmessageFull", mostMessages}}},
        &GameTable::leaveUnionMsg, title, text);
}

}  // namespace solvane
