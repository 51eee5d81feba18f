#include "copies.h"

#include <nlohmann/json.hpp>

namespace solvane::standin {

CopyRules::CopyRules(Stage& stage) : Feature(stage) {
    onCopy(&CopyRules::reliveInNormal);
    onCopy(&CopyRules::freeReliveTimes);
    onCopy(&CopyRules::useFreeRelive);
    onMethod("GameCopys.getCopyGrade", &CopyRules::getCopyGrade);
}

void CopyRules::reliveInNormal(Link& link, const toCopy::ReliveInNormal&) {
    link.send(fromCopy::ReliveInNormal{0, static_cast<int>(link.who->coin)});
}

void CopyRules::freeReliveTimes(Link& link, const toCopy::FreeReliveTimes&) { link.send(fromCopy::FreeReliveTimes{}); }

void CopyRules::useFreeRelive(Link& link, const toCopy::UseFreeRelive&) { link.send(fromCopy::UseFreeRelive{1}); }

Value CopyRules::getCopyGrade(Account&, const Value&) { return {{"ret", 0}, {"info", Value::object()}}; }

}  // namespace solvane::standin
