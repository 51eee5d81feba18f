// The mail box: letters move exactly their goods, once.
#include "servers/features/mail.h"

#include <gtest/gtest.h>

#include "game/data/accountdata.h"
#include "game/shell/lang.h"
#include "game/ui/texttip.h"
#include "harness/patience.h"
#include "platform/kit/list.h"
#include "platform/kit/textinput.h"
#include "scenarios/socialways.h"

namespace solvane {
namespace {

// Plays the mail box through its buttons and compares goods, gold and listed letters before and
// after. Where a letter passes between players, TwoFriends gives each a client and the second
// reads what the first has sent; elsewhere MailRules::deliver puts letters straight into Bimo's
// box on the server. Faults are set by the name of the answer before the tap that asks for it.
// Rows are named by their place, mail0 being the newest letter, so a number means another letter
// once one has come or gone.
constexpr standin::ItemCount stones{15, 1013, 3}, grenade{11, 1031};

// Adds up the amounts of all heaps of this kind, so it doesn't matter how the units are split.
// Without such goods it gives 0.
int unitsOf(standin::ItemCount kind) {
    int units = 0;
    for (const auto& item : GoodsList::instance().list()) {
        if (item->typeID == kind.typeID && item->frameID == kind.frameID) units += item->amount;
    }
    return units;
}

TEST(Mail, GoodsGoToAFriendOnceAndARefusedLetterMovesNothing) {
    TwoFriends two("mail");
    std::string heap, weapon;
    two.servers().run([&](standin::Stage& stage) {
        standin::Account& bimo = *stage.world.named("Bimo");
        // The order counts: given[0] is the heap of stones and given[1] the grenade. Their onlyIDs
        // make the names of the tiles that are tapped in the bag.
        const std::vector given = {stage.world.give(bimo, stones), stage.world.give(bimo, grenade)};
        stage.world.arrived(bimo, given);
        heap = "item" + std::to_string(given[0].onlyID);
        weapon = "item" + std::to_string(given[1].onlyID);
        bimo.friends.clear();  // which his client doesn't know
    });
    two.frames(3);
    two.as(two.bimo, [&](Player& player) {
        const int hadStones = unitsOf(stones), hadGrenades = unitsOf(grenade);
        const std::int64_t gold = AccountData::instance().gameGold();
        openMail(player);
        player.tap("btnS_send");
        // Sent while nothing is filled in, which has to end in a message and leave the form open
        // for the steps below.
        player.tap("btnS_sendMail");
        waitForToast(player, "sendMailTipError_1");
        player.tap("sendMailView/friendName_tf");  // as the button beside it does
        player.picture("friends");
        player.tap(rowOf(two.uid[two.sari]));
        player.type("titleInput", "Bekal untuk besok");
        // Ten lines, one of them empty, are more than the field shows, so it has to scroll to its
        // end.
        player.type("contentInput", "Halo, Sari!\n\n1\n2\n3\n4\n5\n6\n7\nJangan lupa dibawa, ya!");
        auto& input = dynamic_cast<TextInput&>(player.waitFor("contentInput"));
        // Scrolled to the end, the lower edge of the text meets the lower edge of the field: the
        // box's y and height add up to the field's height, give or take 2.
        EXPECT_NEAR(input.box().y() + input.box().height(), input.height(), 2);  // the last line is in sight

        player.tap("btnS_file");
        auto& bag = dynamic_cast<List&>(player.waitFor("bagPannel/goods"));
        bag.scrollToIndex(bag.size() - 1);
        const double place = bag.position().y;
        // The list must really have been scrolled, or the comparison below would hold for a bag
        // that jumps back to its top.
        EXPECT_GT(place, 0);
        GoodsList::instance().changed.dispatch();
        player.frames(2);
        EXPECT_EQ(bag.position().y, place);
        // One tap more than there are units: the second on the weapon and the fourth on the heap
        // add nothing. So a grenade and three stones are in the letter, and the tap on file_3
        // takes one stone out again. Two stones and a grenade remain to be sent.
        for (const std::string& tile : {weapon, weapon, heap, heap, heap, heap}) player.tap(tile);
        player.picture("bag");
        player.tapAt({200, 400});
        player.tap("sendMailView/file_3");
        player.picture("written");
        player.tap("btnS_sendMail");
        waitForToast(player, "sendMailTipError_4");
        // The server refused, as Bimo has no friends there. Neither goods nor gold may have moved,
        // and the letter has to stay written, for it is sent again below without being typed anew.
        EXPECT_EQ(unitsOf(stones), hadStones);
        EXPECT_EQ(AccountData::instance().gameGold(), gold);

        // The friendship is mended on the server alone; the client sends the same letter a second
        // time.
        two.servers().run(
            [](standin::Stage& stage) { stage.world.named("Bimo")->friends = {stage.world.named("Sari")->mid}; });
        player.tap("btnS_sendMail");
        waitForToast(player, "sendMailTipError_0");
        EXPECT_EQ(unitsOf(stones), hadStones - 2);
        EXPECT_EQ(unitsOf(grenade), hadGrenades - 1);
        EXPECT_EQ(AccountData::instance().gameGold(), gold - 200);
        // Once sent, the form is empty: neither the title nor a tile of goods is left that could
        // be sent twice.
        EXPECT_FALSE(player.reads("Bekal untuk besok") || player.see("goods_1"));
    });
    two.as(two.sari, [](Player& player) {
        // Counted before the letter is opened, so the sums below show that the goods come with the
        // receive button and in the same number that Bimo lost.
        const int hadStones = unitsOf(stones), hadGrenades = unitsOf(grenade);
        openMail(player);
        player.tap("mail0");
        player.waitFor("messgeReadView/goods_3");
        EXPECT_TRUE(player.reads("Jangan lupa dibawa") && !player.see("btnS_send"));
        player.picture("read");
        player.tap("messgeReadView/btnS_oneKeyReceive");
        waitForToast(player, "sendMailTipError_0");
        EXPECT_EQ(unitsOf(stones), hadStones + 2);
        EXPECT_EQ(unitsOf(grenade), hadGrenades + 1);
        player.tap("btnS_back");
        player.frames(3);
        player.tap("mail0");
        // The text is awaited first. Before it has come, the button and the goods would be absent
        // anyway, and their absence would prove nothing.
        player.waitFor("the text", [&] { return player.reads("Jangan lupa dibawa"); });
        EXPECT_FALSE(player.see("btnS_oneKeyReceive") || player.see("file_1"));
    });
}

TEST(Mail, TheInboxTakesAndDeletesWhatIsTicked) {
    Evening evening("inbox");
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo");
    EXPECT_TRUE(player.see("emailBtn/glow"));
    const auto deliver = [&](int number) {
        evening.servers.run([number](standin::Stage& stage) {
            // A minute passes before each letter, so no two are of the same time and the newest
            // stands on top.
            stage.pass(60);
            stage.features.get<standin::MailRules>().deliver(*stage.world.named("Bimo"),
                                                             {.from = stage.world.ranks[0],
                                                              .title = "Kabar " + std::to_string(number),
                                                              .text = "Isi " + std::to_string(number)});
        });
    };
    // Seven letters above the one from the management: mail0 is Kabar 6, mail1 is Kabar 5, mail6
    // is Kabar 0, and the management's is mail7, out of sight.
    for (int i = 0; i <= 6; ++i) deliver(i);
    openMail(player);
    EXPECT_TRUE(player.reads("Kabar 6...") && !player.reads("Admin Game"));

    // A reply that comes after the wait was given up doesn't fill the next letter.
    evening.servers.fault("game 8002", {.kind = standin::Fault::delay, .seconds = outOfPatience + 1.5});
    // The faults are used up in order, one per letter opened. The first answer comes 1.5 seconds
    // after its wait was given up, while the second letter still waits for its own, due at 4
    // seconds. Whatever text appears first has to be that of mail1.
    evening.servers.fault("game 8002", {.kind = standin::Fault::delay, .seconds = 4});
    player.tap("mail0");
    player.seconds(outOfPatience);
    player.tap("mail1");
    player.waitFor("a text", [&] { return player.reads("Isi "); });
    EXPECT_TRUE(player.reads("Isi 5"));
    player.tap("btnS_back");
    player.seconds(4);

    // One that never comes leads back, and leaves the letters readable.
    evening.servers.fault("game 8002", {.kind = standin::Fault::drop});
    player.tap("mail0");
    // After this wait the client is back at the list by itself, so mail0 can be tapped again. That
    // request meets no fault.
    player.seconds(outOfPatience);
    player.tap("mail0");
    player.waitFor("its text", [&] { return player.reads("Isi 6"); });
    player.tap("btnS_back");
    player.seconds(1);

    auto& mails = dynamic_cast<List&>(player.waitFor("mailListView/list"));
    mails.scrollToIndex(6);
    // This is Kabar 0. Once it is deleted, the management's letter moves up to be the new mail6.
    player.tap("mail6/btnSelectAll");
    player.tap("btnS_delete");
    waitForToast(player, "sendMailTipError_0");
    // Deleting the last but one must not throw the list back to its top.
    EXPECT_GT(mails.position().y, 0);
    mails.scrollTo(0, 0);

    player.tapAt({292, 212});  // all of them
    // With all ticked, this tap takes the mark off Kabar 5 alone, which is therefore the one to
    // survive the deletion below.
    player.tap("mail1/btnSelectAll");
    player.frames(2);
    EXPECT_TRUE(player.see("mail0/selectIcon") && !player.see("mail1/selectIcon"));
    player.drag("mail3", 0, -200);
    player.seconds(1);
    player.picture("ticked");
    EXPECT_TRUE(player.reads("Admin Game") && player.see("mail6/fileIcon"));
    const int had = unitsOf(stones);
    player.tap("btnS_oneKeyReceive");
    waitForToast(player, "sendMailTipError_0");
    // Of the ticked letters just the management's has goods, five stones, and afterwards no row
    // shows the sign for goods.
    EXPECT_EQ(unitsOf(stones), had + 5);
    EXPECT_FALSE(player.see("fileIcon"));

    // Nothing is ticked anew here, so the marks have to outlive the receiving. Six letters go, and
    // Kabar 5 is left as mail0.
    player.tap("btnS_delete");
    waitForToast(player, "sendMailTipError_0");
    EXPECT_TRUE(player.reads("Kabar 5...") && !player.see("mail1"));

    // One that comes now is listed at once, and announced until it has been.
    deliver(7);
    player.waitFor("it", [&] { return player.reads("Kabar 7..."); });
    closeWindow(player, "mailBox");
    EXPECT_FALSE(player.see("emailBtn/glow"));
    openMail(player);
    // While a letter is being written the list isn't shown. Letter 8 has therefore not been listed
    // when the box closes, and the glow has to come.
    player.tap("btnS_send");
    deliver(8);
    player.frames(3);
    closeWindow(player, "mailBox");
    player.frames();
    EXPECT_TRUE(player.see("emailBtn/glow"));
}

TEST(Mail, WhoIsCalledAsTheManagementDoesNotPassForIt) {
    Evening evening("mail-names");
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo");
    // Taken from the language table, so the joker's name is letter for letter what the client
    // shows for the management.
    const std::string name = LangManager::t("sendMailTip_manager");
    evening.servers.run([&](standin::Stage& stage) {
        standin::Account& joker = *stage.world.find(stage.world.ranks[0]);
        joker.babyName = name;
        stage.pass(60);
        stage.features.get<standin::MailRules>().deliver(*stage.world.named("Bimo"),
                                                         {.from = joker.mid, .title = "Hadiah", .text = "Isi"});
    });
    openMail(player);
    player.picture("inbox");
    std::vector<Colour> colours;
    // mail0 is the joker's, as it came later, and mail1 the management's. Both bear the same text,
    // and the colour in the list has to be the one in the opened letter too.
    for (const std::string mail : {"mail0", "mail1"}) {
        const auto& listed = dynamic_cast<TextBox&>(player.waitFor(mail + "/name_tf"));
        EXPECT_EQ(listed.text(), name);
        colours.push_back(listed.colour());
        player.tap(mail);
        const auto& opened = dynamic_cast<TextBox&>(player.waitFor("messgeReadView/friendName_tf"));
        EXPECT_EQ(opened.text(), name);
        EXPECT_EQ(opened.colour(), colours.back());
        player.picture(mail);
        player.tap("btnS_back");
    }
    // The colour is the one thing here that tells them apart.
    EXPECT_NE(colours[0], colours[1]);
}

TEST(Mail, WhoReadsOlderLettersStaysWithThemAndDeletedOnesStayAway) {
    constexpr int mostListed = 50;
    Evening evening("inbox-place");
    Player& player = evening.player;
    evening.start();
    evening.enter("Bimo");
    const auto deliver = [&](int first, int last) {
        evening.servers.run([=](standin::Stage& stage) {
            for (int i = first; i <= last; ++i) {
                stage.pass(60);
                stage.features.get<standin::MailRules>().deliver(
                    *stage.world.named("Bimo"), {.title = "Kabar " + std::to_string(i), .text = "Isi"});
            }
        });
        player.frames(10);
    };
    // Sixty letters for a list of fifty: row n is Kabar 60 - n, so mail30 is Kabar 30 and the last
    // row, mail49, is Kabar 11. The older ones wait on the server.
    deliver(1, mostListed + 10);
    openMail(player);
    auto& mails = dynamic_cast<List&>(player.waitFor("mailListView/list"));
    mails.scrollToIndex(30);
    player.frames(3);
    // The place on the screen and not within the list, so it shows whether the row has moved
    // before the reader's eyes.
    const auto placeOf = [&](const char* row) { return player.waitFor(row).bounds(nullptr).y; };
    const double place = placeOf("mail30");
    player.tap("mail30");
    player.waitFor("its text", [&] { return player.reads("Isi"); });
    player.tap("btnS_back");
    player.seconds(1);
    // Reading a letter and coming back must leave the list exactly where it was.
    EXPECT_EQ(placeOf("mail30"), place);
    deliver(mostListed + 11, mostListed + 11);
    EXPECT_NEAR(placeOf("mail31"), place, 0.5) << "one has come on top";

    // A list that was asked for before they were deleted still has them.
    mails.scrollTo(0, 0);
    // The delay lets the list that is asked for when the next letter comes arrive after the
    // deletion.
    evening.servers.fault("game 8003", {.kind = standin::Fault::delay, .seconds = 2});
    deliver(mostListed + 12, mostListed + 12);
    player.tapAt({292, 212});  // all of them
    player.tap("btnS_delete");
    // Looks ten times a second for four seconds, longer than the two of the delay, so that a
    // deleted row which came back for a moment would be caught too.
    for (int tenths = 0; tenths < 40; ++tenths) {
        player.seconds(0.1);
        ASSERT_FALSE(player.reads("Kabar 60..."));
    }
    EXPECT_TRUE(player.reads("Kabar 11...")) << "the older ones, for which there was no room";
}

TEST(Mail, ALetterThatMayHaveGoneOutIsntOfferedAgain) {
    TwoFriends two("mail-late");
    two.as(two.bimo, [&](Player& player) {
        openMail(player);
        player.tap("btnS_send");
        const auto write = [&](const char* title) {
            player.tap("sendMailView/friendName_tf");
            player.tap(rowOf(two.uid[two.sari]));
            player.type("titleInput", title);
            player.type("contentInput", "Halo!");
        };
        write("Satu");
        // The server does its work, but its answer comes 1.5 seconds after the client has given
        // up. By then the client can't tell whether the letter has gone out.
        two[two.bimo].servers.fault("game 8001", {.kind = standin::Fault::delay, .seconds = outOfPatience + 1.5});
        player.tap("btnS_sendMail");
        waitForToast(player, "goodsNoAnswer");
        // The form has been emptied, since sending the same letter again could deliver it twice.
        EXPECT_FALSE(player.reads("Satu"));
        write("Dua");
        // Long enough for the late answer to Satu to come while Dua is being written. It must not
        // clear the form.
        player.seconds(5);
        EXPECT_TRUE(player.reads("Dua"));  // the late answer is about another letter
        player.tap("btnS_sendMail");
        waitForToast(player, "sendMailTipError_0");
    });
    two.as(two.sari, [](Player& player) {
        openMail(player);
        // Three letters in all: Dua, Satu and one that this test didn't send. A second Satu would
        // show as mail3.
        EXPECT_TRUE(player.reads("Dua...") && player.reads("Satu...") && player.see("mail2") && !player.see("mail3"));
    });
}

}  // namespace
}  // namespace solvane
