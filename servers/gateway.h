// The web: resources, login, gateway, payments.
#pragma once
#include <functional>
#include <map>
#include <set>
#include <string>

#include "host.h"
#include "platform/base/value.h"
#include "world.h"

namespace solvane::standin {

class Gateway {
  public:
    // package: the finished resources of an edition. gamePort: of the game server, for the directory.
    Gateway(World& world, std::string package, std::string folder, int gamePort);
    WebReply reply(const WebRequest& request);
    int activity = 0;       // 1 = one is running, as clients are told
    std::string notice;     // shown at the first sight of the hall
    std::string loginSalt;  // "" = signs aren't checked

  private:
    using Method = std::function<Value(Account&, const Value& param)>;

    WebReply file(const std::string& path) const;
    std::string changerLog() const;
    Value login(const WebRequest& request);
    std::string call(const WebRequest& request, std::string& method);
    Value payment(const std::string& page, const WebRequest& request);

    void memberMethods();
    void friendMethods();
    void fightMethods();

    World& world_;
    std::string package_, folder_;
    int gamePort_;
    std::map<std::string, Method> methods_;
    int orders_ = 0;
    std::set<std::string> paid_;  // orders whose coins have been given
};

}  // namespace solvane::standin
