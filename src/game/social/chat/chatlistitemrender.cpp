#include "game/social/chat/chatlistitemrender.h"

#include "game/shell/lang.h"
#include "game/social/chat/chatlist.h"
#include "game/ui/views.h"

namespace solvane {
namespace {

constexpr double rowWidth = 900, headHeight = 31, leastText = 60, textMargin = 13;
constexpr Colour white = 0xFFFFFF, red = 0xFF0000, green = 0x00FF00;

struct Tag {
    const char* key;
    Colour colour;
};
constexpr Tag tags[channelCount] = {{"current", white},
                                    {"loudspeaker", 0x00C6FF},
                                    {"unionChatTip", 0xFFFF00},
                                    {"privateChat1", 0xFF6600},
                                    {"chat_system", 0xFFFF00}};

}  // namespace

void ChatListItemRender::initialize() {
    head_ = make<Group>();
    text_ = make<TextBox>(rowWidth, leastText, "", 28);
    text_->setAlign(HAlign::left, VAlign::top);
    text_->setFit(TextBox::Fit::grow);
    text_->setY(headHeight + textMargin);
    line_ = make<Quad>(rowWidth, 1, 0x434343);
    add(text_);
    add(line_);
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
        addName(said->own ? self : said->name, said->own ? red : green, gap, !said->own);
        addLabel(LangManager::t("chat1"), white, gap);
        addName(said->own ? said->name : self, said->own ? green : red, gap, said->own);
        addLabel(LangManager::t("chat2"), white, gap);
    } else if (said->kind != ChatChannel::system) {
        addName((said->own && said->kind == ChatChannel::total ? self : said->name) + ":", red, gap, !said->own);
    }
    text_->setText(said->msg);
    line_->setY(naturalSize().y - 1);
}

Point ChatListItemRender::naturalSize() const {
    return {rowWidth, headHeight + std::max(leastText, text_->height() + 2 * textMargin)};
}

TextBox& ChatListItemRender::addLabel(const std::string& text, Colour colour, double gap) {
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
    label.setBold(true);  // thin red letters sink into the dark
    if (!isOther) return;
    auto* target = head_->add(make<ClickSprite>());
    target->name = "speaker";
    target->add(make<Quad>(label.width(), fingerHeight))->setAlpha(0);
    target->setX(label.x());
    target->on(Event::tap).add(this, [this] { raise(singleSignal, data().as<ChatData>(), true); });
}

}  // namespace solvane
