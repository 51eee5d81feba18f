/*
 * Fetches the announcement through the gateway and shows it in a scrolling popup. The text is kept
 * in one Notice per client, so show() asks only while that is empty. showNoticeContent() then
 * opens the popup at once or leaves it to a listener that waits for the hall.
 */
#include "game/ui/notice.h"

#include <nlohmann/json.hpp>

#include "game/ui/scrollmark.h"
#include "game/ui/widgets.h"
#include "platform/kit/navigator.h"

namespace solvane {

namespace {
constexpr std::string_view hall = "HALL";
// Owns the reply's callback and the listener on the Navigator, because no GameNotice exists yet
// while these wait.
struct Notice : Owner {
    static Notice& instance() { return Client::of<Notice>(); }
    std::string content;
};
}  // namespace

GameNotice::GameNotice() : PopUp("notice", {.pivot = {387, 241}}) {
    addPicture("bg3", "bg");
    addPicture("notice", "title");
    addPicture("notice_crier", "crier")->setTouchable(false);
    addButton("close", "close1", "closeBtn", this, &PopUp::close);
    addButton("btn_sure0", "btn_sure1", "btn_sure", this, &PopUp::close);
    const Rect place = placeOf("txt_content");
    text_ = add(make<KestuScrollText>(place.width, place.height, content(), "Verdana", 24, 0x442405, true));
    text_->setPosition(place.x, place.y);
    addScrollMark(*text_);
    // Hidden until opened() shows it.
    text_->setVisible(false);
}

const std::string& GameNotice::content() { return Notice::instance().content; }

void GameNotice::show(bool inHall) {
    Notice& notice = Notice::instance();
    if (!notice.content.empty()) return showNoticeContent();
    GatewayQuestions::instance().askNotice({&notice, [&notice, inHall](const Value& reply) {
                                                const Value &text = member(reply, "msg"),
                                                            &result = member(reply, "ret");
                                                // Nothing is stored for a reply that is turned down
                                                // here or below, so the next show() asks again.
                                                if (!text.is_string() || asText(text).empty()) return;
                                                // In the hall a missing "ret" counts as a failure;
                                                // elsewhere a text is enough.
                                                if (inHall && (result.is_null() || asInt(result) != 0)) return;
                                                notice.content = asText(text);
                                                showNoticeContent();
                                            }});
}

// An answer that comes late waits for the next hall: it mustn't lie over a fight.
void GameNotice::showNoticeContent() {
    Navigator& navigator = Navigator::instance();
    // An empty id, with no screen active, doesn't hold the notice back.
    if (navigator.activeId().empty() || navigator.activeId() == hall) return make<GameNotice>()->open();
    navigator.changed.add(&Notice::instance(), "hall", [](const std::string& id) {
        if (id != hall) return;
        // Removed first, so that one wait opens one notice and not another at each return to the
        // hall.
        Navigator::instance().changed.remove(&Notice::instance(), "hall");
        make<GameNotice>()->open();
    });
}

void GameNotice::opened() { text_->setVisible(true); }
void GameNotice::leaving() { text_->setText(""); }

}  // namespace solvane
