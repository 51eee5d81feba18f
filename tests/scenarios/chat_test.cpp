// Chat window, marquee and bubbles.
#include "servers/features/chat.h"

#include <gtest/gtest.h>

#include <ctime>
#include <limits>

#include "game/battle/battlescene.h"
#include "game/battle/gameworld.h"
#include "game/battlefield/hud.h"
#include "game/data/accountdata.h"
#include "game/hall/mainmenu.h"
#include "game/net/battleserver.h"
#include "game/net/gameserver.h"
#include "game/net/roomline.h"
#include "game/shell/assets.h"
#include "game/shell/lang.h"
#include "game/social/chat/chatroomdlg.h"
#include "game/social/chat/loudspeaker.h"
#include "game/ui/texttip.h"
#include "game/union/unionmanager.h"
#include "harness/reach.h"
#include "platform/display/display.h"
#include "platform/kit/navigator.h"
#include "platform/kit/textinput.h"
#include "platform/native/runtime.h"
#include "scenarios/socialways.h"
#include "scenarios/unionroad.h"

namespace solvane {
namespace {

using Lines = std::vector<std::string>;

// The bare texts of one channel, oldest first, without their speakers. Comparing the whole list
// proves both what arrived and that nothing else did, so a refused or misdirected line shows up as
// a difference.
Lines history(ChatChannel channel) {
    Lines lines;
    for (const ChatData& line : ChatList::instance().getListData(channel)) lines.push_back(line.msg);
    return lines;
}
// The tab on which the window stands. Incoming lines may change it as well as taps, so the tests
// read it after each push.
ChatChannel channel() { return ChatRoomDlg::getInstance().currentState(); }
int badge() { return MainMenu::instance().button("chatBtn")->tipNum(); }
// The number on a tab of the open window; "" when there is none.
std::string countOn(Player& player, const std::string& tab) {
    // A tab without a Group at that place, or with a hidden one, gives "" instead of a failure.
    // The tab itself has to be there and be a Group, since the cast to a reference throws
    // otherwise.
    const auto* badge = dynamic_cast<const Group*>(dynamic_cast<Group&>(player.waitFor(tab)).at(-1));
    const auto* number = badge && badge->visible() ? dynamic_cast<const TextBox*>(badge->at(-1)) : nullptr;
    return number ? number->text() : "";
}
const std::string& toast() { return TextTip::instance().text(); }
// Chooses the addressee of private lines and brings up the private tab, also when the window is
// closed. It runs inside the frame loop, as a tap's handler would.
void talkTo(const char* name, std::uint32_t uid) {
    FrameLoop::instance().run([&] { FriendBook::instance().talkTo(name, uid); });
}

// The stage is asked first: while the strip isn't shown there may be no "words" to find, and ""
// then means that nothing is playing.
std::string marquee() {
    LoudSpeaker& strip = LoudSpeaker::instance();
    return strip.stage() ? dynamic_cast<TextBox&>(*strip.findDeep("words")).text() : "";
}

// One player who is already logged in when the body of the test begins. Whatever others say to him
// is sent straight from the game server's side, so no second client is needed.
struct Alone : Evening {
    explicit Alone(const std::string& name) : Evening(name) {
        start();
        enter("Bimo", 10);
    }
    // Sends the messages in the order of the arguments, which the fold over the comma keeps, and
    // then plays three frames so that the client has taken them before the caller looks. The link
    // is the last one opened, so this reaches the player who entered last.
    template <class... M>
    void push(const M&... messages) {
        servers.run([&](standin::Stage& stage) { (stage.game.links().back()->send(messages), ...); });
        player.frames(3);
    }
    // From now on lines come without end: from near, from the world and from his union, in turn.
    void fillTown(int pause) {  // ms
        talk_.start(pause, 0, &ChatRoomDlg::getInstance(), [this] {
            const std::string line = std::to_string(++said_);
            servers.run([&](standin::Stage& stage) {
                standin::Link& link = *stage.game.links().back();
                if (said_ % 3 == 0) return link.send(fromGame::ChatToUnion{7, "Joko", line});
                link.send(fromGame::LoudSpeaker{7, said_ % 3 == 1 ? 3 : 0, 0, "Joko", line});
            });
        });
    }

  private:
    Timer talk_;
    int said_ = 0;
};

// Two clients on the same servers go through the four kinds of talk one after the other. Later
// parts rest on earlier ones: the private line answers the world line, and the union gets the
// words that were refused to Bimo before he had a union.
TEST(Chat, TwoPlayersTalkNearToTheWorldInPrivateAndInTheirUnion) {
    TwoFriends two("chat");
    const std::size_t bimo = two.bimo, sari = two.sari;
    two.as(bimo, [&](Player& player) {
        openChat(player);
        // The bar is a separator elsewhere in what is sent, so a line that holds one has to come
        // out whole at both players.
        sayInChat(player, "halo | semua");
        player.seconds(1);
        sayInChat(player, "lagi");
        EXPECT_EQ(toast(), LangManager::replace("error15", 30));
        EXPECT_TRUE(player.reads("Kamu:") && player.reads("lagi"));  // it stays in its input

        // He has no union yet. The refused word stays in the input of this tab and is sent from
        // there near the end of the test, without being typed again.
        player.tap("tabBar2");
        sayInChat(player, "serikat");
        EXPECT_EQ(toast(), LangManager::t("notJoinUnion"));

        player.tap("tabBar1");
        const std::int64_t gold = AccountData::instance().gameGold();
        // These are 45 characters, and 40 of them arrive: the text ends with "0123456789A". The
        // price of 500 is taken only after the question has been answered with yes.
        sayInChat(player, "Jual Busur Api, harga semut! 0123456789ABCDEF");
        player.seconds(0.5);
        EXPECT_EQ(AccountData::instance().gameGold(), gold);
        player.tap("btnYes");
        player.seconds(0.5);
        EXPECT_EQ(AccountData::instance().gameGold(), gold - 500);
        // The server keeps its own account of the gold, and both sides must have taken the same
        // 500.
        two.servers().run([&](standin::Stage& stage) { EXPECT_EQ(stage.world.named("Bimo")->gold, gold - 500); });
        // One less than a line costs. Only the client's number is changed, so it is the client
        // that turns the line down, before any question.
        AccountData::instance().setGameGold(499);
        sayInChat(player, "miskin");
        EXPECT_EQ(toast(), LangManager::t("rechargeGold"));
        closeWindow(player, "chatRoom");
    });
    // Lines pass through the servers, so both clients need some frames before the other one can
    // have them.
    two.frames(5);
    const std::string said = "Jual Busur Api, harga semut! 0123456789A";
    // The speaker finds his own lines in the same channels as the listener. The exact lists also
    // show that "lagi", "serikat" and "miskin" went nowhere.
    for (std::size_t who : {bimo, sari}) {
        two.as(who, [&](Player&) {
            EXPECT_EQ(history(ChatChannel::total), Lines{"halo | semua"});
            EXPECT_EQ(history(ChatChannel::world), Lines{said});
            EXPECT_EQ(marquee(), "Bimo：" + said);
        });
    }
    two.as(sari, [](Player& player) {
        openChat(player);
        player.seconds(7);
        player.picture("world");
        // The window has to leave room for the strip: its close button may not begin above the
        // lower edge of the marquee, or the two would cover each other.
        EXPECT_GE(player.waitFor("chatRoom/btnClose").bounds(nullptr).y,
                  player.waitFor("marquee").bounds(nullptr).bottom());
        // A tap on the speaker's name turns to the private tab and makes him the addressee, so the
        // next line goes to Bimo alone.
        player.tap("speaker");
        sayInChat(player, "psst");
        player.frames(2);
        EXPECT_EQ(history(ChatChannel::single), Lines{"psst"});
    });
    two.frames(5);
    two.as(bimo, [&](Player& player) {
        // The window was closed when the line came. It opens on the private tab, where the line is
        // read at once, and this clears the badge.
        EXPECT_EQ(badge(), 1);
        openChat(player);
        EXPECT_EQ(badge(), 0);
        player.type("txtFriend", "ada apa?");
        player.tap("btnSend");  // a line that comes chooses no addressee
        // Nothing has been added, since nobody was chosen. The words stay in the input, and after
        // a row of the chooser has been tapped the second btnSend sends them.
        EXPECT_EQ(history(ChatChannel::single), Lines{"psst"});
        player.tap("btnFriend");
        player.waitFor(rowOf(two.uid[sari]));
        player.picture("chooser");
        player.tap(rowOf(two.uid[sari]));
        player.tap("btnSend");
    });
    two.frames(5);
    two.as(sari, [](Player& player) {
        EXPECT_EQ(history(ChatChannel::single), (Lines{"psst", "ada apa?"}));
        // Her window has stood on the private tab all the while, so the line counts as read when
        // it comes.
        EXPECT_EQ(badge(), 0);
        player.picture("private");
    });

    readyUnion(two.servers(), {"Bimo", "Sari"});
    two.as(bimo, [](Player& player) {
        // The answer isn't used here; the call is made for what it sets going, and it comes before
        // the union's tab is used.
        UnionManager::getInstance().isHaveUnion();
        player.tap("tabBar2");
        player.tap("btnSend");  // what was refused still stands there
    });
    two.frames(5);
    for (std::size_t who : {bimo, sari})
        two.as(who, [](Player&) { EXPECT_EQ(history(ChatChannel::guild), Lines{"serikat"}); });
}

// An incoming line may turn the window to its own tab, but only until the player has typed
// something or tapped a tab. After that, lines are only counted on their tabs.
TEST(Chat, LinesChooseTheirTabButNeverWhileThePlayerWrites) {
    Alone bimo("chat-tabs");
    Player& player = bimo.player;
    const fromGame::LoudSpeaker near{7, 3, 0, "Joko", "near"}, world{7, 0, 0, "Joko", "world"};
    const fromGame::SystemMessage news{.type = 6, .str = "news"};
    openChat(player);
    bimo.push(world);
    EXPECT_EQ(channel(), ChatChannel::world);
    bimo.push(news);
    EXPECT_EQ(channel(), ChatChannel::system);
    // Nobody can answer the system, so its tab has neither an input nor a button, and they come
    // back with the next tab.
    EXPECT_FALSE(player.see("btnSend") || player.see("chatRoom/txt"));
    bimo.push(fromGame::ChatToUnion{7, "Joko", "union"});
    EXPECT_EQ(channel(), ChatChannel::guild);
    EXPECT_TRUE(player.see("btnSend"));
    bimo.push(near);
    // From here on there is half a line in the input. Turning the tab now would take it from under
    // his fingers or send it to the wrong people.
    player.type("chatRoom/txt", "setengah");
    bimo.push(world, news, fromGame::ChatToFriend{7, 1, "private", "Joko"});
    EXPECT_EQ(channel(), ChatChannel::total);
    EXPECT_TRUE(player.reads("setengah"));
    // Three lines have come unseen, yet the badge says one: the private line counts there, those
    // of the world and of the system don't.
    EXPECT_EQ(badge(), 1);
    player.picture("unread");
    EXPECT_EQ(countOn(player, "tabBar3"), "1");
    player.tap("tabBar3");
    player.frames(2);
    EXPECT_EQ(badge(), 0);
    bimo.push(world, near, news);
    EXPECT_EQ(channel(), ChatChannel::single);
    EXPECT_TRUE(player.reads("private") && !player.reads("near"));
    // The three counts are written one behind the other: "1" for the one near line, "2" for the
    // world's two that came since he left its tab, and "" for the private tab that he is looking
    // at.
    EXPECT_EQ(countOn(player, "tabBar0") + countOn(player, "tabBar1") + countOn(player, "tabBar3"), "12");
    player.tap("tabBar1");
    bimo.push(near, news);  // what he types now is meant for the tab that he has tapped
    EXPECT_EQ(channel(), ChatChannel::world);

    // What others type is only shown, however much of it comes.
    player.tap("tabBar0");
    bimo.servers.run([](standin::Stage& stage) {
        // All of them arrive together, far more than a channel keeps, and each has its number as
        // text so that the oldest one left can be told.
        for (int i = 0; i < 1000; ++i)
            stage.game.links().back()->send(fromGame::LoudSpeaker{7, 3, 0, "Joko", std::to_string(i)});
    });
    // Names and texts that could break the layout or the parsing: separators, a line feed,
    // something like a placeholder, a byte that is no UTF-8, great length, other scripts, and a
    // name equal to the word by which the player himself is shown.
    bimo.push(fromGame::LoudSpeaker{7, 3, 0, "a|b\nparma2", "satu\ndua | parma2 \xFF"},
              fromGame::LoudSpeaker{8, 3, 0, std::string(90, 'N'), std::string(300, 'w')},
              fromGame::LoudSpeaker{9, 3, 0, "Kamu", "你好 Chào bạn 🐜"});
    player.waitFor("the last line", [&] { return player.reads("Chào bạn"); });
    player.picture("odd");
    ASSERT_EQ(history(ChatChannel::total).size(), ChatList::maxNum);
    // The list keeps 20 lines. With the three odd ones at its end, 17 of the thousand are left,
    // 983 to 999, so the first odd line stands at index 17.
    EXPECT_EQ(history(ChatChannel::total).front(), "983");
    // The line feed has become a blank and the bad byte the replacement character, while the bar
    // and "parma2" stay as they were typed.
    EXPECT_EQ(history(ChatChannel::total)[17], "satu dua | parma2 \uFFFD");
    // Each channel has its own limit: the flood from near has pushed nothing out of the union's.
    EXPECT_EQ(history(ChatChannel::guild), Lines{"union"});
    auto& list = dynamic_cast<List&>(player.waitFor("lines"));
    // A list that stands at its end follows the newest line.
    EXPECT_EQ(list.position().y, list.end().y);
    list.scrollTo(0, 0);  // who reads older lines isn't torn away
    bimo.push(near, world);
    EXPECT_EQ(channel(), ChatChannel::total);
    EXPECT_EQ(list.position().y, 0);
    // The tab is open, but the new line lies below what he sees, so it is counted as unread until
    // he scrolls down to it.
    EXPECT_EQ(countOn(player, "tabBar0"), "1");
    list.scrollTo(0, list.end().y);
    player.waitFor("the new one", [&] { return player.reads("near") && countOn(player, "tabBar0").empty(); });

    // Notices are as long as they are.
    bimo.push(fromGame::SystemMessage{.type = 6, .str = std::string(1000, 'w') + " tamat"});
    player.tap("tabBar4");
    player.waitFor("its end", [&] { return player.reads("tamat"); });
}

// The question before a paid line guards against words meant for somebody else. It is asked as
// long as only an incoming line has led him to the world, and no longer once he has agreed.
TEST(Chat, ALineToTheWorldIsPaidOnlyByWhoMeansTheWorld) {
    Alone bimo("chat-world");
    Player& player = bimo.player;
    const std::int64_t gold = AccountData::instance().gameGold();
    // The question needs a moment to appear, and what the answer causes needs another, hence a
    // pause on both sides of the tap.
    const auto answer = [&](const char* button) {
        player.seconds(0.5);
        player.tap(button);
        player.seconds(0.5);
    };
    openChat(player);
    bimo.push(fromGame::LoudSpeaker{7, 0, 0, "Joko", "jual"});
    ASSERT_EQ(channel(), ChatChannel::world);
    sayInChat(player, "satu");  // meant for those near?
    answer("btnNo");
    EXPECT_TRUE(player.reads("satu"));
    EXPECT_EQ(AccountData::instance().gameGold(), gold);
    // After the no, his words still stand in the input, so the button alone is enough to ask
    // again.
    player.tap("btnSend");
    answer("btnYes");
    sayInChat(player, "dua");  // from now on without a question
    player.frames(3);
    EXPECT_EQ(history(ChatChannel::world), (Lines{"jual", "satu", "dua"}));
    // "satu" and "dua" at 500 each; the line that was refused with no has cost nothing.
    EXPECT_EQ(AccountData::instance().gameGold(), gold - 1000);

    // Now that he has spoken there, the others' lines only count.
    bimo.push(fromGame::LoudSpeaker{7, 3, 0, "Joko", "dekat"}, fromGame::ChatToUnion{7, "Joko", "serikat"},
              fromGame::ChatToFriend{7, 1, "psst", "Joko"});
    EXPECT_EQ(channel(), ChatChannel::world);
    EXPECT_EQ(countOn(player, "tabBar0") + countOn(player, "tabBar2") + countOn(player, "tabBar3"), "111");
    for (const char* tab : {"tabBar3", "tabBar0", "tabBar1"}) player.tap(tab);

    closeWindow(player, "chatRoom");
    openChat(player);
    // The world's tab was the last that he tapped, yet a window that opens anew doesn't stand
    // there, so a quick word can't cost him gold by mistake.
    sayInChat(player, "halo");  // where he was before, which costs nothing
    player.frames(3);
    EXPECT_EQ(history(ChatChannel::total), (Lines{"dekat", "halo"}));
    EXPECT_EQ(AccountData::instance().gameGold(), gold - 1000);
}

// A line comes every 600 ms and could turn the tab each time. However he came to the union's tab,
// it has to hold until his words are sent.
TEST(Chat, InABusyTownWordsForTheUnionAreSaidThere) {
    Alone bimo("chat-busy");
    Player& player = bimo.player;
    readyUnion(bimo.servers, {"Bimo"});
    UnionManager::getInstance().isHaveUnion();
    bimo.fillTown(600);
    // Waits until the stream itself has turned the window to the tab. This works only while he has
    // neither tapped a tab nor written.
    const auto followLines = [&](ChatChannel to) { player.waitFor("a line there", [&] { return channel() == to; }); };
    const struct {
        std::string how;
        std::function<void()> turnTo;
    } ways[] = {
        {"he taps the tab", [&] { player.tap("tabBar2"); }},
        {"he taps it, though a line has chosen it", [&] { followLines(ChatChannel::guild), player.tap("tabBar2"); }},
        {"a line chooses it under his finger", [&] { followLines(ChatChannel::world), player.hold("tabBar2", 0.8); }},
        {"he has answered there", [&] { followLines(ChatChannel::guild), sayInChat(player, "siap"); }},
        {"he comes back to it", [&] { player.tap("tabBar2"), closeWindow(player, "chatRoom"), openChat(player); }},
    };
    for (const auto& [how, turnTo] : ways) {
        // What the window remembers of his taps and talk would decide the next case, so each
        // begins with a window that knows nothing.
        FrameLoop::instance().run([] { ChatRoomDlg::getInstance().forget(); });
        openChat(player);
        turnTo();
        // About eight lines come in this time, from all three channels, and then one from near
        // just before he writes.
        player.seconds(5);  // he thinks
        bimo.push(fromGame::LoudSpeaker{7, 3, 0, "Joko", "dekat"});
        sayInChat(player, how);
        player.frames(3);
        // Each case says its own description, so exactly one copy in the union's channel shows
        // that the words went there and were sent once.
        EXPECT_EQ(std::ranges::count(history(ChatChannel::guild), how), 1) << how;
    }
}

// Lines come every 30 ms, so the list changes in almost every frame. Taps, scrolling and a resting
// finger must still do what they do in a quiet chat.
TEST(Chat, InABusyChatNamesCanBeTappedAndOlderLinesRead) {
    Alone bimo("chat-crowd");
    Player& player = bimo.player;
    const auto newest = [&] { return player.reads(history(ChatChannel::world).back()); };
    const auto touch = [](TouchPhase phase, Point at) {
        FrameLoop::instance().run([&] { touchDisplays(1, phase, at.x, at.y); });
    };
    openChat(player);
    bimo.fillTown(30);
    // About a hundred lines, some 33 for each channel. That is more than the 20 that are kept, so
    // from now on each new line also drops an old one.
    player.seconds(3);
    for (int i = 0; i < 5; ++i) {
        player.tap("tabBar1");
        // About ten lines come while the finger is down, three or so of them in this channel. The
        // name under it has to stay tappable although the rows move on.
        player.hold("speaker", 0.3);
        EXPECT_EQ(channel(), ChatChannel::single);
    }
    player.tap("tabBar1");
    player.frames(3);
    EXPECT_TRUE(newest());

    auto& list = dynamic_cast<List&>(player.waitFor("lines"));
    // Pulling the list down shows older lines. From then on it may not jump to the end, though new
    // lines go on arriving and old ones are dropped.
    player.drag("lines", 0, 200, 2);
    player.seconds(3);
    const double place = list.position().y;
    EXPECT_LT(place, list.end().y - 100);
    player.seconds(1);
    // Compared exactly: another thirty or so lines have come, and the place may not have moved at
    // all.
    EXPECT_EQ(list.position().y, place);
    // Farther than he had pulled it back, so the list reaches its end and follows the newest line
    // again.
    player.drag("lines", 0, -400);
    player.seconds(1);
    EXPECT_TRUE(newest());

    // A thumb that holds the tablet lies there for long.
    Point thumb;
    ASSERT_TRUE(findPlace(list, thumb));
    // A finger that is down but doesn't move is no wish to read older lines, so the list has to go
    // on following for all five seconds.
    touch(TouchPhase::began, thumb);
    player.seconds(5);
    EXPECT_TRUE(newest());
    // The touch has to end before the test does, or the finger would still count as down.
    touch(TouchPhase::ended, thumb);
}

// Compares the time of a burst with the window and the marquee listening against the same burst
// without them. The limit is a ratio, so it doesn't depend on the speed of the machine.
TEST(Chat, AThousandLinesCostAFrameLittleMoreThanTheyTakeToArrive) {
    Alone bimo("chat-burst");
    openChat(bimo.player);
    // Processor time of a frame in which they come, on two channels in turn: the least of three.
    const auto burst = [&] {
        // Other work on the machine can only make a round longer, so the least of three is the
        // closest to the true cost.
        std::clock_t least = std::numeric_limits<std::clock_t>::max();
        for (int round = 0; round < 3; ++round) {
            bimo.servers.run([round](standin::Stage& stage) {
                // The type is 0 for even i and 3 for odd i, so world and near alternate and
                // neighbouring lines never belong to the same list. The texts run from 0 to 2999
                // over the three rounds.
                for (int i = 0; i < 1000; ++i)
                    stage.game.links().back()->send(
                        fromGame::LoudSpeaker{7, i % 2 * 3, 0, "Joko", std::to_string(1000 * round + i)});
            });
            const std::clock_t before = std::clock();
            bimo.player.frames(2);
            least = std::min(least, std::clock() - before);
        }
        return least;
    };
    const std::clock_t shown = burst();
    EXPECT_TRUE(bimo.player.reads("2999"));
    // From here on the lines still arrive and are decoded, but neither the window nor the marquee
    // does anything with them. The first burst has to be measured before this.
    GameServer::instance().disposeRecvFun(&ChatRoomDlg::getInstance());
    GameServer::instance().disposeRecvFun(&LoudSpeaker::instance());
    EXPECT_LT(shown, 20 * burst());  // about twice; a list filled for each line takes far more
}

TEST(Chat, WhoIsAloneHearsOfGreatDeedsAndFromTheRobots) {
    Alone bimo("chat-town");
    int weapon = 0, stones = 0;
    bimo.servers.run([&](standin::Stage& stage) {
        standin::Account& account = *stage.world.named("Bimo");
        weapon = stage.world.give(account, {11, 1031}).onlyID;
        // The fourth number is the level that will rise: from 3, two levels bring it to 5, which
        // is the number in the news expected below.
        account.goods.at(weapon).synthesisLevel = "0|0|0|3|0|0|0";
        stones = stage.world.give(account, {15, 1013, 180}).onlyID;  // two levels; the fifth is worth telling
    });
    GameServer::instance().strenthen(weapon, {{stones, 180}}, {});
    bimo.player.frames(3);
    bimo.servers.run([](standin::Stage& stage) {
        auto& rules = stage.features.get<standin::ChatRules>();
        // Ten minutes of the town's rules are played by calling them directly, so the test needn't
        // wait for them.
        for (int second = 0; second < 600; ++second) rules.tick();
    });
    bimo.player.frames(3);
    EXPECT_EQ(marquee(), LangManager::t("sysinfo7", {"Bimo", "Granat Es", 5}));
    // One piece of news for two levels gained: the fourth level isn't announced. In the same ten
    // minutes the robots say exactly one line to the world.
    EXPECT_EQ(history(ChatChannel::system).size(), 1u);
    EXPECT_EQ(history(ChatChannel::world).size(), 1u);
}

// Two reasons keep a private line from leaving: no addressee, and no connection. Either way the
// player is told why, and his words stay where he typed them.
TEST(Chat, ALineThatCannotLeaveStaysInItsInput) {
    Alone bimo("chat-offline");
    openChat(bimo.player);
    bimo.player.tap("tabBar3");
    bimo.player.type("txtFriend", "halo");
    bimo.player.tap("btnSend");
    EXPECT_EQ(toast(), LangManager::t("selectFriend"));
    // The line was typed before anybody was chosen; it now stands in the input for Joko, and only
    // the lost connection holds it back.
    talkTo("Joko", 7);
    FrameLoop::instance().run([] { GameServer::instance().close(); });
    bimo.player.tap("btnSend");
    EXPECT_EQ(toast(), LangManager::t("netSafetyError"));
    EXPECT_EQ(history(ChatChannel::single), Lines{});
    EXPECT_TRUE(bimo.player.reads("halo"));
    // Another addressee has an input of his own, so words meant for Joko may not appear there.
    talkTo("Sari", 8);
    bimo.player.frames(2);
    EXPECT_FALSE(bimo.player.reads("halo"));
}

// Each addressee has a draft of his own. All drafts are written first and checked in a second
// pass, so one that overwrote another would be found.
TEST(Chat, AHalfWrittenLineWaitsForItsWriterAndReachesNobodyElse) {
    Alone bimo("chat-half");
    Player& player = bimo.player;
    std::uint32_t robot = 0;
    bimo.servers.run([&](standin::Stage& stage) { robot = stage.features.get<standin::ChatRules>().regulars().at(0); });
    FrameLoop::instance().run([&] { befriend({robot, "Robot"}); });
    // The private tab has its own input; the other tabs use a common one, whose content changes
    // with the tab.
    const auto input = [&] { return player.see("txtFriend") ? "txtFriend" : "chatRoom/txt"; };
    const auto typed = [&] { return dynamic_cast<TextInput&>(player.waitFor(input())).text(); };
    const struct {
        const char* whom;
        std::function<void()> turnTo;
        std::string line;
    } lines[] = {
        {"Joko", [&] { talkTo("Joko", 7); }, "rahasia"},
        {"the world", [&] { player.tap("tabBar1"); }, "jual topi"},
        {"the union", [&] { player.tap("tabBar2"); }, "rapat"},
        {"Sari, who has written", [&] { player.tap("tabBar3"), player.tap("speaker"); }, "kangen"},
        {"a friend", [&] { player.tap("btnFriend"), player.tap(rowOf(robot)); }, "main?"},
    };
    // Comes first, so that there is a line on the private tab whose speaker can be tapped in the
    // fourth case.
    bimo.push(fromGame::ChatToFriend{8, 1, "halo", "Sari"});
    for (const auto& [whom, turnTo, line] : lines) {
        turnTo();
        player.seconds(0.6);
        player.type(input(), line);
    }
    closeWindow(player, "chatRoom");
    bimo.push(fromGame::ChatToFriend{8, 1, "hei", "Sari"});
    openChat(player);  // on the private tab, since somebody has written
    // Sari's new line opens the private tab, but the addressee is still the friend who was chosen
    // last, and so is the draft.
    EXPECT_EQ(typed(), "main?");
    for (const auto& [whom, turnTo, line] : lines) {
        turnTo();
        player.seconds(0.6);
        EXPECT_EQ(typed(), line) << whom;
    }

    player.tap("tabBar1");
    player.tap("btnSend");
    player.waitFor("btnYes");
    // While the question about the world still stands, the window turns to Joko and is then
    // closed. The late yes has to send the world's line and leave his draft alone.
    talkTo("Joko", 7);  // asked for before, and answered late
    closeWindow(player, "chatRoom");
    player.tap("btnYes");
    openChat(player);
    EXPECT_EQ(typed(), "rahasia");
    player.tap("tabBar0");
    player.tap("tabBar1");
    // The world's draft is used up, which shows that the yes has sent "jual topi" and not
    // "rahasia".
    EXPECT_EQ(typed(), "");

    player.type(input(), "jual sepatu");
    closeWindow(player, "chatRoom");
    bimo.openRoom();
    const std::int64_t gold = AccountData::instance().gameGold();
    openChat(player);
    // He has left a draft for the world, but in a room the window opens on the tab for those near,
    // so this line reaches the room and costs nothing.
    sayInChat(player, "siap");
    player.frames(3);
    EXPECT_EQ(history(ChatChannel::total), Lines{"siap"});
    EXPECT_EQ(AccountData::instance().gameGold(), gold);

    player.tap("tabBar1");
    // Typing adds to what stands there: "jual sepatu" from the town has been kept in the room and
    // becomes "jual sepatu merah".
    player.type(input(), " merah");
    closeWindow(player, "chatRoom");
    openChat(player);
    EXPECT_EQ(typed(), "") << "what he says now may be meant for the room";
    player.tap("tabBar1");
    EXPECT_EQ(typed(), "jual sepatu merah");
}

// Players' lines and system news share one strip. What is playing is never cut off; after it come
// the system's texts, the latest kind first here, and then the players' lines.
TEST(Chat, TheMarqueePlaysTheSystemFirstAndGoesAfterItsTime) {
    Alone bimo("marquee");
    // "satu" starts at once as the strip is empty. Of the rest, type 1 is told only in the chat
    // and type 9 nowhere, so three texts are left to wait. The name with "parma1]" resembles a
    // placeholder and must come out unchanged.
    bimo.push(fromGame::LoudSpeaker{7, 0, 0, "Joko", "satu"}, fromGame::LoudSpeaker{7, 0, 0, "Joko", "dua"},
              fromGame::SystemMessage{.type = 3, .name = "parma1]", .ranking = 4},
              fromGame::SystemMessage{.type = 1, .name = "Joko", .item = "15|1013", .place = "gua"},
              fromGame::SystemMessage{.type = 9, .name = "Joko", .item = "15|1013"},
              fromGame::SystemMessage{.type = 6, .str = "Panen"});
    const std::string ranked = "Beri jalan! parma1] kini di peringkat 4.";
    EXPECT_EQ(history(ChatChannel::system), (Lines{ranked, "Joko mendapat Batu Kuat dari gua!", "Panen"}));
    EXPECT_EQ(marquee(), "Joko：satu");
    for (const std::string& next : Lines{"[Sistem]Panen", "[Sistem]" + ranked, "Joko：dua"}) {
        const std::string before = marquee();
        // With others waiting, a text still has its ten seconds, and only then gives way to the
        // next.
        bimo.player.seconds(10);
        EXPECT_EQ(marquee(), before);
        bimo.player.waitFor(
            "the next text", [&] { return marquee() != before; }, 4);
        EXPECT_EQ(marquee(), next);
    }
    // With nothing waiting behind it, the last text stays longer: it is still there after 24
    // seconds and gone a second and a half later.
    bimo.player.seconds(24);
    EXPECT_EQ(marquee(), "Joko：dua");
    bimo.player.picture("standing");
    bimo.player.seconds(1.5);
    EXPECT_EQ(marquee(), "");
}

// Talk, drafts, friends and the marquee live in objects that outlast a login. They have to survive
// when the same player returns and be emptied when another one comes, or he would read what isn't
// his.
TEST(Chat, TheSameAccountKeepsItsTalkAndAnotherFindsNone) {
    Alone bimo("chat-accounts");
    Player& player = bimo.player;
    std::uint32_t regular = 0;
    bimo.servers.run(
        [&](standin::Stage& stage) { regular = stage.features.get<standin::ChatRules>().regulars().at(0); });
    FrameLoop::instance().run([&] {
        befriend({regular, "Robot"});
        FriendBook::instance().talkTo("Robot", regular);
    });
    sayInChat(player, "halo");
    player.type("txtFriend", "rahasia");
    closeWindow(player, "chatRoom");
    // The window is closed, so the badge shows that the robot has answered. The wait also makes
    // sure that the answer belongs to the history before he logs out.
    player.waitFor("an answer", [] { return badge() == 1; });
    bimo.logout();
    bimo.enter("Bimo");
    openChat(player);
    EXPECT_TRUE(player.reads("halo") && player.reads("rahasia"));  // his line may have been lost while he wrote
    closeWindow(player, "chatRoom");
    bimo.push(fromGame::ChatToFriend{7, 1, "lagi", "Joko"}, fromGame::LoudSpeaker{7, 0, 0, "Joko", "satu"});
    // His "halo", the robot's answer and the new "lagi": the old talk is continued, not replaced.
    EXPECT_EQ(history(ChatChannel::single).size(), 3u);
    EXPECT_EQ(marquee(), "Joko：satu");
    EXPECT_TRUE(FriendsList::instance().isFriend(regular));

    bimo.logout();
    // Bimo's account is given another device before Sari enters on this one.
    bimo.servers.run([](standin::Stage& stage) { stage.world.named("Bimo")->device = "sold"; });
    bimo.enter("Sari", 10);
    EXPECT_EQ(history(ChatChannel::single), Lines{});
    EXPECT_EQ(channel(), ChatChannel::total);
    EXPECT_EQ(badge(), 0);
    // The same robot is chosen on purpose: Bimo's draft for it would stand in the input now if it
    // had been kept.
    talkTo("Robot", regular);
    player.frames(3);
    EXPECT_FALSE(player.reads("rahasia"));
    EXPECT_EQ(marquee(), "");
    EXPECT_FALSE(FriendsList::instance().isFriend(regular));
}

// Bimo and three guests in a room for two against two. In the town a line has brought Bimo to the union's tab, and the
// guests have looked at the private one (Joko) and at that of the world. Gives everybody's id.
std::vector<int> gatherInRoom(Company& four, const std::vector<std::string>& ants) {
    // Filled in the order of the names, so an id has the same index as its player.
    std::vector<int> uids;
    for (std::size_t who = 0; who < four.size(); ++who) {
        four.as(who, [&](Player& player) {
            four[who].start();
            four[who].enter(ants[who], 10);
            if (who == 0) {
                four.servers().run([](standin::Stage& stage) {
                    // The newest link is that of the player who has just entered, so this has to
                    // be sent before the next one logs in.
                    stage.game.links().back()->send(fromGame::ChatToUnion{7, "Budi", "rapat"});
                });
                player.frames(3);
                EXPECT_EQ(channel(), ChatChannel::guild);
            }
            uids.push_back(ownUid());
            if (who != 0) {
                openChat(player);
                player.tap(who == 1 ? "tabBar3" : "tabBar1");
                closeWindow(player, "chatRoom");
            }
            // The host has to be first: the guests find his room by refreshing the list, and there
            // must be one to join.
            const Lines way = who == 0 ? Lines{"yxdt", "createRoomBtn", "choice3", "btnS_btHallCreateButton"}
                                       : Lines{"yxdt", "refreshBtn", "joinButton"};
            for (const std::string& next : way) player.tap(next);
            player.waitFor(who == 0 ? "startButton" : "readyButton");
        });
    }
    return uids;
}

// A friend stays chosen as addressee after the window is closed. In a room that may not decide
// where words go; the tab on which the window stands does.
TEST(Chat, WordsForARoomDoNotGoToTheFriendOfAnEarlierTalk) {
    TwoFriends two("chat-earlier");
    const fromGame::ChatToFriend call{7, 1, "psst", "Joko"};
    const auto push = [&] {
        two.servers().run([&](standin::Stage& stage) { stage.game.links().front()->send(call); });
        two.frames(3);
    };
    push();
    two.as(two.bimo, [&](Player& player) {
        openChat(player);
        player.tap("btnFriend");
        player.tap(rowOf(two.uid[two.sari]));
        closeWindow(player, "chatRoom");
        for (const char* next : {"yxdt", "createRoomBtn", "btnS_btHallCreateButton"}) player.tap(next);
        player.waitFor("startButton");
    });
    two.as(two.sari, [](Player& player) {
        for (const char* next : {"yxdt", "refreshBtn", "joinButton"}) player.tap(next);
        player.waitFor("readyButton");
        BattleServer::instance().sendMsg(RoomLine::write("siap?"));
    });
    two.frames(5);
    two.as(two.bimo, [](Player& player) { openChat(player); });
    // Joko calls again while the window is open on the room's talk. This may not turn it, since a
    // mate has asked something and waits.
    push();
    two.as(two.bimo, [](Player& player) { sayInChat(player, "siap"); });
    two.frames(5);
    two.as(two.sari, [](Player&) {
        EXPECT_EQ(history(ChatChannel::total), (Lines{"siap?", "siap"}));
        EXPECT_EQ(history(ChatChannel::single), Lines{});
    });

    // Nor is the room told what he answers there.
    two.as(two.bimo, [](Player& player) { closeWindow(player, "chatRoom"); });
    push();
    two.as(two.bimo, [](Player& player) {
        // Only the private call is unread now, so the window opens there and Sari is still the
        // addressee: this goes to her in private, not to the room.
        openChat(player);
        sayInChat(player, "rahasia");
        closeWindow(player, "chatRoom");
        openChat(player);
    });
    two.as(two.sari, [](Player&) { BattleServer::instance().sendMsg(RoomLine::write("halo")); });
    two.frames(5);
    // Her line to the room has come while he was in the private talk. His next words go on in that
    // talk and don't slip into the room.
    two.as(two.bimo, [](Player& player) { sayInChat(player, "lagi"); });
    two.frames(5);
    two.as(two.sari, [](Player&) { EXPECT_EQ(history(ChatChannel::single), (Lines{"rahasia", "lagi"})); });
}

// Whatever he has tapped while he was alone: a mate's question is counted on its tab, where the window opens next.
TEST(Chat, TheAnswerToAMateIsSaidInTheRoom) {
    TwoFriends two("chat-answer");
    readyUnion(two.servers(), {"Bimo"});
    const auto asks = [&] {
        two.as(two.sari, [](Player&) { BattleServer::instance().sendMsg(RoomLine::write("siap?")); });
        two.frames(5);
    };
    two.as(two.bimo, [](Player& player) {
        UnionManager::getInstance().isHaveUnion();
        for (const char* next : {"yxdt", "createRoomBtn", "btnS_btHallCreateButton"}) player.tap(next);
        player.waitFor("startButton");
        openChat(player);
        player.tap("tabBar2");
    });
    two.as(two.sari, [](Player& player) {
        for (const char* next : {"yxdt", "refreshBtn", "joinButton"}) player.tap(next);
        player.waitFor("readyButton");
    });
    asks();
    two.as(two.bimo, [](Player& player) {
        // The question doesn't pull him from the tab that he has tapped; it is only counted.
        // Closing and opening the window then brings him to it.
        EXPECT_EQ(channel(), ChatChannel::guild);
        EXPECT_EQ(countOn(player, "tabBar0"), "1");
        closeWindow(player, "chatRoom");
        openChat(player);
        sayInChat(player, "siap");
    });
    two.frames(5);
    two.as(two.sari, [](Player&) { EXPECT_EQ(history(ChatChannel::total), (Lines{"siap?", "siap"})); });

    two.as(two.bimo, [](Player& player) { player.tap("tabBar1"); });
    asks();
    two.as(two.bimo, [&](Player& player) {
        const std::int64_t gold = AccountData::instance().gameGold();
        sayInChat(player, "sebentar");
        player.seconds(0.5);
        player.tap("btnNo");  // would he pay for the world to hear it?
        EXPECT_EQ(AccountData::instance().gameGold(), gold);

        player.seconds(0.5);
        player.tap("tabBar0");
        player.frames(2);  // he reads it, and means the world when he comes back
        player.tap("tabBar1");
        // "sebentar" has been waiting in the world's input since the no. He has now come to the
        // world by a tap of his own after reading the room, so it is sent and paid without a
        // question.
        player.tap("btnSend");
        EXPECT_EQ(AccountData::instance().gameGold(), gold - 500);
        closeWindow(player, "chatRoom");
        two[two.bimo].leaveRoom();
        openChat(player);
        player.tap("tabBar1");
        sayInChat(player, "jual");  // nor is he asked in the town from now on
        EXPECT_EQ(AccountData::instance().gameGold(), gold - 1000);
    });
}

// A mate who comes, leaves or fights a round doesn't change the tab that he has chosen. Only words
// that still wait for an answer do.
TEST(Chat, WhoComesAndSaysNothingTurnsNoTab) {
    TwoFriends two("chat-comes");
    const auto join = [&] {
        two.as(two.sari, [](Player& player) {
            // Used twice, the second time just after she has left the room, so the hall has to be
            // back and at rest before she refreshes its list.
            player.waitFor("refreshBtn");
            player.seconds(1);
            for (const char* next : {"refreshBtn", "joinButton"}) player.tap(next);
            player.waitFor("readyButton");
        });
        two.frames(5);
    };
    two.as(two.bimo, [](Player& player) {
        for (const char* next : {"yxdt", "createRoomBtn", "btnS_btHallCreateButton"}) player.tap(next);
        player.waitFor("startButton");
    });
    two.as(two.sari, [](Player& player) { player.tap("yxdt"); });
    join();
    two.as(two.bimo, [](Player& player) {
        openChat(player);
        player.tap("tabBar2");
    });
    two.as(two.sari, [](Player& player) {
        BattleServer::instance().sendMsg(RoomLine::write("dadah"));
        player.tap("backButton");
    });
    two.frames(5);
    join();
    two.as(two.bimo, [](Player& player) {
        EXPECT_EQ(channel(), ChatChannel::guild);
        EXPECT_EQ(badge(), 1);  // her good-bye is still to be read
        closeWindow(player, "chatRoom");
    });

    // Nor does a round that they play.
    two.as(two.sari, [](Player& player) { player.tap("readyButton"); });
    // Her being ready has to reach the host before he can start the fight.
    two.frames(30);
    two.as(two.bimo, [](Player& player) { player.tap("startButton"); });
    // Gives null while she is on another screen or the fight has no ant of hers yet, so it can be
    // asked in each frame of the wait.
    const auto controller = [] {
        auto* world = dynamic_cast<GameWorld*>(Navigator::instance().activeScreen());
        return world ? world->localController() : nullptr;
    };
    two.wait("her ant", two.sari, [&](Player&) { return controller() && controller()->downStatus(); });
    // With one ant on each side, the loss of hers ends the round at once, and both return to the
    // room.
    two.as(two.sari, [&](Player&) { controller()->character()->moveTo({500, 5000}); });  // out of the map
    two.wait("the room", [&] { return two.isOn(two.bimo, "BTROOM") && two.isOn(two.sari, "BTROOM"); });
    two.frames(30);
    two.as(two.bimo, [](Player& player) {
        openChat(player);
        EXPECT_EQ(channel(), ChatChannel::guild);
    });
}

// Whatever happens between mates while it is closed.
TEST(Chat, TheWindowOpensWhereHeWasUnlessAMateWaits) {
    Alone bimo("chat-opens");
    Player& player = bimo.player;
    bimo.openRoom();
    // The mates are put straight into the client's list, so that coming and going can be played
    // without other clients.
    PlayerDataList& room = PlayerDataList::instance();
    enum : std::uint32_t { joko = 7, sari = 50, rani };
    const auto comes = [&](std::uint32_t who) {
        room.addPlayer({.mid = who, .siteID = static_cast<int>(who), .charInfo = "{}"});
    };
    const auto goes = [&](std::uint32_t who) { room.removePlayerByUID(who); };
    // The speaker is told by the id, not by the name, which is the same for all of them.
    const auto says = [&](std::uint32_t who) { bimo.push(fromGame::LoudSpeaker{who, 3, 0, "Sari", "halo"}); };
    const auto reads = [&](const char* tab = nullptr) {
        openChat(player);
        if (tab) player.tap(tab);
        closeWindow(player, "chatRoom");
    };
    // Joko isn't in the room. His private line opens the window on the private tab and counts as
    // read afterwards.
    const auto readsCall = [&] {
        bimo.push(fromGame::ChatToFriend{joko, 1, "psst", "Joko"});
        reads();
    };
    const auto moves = [&] { bimo.leaveRoom(), bimo.openRoom(); };
    // Each case starts with Sari alone as mate and a window that remembers nothing. The last one
    // leaves Bimo outside the room, so a case put after it would begin in the town.
    const struct {
        const char* what;
        std::function<void()> happens;
        ChatChannel opens;
    } ways[] = {
        {"a friend has called", readsCall, ChatChannel::single},
        {"and a mate asks", [&] { readsCall(), says(sari); }, ChatChannel::total},
        {"and others come", [&] { readsCall(), goes(sari), comes(rani); }, ChatChannel::single},
        {"who has said good-bye waits for nothing", [&] { reads("tabBar2"), says(sari), goes(sari), comes(rani); },
         ChatChannel::guild},
        {"nor does somebody in another room", [&] { reads("tabBar2"), says(joko); }, ChatChannel::guild},
        {"only a line has led him to another tab, before she came",
         [&] {
             // The order matters: the union's line turns the tab while the window opens, without a
             // tap, and only then does she come. A tab that he hasn't chosen himself doesn't hold
             // against a new mate.
             goes(sari), bimo.push(fromGame::ChatToUnion{joko, "Joko", "halo"}), reads(), comes(sari);
         },
         ChatChannel::total},
        {"he has read the news in between", [&] { reads("tabBar2"), reads("tabBar4"); }, ChatChannel::guild},
        {"their room has another number after a fight in an opponent's",
         [&] { reads("tabBar2"), ++BattleServer::instance()._btRoomOptionsData.roomid; }, ChatChannel::guild},
        {"he follows her into another room", [&] { reads("tabBar2"), moves(), comes(sari); }, ChatChannel::total},
        {"she comes into his, and has said good-bye in the last one",
         [&] { reads("tabBar2"), says(sari), moves(), reads(), comes(sari); }, ChatChannel::guild},
        {"he has read what his mates say, and is back in the town",
         [&] { reads("tabBar2"), moves(), comes(sari), reads(), bimo.leaveRoom(); }, ChatChannel::guild},
    };
    for (const auto& [what, happens, opens] : ways) {
        FrameLoop::instance().run([] { ChatRoomDlg::getInstance().forget(); });
        // The case before may have left other mates behind, so the list is emptied before Sari is
        // put in.
        room.removePlayers();
        comes(sari);
        happens();
        openChat(player);
        EXPECT_EQ(channel(), opens) << what;
        closeWindow(player, "chatRoom");
    }
}

// Throws if the active screen is no fight, so use it only after the wait for the battlefield.
GameWorld& fight() { return dynamic_cast<GameWorld&>(*Navigator::instance().activeScreen()); }

// Run for each of the four, the speaker too. Where words and face appear depends on who is
// looking, so it is worked out from the speaker's team and from the place of his ant on this
// screen.
void expectWordsAndFaceOf(Player& player, std::uint32_t uid) {
    const PlayerData& speaker = *PlayerDataList::instance().getDataByUID(uid);
    const Point feet = fight().scene().controllerOf(speaker.siteID)->icharacter()->position();
    const Rect words = player.waitFor("bubble", 0).bounds(nullptr);
    // The line feed sent after the bar has become a blank. The label of the channel isn't part of
    // a bubble, and a private line gets no bubble at all.
    EXPECT_TRUE(player.reads("awas | nanas") && !player.reads("[Sekitar]") && !player.reads("bisik"));
    EXPECT_EQ(words.y, 120);
    // Words of one's own team stand in the left half, those of the opponents in the right one.
    EXPECT_EQ(words.x > stageWidth / 2, speaker.team != selfData().team);
    const Node& face = player.waitFor("face", 0);
    const Rect seen = Assets::visible();
    // The face goes with the ant sideways, but stays on the visible part of the screen when the
    // ant is beyond its edge. It may be off by its own width.
    EXPECT_NEAR(face.x(), std::clamp(fight().scene().gamePointToStagePoint(feet).x, seen.x, seen.right()),
                face.width() + 1);
}

// What two mates say at once, also without blanks and on a narrow screen.
void expectToReadBoth(Player& player, int team) {
    Display::game().resize(1024, 768);
    std::vector<const Group*> bubbles;
    for (const auto& mate : PlayerDataList::instance().list()) {
        if (mate->team != team) continue;
        BtUILayer::of(fight())->say(mate->siteID, "wkwkwkwkwkwkwkwkwkwkwkwkwkwkwkwkwkwkwkwk");
        // Looked up right after each line, before the next mate speaks, so that each bubble is
        // found once.
        bubbles.push_back(dynamic_cast<Group*>(player.see("bubble")));
    }
    ASSERT_EQ(bubbles.size(), 2u);
    const Rect seen = Assets::visible(), one = bubbles[0]->bounds(nullptr), other = bubbles[1]->bounds(nullptr);
    // The left edges are at least one width apart, so the bubbles don't cover each other even when
    // both are as wide as they get.
    EXPECT_GE(std::abs(one.x - other.x), one.width);
    EXPECT_TRUE(std::min(one.x, other.x) >= seen.x && std::max(one.right(), other.right()) <= seen.right());
    // Words without blanks can't be wrapped between words; they may be drawn smaller to fit, but
    // not below 18.
    EXPECT_GE(dynamic_cast<const TextBox&>(*bubbles[0]->at(1)).drawnSize(), 18);
}

TEST(Chat, ARoomOfFourHearsItsLinesAndTheirFightShowsBubblesAndFaces) {
    const std::vector<std::string> ants = {"Bimo", "Joko", "Sari", "Rani"};
    enum : std::size_t { bimo, joko, sari, rani };
    Company four("chat-room", ants, {.takesPictures = false});
    const std::vector<int> uids = gatherInRoom(four, ants);
    four.as(bimo, [&](Player& player) {
        openChat(player);
        sayInChat(player, "siap | belum");
        // Right after the first line: between mates there is no pause to keep, unlike in the town.
        sayInChat(player, "ayo");
        FrameLoop::instance().run([&] { FriendBook::instance().talkTo("Joko", uids[joko]); });
        sayInChat(player, "rahasia");
        closeWindow(player, "chatRoom");
        // Two faces in a row, of which a mate may show only one at a time; the guests check this
        // by taking one away and finding none behind it.
        for (int face : {3, 18}) BattleServer::instance().sendFace(face);
    });
    four.frames(5);
    for (std::size_t who : {joko, sari, rani}) {
        four.as(who, [&](Player& player) {
            EXPECT_EQ(history(ChatChannel::total), (Lines{"siap | belum", "ayo"}));
            EXPECT_EQ(history(ChatChannel::single), who == joko ? Lines{"rahasia"} : Lines{});
            player.waitFor("roomFace").dispose();
            EXPECT_FALSE(player.see("roomFace"));  // there was only one

            // Two lines to the room for everybody, and for Joko the private one as well.
            EXPECT_EQ(badge(), who == joko ? 3 : 2);
            openChat(player);
            // Although a private line waits too, the window opens on the room's talk, and the
            // private tab only shows its count.
            if (who == joko) {
                EXPECT_EQ(countOn(player, "tabBar3"), "1");
                player.tap("tabBar3");
                EXPECT_TRUE(player.reads("rahasia"));
                player.tap("tabBar0");
            }
            EXPECT_TRUE(player.reads("siap | belum"));
            player.frames(2);
            EXPECT_EQ(badge(), 0);
            const std::int64_t gold = AccountData::instance().gameGold();
            // Sari and Rani had looked at the world's tab in the town. Their word still goes to
            // the room and costs nothing.
            sayInChat(player, "siap");
            EXPECT_EQ(AccountData::instance().gameGold(), gold);
            closeWindow(player, "chatRoom");

            // Who has looked at the world or the system in the room doesn't mean it the next time either.
            for (const char* tab : {"tabBar1", "tabBar4"}) {
                openChat(player);
                player.tap(tab);
                closeWindow(player, "chatRoom");
                openChat(player);
                EXPECT_EQ(channel(), ChatChannel::total);
                closeWindow(player, "chatRoom");
            }
            player.tap("readyButton");
        });
    }
    four.frames(5);
    // Bimo's two lines and one "siap" from each of the three guests.
    four.as(bimo, [](Player&) { EXPECT_EQ(history(ChatChannel::total).size(), 5u); });
    // His chat window is open when the fight starts. It has to be gone on the battlefield, which
    // is checked for all four below.
    four.as(joko, [&](Player&) { FriendBook::instance().talkTo("Bimo", uids[bimo]); });  // no fight begins under it
    four.as(bimo, [](Player& player) { player.tap("startButton"); });
    for (std::size_t who : {bimo, joko, sari, rani})
        four.wait("the fight", [&] { return four.isOn(who, "BATTLEFIELD"); });
    four.seconds(3);
    four.as(sari, [](Player& player) {
        player.tap("emotionIcon");
        player.tap("18");
        BattleServer::instance().sendMsg(RoomLine::write("awas |\nnanas"));
        // A line with the private mark, sent over the room's connection. It mustn't appear over
        // the ants, though it comes right after one that does.
        BattleServer::instance().sendMsg(LangManager::t("privateChat1") + "|bisik");
    });
    four.frames(3);
    for (std::size_t who : {bimo, joko, sari, rani}) {
        four.as(who, [&](Player& player) {
            EXPECT_FALSE(player.see("chatRoom"));
            expectWordsAndFaceOf(player, uids[sari]);
        });
    }
    four.as(joko, [](Player& player) {
        // Words and face last about five seconds: the bubble is still there after 4.5 and both are
        // gone after 5.1. Only then is the screen free for the crowded case.
        player.seconds(4.5);
        EXPECT_TRUE(player.see("bubble"));
        player.seconds(0.6);
        EXPECT_FALSE(player.see("bubble") || player.see("face"));
        for (int team : {0, 1}) expectToReadBoth(player, team);
    });
}

}  // namespace
}  // namespace solvane
