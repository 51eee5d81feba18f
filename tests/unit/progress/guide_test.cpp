/*
 * Tests the arrow that guides a player through buttons on the stage, and the texts and counts of
 * the VIP levels. Taps go to points on the screen, not to the buttons, so the guide's mask and
 * anything lying on top can catch them. Each button adds its name to a text when a tap reaches it.
 */
#include <gtest/gtest.h>

#include "game/net/vipmanager.h"
#include "game/progress/guide/guidetipmanager.h"
#include "game/shell/lang.h"
#include "harness/game.h"
#include "platform/display/display.h"
#include "platform/kit/button.h"

namespace solvane {
namespace {

class ArrowTest : public testing::Test, public Owner {
  protected:
    ArrowTest() { startWithoutLogin(player); }
    Ref<Button> button(const std::string& name, double x) {
        auto made = make<Button>(Texture::empty());
        made->name = name;
        made->setSize(100, 100);
        made->setPosition(x, 300);
        made->on(Event::tap).add(this, [this, name] { taps += name; });
        Display::game().stage().add(made);
        return made;
    }
    void tap(const Node& node) {
        player.seconds(0.3);
        player.tapAt({node.x() + 50, node.y() + 50});
    }
    std::string pointedAt() const {
        // The cast also gives null when no arrow is seen, and the name is then empty.
        const auto* arrow = dynamic_cast<Pointer*>(player.see("guideArrow"));
        return arrow ? arrow->target()->name : "";
    }

    Player player{"arrow"};
    GuideTipManager& runner = GuideTipManager::instance();
    std::string taps;
};

TEST_F(ArrowTest, StepsFollowTouchesAndACompulsoryOneTakesNoOthers) {
    const auto a = button("a", 200), b = button("b", 500), c = button("c", 800);
    // The step without a control is passed over: after a the arrow stands at b. That step is
    // compulsory, so the tap on c reaches nothing. The step at c isn't, so a tap on a gets through
    // and ends the guide, which makes "aba".
    runner.showGuideByList({{"", false, a}, {"", true, nullptr}, {"", true, b}, {"", false, c}});
    tap(*a);
    EXPECT_EQ(pointedAt(), "b");
    tap(*c);
    tap(*b);
    EXPECT_EQ(pointedAt(), "c");
    tap(*a);
    EXPECT_FALSE(runner.isRunning());
    EXPECT_EQ(taps, "aba");

    runner.showByDisplayObject(*b);
    tap(*b);
    // Shown for a single control, the arrow stays after the tap. In a list the same tap moves it
    // on.
    EXPECT_EQ(pointedAt(), "b");
}

TEST_F(ArrowTest, NoMaskStaysWithoutAControlToTouch) {
    const auto a = button("a", 200), b = button("b", 500);
    runner.showByDisplayObject(*a);
    const auto cover = button("cover", 200);
    // cover lies exactly over a but under b. While a can't be touched the mask must be gone, or
    // the player would be stuck.
    Display::game().stage().insertBelow(cover.get(), b.get());
    tap(*b);
    cover->dispose();
    tap(*b);  // the mask is back
    // Hiding a lifts the mask again but the guide stays, while disposing of a ends it. Of three
    // taps on b two arrive.
    a->setVisible(false);
    tap(*b);
    EXPECT_EQ(taps, "bb");
    a->dispose();
    EXPECT_FALSE(runner.isRunning());
}

TEST(Vip, ALevelListsThePowersThatItHas) {
    Player player("vip");
    startWithoutLogin(player);
    const VipManager& vip = VipManager::instance();
    // Each power ends with a line break, so counting those counts the powers. The first pair is
    // written out because it gives the list its type.
    for (const auto& [level, lines] : {std::pair{1, 4}, {2, 7}, {3, 10}, {4, 11}, {5, 12}, {10, 12}})
        EXPECT_EQ(std::ranges::count(vip.getLevelTipInfo(level).powerList, '\n'), lines) << level;
    EXPECT_TRUE(vip.getLevelTipInfo(4).powerList.ends_with("11." + LangManager::t("vipPowerTip10", {1}) + "\n"));
    EXPECT_EQ(vip.getVipPowerTimes(VipManager::AUTO_FIGHT, 10), 40);
    // A level beyond the table gives 0 and not the value of the level below.
    EXPECT_EQ(vip.getVipPowerTimes(VipManager::AUTO_FIGHT, 11), 0);
    EXPECT_EQ(vip.getVipPowerTimes(VipManager::AUTO_FIGHT), 0);
}

}  // namespace
}  // namespace solvane
