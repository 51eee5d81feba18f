// What the smelter makes of what.
#pragma once
#include <map>
#include <vector>

#include "platform/client.h"

namespace solvane {

class XmlNode;

struct ItemKind {
    int typeID = 0, frameID = 0;
    friend bool operator==(const ItemKind&, const ItemKind&) = default;
};
struct RLGSData {
    ItemKind source, product;
};

class RLGSDataList {
  public:
    static RLGSDataList& instance() { return Client::of<RLGSDataList>(); }
    void getCanRLGoodByXml(const XmlNode& smelts);
    // What an item was made from in the beginning; the item itself when nothing makes it.
    ItemKind matchsuit(ItemKind item) const;

  private:
    std::map<int, std::vector<RLGSData>> formulas_;
};

}  // namespace solvane
