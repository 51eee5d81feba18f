// A changed client says whatever a line can carry: in a boss fight and in the chat too, nobody else may notice more
// than a frame's delay. For the battle server's line see tests/unit/battlefield/flood_test.cpp.
#include "harness/flood.h"

#include <gtest/gtest.h>

#include <ctime>
#include <map>
#include <nlohmann/json.hpp>

#include "game/battle/characterctrl.h"
#include "game/net/replybudget.h"
#include "game/social/chat/chatlist.h"
#include "scenarios/socialways.h"
#include "scenarios/teamway.h"

namespace solvane {
namespace {

using standin::Link;

// For a second as much as a session hands on between two frames, and then until all has come to rest.
template <class M>
void flood(Evening& at, const std::string& kind, Link& line, const std::function<M()>& make) {
    // The messages are made beforehand, so that their making costs no measured time. Fifty
    // different ones, sent in turn, keep the client from meeting the same content each time.
    std::vector<M> different;
    while (different.size() < 50) different.push_back(make());
    double slowest = 0;
    for (int frame = 0; frame < 150; ++frame) {
        // Only the first framesPerSecond of the 150 frames send anything. Each message is charged
        // a fixed share plus its size, as the budget does it, so many tiny messages fill a frame
        // as surely as a few long ones. The last message may go over the limit, which leaves a
        // remainder for the next frame.
        for (std::size_t spent = 0, i = 0; frame < framesPerSecond && spent < ReplyBudget::ofAFrame; ++i) {
            const M& next = different[i % different.size()];
            at.servers.run([&](standin::Stage&) { line.send(next); });
            spent += ReplyBudget::ofAReply + writeBody(next).size();
        }
        // std::clock counts processor time, so waiting is not charged. The clock starts after the
        // sending, and the slowest single frame is kept, because an average would hide one long
        // halt.
        const std::clock_t start = std::clock();
        at.player.frames();
        slowest = std::max(slowest, static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC);
    }
    expectAFrame(slowest, kind);
}

TEST(Flood, OfAMateCostsNobodyAFrameInABossFight) {
    Team team("flood", {"Bimo", "Sari"}, spiderCity, 19, false, {.takesPictures = false});
    team.gather();
    team.start();
    SeededRandom chance;
    Link* line = nullptr;
    std::uint32_t mate = 0;
    team.servers().run([&](standin::Stage& stage) {
        // The flood goes down Bimo's own line but bears Sari's id, just as the server would pass
        // on what her client says.
        line = stage.copy.linkOf(stage.world.named("Bimo"));
        mate = stage.world.named("Sari")->mid;
    });
    auto steps = [&](int count, int kind) {
        // Each record holds a kind, two numbers that may be negative and two arbitrary ones. A
        // kind below 0 asks for a mixture, drawn anew from 0 to 2 for each record.
        Value list = Value::array();
        for (int i = 0; i < count; ++i)
            list.push_back(Value::array({kind < 0 ? chance.draw(0, 2) : kind, chance.draw(-100, 2100),
                                         chance.draw(-100, 1300), anyNumber(chance), anyNumber(chance)}));
        return fromCopy::Move{std::make_shared<const Value>(std::move(list)), mate, 1};
    };
    team.awaitTurn();
    // The turn must be the mate's, in whose name all this is said. If Bimo, who sits at index 0,
    // has it, he passes.
    if (team.onTurn() == 0u) {
        team.pass();
        team.awaitTurn();
    }
    team.as(0, [&](Player&) {
        Evening& bimo = team[0];
        // The first flood has 600 steps in each message, the second one shot in each, so both the
        // long message and the great number of messages are tried.
        flood<fromCopy::Move>(bimo, "steps", *line, [&] { return steps(600, 0); });
        flood<fromCopy::Move>(bimo, "shots", *line, [&] { return steps(1, 2); });
        flood<fromCopy::Move>(bimo, "all records", *line, [&] { return steps(3, -1); });
        flood<fromCopy::UseProp>(bimo, "props", *line, [&] { return fromCopy::UseProp{mate, 1, anyNumber(chance)}; });
        flood<fromCopy::UseProp>(bimo, "heals", *line, [&] { return fromCopy::UseProp{mate, 1, heal300}; });
        flood<fromCopy::ChangeWeapon>(bimo, "weapons", *line, [&] {
            GoodsRecord goods;
            goods.onlyID = chance.draw(50, 51);
            goods.typeID = 11;
            // The frame goes with the id, 1011 with 50 and 1101 with 51, so the mate keeps
            // changing between two weapons that are consistent in themselves.
            goods.frameID = goods.onlyID == 50 ? 1011 : 1101;
            return fromCopy::ChangeWeapon{0, mate, goods};
        });
        flood<fromCopy::BombPoint>(bimo, "hits", *line, [&] {
            // One message carries 400 hits. Their first field runs from -1 to 5 and their last
            // alternates between 0 and 1.
            fromCopy::BombPoint told{anyNumber(chance), anyNumber(chance), chance.draw(0, 999), {}, 1};
            for (int i = 0; i < 400; ++i)
                told.hitArr.push_back({{chance.draw(-1, 5), 0, 0, 0, 0, 0, 0, 1}, chance.draw(0, 1), i % 2});
            return told;
        });
        flood<fromCopy::MonsterAttack>(bimo, "monsters' hits", *line, [&] {
            return fromCopy::MonsterAttack{anyNumber(chance), 1, chance.draw(0, 1), chance.draw(0, 1)};
        });
        flood<fromCopy::GiveUp>(bimo, "passes", *line, [&] { return fromCopy::GiveUp{mate, 1}; });
        // The mate's death comes last, so that the floods before it meet a living one. Whatever
        // was said in her name, Bimo himself must still be alive.
        flood<fromCopy::Dead>(bimo, "deaths", *line, [&] { return fromCopy::Dead{mate, 1}; });
        EXPECT_FALSE(team.world(0)->localController()->isDie());
    });
}

TEST(Flood, OfARoommateCostsNobodyAFrame) {
    Evening evening("roomflood", {.takesPictures = false});
    evening.start();
    evening.enter("Bimo", 10);
    evening.openRoom();
    Link* line = nullptr;
    fromBattle::PlayerComes rival;
    evening.servers.run([&](standin::Stage& stage) {
        line = stage.battle.links().back().get();
        // A copy of the player's own record serves as the roommate, so it has valid clothes. Id,
        // seat, team and readiness are then changed to make it someone else.
        stage.world.fill(rival, *line->who);
    });
    rival.mid = 99;
    rival.siteID = 2;
    rival.team = 1;
    rival.ready = 0;
    // The rival has to be in the room first, since most of the floods below speak of seat 2.
    evening.servers.run([&](standin::Stage&) { line->send(rival); });
    SeededRandom chance;
    flood<fromBattle::SyncBody>(evening, "clothes", *line, [&] { return fromBattle::SyncBody{2, rival.propInfo}; });
    flood<fromBattle::PlayerReady>(evening, "ready", *line, [&] {
        return fromBattle::PlayerReady{2, chance.draw(0, 1)};
    });
    flood<fromBattle::MapProgress>(evening, "progress", *line, [&] {
        return fromBattle::MapProgress{2, anyNumber(chance)};
    });
    flood<fromBattle::Face>(evening, "faces", *line, [&] { return fromBattle::Face{99, chance.draw(1, 26)}; });
    // The same rival arrives over and over, at a seat that is already taken by him.
    flood<fromBattle::PlayerComes>(evening, "coming", *line, [&] { return rival; });
}

TEST(Flood, OfATeamMateCostsNobodyAFrame) {
    Team team("teamflood", {"Bimo", "Sari"}, spiderCity, 19, false, {.takesPictures = false});
    team.gather();
    SeededRandom chance;
    Link* line = nullptr;
    CopyRoomPlayerRecord mate;
    team.servers().run([&](standin::Stage& stage) {
        const standin::Account* sari = stage.world.named("Sari");
        line = stage.copy.linkOf(stage.world.named("Bimo"));
        // Sari's true id and clothes are used, so the messages are about somebody who really is in
        // the team's room.
        mate.uid = sari->mid;
        mate.propInfo = stage.world.wornItems(*sari);
    });
    mate.siteID = 1;
    mate.babyName = "Sari";
    team.as(0, [&](Player&) {
        flood<fromCopy::ChangeClothes>(team[0], "clothes", *line, [&] {
            return fromCopy::ChangeClothes{mate.uid, 1, mate.propInfo};
        });
        flood<fromCopy::OtherJoins>(team[0], "coming", *line, [&] {
            fromCopy::OtherJoins comes;
            // Only the part inherited from the player record is filled; the cast picks out that
            // base for the assignment.
            static_cast<CopyRoomPlayerRecord&>(comes) = mate;
            return comes;
        });
        flood<fromCopy::UseEnergy>(team[0], "energy", *line, [&] { return fromCopy::UseEnergy{1, anyNumber(chance)}; });
        flood<fromCopy::Ready>(team[0], "ready", *line, [&] { return fromCopy::Ready{chance.draw(0, 1), 1}; });
    });
}

TEST(Flood, OfChatCostsNobodyAFrame) {
    Evening evening("chatflood", {.takesPictures = false});
    evening.start();
    evening.enter("Bimo", 10);
    Link* line = nullptr;
    // The newest link is this evening's, as its player was the last to connect.
    evening.servers.run([&](standin::Stage& stage) { line = stage.game.links().back().get(); });
    SeededRandom chance;
    auto words = [&] {
        std::string text;
        // One text in four has 2500 pieces, the others 40. A piece is a line break one time in
        // ten, otherwise evenly a W or a Chinese character with a space, four bytes in UTF-8. A
        // long text thus comes to about 5900 bytes, with some 250 line breaks.
        const int longest = chance.draw(0, 3) == 0 ? 2500 : 40;
        for (int i = 0; i < longest; ++i) text += chance.draw(0, 9) == 0 ? "\n" : chance.draw(0, 1) == 0 ? "W" : "蚁 ";
        return text;
    };
    // The same floods run twice, because an open window has to show the lines as well as store
    // them.
    for (const bool isOpen : {false, true}) {
        if (isOpen) openChat(evening.player);
        const std::string where = isOpen ? " in the open window" : "";
        flood<fromGame::LoudSpeaker>(evening, "calls" + where, *line, [&] {
            const std::uint32_t speaker = anyNumber(chance);
            return fromGame::LoudSpeaker{speaker, chance.draw(0, 3), anyNumber(chance), words(), words()};
        });
        flood<fromGame::ChatToFriend>(evening, "private lines" + where, *line, [&] {
            const std::uint32_t speaker = anyNumber(chance);
            return fromGame::ChatToFriend{speaker, anyNumber(chance), words(), words()};
        });
        flood<fromGame::ChatToUnion>(evening, "lines to the union" + where, *line, [&] {
            const std::uint32_t speaker = anyNumber(chance);
            return fromGame::ChatToUnion{speaker, words(), words()};
        });
        // The lines to the union have filled this list, and however many came, it holds exactly
        // its maximum.
        EXPECT_EQ(ChatList::instance().getListData(ChatChannel::guild).size(), ChatList::maxNum);
    }
}

}  // namespace
}  // namespace solvane
