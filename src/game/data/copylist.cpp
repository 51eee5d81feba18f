/*
 * Reads stages and monster roles from XML into two lists and answers questions by searching them
 * from the front. Grades come separately and are laid over the stages that are there, so the
 * stages have to be loaded first; loading them again starts with ungraded ones. Stages are shared
 * by reference count, roles are handed out as plain pointers into their list.
 */
#include "game/data/copylist.h"

#include <algorithm>
#include <cmath>
#include <nlohmann/json.hpp>

#include "game/shell/mathhelper.h"
#include "platform/base/numbers.h"
#include "platform/base/text.h"
#include "platform/base/xml.h"

namespace solvane {
namespace {

// "800,200|960,250"; what isn't two numbers is no point.
std::vector<Point> readPoints(std::string_view text) {
    std::vector<Point> points;
    for (const std::string& piece : split(text, "|")) {
        const auto pair = split(piece, ",");
        // Pieces are judged one by one: "800,200|960" still gives the first point.
        if (pair.size() != 2) continue;
        const Point point{toReal(pair[0]), toReal(pair[1])};
        if (!std::isnan(point.x) && !std::isnan(point.y)) points.push_back(point);
    }
    return points;
}

Ref<CopyDetailData> readStage(int cpid, const XmlNode& detail) {
    auto stage = make<CopyDetailData>();
    stage->cpid = cpid;
    stage->cpdtlid = detail.intOf("cpdtlid");
    stage->difficulty = detail.intOf("difficulty");
    stage->stage = detail.intOf("stage");
    stage->mapid = detail.intOf("mapid");
    stage->winCondition = detail.textOf("passcondition");
    stage->loseCondition = detail.textOf("failcondition");
    stage->powerTips = detail.intOf("powertips");
    stage->taskTips = detail.textOf("tasktips");
    stage->taskContent = detail.textOf("taskcontent");
    for (const XmlNode& role : detail.child("roles").children("role")) {
        stage->monsterList.push_back({role.intOf("roleid"), role.intOf("qty"), role.intOf("produce_cd"),
                                      role.intOf("produce_num"), readPoints(role.textOf("bornpoints"))});
    }
    return stage;
}

std::string firstLetters(const std::string& text) {
    auto isLetter = [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); };
    // Takes the first unbroken run of letters: "12spider_a" gives "spider". Without a letter both
    // ends are text.end(), and the result is empty.
    const auto begin = std::find_if(text.begin(), text.end(), isLetter);
    return {begin, std::find_if_not(begin, text.end(), isLetter)};
}

CopyMonsterRole readRole(const XmlNode& node) {
    CopyMonsterRole role;
    role.roleid = node.intOf("roleid");
    role.rolename = node.textOf("rolename");
    role.spiece_type = node.intOf("spiece_type");
    role.roledesc = node.textOf("roledesc");
    role.blood = node.intOf("blood");
    role.isBoss = node.intOf("isBoss");
    role.remake = firstLetters(node.textOf("remake"));
    role.influ_through = node.intOf("influ_through");
    role.attack_type = node.intOf("attack_type");
    role.attack_dist = node.intOf("attack_dist");
    role.max_move = node.intOf("max_move");
    role.width = node.intOf("width");
    role.height = node.intOf("height");
    // Values are told apart only by their position, so the order of the nodes has to be kept.
    for (const XmlNode& at : node.child("ats").children("at")) role.attr.push_back(at.intOf("value"));
    return role;
}

}  // namespace

std::optional<Point> CopyMonster::getRandomBronpoint() const {
    if (bornPoints.empty()) return std::nullopt;
    // The number runs from 1 to the size, hence the −1: three points give indexes 0 to 2. An empty
    // list has to be sorted out before, as it has no such range.
    const int number = MathHelper::randomWithinRange(1, static_cast<int>(bornPoints.size()));
    return bornPoints[static_cast<std::size_t>(number) - 1];
}

const char* cityScreen(int cpid) {
    return cpid == 1 ? "SKYCITY" : cpid == 2 ? "SPIDERCITY" : cpid == 3 ? "SPRITECITY" : "HALL";
}

void CopyList::loadData(const XmlNode& copylist) {
    // Whoever holds a Ref to an old stage, such as currentCopyData, keeps that object; it is then
    // no longer in the list and gets no more grades.
    list_.clear();
    for (const XmlNode& copy : copylist.children("copy")) {
        for (const XmlNode& detail : copy.child("details").children("detail")) {
            list_.push_back(readStage(copy.intOf("cpid"), detail));
        }
    }
}

Ref<CopyDetailData> CopyList::getCopyData(int cpid, int difficulty, int stage) const {
    for (const auto& row : list_) {
        if (row->cpid == cpid && row->difficulty == difficulty && row->stage == stage) return row;
    }
    return nullptr;
}

void CopyList::setGradeData(const Value& grades) {
    for (const auto& row : list_) {
        // The keys are the stage numbers as text. A stage that isn't named there gives null and
        // keeps its grade.
        const Value& grade = member(grades, std::to_string(row->cpdtlid));
        if (!grade.is_null()) row->owner_grade = asInt(grade);
    }
    // Sent once after all rows, so listeners never count stars from a half-updated list.
    graded.dispatch();
}

int CopyList::countGradeByCpId(int cpid, int difficulty) const {
    int stars = 0;
    for (const auto& row : list_) {
        // −1 means not passed and must not enter the sum: grades 3, −1 and 2 make 5 stars, not 4.
        if (row->cpid == cpid && row->difficulty == difficulty && row->owner_grade != -1) stars += row->owner_grade;
    }
    return stars;
}

void CopyMonsterRoleList::loadData(const XmlNode& roleinfos) {
    // Pointers handed out by the two lookups below end here, since the roles lie in the vector
    // itself. Ask again after a reload.
    list_.clear();
    for (const XmlNode& node : roleinfos.children("roleinfo")) list_.push_back(readRole(node));
}

const CopyMonsterRole* CopyMonsterRoleList::getRoleById(int id) const {
    auto at = std::find_if(list_.begin(), list_.end(), [&](const auto& role) { return role.roleid == id; });
    return at == list_.end() ? nullptr : &*at;
}
const CopyMonsterRole* CopyMonsterRoleList::getRoleBySpieceType(int type) const {
    // Several roles may share a species; the first in the order of the file is taken.
    auto at = std::find_if(list_.begin(), list_.end(), [&](const auto& role) { return role.spiece_type == type; });
    return at == list_.end() ? nullptr : &*at;
}

}  // namespace solvane
