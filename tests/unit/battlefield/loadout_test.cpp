// Another weapon in the middle of a fight.
#include "game/battlefield/loadout.h"

#include "game/battlefield/robotbattlefield.h"
#include "game/data/records.h"
#include "game/net/gameserver.h"
#include "game/shell/eventcenter.h"
#include "game/shell/lang.h"
#include "game/ui/blockers.h"
#include "game/ui/texttip.h"
#include "harness/patience.h"
#include "platform/net/http.h"
#include "platform/net/tcp.h"
#include "unit/battlefield/arena.h"

namespace solvane {
namespace {

// Only the fields by which these tests tell weapons apart; typeID is the same 11 as that of the
// weapon worn from the start.
Ref<GoodsData> weapon(int onlyID, int frame) {
    auto item = make<GoodsData>();
    item->onlyID = onlyID;
    item->typeID = 11;
    item->frameID = frame;
    return item;
}

// The test plays both partners of a change: the game server, which answers over the line through
// wear, and the gateway, which answers the web request through say. A change needs both answers to
// last.
TEST(Loadout, ChangesWeaponsInAFight) {
    Arena arena("loadout");
    auto& web = arena.player.client.use<HttpNetwork>(std::make_unique<ScriptedHttp>());
    auto& line = arena.player.client.use<TcpNetwork>(std::make_unique<ScriptedTcp>());
    // Must be set before connect, or the connection wouldn't be taken up by itself.
    line.acceptAll = true;
    GameServer::instance().init("game", 9000);
    GameServer::instance().connect();
    arena.addPlayer(1002, 2, "Sekar", true);
    SelfCharacterCtrl& self = *arena.show<RobotBattlefield>("ROBOTBATTLEFIELD").localController();
    WeaponChangeManager& weapons = WeaponChangeManager::instance();
    const auto bomb = weapon(9, 1071), bow = weapon(10, 1101);
    auto wish = [&](const Ref<GoodsData>& chosen) {
        FrameLoop::instance().run(
            [&] { EventCenter::GameEvent().dispatch(GameEvent::CHANGE_WEAPON, WeaponWish{chosen}); });
    };
    auto wear = [&](int onlyID, int result = 0) {
        fromGame::WearGoods worn;
        worn.result = result;
        worn.position = "weapon";
        worn.onlyID = onlyID;
        worn.goods.onlyID = onlyID;
        worn.goods.typeID = 11;
        // Goes the whole way as a frame on the line, so a frame of the client has to pass before
        // it is heard.
        line.last().receive(writeFrame(fromGame::WearGoods::id, writeBody(worn)));
        arena.player.frames();
    };
    auto say = [&](const char* answer) { FrameLoop::instance().run([&] { web.last().onDone(200, answer); }); };
    auto carried = [&] {
        std::vector<int> ids;
        for (const auto& item : weapons.weaponVec()) ids.push_back(item->onlyID);
        return ids;
    };
    weapons.initWeapon();
    say(R"({"ret": 0, "weapon": {"1": [9, 11, 1]}})");  // a list whose first place is free
    EXPECT_EQ(carried(), std::vector{9});
    weapons.initWeapon();
    say(R"({"ret": 0, "weapon": false})");  // an empty list
    EXPECT_TRUE(carried().empty());
    weapons.resetWeaponData({bomb, bow});
    const BulletKind before = self.bulletKind();

    wish(bomb);
    // Comes while the bomb is still under way and must be dropped: after the answers the bomb is
    // worn and the bow still carried.
    wish(bow);  // one at a time
    EXPECT_TRUE(LoadData::isUp());
    wear(9);
    say(R"({"ret": 0})");
    EXPECT_FALSE(LoadData::isUp());
    EXPECT_EQ(self.character()->wqGoods(), bomb);
    EXPECT_NE(self.bulletKind(), before);
    // The weapon from the start, onlyID 1, has taken the place of the bomb, 9.
    EXPECT_EQ(carried(), (std::vector{1, 10}));

    const BulletKind bombs = self.bulletKind();
    wish(bow);
    wear(10);
    // The game server had agreed, yet the bow must not stay: bullets and carried weapons are as
    // before the wish.
    say(R"({"ret": 1})");  // the gateway refuses: the bomb is worn again
    EXPECT_EQ(TextTip::instance().text(), LangManager::t("equipFail"));
    EXPECT_EQ(self.bulletKind(), bombs);
    EXPECT_EQ(carried(), (std::vector{1, 10}));
    // Tells that the bomb is worn on the game server too, before the next wish.
    wear(9);

    wish(bow);
    // Nobody answers this wish. The loading sign must go by itself, and the answer that comes
    // afterwards may no longer change the weapon.
    arena.player.seconds(outOfPatience);
    EXPECT_FALSE(LoadData::isUp());
    wear(10);
    EXPECT_EQ(self.bulletKind(), bombs);
}

}  // namespace
}  // namespace solvane
