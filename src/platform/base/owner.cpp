/*
 * Ends callbacks by switching off a flag that the owner shares with them, and makes the ids by
 * which they are compared.
 */
#include "platform/base/owner.h"

#include <atomic>

namespace solvane {

Owner::~Owner() {
    if (life_) life_->on = false;
}

void Owner::dispose() {
    disposed_ = true;
    if (life_) life_->on = false;
}

void Owner::dropCallbacks() {
    if (life_ && !disposed_) {
        life_->on = false;
        // Old callbacks keep the switched-off object; the next life() makes a fresh one.
        life_ = nullptr;
    }
}

const Ref<Life>& Owner::life() {
    if (!life_) {
        life_ = make<Life>();
        life_->on = !disposed_;
    }
    return life_;
}

CallbackId CallbackId::of(const Owner* owner, std::string_view key) {
    std::uint64_t hash = 14695981039346656037u;
    for (char c : key) hash = (hash ^ static_cast<unsigned char>(c)) * 1099511628211u;
    return {owner, {hash, ~std::uint64_t(0)}};
}

CallbackId CallbackId::unique(const Owner* owner) {
    static std::atomic<std::uint64_t> last{0};
    // The second part differs from that of a key's id, so a count never equals a hash.
    return {owner, {++last, ~std::uint64_t(1)}};
}

}  // namespace solvane
