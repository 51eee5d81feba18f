// Paid coins for money, in edition 3: the products, the order, the payment by the device's kit, the check of its
// receipt.
#pragma once
#include <string>

#include "game/ui/request.h"
#include "platform/base/owner.h"
#include "platform/base/ref.h"
#include "platform/base/value.h"
#include "platform/client.h"

namespace solvane {

class Extension;
struct ExtensionStatus;

// Codes of the kit's status: a payment has ended.
struct PaymentConstants {
    static constexpr const char *GOOGLE_RESULT = "GOOGLE_RESULT", *MIMOPAY_RESULT = "MIMOPAY_RESULT";
};

// The payment kit of phones.
class SolvaneMobileIdTool {
  public:
    static constexpr const char* EXTENSION_ID = "com.kestu.solvane";

    SolvaneMobileIdTool();
    ~SolvaneMobileIdTool();
    Extension& kit() { return *kit_; }  // its status tells how payments end
    void googlePayment(const std::string& product, const std::string& order);
    void zingMobilePayment(const std::string& order, int amount);
    void mimoPayment(const std::string& siteMid, const std::string& product, const std::string& order,
                     const std::string& money);
    void codaPayment(const std::string& order, const std::string& apiKey, int country, int currency,
                     const std::string& item);

  private:
    Ref<Extension> kit_;
};

class PaymentManager : public Owner {
  public:
    static constexpr const char *GOOGLEPLAY = "12", *ZINGMOBILE = "147", *TELKOMSEL = "205", *FORTUMO = "239",
                                *CODA_XL = "269", *CODA_INDOSAT = "269";

    // Its making begins to hear the store, and sends again what earlier runs have paid for and no server has accepted:
    // ask for it at every launch.
    static PaymentManager& instance() { return Client::of<PaymentManager>(); }
    PaymentManager();

    // The products, as an object by pay mode under `productInfo`. `modes` "" = all.
    void getPaymentInfo(const std::string& modes, const Callback<const Value&>& answer, const Callback<>& failed = {});
    // Orders the product and starts the payment; one at a time. Coins come with the next answer about the balance.
    void makePayment(const std::string& product);

  private:
    void onOrder(const std::string& text);
    void onStatus(ExtensionStatus& status);
    void checkReceipt(const Value& receipt, bool again, int inVain = 0);  // so many answers were in vain
    void checkLater(const Value& receipt, int inVain);
    void onChecked(Value receipt, bool again, const Value& ret);

    SolvaneMobileIdTool tool_;
    Request order_{"noAnswer"};
    std::string buyer_;  // of what the store was last opened for, until it tells; "" = nobody in this run
};

}  // namespace solvane
