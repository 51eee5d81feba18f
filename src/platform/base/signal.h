// One-to-many notification, synchronous, in order of adding.
//
// The same listener (owner and method, or owner and key) added twice counts once. Adding and removing during a
// dispatch take effect from the next one; a listener whose owner has ended is never called. An argument with a flag
// `stopped` ends the dispatch as soon as a listener sets it.
#pragma once
#include <vector>

#include "platform/base/owner.h"

namespace solvane {

template <class... A>
class Signal {
  public:
    using Listener = Callback<A...>;

    // Takes what a Callback is made of: (owner, method), (owner, key, function) or (owner, function). The id returned
    // removes the listener.
    template <class... X>
    CallbackId add(X&&... x) {
        return insert(Listener(std::forward<X>(x)...), false);
    }
    // Leaves the list before it is called.
    template <class... X>
    CallbackId addOnce(X&&... x) {
        return insert(Listener(std::forward<X>(x)...), true);
    }

    void remove(const CallbackId& id) {
        change([&](const Entry& e) { return e.listener.id() == id; });
    }
    template <class T, class C, class R, class... P>
    void remove(T* owner, R (C::*method)(P...)) {
        remove(CallbackId::of(owner, method));
    }
    void remove(const Owner* owner, std::string_view key) { remove(CallbackId::of(owner, key)); }
    void removeAll(const Owner* owner) {
        change([&](const Entry& e) { return e.listener.id().owner == owner; });
    }
    void removeAll() { list_ = nullptr; }

    void dispatch(A... args) {
        dispatchEach([](auto&& call) { call(); }, args...);
    }
    // Hands each listener's call to `guard`, which makes it: what fails there ends that listener only.
    template <class Guard>
    void dispatchEach(Guard&& guard, A... args) {
        Ref<List> now = list_;  // changes copy the list while somebody reads it
        if (!now) return;
        for (const Entry& entry : now->entries) {
            if (!entry.listener.alive()) continue;
            if (entry.once && !takeOnce(entry)) continue;
            guard([&] { entry.listener(args...); });
            if ((isStopped(args) || ...)) return;
        }
    }

    // Listeners whose owners still live.
    int count() const {
        int n = 0;
        if (list_) {
            for (const Entry& entry : list_->entries) n += entry.listener.alive();
        }
        return n;
    }

  private:
    struct Entry {
        Listener listener;
        bool once;
        Ref<Life> called;  // shared by all copies of a once-listener, so that a nested dispatch doesn't repeat it
    };
    struct List : RefCounted {
        std::vector<Entry> entries;
    };

    template <class T>
    static bool isStopped(const T& argument) {
        if constexpr (requires { bool(argument.stopped); }) return argument.stopped;
        return false;
    }

    CallbackId insert(Listener listener, bool once) {
        CallbackId id = listener.id();
        if (list_) {
            for (const Entry& entry : list_->entries) {
                if (entry.listener.alive() && entry.listener.id() == id) return id;
            }
        }
        change([](const Entry& entry) { return !entry.listener.alive(); });
        if (!list_) list_ = make<List>();
        list_->entries.push_back({std::move(listener), once, once ? make<Life>() : nullptr});
        return id;
    }

    bool takeOnce(const Entry& entry) {
        if (!entry.called->on) return false;
        entry.called->on = false;
        Ref<Life> mark = entry.called;
        change([&](const Entry& e) { return e.called == mark; });
        return true;
    }

    // Leaves out what `gone` names. Afterwards the list is ours alone and may be written.
    template <class F>
    void change(F gone) {
        if (!list_) return;
        Ref<List> next = make<List>();
        next->entries.reserve(list_->entries.size() + 1);
        for (const Entry& entry : list_->entries) {
            if (!gone(entry)) next->entries.push_back(entry);
        }
        list_ = next;
    }

    Ref<List> list_;
};

}  // namespace solvane
