// Maps, skills and exchange offers.
#pragma once
#include <string>
#include <vector>

#include "platform/client.h"

namespace solvane {

class XmlNode;

struct MapData {
    int id = 0;
    std::string name;
    int level = 0, type = 0;
};

class MapDataList {
  public:
    static MapDataList& instance() { return Client::of<MapDataList>(); }
    void init();
    // Those of type 1 and the random map (id 0), by level, then by id.
    void addMapData(const XmlNode& maps);
    const MapData* getMapData(int id) const;  // or none
    const MapData* getMapDataCount(int index) const;
    int mapAmount() const { return static_cast<int>(list_.size()); }

  private:
    std::vector<MapData> list_;
};

struct SkillData {
    int ID = 0, secode = 0;
    std::string name, skdesc;
    int odds = 0, value = 0;
};
struct SubSkillData {
    int type = 0;  // a SkillData's secode
    std::string name;
    int triggerType = 0, target = 0, porn = 0, computemode = 0, lasttime = 0, lastType = 0;
    bool active = false;
};

class SkillDataList {
  public:
    static SkillDataList& instance() { return Client::of<SkillDataList>(); }
    void addSkillData(const XmlNode& skills);
    void addEffctsData(const XmlNode& skilleffects);
    const SkillData* getSkillByID(int id) const;  // or none
    const SubSkillData* getEffcts(int code) const;
    // 0 when there is no such skill, or no such effect.
    int getSkillSecode(int id) const;
    int getSkillValue(int id) const;
    int getSkillTimes(int id) const;
    int getSkillTimesType(int id) const;

  private:
    std::vector<SkillData> skills_;
    std::vector<SubSkillData> effects_;
};

struct ExchangePropItem {
    int propid = 0, pcate = 0, pframe = 0, isbind = 0, quantity = 0;
    int validperiod = 0;     // days; 0 = for ever
    std::string mpaddvalue;  // as GoodsRecord::attribute
};
struct ExchangeNeedItem {
    int id = 0;
    int propid = 0;  // the offer that asks for it
    int pcate = 0, pframe = 0, quantity = 0;
};

class ExchangeList {
  public:
    static ExchangeList& instance() { return Client::of<ExchangeList>(); }
    void setPropItems(const XmlNode& exchangeprop);
    void setNeedItems(const XmlNode& exchangeneed);
    const std::vector<ExchangePropItem>& getPropItems() const { return props_; }
    std::vector<ExchangeNeedItem> getNeedItemsByPropid(int propid) const;

  private:
    std::vector<ExchangePropItem> props_;
    std::vector<ExchangeNeedItem> needs_;
};

}  // namespace solvane
