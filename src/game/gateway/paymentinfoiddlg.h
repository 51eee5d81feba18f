// The recharge dialog of edition 3: a tab for each way to pay, and what can be bought there.
#pragma once
#include <string>
#include <vector>

#include "game/ui/basedlg.h"
#include "game/ui/rows.h"
#include "game/ui/screenfiles.h"
#include "game/ui/waiting.h"
#include "platform/base/value.h"
#include "platform/kit/list.h"

namespace solvane {

struct ProductInfo {
    std::string id, pamount, pcoins;  // pamount: the price, in the currency of its pay mode
    ProductInfo() = default;
    explicit ProductInfo(const Value& product);
};

// Loads its pictures and the products, then shows itself; gives up with a message when there are none.
class PaymentInfoIdDlg : public BaseDlg {
  public:
    PaymentInfoIdDlg();

    // The pay mode whose products are shown.
    static std::string& currentChance();

  private:
    struct Channel {
        const char *button, *mode;
    };
    static const Channel channels[5];
    static bool isOpen(const Channel& channel);  // to this player
    static bool sells();                         // to him, as far as the products are known

    void readProducts(const Value& answer);
    void leave();  // before it is shown
    void loadPictures();
    void build();
    void showBalance();
    void pick(const Channel& channel);

    Waiting waiting_{"noAnswer", false};  // for the products
    PlacedList* list_ = nullptr;
    std::vector<Ref<Texture>> up_;  // of the channels' buttons
    ScreenFiles files_;
};

// A product with its button.
class PaymentItemRender : public ListItemRenderer, public Parts {
  public:
    PaymentItemRender();

  protected:
    void initialize() override;
    void commitData() override;

  private:
    void buy();
    Ref<Picture> coins_;
};

}  // namespace solvane
