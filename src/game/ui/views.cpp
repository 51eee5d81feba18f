/*
 * Turns finished touches into taps, reports windows to the observer as they enter and leave the
 * stage, builds windows from layouts and ties the end of some views to that of others. A layout
 * window adds its content group first; its mark and, by default, its close button both end it
 * through removeSelf().
 */
#include "game/ui/views.h"

#include "platform/kit/navigator.h"
#include "platform/kit/scrollbox.h"

namespace solvane {

ClickSprite::ClickSprite() {
    onTouch().add(this, "click", [this](TouchEvent& event) {
        const Touch* touch = event.find(*this, TouchPhase::ended);
        if (touch && touch->reaches(*this) && !ScrollBox::takes(touch->id, *this)) raise(Event::tap, {}, true);
    });
}

void GuideSprite::onStageChanged(bool on) {
    ClickSprite::onStageChanged(on);
    WindowObserver& observer = WindowObserver::instance();
    on ? observer.opened(*this) : observer.closed(*this);
}

// ---- UIExportSprite

UIExportSprite::UIExportSprite() : Parts(make<Group>()) { add(&content()); }

void UIExportSprite::buildLayout(std::string_view data, std::string_view layout) {
    LayoutUitl(data).buildLayout(layout, content());
}

void UIExportSprite::showMark() {
    mark_ = make<DlgMark>();
    mark_->setTouchHandle(this, &UIExportSprite::removeSelf);
    // At index 0, so that the mark lies beneath the content that the constructor added.
    insert(mark_.get(), 0);
}

void UIExportSprite::addCloseButtonEvent(std::string_view name) { onTap(name, this, &UIExportSprite::onCloseHandle); }

void endWithScreen(Node& dialog) {
    // With no active screen nothing is tied, and the dialog lasts until something else ends it.
    if (Screen* screen = Navigator::instance().activeScreen())
        screen->on(Event::removed).add(&dialog, "screen", [&dialog] {
            const Ref<Node> stays(&dialog);  // until all of it is disposed of
            dialog.dispose();
        });
}

// ---- EasyFunctions

EasyFunctions::EasyFunctions(Ref<Group> view) : Parts(std::move(view)) {
    content().on(Event::detached).add(this, "detached", [this](Event& event) {
        if (event.target == &content()) dispose();
    });
}

}  // namespace solvane
