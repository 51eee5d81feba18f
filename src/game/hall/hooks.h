// What hall, lobby, rooms and arena ask of folders that they can't include. Each does nothing until src/app puts the
// real one in place (Client::use).
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "platform/base/value.h"
#include "platform/client.h"
#include "platform/display/node.h"

namespace solvane {

class HallServices {
  public:
    static HallServices& instance() { return Client::of<HallServices>(); }
    virtual ~HallServices() = default;
    virtual void entered() {}  // the player stands in the hall: mail is looked for, a waiting proposal shown
};

}  // namespace solvane
