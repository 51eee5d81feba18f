#include "platform/base/dispatcher.h"

#include "platform/base/numbers.h"

namespace solvane {

std::string Notice::text(std::string_view className) const {
    auto truth = [](bool value) { return value ? "true" : "false"; };
    std::string value = param.has_value() ? "[object]" : "null";
    if (auto* s = as<std::string>()) value = '"' + *s + '"';
    if (auto* i = as<int>()) value = std::to_string(*i);
    if (auto* d = as<double>()) value = numberText(*d);
    if (auto* b = as<bool>()) value = truth(*b);
    return "[" + std::string(className) + " param=" + value + " type=\"" + type + "\" bubbles=" + truth(bubbles) +
           " cancelable=" + truth(cancelable) + "]";
}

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
    return at != types_.end() && at->second.count() > 0;
}

void Dispatcher::dispatch(const Notice& notice) {
    auto at = types_.find(notice.type);
    if (at != types_.end()) at->second.dispatch(notice);
}

}  // namespace solvane
