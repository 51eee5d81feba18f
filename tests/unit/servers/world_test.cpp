// What the stand-ins remember, and what time does to it.
#include <gtest/gtest.h>

#include <nlohmann/json.hpp>
#include <set>

#include "harness/temporary.h"
#include "servers/features/energy.h"
#include "servers/features/missions.h"
#include "servers/kept.h"
#include "servers/servers.h"

namespace solvane::standin {
namespace {

// Checks the servers' world directly on the Stage, without a client: how it is saved and loaded,
// how its file is kept, and what time does to it. Text from `stage.save()` goes back in through
// `from`, so a second Servers object can go on where the first stopped. Text that cannot be read
// raises UnreadableWorld, while KeptServers sets such a file aside and begins anew. Time is moved
// by `pass` and `passDays`, never waited for.
Options from(const std::string& saved = "") {
    return {.resources = SOLVANE_SOURCE "/res", .package = SOLVANE_BUILD "/package/3", .saved = saved};
}

// Brings together the shapes an archive has to carry: an enum, a fraction, a fixed array, lists
// inside a map, a set and a number. One `keep` serves both saving and loading, so the two cannot
// disagree about names.
struct Shelf {
    enum Kind { plain, rare };
    struct Box {
        Kind kind = plain;
        double weight = 0;
        std::array<bool, 2> locks{};
        void keep(Archive& a) { a("kind", kind)("weight", weight)("locks", locks); }
        bool operator==(const Box&) const = default;
    };
    std::map<int, std::vector<Box>> boxes;
    std::set<std::string> labels;
    // Not zero, so that a missing key which leaves the default can be told from one read as 0.
    int added = 7;
    void keep(Archive& a) { a("boxes", boxes)("labels", labels)("added", added); }
};

TEST(Archive, BringsBackWhatWasSavedDefaultsWhatIsMissingAndRefusesWhatIsOfAnotherKind) {
    // A negative key and an empty list are among the contents, as both must survive the way
    // through JSON.
    Shelf shelf{{{-3, {{Shelf::rare, 0.25, {false, true}}, {}}}, {10, {}}}, {"a", "b"}, 9};
    Value saved;
    Archive(saved, Archive::saving)("shelf", shelf);
    saved["shelf"].erase("added");
    Shelf again;
    // Left over from before loading. It has to vanish, or the maps would differ below.
    again.boxes[99];
    Archive(saved, Archive::loading)("shelf", again);
    EXPECT_EQ(again.boxes, shelf.boxes);
    EXPECT_EQ(again.labels, shelf.labels);
    EXPECT_EQ(again.added, 7);

    // One mistake each: text for a number, an object for a set, a key that is no number, and a
    // list in place of the whole shelf.
    for (const char* wrong : {R"({"added": "9"})", R"({"labels": {}})", R"({"boxes": {"x": []}})", "[]"}) {
        saved["shelf"] = Value::parse(wrong);
        EXPECT_THROW(Archive(saved, Archive::loading)("shelf", again), UnreadableWorld) << wrong;
    }
}

TEST(World, GoesOnWhereItWasSaved) {
    std::string saved, worn, key;
    int lastGoods = 0;
    Servers(from()).run([&](Stage& stage) {
        Account& ann = stage.world.login("1 telephone");
        stage.world.giveRole(ann, "Ann", 1);
        stage.world.furnish(ann, 30, 3);
        // More than 32 bits can hold, so a narrower number on the way would show.
        ann.gold = 5'000'000'000;
        worn = stage.world.wornItems(ann);
        key = ann.key;
        lastGoods = ann.goods.rbegin()->first;
        saved = stage.save();
    });
    // The session key must not get into the saved text.
    EXPECT_EQ(saved.find(key), std::string::npos);
    Servers(from(saved)).run([&](Stage& stage) {
        // Compared before the logins below can change the world.
        EXPECT_TRUE(stage.save() == saved);
        Account& ann = stage.world.login("1 telephone");
        EXPECT_EQ(ann.babyName, "Ann");
        EXPECT_EQ(ann.level(), 30);
        EXPECT_EQ(ann.gold, 5'000'000'000);
        EXPECT_EQ(stage.world.wornItems(ann), worn);
        // Numbering goes on above the highest id given out before, so new goods never take the id
        // of old ones.
        EXPECT_GT(stage.world.give(ann, {11, 1091}).onlyID, lastGoods);
        EXPECT_GT(stage.world.login("1 tablet").mid, ann.mid);
    });
    for (const std::string& damaged : {saved.substr(0, saved.size() / 2), std::string("{}")}) {
        EXPECT_THROW(Servers{from(damaged)}, UnreadableWorld);
    }
}

TEST(World, ItsFileIsWrittenAndOneThatCantBeReadIsSetAside) {
    const TemporaryFolder folder;
    Files files({.storage = folder.path.string()});
    auto visit = [&] {  // whether Ann was there
        KeptServers kept(from(), folder.path.string());
        bool known = false;
        kept.servers().run([&](Stage& stage) {
            known = stage.world.named("Ann") != nullptr;
            if (!known) stage.world.create("Ann", 1, 0);
        });
        kept.save();
        return known;
    };
    EXPECT_FALSE(visit());
    EXPECT_TRUE(visit());
    // One text is valid JSON of the wrong kind, the other is no JSON at all. Each time Ann is
    // unknown and made anew, and the number in the file's name keeps the second from overwriting
    // the first.
    const std::string damaged[] = {R"({"world": {"accounts": 5}})", ""};
    for (const std::string& text : damaged) {
        files.write("storage:world.json", text);
        EXPECT_FALSE(visit());
    }
    EXPECT_EQ(files.read("storage:world.unreadable-1.json"), damaged[0]);
    EXPECT_EQ(files.read("storage:world.unreadable-2.json"), damaged[1]);
    EXPECT_TRUE(visit());
}

TEST(World, TimeBringsEnergyBackEndsGoodsAndBeginsNewDays) {
    Servers(from()).run([](Stage& stage) {
        Account& ann = stage.world.create("Ann", 1, 0);
        const int brief = stage.world.give(ann, {11, 1091}, 7).onlyID;
        const int lasting = stage.world.give(ann, {11, 1091}, 0).onlyID;
        ann.energy = 10;
        ann.rankFightsToday = 10;
        ann.rankFights = {{.won = false}, {.won = true, .rewarded = true}, {.won = true}};
        // Five half spans make two and a half points: 10 + 2 = 12. The halves must be carried
        // over, since none is worth a point alone.
        for (int i = 0; i < 5; ++i) stage.pass(EnergyRules::secondsOfAPoint / 2);
        EXPECT_EQ(ann.energy, 12);
        EXPECT_EQ(ann.rankFightsToday, 10);

        // Six of the seven days: the brief piece still holds, and the one day passed further down
        // ends it. Of the three fights just the win without its reward is kept.
        stage.passDays(6);
        EXPECT_EQ(ann.energy, mostEnergy);
        EXPECT_EQ(ann.rankFightsToday, 0);
        EXPECT_EQ(ann.rankFights.size(), 1u) << "the reward that waits";
        EXPECT_NE(ann.goods.at(brief).stutas, 0);

        ann.energy = 50;  // a full bar has saved nothing up
        stage.pass(1);
        EXPECT_EQ(ann.energy, 50);
        stage.passDays(1);
        EXPECT_EQ(ann.goods.at(brief).stutas, 0);
        EXPECT_NE(ann.goods.at(lasting).stutas, 0);
    });
}

TEST(World, ALateBeginnerStandsBesideHisLikeAndHasNothingToClaim) {
    Servers(from()).run([](Stage& stage) {
        const std::vector<std::uint32_t>& ranks = stage.world.ranks;
        for (const int level : {10, 30, 45}) {
            SCOPED_TRACE(level);
            Account& ann = stage.world.create("Ann" + std::to_string(level), 1, 0);
            stage.world.furnish(ann, level);
            stage.world.temper(ann);
            // The ranks go by level: nobody above her may have a lower one, and the next below
            // must have less.
            const auto own = std::ranges::find(ranks, ann.mid);
            ASSERT_NE(own, ranks.end());
            for (auto above = ranks.begin(); above != own; ++above) EXPECT_GE(stage.world.find(*above)->level(), level);
            EXPECT_LT(stage.world.find(own[1])->level(), level);
            for (const Value& row : stage.features.get<MissionRules>().getMission(ann, nullptr))
                EXPECT_NE(asInt(entry(row, 2)), MissionRow::finished) << asInt(entry(row, 1));
        }
    });
}

}  // namespace
}  // namespace solvane::standin
