#include "pages.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "game/shell/settings.h"
#include "platform/base/hash.h"
#include "platform/base/numbers.h"
#include "servers/answers.h"

namespace solvane::standin {

namespace {

constexpr int mostCoins = 6000;  // of one order

constexpr const char* style = R"(
html { height: 100%; }
body { box-sizing: border-box; min-height: 100%; margin: 0; padding: 3vh 6vw; border: 2vh solid #3DA35A;
       background: #FDD598; color: #442405; font: bold 3.6vh "DejaVu Sans", sans-serif; text-align: center; }
h1 { width: fit-content; margin: 0 auto 3vh; padding: 1.6vh 8vw; border: 4px solid #3A1828; border-radius: 14px;
     background: #EF4459; color: #fff; font-size: 5.6vh; }
section { margin-bottom: 3vh; padding: 3vh; border: 4px solid #E2A863; border-radius: 16px; background: #FFF0CF; }
big { display: block; margin: 2vh; font-size: 7vh; }
a { display: inline-block; min-width: 16vw; margin: 1vh; padding: 2.2vh 2vw 3vh; border: 4px solid #3A1828;
    border-radius: 24px; background: #35A3EE; box-shadow: inset 0 -8px #0003; color: #fff; text-decoration: none; }
section a { background: #58BE3F; }
#close { background: #EF4459; }
)";

std::string inQuery(const WebRequest& request, const std::string& name) {
    const auto at = request.query.find(name);
    return at == request.query.end() ? "" : at->second;
}

// The same page once more, with "&NAME=1".
std::string withFlag(const WebRequest& request, const std::string& name) {
    std::string address = "?";
    for (const auto& [key, value] : request.query) address += percentEncode(key) + '=' + percentEncode(value) + "&amp;";
    return address + name + "=1";
}

std::string command(const char* method, const std::vector<std::string>& arguments = {}) {
    return "tuoba:[SWVData]" + base64Encode(writeJson(Value{{"method", method}, {"arguments", arguments}}));
}

// Who the player is on the platform of the login.
std::string siteIdOf(const Account& account) { return account.device.substr(account.device.find(' ') + 1); }

}  // namespace

PageRules::PageRules(Stage& stage) : Feature(stage) {
    constexpr const char* languages[] = {"zh", "vi", "id"};
    for (const TableRow& row : world.table("text/pages.tsv"))
        words_[row.at("key")] = row.at(languages[Settings::instance().edition - 1]);
    onPage("web/index.php", &PageRules::activities);
    onPage("payweb/index.php", &PageRules::pay);
}

WebReply PageRules::page(const std::string& title, const std::string& body) const {
    return {"<!DOCTYPE html><meta charset=utf-8><title>" + words_.at(title) + "</title><style>" + style +
            "</style><h1>" + words_.at(title) + "</h1>" + body};
}

std::string PageRules::link(const std::string& id, const std::string& address) const {
    return "<a id=" + id + " href=\"" + address + "\">" + words_.at(id) + "</a>";
}

WebReply PageRules::activities(const WebRequest& request) {
    const Value player = parseJson(inQuery(request, "api")).value_or(Value());
    Account* account = world.find(static_cast<std::uint32_t>(asInt(member(player, "mid"))));
    if (!account || siteIdOf(*account) != asText(member(player, "sitemid"))) return {"", 404};
    const bool takesGift = request.query.contains("gift") && giftTaken_.insert(account->mid).second;
    const std::string script = takesGift ? giveGift(*account) : "";
    const std::string gift = giftTaken_.contains(account->mid) ? "<p>" + words_.at("giftTaken") + "</p>"
                                                               : link("gift", withFlag(request, "gift"));
    const std::string gold = std::to_string(world.reward("activity").gold);
    return page("activities", "<section>" + words_.at("giftOfTheDay") + "<big>" + gold + ' ' + words_.at("gold") +
                                  "</big>" + gift + "</section>" + link("missions", command("openMenu", {"Mission"})) +
                                  link("shop", command("gotoScreen", {"SHOP"})) + link("close", command("close")) +
                                  script);
}

std::string PageRules::giveGift(Account& account) {
    const std::vector<GoodsRecord> goods = world.grant(account, world.reward("activity"));
    const Value update = Gains{role(account), balances(account), goods};
    return "<script>onload = () => location.href = \"" + command("updateRole", {base64Encode(writeJson(update))}) +
           "\"</script>";
}

WebReply PageRules::pay(const WebRequest& request) {
    const std::string payer = inQuery(request, "sitemid"), order = payer + inQuery(request, "clientTime");
    const std::string goods = inQuery(request, "desc");  // the number of coins, then their name
    const int coins = toInt(goods.substr(0, goods.find_first_not_of("0123456789")));
    const std::vector<Account*> players = world.players();
    const auto account = std::ranges::find(players, payer, [](Account* a) { return md5Hex(siteIdOf(*a)); });
    if (account == players.end() || coins <= 0 || coins > mostCoins) return {"", 404};
    if (request.query.contains("pay") && paid_.insert(order).second) {
        (*account)->coin += coins;
        world.did(**account, {Deed::coinsPaid, 0, 0, coins});
    }
    const std::string price = "￥" + std::to_string(toInt(inQuery(request, "amt")));
    const std::string action =
        paid_.contains(order) ? "<p>" + words_.at("paid") + "</p>" : link("pay", withFlag(request, "pay"));
    return page("recharge", "<section>" + std::to_string(coins) + ' ' + words_.at("coins") + "<big>" + price +
                                "</big>" + action + "</section>" + words_.at("noMoney"));
}

}  // namespace solvane::standin
