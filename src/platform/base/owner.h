// Callbacks with owners.
//
// Screens and dialogs come and go while timers, tweens, replies and signals are under way. So every callback is given
// together with its owner and does nothing once the owner has ended:
//
//     signal.add(this, &Hall::onTap);               // identity: owner and method
//     signal.add(this, "fade", [this] { … });       // identity: owner and key
//     after(0.15, this, [this] { … });              // one of its own each time
#pragma once
#include <cstdint>
#include <cstring>
#include <functional>
#include <string_view>
#include <type_traits>

#include "platform/base/failure.h"
#include "platform/base/ref.h"

namespace solvane {

// Whether an owner still listens. Callbacks share it with their owner.
struct Life : RefCounted {
    bool on = true;
};

class Owner {
  public:
    Owner() = default;
    Owner(const Owner&) = delete;
    Owner& operator=(const Owner&) = delete;
    virtual ~Owner();

    // Ends the object: none of its callbacks is called again, anywhere. Twice does no harm. An override releases what
    // the object holds and calls the base.
    virtual void dispose();
    bool disposed() const { return disposed_; }

    // Forgets all callbacks given so far (signals, delayed calls, tweens, requests); new ones can be given.
    void dropCallbacks();

    const Ref<Life>& life();

  private:
    Ref<Life> life_;  // made with the first callback
    bool disposed_ = false;
};

// What makes two callbacks "the same".
struct CallbackId {
    const Owner* owner = nullptr;
    std::uint64_t part[2] = {0, 0};

    friend bool operator==(const CallbackId&, const CallbackId&) = default;

    template <class C, class R, class... P>
    static CallbackId of(const Owner* owner, R (C::*method)(P...)) {
        CallbackId id{owner, {0, 0}};
        static_assert(sizeof method <= sizeof id.part);
        std::memcpy(id.part, &method, sizeof method);
        return id;
    }
    static CallbackId of(const Owner* owner, std::string_view key);
    static CallbackId unique(const Owner* owner);
};

namespace detail {
template <class F, class Tuple, std::size_t... I>
void callWithFirst(F& f, Tuple&& args, std::index_sequence<I...>) {
    if constexpr (std::is_invocable_v<F&, std::tuple_element_t<I, std::remove_reference_t<Tuple>>...>) {
        f(std::get<I>(std::forward<Tuple>(args))...);
    } else {
        static_assert(sizeof...(I) > 0, "the callback's parameters don't fit");
        callWithFirst(f, std::forward<Tuple>(args), std::make_index_sequence<sizeof...(I) - 1>());
    }
}
// Calls f with as many of the leading arguments as it takes.
template <class F, class... A>
void callWithLeading(F& f, A&&... args) {
    if constexpr (requires { f(static_cast<A&&>(args)...); }) {
        f(static_cast<A&&>(args)...);
    } else if constexpr (sizeof...(A) == 1) {
        f();
    } else {
        callWithFirst(f, std::forward_as_tuple(std::forward<A>(args)...), std::index_sequence_for<A...>());
    }
}

// A function of any type, shared by the copies of a callback. Nearly every file makes dozens of them, and a
// std::function for each costs the compiler several times as much.
template <class... A>
class Target {
  public:
    virtual ~Target() = default;
    virtual void call(A... args) const = 0;
    void retain() { ++refs_; }
    void release() {
        if (--refs_ == 0) delete this;
    }

  private:
    int refs_ = 1;
};

template <class F, class... A>
struct TargetOf final : Target<A...> {
    explicit TargetOf(F&& given) : function(static_cast<F&&>(given)) {}
    void call(A... args) const override {
        F fresh = function;  // every call starts from what was captured
        callWithLeading(fresh, static_cast<A>(args)...);
    }
    F function;
};
}  // namespace detail

// A function with an owner; empty by default. Its function may take fewer arguments than it is called with.
template <class... A>
class Callback {
  public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    template <class T, class C, class R, class... P>
    Callback(T* owner, R (C::*method)(P...))
        : life_(owner->life()),
          id_(CallbackId::of(owner, method)),
          call_(wrap([owner, method](P... p) { (owner->*method)(static_cast<P>(p)...); })) {}

    template <class F, class = std::enable_if_t<!std::is_member_pointer_v<F>>>
    Callback(Owner* owner, F function)
        : life_(owner->life()), id_(CallbackId::unique(owner)), call_(wrap(std::move(function))) {}

    template <class F>
    Callback(Owner* owner, std::string_view key, F function)
        : life_(owner->life()), id_(CallbackId::of(owner, key)), call_(wrap(std::move(function))) {}

    // From one that is told nothing: it stays its owner's.
    template <class... None>
    requires(sizeof...(None) == 0 && sizeof...(A) > 0) Callback(const Callback<None...>& told)
        : life_(told.life_), id_(told.id_) {
        if (told.call_) call_ = wrap([told] { told(); });
    }

    // Does nothing when empty or when the owner has ended.
    void operator()(A... args) const {
        if (!alive()) return;
        auto call = call_;  // the callback may drop itself
        const Target& function = *call;
        try {
            function.call(static_cast<A>(args)...);
        } catch (...) {
            noteFailure(typeid(function));
            throw;
        }
    }
    bool alive() const { return call_ && life_->on; }
    explicit operator bool() const { return alive(); }
    const CallbackId& id() const { return id_; }

  private:
    template <class...>
    friend class Callback;
    using Target = detail::Target<A...>;
    template <class F>
    static Ref<Target> wrap(F function) {
        return Ref<Target>::adopt(new detail::TargetOf<F, A...>(static_cast<F&&>(function)));
    }

    Ref<Life> life_;
    CallbackId id_;
    Ref<Target> call_;
};

}  // namespace solvane
