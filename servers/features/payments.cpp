/*
 * Sells coins through three web requests: the client lists the products, orders one, then has the
 * order checked, and only the last step pays out. The order's number carries the payer and the
 * coins, from which checkOrder works out whom to pay and how much. Two things are kept in the
 * archive: the counter that makes numbers differ and the set of orders already paid.
 */
#include "payments.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <span>

#include "platform/base/numbers.h"
#include "platform/base/text.h"
#include "servers/answers.h"

namespace solvane::standin {

namespace {

struct Product {
    int coins;
    const char* price;  // dollars at the store, rupiahs by telephone
};
// Within a list the number of coins identifies the product: it ends the product id and createOrder
// searches by it, so no two rows of a list may share it.
constexpr Product storeProducts[] = {{110, "1.99"},   {300, "4.99"},   {620, "9.99"},   {1300, "19.99"},
                                     {2000, "29.99"}, {3500, "49.99"}, {4300, "59.99"}, {7500, "99.99"}};
constexpr Product phoneProducts[] = {{28, "5000"},   {60, "10000"},   {130, "20000"},
                                     {340, "50000"}, {700, "100000"}, {1500, "200000"}};
constexpr std::string_view storeMode = "12";

// Every mode but the store's gets the telephone list, so a further telephone mode needs a change
// only in listProducts.
std::span<const Product> productsOf(std::string_view mode) {
    if (mode == storeMode) return storeProducts;
    return phoneProducts;
}

WebReply json(const Value& answer) { return {writeJson(answer)}; }

}  // namespace

PaymentRules::PaymentRules(Stage& stage) : Feature(stage) {
    onPage("get_products.php", &PaymentRules::listProducts);
    onPage("create_order.php", &PaymentRules::createOrder);
    onPage("check_pay_order.php", &PaymentRules::checkOrder);
}

WebReply PaymentRules::listProducts(const WebRequest&) {
    Value products = Value::object();
    for (const char* mode : {"12", "147", "205", "269"}) {
        Value list = Value::array();
        for (const Product& product : productsOf(mode)) {
            const std::string coins = std::to_string(product.coins);
            // Mode and coins joined, as in 12-300. createOrder takes the id apart at the hyphen,
            // so a mode must not contain one.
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
    return json({{"productInfo", products}});
}

WebReply PaymentRules::createOrder(const WebRequest& request) {
    const Account* account = world.find(toInt(request.field("mid")));
    if (!account) return {"", 404};
    const std::string product = request.field("id");
    const std::vector<std::string> parts = split(product, "-");
    // The id 12-300 gives the mode 12 and 300 coins, which must be in that mode's list. Otherwise
    // the answer is ret 1 and the counter stays as it is.
    if (parts.size() != 2) return json({{"ret", 1}});
    const std::string& coins = parts[1];
    const auto all = productsOf(parts[0]);
    const auto bought = std::find_if(all.begin(), all.end(), [&](auto& p) { return p.coins == toInt(coins); });
    if (bought == all.end()) return json({{"ret", 1}});
    return json({{"orderInfo",
                  {{"ORDER", std::to_string(account->mid) + '-' + coins + '-' + std::to_string(++orders_)},
                   {"PMODE", parts[0]},
                   {"PAMOUNT", bought->price},
                   {"PCOINS", coins},
                   {"PAYCONFID", product},
                   {"SITEMID", std::to_string(account->mid)},
                   {"apiKey", "stand-in"},
                   {"country", 360},
                   {"currency", 360},
                   {"items", Value::array({{{"code", product}, {"price", bought->price}, {"type", 1}}})}}}});
}

WebReply PaymentRules::checkOrder(const WebRequest& request) {
    // The signed text of the scripted shop is the order's number. Each is paid out once.
    const std::string order = request.field("base64SignedData");
    const auto parts = split(order, "-");
    Account* payer = parts.size() == 3 ? world.find(static_cast<std::uint32_t>(toInt(parts[0]))) : nullptr;
    // An order whose payer isn't found is not entered in paid_, because the left condition decides
    // first. With 42-300-7, player 42 gets 300 coins; the same text sent again gets ret 1, just as
    // an unreadable one does.
    if (!payer || !paid_.insert(order).second) return json({{"ret", 1}});
    payer->coin += toInt(parts[1]);
    world.did(*payer, {Deed::coinsPaid, 0, 0, toInt(parts[1])});
    return json(done());
}

}  // namespace solvane::standin
