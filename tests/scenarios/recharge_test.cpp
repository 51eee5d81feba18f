// Paid coins on a phone: the channels of each level, and a purchase whose receipt reaches nobody at first.
#include <gtest/gtest.h>

#include "game/data/basevalues.h"
#include "game/shell/hooks.h"
#include "game/shell/lang.h"
#include "platform/files/store.h"
#include "platform/native/extension.h"
#include "scenarios/road.h"

namespace solvane {
namespace {

using standin::Fault;
using standin::Stage;

TEST(Recharge, CoinsArriveThoughTheLineBreaksAtTheReceipt) {
    Evening evening("coins");
    Player& player = evening.player;
    player.device->makerText = "Android";
    auto& kits = player.client.use<ExtensionHost>(std::make_unique<ScriptedExtensions>());
    // Plays the shop's part: the purchase answers at once with an event whose signed data is the
    // call's second argument, so no real shop is needed.
    kits.answers["googlepayment"] = [](Extension& kit, auto& arguments) {
        kit.raise("GOOGLE_RESULT", R"({"base64SignedData":")" + std::get<std::string>(arguments.at(1)) +
                                       R"(","dataSignature":"signed"})");
        return ExtensionResult{};
    };
    auto setLevel = [&](int level) {
        evening.servers.run([level, device = "1 " + deviceIdentifier("")](Stage& stage) {
            standin::Account& account = stage.world.login(device);
            account.exp = BaseValues::getScoreByLevel(level - 1);
            // The second call, for level 7, finds the role already there and changes only the
            // experience.
            if (account.babyName.empty()) stage.world.giveRole(account, "Bimo", 0);
        });
    };
    auto openDialog = [&] {
        player.tap("paymentBtn");
        player.waitFor("googleBtn");
        player.waitFor("btn_buy");
        player.seconds(0.5);
    };
    setLevel(6);
    evening.start();
    evening.enter("Bimo");
    // With the product list lost, the first tap must end in a message and take the loading overlay
    // away. The next tap must then open the dialog as usual.
    evening.servers.fault("get_products.php", {.kind = Fault::drop});
    player.tap("paymentBtn");
    player.waitFor("a word on the silence", [&] { return player.reads(LangManager::t("noAnswer")); });
    EXPECT_FALSE(LoadingOverlay::instance().isShow());
    openDialog();
    EXPECT_FALSE(player.see("telkBtn"));
    player.tap("btnS_close");

    // The lobby tells what has been learned meanwhile.
    setLevel(7);
    player.tap("yxdt");
    player.waitFor("createRoomBtn");
    player.tap("backBtn");
    openDialog();
    player.picture("channels");
    for (const char* channel : {"telkBtn", "indosatBtn", "esiaBtn", "zingMobileBtn"}) {
        EXPECT_TRUE(player.see(channel)) << channel;
    }
    // Has to be set before the purchase, so that the first attempt to hand in the receipt fails.
    evening.servers.fault("check_pay_order.php", {.kind = Fault::refuse});
    player.tapTwice("btn_buy");  // 110 coins, once
    player.tap("btnS_close");
    // 20 coins and the 110 bought make 130. If the double tap bought twice, or a receipt sent
    // again were paid again, 240 would stand here.
    player.waitFor("the coins", [&] { return player.reads("\n130\n"); });
    player.seconds(40);  // the receipt is sent again meanwhile
    EXPECT_TRUE(player.reads("\n130\n")) << player.texts();
    player.picture("paid");
}

// The app was closed before the server had answered.
TEST(Recharge, WhatTheLastRunHasPaidForIsThereBeforeTheLogin) {
    Evening evening("coins-later", {.takesPictures = false});
    standin::Account* buyer = nullptr;
    // The account is made before the client starts, since the receipt below must carry its mid.
    // The pointer is kept to read the balance at the server later.
    evening.servers.run([&, device = "1 " + deviceIdentifier("")](Stage& stage) {
        buyer = &stage.world.login(device);
        buyer->coin = 20;
    });
    const std::string receipt = R"([{"base64SignedData":")" + std::to_string(buyer->mid) + R"(-110-1"}])";
    // Leaves in the store what an interrupted run would have left. It must be there before
    // start(), which is what hands it in.
    KeyValueStore::open("Solvane/Payment").set("receipts", receipt);
    evening.start();
    // Nobody has entered yet, so the 20 + 110 coins can come only from the start itself.
    evening.servers.run([&](Stage&) { EXPECT_EQ(buyer->coin, 130); });
}

}  // namespace
}  // namespace solvane
