/*
 * Lays out one row of the chat: a head of labels set from left to right, and below it a text box
 * that grows with its words. initialize makes the nodes that stay; commitData throws away the
 * labels of the head, builds them anew from the row's ChatData and sets the text. The background
 * gets its height last, since naturalSize measures the text that has just been set.
 */
#include "game/social/chat/chatlistitemrender.h"

#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/social/chat/chatlist.h"
#include "game/ui/views.h"

namespace solvane {
namespace {

constexpr double rowWidth = 900, headHeight = 31, leastText = 42, side = 16, upper = 6, lower = 10;
constexpr Colour ink = 0x442405, red = 0xFF0000, green = 0x0E7B00;

struct Tag {
    const char* key;
    Colour colour;
};
// commitData picks the tag by the number of the kind, so the order must follow ChatChannel.
constexpr Tag tags[channelCount] = {{"current", 0x7A5A38},
                                    {"loudspeaker", 0x0068A4},
                                    {"unionChatTip", 0x8A5200},
                                    {"privateChat1", 0xB54400},
                                    {"chat_system", 0x8A5200}};

}  // namespace

void ChatListItemRender::initialize() {
    back_ = make<NineSlice>(Assets::sAsset().texture("chat_row"), Rect{26, 26, 20, 20});
    back_->setWidth(rowWidth);
    head_ = make<Group>();
    head_->setPosition(side, upper);
    text_ = make<TextBox>(rowWidth - 2 * side, leastText, "", 28, ink);
    text_->setAlign(HAlign::left, VAlign::top);
    text_->setFit(TextBox::Fit::grow);
    text_->setPosition(side, upper + headHeight);
    add(back_);
    add(text_);
    add(head_);
}

void ChatListItemRender::commitData() {
    head_->disposeChildren();
    const auto* said = data().get<ChatData>();
    if (!said) return;
    const Tag& tag = tags[static_cast<int>(said->kind)];
    const std::string self = LangManager::t("chat0");
    constexpr double gap = 6;
    addLabel(LangManager::t(tag.key), tag.colour, 0);
    if (said->kind == ChatChannel::single) {
        // An own line to Ann reads: self, chat1, Ann, chat2. One from her reads: Ann, chat1, self,
        // chat2. In both her name is the green one that can be tapped.
        addName(said->own ? self : said->name, said->own ? red : green, gap, !said->own);
        addLabel(LangManager::t("chat1"), ink, gap);
        addName(said->own ? said->name : self, said->own ? green : red, gap, said->own);
        addLabel(LangManager::t("chat2"), ink, gap);
    } else if (said->kind != ChatChannel::system) {
        addName((said->own && said->kind == ChatChannel::total ? self : said->name) + ":", red, gap, !said->own);
    }
    text_->setText(said->msg);
    back_->setHeight(naturalSize().y);
}

// A text lower than leastText still gives a row of 6 + 31 + 42 + 10 = 89 points.
Point ChatListItemRender::naturalSize() const {
    return {rowWidth, upper + headHeight + std::max(leastText, text_->height()) + lower};
}

TextBox& ChatListItemRender::addLabel(const std::string& text, Colour colour, double gap) {
    // The last child may be the tap target of a name. It has the x and width of its label, so the
    // next label still lands beside the name.
    const Node* before = head_->at(-1);
    auto label = make<TextBox>(0, 0, text, 25, colour);
    label->setFit(TextBox::Fit::hug);
    label->setX(before ? before->x() + before->width() + gap : 0);
    label->setTouchable(false);
    return *head_->add(label);
}

void ChatListItemRender::addName(const std::string& text, Colour colour, double gap, bool isOther) {
    constexpr double fingerHeight = 64;
    TextBox& label = addLabel(text, colour, gap);
    label.setBold(true);  // thin letters in colour are hard to read
    if (!isOther) return;
    auto* target = head_->add(make<ClickSprite>());
    target->name = "speaker";
    // The quad can't be seen; it makes the target higher than the letters, for a finger.
    target->add(make<Quad>(label.width(), fingerHeight))->setAlpha(0);
    target->setX(label.x());
    target->on(Event::tap).add(this, [this] { raise(singleSignal, data().as<ChatData>(), true); });
}

}  // namespace solvane
