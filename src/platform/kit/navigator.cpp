#include "platform/kit/navigator.h"

#include "platform/base/log.h"
#include "platform/kit/kept.h"
#include "platform/loop.h"

namespace solvane {

Navigator& Navigator::instance() { return theOnly<Navigator>(); }

void Navigator::add(std::string id, Maker make, Events events) {
    entries_[std::move(id)] = {std::move(make), std::move(events)};
}

void Navigator::show(std::string_view id) {
    if (id == activeId_) return;
    auto found = entries_.find(id);
    if (found == entries_.end()) {
        logLine(LogLevel::error, "navigator", "no screen is called \"" + std::string(id) + "\"");
        return;
    }
    const auto& [name, entry] = *found;
    Ref<Screen> screen = entry.make();
    for (const auto& [event, next] : entry.events) {
        screen->on(event).add(this, [this, next = next](Event& raised) {
            if (raised.target == active_.get()) show(next);
        });
    }

    // Its handlers, and those of the old one, may show yet another screen: then that one counts.
    activeId_ = name;
    if (const Ref<Screen> old = std::exchange(active_, screen)) old->dispose();
    if (active_ != screen) return;
    Group::add(screen);
    screen->validate();
    if (active_ != screen) return;
    // Whoever has asked for the screen hasn't asked for what has waited for it.
    bool& isAsked = FrameLoop::instance().isAsked;
    const bool wasAsked = std::exchange(isAsked, false);
    changed.dispatch(activeId_);
    isAsked = wasAsked;
}

void Navigator::clear() {
    if (!active_) return;
    clearing.dispatch(activeId_);
    activeId_.clear();
    if (const Ref<Screen> old = std::exchange(active_, nullptr)) old->dispose();
}

}  // namespace solvane
