// Whatever a player does for, with and through a union, on a bad line.
#include "game/union/unionbooks.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/data/playerdatalist.h"
#include "game/data/shopdatalist.h"
#include "game/items/items.h"
#include "game/net/copyserver.h"
#include "game/social/chat/chatsender.h"
#include "game/union/common/unionrequest.h"
#include "game/union/unionmanager.h"
#include "game/union/warehouse/unionstorage.h"
#include "scenarios/customer.h"
#include "scenarios/mishaps.h"
#include "scenarios/unionroad.h"
#include "servers/features/unionboss.h"

namespace solvane {
namespace {

using standin::Stage;

// As by a dialog that closes at once.
template <class Call, class... A>
void perform(std::function<void(const Value&)> book, Call call, const A&... arguments) {
    UnionRequest().perform({.book = std::move(book)}, call, arguments...);
}

TEST_P(Books, OfTheUnion) {
    Customer bimo("books-union-" + GetParam().name, unseen);
    bimo.setBalances(500000, 2000);
    std::uint32_t inviter = 0, elder = 0;
    bimo.atServer([&](standin::World& world, standin::Account& account) {
        standin::UnionRules& unions = world.features.get<standin::UnionRules>();
        unions.robotsAct = false;
        account.contribution = 0;
        standin::Union& group = unions.all().begin()->second;
        inviter = group.chairman();
        group.invitations[account.mid] = inviter;
        for (const std::uint32_t mid : world.ranks) {
            if (!unions.unionOf(*world.find(mid)) && world.find(mid)->level() >= 25) elder = mid;
        }
    });
    auto worship = [&] {
        bimo.atServer([&](standin::World& world, standin::Account& account) {
            standin::UnionRules& unions = world.features.get<standin::UnionRules>();
            unions.join(*unions.unionOf(account), *world.find(elder));
        });
        perform(bookWorship, &GameTable::worship, elder);
    };
    const auto beWorshipped = [&] {
        bimo.atServer([&](standin::World& world, standin::Account& account) {
            standin::UnionRules& unions = world.features.get<standin::UnionRules>();
            standin::Account& younger = world.create("Adik", 0, 0);
            unions.join(*unions.unionOf(account), younger);
            unions.worship(*unions.unionOf(account), younger, Value(account.mid));
        });
        perform(bookWorship, &GameTable::getWorshipReward);
    };
    auto donate = [](int amount, GameTable::Gift gift) {
        perform([gift](const Value& reply) { bookDonation(gift, reply); }, &GameTable::endowUnion, amount, gift);
    };
    keepsBooks(
        bimo, {{"an invitation", "GameConsortion.dealInvite",
                [&] { perform(bookJoining, &GameTable::dealInvite, inviter, true); }},
               {"leaving", "GameConsortion.manageMember",
                [] { perform(bookLeaving, &GameTable::manageUnionMember, selfData().uid, GameTable::leave); }},
               {"a founding", "GameConsortion.createConsortion",
                [] { perform([](const Value&) { bookFounding(false); }, &GameTable::createUnion, false, "Semut"); }},
               {"coins for contribution", "GameConsortion.devoteConsortion", [&] { donate(800, GameTable::paidCoin); }},
               {"contribution for the fund", "GameConsortion.devoteConsortion",
                [&] { donate(780, GameTable::contribution); }},
               {"a level", "GameConsortion.upConsortionLevel",
                [] {
                    perform([](const Value& reply) { bookLevelUp(GameTable::hall, reply); }, &GameTable::upUnionLevel,
                            GameTable::hall);
                }},
               {"a worship", "GameConsortion.worship", worship}});
    EXPECT_EQ(std::tuple(myUnion().cname, myUnion().clevel, myUnion().cdevote, myContribution()),
              std::tuple("Semut", 2, 30, 40));
    keepsBooks(bimo, {{"the gifts of a worship", "GameConsortion.receiveWorshipGifts", beWorshipped}});
}

TEST_P(Books, OfTheUnionsOffice) {
    Customer bimo("books-office-" + GetParam().name, unseen);
    readyUnion(bimo.servers, {"Bimo"});
    std::uint32_t mate = 0;
    bimo.atServer([&](standin::World& world, standin::Account& account) {
        standin::UnionRules& unions = world.features.get<standin::UnionRules>();
        unions.robotsAct = false;
        for (const auto& [mid, position] : unions.unionOf(account)->members) {
            if (mid != account.mid) mate = mid;
        }
    });
    PendingChanges::instance().markStale(Holding::membership);
    bimo.player.seconds(3);
    const auto manage = [&](GameTable::Action action) {
        return [&mate, action] { perform({}, &GameTable::manageUnionMember, mate, action); };
    };
    const auto raise = [](GameTable::Building building) {
        return [building] {
            perform([building](const Value& reply) { bookLevelUp(building, reply); }, &GameTable::upUnionLevel,
                    building);
        };
    };
    keepsBooks(bimo, {{"its demands", "GameConsortion.editlimit",
                       [] {
                           perform([](const Value&) { bookDemands(7, 900); }, &GameTable::editUnionlimit,
                                   std::string("7"), std::string("900"));
                       }},
                      {"a level of the store", "GameConsortion.upConsortionLevel", raise(GameTable::store)},
                      {"a level of the warehouse", "GameConsortion.upConsortionLevel", raise(GameTable::warehouse)},
                      {"a deputy", "GameConsortion.manageMember", manage(GameTable::promote)},
                      {"the chair", "GameConsortion.manageMember", manage(GameTable::handOver)}});
    EXPECT_NE(myUnion().position, UnionPosition::chairman);
}

TEST_P(Books, OfTheWarehouse) {
    constexpr int isLent = 4;
    Customer bimo("books-warehouse-" + GetParam().name, unseen);
    readyUnion(bimo.servers, {"Bimo"});
    Owner test;
    bool isKnown = false;
    UnionManager::getInstance().takeStock({&test, [&] { isKnown = true; }}, {});
    bimo.player.waitFor("the union", [&] { return isKnown; });

    const int weapon = bimo.give({11, 1082});
    const UnionShopData row = ShopDataList::instance().getUnionGoodsByLevel(1).at(0);
    const Ref<ShopData> goods = ShopDataList::instance().getSingleData(row.typeID, row.frameID);
    const GoodsList::Items& offers = GoodsList::instance().unionStorageList;
    const auto cheapest = *std::ranges::min_element(offers, {}, [](const auto& offer) { return offer->rental_price; });
    const int fees = offerOf(*goods, Currency::contribution)->price + RentTerm::all[1].fee + cheapest->rental_price;
    UnionStorage& storage = UnionStorage::instance();
    keepsBooks(bimo, {{"a purchase", "game 3013",
                       [&] {
                           ShopManager::instance().buy({goods, Currency::contribution, 1}, {});
                       }},
                      {"storing", "game 3018", [&] { storage.store(weapon); }},
                      {"an offer", "game 3107", [&] { storage.offer(weapon, RentTerm::all[1], 30); }},
                      {"its end", "game 3108", [&] { storage.withdraw(weapon); }, PlayersDeed::thenAgain,
                       refusal<&Stage::game, toGame::WithdrawOffer>(fromGame::WithdrawOffer{0, isLent})},
                      {"taking out", "game 3018", [&] { storage.takeOut(weapon); }, PlayersDeed::thenAgain,
                       refusal<&Stage::game, toGame::MoveToStorage>(fromGame::MoveToStorage{0, isLent})},
                      {"a rental", "game 3109", [&] { storage.rent(*cheapest); }}});
    EXPECT_EQ(myContribution(), 1000 - fees);
}

TEST_P(Books, OfTheUnionsBoss) {
    Customer bimo("books-unionboss-" + GetParam().name, unseen);
    readyUnion(bimo.servers, {"Bimo"});
    bimo.atServer([](standin::World& world, standin::Account& account) {
        const int cid = world.features.get<standin::UnionRules>().unionOf(account)->cid;
        world.features.get<standin::UnionBossRules>().siege(cid).damage = 1'000'000;
    });
    enterUnion(bimo.player);
    openRoom(bimo.player, UnionRoom::boss);
    bimo.player.seconds(1);
    keepsBooks(
        bimo,
        {{"the union's reward", "copy " + std::to_string(fromCopy::UnionFightReward::id),
          [] {
              CopyServer::instance().sendUnionFightGetReward({&UnionManager::getInstance(), bookBossReward});
          },
          PlayersDeed::thenAgain, refusal<&Stage::copy, toCopy::UnionFightReward>(fromCopy::UnionFightReward{1})}});
}

TEST(UnionBooks, WhoWasPutOutLearnsItFromTheNextRefusalOrSilence) {
    Customer bimo("put-out");
    const int weapon = bimo.give({11, 1082});
    const UnionShopData row = ShopDataList::instance().getUnionGoodsByLevel(1).at(0);
    const Ref<ShopData> goods = ShopDataList::instance().getSingleData(row.typeID, row.frameID);
    ChatSender chat;
    const std::pair<const char*, std::function<void()>> deeds[] = {
        {"a donation", [] { perform({}, &GameTable::endowUnion, 1, GameTable::contribution); }},
        {"a purchase",
         [&] {
             ShopManager::instance().buy({goods, Currency::contribution, 1}, {});
         }},
        {"storing", [&] { UnionStorage::instance().store(weapon); }},
        {"a line", [&] { chat.sendUnion("Halo?", {}); }}};
    for (const auto& [name, deed] : deeds) {
        SCOPED_TRACE(name);
        const auto atUnion = [&](auto call) {
            bimo.atServer([&](standin::World& world, standin::Account& account) {
                account.contribution = 1000;
                call(world.features.get<standin::UnionRules>().all().begin()->second.members, account.mid);
            });
        };
        atUnion([](auto& members, std::uint32_t mid) { members[mid] = UnionPosition::member; });
        UnionManager::getInstance().isHaveUnion();
        bimo.player.waitFor("the union", [] { return UnionManager::getInstance().isHave; });
        atUnion([](auto& members, std::uint32_t mid) { members.erase(mid); });
        FrameLoop::instance().run(deed);
        bimo.expectWord("unionGone");
        EXPECT_EQ(selfData().cid, 0);
    }
}

TEST(UnionBooks, KnowWhatOthersHavePaid) {
    constexpr int price = 30;
    Customer bimo("lender");
    readyUnion(bimo.servers, {"Bimo"});
    bimo.servers.run([](Stage& stage) { unionsOf(stage).robotsAct = true; });
    const int weapon = bimo.give({11, 1082});
    UnionManager::getInstance().isHaveUnion();
    bimo.player.seconds(0.5);
    UnionStorage::instance().store(weapon);
    bimo.player.seconds(0.5);
    UnionStorage::instance().offer(weapon, RentTerm::all[0], price);
    bimo.player.waitFor(
        "a robot to rent it", [&] { return myContribution() == 1000 - RentTerm::all[0].fee + price; }, 60);
}

}  // namespace
}  // namespace solvane
