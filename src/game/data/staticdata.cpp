/*
 * Unpacks and parses the packed static data, then hands each section of the document to the table
 * that keeps it. Both steps that can fail come before the first table is touched, so a failure
 * leaves no table half replaced.
 */
#include "game/data/staticdata.h"

#include "game/data/basevalues.h"
#include "game/data/copylist.h"
#include "game/data/shopdatalist.h"
#include "game/data/smelting.h"
#include "game/data/statictables.h"
#include "game/data/suits.h"
#include "platform/base/log.h"
#include "platform/base/typed.h"
#include "platform/base/xml.h"

namespace solvane {

// 64 * 1024 * 1024 = 67108864, the limit given to zlibUnpack for the unpacked text.
constexpr std::size_t mostBytes = 64 << 20;

Ref<XmlDocument> ReadStaticXMLData::read(std::string_view packed) {
    const auto text = zlibUnpack(packed, mostBytes);
    // The preset "damaged" is what gets logged when unpacking fails, because the parser then never
    // runs to give a reason.
    std::string error = "damaged";
    auto document = text ? XmlDocument::parse(*text, &error) : nullptr;
    if (!document) {
        logLine(LogLevel::error, "StaticData", "xml.data can't be read: " + error);
        return nullptr;
    }
    const XmlNode root = document->root();
    BaseValues::setmemlevelattr(root.child("memlevelattr"));
    ShopDataList& shop = ShopDataList::instance();
    // Without this, reading the file again would append to the old entries and show them twice;
    // the same goes for the maps' init below.
    shop.init();
    shop.addDataFromXML(root.child("propsslist"));
    shop.addUnionDataFromXML(root.child("cpropsslist"));
    RLGSDataList::instance().getCanRLGoodByXml(root.child("smelts"));
    MapDataList::instance().init();
    MapDataList::instance().addMapData(root.child("maps"));
    SuitDataList::instance().addSuitData(root.child("suits"));
    SkillDataList::instance().addEffctsData(root.child("skilleffects"));
    SkillDataList::instance().addSkillData(root.child("skills"));
    ExchangeList::instance().setPropItems(root.child("exchangeprop"));
    ExchangeList::instance().setNeedItems(root.child("exchangeneed"));
    CopyList::instance().loadData(root.child("copylist"));
    CopyMonsterRoleList::instance().loadData(root.child("roleinfos"));
    return document;
}

}  // namespace solvane
