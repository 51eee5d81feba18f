/*
 * Keeps one Signal for each type, created when a listener is first added. The other calls only
 * look it up, so unknown types leave no entry.
 */
#include "platform/base/dispatcher.h"

namespace solvane {

Dispatcher::Listeners& Dispatcher::listeners(std::string_view type) {
    auto at = types_.find(type);
    if (at == types_.end()) at = types_.try_emplace(std::string(type)).first;
    return at->second;
}

void Dispatcher::removeAll(const Owner* owner) {
    for (auto& [type, listeners] : types_) listeners.removeAll(owner);
}

bool Dispatcher::has(std::string_view type) const {
    auto at = types_.find(type);
    // Entries outlive their listeners, so finding one isn't enough.
    return at != types_.end() && at->second.count() > 0;
}

void Dispatcher::dispatch(const Notice& notice) {
    auto at = types_.find(notice.type);
    if (at != types_.end()) at->second.dispatch(notice);
}

}  // namespace solvane
