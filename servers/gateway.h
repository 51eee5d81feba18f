// The web: resources, login, the gateway with a member's own methods, and the methods and pages of the features.
#pragma once
#include <functional>
#include <map>
#include <string>

#include "host.h"
#include "platform/base/value.h"
#include "world.h"

namespace solvane::standin {

class Gateway {
  public:
    using Method = std::function<Value(Account&, const Value& param)>;
    using Page = std::function<WebReply(const WebRequest&)>;

    Gateway(World& world, int gamePort);  // that of the game server, for the directory
    WebReply reply(const WebRequest& request);
    // As Feature::onMethod and onPage say. A method that nobody answers is refused.
    void answer(const std::string& name, Method method);
    void serve(const std::string& path, Page page);

    std::string notice;     // shown at the first sight of the hall
    std::string refused;    // the next call of this method or page is, for no reason
    bool knowsAges = true;  // off: nobody has shown a proof yet, as edition 1 wants it

  private:
    bool isRefused(const std::string& what);
    WebReply file(const std::string& path) const;
    std::string changerLog() const;
    // Under an address with a folder "level-N", the ant that the player goes on to make begins at that level.
    Value login(const WebRequest& request);
    WebReply call(const WebRequest& request);
    void memberMethods();

    World& world_;
    int gamePort_;
    std::map<std::string, Method> methods_;
    std::map<std::string, Page> pages_;
    std::map<std::uint32_t, int> firstLevels_;  // by member; 0 = as everybody
};

}  // namespace solvane::standin
