// Ants that begin at a level.
#include <gtest/gtest.h>

#include "game/data/playerdatalist.h"
#include "game/shell/settings.h"
#include "scenarios/socialways.h"

namespace solvane {

TEST(Latecomer, TheAddressOfTheServersSaysWhereANewAntBegins) {
    Evening evening("latecomer");
    // Appended before start(), so that the address already holds the level when the player first
    // enters.
    Settings::instance().web += "level-30/";
    evening.start();
    evening.enter("Bimo");
    EXPECT_EQ(PlayerDataList::instance().selfData().level(), 30);
    evening.servers.run([](standin::Stage& stage) {
        standin::Account& bimo = *stage.world.named("Bimo");
        EXPECT_EQ(bimo.vipLevel, 3);
        EXPECT_EQ(bimo.worn.size(), 7u);
        const std::string weapon(GoodsList::slotOf(11));
        EXPECT_EQ(bimo.goods.at(bimo.wornIn(weapon)).synthesisLevel, "3|3|3|8|3|0|0") << "the stages need forged gear";
        // Puts the ant back to the beginning. The address still says 30, so level 1 at the next
        // login shows that it counts for new ants alone.
        bimo.exp = 0;
    });

    evening.logout();
    evening.enter("Bimo");
    EXPECT_EQ(PlayerDataList::instance().selfData().level(), 1) << "an ant that exists stays as it is";
}

TEST(Latecomer, ATestCanBeginThereToo) {
    Evening evening("latecomer-by-test");
    evening.start();
    // The second argument is the level and the last one the sex, as the checks below read them
    // back.
    evening.enter("Sari", 15, 0, 1);
    EXPECT_EQ(PlayerDataList::instance().selfData().level(), 15);
    EXPECT_EQ(PlayerDataList::instance().selfData().babySex, 1);
    evening.player.tap("playerInfo");
    // The profile on show is compared with the server's account, so an ant begun at a level must
    // agree on both sides.
    EXPECT_EQ(shownProfile(evening.player), profileOf(evening.servers, "Sari"));
}

}  // namespace solvane
