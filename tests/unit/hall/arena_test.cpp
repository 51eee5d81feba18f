#include "game/battlefield/hooks.h"
#include "game/data/shopdatalist.h"
#include "game/hall/rankrows.h"
#include "platform/kit/list.h"
#include "platform/native/runtime.h"
#include "unit/hall/town.h"

namespace solvane {
namespace {

TEST_F(HallTest, ANewcomersHistoryInTheArenaSaysThatItIsEmpty) {
    Townsman ann(servers, "Ann");
    ann.openTown();
    ann.player.tap("mrt");
    ann.player.tap("rankRewardBtn");
    ann.player.waitFor("the word", [&] { return ann.player.reads(LangManager::t("noRankFights")); });
    EXPECT_TRUE(ann.player.see("nobody"));
    ann.player.tap("rankOtherBtn");
    ann.player.waitFor("fightBtn");
    // Neither word for an empty list may remain once the tab with opponents is shown.
    EXPECT_FALSE(ann.player.reads(LangManager::t("noRankFights")) || ann.player.reads(LangManager::t("noRivals")));
}

TEST_F(HallTest, ALongListShowsThatThereIsMoreAndFollowsTheWheel) {
    Townsman ann(servers, "Ann");
    ann.openTown();
    ann.player.tap("mrt");
    const Node& mark = ann.player.waitFor("scrollMark");
    auto& list = dynamic_cast<List&>(ann.player.waitFor("rows"));
    const Rect box = list.bounds(list.stage());
    // The wheel turns at a point 300 right of and 100 below the list's corner, as it acts on what
    // lies under the pointer. Two frames let the move take effect.
    auto turn = [&](double notches) {
        wheelDisplays(box.x + 300, box.y + 100, notches);
        ann.player.frames(2);
    };
    turn(2);
    // Two notches move the list by 120, so one is worth 60.
    EXPECT_EQ(list.position().y, 120);
    // A thousand notches would be 60000, far past the end. The list has to stop at its last row,
    // where the mark's lower edge meets that of the box.
    turn(1000);
    EXPECT_NEAR(mark.bounds(list.stage()).bottom(), box.bottom(), 0.01);
    ann.player.tap("rankRewardBtn");
    ann.player.frames(2);
    EXPECT_FALSE(ann.player.see("scrollMark"));
}

TEST_F(HallTest, ArenaListsChallengesAndRewards) {
    Townsman ann(servers, "Ann");
    std::uint32_t rival = 0;
    servers.run([&](standin::Stage& stage) {
        standin::Account& account = *stage.world.named("Ann");
        // The rival is the last in the ranking. He appears in a past fight, but must not be among
        // the opponents offered below.
        rival = stage.world.ranks.back();
        account.rankFights = {{1700000000, rival, true, false}, {1700090000, stage.world.ranks.front(), false, false}};
        stage.world.find(stage.world.ranks[1])->vipLevel = 6;
    });
    ann.openTown();
    ann.player.tap("mrt");
    // Looks the list up afresh on each use, so that no pointer is kept across a change of tabs.
    auto rows = [&] { return &dynamic_cast<List&>(ann.player.waitFor("rows")); };
    // The cheap look comes first, because rows() itself waits when there is no list.
    ann.player.waitFor("the best", [&] { return ann.player.see("rows") && rows()->size() == 50; });
    ann.player.seconds(0.5);
    ann.player.picture("arena");

    // Medals for the first three; VIP players stand out, and the own row most of all.
    auto samples = make<List>();
    samples->setRows<SingleRankRender>();
    samples->setSize(600, 400);
    const std::uint32_t own = ann.self().uid;
    // Place 3 gets a medal instead of its number, place 4 the number. The last two rows have the
    // same VIP level 2, so the differing colours show that the own uid outweighs it.
    samples->setData(std::vector<SingleRankData>{{1, 3, "third"}, {2, 4, "rich", 0, 2}, {own, 5, "own", 0, 2}});
    Display::game().stage().add(samples);
    ann.player.frames(2);
    auto text = [&](int row, const char* name) {
        return dynamic_cast<SingleRankRender&>(*samples->rowAt(row)).part<TextBox>(name);
    };
    EXPECT_FALSE(text(0, "rankNum")->visible());
    EXPECT_TRUE(text(1, "rankNum")->visible());
    EXPECT_EQ(text(1, "playerName")->colour(), 0xFF9900u);
    EXPECT_EQ(text(2, "playerName")->colour(), 0x0000D0u);
    samples->dispose();

    ann.player.tap("rankOtherBtn");
    ann.player.waitFor("opponents", [&] { return rows()->size() > 0 && ann.player.see("fightBtn"); });
    for (int i = 0; i < rows()->size(); ++i) EXPECT_NE(rows()->item(i).as<SingleRankData>().uid, rival);
    ann.player.seconds(0.5);
    ann.player.picture("arena-near");

    ann.player.tap("rankRewardBtn");
    ann.player.waitFor("past fights", [&] { return rows()->size() == 2; });
    ann.player.waitFor("the rival's face", [&] {
        return !RankListPlayerPictures::instance().getPlayerFaceBookImageUrlByUID(rival).empty();
    });
    ann.player.seconds(0.5);
    ann.player.picture("arena-past");
    ann.player.tap("rewardBtn");
    const std::string prize = ShopDataList::instance().getSingleData(15, 1013)->name;
    ann.player.waitFor("the reward", [&] { return TextTip::instance().text().find(prize) != std::string::npos; });
    ann.player.waitFor("the mark", [&] { return rows()->item(0).as<SingleRankData>().isReward; });

    ann.player.tap("rankOtherBtn");
    for (const int row : {0, 1}) {
        // Choosing a row fetches that player's data; until they arrive the lookup gives null.
        rows()->setSelectedIndex(row);
        ann.player.waitFor("the opponent's ant", [&] {
            return PlayerDataList::instance().getDataByUID(rows()->item(row).as<SingleRankData>().uid).get() != nullptr;
        });
    }
    // Row 1 was chosen last, and pressing the tab again must leave its name on show.
    ann.player.tap("rankOtherBtn");  // the chosen tab
    ann.player.seconds(0.5);
    const auto opponent = rows()->item(1).as<SingleRankData>();
    EXPECT_EQ(dynamic_cast<TextBox&>(ann.player.waitFor("shownName")).text(), opponent.name);
    // Exchanges both places a map can come from, the package and the web. The first call names two
    // that lead nowhere, so loading has to fail; the second restores working ones.
    auto look = [&](const std::string& package, const std::string& web) {
        ann.player.client.use<Files>(std::make_unique<Files>(FileRoots{ann.player.storage(), package}));
        Settings::instance().web = web;
    };
    look("/nowhere", "http://127.0.0.1:1/");
    ann.player.complaints.expect("MAP_SMALL");
    ann.player.tap("fightBtn");
    ann.player.waitFor("a word on the map",
                       [] { return TextTip::instance().text() == LangManager::t("loadMapOvertime"); });
    EXPECT_FALSE(ann.overlay->up);
    look(SOLVANE_BUILD "/package/3", servers.web());
    PlayerDataList::instance().pk_type = 1;  // that of the last room
    const auto next = rows()->item(0).as<SingleRankData>();
    // Row 1 is still shown on the left when the fight is asked for. With the answer held back for
    // a second, the robot must nevertheless be the newly chosen row 0.
    servers.fault("battle 3059", {.kind = standin::Fault::delay, .seconds = 1});  // he is yet to come to the left
    rows()->setSelectedIndex(0);
    ann.player.tap("fightBtn");
    ann.player.waitFor("the fight", [&] { return ann.screen() == "ROBOTBATTLEFIELD"; });
    EXPECT_TRUE(FightKind::instance().isRankFight);
    EXPECT_EQ(PlayerDataList::instance().getRobotData()->babyName, next.name);
    EXPECT_EQ(PlayerDataList::instance().mapId, 1001);
    // The 1 left over from the last room must not reach an arena fight.
    EXPECT_EQ(PlayerDataList::instance().pk_type, 0);
    EXPECT_TRUE(StandInFight::shown().hasMap);
    Navigator::instance().activeScreen()->raise("showRank");
    ann.player.waitFor("btnS_back");
    EXPECT_FALSE(FightKind::instance().isRankFight);
    ann.player.tap("btnS_back");
    EXPECT_EQ(ann.screen(), "HALL");
}

}  // namespace
}  // namespace solvane
