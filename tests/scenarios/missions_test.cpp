// Missions, their rewards and the ways to them; the limit of play time.
#include "servers/features/missions.h"

#include <gtest/gtest.h>

#include <random>
#include <set>

#include "game/data/accountdata.h"
#include "game/data/basevalues.h"
#include "game/data/copylist.h"
#include "game/data/gatewayrecords.h"
#include "game/data/playerdatalist.h"
#include "game/data/valuewire.h"
#include "game/hall/mainmenu.h"
#include "game/progress/missions/missiondlg.h"
#include "game/progress/missions/missionmanager.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "game/ui/texttip.h"
#include "platform/native/extension.h"
#include "scenarios/missionways.h"
#include "scenarios/road.h"
#include "servers/features/copies.h"

namespace solvane {
namespace {

// Plays missions as the player meets them: deeds are done in the servers' world, the client
// fetches or is told of them, and then the dialog, the number on the mission button and the
// pointing finger are read. Where playing for a state would take too long, it is written straight
// into the server's account or into MissionDataList, whose injectData then brings it to the
// dialog. The guide tests follow the finger from control to control up to the goal. The last test
// moves the clocks of player and server together to reach the limit of play time.
int badge() { return MainMenu::instance().button("missionBtn")->tipNum(); }

TEST(Missions, AreClaimedOnceAndOnlyWhenTheServerPays) {
    Evening evening("missions");
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo");
    EXPECT_EQ(badge(), 1);  // the lesson
    EXPECT_EQ(evening.pointedAt(), "missionBtn");
    const std::int64_t gold = AccountData::instance().gameGold();

    chooseMission(player, 1023);
    // Reported to the client alone. The server knows of no purchase, so the claim below has to
    // come to nothing.
    FrameLoop::instance().run([] { MissionReport::instance().report(MissionReport::boughtWithCoins, 1); });  // not true
    EXPECT_EQ(badge(), 2);
    // The next answer with the missions can't be read. The client therefore can't correct itself
    // at once, and the false 2 stays on the button until a later fetch succeeds.
    evening.servers.fault("GameMember.getMission", {.kind = standin::Fault::say, .body = "<html>"});
    player.complaints.expect("<html>");
    chooseMission(player, 1023);
    player.tap("submitBtn");
    player.seconds(0.3);
    EXPECT_EQ(TextTip::instance().text(), LangManager::t("missionerror"));
    EXPECT_EQ(badge(), 2);  // a fetch that fails changes nothing
    player.waitFor(
        "the next to tell the truth", [&] { return badge() == 1; }, 3);
    // The claim of what wasn't earned has paid nothing.
    EXPECT_EQ(AccountData::instance().gameGold(), gold);

    player.seconds(2);
    player.picture("first");
    EXPECT_EQ(evening.pointedAt(), "submitBtn");
    player.tap("submitBtn");
    player.seconds(1);
    player.picture("claimed");
    // The text ends with the 500 gold and 60 experience of the lesson. The lines below look for
    // the same gold, one piece of goods, an empty badge and a list without the mission.
    EXPECT_TRUE(TextTip::instance().text().ends_with(":500," + LangManager::t("exp") + "60"));
    EXPECT_EQ(AccountData::instance().gameGold(), gold + 500);
    EXPECT_EQ(GoodsList::instance().getGoodsNumInMission(42, 1011), 1);
    EXPECT_EQ(badge(), 0);
    EXPECT_FALSE(player.see("mission1011"));

    chooseMission(player, 2007);
    player.picture("daily");
    FrameLoop::instance().run([] {
        // Marked as claimed in the client's list alone, which is enough for the dialog to say that
        // the day's missions are done.
        mission(2007).isRewarded = true;
        MissionDataList::getInstance().injectData();
    });
    EXPECT_TRUE(player.reads(LangManager::t("dailyMissionsDone")));
    player.tap("closeBtn");
    player.seconds(1);
    EXPECT_EQ(evening.pointedAt(), "missionBtn");
}

// Comes back with several rewards to claim, and opens the dialog.
List& openWithRewards(Evening& evening) {
    evening.start();
    evening.enter("Bimo");
    evening.servers.run([](standin::Stage& stage) {
        using standin::Deed;
        standin::Account& bimo = *stage.world.named("Bimo");
        // The deeds are done in the server's world, and the login below brings the client what has
        // come of them.
        for (const Deed& deed :
             {Deed{Deed::duelWon}, {Deed::fightPlayed}, {Deed::itemWorn, 7, 1031}, {Deed::coinsPaid, 0, 0, 110}})
            stage.world.did(bimo, deed);
        // getScoreByLevel(4) is where level 5 begins. It is written without telling the client,
        // which hears of it at the next login.
        bimo.exp = BaseValues::getScoreByLevel(4);
    });
    evening.logout();
    evening.enter("");
    evening.player.seconds(2);
    evening.player.tap("missionBtn");
    evening.player.seconds(2);
    return dynamic_cast<List&>(evening.player.waitFor("MissionDlg/missions"));
}

// The next finished one comes to stand beside the button.
TEST(Missions, ADoubleTapClaimsOne) {
    Evening evening("claim", {.takesPictures = false});
    Player& player = evening.player;
    const List& list = openWithRewards(evening);
    // Counts in the main list alone, so daily missions don't disturb the sums.
    const auto claimable = [] {
        return std::ranges::count_if(MissionDlg::mainList(), [](const auto& one) { return one->isClaimable(); });
    };
    const auto before = claimable();
    // The second tap may reach the button before the first claim is answered, or when the next
    // finished mission already stands beside it. One reward less has to remain either way.
    player.tapTwice("submitBtn");
    player.seconds(2);
    EXPECT_EQ(claimable(), before - 1);
    EXPECT_EQ(list.selectedIndex(), 0);

    // Whoever turns from one that isn't finished can claim at once.
    const int finished = MissionDlg::mainList()[0]->msid;
    // Goes to an unfinished mission and back, after which the button has to take a tap at once.
    chooseMission(player, 1023);
    chooseMission(player, finished);
    player.tap("submitBtn");
    player.seconds(2);
    EXPECT_EQ(claimable(), before - 2);
}

// Also whoever has looked at all others.
TEST(Missions, AClaimLeadsToTheOneThatItHasOpened) {
    constexpr int tenDuels = 1107, fromLevel11 = 1111;
    Evening evening("opened", {.takesPictures = false});
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo", 10);
    // Five points short of level 11, so the experience for the ten duels is what lifts him over
    // it.
    const int almost11 = BaseValues::getScoreByLevel(10) - 5;
    evening.servers.run([=](standin::Stage& stage) {
        standin::Account& bimo = *stage.world.named("Bimo");
        bimo.exp = almost11;
        for (int i = 0; i < 10; ++i) stage.world.did(bimo, {standin::Deed::duelWon});
    });
    // The server's account was changed silently, so the client is given the same number. Otherwise
    // it would reckon the new level from another start.
    FrameLoop::instance().run([=] { selfData().setExp(almost11); });
    for (const Ref<MissionData>& one : MissionDlg::mainList()) chooseMission(player, one->msid);
    // Chosen last, so that the claim is made from this mission, wherever the walk through the list
    // has ended.
    chooseMission(player, tenDuels);
    player.tap("submitBtn");
    player.seconds(2);
    const auto& list = dynamic_cast<List&>(player.waitFor("MissionDlg/missions"));
    EXPECT_EQ(list.selectedIndex(), 0);
    // The mission for level 11 wasn't open before the claim. Now it is on top and chosen.
    EXPECT_EQ(list.selectedItem().as<Ref<MissionData>>()->msid, fromLevel11);
}

// Every main mission that the server otherwise leaves out is told as a claimed one.
void listClaimed(Evening& evening) {
    evening.servers.run([&all = MissionDataList::getInstance()](standin::Stage& stage) {
        stage.faults.otherwise = [&](const std::string& what, std::uint32_t) -> std::optional<standin::Fault> {
            // The empty value stands for no fault: other answers go out as they are.
            if (what != "GameMember.getMission") return {};
            // Starts from what the server would really tell, and then adds a row for each main
            // mission that isn't among it.
            Value rows = stage.features.get<standin::MissionRules>().told(*stage.world.named("Bimo"));
            std::set<int> told;
            for (const Value& row : rows) told.insert(asInt(entry(row, 1)));
            for (const auto& one : all.missionStore) {
                if (!one->isMain() || told.contains(one->msid)) continue;
                // The added row shows its first goal as fully reached, so every main mission in
                // the store needs at least one goal.
                const SubMissionData& goal = one->submissions.front();
                rows.push_back(MissionRow{one->msid, one->msid, MissionRow::rewarded, {{goal.smsid, goal.times}}});
            }
            return standin::Fault{.kind = standin::Fault::say, .body = writeJson(rows)};
        };
    });
}

TEST(Missions, AClaimLeadsToTheNextAlsoWhereClaimedOnesStayInTheList) {
    Evening evening("claimed");
    Player& player = evening.player;
    player.complaints.expectBadLine();
    listClaimed(evening);
    const List& list = openWithRewards(evening);
    const auto chosen = [&] { return list.selectedItem().as<Ref<MissionData>>(); };
    // Three ways to the same end: a claim of a main mission, one whose answer the line takes away,
    // and one of a daily mission.
    for (const std::string way : {"main", "lost", "daily"}) {
        if (way == "lost") evening.servers.fault("GameMember.getMissionPrize", {.kind = standin::Fault::refuse});
        if (way == "daily") chooseMission(player, MissionDlg::dailyList().front()->msid);
        // Held before the tap, because the choice moves on as soon as the claim is through.
        const Ref<MissionData> claimed = chosen();
        player.tap("submitBtn");
        player.seconds(3);
        player.picture(way);
        EXPECT_TRUE(claimed->isRewarded) << way;
        // Claimed missions stay in the list here, so the next one has to be looked for and can't
        // just be whatever takes the old place.
        EXPECT_TRUE(chosen() && !chosen()->isRewarded) << way;
        EXPECT_TRUE(list.rowAt(list.selectedIndex())) << way;
    }

    // Who turns to another one before the missions are told stays there.
    const auto main = MissionDlg::mainList();
    player.tap("dailyMissionBtn");
    // Relies on a main mission that can still be claimed after the two claims above; the result of
    // the search is used without asking.
    player.tap("mission" + std::to_string((*std::ranges::find(main, true, &MissionData::isClaimable))->msid));
    // The first fetch after the claim fails, which leaves time to choose 1023 before the missions
    // are told. The later fetch must not take the choice away from the player.
    evening.servers.fault("GameMember.getMission", {.kind = standin::Fault::refuse});
    player.tap("submitBtn");
    player.seconds(0.2);
    chooseMission(player, 1023);
    player.seconds(3);
    EXPECT_EQ(chosen()->msid, 1023);
}

TEST(Missions, ATabOpensWithNothingChosenAndANewcomerIsLedOn) {
    Evening evening("tabs");
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo");
    player.tap("missionBtn");
    player.seconds(1);
    const auto& list = dynamic_cast<List&>(player.waitFor("MissionDlg/missions"));
    EXPECT_EQ(list.selectedIndex(), 0);
    EXPECT_EQ(evening.pointedAt(), "submitBtn");
    for (const std::string tab : {"activeMissionBtn", "dailyMissionBtn"}) {
        // The second tap falls on the tab that is already open, and mustn't choose anything
        // either.
        player.tapTwice(tab);
        player.seconds(0.5);
        player.picture(tab);
        // -1 is no choice at all. With it there is no way to go, the claim button takes no touch
        // and the finger points at nothing.
        EXPECT_EQ(list.selectedIndex(), -1) << tab;
        EXPECT_FALSE(player.see("goBtn") || player.waitFor("submitBtn").touchable()) << tab;
        EXPECT_EQ(evening.pointedAt(), "") << tab;
    }
    // Opening the tab has shown the mission in the list, but that doesn't count as having looked
    // at it.
    EXPECT_TRUE(MissionDlg::dailyList().front()->isNew);
    player.tap("mission1011");
    player.seconds(0.5);
    EXPECT_EQ(evening.pointedAt(), "submitBtn");

    player.tap("activeMissionBtn");
    // With nothing chosen the player can't be disturbed, so a mission that gets finished now is
    // put on top and chosen.
    FrameLoop::instance().run([] {
        MissionDlg::dailyList().back()->setFinished(true);
        MissionDataList::getInstance().injectData();
    });
    EXPECT_EQ(list.selectedIndex(), 0);
}

// Another one has been done, and is marked in its place.
TEST(Missions, ThatAreDoneMeanwhileLeaveThePlayerWhereHeIs) {
    Evening evening("donemeanwhile");
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo", 10);
    player.tap("missionBtn");
    player.seconds(1);
    player.tap("activeMissionBtn");
    auto& list = dynamic_cast<List&>(player.waitFor("MissionDlg/missions"));
    const auto missionAt = [&](int index) { return list.item(index).as<Ref<MissionData>>(); };
    // Both are held, so that their order can be compared after the first has been finished.
    const Ref<MissionData> first = missionAt(0), second = missionAt(1);
    player.tap("mission" + std::to_string(second->msid));
    player.tap("MissionDlg/goodsIcon");
    // The second mission is chosen and a tip is open when the first one is done. Tip, order and
    // choice all have to survive the new data.
    FrameLoop::instance().run([&] {
        first->setFinished(true);
        MissionDataList::getInstance().injectData();
    });
    player.seconds(0.5);
    player.picture("done");
    EXPECT_TRUE(player.see("itemTip"));
    EXPECT_EQ(missionAt(0), first);
    EXPECT_EQ(missionAt(1), second);
    EXPECT_EQ(list.selectedIndex(), 1);
    // The mark is the child at index 2 of the row, and its texture tells that the mission is
    // finished.
    const auto& mark = dynamic_cast<Picture&>(*dynamic_cast<Group&>(*list.rowAt(0)).at(2));
    EXPECT_EQ(mark.texture(), Assets::sAsset().texture("rw19"));
}

TEST(Missions, AreThereAgainWhenTheLineHasTakenThem) {
    Evening evening("lostmissions");
    Player& player = evening.player;
    // The fetch at login gets no answer, so the badge starts at 0. The missions have to come
    // without another login.
    evening.servers.fault("GameMember.getMission", {.kind = standin::Fault::drop});
    player.complaints.expectBadLine();
    evening.start();
    evening.enter("Bimo");
    EXPECT_EQ(badge(), 0);
    player.tap("missionBtn");
    player.waitFor("mission1011");

    // The answer to a claim finds somebody else's missions, or the same player's after another login.
    player.seconds(1);
    // The answer to this claim is 12 seconds away. In between the player logs out and in again, so
    // it comes to a list that didn't ask for it.
    evening.servers.fault("GameMember.getMissionPrize", {.kind = standin::Fault::delay, .seconds = 12});
    player.tap("submitBtn");
    evening.logout();
    evening.enter("Bimo");
    player.seconds(12);
    // Mission 1023 belongs to the new login's list and must not have been cleared by the late
    // answer.
    EXPECT_TRUE(mission(1023).isCurMission);
}

TEST(Missions, KnowWhatWasDoneBeforeTheyOpenedAndPutWhatCostsMoneyLast) {
    Evening evening("before", {.takesPictures = false});
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo");
    evening.servers.run([](standin::Stage& stage) {
        using standin::Deed;
        standin::Account& bimo = *stage.world.named("Bimo");
        for (const Deed& deed : {Deed{Deed::duelWon},
                                 {Deed::fightPlayed},
                                 {Deed::itemWorn, 7, 1031},
                                 {Deed::starsEarned, 0, 1, 3},
                                 {Deed::coinsPaid, 0, 0, 110}})
            stage.world.did(bimo, deed);
        // Raises him to level 5 after the deeds were done, so missions that open with a level have
        // to count what came before.
        bimo.exp = BaseValues::getScoreByLevel(4);
    });
    evening.logout();
    evening.enter("");
    // Each of these has to show progress from the deeds above although none was done since the
    // login.
    for (int known : {1044, 2001, 1034, 1056, 2071})
        EXPECT_GT(mission(known).submissions.front().completed, 0) << known;
    chooseMission(player, 2071);
    player.tap("submitBtn");
    // Waits until the claimed mission has left the list, since the order is judged on what
    // remains.
    player.waitFor("the reward", [] { return !mission(2071).isCurMission; });
    EXPECT_EQ(MissionDlg::mainList().back()->msid, 2070);
}

// On the map of the client.
bool isOpenToOne(const CopyDetailData& stage) {
    constexpr int starsForHeroes = 20;
    const CopyList& all = CopyList::instance();
    // The easiest road is open to everybody. A harder one asks for 20 stars in the same city.
    const bool isRoadOpen = stage.difficulty == 1 || all.countGradeByCpId(stage.cpid) >= starsForHeroes;
    // An owner_grade of -1 is a stage not yet won. Stage 4 is open when stages 1 to 3 of its city
    // and difficulty have been won, and closed if stage 2 hasn't. Bosses don't count, as they want
    // a team.
    return isRoadOpen && !stage.isBoss() && std::ranges::none_of(all.list(), [&](const auto& other) {
               return other->cpid == stage.cpid && other->difficulty == stage.difficulty &&
                      other->stage < stage.stage && other->owner_grade == -1;
           });
}

// By somebody without friends, coins or anything in his bag.
bool canBeDoneAlone(const MissionData& mission) {
    using Code = MissionReport;
    constexpr int beyond[] = {Code::teamFightWon, Code::married,  Code::engaged,
                              Code::coinsBought,  Code::itemWorn, Code::boughtWithCoins};
    return std::ranges::all_of(mission.submissions, [&](const SubMissionData& goal) {
        // What is already reached needs nobody else, even if it once needed a partner or coins.
        if (goal.isFinished) return true;
        const auto stage = std::ranges::find(CopyList::instance().list(), goal.pframe, &CopyDetailData::cpdtlid);
        const bool isOfStage = goal.actioncode == Code::stageCleared && goal.pframe > 0;
        // A goal of a certain stage is judged by the map, and its pframe has to be found in the
        // list, for the result is used directly. A stage goal whose pframe is 0 names no stage and
        // counts as possible.
        return isOfStage ? isOpenToOne(**stage) : std::ranges::count(beyond, goal.actioncode) == 0;
    });
}

TEST(Missions, BeginWithOneThatCanBeDoneAloneWhateverHasBeenDone) {
    Evening evening("firstmission", {.takesPictures = false});
    evening.start();
    evening.enter("Bimo");
    // A fixed seed gives the same 450 players on each run, so a round that fails can be repeated.
    std::mt19937 chance(27);
    const auto isChosen = [&](int percent) { return static_cast<int>(chance() % 100) < percent; };
    for (int round = 0; round < 450; ++round) {
        // Goes ten times through levels 1 to 45: round 44 is level 45, round 45 is level 1 again.
        // Diligence runs from 0 to 100 and serves as the chance of each win and claim.
        const int level = round % 45 + 1, diligence = static_cast<int>(chance() % 101);
        std::map<int, int> stars;
        Value rows;
        evening.servers.run([&](standin::Stage& stage) {
            // A new account for each round, so that nothing of the round before is left in it. The
            // score for a level is that of the level before it, as with level 5 and
            // getScoreByLevel(4).
            standin::Account& ant =
                stage.world.create("Ant" + std::to_string(round), 0, BaseValues::getScoreByLevel(level - 1));
            auto& missions = stage.features.get<standin::MissionRules>();
            std::map<int, int>& won = stage.features.get<standin::CopyRules>().stars(ant);
            for (int road = 0; road < 6; ++road) {
                // The loop ends at the first place that isn't won, so the stages won on a road are
                // an unbroken row from place 1. The key of road 2, place 3 is 23.
                for (int place = 1; place < 10 && isChosen(diligence); ++place)
                    won[road * 10 + place] = 1 + static_cast<int>(chance() % 3);
            }
            for (int duel = 0; duel < diligence / 2; ++duel) stage.world.did(ant, {standin::Deed::duelWon});
            // A claim can open further missions, which the next of the three passes then finds.
            for (int claims = 0; claims < 3; ++claims) {
                for (const Value& row : missions.getMission(ant, {})) {
                    if (isChosen(diligence)) missions.getMissionPrize(ant, {entry(row, 1), Value::array()});
                }
            }
            // The rewards may have raised the level and filled the bag. Both are set back before
            // the missions are asked for the last time, so that the player has neither goods nor
            // coins.
            ant.exp = BaseValues::getScoreByLevel(level - 1);
            ant.goods.clear();
            ant.coin = 0;
            stars = won;
            rows = missions.getMission(ant, {});
        });
        FrameLoop::instance().run([&] {
            selfData().setExp(BaseValues::getScoreByLevel(level - 1));
            // Every stage is written, also those not won, because the list still holds the grades
            // of the round before.
            for (const auto& stage : CopyList::instance().list())
                stage->owner_grade = stars.contains(stage->cpdtlid) ? stars[stage->cpdtlid] : -1;
            MissionDataList& list = MissionDataList::getInstance();
            list.reviseData(rows);
            // Whether a mission has been looked at is left to chance, for the first one has to be
            // possible in either case.
            for (const auto& one : list.missionStore) one->isNew = isChosen(50);
        });
        const auto main = MissionDlg::mainList();
        ASSERT_FALSE(main.empty());
        // Demands a possible mission in front just where there is one in the list. At level 45,
        // the last one tried, there may be none.
        if (std::ranges::any_of(main, [](const auto& one) { return canBeDoneAlone(*one); })) {
            EXPECT_TRUE(canBeDoneAlone(*main.front())) << "level " << level << ": " << main.front()->msname;
        } else {
            EXPECT_EQ(level, 45);
        }
    }
}

TEST(Missions, TakeTheGoodsThatTheyAskFor) {
    Evening evening("handin", {.width = 1024, .height = 768, .package = {}, .pictures = {}});
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo", 10);
    const int before = badge();
    // Gives the goods on the server and tells the client of them. One more mission has to be ready
    // each time, measured against the number before the first call.
    auto bring = [&] {
        evening.servers.run([](standin::Stage& stage) {
            standin::Account& account = *stage.world.named("Bimo");
            stage.world.arrived(account, stage.world.giveAll(account, {34, 1011, 23}));
        });
        player.seconds(0.5);
        EXPECT_EQ(badge(), before + 1);
    };
    bring();
    evening.logout();
    evening.servers.run([](standin::Stage& stage) {  // as if somebody else came
        std::erase_if(stage.world.named("Bimo")->goods, [](const auto& own) { return own.second.typeID == 34; });
    });
    evening.enter("");
    // The 23 pieces of the first visit must not be remembered by the client. Progress follows the
    // bag as it is now.
    EXPECT_EQ(mission(1109).submissions.front().completed, 0);
    EXPECT_EQ(badge(), before);
    bring();
    chooseMission(player, 1109);
    player.picture("feathers");
    player.tap("submitBtn");
    player.seconds(1);
    // Of the 23 pieces the mission keeps 20. The reward is in the bag, and the mission has left
    // the list.
    EXPECT_EQ(GoodsList::instance().getGoodsNumInMission(34, 1011), 3);
    EXPECT_TRUE(GoodsList::instance().getGoodsById(8, 1201));
    EXPECT_FALSE(mission(1109).isCurMission);
}

TEST(Guide, LeadsFromTheGoButtonToSkillsAndSuggestsSomethingToWhoStandsAbout) {
    Evening evening("guide");
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo", 6);
    // Right after login the finger is still. The suggestion comes by itself when nothing is done
    // for a while, here within 16 seconds.
    EXPECT_EQ(evening.pointedAt(), "");
    player.waitFor(
        "a suggestion", [&] { return evening.pointedAt() == "missionBtn"; }, 16);

    chooseMission(player, 2006);
    player.tap("goBtn");
    player.seconds(1);
    player.picture("hall");
    EXPECT_EQ(evening.pointedAt(), "yxdt");
    evening.openRoom();
    EXPECT_EQ(evening.pointedAt(), "loadout");
    player.tap("loadout");
    player.seconds(1.5);
    player.picture("skills");
    // Taps whatever the finger points at among the skills, which has to put exactly one into the
    // loadout, as is checked below.
    evening.tapPointed();
    player.tap("btnS_close");
    player.seconds(0.5);
    EXPECT_EQ(evening.pointedAt(), "startButton");
    EXPECT_EQ(GoodsList::instance().getBTPropAndSkill().size(), 1u);

    chooseMission(player, 1045);  // the finger's way begins in the hall
    player.tap("goBtn");
    player.seconds(1.5);
    EXPECT_TRUE(isOn("HALL"));
    EXPECT_EQ(evening.pointedAt(), "yxdt");
}

TEST(Guide, SuggestsNothingElseWhileItTurnsToTheChosenMission) {
    Evening evening("guidechosen", {.takesPictures = false});
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo", 6);
    player.waitFor(
        "a suggestion", [&] { return evening.pointedAt() == "missionBtn"; }, 16);
    // Suggestions come 15 seconds apart. The go button is tapped 0.2 seconds before the next is
    // due, so that it falls into the moment when the dialog is closing and the way isn't shown
    // yet.
    const double next = player.time->now + 15;
    chooseMission(player, 1045);
    player.seconds(next - 0.2 - player.time->now);  // the dialog is closing then
    player.tap("goBtn");
    player.seconds(1);
    EXPECT_EQ(evening.pointedAt(), "yxdt");
}

TEST(Guide, DoesntLeadToWhatWasDoneYesterday) {
    Evening evening("guideyesterday", {.takesPictures = false});
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo", 6);
    chooseMission(player, 2006);
    player.tap("goBtn");
    player.waitFor("the way", [&] { return evening.pointedAt() == "yxdt"; });
    // Finished while the finger is still leading there, and known to the client alone.
    FrameLoop::instance().run([] { mission(2006).setFinished(true); });
    evening.servers.run([](standin::Stage& stage) { stage.passDays(1); });
    // The clocks of server and player both have to go on by a day, or the two wouldn't agree that
    // a new one has begun.
    player.time->now += 86'400;
    player.waitFor(
        "the next day", [] { return !mission(2006).isFinished(); }, 60);
    evening.openRoom();
    // The new day has made the mission unfinished again, but the way that was begun for it
    // yesterday must not go on in the room.
    EXPECT_EQ(evening.pointedAt(), "");
}

TEST(Guide, LeadsThroughHubAndMapToTheStageOfAMission) {
    struct Way {
        const char* name;
        int level, mission;
        std::string city, stage;
    };
    // The first way ends at a common stage, the second at a boss. Level, city and stage differ,
    // while the controls in between are the same.
    for (const Way& way :
         {Way{"guidecopy", 6, 1103, "tkzc", "level1-6"}, {"guideboss", 19, 1118, "lszc", "level1-10"}}) {
        Evening evening(way.name);
        Player& player = evening.player;
        evening.start();
        evening.enter("Bimo", way.level);
        evening.servers.run([](standin::Stage& stage) {  // for the boss
            stage.world.named("Bimo")->friends.push_back(stage.world.create("Ani", 1, 0).mid);
        });
        chooseMission(player, way.mission);
        player.tap("goBtn");
        // The order is that of the screens: the hub, a city, its start button and the stage. Each
        // has to be pointed at before it is tapped.
        for (const std::string& control : {std::string("mwsl"), way.city, std::string("btnStart"), way.stage}) {
            player.waitFor(
                control, [&] { return evening.pointedAt() == control; }, 3);
            player.seconds(1);
            player.picture(control);
            if (control == way.city) {  // what another city offers isn't the way
                // A detour into another city. The finger has to vanish there and come back to the
                // right one when the player taps beside it.
                player.tap("jlxg");
                player.seconds(1);
                EXPECT_FALSE(evening.pointed());
                player.tapAt({100, 400});
                player.waitFor("the city", [&] { return evening.pointedAt() == way.city; });
            }
            evening.tapPointed();
        }
        if (way.stage == "level1-10") {  // a boss wants a team
            player.seconds(1);
            player.tap("btnYes");
        }
        // A common stage begins the fight at once, a boss leads to the list of teams. At either
        // place the finger is done.
        player.waitFor("the stage", [] { return isOn("COPYGAMEWORLD") || isOn("TEAMLIST"); });
        EXPECT_FALSE(evening.pointed());
    }
}

TEST(Guide, ShowsTheWayThroughTheForge) {
    Evening evening("guide-forge");
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo", 15);
    chooseMission(player, 1115);
    player.tap("goBtn");
    for (const char* control : {"wqgf", "qiangHuaBtn", "goodsList", "addStoneBtn"}) {
        player.waitFor(control, [&] { return evening.pointedAt() == control; });
        player.seconds(0.3);
        player.picture(control);
        const Rect box = evening.pointed()->bounds(nullptr);
        // Taps 40 to the right of and below the corner and not in the middle, because the goods
        // list is larger than its first item.
        player.tapAt({box.x + 40, box.y + 40});  // of the list, its first item
    }
    player.waitFor("buyDlg");
    EXPECT_FALSE(evening.pointer());
}

TEST(PlayTime, AMinorIsStoppedAfterFiveHours) {
    Evening evening("playtime", {}, 1);
    Player& player = evening.player;
    evening.servers.fault(
        "GameMember.getIndulgeInfo",
        {.kind = standin::Fault::say, .body = R"({"ret":0,"info":{"status":1,"birthday":"2012-5-1"}})"});
    evening.start();
    // The device is worked out before the step into the servers, and its login is the one that
    // counts the seconds of play.
    evening.servers.run([device = "1 " + deviceIdentifier("")](standin::Stage& stage) {
        // 299 minutes and 50 seconds are 17990 seconds, ten short of five hours. The limit is
        // reached soon after the player has entered.
        stage.world.login(device).secondsToday = 299 * 60 + 50;
    });
    evening.enter("Bimo", 6);
    EXPECT_FALSE(player.see("btnCertificate"));
    chooseMission(player, 1045);
    player.picture("missions");
    player.waitFor("btnCertificate", 61);
    player.picture("locked");
    EXPECT_TRUE(player.reads(LangManager::t("antiAddiction6")));
    // The notice at the limit has no button to close it, unlike the warning further down.
    EXPECT_FALSE(player.see("btnClose"));

    evening.servers.run([](standin::Stage& stage) { stage.passDays(1); });
    // Both clocks go on by a day, after which the player has to be let in again without logging in
    // anew.
    player.time->now += 86'400;
    player.waitFor(
        "the next day", [&] { return !player.see("btnCertificate"); }, 40);
    // The next minute makes it 285, a quarter of an hour before the 300 of the limit. That brings
    // the warning, which can be closed.
    MissionManager::instance().onLineTime = 284;
    player.waitFor("btnClose", 61);
    player.picture("warned");
    EXPECT_TRUE(player.reads(LangManager::t("antiAddiction5")));
}

}  // namespace
}  // namespace solvane
