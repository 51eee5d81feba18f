/*
 * Turns experience into levels and levels into blood with one table, which setmemlevelattr has to
 * fill first.
 */
#include "game/data/basevalues.h"

#include "platform/base/xml.h"
#include "platform/client.h"

namespace solvane {
namespace {
std::vector<BaseValues::Row>& table() { return Client::of<BaseValues>().rows; }
}  // namespace

void BaseValues::setmemlevelattr(const XmlNode& memlevelattr) {
    table().clear();
    for (const XmlNode& row : memlevelattr.children("memattr")) {
        table().push_back({row.intOf("experience"), row.intOf("blood")});
    }
}

int BaseValues::getLevel(int experience) {
    // Needs rows in rising order. With 0, 100 and 300, an experience of 150 stops at index 2,
    // which is level 2.
    for (std::size_t i = 0; i < table().size(); ++i) {
        if (table()[i].experience > experience) return static_cast<int>(i);
    }
    return highestLevel;
}

int BaseValues::getBloodVolume(int level) {
    return level >= 1 && level <= static_cast<int>(table().size()) ? table()[static_cast<std::size_t>(level) - 1].blood
                                                                   : 0;
}

int BaseValues::getScoreByLevel(int level) {
    // Row 0 belongs to level 1, so the index `level` is already the row of the next level.
    return level >= 0 && level < static_cast<int>(table().size()) ? table()[static_cast<std::size_t>(level)].experience
                                                                  : 0;
}

}  // namespace solvane
