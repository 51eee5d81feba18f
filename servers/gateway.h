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

    // package: the finished resources of an edition. gamePort: of the game server, for the directory.
    Gateway(World& world, std::string package, std::string folder, int gamePort);
    WebReply reply(const WebRequest& request);
    // As Feature::onMethod and onPage say. A method that nobody answers is refused.
    void answer(const std::string& name, Method method);
    void serve(const std::string& path, Page page);

    int activity = 0;       // 1 = one is running, as clients are told
    std::string notice;     // shown at the first sight of the hall
    std::string refused;    // the next call of this method or page is, for no reason
    bool knowsAges = true;  // off: nobody has shown a proof yet, as edition 1 wants it
    std::string loginSalt;  // "" = signs aren't checked

  private:
    bool isRefused(const std::string& what);
    WebReply file(const std::string& path) const;
    std::string changerLog() const;
    // Under an address with a folder "level-N", the ant that the player goes on to make begins at that level.
    Value login(const WebRequest& request);
    std::string call(const WebRequest& request, std::string& method, std::uint32_t& mid);
    void memberMethods();

    World& world_;
    std::string package_, folder_;
    int gamePort_;
    std::map<std::string, Method> methods_;
    std::map<std::string, Page> pages_;
    std::map<std::uint32_t, int> firstLevels_;  // by member; 0 = as everybody
};

}  // namespace solvane::standin
