/*
 * Describes the screens and dialogs of the game as a tree of sights: a name, the steps that lead
 * there, the path of a node that belongs to it, the steps back and the sights within. allSights()
 * joins the lists in the order of the walk. Steps are paths or functions, and the functions do
 * nothing until they are taken, so what depends on the player or the servers is looked up in them
 * and not while the tree is built. Order matters: a sight without steps back leads on to the next,
 * and many count on goods, friends or tabs that an earlier step has left.
 */
#include "game/battle/selfcharacterctrl.h"
#include "game/copies/maps/lesspowerdlg.h"
#include "game/items/backpack/goodsactions.h"
#include "game/monsters/monsterworld.h"
#include "game/progress/levelup/levelpopups.h"
#include "game/shell/constants.h"
#include "game/social/wedding/letters.h"
#include "game/ui/doors.h"
#include "game/ui/notice.h"
#include "game/ui/playtime.h"
#include "platform/display/display.h"
#include "scenarios/socialways.h"
#include "scenarios/unionist.h"
#include "servers/features/chat.h"
#include "servers/features/pages.h"
#include "servers/features/weddings.h"
#include "tour.h"

namespace solvane {
namespace {

using Sights = std::vector<Sight>;
using standin::Account;
using standin::Stage;

// ---- steps

Step wait(double seconds) {
    return [seconds](Evening& evening) { evening.player.seconds(seconds); };
}
Step await(const char* path) {
    // Keeps the pointer and not the text, so the path must outlive the step, as a literal does.
    // The same holds for tapRow() and tapAfter().
    return [path](Evening& evening) { evening.player.waitFor(path, 90); };
}
Step tapAt(Point place) {
    return [place](Evening& evening) { evening.player.tapAt(place); };
}
Step tapRow(const char* list, int index, const char* part = "") {
    // Qualified, since the bare name would find this function, which hides the one of solvane that
    // does the tapping.
    return [=](Evening& evening) { solvane::tapRow(evening.player, list, index, part); };
}
// For what the game opens by itself, at a moment that would take long to bring about.
Step happens(std::function<void()> event) {
    // The event is copied into the step, so what it captures by value lives on until the step is
    // taken. The frames after it give the game time to show the result before the next step.
    return [event](Evening& evening) {
        FrameLoop::instance().run(event);
        evening.player.frames();
    };
}
Step atServer(std::function<void(Stage&, Account&)> deed) {
    return [deed](Evening& evening) {
        // The name is read when the step is taken, since the tree is built before the player has
        // entered. It is read out here, on the client's side; the account is then looked up among
        // the servers, and the deed must not keep the reference.
        const std::string ant = PlayerDataList::instance().selfData().babyName;
        evening.servers.run([&](Stage& stage) { deed(stage, *stage.world.named(ant)); });
    };
}
// Without a pause between them, in which the town would go on.
Step tapAfter(const Step& deed, const char* path) {
    // The deed should be one from atServer(), which adds no frames of its own, and not one from
    // happens(), which does.
    return [deed, path](Evening& evening) {
        deed.take(evening);
        evening.player.tap(path);
    };
}
Step energy(int left) {
    // Changes the number at the server alone. A sight that needs the client to know it has to
    // follow up, as no-energy does with updatePlayerEnergy().
    return atServer([left](Stage&, Account& own) { own.energy = left; });
}
Step give(standin::ItemCount goods) {
    return atServer([goods](Stage& stage, Account& own) { stage.world.arrived(own, stage.world.giveAll(own, goods)); });
}
// Several sights give the same kind, so the bag may hold more than one of it. The highest onlyID
// wins: of 7 and 12 it is 12. Without any of the kind the result is 0.
int newest(standin::ItemCount kind) {
    int onlyID = 0;
    for (const GoodsList::Item& item : GoodsList::instance().list()) {
        if (item->typeID == kind.typeID && item->frameID == kind.frameID) onlyID = std::max(onlyID, item->onlyID);
    }
    return onlyID;
}
Step tapGoods(standin::ItemCount kind) {
    // The node's name is put together at the time of the tap, because the onlyID exists only once
    // the goods have been given.
    return [kind](Evening& evening) { evening.player.tap("item" + std::to_string(newest(kind))); };
}

const Step beside = tapAt({190, 400});  // of any dialog, also at 4:3
const Step back = [](Evening& evening) { evening.player.pressBack(); };

// Throws std::bad_cast when another screen is active, so call it only during a fight. It asks the
// navigator anew each time, as every fight may have its own world.
MonsterWorld& monsterWorld() { return dynamic_cast<MonsterWorld&>(*Navigator::instance().activeScreen()); }
// Wins a fight turn by turn: wait for the own turn, set every monster's hp to 0, then pass. The
// loop goes round again, so monsters that turn up later are beaten too, and it returns once the
// wait ends without an own turn, that is at the end of the fight or at the endlessTip.
const Step beatAll = [](Evening& evening) {
    for (SelfCharacterCtrl& self = *monsterWorld().localController();;) {
        evening.player.waitFor("the own turn or the end", [&] {
            return self.isCtrl() || monsterWorld().isOver() || evening.player.see("endlessTip");
        });
        if (!self.isCtrl()) return;
        FrameLoop::instance().run([] {
            // Walks a copy, so that the list may change while monsters die.
            for (const auto& monster : std::vector(monsterWorld().monsters().all())) monster->setHp(0);
        });
        evening.player.tap("passBtn");
    }
};
// The way out of a fight. In the hall's settings suggestionBtn opens the feedback; in a fight the
// same name leaves it.
const Step giveUp = [](Evening& evening) {
    evening.player.tap("setButton");
    evening.player.seconds(0.7);
    evening.player.tap("suggestionBtn");
};

// Fights share the passBtn and the kind. With no steps out, the last sight within has to lead out
// of the fight.
Sight fight(std::string name, std::vector<Step> in, std::vector<Step> out, Sights within = {}) {
    return {std::move(name), std::move(in), "passBtn", std::move(out), std::move(within), Sight::fight};
}

// ---- around the hall

Sights hall() {
    // The notice is laid down at the gateway first, and GameNotice::show() follows as the next
    // step.
    const Step announce = atServer(
        [](Stage& stage, Account&) { stage.gateway.notice = stage.features.get<standin::PageRules>().notice(); });
    Sights all = {{"profile", {"playerInfo"}, "btnS_close", {"btnS_close"}},
                  {"settings",
                   {"setBtn"},
                   "bgSound",
                   {"closeBtn"},
                   {{"help", {"helpBtn"}, "closeBtn2", {"closeBtn2"}},
                    {"feedback", {"suggestionBtn"}, "suggestionText", {"closeBtn1"}}}},
                  {"notice", {announce, happens([] { GameNotice::show(); })}, "btn_sure", {"btn_sure"}}};
    // Edition 2 pays in its publisher's kit.
    if (Constants::lanVersion() == 3) all.push_back({"recharge", {"paymentBtn"}, "btn_buy", {"btnS_close"}});
    // recharge carries one name in editions 1 and 3 but has other buttons. Edition 2 has no such
    // sight, so --only recharge is refused there as an unknown name.
    if (Constants::lanVersion() == 1) {
        const Step remind = happens([] { make<AntiAddictionTip>()->remind(285); });
        all.push_back({"recharge", {"paymentBtn"}, "closeBtn", {"closeBtn"}});
        all.push_back({"play-time",
                       {remind},
                       "btnCertificate",
                       {"btnClose"},
                       {{"proof-of-age", {"btnCertificate"}, "btnCommit", {"btnClose"}}}});
    }
    return all;
}

// level-up and level-gift are left by waiting alone. The wait still counts as a way out, so
// keepWaysTo() can drop them without cutting the way to a later sight.
Sights progress() {
    const Step rise = happens([] { openDialog("levelUp", Display::game().stage(), 12); });
    const Step gift = happens([] { make<FreshGifts>(10)->open(); });
    const Step today = [](Evening& evening) {  // of each walk
        // Tries the days in turn until one brings up signReward: if day1 does, day2 and day3 are
        // not tapped. The frames between them let the dialog appear before the next look.
        for (const char* day : {"day1", "day2", "day3"}) {
            if (!evening.player.see("signReward")) evening.player.tap(day);
            evening.player.frames(3);
        }
    };
    return {{"missions", {"missionBtn"}, "MissionDlg", {"closeBtn"}},
            {"level-up", {rise}, "levelUp", {wait(6)}},
            {"level-gift", {gift}, "freshGifts", {wait(3)}},
            {"vip", {"vipBtn"}, "vipView/rewardBtn", {"btnS_close"}},
            {"sign-in",
             {"signInBtn"},
             "signIn/day1",
             {"btnS_close"},
             {{"sign-in-gift", {today}, "signReward", {"btn_sure"}}}},
            {"exchange", {"exchangeBtn"}, "exchange/offer1", {"btnS_close"}},
            {"activity", {"activityBtn"}, "webView", {back}}};
}

// matched-room has no steps back of its own, because giving up the duel within it leads out of
// both. The lobby's room comes last there and is left by its own backButton.
Sights versus() {
    const Sight duel = fight("duel", {"startButton"}, {giveUp},
                             {{"fight-skills", {"skillBtn"}, "picker", {"picker/closeBtn"}},
                              {"fight-settings", {"setButton"}, "bgSound", {"closeBtn"}}});
    const Sight room = {"room",
                        {"createRoomBtn", "choice3", "btnS_btHallCreateButton"},
                        "startButton",
                        {"backButton"},
                        {{"faces", {"emotionBtn"}, "3", {"3", wait(3)}},
                         {"loadout", {"loadout"}, "BtSkillDlg/offers", {"BtSkillDlg/btnS_close"}},
                         {"invite", {"inviteButton"}, "btn_close", {"btn_close"}}}};
    return {
        {"arena",
         {"mrt"},
         "rows",
         {"btnS_back"},
         {{"arena-profile", {tapRow("rows", 1), "playerActions/btn1"}, "profile/btnS_close", {"profile/btnS_close"}},
          {"arena-rivals", {"rankOtherBtn"}, "fightBtn"},
          {"arena-rewards", {"rankRewardBtn"}, "rankRewardBtn"}}},
        {"lobby",
         {"yxdt"},
         "createRoomBtn",
         {"backBtn"},
         {{"search-room", {"searchRoomBtn"}, "btnS_close", {"btnS_close"}},
          {"create-room", {"createRoomBtn"}, "btnS_btHallCreateButton", {"btnS_close"}},
          room}},
        {"matched-room", {"yxdt", "createRoomBtn", "choice1", "btnS_btHallCreateButton"}, "startButton", {}, {duel}}};
}

// ---- goods

Sight shop() {
    // The tabs have no way out and lead on to each other: shop-cart taps goods that shop-props has
    // brought into view. With --only shop-cart, keepWaysTo() therefore keeps shop-clothes,
    // shop-props and shop-cart, and drops shop-buy and shop-compare, which find their own way
    // back.
    return {
        "shop",
        {"sc"},
        "btnS_buy",
        {"btnS_close"},
        {{"shop-buy", {"btnS_buy"}, "btnS_Buy", {"btnS_Close"}},
         {"shop-compare", {"goodsIcon"}, "itemTip", {beside}},
         {"shop-clothes", {"tab1"}, "btnS_buy"},
         {"shop-props", {"tab3"}, "goods15_1013"},
         {"shop-cart", {"goods15_1013/btnS_intocart", "btnS_shopcart"}, "cartDlg", {"btnS_clear_cart", "btnS_exit"}}}};
}

constexpr standin::ItemCount sling{11, 1051}, gem{16, 1031}, stones{15, 1013, 10}, giftPack{25, 1021};

Sight bag() {
    // The goods are given before the bag opens, as bag-actions and bag-pack tap them. bag-tip
    // starts from the popup that bag-actions leaves open, and bag-pack from the tab that bag-props
    // has chosen. bag-picker taps the hat twice: first to take it off, then, with its place empty,
    // to get the pickerList.
    return {"bag",
            {give(sling), give(giftPack), "backPackBtn"},
            "backpack",
            {"backpack/btnS_close"},
            {{"bag-actions", {tapGoods(sling)}, "bagPopup"},
             {"bag-tip", {"btnCheck"}, "itemTip", {beside}},
             {"bag-worn", {"btnCheckEquip"}, "wornPanel"},
             {"bag-clothes", {"tab1"}, "backpack/list"},
             {"bag-picker", {"hat", "btnTakeOff", "hat"}, "pickerList", {tapRow("pickerList", 0)}},
             {"bag-props", {"tab2"}, "backpack/list"},
             {"bag-pack", {tapGoods(giftPack), "btnUse"}, "packContents", {wait(3)}}}};
}

Sight forge() {
    // The pages of the forge share the goodsList and the backBtn; they differ in the button that
    // opens them and in what lies within.
    auto page = [](const char* name, const char* entry, Sights within = {}) {
        return Sight{name, {entry}, "goodsList", {"backBtn"}, std::move(within)};
    };
    // forge-done uses up its time in two parts: 0.8 seconds until the tip can be seen, and 5 more
    // on the way out until it has gone. It taps the sling and the gem given at the door.
    return {
        "forge",
        {give(sling), give(gem), give(stones), "wqgf"},
        "qiangHuaBtn",
        {"exitBtn"},
        {page("forge-strengthen", "qiangHuaBtn"), page("forge-transfer", "transformBtn"),
         page("forge-synthesis", "synthesisBtn",
              {{"forge-done", {tapGoods(sling), tapGoods(gem), "btnS_synthesis", wait(0.8)}, "forgeDoneTip", {wait(5)}},
               {"forge-buy", {"btnS_quickBuy"}, "quickBuy", {"btnS_quickBuy"}}}),
         page("forge-addition", "additionBtn")}};
}

// ---- copies

Sight teams(const char* boss, Sights within = {}) {
    // Giving up the raid leads back to the list of teams and not to the room, hence the wait for
    // btnS_creatTeam. So the room needs no steps back, and it is added last, after sights such as
    // search-team that return to the list. teams("spider") makes spider-teams, with spider-room in
    // it and the fight spider in that.
    const Sight raid = fight(boss, {"btnS_fight"}, {giveUp, await("btnS_creatTeam")});
    within.push_back({std::string(boss) + "-room", {"btnS_creatTeam"}, "btnS_fight", {}, {raid}});
    return {std::string(boss) + "-teams", {"level1-10", "btnYes"}, "btnS_creatTeam", {"btn_close"}, within};
}

Sight copies() {
    // One chain: beatAll brings the cards, card2 leads to the won tip without further steps, and
    // its next button starts another fight, which is lost on purpose. stage-lost then waits for
    // the energyBar and so leads out for the whole stage. As the stage has no steps out,
    // keepWaysTo() leaves this list whole, which the chain needs.
    const Sight stage = fight("stage", {"level1-1"}, {},
                              {{"stage-cards", {beatAll, await("card5"), wait(4)}, "card5", {"card2"}},
                               {"stage-won", {}, "copyGameTip"},
                               {"stage-lost",
                                {"copyGameTip/next", await("passBtn"),
                                 happens([] { monsterWorld().localController()->setHp(0); }), await("copyGameTip")},
                                "copyGameTip/relive",
                                {await("energyBar")}}});
    // roads stays open for sky-city, which needs just btnStart, while the other cities choose
    // their road first. no-energy puts the energy back to 60 at the server and updates the client
    // before it closes, so that the stage after it does not begin with 2.
    return {"copies",
            {"mwsl"},
            "tkzc",
            {"returnBtn"},
            {{"roads", {"tkzc"}, "btnStart"},
             {"sky-city",
              {"btnStart"},
              "energyBar",
              {"returnBtn"},
              {{"no-energy",
                {energy(2), happens([] { LessPowerDlg::show(); })},
                "lessPowerDlg",
                {energy(60), happens([] { GoodsActions::updatePlayerEnergy(); }), "lessPowerDlg/cancel"}},
               stage}},
             {"spider-city",
              {"lszc", "btnStart"},
              "energyBar",
              {"returnBtn"},
              {teams("spider", {{"search-team", {"btnS_findRoom"}, "roomNumber", {"closeBtn"}}})}},
             {"sprite-city", {"jlxg", "btnStart"}, "energyBar", {"returnBtn"}, {teams("butterfly")}}}};
}

Sight tower() {
    // beatAll ends here at the endlessTip. Its cancelBtn leads past the floor to the limitTxt of
    // the tower, so tower-floor has no steps out.
    return {"tower",
            {"wjt"},
            "limitTxt",
            {"btnS_close"},
            {{"tower-ranks", {"rankBtn"}, "endlessRank", {"btnS_back"}},
             fight("tower-floor", {"fightBtn", "BtSkillDlg/btnS_close"}, {},
                   {{"tower-won", {beatAll}, "endlessTip", {"endlessTip/cancelBtn", await("limitTxt")}}})}};
}

// ---- unions

Sight dialog(std::string name, const UnionRoom& room, Sights within = {}) {
    // Copies the room into the step, since callers also pass temporaries, as for rent-out. Names
    // get a prefix: "log" becomes union-log, and that is what --only wants.
    const Step leave = [room](Evening& evening) { closeRoom(evening.player, room); };
    return {"union-" + name, {room.door}, room.layout, {leave}, std::move(within)};
}

Sights unions() {
    // quit and join set up the two states that gh can open: the list for a player without a union,
    // and the union itself. quit does nothing when there is none to leave.
    const Step quit = atServer([](Stage& stage, Account& own) {
        standin::Union* group = unionsOf(stage).unionOf(own);
        if (!group) return;
        group->members.erase(own.mid);
        group->members.begin()->second = UnionPosition::chairman;
    });
    const Step join = [](Evening& evening) {
        readyUnion(evening.servers, {PlayerDataList::instance().selfData().babyName});
    };
    // Needs a union, so it stands after join. The first three ants in the ranks without a union
    // apply; `wanted` goes down for these alone, because the test for a union comes first.
    const Step apply = atServer([](Stage& stage, Account& own) {
        standin::UnionRules& unions = unionsOf(stage);
        int wanted = 3;
        for (const std::uint32_t mid : stage.world.ranks) {
            if (!unions.unionOf(*stage.world.find(mid)) && wanted-- > 0) {
                unions.unionOf(own)->applicants[mid] = stage.world.now();
            }
        }
    });
    const Sights office = {
        dialog("applications", applications), dialog("invite", inviting),    dialog("log", eventLog),
        dialog("demands", demands),           dialog("hand-over", handOver), dialog("donate", donation)};
    // Row 0 has something to keep because the way into the union gives a sling.
    const Sight store = {"union-keep", {tapRow("bagPos", 0)}, "itemTip", {"itemTip/btnS_intoMyware"}};
    // rent-out opens from the list that union-rentals leaves open. The boss fight goes through the
    // boss's door again, as boss-gate has closed it, and giving up leads to the unionMainLayOut
    // and not back to the gate.
    const Sights rooms = {
        dialog("worship", UnionRoom::worship),
        dialog("board", UnionRoom::board,
               {dialog("write", writing), {"union-read", {tapRow("listPos", 0)}, "btnS_close", {"btnS_close"}}}),
        dialog("office", UnionRoom::office, office),
        dialog("store", UnionRoom::store),
        dialog("warehouse", UnionRoom::warehouse,
               {dialog("own-warehouse", UnionRoom::myWarehouse, {store}),
                dialog("rent-hall", UnionRoom::rentHall,
                       {{"union-rentals", {"item1"}, "RentGoodsLayout"},
                        dialog("rent-out", {"list_btn0/btn2", "IwantRentLayout"})})}),
        dialog("boss-gate", UnionRoom::boss, {{"union-boss-ranks", {"rankBtn"}, "myUnionRank", {"btnS_close"}}}),
        fight("union-boss", {UnionRoom::boss.door, "unionBossLayout/boss", "btnYes"},
              {giveUp, await("unionMainLayOut")})};
    return {{"union-list",
             {quit, "gh"},
             "applyUnionLayOut",
             {"applyUnionLayOut/btnS_close"},
             {dialog("found", founding), dialog("invitations", invitations)}},
            {"union", {join, apply, give(sling), "gh"}, "unionMainLayOut", {"btnS_unionBack"}, rooms}};
}

// ---- other people

Account& regular(Stage& stage) {
    // The reference belongs to the stage, so use it only within servers.run(); regularsUid()
    // brings just the number out.
    return *stage.world.find(stage.features.get<standin::ChatRules>().regulars().front());
}
std::uint32_t regularsUid(Evening& evening) {
    std::uint32_t uid = 0;
    evening.servers.run([&](Stage& stage) { uid = regular(stage).mid; });
    return uid;
}
// Replaces the whole list instead of adding to it, so taking the step again in the chapel makes no
// duplicates.
const Step befriend = atServer([](Stage& stage, Account& own) {
    const auto& regulars = stage.features.get<standin::ChatRules>().regulars();
    own.friends = {regulars.begin(), regulars.end()};
});
// A letter in words that the stand-ins know.
template <class Letter>
Step receive(const char* words, Letter (*from)(std::uint32_t uid, std::string word)) {
    // `from` is a plain function pointer, so the lambdas given for it must capture nothing, and
    // the callers name Letter because it cannot be deduced from a lambda. The letter goes straight
    // to the player's link in the name of the regular, and the frames let the client take it in.
    return [words, from](Evening& evening) {
        atServer([words, from](Stage& stage, Account& own) {
            const std::string word = stage.features.get<standin::ChatRules>().words(words);
            stage.game.linkOf(&own)->send(from(regular(stage).mid, word));
        }).take(evening);
        evening.player.frames();
    };
}

Sights people() {
    // The inner step is made and taken on the spot, because the uid is known only once the servers
    // run.
    const Step showCard = [](Evening& evening) {
        happens([uid = regularsUid(evening)] { FriendBook::instance().showCard({.antId = uid}); }).take(evening);
    };
    const Step tapRegular = [](Evening& evening) { evening.player.tap(rowOf(regularsUid(evening))); };
    // Lets each regular say something over the player's link before the chat opens, so that the
    // room is not empty.
    const Step talk = atServer([](Stage& stage, Account& own) {
        auto& chat = stage.features.get<standin::ChatRules>();
        for (const std::uint32_t mid : chat.regulars()) {
            const Account& ant = *stage.world.find(mid);
            stage.game.linkOf(&own)->send(
                fromGame::LoudSpeaker{ant.mid, toGame::LoudSpeaker::room, 0, ant.babyName, chat.words("world")});
        }
    });
    // befriend changes the server alone, so the client's list is reset before friendBtn opens it.
    // mail-goods starts from the letter that mail-write leaves open.
    return {{"friends",
             {befriend, happens([] { resetMyFriendsList(); }), "friendBtn"},
             "friends/players",
             {"friends/btnS_close"},
             {{"friends-online", {"onlineBtn"}, "friends/players"},
              {"friends-actions", {tapRegular}, "playerActions", {beside}}}},
            {"player-card", {showCard}, "playerCard/txt12", {"playerCard/btnClose"}},
            {"chat", {talk, "chatBtn"}, "chatRoom", {"chatRoom/btnClose"}},
            {"mail",
             {"emailBtn"},
             "mailListView",
             {"mailBox/btnS_close"},
             {{"mail-read", {"mail0"}, "messgeReadView", {"btnS_back"}},
              {"mail-write", {"btnS_send"}, "sendMailView"},
              {"mail-goods", {"btnS_file"}, "bagPannel/goods", {tapAt({200, 400})}}}}};
}

Sights wedding() {
    constexpr standin::ItemCount proposalProp{36, 1071}, divorceProp{36, 1081};
    const Step engage = atServer([](Stage& stage, Account& own) {
        auto& weddings = stage.features.get<standin::WeddingRules>();
        // Does nothing for a player who has a partner, so several sights can ask for it without
        // knowing what went before.
        if (weddings.partnerOf(own) == 0) weddings.engage(own, regular(stage));
    });
    const Step proposal = receive<fromGame::ProposalReceived>("proposal", [](std::uint32_t uid, std::string word) {
        return fromGame::ProposalReceived{{.uid = uid, .word = std::move(word)}};
    });
    const Step farewell = receive<fromGame::DivorceReceived>("farewell", [](std::uint32_t uid, std::string word) {
        return fromGame::DivorceReceived{.mid = uid, .word = std::move(word)};
    });
    const Step onwards = tapAt({682, 400});
    // The order tells a story, but the divorces do not rely on it. With --only divorce,
    // keepWaysTo() keeps chapel-divorce as the step before it and drops the feast and the wedding,
    // so divorce has to engage the pair itself. wedding-opening has no way out: the wedding within
    // it leads back by taps and waits.
    return {{"proposal-read", {proposal}, "agreePopLayout", {beside}},
            {"chapel",
             {give(proposalProp), give(divorceProp), "jh"},
             "weddingHall/popInfo",
             {"weddingHall/closeBtn"},
             {{"proposal",
               {"popInfo/popBtn"},
               "popInputLayout",
               {beside},
               {{"proposal-to-whom", {tapAfter(befriend, "chooseBtn")}, "players", {tapAt({300, 300})}}}},
              {"chapel-rings", {"bgSprite/exchangeBtn"}, "weddingHall"},
              {"chapel-feast", {engage, "bgSprite/weddingBtn"}, "weddingSprite"},
              {"wedding-opening",
               {"weddingSprite/okBtn", "btnYes"},
               "weddingOpening",
               {},
               {{"wedding", {await("firework"), onwards}, "ceremony", {wait(3), onwards, onwards, wait(3)}}}},
              {"chapel-divorce", {"bgSprite/divorceBtn"}, "forceDivorceBtn"},
              {"divorce",
               {tapAfter(engage, "divorceBtnsGroup/divorceBtn"), "divorceInfo/popBtn"},
               "divorceInputLayout",
               {beside}},
              {"divorce-read", {farewell}, "agreeDivorceLayout", {beside}},
              {"question",
               {tapAfter(engage, "bgSprite/popBtn"), "bgSprite/divorceBtn", "forceDivorceBtn"},
               "btnYes",
               {"btnYes"}}}}};
}

}  // namespace

std::vector<Sight> allSights() {
    Sights all;
    // The sights in the inner braces are single ones and form a list of their own.
    for (const Sights& some :
         {hall(), progress(), versus(), {shop(), bag(), forge(), copies(), tower()}, unions(), people(), wedding()}) {
        all.insert(all.end(), some.begin(), some.end());
    }
    // Last, because it presses back in the hall itself; the answer no keeps the game running.
    all.push_back({"quit", {back}, "alert", {"alert/no"}});
    return all;
}

}  // namespace solvane
