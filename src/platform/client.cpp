#include "platform/client.h"

#include <atomic>
#include <cstdio>
#include <cstdlib>

namespace solvane {

static thread_local Client* running = nullptr;

Client::Client() = default;

Client::~Client() {
    Scope here(*this);
    while (!order_.empty()) {
        std::shared_ptr<void> youngest = std::move(slots_[order_.back()].object);
        order_.pop_back();
        youngest.reset();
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

void Client::keep(int key, std::shared_ptr<void> object) {
    slotOf(key).object = std::move(object);
    order_.push_back(key);
}

Client::Scope::Scope(Client& client) : outer_(running) { running = &client; }
Client::Scope::~Scope() { running = outer_; }

}  // namespace solvane
