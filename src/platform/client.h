// The one object under which everything process-wide lives.
//
// A manager X is reached as X::instance(), which asks the current client for its X, made on first use:
//
//     static Hall& instance() { return Client::of<Hall>(); }
//
// There is no static state behind it: two clients live side by side in one test, and a client that ends takes all of
// its managers with it, the youngest first.
#pragma once
#include <memory>
#include <vector>

namespace solvane {

class Client {
  public:
    Client();
    ~Client();
    Client(const Client&) = delete;
    Client& operator=(const Client&) = delete;

    // The client whose event is running. Using it outside of any client is a programming error and aborts.
    static Client& current();
    static bool any();

    template <class T>
    static T& of() {
        return current().get<T>();
    }

    template <class T>
    T& get() {
        if (!has<T>()) {
            Scope here(*this);
            T* made = makeDefault<T>();
            keep(key<T>(), {made, &destroy<T, T>});
        }
        return *static_cast<T*>(slotOf(key<T>()).object);
    }

    template <class T>
    bool has() {
        return slotOf(key<T>()).object != nullptr;
    }

    // Gives the client its own kind of T (a back end, a scripted twin) before anybody asks for one.
    template <class T, class Own>
    Own& use(std::unique_ptr<Own> object) {
        Own& own = *object;
        keep(key<T>(), {static_cast<T*>(object.release()), &destroy<T, Own>});
        return own;
    }

    // Makes a client the current one of this thread for a while. The main loop and tests open it.
    class Scope {
      public:
        explicit Scope(Client& client);
        ~Scope();
        Scope(const Scope&) = delete;
        Scope& operator=(const Scope&) = delete;

      private:
        Client* outer_;
    };

  private:
    struct Slot {
        void* object = nullptr;
        void (*destroy)(void*) = nullptr;
    };
    template <class T, class Own>
    static void destroy(void* object) {
        delete static_cast<Own*>(static_cast<T*>(object));
    }

    static int nextKey();
    template <class T>
    static int key() {
        static const int number = nextKey();
        return number;
    }
    // An interface names its default kind by a static makeDefault().
    template <class T>
    static T* makeDefault() {
        if constexpr (requires { T::makeDefault(); }) {
            return T::makeDefault().release();
        } else {
            return new T();
        }
    }
    Slot& slotOf(int key);
    void keep(int key, Slot slot);  // ends what was there before

    std::vector<Slot> slots_;
    std::vector<int> order_;  // keys in order of making
};

}  // namespace solvane
