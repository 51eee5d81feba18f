// Levels: from how much experience on, and with how much blood.
#pragma once
#include <vector>

namespace solvane {

class XmlNode;

class BaseValues {
  public:
    static constexpr int PHYSICAL = 240;  // action points of everybody
    static constexpr int highestLevel = 45;

    static void setmemlevelattr(const XmlNode& memlevelattr);
    static int getLevel(int experience);
    static int getBloodVolume(int level);   // 0 past the table
    static int getScoreByLevel(int level);  // experience at which the next level begins; 0 at the highest

    struct Row {
        int experience, blood;
    };
    std::vector<Row> rows;  // of level 1, 2, …
};

}  // namespace solvane
