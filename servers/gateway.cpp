#include "gateway.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <span>

#include "game/data/goodslist.h"
#include "platform/base/hash.h"
#include "platform/base/numbers.h"
#include "platform/base/text.h"
#include "platform/files/files.h"
#include "table.h"

namespace solvane::standin {

constexpr std::size_t mostWeapons = 2;
constexpr int gameServerType = 2;
constexpr int boxesFull = 101;

namespace {

Value rows(const std::vector<GoodsRecord>& goods) {
    Value list = Value::array();
    for (const GoodsRecord& item : goods) list.push_back(goodsRow(item));
    return list;
}

Value role(const Account& a) {
    return {{"mid", a.mid},    {"mrolename", a.babyName}, {"mgender", a.babySex},       {"mlevel", a.level()},
            {"mpoint", a.exp}, {"mwinning", a.win},       {"mfailure", a.fail},         {"mflee", a.flee},
            {"mkill", 0},      {"vipmpoint", 0},          {"appearance", a.appearance}, {"freshpack", a.lessons}};
}
Value balances(const Account& a) {
    return {{"currency", a.gold}, {"kestucurrency", a.coin}, {"excertificate", 0}, {"auctecoin", 0}};
}

const Value done = {{"ret", 0}};

struct Product {
    int coins;
    const char* price;  // dollars at the store, rupiahs by telephone
};
constexpr Product storeProducts[] = {{110, "1.99"},   {300, "4.99"},   {620, "9.99"},   {1300, "19.99"},
                                     {2000, "29.99"}, {3500, "49.99"}, {4300, "59.99"}, {7500, "99.99"}};
constexpr Product phoneProducts[] = {{28, "5000"},   {60, "10000"},   {130, "20000"},
                                     {340, "50000"}, {700, "100000"}, {1500, "200000"}};
constexpr std::string_view storeMode = "12";

std::span<const Product> productsOf(std::string_view mode) {
    if (mode == storeMode) return storeProducts;
    return phoneProducts;
}

}  // namespace

Gateway::Gateway(World& world, std::string package, std::string folder, int gamePort)
    : world_(world), package_(std::move(package)), folder_(std::move(folder)), gamePort_(gamePort) {
    memberMethods();
    friendMethods();
    fightMethods();
}

// ---- Pages

WebReply Gateway::reply(const WebRequest& request) {
    const std::vector<std::string> names = splitFilled(request.path, "/");
    if (names.size() < 2) return {"", 404, request.path};
    const std::string& page = names.back();
    auto folder = std::find(names.begin(), names.end(), "publish");
    if (folder == names.end()) folder = std::find(names.begin(), names.end(), "version");
    if (folder != names.end() && folder + 2 < names.end() && folder[1] == folder_) {
        WebReply found = file(join({folder + 2, names.end()}, "/"));
        found.fault = page;
        return found;
    }
    if (page == "flashapi.php") {
        WebReply answer;
        answer.body = call(request, answer.fault);
        return answer;
    }
    if (page == "devicelogin.php" || page == "testlogin.php") return {writeJson(login(request)), 200, page};
    const Value paid = payment(page, request);
    return paid.is_null() ? WebReply{"", 404, page} : WebReply{writeJson(paid), 200, page};
}

WebReply Gateway::file(const std::string& path) const {
    if (path == "ChangerLog.xml") return {changerLog(), 200, ""};
    const std::optional<std::string> place = Files::join(package_ + "/res", path);
    const std::string bytes = place ? readFile(*place) : "";
    return {bytes, bytes.empty() ? 404 : 200, ""};
}

// One version ahead of the package, so that every first start fetches something.
std::string Gateway::changerLog() const {
    std::string log = readFile(package_ + "/res/ChangerLog.xml");
    const std::size_t from = log.find("<version>"), to = log.find("</version>");
    if (from == std::string::npos || to == std::string::npos) return log;
    const std::string next = std::to_string(toInt(log.substr(from + 9, to - from - 9)) + 1);
    log.replace(from, to - from, "<version>" + next);
    const std::size_t end = log.rfind("</");
    return log.insert(end, "<changerList version=\"" + next + "\"><file>lan.xml</file></changerList>\n");
}

Value Gateway::login(const WebRequest& request) {
    auto field = [&](const char* name) {
        auto at = request.form.find(name);
        return at == request.form.end() ? "" : at->second;
    };
    const bool isSigned = loginSalt.empty() || field("sign") == md5Hex(field("sid") + field("name") + loginSalt);
    if (field("sid").empty() || !isSigned) return {{"ret", 1}};
    Account& account = world_.login(field("loginMethod") + ' ' + field("sid"));
    return {{"data", {{"mid", account.mid}, {"key", account.key}}}};
}

Value Gateway::payment(const std::string& page, const WebRequest& request) {
    auto mid = request.form.find("mid");
    Account* account =
        mid == request.form.end() ? nullptr : world_.find(static_cast<std::uint32_t>(toInt(mid->second)));
    if (page == "get_products.php") {
        Value products = Value::object();
        for (const char* mode : {"12", "147", "205", "269"}) {
            Value list = Value::array();
            for (const Product& product : productsOf(mode)) {
                const std::string coins = std::to_string(product.coins);
                list.push_back({{"id", std::string(mode) + '-' + coins},
                                {"pmode", mode},
                                {"pamount", product.price},
                                {"discount", 0},
                                {"appid", 0},
                                {"pcoins", product.coins},
                                {"getName", coins}});
            }
            products[mode] = list;
        }
        return {{"productInfo", products}};
    }
    if (page == "create_order.php" && account) {
        auto id = request.form.find("id");
        const std::string product = id == request.form.end() ? "" : id->second;
        const std::vector<std::string> parts = split(product, "-");
        if (parts.size() != 2) return {{"ret", 1}};
        const std::string& coins = parts[1];
        const auto all = productsOf(parts[0]);
        const auto bought = std::find_if(all.begin(), all.end(), [&](auto& p) { return p.coins == toInt(coins); });
        if (bought == all.end()) return {{"ret", 1}};
        return {{"orderInfo",
                 {{"ORDER", std::to_string(account->mid) + '-' + coins + '-' + std::to_string(++orders_)},
                  {"PMODE", parts[0]},
                  {"PAMOUNT", bought->price},
                  {"PCOINS", coins},
                  {"PAYCONFID", product},
                  {"SITEMID", std::to_string(account->mid)},
                  {"apiKey", "stand-in"},
                  {"country", 360},
                  {"currency", 360},
                  {"items", Value::array({{{"code", product}, {"price", bought->price}, {"type", 1}}})}}}};
    }
    if (page == "check_pay_order.php") {
        // The signed text of the scripted shop is the order's number. Each is paid out once.
        auto text = request.form.find("base64SignedData");
        const std::string order = text == request.form.end() ? "" : text->second;
        const auto parts = split(order, "-");
        Account* payer = parts.size() == 3 ? world_.find(static_cast<std::uint32_t>(toInt(parts[0]))) : nullptr;
        if (!payer || !paid_.insert(order).second) return {{"ret", 1}};
        payer->coin += toInt(parts[1]);
        return done;
    }
    return nullptr;
}

// ---- The gateway

std::string Gateway::call(const WebRequest& request, std::string& method) {
    auto text = request.form.find("win_param");
    const std::optional<Value> envelope = parseJson(text == request.form.end() ? "" : text->second);
    if (!envelope) return "false";
    method = asText(member(*envelope, "method"));
    Account* account =
        world_.find(static_cast<std::uint32_t>(asInt(member(*envelope, "mid"))), asText(member(*envelope, "key")));
    if (!account) return "false";
    auto known = methods_.find(method);
    // Methods of features that have no rules here yet refuse.
    const Value answer =
        known == methods_.end() ? Value{{"ret", 1}, {"msg", ""}} : known->second(*account, member(*envelope, "param"));
    return writeJson(answer);
}

void Gateway::memberMethods() {
    methods_["GameMember.load"] = [this](Account& a, const Value&) -> Value {
        if (a.sessionKey.empty()) a.sessionKey = world_.newKey();
        const int hasRole = a.babyName.empty() ? 0 : 1;
        return {{"user", {a.mid, a.babyName, 0, 0, 0, 0, 0, 0, hasRole, 0, 1, 0, 0, "", 0, 1}},
                {"luckdraw", 0},
                {"hashouse", 0},
                {"sessionkey", a.sessionKey},
                {"time", world_.now()},
                {"role", role(a)},
                {"account", balances(a)}};
    };
    methods_["GameMember.create"] = [this](Account& a, const Value& param) -> Value {
        const std::string name = asText(entry(param, 0));
        if (!a.babyName.empty() || name.empty() || world_.named(name)) return {{"ret", 0}};
        world_.giveRole(a, name, asInt(entry(param, 1)));
        return {{"ret", 1}, {"role", role(a)}, {"account", balances(a)}};
    };
    methods_["GameMember.getAccount"] = [](Account& a, const Value&) -> Value {
        return {{"ret", 0}, {"account", {a.gold, 0, 0, a.coin, 0, 0}}};
    };
    methods_["GameMember.mobileUpdate"] = [this](Account& a, const Value&) -> Value {
        return {{"ret", 0}, {"kestuCoin", a.coin}, {"activity", activity}, {"update", 0}};
    };
    methods_["GameMember.getNotice"] = [this](Account&, const Value&) -> Value {
        return {{"ret", 0}, {"msg", notice}};
    };
    methods_["GameMember.getMission"] = [](Account&, const Value&) -> Value { return Value::array(); };
    methods_["GameMember.getMissionPrize"] = [](Account&, const Value&) -> Value { return {{"error", 1}}; };
    methods_["GameMember.openFreshPack"] = [](Account& a, const Value&) -> Value {
        a.lessons = 1;
        return {{"currency", a.gold}, {"mpoint", a.exp}};
    };
    methods_["GameMember.getNewWeapon"] = [](Account& a, const Value&) -> Value {
        return {{"ret", 0}, {"role", role(a)}, {"prop", Value::array()}};
    };
    methods_["GameMember.getIndulgeInfo"] = methods_["GameMember.indulgeCheck"] = [](Account&, const Value&) -> Value {
        return {{"ret", 0}, {"info", {{"status", 1}, {"birthday", "1990-1-1"}}}};
    };
    methods_["GameMember.get_micons"] = [](Account&, const Value&) -> Value { return {{"data", Value::object()}}; };
    for (const char* heard : {"GameMember.feedback", "GameMember.gameLog", "MobilePromo.apkPromo"}) {
        methods_[heard] = [](Account&, const Value&) { return done; };
    }
    methods_["GameSignin.get_v2sign_info"] = [](Account&, const Value&) -> Value {
        return {{"ret", 0}, {"data", {"0", 1, 0, 0, Value::array()}}};
    };
    methods_["GameSAR.getCenterSever"] = [this](Account&, const Value&) -> Value {
        const Value server = {{"mgid", 1}, {"svtype", gameServerType}, {"svip", "127.0.0.1"}, {"svport", gamePort_}};
        return {{"ret", 0}, {"list", Value::array({server})}};
    };
    methods_["GameConsortion.getConsortion"] = [](Account&, const Value&) { return done; };
}

void Gateway::friendMethods() {
    methods_["GameFriends.getFrds"] = [this](Account& a, const Value&) {
        Value list = Value::array();
        for (std::uint32_t mid : a.friends) {
            const Account& other = *world_.find(mid);
            list.push_back({other.mid, other.level(), other.babyName, other.babySex, 3});
        }
        return list;
    };
    methods_["GameFriends.addFriend"] = [this](Account& a, const Value& param) -> Value {
        const auto mid = static_cast<std::uint32_t>(asInt(entry(param, 0)));
        const Account* other = world_.find(mid);
        if (!other || other == &a || std::count(a.friends.begin(), a.friends.end(), mid)) return 1;
        a.friends.push_back(mid);
        return 0;
    };
    methods_["GameFriends.deleteFriend"] = [](Account& a, const Value& param) -> Value {
        const auto mid = static_cast<std::uint32_t>(asInt(entry(param, 0)));
        if (std::erase(a.friends, mid) > 0) return true;
        return {{"error", 1}};
    };
    methods_["GameFriends.getMemStatus"] = [this](Account&, const Value& param) -> Value {
        const Account* other = world_.find(static_cast<std::uint32_t>(asInt(param)));
        if (!other) return {{"error", 1}};
        Value worn = Value::array();
        for (const auto& [slot, onlyID] : other->worn) worn.push_back(goodsRow(other->goods.at(onlyID)));
        return Value::array({other->mid, role(*other), worn});
    };
}

void Gateway::fightMethods() {
    methods_["GameCopys.getCopyGrade"] = [](Account&, const Value&) -> Value {
        return {{"ret", 0}, {"info", Value::object()}};
    };
    methods_["GameCopys.buyProp"] = [this](Account& a, const Value& param) -> Value {
        if (a.props.size() >= World::mostProps) return {{"ret", boxesFull}};
        if (!world_.buyProp(a, asInt(entry(param, 0)))) return {{"ret", 1}};
        return {{"ret", 0}, {"account", balances(a)}};
    };
    // With nothing to give back it only tells what there is.
    methods_["GameCopys.backProp"] = [this](Account& a, const Value& param) -> Value {
        const bool asks = !param.is_array() || param.empty();
        if (!asks && !world_.returnProp(a, asInt(entry(param, 0)))) return {{"ret", 1}};
        std::vector<std::string> props;
        for (int prop : a.props) props.push_back(std::to_string(prop));
        return {{"ret", 0}, {"account", balances(a)}, {"props", join(props, "|")}};
    };
    methods_["GameCopys.useProp"] = [](Account& a, const Value& param) -> Value {
        auto at = std::find(a.props.begin(), a.props.end(), asInt(entry(param, 0)));
        if (at != a.props.end()) a.props.erase(at);
        return done;
    };
    methods_["GameProps.get_fight_weapons"] = [](Account& a, const Value&) -> Value {
        std::vector<GoodsRecord> weapons;
        for (int onlyID : a.weapons) weapons.push_back(a.goods.at(onlyID));
        return {{"ret", 0}, {"weapon", rows(weapons)}};
    };
    methods_["GameProps.handle_fight_weapons"] = [](Account& a, const Value& param) -> Value {
        const int onlyID = asInt(entry(param, 1));
        if (asInt(entry(param, 0)) == 1)
            return std::erase(a.weapons, onlyID) > 0 ? done : Value{{"ret", 1}, {"msg", ""}};
        const auto at = a.goods.find(onlyID);
        const bool isWeapon = at != a.goods.end() && GoodsList::slotOf(at->second.typeID) == "weapon";
        const bool isCarried =
            std::count(a.weapons.begin(), a.weapons.end(), onlyID) > 0 || a.wornIn("weapon") == onlyID;
        if (!isWeapon || isCarried || a.weapons.size() >= mostWeapons) return {{"ret", 1}, {"msg", ""}};
        a.weapons.push_back(onlyID);
        return done;
    };
    // The new weapon is worn by now; the old one takes its box.
    methods_["GameProps.exchange_fight_weapons"] = [](Account& a, const Value& param) -> Value {
        auto at = std::find(a.weapons.begin(), a.weapons.end(), asInt(entry(param, 1)));
        if (at == a.weapons.end() || !a.goods.contains(asInt(entry(param, 0)))) return {{"ret", 100}};
        *at = asInt(entry(param, 0));
        return done;
    };
}

}  // namespace solvane::standin
