// Letters, weddings and lines to the world, on a bad line.
#include "game/data/weddinggoods.h"
#include "game/net/gameserver.h"
#include "game/social/chat/chatsender.h"
#include "scenarios/customer.h"
#include "scenarios/mishaps.h"
#include "scenarios/socialways.h"
#include "servers/features/chat.h"
#include "servers/features/weddings.h"

namespace solvane {
namespace {

using standin::Account;
using standin::Stage;

// Runs deeds that move letters, goods and coins through keepsBooks, once for each mishap the suite
// is instantiated with, and leaves the verdict to its comparison of client and servers. The
// helpers set up on the server what Bimo can't do alone: a robot who is his friend, and a proposal
// that waits for his answer. Balances and goods are given before a table starts, because its rows
// run one after another on the same account and spend from it.
constexpr standin::ItemCount proposalProp{WeddingGoods::prop, WeddingGoods::proposalProp};

// Two who like each other. Gives the robot's id.
std::uint32_t befriendRobot(Evening& evening) {
    // The loop goes on after a match, so the last robot of the other sex wins. Bimo's list is
    // replaced each time and ends with that one alone, while every robot matched keeps him in its
    // own. If none matches, 0 is returned.
    std::uint32_t uid = 0;
    evening.servers.run([&](Stage& stage) {
        Account& bimo = *stage.world.named("Bimo");
        for (std::uint32_t mid : stage.features.get<standin::ChatRules>().regulars()) {
            Account& robot = *stage.world.find(mid);
            if (robot.babySex == bimo.babySex) continue;
            bimo.friends = {mid};
            robot.friends.push_back(bimo.mid);
            uid = robot.mid;
        }
    });
    return uid;
}

void proposeToBimo(Evening& evening, std::uint32_t robot) {
    evening.servers.run([&](Stage& stage) {
        Account &from = *stage.world.find(robot), &to = *stage.world.named("Bimo");
        // The proposal names its goods by onlyID, so the robot gets a fresh item for each call.
        // That lets a deed which calls this run twice.
        const int prop = stage.world.give(from, proposalProp).onlyID;
        stage.features.get<standin::WeddingRules>().sendProposal(from, {to.mid, prop, "Mau?"});
    });
}

void takeGoodsOfAllLetters() {
    // The ids for getMailFile come from the list that has just been told, so the second request
    // goes out from within the answer to the first.
    GameServer::instance().getMailList({&GoodsList::instance(), [](const fromGame::MailList& inbox) {
                                            std::vector<int> ids;
                                            for (const auto& mail : inbox.mails) ids.push_back(mail.mail_id);
                                            GameServer::instance().getMailFile(ids);
                                        }});
}

TEST_P(Books, OfLettersAndWeddings) {
    Customer bimo("books-letters-" + GetParam().name, unseen);
    GameServer& game = GameServer::instance();
    const std::uint32_t robot = befriendRobot(bimo);
    bimo.setBalances(5000, 3000);
    // One id stands for a heap of three. The letter below names it twice, which makes two stones.
    const int stones = bimo.give({15, 1013, 3}), ring = bimo.give({WeddingGoods::ring, 1012});
    const int roses = bimo.give({WeddingGoods::flower, WeddingGoods::rose, 300}), proposal = bimo.give(proposalProp);
    const int divorce = bimo.give({WeddingGoods::prop, WeddingGoods::divorceProp});
    ChatSender chat;
    const auto shout = [&] { chat.sendWorld("Halo!", true, {}); };
    // The first line to the world brings up a question. It is answered here, since nobody touches
    // the screen while the table runs.
    FrameLoop::instance().run(shout);
    bimo.player.seconds(0.5);
    bimo.player.tap("btnYes");
    bimo.player.seconds(1);

    // The rows share one account, so their order counts: the yes to a proposal stands between the
    // two divorces, and the second divorce uses the item given above for it.
    keepsBooks(
        bimo,
        {{"a letter with two stones", "game 8001",
          [&] {
              game.sendMail(robot, "Bekal", "Untukmu", {stones, stones});
          }},
         {"the goods of a letter", "game 8004", takeGoodsOfAllLetters, PlayersDeed::thenAgain,
          refusal<&Stage::game, toGame::TakeMailGoods>(fromGame::TakeMailGoods{0, 1})},
         {"a line to the world", "game 1026", shout},
         {"a finer ring", "game 3226", [&] { game.weddingExchangeRing(ring, {roses}, {}); }},
         {"a proposal", "game 6001", [&] { game.weddingSendPopMarryMsg(robot, proposal, "Mau?", {}); }},
         {"a party", "game 6038", [&] { game.weddingMarryMe(1, {}); }},
         {"a divorce by force", "game 6040", [&] { game.weddingSendDivorceMsg(DivorceKind::byForce, 0, "", {}); }},
         {"a yes to a proposal", "game 6004",
          [&] {
              // The robot proposes inside the deed and not before the table. After a refusal the
              // deed runs again, and then there is a new proposal to answer.
              proposeToBimo(bimo, robot);
              game.weddingSendPopAnswer(ProposalAnswer::accept, robot, {});
          },
          PlayersDeed::thenAgain,
          refusal<&Stage::game, toGame::AnswerProposal>(fromGame::AnswerProposal{robot, ProposalVerdict::lapsed})},
         {"a divorce by agreement", "game 6040",
          [&] { game.weddingSendDivorceMsg(DivorceKind::byAgreement, divorce, "Maaf", {}); }}});

    const auto atWeddings = [&](auto deed) {
        bimo.servers.run([&](Stage& stage) {
            deed(stage.features.get<standin::WeddingRules>(), *stage.world.find(robot), *stage.world.named("Bimo"));
        });
    };
    // The engagement is made on the server, and the client gets a second to hear of it, because
    // keepsBooks demands equal books before its first deed.
    atWeddings([](auto& weddings, Account& from, Account& to) { weddings.engage(from, to); });
    bimo.player.seconds(1);
    keepsBooks(bimo,
               {{"a yes to a divorce", "game 6042",
                 [&] {
                     // The robot's wish for a divorce is part of the deed, so the answer finds it
                     // waiting. With never as its refusal, the round of refusals runs this row as
                     // on a good line.
                     atWeddings([](auto& weddings, Account& from, Account&) { weddings.askForDivorce(from, "Maaf"); });
                     game.weddingSendDivorceAnswer(DivorceAnswer::agree, {});
                 },
                 PlayersDeed::never}});
}

TEST_P(Books, OfDeletedLetters) {
    Customer bimo("books-deleted-" + GetParam().name, unseen);
    openMail(bimo.player);
    bimo.player.tap("mail0/btnSelectAll");
    // The letter was ticked beforehand, so the deed is one tap on the button, raised directly
    // because it already runs inside the frame loop.
    keepsBooks(bimo, {{"a deleted letter", "game " + std::to_string(fromGame::DeleteMail::id),
                       [&] { bimo.player.see("btnS_delete")->raise(Event::tap); }, PlayersDeed::forGood,
                       refusal<&Stage::game, toGame::DeleteMail>(fromGame::DeleteMail{0, 1})}});
    // With forGood a refused deed isn't repeated, so the letter stays in that round. In the other
    // rounds it has to be gone, also where the answer was lost.
    EXPECT_EQ(bimo.player.see("mail0") != nullptr, GetParam().isRefusal);
}

}  // namespace
}  // namespace solvane
