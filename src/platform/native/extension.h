// Kits of the device's maker, reached by name: accounts, payment, statistics. Desktops have none.
#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "platform/base/ref.h"
#include "platform/base/signal.h"

namespace solvane {

using ExtensionValue = std::variant<std::string, std::int32_t, std::uint32_t, double>;

struct ExtensionResult {
    std::string text;
    bool truth = false;
};

struct ExtensionStatus {
    std::string code, level;
    void stop() { stopped = true; }  // listeners after this one don't hear of it
    bool stopped = false;
};

// A context of one extension; several may exist of the same. Without such an extension on this device calls do nothing
// and give "" and false, and no status comes.
class Extension : public RefCounted {
  public:
    static Ref<Extension> open(const std::string& id);  // always gives one

    ExtensionResult call(std::string_view name, const std::vector<ExtensionValue>& arguments = {});
    // Heard in later events, never during a call, in order of attaching.
    Signal<ExtensionStatus&> status;

    const std::string& id() const { return id_; }
    // For the kit.
    void raise(std::string code, std::string level);

  private:
    template <class T, class... A>
    friend Ref<T> make(A&&... args);
    explicit Extension(std::string id);
    std::string id_;
};

// ---- What the device offers. Client::use<ExtensionHost>(…) puts another one in its place.

class ExtensionHost {
  public:
    virtual ~ExtensionHost() = default;
    virtual bool offers(std::string_view id) = 0;
    virtual ExtensionResult call(Extension& context, std::string_view name,
                                 const std::vector<ExtensionValue>& arguments) = 0;
    static std::unique_ptr<ExtensionHost> makeDefault();
};

// Extensions played by a test: answers["kestuLogin"] = [](Extension& kit, auto& arguments) { … }.
class ScriptedExtensions : public ExtensionHost {
  public:
    struct Call {
        std::string id, name;
        std::vector<ExtensionValue> arguments;
    };
    bool offers(std::string_view) override { return true; }
    ExtensionResult call(Extension& context, std::string_view name,
                         const std::vector<ExtensionValue>& arguments) override;
    std::map<std::string, std::function<ExtensionResult(Extension&, const std::vector<ExtensionValue>&)>, std::less<>>
        answers;
    std::vector<Call> calls;
};

// The same text on every call, now and in later runs, for the same argument on the same device; another one elsewhere.
// "" for as long as a new device has no room to keep what it is made from.
std::string deviceIdentifier(const std::string& argument);

}  // namespace solvane
