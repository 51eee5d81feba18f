// A player in the hall whose bag and purse a test fills, and holds against the server's.
#pragma once
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>

#include "game/data/accountdata.h"
#include "game/data/goodslist.h"
#include "game/progress/missions/missionmanager.h"
#include "game/shell/lang.h"
#include "game/shell/missionreport.h"
#include "game/ui/guidehooks.h"
#include "game/ui/texttip.h"
#include "scenarios/itemsway.h"
#include "scenarios/road.h"

namespace solvane {

// Keeps two sets of books in step: give and setBalances change the account at the server and then
// the client's own lists by hand, and expectAsAtServer later compares the two. In between, a test
// taps through the screens, answers questions and takes away toasts. The client's lists are shared
// singletons, so each change stays for the steps that follow. Two recorders stand in for the
// client's mission report and hall guide and keep what the game told them.
class Customer : public Evening {
  public:
    explicit Customer(const std::string& name, const Player::Options& options = {}, int edition = 3, int vipLevel = 0)
        : Evening(name, options, edition) {
        start();
        enter("Bimo", 20, vipLevel);
        // Put in after enter, so reports made on the way into the hall are not recorded. The
        // client owns both objects; the pointers kept here are only borrowed.
        missions = &player.client.use<MissionReport>(std::make_unique<Missions>());
        guide = &player.client.use<HallGuide>(std::make_unique<Guide>());
    }

    void atServer(const std::function<void(standin::World&, standin::Account&)>& call) {
        servers.run([&](standin::Stage& stage) { call(stage.world, *stage.world.named("Bimo")); });
    }
    // Gives the new item's onlyID.
    int give(standin::ItemCount item, const std::function<void(GoodsRecord&)>& change = {}) {
        GoodsRecord given;
        atServer([&](standin::World& world, standin::Account& account) {
            GoodsRecord& record = account.goods.at(world.give(account, item).onlyID);
            // The change is made before the copy is taken, so server and client get the same
            // altered record. An empty function is skipped.
            if (change) change(record);
            given = record;
        });
        GoodsList::instance().addGoodsByStr(given);
        return given.onlyID;
    }
    void setBalances(int gold, int coins) {
        atServer([&](standin::World&, standin::Account& account) {
            account.gold = gold;
            account.coin = coins;
        });
        AccountData::instance().setGameGold(gold);
        AccountData::instance().setKestuCoin(coins);
    }
    // The next reply of this command is this one, whatever the server has done.
    template <class M>
    void hear(const M& reply) {
        servers.fault("game " + std::to_string(M::id), {.kind = standin::Fault::say, .body = writeBody(reply)});
    }

    static GoodsList::Item item(int onlyID) { return GoodsList::instance().getGoodsByOnlyID(onlyID); }
    static int owned(int typeID, int frameID) { return GoodsList::instance().getGoodsNumInMission(typeID, frameID); }
    static std::int64_t gold() { return AccountData::instance().gameGold(); }
    static std::int64_t coins() { return AccountData::instance().kestuCoin(); }
    // Throws std::bad_cast if the control at this path is not a TextBox.
    std::string textOf(const std::string& path) { return dynamic_cast<TextBox&>(player.waitFor(path)).text(); }
    void tapItem(int onlyID) { player.tap("item" + std::to_string(onlyID)); }
    // Waits for a toast that holds these words, and takes it away.
    void expectToast(const std::string& words) {
        TextTip& toast = TextTip::instance();
        player.waitFor("\"" + words + "\"", [&] { return toast.isUp() && toast.text().find(words) != words.npos; });
        // Without the reset, the same toast could satisfy the next expectation too.
        toast.reset();
        player.frames(2);
    }
    void expectWord(const char* key) { expectToast(LangManager::t(key)); }
    // Waits until the question itself can be read, so that the answer does not go to another
    // dialog.
    void answer(const char* questionKey, bool yes) {
        player.waitFor(questionKey, [&] { return player.reads(LangManager::t(questionKey)); });
        player.seconds(0.4);
        player.tap(yes ? "btnYes" : "btnNo");
    }

    // Copies the account's facts at the server and checks them outside that call. The sizes are
    // compared too, because the loop goes over the server's goods and would not notice an extra
    // one at the client.
    void expectAsAtServer() {
        std::map<int, GoodsRecord> goods;
        std::map<std::string, int> worn;
        std::int64_t serverGold = 0, serverCoins = 0;
        atServer([&](standin::World&, standin::Account& account) {
            goods = account.goods;
            worn = account.worn;
            serverGold = account.gold;
            serverCoins = account.coin;
        });
        EXPECT_EQ(gold(), serverGold);
        EXPECT_EQ(coins(), serverCoins);
        EXPECT_EQ(GoodsList::instance().list().size(), goods.size());
        for (const auto& [onlyID, record] : goods) {
            GoodsData there;
            there.updateGoodsInfo(record);
            // The server keeps what is worn as slot name to onlyID, so place is worked out from
            // that. If a slot holds 7, item 7 gets place 1, and item 9 for the same slot gets 0.
            const auto slot = worn.find(std::string(there.getPosName()));
            there.place = slot != worn.end() && slot->second == onlyID;
            EXPECT_EQ(factsOf(*item(onlyID)), factsOf(there)) << there.name;
        }
    }

    // Notes each action and passes it on to the MissionManager, so missions go on counting while a
    // test looks at the list.
    struct Missions : MissionReport {
        void report(int action, int pcate, int pframe, int count) override {
            actions.push_back(action);
            MissionManager::instance().updateMissionData(action, pcate, pframe, count);
        }
        void getMissionState() override { MissionManager::instance().getMissionState(); }
        long times(int action) const { return std::count(actions.begin(), actions.end(), action); }
        std::vector<int> actions;
    };
    // Keeps only the latest finger and arrow. A test sets kind and goal to choose what the game
    // hears when it asks.
    struct Guide : HallGuide {
        void guide(Node& control, const std::string&) override { finger = control.name; }
        void show(const Rect&, const std::string&) override { finger = "a place"; }
        void stop() override { finger.clear(); }
        MissionKind getMissionFlag() override { return kind; }
        std::optional<GuideGoal> getUnCompleteSubMissions() override { return goal; }
        void announce(const std::vector<GuideStep>& steps) override {
            arrow.clear();
            // Controls a and b with steps 1 and 2 give "a:1 b:2 ", with a space at the end as
            // well.
            for (const auto& [control, step] : steps) arrow += control->name + ":" + std::to_string(step) + " ";
        }
        std::string finger, arrow;
        MissionKind kind = MissionKind::none;
        std::optional<GuideGoal> goal;
    };
    Missions* missions;
    Guide* guide;

  private:
    // Place is reduced to worn or not, so any two places other than 1 count as equal. The
    // experience is cast because a braced list allows no narrowing.
    static std::vector<int> factsOf(const GoodsData& goods) {
        return {goods.amount,        goods.place == 1, goods.stutas,
                goods.attack,        goods.nimble,     goods.attackLevel,
                goods.strengthenNum, goods.isbind,     static_cast<int>(goods.strengthenExp)};
    }
};

}  // namespace solvane
