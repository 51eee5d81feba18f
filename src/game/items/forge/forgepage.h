// What the four pages of the forge are made of.
#pragma once
#include <vector>

#include "game/data/smelting.h"
#include "game/items/backpack/bagtiles.h"
#include "game/items/controls.h"
#include "game/items/tips/goodsviews.h"
#include "game/net/gameserver.h"
#include "game/ui/request.h"

namespace solvane {

class Radio;

// A tile of the forge's lists: picture, count or strengthening, and a mark when the item is worn.
class ForgeGoodsBox : public BagItemRender {
    void initialize() override { build("forge", "forgeGoodsBox"); }
    void commitData() override;
};

// Holds the item that is worked on or with. A tap empties it.
class ForgeSlot : public ClickSprite {
  public:
    explicit ForgeSlot(const Rect& box);
    GoodsList::Item item() const;  // as it is now; none when it has left the bag
    void put(const GoodsList::Item& goods);
    void redraw();
    void setHint(const std::string& text);  // while it is empty
    void flash(Callback<> faded);           // for a second
    Signal<> changed;

  private:
    GoodsSlot* frame_;
    Ref<TextBox> hint_;
    int onlyID_ = 0;
};

// A panel on the left and a list of goods on the right; hidden until it is opened.
class ForgePage : public Group, public Parts {
  public:
    virtual void open();  // with empty slots
    Signal<bool> busy;    // true while the outcome is shown and nothing may be touched
    PlacedList& list() const { return *list_; }

  protected:
    ForgePage(std::string_view data, std::string_view layout);

    virtual bool lists(const GoodsData& equipment) const = 0;
    virtual void pick(const GoodsList::Item& item) = 0;
    virtual void refresh() = 0;  // a slot or the bag has changed
    virtual void onBagChanged();

    ForgeSlot* addSlot(std::string_view place);
    Radio* addRadio(std::string_view place);  // at the left of the place, all of which takes touches
    void addHelp(const char* textKey);
    void prepareList(PlacedList& goods, std::string_view nothing);  // the key of what an empty one says

    // "Level: 3" and "Damage: 133"; of no item with 0.
    static std::string levelLine(const GoodsList::Item& item);
    static std::string attributeLine(const GoodsList::Item& item);
    static int attributeAt(const GoodsData& item, int level);
    // Up to so many stones of a kind, the bound ones first.
    static std::vector<toGame::Stones> offerStones(ItemKind kind, int count);
    static int stockOf(ItemKind kind);
    static void sayFailed(const char* textKey);

    Request request_;

  private:
    GoodsList::Items equipment() const;  // worn pieces first

    Ref<PlacedList> list_ = make<PlacedList>();
    std::vector<ForgeSlot*> slots_;
};

}  // namespace solvane
