// The tips that say what an item is. Each is made for one showing, on top of the stage. It goes with the next touch
// (shrinking when the touch is on it), after one of its buttons, and when its opener leaves the stage.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "game/data/goodsdata.h"
#include "platform/display/node.h"

namespace solvane {

class Button;
class TextBox;

// A button below a tip. Without an action it is grey.
struct TipButton {
    std::string name;
    Ref<Texture> up, down;
    Callback<> action;

    static TipButton takeOff(Callback<> action);
    static TipButton sell(Callback<> action);
    static TipButton wear(Callback<> action);
    static TipButton renew(Callback<> action);
    static TipButton use(Callback<> action);
    // With name and look of a button from the caller's own layout, which stays where it is.
    static TipButton like(const Button& model, Callback<> action);
};

enum class TipEntry { atOnce, growing };

// The tip that fits the item, at its usual place, with at most two buttons.
void showItemTip(Node& opener, const ShopData& item, const std::vector<TipButton>& buttons = {},
                 TipEntry entry = TipEntry::atOnce);
// A piece of equipment and, to its right, what is worn in its place.
void showComparison(Node& opener, const ShopData& item, const GoodsData& worn);

class ItemTip : public Group {
  public:
    static Ref<ItemTip> of(const ShopData& item);  // the one that fits it
    void addButtons(const std::vector<TipButton>& buttons);
    void open(Node& opener, Point middle, TipEntry entry = TipEntry::atOnce);
    void remove();  // shrinks away

  protected:
    // `places` is the group of the screen-position file. Shows ground, name, kind, picture and description.
    ItemTip(std::string_view places, std::string_view picturePlace, const ShopData& item, Point pivot);

    Rect placeOf(std::string_view place) const;
    TextBox* addText(std::string_view place, const std::string& text, double size, Colour colour = 0xFFFFFF);
    Picture* addPicture(const Ref<Texture>& texture, std::string_view place);
    // In the shop what the item costs in `currency`, on offer in a union its rent, elsewhere what its sale brings.
    void addPrice(const ShopData& item, int currency, std::string_view valuePlace);

  private:
    void touched(const Touch& touch);

    std::string places_;
    Ref<Group> containerBtns_ = make<Group>();
};

// Of equipment.
class ShopItemDetailTip : public ItemTip {
  public:
    ShopItemDetailTip(const ShopData& item, int currency);  // that of the price in the shop

  private:
    void addStars(int quality);
    void addAttributes(const ShopData& item);
    void addPower(const ShopData& item);
};

// Of everything else.
class SmallTip : public ItemTip {
  public:
    explicit SmallTip(const ShopData& item);
    void openNear(Node& opener, Point point);  // as near as it stays whole on every screen
};

}  // namespace solvane
