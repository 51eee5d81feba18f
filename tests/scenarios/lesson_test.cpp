// The first lesson, for players who don't do as they are told. Evening has the one who does.
#include <gtest/gtest.h>

#include "game/battle/gameworld.h"
#include "game/battlefield/loadout.h"
#include "game/data/accountdata.h"
#include "game/data/playerdatalist.h"
#include "game/progress/missions/missiondatalist.h"
#include "game/shell/lang.h"
#include "platform/kit/navigator.h"
#include "scenarios/books.h"
#include "scenarios/road.h"

namespace solvane {
namespace {

TEST(Lesson, WaitsForWhoDawdlesAndBeginsAnewForWhoLeft) {
    Evening evening("dawdler", {.width = 1024, .height = 768, .package = {}, .pictures = {}}, 1);
    Player& player = evening.player;
    evening.start();
    evening.beginLesson("Bimo");
    for (const int id : GoodsList::instance().getBTPropAndSkill())  // somebody else may play next on this device
        EXPECT_EQ(GoodsList::instance().getPriceByFrame(id), 0) << id;
    evening.followLesson("skill10");
    for (const Point beside : {Point{200, 100}, {1150, 60}, {680, 380}, {1100, 700}}) player.tapAt(beside);
    player.seconds(20);
    EXPECT_EQ(evening.pointedAt(), "skill10");
    evening.followLesson("rightBtn");
    evening.logout();

    evening.servers.run([](standin::Stage& stage) { stage.passDays(40); });  // the lesson's weapons have expired
    evening.beginLesson("Bimo");
    EXPECT_TRUE(player.reads(LangManager::t("freshWorld_guide0")));
    player.seconds(2);
    EXPECT_EQ(differences(evening.servers, "spare weapons"), "");  // these are read with the second one
    // Neither is the second weapon to be had: its steps are given up, also for who keeps closing the picker, and the
    // first one does.
    evening.servers.fault("GameProps.handle_fight_weapons", {.kind = standin::Fault::drop, .body = {}});
    player.complaints.expect("GameProps.handle_fight_weapons");
    evening.followLesson("weaponBtn");
    player.as([] { WeaponChangeManager::instance().resetWeaponData({}); });
    const auto asksForIt = [&] { return evening.pointedAt() == "weaponBtn"; };
    for (int visits = 0; visits < 6 && asksForIt(); ++visits) {
        player.tap("weaponBtn");
        player.seconds(0.7);
        if (!player.see("picker")) break;
        player.tap("picker/closeBtn");
        player.tap("skillBtn");
        player.seconds(0.2);
    }
    EXPECT_FALSE(asksForIt());
    // And the anger has been spent before the arrow asks for it.
    evening.followLesson("bomb");
    dynamic_cast<GameWorld&>(*Navigator::instance().activeScreen()).UILayer().setBombValue(0);
    player.frames(2);
    evening.followLesson();
    EXPECT_TRUE(GoodsList::instance().getBTPropAndSkill().empty());
    EXPECT_TRUE(MissionDataList::getInstance().getMissionByID(1011)->isClaimable());
    evening.servers.run([&](standin::Stage& stage) {
        const standin::Account& bimo = *stage.world.named("Bimo");
        EXPECT_GT(bimo.exp, 0);
        EXPECT_EQ(player.as([] { return PlayerDataList::instance().selfData().exp(); }), bimo.exp);
        EXPECT_EQ(player.as([] { return AccountData::instance().gameGold(); }), bimo.gold);
    });

    evening.logout();
    evening.enter("Bimo");  // and never again
}

}  // namespace
}  // namespace solvane
