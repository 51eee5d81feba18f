// Shared ownership of objects that live in the main thread.
//
// An object made by make<T>() lives as long as a Ref<T> names it. Objects are often given up inside their own
// handlers, so the memory is released only when the running event has ended (ReleasePool).
#pragma once
#include <cstddef>
#include <type_traits>
#include <utility>
#include <vector>

namespace solvane {

class RefCounted {
  public:
    RefCounted() = default;
    RefCounted(const RefCounted&) = delete;
    RefCounted& operator=(const RefCounted&) = delete;

    void retain() const { ++refs_; }
    void release() const;
    int refs() const { return refs_; }

  protected:
    virtual ~RefCounted() = default;

  private:
    friend class ReleasePool;
    mutable int refs_ = 1;          // the maker's; so an object on the stack is never deleted
    mutable bool waiting_ = false;  // in a pool, for its end
};

// Holds back deletions while an event runs. The main loop opens one around each event; the innermost one counts.
// Without any, an object goes at once with its last Ref.
class ReleasePool {
  public:
    ReleasePool();
    ~ReleasePool();  // deletes what was given up, and what that gives up in turn
    ReleasePool(const ReleasePool&) = delete;
    ReleasePool& operator=(const ReleasePool&) = delete;

  private:
    friend class RefCounted;
    ReleasePool* outer_;
    std::vector<const RefCounted*> waiting_;
};

template <class T>
class Ref {
  public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    explicit Ref(T* object) : object_(object) {
        if (object_) object_->retain();
    }
    Ref(const Ref& other) : Ref(other.object_) {}
    Ref(Ref&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.get())) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(Ref<U>&& other) noexcept : object_(other.detach()) {}
    ~Ref() {
        if (object_) object_->release();
    }
    Ref& operator=(Ref other) noexcept {
        std::swap(object_, other.object_);
        return *this;
    }

    // Takes over the reference that the caller holds (that of `new`).
    static Ref adopt(T* object) {
        Ref ref;
        ref.object_ = object;
        return ref;
    }
    T* detach() { return std::exchange(object_, nullptr); }

    T* get() const { return object_; }
    T* operator->() const { return object_; }
    T& operator*() const { return *object_; }
    explicit operator bool() const { return object_ != nullptr; }
    friend bool operator==(const Ref& a, const Ref& b) { return a.object_ == b.object_; }
    friend bool operator==(const Ref& a, const T* b) { return a.object_ == b; }

  private:
    T* object_ = nullptr;
};

template <class T, class... Args>
Ref<T> make(Args&&... args) {
    return Ref<T>::adopt(new T(std::forward<Args>(args)...));
}

}  // namespace solvane
