// A changed client says whatever a line can carry: its peers mustn't notice more than a frame's delay.
#include "harness/flood.h"

#include <ctime>
#include <map>
#include <nlohmann/json.hpp>

#include "game/battle/battlescene.h"
#include "game/battle/characterctrl.h"
#include "game/battlefield/battlefield.h"
#include "game/battlefield/robot2vs2battlefield.h"
#include "game/data/playerdatalist.h"
#include "game/net/replybudget.h"
#include "game/net/roomline.h"
#include "unit/battlefield/arena.h"

namespace solvane {
namespace {

// Sends a client as many messages as its budget lets through and measures the slowest frame. A
// test gives flood a maker of messages; said turns each into the bytes of the line and back, so
// reading them is part of the cost.
struct Flood : testing::Test {
    // A message as it comes over the line.
    struct Said {
        std::size_t bytes;
        std::function<void()> hear;
    };
    template <class M>
    Said said(const M& message) {
        const std::string body = writeBody(message);
        // The body is kept by value, since it is heard long after said has returned. One that
        // readBody refuses reaches no listener, but its bytes still count against the budget.
        return {body.size(), [this, body] {
                    M read;
                    if (readBody(body, read)) arena.tell(read);
                }};
    }

    int number() { return anyNumber(chance); }
    // A negative kind draws one of the kinds 0 to 2 for each step; another value holds for all of
    // them. Places go below zero, and the last two fields may be any number.
    Value steps(int count, int kind) {
        Value list = Value::array();
        for (int i = 0; i < count; ++i)
            list.push_back(Value::array({kind < 0 ? chance.draw(0, 2) : kind, chance.draw(-100, 2100),
                                         chance.draw(-100, 1300), number(), number()}));
        return list;
    }
    fromBattle::Move moves(int count, int kind) { return {std::make_shared<const Value>(steps(count, kind)), 2}; }

    // For a second as much as a session hands on between two frames, and then until all has come to rest.
    void flood(const std::string& kind, const std::function<Said()>& make) {
        // Made before the clock starts, so that drawing and writing the messages isn't counted as
        // the client's time.
        std::vector<Said> different;
        while (different.size() < 50) different.push_back(make());
        double slowest = 0;
        for (int frame = 0; frame < 150; ++frame) {
            // std::clock counts processor time, so a wait in the frame or a busy machine adds
            // little to the measure.
            const std::clock_t start = std::clock();
            // A message costs a fixed share plus its length. The sum is checked before each one,
            // so the last may go beyond the budget, and a message longer than the whole budget is
            // still heard once a frame. After the first second nothing is sent, and the remaining
            // frames measure what the flood has left behind.
            for (std::size_t spent = 0, i = 0; frame < framesPerSecond && spent < ReplyBudget::ofAFrame; ++i) {
                const Said& next = different[i % different.size()];
                next.hear();
                spent += ReplyBudget::ofAReply + next.bytes;
            }
            player.frames();
            slowest = std::max(slowest, static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC);
        }
        expectAFrame(slowest, kind);
    }
    void expectWell(int seat) {
        const auto* ant = dynamic_cast<CharacterCtrl*>(arena.world().scene().controllerOf(seat));
        // The cast gives null when the seat has no ant; the assertion then leaves this helper
        // before the pointer is used.
        ASSERT_TRUE(ant);
        EXPECT_FALSE(ant->isDie());
    }

    SeededRandom chance;
    Arena arena{"flood", {.takesPictures = false}};
    Player& player = arena.player;
};

// All kinds are poured into one and the same fight, so what one leaves behind is there for the
// next. The map goes through them by name, not in the order written here.
TEST_F(Flood, OfARivalCostsNobodyAFrame) {
    arena.addPlayer(8, 2, "Joko");
    arena.show<Battlefield>("BATTLEFIELD");
    player.seconds(1);
    auto turn = [this](int seat) {
        fromBattle::SetSender message;
        message.siteID = seat;
        arena.tell(message);
        player.seconds(2);
    };
    auto weapon = [this] {
        const int which = chance.draw(0, 1);
        GoodsRecord goods;
        goods.onlyID = 50 + which;
        goods.typeID = 11;
        goods.frameID = which == 0 ? 1011 : 1101;
        return fromBattle::ChangeWeapon{0, 8, goods};
    };
    auto impact = [this](int hits) {
        fromBattle::BombPoint told{number(), number(), chance.draw(0, 999), {}, 2};
        // Seats are drawn from -1 to 4, one beyond the four seats at either end, and the losses
        // alternate between 0 and 1.
        for (int i = 0; i < hits; ++i) told.hitArr.push_back({chance.draw(-1, 4), i % 2, 0, 0, 0, 0});
        return told;
    };
    const std::map<std::string, std::function<Said()>> kinds = {
        {"steps", [&] { return said(moves(600, 0)); }},
        {"aims", [&] { return said(moves(600, 1)); }},
        {"single shots", [&] { return said(moves(1, 2)); }},
        {"props",
         [&] {
             return said(fromBattle::UseProp{8, number()});
         }},
        {"weapons", [&] { return said(weapon()); }},
        {"faces",
         [&] {
             return said(fromBattle::Face{8, number()});
         }},
        {"words",
         [&] {
             return said(fromBattle::Chat{8, RoomLine::write(std::string(chance.draw(1, 4000), 'W'))});
         }},
        {"landings", [&] { return said(impact(0)); }},
        {"landings that hit all", [&] { return said(impact(600)); }},
        {"all of these", [&] {
             const int lot = chance.draw(0, 3);
             return lot == 0   ? said(fromBattle::UseProp{8, chance.draw(0, 5)})
                    : lot == 1 ? said(moves(3, -1))
                    : lot == 2 ? said(impact(4))
                               : said(weapon());
         }}};
    for (const auto& [kind, make] : kinds) {
        // The flood comes in the rival's own turn; the turn then goes back, so that each kind
        // begins with a new one of his.
        turn(2);
        flood(kind, make);
        expectWell(0);
        turn(0);
    }
}

TEST_F(Flood, OfAMateCostsNobodyAFrame) {
    // Once the own player owns the room and once the mate does, as the two sides of a robot fight
    // hear different things from each other.
    for (const bool isOwner : {true, false}) {
        PlayerDataList::instance().selfData().houseOwner = isOwner;
        arena.addPlayer(8, 1, "Joko").houseOwner = !isOwner;
        arena.addPlayer(1002, 2, "Sekar", true);
        arena.addPlayer(1003, 3, "Melati", true);
        arena.loadMap();
        arena.show<Robot2vs2Battlefield>("ROBOT_2VS2_BATTLEFIELD");
        player.seconds(1);
        for (int action = 0; action < 9; ++action) {
            flood((isOwner ? "to the owner " : "to the guest ") + std::to_string(action), [&] {
                Value data = Value::array();
                // Five numbers are the usual load. One time in three 100 mixed steps take their
                // place, and one time in six whatever was chosen is packed twice into a nested
                // list.
                for (int i = 0; i < 5; ++i) data.push_back(number());
                if (chance.draw(0, 2) == 0) data = steps(100, -1);
                if (chance.draw(0, 5) == 0) data = Value::array({Value::array({data, data}), 2});
                return said(fromBattle::FightData{
                    std::make_shared<const Value>(Value::array({action, std::move(data), 1, chance.draw(0, 3)}))});
            });
        }
        expectWell(0);
    }
}

}  // namespace
}  // namespace solvane
