/*
 * Passes calls by name from an Extension to whichever ExtensionHost the Client holds, and brings
 * status events back through the FrameLoop. The default host offers nothing, while the scripted
 * one records calls and answers from a table. The file also derives a lasting device identifier
 * from a stored random seed.
 */
#include "platform/native/extension.h"

#include <random>

#include "platform/base/hash.h"
#include "platform/client.h"
#include "platform/files/store.h"
#include "platform/loop.h"

namespace solvane {

Extension::Extension(std::string id) : id_(std::move(id)) {}

Ref<Extension> Extension::open(const std::string& id) { return make<Extension>(id); }

ExtensionResult Extension::call(std::string_view name, const std::vector<ExtensionValue>& arguments) {
    auto& host = Client::of<ExtensionHost>();
    // The host is asked anew at each call, and one that doesn't offer this id never sees the call.
    return host.offers(id_) ? host.call(*this, name, arguments) : ExtensionResult{};
}

void Extension::raise(std::string code, std::string level) {
    // The Ref keeps the context alive until the event is delivered, even if its owner lets go of
    // it before.
    FrameLoop::instance().post([self = Ref<Extension>(this), code = std::move(code), level = std::move(level)] {
        ExtensionStatus event{code, level};
        self->status.dispatch(event);
    });
}

namespace {
class NoExtensions : public ExtensionHost {
  public:
    bool offers(std::string_view) override { return false; }
    ExtensionResult call(Extension&, std::string_view, const std::vector<ExtensionValue>&) override { return {}; }
};
}  // namespace

std::unique_ptr<ExtensionHost> ExtensionHost::makeDefault() { return std::make_unique<NoExtensions>(); }

ExtensionResult ScriptedExtensions::call(Extension& context, std::string_view name,
                                         const std::vector<ExtensionValue>& arguments) {
    // Recorded before the answer is looked up, so calls without an answer appear here too.
    calls.push_back({context.id(), std::string(name), arguments});
    auto answer = answers.find(name);
    return answer == answers.end() ? ExtensionResult{} : answer->second(context, arguments);
}

std::string deviceIdentifier(const std::string& argument) {
    KeyValueStore& store = KeyValueStore::open("Solvane/Device");
    std::optional<std::string> seed = store.text("seed");
    if (!seed) {
        std::random_device random;
        std::string drawn;
        for (int i = 0; i < 8; ++i) drawn += std::to_string(random()) + ".";
        seed = md5Hex(drawn);
        if (!store.set("seed", *seed)) {
            store.remove("seed");  // the next run would draw another one
            return "";
        }
    }
    // The seed stays the same once stored, so only the argument makes one result differ from
    // another.
    return md5Hex(*seed + argument);
}

}  // namespace solvane
