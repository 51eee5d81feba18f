/*
 * Tests how missions are counted, listed and explained. Reported actions move single goals on,
 * rows in the server's form replace the whole mission list, the dialog sorts it, and the guide
 * file gives the steps for a goal. The list tests write their own definitions first, because the
 * rows refer to missions by id and leave out those that aren't defined.
 */
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>

#include "game/data/localdata.h"
#include "game/data/playerdatalist.h"
#include "game/data/records.h"
#include "game/progress/guide/missionguidevalue.h"
#include "game/progress/missions/missiondlg.h"
#include "harness/player.h"
#include "platform/base/xml.h"

namespace solvane {
namespace {

TEST(Goals, AreCountedByTheRuleOfTheirCode) {
    struct Case {
        const char* what;
        std::array<int, 4> goal;  // code, type, frame, times
        // A report has up to four numbers, and missing ones are 0. Which of them holds the value
        // depends on the code: 133 has it second, 170 fourth.
        std::vector<ReportedAction> reports;
        int completed;
        bool finished;
    };
    // The code decides how reports add up. Of 4 and then 2, code 170 keeps 2 as the new total and
    // 179 keeps 4 as the best, and neither makes 6. Where a value can fall the goal can be undone
    // too: 133 reaches 490 with 500 and loses it with 99.
    const Case cases[] = {{"steps", {103, 0, 0, 3}, {{103}, {135}, {103}}, 2, false},
                          {"no step past the end", {103, 0, 0, 1}, {{103}, {103}}, 1, true},
                          {"0 is any item", {121, 25, 0, 5}, {{121, 25, 1091}, {121, 26, 1091}}, 1, false},
                          {"another stage", {172, 0, 4, 1}, {{172, 0, 5}}, 0, false},
                          {"a count is the total", {170, 0, 0, 5}, {{170, 0, 0, 4}, {170, 0, 0, 2}}, 2, false},
                          {"friends also go", {170, 0, 0, 1}, {{170, 0, 0, 1}, {170}}, 0, false},
                          {"the best strengthening", {179, 0, 0, 5}, {{179, 0, 0, 4}, {179, 0, 0, 2}}, 4, false},
                          {"a value can fall", {133, 0, 0, 490}, {{133, 500}, {133, 99}}, 99, false},
                          {"the largest top-up", {112, 0, 0, 490}, {{112, 500}, {112, 99}}, 500, true},
                          {"finished at once", {176, 0, 0, 3}, {{176, 1}}, 1, true},
                          {"held: 0 is no wildcard", {115, 34, 0, 1}, {{115, 34, 1091, 7}}, 0, false},
                          {"held can fall", {115, 34, 1011, 5}, {{115, 34, 1011, 7}, {115, 34, 1011, 2}}, 2, false},
                          {"never", {102, 0, 0, 1}, {{102}}, 0, false}};
    for (const Case& one : cases) {
        SubMissionData goal{1, one.goal[0], "", one.goal[1], one.goal[2], one.goal[3]};
        // One goal takes all the reports of its case in turn, so later ones meet the state left by
        // earlier ones.
        for (const ReportedAction& report : one.reports) goal.count(report);
        EXPECT_EQ(goal.completed, one.completed) << one.what;
        EXPECT_EQ(goal.isFinished, one.finished) << one.what;
    }
}

class MissionListTest : public testing::Test {
  protected:
    // Each: id, type, level, and code and times of its one goal, which is about the item 34/1011.
    void define(const std::vector<std::array<int, 5>>& rows) {
        std::string text = "<missiondefine>";
        for (const auto& row : rows) {
            auto field = [&](const char* name, int i) {
                return std::string(name) + "='" + std::to_string(row[i]) + "' ";
            };
            text += "<mission " + field("msid", 0) + field("mtype", 1) + field("missionlevel", 2) +
                    "><submissionids><submissionid smsid='1' pcate='34' pframe='1011' isdel='1' " +
                    field("actioncode", 3) + field("times", 4) + "/></submissionids></mission>";
        }
        list.loadData(XmlDocument::parse(text + "</missiondefine>")->root());
    }
    static std::vector<int> ids(const MissionDataList::Missions& missions) {
        std::vector<int> found;
        for (const auto& mission : missions) found.push_back(mission->msid);
        return found;
    }

    Player player{"missionlist"};
    MissionDataList& list = MissionDataList::getInstance();
};

TEST_F(MissionListTest, RowsReplaceAllThatWasCounted) {
    define({{1, 1, 1, 103, 3},
            {2, 2, 1, 103, 1},
            {3, 4, 1, 103, 1},
            {4, 1, 1, 115, 2},
            {5, 1, 1, 148, 1},
            {6, 1, 1, 103, 1}});
    // Three single pieces of the same item, put in the bag before the rows are read, because goals
    // of code 115 are set from it.
    for (int id : {1, 2, 3})
        GoodsList::instance().addGoodsByStr(GoodsRecord::of(Value::array({id, 34, 1011, 1, "", "", 0, 0, 0, 0, 1})));
    // The mission id may come as text, as in the first row. Goal 9 and mission 99 aren't defined
    // and a bare string is no row. Such entries are passed over without harm to the others.
    list.reviseData(*parseJson(R"([[71,"1",1,0,[[0,1,2],[0,9,9]]], [72,2,2,0,[[0,1,1]]], [73,3,1], [74,4,0,0,[[0,1,0]]],
                                   [75,5,1,0,[[0,1,1]]], [76,99,1], "junk"])"));
    // Mission 6 is defined but has no row, so it isn't listed. Mission 3 has a type that belongs
    // to neither list, yet it appears among the done ones.
    EXPECT_EQ(ids(list.mainMissionArr), (std::vector{1, 4, 5}));
    EXPECT_EQ(ids(list.dailyMissionArr), std::vector{2});
    // Mission 4 needs two pieces and the bag has three, so it is done although its row says 0.
    // Mission 5 isn't, although its row says 1 of 1.
    EXPECT_EQ(ids(list.doneMissionArr), (std::vector{3, 4}));  // bag and marriage count, not what the rows say of them
    EXPECT_EQ(list.getMissionByID(1)->dataBaseID, 71);

    list.removeMissionGoods(*list.getMissionByID(4));
    // The goal takes the two pieces it asked for, not all three.
    EXPECT_EQ(GoodsList::instance().getGoodsNumInMission(34, 1011), 1);

    // A list with a gap arrives as an object with the positions as keys. Its values are read like
    // the rows of an array, and missions 4 and 5, which are no longer named, disappear.
    list.reviseData(*parseJson(R"({"1": [71,1,1], "3": [72,2,0]})"));  // one has been taken out of the list
    EXPECT_EQ(ids(list.mainMissionArr), std::vector{1});
    EXPECT_EQ(ids(list.dailyMissionArr), std::vector{2});
    // An error in place of rows also replaces the list, and leaves it empty.
    list.reviseData({{"error", 110}});
    EXPECT_TRUE(list.mainMissionArr.empty() && list.doneMissionArr.empty());
}

TEST_F(MissionListTest, TheDialogListsFinishedThenNewAndTopUpsLast) {
    // Has to be set before the marks are used, because the mark of a seen mission is stored under
    // the sum of mission id and uid.
    PlayerDataList::instance().selfData().uid = 7;
    define({{2070, 3, 1, 112, 1},
            {1011, 1, 1, 103, 1},
            {1013, 1, 2, 103, 1},
            {1012, 1, 2, 103, 1},
            {1020, 1, 1, 103, 1},
            {1030, 1, 9, 103, 1},
            {2001, 2, 1, 103, 1},
            {2002, 2, 1, 103, 1}});
    // 1011 and 7 make 1018, so mission 1011 counts as seen and is no longer new.
    LocalData::setData("1018", "false");
    list.reviseData(*parseJson("[[0,2070,1],[0,1011],[0,1013],[0,1012],[0,1020],[0,1030,1],[0,2001,2],[0,2002]]"));
    // 1030 is finished and comes first in spite of its level 9. The new ones follow by level and
    // then by id: 1020 has level 1, 1012 and 1013 have level 2. Then comes 1011, and 2070 stays
    // last although its row says finished.
    EXPECT_EQ(ids(MissionDlg::mainList()), (std::vector{1030, 1020, 1012, 1013, 1011, 2070}));
    // 2001 has state 2 in its row and is left out.
    EXPECT_EQ(ids(MissionDlg::dailyList()), std::vector{2002});
    // Writes the same kind of mark as above: 1020 and 7 make 1027.
    MissionDataList::markSeen(*list.getMissionByID(1020));
    EXPECT_EQ(LocalData::getData("1027"), "false");
}

TEST(GuideFile, GivesStepsForTheFirstUnfinishedGoal) {
    MissionGuideValue guide;
    // Steps are found at any depth. The second step 10 replaces the first, a step without a
    // compulsory attribute is compulsory, and steps that aren't numbers or are negative are
    // dropped.
    guide.read(XmlDocument::parse(R"(<guide><mission><code>181</code><guide step="10" lang="old"/><deep>
        <guide step="10" lang="ten" compulsory="0"/></deep><guide step="20" lang="twenty"/><guide step="x" lang="none"/>
        <guide step="-1"/></mission></guide>)")
                   ->root());
    MissionData mission;
    // The goal of code 179 is finished, so the steps are those of 181, the next in the list. 103
    // behind it isn't reached.
    mission.submissions = {{.actioncode = 179, .target = {}, .isFinished = true}, {1, 181, ""}, {2, 103, ""}};
    EXPECT_EQ(MissionGuideValue::getMissionFlag(&mission), MissionKind::fight1v1Mission);  // by the order of the kinds

    // The result follows the order of the given controls, not that of the file, so 20 comes before
    // 10. Controls with 0 and -1 have no step and are left out, which also shows that "x" wasn't
    // read as 0.
    const auto steps = guide.getMissionGuideDataWithDisplayObjects(mission, {{{}, 20}, {{}, 0}, {{}, -1}, {{}, 10}});
    // Stops the test here on a wrong size, as the next lines would read past the end.
    ASSERT_EQ(steps.size(), 2u);
    EXPECT_TRUE(steps[0].helpMsg == "twenty" && steps[0].isCompulsory);
    EXPECT_TRUE(steps[1].helpMsg == "ten" && !steps[1].isCompulsory);

    // A finished mission has no kind and gives no steps, even for a control whose step exists.
    mission.setFinished(true);
    EXPECT_EQ(MissionGuideValue::getMissionFlag(&mission), MissionKind::none);
    EXPECT_TRUE(guide.getMissionGuideDataWithDisplayObjects(mission, {{{}, 10}}).empty());
}

}  // namespace
}  // namespace solvane
