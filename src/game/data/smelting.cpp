#include "game/data/smelting.h"

#include <algorithm>

#include "platform/base/numbers.h"
#include "platform/base/text.h"
#include "platform/base/xml.h"

namespace solvane {
namespace {

constexpr int refining = 5;  // the formula that makes better pieces of a suit

// "1,1201|…": what follows the bar isn't ours.
ItemKind sourceOf(const std::string& text) {
    const auto pair = split(split(text, "|")[0], ",");
    return {toInt(pair[0]), pair.size() > 1 ? toInt(pair[1]) : 0};
}

}  // namespace

void RLGSDataList::getCanRLGoodByXml(const XmlNode& smelts) {
    formulas_.clear();
    for (const XmlNode& smelt : smelts.children("smelt")) {
        std::vector<RLGSData> rows;
        for (const XmlNode& s : smelt.children("s")) {
            rows.push_back({sourceOf(s.textOf("str")), {s.intOf("spcate"), s.intOf("spframe")}});
        }
        formulas_[smelt.intOf("formulapframe")] = std::move(rows);
    }
}

ItemKind RLGSDataList::matchsuit(ItemKind item) const {
    auto formula = formulas_.find(refining);
    if (formula == formulas_.end()) return item;
    const auto& rows = formula->second;
    std::vector<ItemKind> met;  // a table that runs in a circle ends where it began
    while (std::find(met.begin(), met.end(), item) == met.end()) {
        met.push_back(item);
        auto row = std::find_if(rows.begin(), rows.end(), [&](const RLGSData& r) { return r.product == item; });
        if (row != rows.end()) item = row->source;
    }
    return item;
}

}  // namespace solvane
