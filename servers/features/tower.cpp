#include "tower.h"

namespace solvane::standin {

TowerRules::TowerRules(Stage& stage) : Feature(stage) {
    onCopy(&TowerRules::data);
    onCopy(&TowerRules::monsters);
    onCopy(&TowerRules::next);
    onCopy(&TowerRules::relive);
    onCopy(&TowerRules::freeRelive);
    onCopy(&TowerRules::ranks);
    onCopy(&TowerRules::buyTime);
    onCopy(&TowerRules::flyToTop);
}

void TowerRules::data(Link& link, const toCopy::TowerData&) { link.send(fromCopy::TowerData{1, 1}); }

void TowerRules::monsters(Link& link, const toCopy::TowerMonsters&) { link.send(fromCopy::TowerMonsters{1}); }

void TowerRules::next(Link& link, const toCopy::TowerNext& asked) { link.send(fromCopy::TowerNext{1, asked.level}); }

void TowerRules::relive(Link& link, const toCopy::TowerRelive&) { link.send(fromCopy::TowerRelive{1}); }

void TowerRules::freeRelive(Link& link, const toCopy::TowerFreeRelive& asked) {
    link.send(fromCopy::TowerFreeRelive{1, asked.level});
}

void TowerRules::ranks(Link& link, const toCopy::TowerRanks&) { link.send(fromCopy::TowerRanks{}); }

void TowerRules::buyTime(Link& link, const toCopy::TowerBuyTime&) { link.send(fromCopy::TowerBuyTime{1}); }

void TowerRules::flyToTop(Link& link, const toCopy::FlyToTop&) { link.send(fromCopy::FlyToTop{1}); }

}  // namespace solvane::standin
