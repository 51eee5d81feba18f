// Items that are worth more together.
#pragma once
#include <string>
#include <vector>

#include "platform/client.h"

namespace solvane {

class GoodsData;
class XmlNode;
struct AttributeTotals;
template <class T>
class Ref;

struct SuitMatch {
    int suit = 0;
    std::vector<int> positions;  // that the item fills
    explicit operator bool() const { return !positions.empty(); }
};
struct SuitBonus {
    int attack = 0, defence = 0, agility = 0, luck = 0, damage = 0, armour = 0;
    int skill = 0;  // 0 = none
};

struct SuitData {
    struct Content {
        int position, typeID, frameID;
    };
    struct Attribute {
        int num, atid, value;  // from `num` worn parts on; atid 101 defence, 102 attack, 103 agility, 104 luck …
    };
    int id = 0, type = 0;
    int skill = 0;  // of the whole suit; 0 = none
    std::string name, dec;
    std::vector<Content> suitContents;
    std::vector<Attribute> suitattributes;

    void updateForData(const XmlNode& suit);  // after the catalogue, whose entries it marks
    // An item that was smelted counts as what it was made from.
    SuitMatch isSuit(int typeID, int frameID) const;
    SuitBonus getAttribute(int parts) const;
};

class SuitDataList {
  public:
    static SuitDataList& instance() { return Client::of<SuitDataList>(); }
    void addSuitData(const XmlNode& suits);

    const std::vector<SuitData>& list() const { return list_; }
    SuitMatch isSuit(int typeID, int frameID) const;  // the first suit that has it
    SuitBonus getAttribute(int suit, int parts) const;
    const SuitData* getSuitData(int id) const;
    std::vector<const SuitData*> getSuitByType(int type) const;
    // Adds the bonuses, skills and suits of these items.
    void getSuitAttribute(const std::vector<Ref<GoodsData>>& items, AttributeTotals& totals) const;

  private:
    std::vector<SuitData> list_;
};

}  // namespace solvane
