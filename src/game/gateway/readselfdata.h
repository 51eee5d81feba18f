// Fills the models at the start: the tables of the game from xml.data, then the player's own record.
#pragma once
#include <optional>
#include <string>

#include "platform/base/owner.h"
#include "platform/base/signal.h"
#include "platform/base/value.h"

namespace solvane {

// One for each start-up. When something can't be read the player is told and the client starts again.
class ReadSelfData : public Owner {
  public:
    Signal<> createRoleSignal;       // this member has no ant yet: make one, then setRoleData()
    Signal<int> readCompleteSignal;  // everything is there; 0 = the first lesson still waits

    void read();
    // Takes over the members `role` and `account` of the record, or of the answer to Remoting::create.
    void setRoleData(const Value& data);

  private:
    void readTables(const std::optional<std::string>& packed);
    void setLoadData(const Value& record);
    void failed(const std::string& why);
};

}  // namespace solvane
