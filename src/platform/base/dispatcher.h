// Notices by the text of their type, for features that hold no reference to each other.
#pragma once
#include <any>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "platform/base/signal.h"

namespace solvane {

struct Notice {
    std::string type;
    std::any param;  // what sender and listeners have agreed on

    // The parameter when it is a T, else none.
    template <class T>
    const T* as() const {
        return std::any_cast<T>(&param);
    }
};

// Synchronous, in order of adding, by the rules of Signal. Listeners take the notice or nothing.
class Dispatcher {
  public:
    using Listeners = Signal<const Notice&>;

    // Takes what a Signal takes: (type, owner, method), (type, owner, key, function) or (type, owner, function).
    template <class... X>
    CallbackId add(std::string_view type, X&&... x) {
        return listeners(type).add(std::forward<X>(x)...);
    }
    template <class... X>
    CallbackId addOnce(std::string_view type, X&&... x) {
        return listeners(type).addOnce(std::forward<X>(x)...);
    }
    template <class... X>
    void remove(std::string_view type, X&&... x) {
        auto at = types_.find(type);
        if (at != types_.end()) at->second.remove(std::forward<X>(x)...);
    }
    void removeAll(const Owner* owner);
    bool has(std::string_view type) const;

    void dispatch(const Notice& notice);
    void dispatch(std::string_view type, std::any param = {}) { dispatch(Notice{std::string(type), std::move(param)}); }

  private:
    Listeners& listeners(std::string_view type);

    std::map<std::string, Listeners, std::less<>> types_;
};

}  // namespace solvane
