// Paid coins: the dialog's products, orders, payments by the phone's kit, receipts that nobody may lose.
#include "game/gateway/payment.h"

#include "game/data/accountdata.h"
#include "game/data/basevalues.h"
#include "game/data/logindata.h"
#include "game/data/playerdatalist.h"
#include "game/gateway/hooks.h"
#include "game/gateway/paymentdlg.h"
#include "game/gateway/recharge.h"
#include "game/shell/assets.h"
#include "game/shell/missionreport.h"
#include "game/shell/timepiece.h"
#include "game/ui/blockers.h"
#include "game/ui/texttip.h"
#include "platform/kit/button.h"
#include "platform/native/alert.h"
#include "platform/native/browser.h"
#include "platform/text/textbox.h"
#include "unit/gateway/desk.h"

namespace solvane {
namespace {

// Swaps three of the client's services for recording doubles before a test starts. The tests then
// play the server with answer(), the phone's kit with kits.answers and the passing of time with
// frames(), and read what PaymentManager did from net.requests, kits.calls, toasts and missions.
struct PaymentTest : DeskTest {
    struct Hooks : PaymentHooks {
        void getActivityState() override { ++asked; }
        int asked = 0;
    };
    struct Missions : MissionReport {
        // Keeps the action and the amount and drops the other two arguments. A later report
        // overwrites an earlier one, so a test that expects silence has to clear last first.
        void report(int action, int amount, int, int) override {
            last = std::to_string(action) + " " + std::to_string(amount);
        }
        std::string last;
    };
    Hooks& hooks = client.use<PaymentHooks>(std::make_unique<Hooks>());
    Missions& missions = client.use<MissionReport>(std::make_unique<Missions>());
    ScriptedExtensions& kits = client.use<ExtensionHost>(std::make_unique<ScriptedExtensions>());

    // The maker matters: with "Linux" makePayment() turns the buyer away before it sends a
    // request. The uid is the buyer whom a receipt's mission is later compared with.
    PaymentTest() {
        device.makerText = "Android";
        PlayerDataList::instance().selfData().uid = 1001;
    }
    // The callback gets the share that is done, so loaded turns true at exactly 1. Dialog tests
    // call this first, since their layout comes from the queued file.
    void load(const std::vector<std::string>& places) {
        AssetManager& assets = Assets::sAsset();
        for (const std::string& place : places) assets.enqueue("package:res/" + place);
        bool loaded = false;
        assets.load(this, [&](double share) { loaded = share == 1; });
        waitFor([&] { return loaded; });
    }
    // Gives up after 100 frames and then asks done() once more, so done() must be free of side
    // effects. A failure is noted but doesn't end the test, and the lines after it still run.
    template <class F>
    void waitFor(F done) {
        for (int i = 0; i < 100 && !done(); ++i) frames(1);
        EXPECT_TRUE(done());
    }
    // Writes the newest kit call as one line, with numbers marked by # and texts left bare. The
    // text "5000" and the number 5000 thus look different, and a wrong argument type fails the
    // comparison. With no call recorded the result is empty.
    std::string lastCall() {
        if (kits.calls.empty()) return "";
        std::string text = kits.calls.back().name;
        for (const ExtensionValue& value : kits.calls.back().arguments) {
            text += ' ';
            std::visit(
                [&](const auto& v) {
                    // The branch has to be chosen at compile time: the lambda is built for each
                    // type the variant can hold, and std::to_string doesn't accept a string.
                    if constexpr (std::is_same_v<std::decay_t<decltype(v)>, std::string>) {
                        text += v;
                    } else {
                        text += "#" + std::to_string(v);
                    }
                },
                value);
        }
        return text;
    }
    static Node* find(std::string_view name) { return Display::game().stage().findDeep(name); }
    // Gives "none" both for a node that doesn't exist and for one that isn't a TextBox, so a
    // comparison fails instead of crashing.
    static std::string text(std::string_view name) {
        auto* box = dynamic_cast<TextBox*>(find(name));
        return box ? box->text() : "none";
    }
    // A node that can't be touched is left alone, as it would be under a finger. The node must
    // exist, because the result of find() is used unchecked.
    void press(std::string_view name) {
        if (find(name)->touchable()) FrameLoop::instance().run([&] { find(name)->raise(Event::tap); });
    }
};

TEST_F(PaymentTest, EveryPayModeHasItsCall) {
    // The text stops inside the value of PMODE. Each case adds its mode and the closing
    // characters, so one order serves them all.
    const std::string order =
        R"({"orderInfo":{"ORDER":"o1","PAMOUNT":"5000","PCOINS":100,"PAYCONFID":"p1","SITEMID":"s1",
        "apiKey":"hidden","country":360,"currency":"361","items":[{"code":"A","price":5000,"type":1}],"PMODE":")";
    // The same PAMOUNT goes to mode 147 as the number 5000 and to mode 205 as text. For 269 an
    // item becomes code, coins, price and type: "A", 100, 5000 and 1 give "A|100
    // KestuCash|5000|1". Modes 239 and 7 lead to no kit call.
    const std::pair<const char*, const char*> cases[] = {
        {"12", "googlepayment p1 o1"},
        {"147", "zingmobile o1 #5000"},
        {"205", "mimopayment s1 p1 o1 5000"},
        {"269", "codePay codaIndosat o1 hidden #360 #361 A|100 KestuCash|5000|1"},
        {"239", ""},
        {"7", ""}};
    for (auto [mode, wanted] : cases) {
        // Without this the call of the case before would still be the last one, and the modes that
        // expect no call would fail.
        kits.calls.clear();
        PaymentManager::instance().makePayment("12-100");
        // Two fields are compared at once: id "12-100" followed by mid "1001" reads "12-1001001".
        EXPECT_EQ(fields(net.last())["id"] + fields(net.last())["mid"], "12-1001001");
        answer(order + mode + "\"}}");
        EXPECT_EQ(lastCall(), wanted) << mode;
    }
    // The apiKey is handed to codePay as an argument, but it must not turn up in the log.
    EXPECT_EQ(log.find("hidden"), std::string::npos);
    // Both failures show the same text in different places: a refusal by the server goes to the
    // toast, a lost connection to the TextTip.
    for (const bool isAnswered : {true, false}) {
        toasts.last.clear();
        PaymentManager::instance().makePayment("12-100");
        isAnswered ? answer(R"({"ret":1})") : net.last().onFailed("no network");
        EXPECT_EQ(isAnswered ? toasts.last : TextTip::instance().text(), LangManager::t("noAnswer"));
    }
    kits.calls.clear();
    PaymentManager::instance().makePayment("12-100");
    LoginData::instance().login(1002, "key");  // somebody else, who would pay for it
    answer(order + "12\"}}");
    EXPECT_EQ(lastCall(), "");
    // The maker is looked at before anything is sent, so the count of requests stays as it was.
    device.makerText = "Linux";
    const std::size_t before = net.requests.size();
    PaymentManager::instance().makePayment("12-100");
    EXPECT_EQ(net.requests.size(), before);
    EXPECT_EQ(toasts.last, "no support for PC!");
}

TEST_F(PaymentTest, AReceiptIsKeptUntilTheServerHasAnswered) {
    // The result is raised while the kit call is still running, so the manager must be ready for a
    // receipt before that call returns.
    kits.answers["googlepayment"] = [](Extension& kit, auto&) {
        kit.raise("GOOGLE_RESULT", R"({"base64SignedData":"data+1","dataSignature":"sign"})");
        return ExtensionResult{};
    };
    PaymentManager::instance().makePayment("12-100");
    answer(R"({"orderInfo":{"ORDER":"o1","PMODE":"12","PAYCONFID":"p1"}})");
    // Writing a file below Payment.json turns that name into a folder, so the receipt can't be
    // saved there. It has to be sent all the same. Once the folder is gone, this run must still
    // manage to save it, because the next Client finds it on the disk.
    Files::instance().write("storage:store/Solvane/Payment.json/in the way", "");  // a full device, for a while
    frames(1);
    std::filesystem::remove_all(folder.path / "storage/store/Solvane/Payment.json");
    ASSERT_EQ(net.requests.size(), 2u);
    EXPECT_EQ(url(1), "http://web.test/solvanemobile/mobile/check_pay_order.php?sid=111");
    // Request 0 was the order and request 1 the receipt. After this failure the receipt goes out
    // again within 16 seconds as request 2, and the page of HTML that answers it doesn't count as
    // an acceptance.
    net.last().onFailed("no network");
    frames(16 * framesPerSecond);
    ASSERT_EQ(net.requests.size(), 3u);
    answer("<html>");
    {
        // The next run of the game.
        Client next;
        Client::Scope there(next);
        // The new Client shares nothing with the first but the storage folder. Files must be in
        // place before PaymentManager::instance(), which reads the saved receipts and sends them
        // as it is created.
        next.use<Files>(
            std::make_unique<Files>(FileRoots{(folder.path / "storage").string(), SOLVANE_BUILD "/package/3"}));
        auto& net2 = next.use<HttpNetwork>(std::make_unique<ScriptedHttp>());
        auto& hooks2 = next.use<PaymentHooks>(std::make_unique<Hooks>());
        PaymentManager::instance();
        ASSERT_EQ(net2.requests.size(), 1u);
        // The plus sign shows that the value was encoded: a bare plus in a form field would be
        // read back as a space.
        EXPECT_EQ(fields(net2.last())["base64SignedData"] + fields(net2.last())["dataSignature"], "data+1sign");
        net2.last().onDone(200, R"({"ret":0})");
        EXPECT_EQ(hooks2.asked, 1);
    }
    // A third run over the same folder: ret 0 has removed the receipt from the disk too, so
    // nothing is sent.
    Client last;
    Client::Scope there(last);
    last.use<Files>(std::make_unique<Files>(FileRoots{(folder.path / "storage").string(), SOLVANE_BUILD "/package/3"}));
    auto& net3 = last.use<HttpNetwork>(std::make_unique<ScriptedHttp>());
    PaymentManager::instance();
    EXPECT_TRUE(net3.requests.empty());
}

// The server may have been at fault. The store tells of this purchase twice.
TEST_F(PaymentTest, ARefusedReceiptIsSentAgain) {
    kits.answers["googlepayment"] = [](Extension& kit, auto&) {
        // The two results are equal, so they make one receipt: with the order that is two
        // requests, not three.
        for (int i = 0; i < 2; ++i) kit.raise("GOOGLE_RESULT", R"({"base64SignedData":"data","dataSignature":"sign"})");
        return ExtensionResult{};
    };
    PaymentManager::instance().makePayment("12-100");
    answer(R"({"orderInfo":{"ORDER":"o1","PMODE":"12","PAYCONFID":"p1"}})");
    frames(1);
    EXPECT_EQ(net.requests.size(), 2u);
    answer(R"({"ret":1})");
    // Emptying the toast here lets the last line of the test prove that the later runs said
    // nothing.
    EXPECT_EQ(std::exchange(toasts.last, ""), "pay error!");
    // At the next start at once; after that it can wait, since it may have been paid out.
    const std::pair<std::size_t, std::size_t> starts[] = {{1, 2}, {0, 1}, {0, 1}};
    // The first start sends at once, is refused, and sends again within 31 seconds: two requests.
    // The other two starts send nothing at first and one request within the same 31 seconds.
    for (const auto& [atOnce, soon] : starts) {
        Client next;
        Client::Scope there(next);
        next.use<Files>(
            std::make_unique<Files>(FileRoots{(folder.path / "storage").string(), SOLVANE_BUILD "/package/3"}));
        next.use<TimeSource>(std::make_unique<ManualTime>());
        auto& nextNet = next.use<HttpNetwork>(std::make_unique<ScriptedHttp>());
        PaymentManager::instance();
        ASSERT_EQ(nextNet.requests.size(), atOnce);
        // With nothing sent there is no last request to answer, hence the condition.
        if (atOnce > 0) nextNet.last().onDone(200, R"({"ret":1})");
        frames(31 * framesPerSecond);
        ASSERT_EQ(nextNet.requests.size(), soon);
        nextNet.last().onDone(200, R"({"ret":1})");
        frames(45 * framesPerSecond);  // the next pause goes by all refusals, not by those of this run
        EXPECT_EQ(nextNet.requests.size(), soon);
    }
    EXPECT_EQ(toasts.last, "");
}

// As at launch, when the last run was closed while the store was in front; or long after it was paid out.
TEST_F(PaymentTest, WhatTheStoreTellsUnaskedFrightensNobody) {
    // The handler keeps the kit and raises nothing, so the test can let the store speak later, at
    // a moment of its own choosing.
    Extension* store = nullptr;
    kits.answers["googlepayment"] = [&](Extension& kit, auto&) {
        store = &kit;
        return ExtensionResult{};
    };
    PaymentManager::instance().makePayment("12-100");
    answer(R"({"orderInfo":{"ORDER":"o1","PMODE":"12","PAYCONFID":"p1"}})");
    // The first result belongs to the order just made and counts for the mission. The second is
    // the same receipt with no order waiting, so it is accepted without a report.
    for (const char* mission : {"112 79", ""}) {
        missions.last.clear();
        store->raise("GOOGLE_RESULT", R"({"base64SignedData":"data","dataSignature":"sign"})");
        frames(1);
        answer(R"({"ret":0})");
        EXPECT_EQ(missions.last, mission);
    }
    // Nobody is waiting for this one, so its refusal stays silent, whereas a refusal right after a
    // purchase shows "pay error!".
    store->raise("GOOGLE_RESULT", R"({"base64SignedData":"data","dataSignature":"sign"})");
    frames(1);
    answer(R"({"ret":1})");
    EXPECT_EQ(toasts.last, "");
}

// He is in a fight by then, and some carriers charge without a question.
TEST_F(PaymentTest, AnOrderThatIsLateIsNotPaid) {
    PaymentManager::instance().makePayment("147-28");
    // By now the manager has given up and said so. The request can still be answered, which is how
    // the late order gets in below.
    frames(16 * framesPerSecond);
    EXPECT_EQ(TextTip::instance().text(), LangManager::t("noAnswer"));
    answer(R"({"orderInfo":{"ORDER":"o1","PMODE":"147","PAMOUNT":"5000"}})");
    EXPECT_EQ(lastCall(), "");
}

TEST_F(PaymentTest, ImpatientTapsPayOnce) {
    Display::game().start();
    // Six taps of two phases with 5 frames after each phase, 60 frames in all. The point 100, 100
    // lies in the middle of the 200 by 200 button.
    const auto tapOften = [&] {
        for (int i = 0; i < 6; ++i) {
            for (const TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) {
                FrameLoop::instance().run([&] { touchDisplays(1, phase, 100, 100); });
                frames(5);
            }
        }
    };
    auto* button = Display::game().stage().add(make<Quad>(200, 200, 0));
    bool isPublishers = false;
    button->onTouch().add(this, [&](TouchEvent& event) {
        if (!event.find(*button, TouchPhase::ended)) return;
        isPublishers ? openRecharge() : PaymentManager::instance().makePayment("147-28");
    });
    tapOften();
    EXPECT_EQ(net.requests.size(), 1u);
    answer(R"({"orderInfo":{"ORDER":"o1","PMODE":"147","PAMOUNT":"5000"}})");
    // The kit has been called, but the app hasn't been deactivated, so its screen can't have
    // opened. Taps must stay blocked through this gap or they would order a second time.
    frames(4 * framesPerSecond);
    tapOften();  // its screen hasn't come yet
    EXPECT_EQ(net.requests.size(), 1u);
    // Leaving the app and coming back shows that the kit's screen was there and is gone, which
    // lets the next tap through.
    NativeApp::instance().deactivate();
    NativeApp::instance().activate();  // he has cancelled there
    // From here a tap goes to openRecharge(), which in this edition calls the kit directly. The
    // earlier payment and one call for six taps make two.
    settings().edition = 2;
    isPublishers = true;
    tapOften();
    EXPECT_EQ(kits.calls.size(), 2u);
}

TEST_F(PaymentTest, AReceiptCountsOnlyForTheMissionOfItsBuyer) {
    kits.answers["googlepayment"] = [](Extension& kit, auto&) {
        kit.raise("GOOGLE_RESULT", R"({"base64SignedData":"data","dataSignature":"sign"})");
        return ExtensionResult{};
    };
    // The player changes between the sending of the receipt and its answer. 1001 has to come
    // first: the uid stays changed after a round, and the second purchase must still begin as
    // 1001.
    for (const std::uint32_t whoPlaysThen : {1001, 1002}) {
        missions.last.clear();
        PaymentManager::instance().makePayment("12-100");
        answer(R"({"orderInfo":{"ORDER":"o1","PMODE":"12","PAYCONFID":"p1"}})");
        frames(1);
        PlayerDataList::instance().selfData().uid = whoPlaysThen;
        answer(R"({"ret":0})");
        EXPECT_EQ(missions.last, whoPlaysThen == 1001 ? "112 79" : "");
    }
}

TEST_F(PaymentTest, AReceiptThatNobodyReadsIsSentEverMoreRarely) {
    // The handler holds this by reference, so pay() can choose what the store returns before it
    // orders.
    std::string receipt;
    kits.answers["googlepayment"] = [&](Extension& kit, auto&) {
        kit.raise("GOOGLE_RESULT", receipt);
        return ExtensionResult{};
    };
    const auto pay = [&](const char* result) {
        receipt = result;
        PaymentManager::instance().makePayment("12-100");
        answer(R"({"orderInfo":{"ORDER":"o1","PMODE":"12","PAYCONFID":"p1"}})");
        frames(1);
        return net.requests.size();
    };
    // A result with empty fields isn't kept for another try. The 40 seconds reach past the first
    // pause of 30, after which a kept receipt would have been sent again.
    const std::size_t calledOff = pay(R"({"base64SignedData":"","dataSignature":""})");
    answer("{}");
    frames(40 * framesPerSecond);
    EXPECT_EQ(net.requests.size(), calledOff);
    std::size_t sent = pay(R"({"base64SignedData":"data","dataSignature":"sign"})");
    // The pause doubles from 30 seconds and stops growing at 480. An answer without ret settles
    // nothing. For 30, nothing may be sent after 29 seconds, and exactly one request must have
    // gone out after 31.
    for (const int pause : {30, 60, 120, 240, 480, 480}) {
        answer("{}");
        frames((pause - 1) * framesPerSecond);
        EXPECT_EQ(net.requests.size(), sent) << pause;
        frames(2 * framesPerSecond);
        EXPECT_EQ(net.requests.size(), ++sent) << pause;
    }
}

// Prices come as text or as number, and a channel without products is false instead of a list.
// Channel 12 isn't sorted: its dearest product stands second, yet the dialog shows it first.
constexpr const char* products =
    R"({"productInfo":{"12":[{"id":"a","pamount":"4.99","pcoins":300},{"id":"b","pamount":"99.99","pcoins":7500},
    {"id":"c","pamount":"49.99","pcoins":3500},{"id":"d","pamount":"19.99","pcoins":1300},{"id":"e","pamount":"59.99","pcoins":4300},
    {"id":"f","pamount":"29.99","pcoins":2000},{"id":"g","pamount":"9.99","pcoins":620},{"id":"h","pamount":"1.99","pcoins":110}],
    "205":[{"id":"t","pamount":2500,"pcoins":28}],"269":false,"147":[{"id":"z","pamount":5000,"pcoins":934}]}})";

TEST_F(PaymentTest, TheDialogSellsByChannel) {
    load({"asset/paymentDlg.info"});
    AccountData::instance().setKestuCoin(380);
    // The level decides which channels are open, so the player needs enough experience for the
    // buttons pressed below.
    PlayerDataList::instance().selfData().setExp(100000000);
    openRecharge();
    answer(products);
    waitFor([] { return find("btn_buy") != nullptr; });
    frames(2);
    picture("recharge");
    EXPECT_EQ(text("kestuTxt"), "380");
    EXPECT_EQ(text("kestu") + text("money"), "7500$99.99");

    press("telkBtn");
    frames(2);
    // Coins and price are read together: 28 coins and 2500 give "28" and "2.5K IDR". In the same
    // way 934 and 5000 give "9345K IDR" further down.
    EXPECT_EQ(text("kestu") + text("money"), "282.5K IDR");
    press("zingMobileBtn");
    frames(2);
    picture("recharge-zing");
    EXPECT_EQ(text("kestu") + text("money"), "9345K IDR");
    press("btnS_close");
    frames(12);
    EXPECT_FALSE(find("kestuTxt"));

    const std::size_t before = net.requests.size();
    openRecharge();
    EXPECT_EQ(net.requests.size(), before);  // the products are known
    frames(2);
}

TEST_F(PaymentTest, ProductsThatLieFurtherRightAreMarked) {
    Display::game().start();
    load({"asset/paymentDlg.info"});
    openRecharge();
    // Puts a ninth product in front of the eight of channel 12, enough for the mark to show.
    answer(replaceAll(products, R"("12":[)", R"("12":[{"id":"i","pamount":"0.99","pcoins":50},)"));
    waitFor([] { return find("btn_buy") != nullptr; });
    frames(2);
    picture("recharge-more");
    EXPECT_TRUE(find("scrollMark")->visible());
}

TEST_F(PaymentTest, WithoutProductsTheDialogGoes) {
    load({"asset/paymentDlg.info"});
    Client::of<BaseValues>().rows = {{0, 100}, {1, 100}};  // level 1, to which only the first channel is open
    // The last reply does hold a product, in a channel that level 1 can't use and under a key
    // instead of in a list. It must stay last, because the end of the test opens the dialog again
    // and finds that product without a new answer.
    const char* answers[] = {"", R"({"productInfo":{"12":[]}})",
                             R"({"productInfo":{"12":false,"205":false,"269":false,"147":false}})",
                             R"({"productInfo":{"12":false,"205":{"1":{"id":"t"}},"269":false,"147":false}})"};
    for (const char* reply : answers) {
        const int before = Display::game().stage().count();
        openRecharge();
        answer(reply);
        EXPECT_TRUE(TextTip::instance().isUp() || !toasts.last.empty());
        frames(12);
        // Both kinds of message are cleared, or the one from this reply would satisfy the check
        // for the next.
        TextTip::instance().reset();
        EXPECT_EQ(Display::game().stage().count(), before);
        toasts.last.clear();
    }
    PlayerDataList::instance().selfData().setExp(1);  // the highest level
    openRecharge();
    waitFor([] { return find("telkBtn") != nullptr; });
    press("telkBtn");
    frames(2);
    EXPECT_TRUE(find("btn_buy"));
}

TEST_F(PaymentTest, EditionOneAsksForTheBalancesWhenTheDialogCloses) {
    settings().edition = 1;
    AccountData::instance().setKestuCoin(100);
    openRecharge();
    frames(15);
    press("3");
    press("3");
    // Two presses make one call. The comparison covers the first 22 characters, up to "d4", and
    // leaves the rest of the arguments open.
    EXPECT_EQ(lastCall().substr(0, 22), "KestuPay 10 7 1 243 d4");
    EXPECT_EQ(kits.calls.size(), 1u);
    EXPECT_TRUE(LoadData::isUp());

    device.makerText = "iOS";
    client.use<Browser>(std::make_unique<ScriptedBrowser>()).installed = false;
    press("1");
    ASSERT_EQ(device.opened.size(), 1u);
    EXPECT_NE(device.opened[0].find("payweb/index.php?c=index&m=pay&sid=5&appid=278&ptype=1&sitemid=d4"),
              std::string::npos);
    // The description is UTF-8 written as percent codes with small hex digits. Of clientTime just
    // the beginning is compared.
    EXPECT_NE(device.opened[0].find("&amt=1&desc=10%e6%be%9c%e7%9f%b3%e5%b8%81&clientTime=17"), std::string::npos);
    EXPECT_TRUE(net.requests.empty());
    frames(20);
    ASSERT_TRUE(alertIsUp());
    // The balances are asked for once both taps are through; until then no request has been sent.
    tap(820, 500);
    tap(550, 500);
    ASSERT_EQ(net.requests.size(), 1u);
    answer(R"({"ret":0,"account":[5,0,6,160,0,7]})");
    // The mission gets the gain, not the balance: 160 in the answer less the 100 set at the start
    // is 60.
    EXPECT_EQ(missions.last, "112 60");
    EXPECT_EQ(AccountData::instance().kestuCoin(), 160);
}

}  // namespace
}  // namespace solvane
