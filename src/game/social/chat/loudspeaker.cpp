/*
 * Runs texts over a strip near the top of the screen, one after the other. showMessage plays a
 * text at once or queues it while another is still moving in. play registers step, which moves the
 * text to the left edge and then calls next, and expire, which takes the strip down when its time
 * is over. scrolling_ is true only until the text has arrived, so a later message replaces one
 * that is standing still. Broadcasts also go to the chat window as system lines.
 */
#include "game/social/chat/loudspeaker.h"

#include "game/net/gameserver.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/shell/textfilters.h"
#include "game/shell/timepiece.h"
#include "game/social/chat/chatroomdlg.h"
#include "game/ui/layers.h"
#include "platform/display/display.h"
#include "platform/kit/kept.h"
#include "platform/kit/navigator.h"

namespace solvane {
namespace {

constexpr double stripWidth = 1024, margin = 10, speed = 3;  // points, and points a step

// Types of broadcasts.
enum { found = 1, ranked = 3, strengthened = 4, gained = 5, notice = 6, unionNews = 7 };

// "" of those that nobody shows.
std::string textOf(const fromGame::SystemMessage& push) {
    switch (push.type) {
        case found:
            return LangManager::t("sysinfo1", {push.mid, push.name, push.place, push.propName});
        case ranked:
            return LangManager::t("sysinfo6", {push.ranking, push.name});
        case strengthened:
            return LangManager::t("sysinfo7", {push.name, push.propName, push.level});
        case gained:
            return LangManager::t("sysinfo5", {push.mid, push.name, push.propName});
        case notice:
        case unionNews:
            return LangManager::t("chat_system") + push.str;
    }
    return "";
}

}  // namespace

LoudSpeaker& LoudSpeaker::instance() { return theOnly<LoudSpeaker>(); }

LoudSpeaker::LoudSpeaker() : line_(make<Group>()), icon_(Assets::picture("loudspeakerIcon")) {
    const double high = icon_->height();
    name = "marquee";
    // The strip lies over other screens and must not take their taps.
    setTouchable(false);
    setPosition(OFFIST_X, 10);
    // The line starts beyond the right side and is cut off at the edges of the strip.
    setClip({0, 0, stripWidth, high});
    add(line_);
    // These quads are one point wide for now; play stretches them to the length of each text.
    line_->add(make<Quad>(1, high, 0x3A1828))->setAlpha(0.86);  // it lies over names and titles
    for (double y : {0.0, high - 2}) line_->add(make<Quad>(1, 2, 0xFFB72E))->setY(y);
    text_ = make<TextBox>(stripWidth, high, "", 20);
    text_->name = "words";
    text_->setBold(true);
    text_->setAlign(HAlign::left);
    text_->setFit(TextBox::Fit::shrink);
    text_->setOutline(0, 2);
    line_->add(text_);
    line_->add(icon_);
}

void LoudSpeaker::addEvent() {
    GameServer::instance().onLoudSpeaker({this, &LoudSpeaker::onPlayerText});
    GameServer::instance().getLoudSpeakFromServer({this, &LoudSpeaker::onBroadcast});
}

void LoudSpeaker::onPlayerText(const fromGame::LoudSpeaker& push) {
    if (push.type != toGame::LoudSpeaker::room) showMessage(push.name + "：" + push.text);
}

void LoudSpeaker::onBroadcast(const fromGame::SystemMessage& push) {
    const std::string text = textOf(push);
    if (text.empty()) return;
    // Types found and unionNews go to the chat alone, the others to the strip as well.
    if (push.type != found && push.type != unionNews) showMessage(text, push.type);
    // The chat's row has a tag of its own.
    const std::size_t tagEnd = text.find(']');
    // "[System]Hello" becomes "Hello"; a text without a bracket stays whole.
    ChatRoomDlg::getInstance().showSystemMessage(tagEnd == std::string::npos ? text : text.substr(tagEnd + 1));
}

void LoudSpeaker::showMessage(const std::string& text, int type) {
    constexpr int longest = 160;  // two lines that can still be read
    Message message{oneLine(text, longest), type};
    if (!scrolling_) return play(message);
    // Broadcasts go to the front, players' texts to the end. With A and B waiting, a notice N
    // gives N, A, B, and a second one M gives M, N, A, B.
    queue_.insert(type > 0 ? queue_.begin() : queue_.end(), std::move(message));
}

void LoudSpeaker::play(const Message& message) {
    if (Navigator::instance().activeId() == "FRESHGAMEWORLD") return;
    // Removes the callbacks of the former text too; its expire would otherwise cut the new one
    // short.
    takeDown();
    const bool ofPlayer = message.type <= 0;
    icon_->setVisible(ofPlayer);
    text_->setColour(ofPlayer ? 0xFFFFFF : 0xFFFF00);
    const double before = ofPlayer ? icon_->width() : margin;
    text_->setX(before);
    text_->setWidth(stripWidth - before - margin);
    text_->setText(message.text);
    const Rect letters = text_->textBounds();
    // The background ends one margin behind the letters: a broadcast whose letters end at 300 gets
    // 10 + 300 + 10 = 320 points.
    for (int i = 0; i < line_->count(); ++i) {
        if (auto* part = dynamic_cast<Quad*>(line_->at(i))) part->setWidth(before + letters.right() + margin);
    }
    // The strip itself sits at OFFIST_X, so this puts the line's start at the right edge of the
    // stage.
    line_->setX(stageWidth - OFFIST_X);
    line_->jump();
    scrolling_ = true;
    Timepiece::instance().addFun(this, &LoudSpeaker::step);
    // The time counts from the start of the movement, not from the arrival.
    Timepiece::instance().addDelayCall(SHOW_TIME, this, &LoudSpeaker::expire);
    Layers::instance().frontLayer->add(this);
}

void LoudSpeaker::step() {
    // From 7 the line goes to 4, then to 1, and the next step sets it to exactly 0.
    if (line_->x() > speed) return line_->setX(line_->x() - speed);
    line_->setX(0);
    // Removed before next is called, because next may play another text, which registers step
    // again.
    Timepiece::instance().removeFun(this, &LoudSpeaker::step);
    next();
}

// After a long pause of the app a text's time may be over before it has arrived.
void LoudSpeaker::expire() {
    takeDown();
    // takeDown has removed the step that would have called next, so the queue would stand still
    // without this.
    if (scrolling_) next();
}

void LoudSpeaker::next() {
    scrolling_ = false;
    if (queue_.empty()) return;
    const Message message = std::move(queue_.front());
    queue_.pop_front();
    play(message);
}

// Leaves queue_ and scrolling_ as they are; what follows is up to the caller.
void LoudSpeaker::takeDown() {
    Timepiece::instance().removeFun(this, &LoudSpeaker::step);
    Timepiece::instance().removeFun(this, &LoudSpeaker::expire, Timepiece::DELAY);
    removeFromParent();
}

void LoudSpeaker::forget() {
    takeDown();
    queue_.clear();
    // With step gone nothing else would reset this, and showMessage would queue later texts
    // without playing them.
    scrolling_ = false;
}

}  // namespace solvane
