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
        Slot& slot = slotOf(key<T>());
        if (!slot.object) {
            Scope here(*this);
            // Making T may ask for other managers and move the slots: look the slot up again.
            std::shared_ptr<void> made = makeDefault<T>();
            keep(key<T>(), std::move(made));
        }
        return *static_cast<T*>(slotOf(key<T>()).object.get());
    }

    template <class T>
    bool has() {
        return slotOf(key<T>()).object != nullptr;
    }

    // Gives the client its own kind of T (a back end, a scripted twin) before anybody asks for one.
    template <class T, class Own>
    Own& use(std::unique_ptr<Own> object) {
        Own& own = *object;
        keep(key<T>(), std::shared_ptr<void>(std::shared_ptr<T>(std::move(object))));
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
        std::shared_ptr<void> object;
    };

    static int nextKey();
    template <class T>
    static int key() {
        static const int number = nextKey();
        return number;
    }
    // An interface names its default kind by a static makeDefault().
    template <class T>
    static std::shared_ptr<void> makeDefault() {
        if constexpr (requires { T::makeDefault(); }) {
            return std::shared_ptr<T>(T::makeDefault());
        } else {
            return std::make_shared<T>();
        }
    }
    Slot& slotOf(int key);
    void keep(int key, std::shared_ptr<void> object);

    std::vector<Slot> slots_;
    std::vector<int> order_;  // keys in order of making
};

}  // namespace solvane
