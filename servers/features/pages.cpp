/*
 * Serves the web side of the game: an activity page with one gift a day, a pay page, and the
 * pictures of players' faces. Both pages first find the account, one by mid and site id, the other
 * by a hash of the site id. A flag in the address then marks a click on the page's own link, and a
 * set remembers what was given, so loading the address again gives nothing more. Last, page()
 * fills in the drawing and shows it as done or still to do according to that same set.
 */
#include "pages.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "platform/base/hash.h"
#include "platform/base/numbers.h"
#include "platform/base/text.h"
#include "servers/answers.h"
#include "servers/stage.h"

namespace solvane::standin {

namespace {

constexpr int mostCoins = 6000;  // of one order

// A drawing marks its two states with the ids open and done. The class that page() puts on the
// body hides the one that doesn't apply.
constexpr const char* style = R"(
html { background: #8BD06C; }
svg { position: fixed; inset: 0; width: 100vw; height: 100vh; }
a { outline: none; }
a:active { transform: translateY(4px); }
.todo #done, .done #open { display: none; }
)";

std::string inQuery(const WebRequest& request, const std::string& name) {
    const auto at = request.query.find(name);
    return at == request.query.end() ? "" : at->second;
}

// The same page once more, with "&NAME=1".
std::string withFlag(const WebRequest& request, const std::string& name) {
    // The ampersands are written as entities because the address is put into the drawing's markup.
    // A request with api=x and the flag gift leads to ?api=x, an ampersand and gift=1.
    std::string address = "?";
    for (const auto& [key, value] : request.query) address += percentEncode(key) + '=' + percentEncode(value) + "&amp;";
    return address + name + "=1";
}

// The JSON goes out as base64, so its quotes can't end the attribute or the script string that the
// link stands in.
std::string command(const char* method, const std::vector<std::string>& arguments = {}) {
    return "tuoba:[SWVData]" + base64Encode(writeJson(Value{{"method", method}, {"arguments", arguments}}));
}

// Who the player is on the platform of the login.
std::string siteIdOf(const Account& account) { return account.device.substr(account.device.find(' ') + 1); }

}  // namespace

PageRules::PageRules(Stage& stage) : Feature(stage), site_(stage.web) {
    for (const TableRow& row : world.table("text/pages.tsv")) words_[row.at("key")] = wordsOf(row);
    onPage("web/index.php", &PageRules::activities);
    onPage("payweb/index.php", &PageRules::pay);
    onPage("players/face.png", &PageRules::face);
    onMethod("GameMember.get_micons", &PageRules::faces);
}

// The name serves twice, for the drawing's file and as the key of the title in words_, where at()
// throws if it is missing. The request's own values are filled in before the common words, so a
// value may itself contain a placeholder for one of those.
WebReply PageRules::page(const std::string& name, bool isDone, const std::map<std::string, std::string>& values,
                         const std::string& script) const {
    std::string drawing = world.packed("web/" + name + ".svg");
    for (const auto& list : {values, words_}) {
        for (const auto& [key, value] : list) drawing = replaceAll(std::move(drawing), '{' + key + '}', value);
    }
    return {"<!DOCTYPE html><meta charset=utf-8><title>" + words_.at(name) + "</title><style>" + style +
            "</style><body class=" + (isDone ? "done" : "todo") + '>' + drawing + script};
}

WebReply PageRules::activities(const WebRequest& request) {
    const Value player = parseJson(inQuery(request, "api")).value_or(Value());
    Account* account = world.find(asInt(member(player, "mid")));
    // The mid alone isn't enough: the site id, which is what follows the first space in device,
    // must agree too. A device without a space counts as a whole, since npos + 1 is 0.
    if (!account || siteIdOf(*account) != asText(member(player, "sitemid"))) return {"", 404};
    // The order of the two conditions matters: the mid is entered only if the gift was asked for,
    // and insert reports true only for the first time that day.
    const bool takesGift = request.query.contains("gift") && giftTaken_.insert(account->mid).second;
    const std::string script = takesGift ? giveGift(*account) : "";
    const std::string amount = std::to_string(world.reward("activity").gold) + words_.at("gold");
    return page("activities", giftTaken_.contains(account->mid),
                {{"amount", amount},
                 {"giftLink", withFlag(request, "gift")},
                 {"missionsLink", command("openMenu", {"Mission"})},
                 {"shopLink", command("gotoScreen", {"SHOP"})},
                 {"closeLink", command("close")}},
                script);
}

// The goods are granted before role and balances are read, so the client hears the new amounts.
// The update is encoded by itself as the one argument, and command() then encodes the whole call
// again.
std::string PageRules::giveGift(Account& account) {
    const std::vector<GoodsRecord> goods = world.grant(account, world.reward("activity"));
    const Value update = Gains{role(account), balances(account), goods};
    return "<script>onload = () => location.href = \"" + command("updateRole", {base64Encode(writeJson(update))}) +
           "\"</script>";
}

Value PageRules::faces(Account&, const Value& mids) {
    constexpr unsigned facesOfASex = 4;
    Value found = Value::object();
    for (const Value& mid : mids) {
        const Account* account = world.find(asInt(mid));
        if (!account) continue;
        // Depends only on mid and sex, so a player keeps the same face. Mid 10 gives 10 % 4 = 2,
        // hence face 2 for babySex 0 and face 6 otherwise.
        const unsigned face = account->mid % facesOfASex + (account->babySex == 0 ? 0 : facesOfASex);
        found[std::to_string(account->mid)] = site_ + "players/face.png?of=" + std::to_string(face);
    }
    return {{"data", found}};
}

WebReply PageRules::face(const WebRequest& request) {
    const std::string picture = world.packed("web/face" + std::to_string(toInt(inQuery(request, "of"))) + ".png");
    return {picture, picture.empty() ? 404 : 200};
}

WebReply PageRules::pay(const WebRequest& request) {
    // The time that the client sent is part of the order, so loading the same page again means the
    // same order, while a new purchase has a new time.
    const std::string payer = inQuery(request, "sitemid"), order = payer + inQuery(request, "clientTime");
    const std::string goods = inQuery(request, "desc");  // the number of coins, then their name
    const int coins = toInt(goods.substr(0, goods.find_first_not_of("0123456789")));
    const std::vector<Account*> players = world.players();
    // The payer arrives as the MD5 of the site id, which can't be turned back, so each player's id
    // is hashed until one matches.
    const auto account = std::ranges::find(players, payer, [](Account* a) { return md5Hex(siteIdOf(*a)); });
    if (account == players.end() || coins <= 0 || coins > mostCoins) return {"", 404};
    if (request.query.contains("pay") && paid_.insert(order).second) {
        (*account)->coin += coins;
        world.did(**account, {Deed::coinsPaid, 0, 0, coins});
    }
    const std::string price = "￥" + std::to_string(toInt(inQuery(request, "amt")));
    return page("recharge", paid_.contains(order),
                {{"amount", std::to_string(coins) + words_.at("coins")},
                 {"price", price},
                 {"payLink", withFlag(request, "pay")}});
}

}  // namespace solvane::standin
