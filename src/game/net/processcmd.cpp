#include "game/net/processcmd.h"

#include <algorithm>

namespace solvane {

bool ProcessCmd::ProcessServerCMD(int id, const std::string& body) {
    auto reader = readers_.find(id);
    return reader == readers_.end() || reader->second(body);
}

void ProcessCmd::bind(int id, bool once, Ref<Bound> callback) {
    std::vector<Ref<Bound>>& list = (once ? once_ : always_)[id];
    std::erase_if(list, [](const Ref<Bound>& b) { return !b->alive(); });
    bool there = std::any_of(list.begin(), list.end(), [&](const Ref<Bound>& b) { return b->id() == callback->id(); });
    if (once || !there) list.push_back(std::move(callback));
}

void ProcessCmd::callBound(int id, const void* message) {
    // Once-callbacks that are bound meanwhile are called in the same round.
    for (auto list = once_.find(id); list != once_.end() && !list->second.empty(); list = once_.find(id)) {
        Ref<Bound> first = std::move(list->second.front());
        list->second.erase(list->second.begin());
        first->call(message);
    }
    auto list = always_.find(id);
    if (list == always_.end()) return;
    std::vector<Ref<Bound>> now = list->second;
    for (const Ref<Bound>& bound : now) bound->call(message);
}

void ProcessCmd::disposeFunAll() {
    once_.clear();
    always_.clear();
}

void ProcessCmd::disposeFun(const Owner* owner) {
    for (Bindings* all : {&once_, &always_}) {
        for (auto& [id, list] : *all) std::erase_if(list, [&](const Ref<Bound>& b) { return b->id().owner == owner; });
    }
}

void ProcessCmd::disposeFun(const CallbackId& callback) {
    for (Bindings* all : {&once_, &always_}) {
        for (auto& [id, list] : *all) {
            auto at = std::find_if(list.begin(), list.end(), [&](const Ref<Bound>& b) { return b->id() == callback; });
            if (at != list.end()) list.erase(at);
        }
    }
}

int ProcessCmd::bindings() const {
    int n = 0;
    for (const Bindings* all : {&once_, &always_}) {
        for (const auto& [id, list] : *all) {
            n += static_cast<int>(
                std::count_if(list.begin(), list.end(), [](const Ref<Bound>& b) { return b->alive(); }));
        }
    }
    return n;
}

}  // namespace solvane
