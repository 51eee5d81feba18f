// Synthesis and addition: a stone and some money raise one attribute of an item. The list shows the equipment until a
// piece is chosen, then the stones.
#pragma once
#include <optional>

#include "game/items/forge/forgedonetip.h"
#include "game/items/forge/forgepage.h"

namespace solvane {

class ForgeViewBase : public ForgePage {
  public:
    void open() override;
    GoodsList::Item equipData() const { return equipment_->item(); }
    GoodsList::Item stoneData() const { return stone_->item(); }
    int payChoose() const;  // the currency

  protected:
    // What a page has of its own.
    struct Names {
        const char *layout, *actionButton, *stoneHint, *logCategory;
    };
    ForgeViewBase(ForgeKind kind, const Names& names);

    virtual bool takes(const GoodsData& stone) const = 0;
    virtual std::optional<int> price(const GoodsData& stone, int currency) const = 0;
    // The key of the reason why this stone can't raise the item; none when it can.
    virtual const char* hindrance(const GoodsData& item, const GoodsData& stone) const = 0;
    virtual void send(int onlyID, int stoneOnlyID, int currency) = 0;  // with replyTo()
    virtual const char* refusal(int result, int currency) const = 0;

    template <class M>
    Reply<M> replyTo(int currency) {
        return request_.begin<M>(
            {this, [this, currency](const M& reply) { answered(reply.uid, reply.reply, reply.goodArr, currency); }});
    }
    static const char* tooPoor(int currency);

  private:
    void pick(const GoodsList::Item& item) override;
    void refresh() override;
    void onBagChanged() override;
    void addStoneList();
    GoodsList::Items stones() const;
    void slideLists();
    void forge();
    void answered(std::uint32_t mid, int result, const GoodsRecord& item, int currency);

    ForgeKind kind_;
    Names names_;
    ForgeSlot *equipment_, *stone_;
    Choice pay_;
    Ref<PlacedList> stoneList_ = make<PlacedList>();
    Ref<Group> lists_ = make<Group>();  // side by side, behind a window as large as one
    Ref<GoodsData> before_;             // a copy of the item of the last request
};

class ForgeSynthesisView : public ForgeViewBase {
  public:
    ForgeSynthesisView();

  private:
    bool lists(const GoodsData& equipment) const override;
    bool takes(const GoodsData& stone) const override { return stone.isSynthetic; }
    std::optional<int> price(const GoodsData& stone, int currency) const override;
    const char* hindrance(const GoodsData& item, const GoodsData& stone) const override;
    void send(int onlyID, int stoneOnlyID, int currency) override;
    const char* refusal(int result, int currency) const override;
};

class ForgeAdditionView : public ForgeViewBase {
  public:
    ForgeAdditionView();

  private:
    bool lists(const GoodsData&) const override { return true; }
    bool takes(const GoodsData& stone) const override;
    std::optional<int> price(const GoodsData& stone, int currency) const override;
    const char* hindrance(const GoodsData& item, const GoodsData& stone) const override;
    void send(int onlyID, int stoneOnlyID, int currency) override;
    const char* refusal(int result, int currency) const override;
};

}  // namespace solvane
