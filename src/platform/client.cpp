/*
 * Stores a client's managers in slots, indexed by a number that each type gets once per process,
 * and remembers per thread which client is at work. Slots are filled through keep(), whose order
 * the destructor follows backwards. Scopes nest, as each puts back the client it found.
 */
#include "platform/client.h"

#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <utility>

namespace solvane {

static thread_local Client* running = nullptr;

Client::Client() = default;

Client::~Client() {
    Scope here(*this);
    while (!order_.empty()) {
        // The slot is emptied first: a replaced key stands in order_ twice, and its second turn
        // must find nothing to destroy.
        Slot youngest = std::exchange(slots_[order_.back()], {});
        order_.pop_back();
        if (youngest.object) youngest.destroy(youngest.object);
    }
}

Client& Client::current() {
    if (!running) {
        std::fputs("no client is running here: open a Client::Scope\n", stderr);
        std::abort();
    }
    return *running;
}

bool Client::any() { return running != nullptr; }

int Client::nextKey() {
    static std::atomic<int> last{0};
    return last++;
}

Client::Slot& Client::slotOf(int key) {
    if (key >= static_cast<int>(slots_.size())) slots_.resize(key + 1);
    return slots_[key];
}

void Client::keep(int key, Slot slot) {
    // The new object is in place before the old one's destructor runs.
    Slot before = std::exchange(slotOf(key), slot);
    order_.push_back(key);
    if (before.object) before.destroy(before.object);
}

Client::Scope::Scope(Client& client) : outer_(running) { running = &client; }
Client::Scope::~Scope() { running = outer_; }

}  // namespace solvane
