// A weapon that lies on the map of the first lesson. It appears out of a sparkle.
#pragma once
#include "platform/display/node.h"

namespace solvane {

class CreateWeaponBox : public Group {
  public:
    CreateWeaponBox(int typeID, int frameID);
    Point hitPoint() const { return {x() - 20, y() + 30}; }  // where an ant picks it up
    void flyTo(Point hand);                                  // and is gone
};

}  // namespace solvane
