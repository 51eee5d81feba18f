// Shows one screen at a time, by id. Screens are made anew each time and leave by raising a named event, which the
// table of screens turns into the next id.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "platform/kit/control.h"

namespace solvane {

using Screen = Control;

class Navigator : public Group {
  public:
    // The client's. Whoever builds the display tree puts it on the stage.
    static Navigator& instance();

    using Maker = std::function<Ref<Screen>()>;
    using Events = std::map<std::string, std::string, std::less<>>;  // event on the screen → next id
    // A second entry of the same id replaces the first.
    void add(std::string id, Maker make, Events events = {});
    template <class S>
    void add(std::string id, Events events = {}) {
        add(
            std::move(id), [] { return Ref<Screen>(make<S>()); }, std::move(events));
    }
    bool knows(std::string_view id) const { return entries_.find(id) != entries_.end(); }

    // Makes the screen, disposes the old one, puts the new one on the stage, then announces the change. The active id
    // changes nothing; an unknown one is logged. May be called from inside any screen's handlers.
    void show(std::string_view id);
    // Announces `clearing` while the active screen can still be read, then disposes it.
    void clear();

    const std::string& activeId() const { return activeId_; }  // "" when nothing is shown
    Screen* activeScreen() const { return active_.get(); }

    Signal<const std::string&> changed;   // with the new id; what opens then has come by itself (FrameLoop::isAsked)
    Signal<const std::string&> clearing;  // with the id that goes; not when one screen replaces another

  private:
    struct Entry {
        Maker make;
        Events events;
    };

    std::map<std::string, Entry, std::less<>> entries_;
    std::string activeId_;
    Ref<Screen> active_;
};

}  // namespace solvane
