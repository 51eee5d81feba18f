// The draw of reward cards.
#pragma once
#include <string>
#include <vector>

#include "game/battlefield/numbers.h"
#include "game/data/goodsdata.h"
#include "game/ui/views.h"
#include "platform/text/textbox.h"

namespace solvane {

// What lies under a card. An item that is given wins over gold, gold over a kind of item; nothing at all is 0 gold.
struct CardPrize {
    Ref<GoodsData> goods;
    int gold = 0;
    int typeID = 0, frameID = 0;  // 0 = no item
    std::string drawer;           // who has turned it
    std::uint32_t uid = 0;        // likewise; the own player's costs a draw

    // Of the result that the battle or copy server tells.
    template <class Result>
    static CardPrize of(const Result& result) {
        CardPrize prize;
        prize.gold = result.goldCount;
        if (result.hasItem != 0) {
            prize.typeID = result.typeID;
            prize.frameID = result.frameID;
        }
        prize.drawer = result.uname;
        prize.uid = result.uid;
        return prize;
    }
};

class PokerItem : public ClickSprite {
  public:
    explicit PokerItem(int id);
    const int id;
    void turn(const CardPrize* prize, Callback<> turned = {});  // once; without a prize it stays empty
    bool isTurned() const { return isTurned_; }
    Rect ownBounds() const override { return card_->ownBounds(); }

  private:
    void showPrize(const CardPrize& prize);
    TextBox* addText(const std::string& text, double y, Colour colour);
    void flipped();

    Ref<PictureAnimation> card_;
    Ref<TextBox> vip_;
    std::vector<Ref<Node>> hidden_;  // until the card has turned
    Callback<> turned_;
    bool isTurned_ = false;
};

// One row of six cards, or two; the second is for VIP players. After fights against players there is a countdown, after
// copies a grade and the experience won. The view asks for cards and shows results; it never closes by itself.
class PokerView : public Group {
  public:
    struct Gain {
        Ref<Node> star;  // the grade, or none
        int exp = 0, vipExp = 0;
    };
    static constexpr int ONE_LINE_CARD_NUM = 6;
    // `draws`: how many cards the player may turn; a VIP player gets one more, unless there are none.
    PokerView(int cards, int draws);  // with a countdown
    PokerView(int cards, int draws, const Gain& gain);

    std::string disableMsg;               // when it isn't "", a touched card says this and nothing else
    void refuse(const std::string& why);  // the same, and the title says it, too
    Signal<int> clickPokerSignal;         // this card is asked for

    void play(int seconds);  // deals the cards; the countdown starts
    // A card that there isn't turns nothing. Told of the player himself, as −1, it means that somebody else was
    // quicker: he may ask for another. Where the view has asked by itself, it does so again.
    void overturnPoker(int card, const CardPrize* prize, Callback<> turned = {});
    // Asks for one: that of the player's seat, else the last that still lies face down and that he may turn.
    void autoTurnCard();
    int firstFaceDown() const { return faceDown_.empty() ? -1 : faceDown_.front(); }
    int pokerNumSelf() const { return draws_; }  // draws left
    TimerView* timeView() const { return timer_.get(); }

  private:
    PokerView(int cards, int draws, const Gain* gain);
    double addTitle();
    void addGain(const Gain& gain, double y);
    void addCards(int count);
    void pick(int card);
    bool isFaceDown(int card) const;
    bool mayTurn(int card) const;  // the second row is for VIP players
    void ask(int card);

    std::vector<Ref<PokerItem>> cards_;
    std::vector<int> faceDown_;  // not turned, not asked for; ascending
    Ref<TimerView> timer_;
    Picture* title_ = nullptr;
    Picture* prizes_ = nullptr;  // below a single row of cards
    std::string errorMsg_;
    int draws_;
    int asked_ = 0;  // whose cards are yet to be told
    bool dealt_ = false;
    bool drawsItself_ = false;  // the player's time is over, or he lets his ant fight alone
};

}  // namespace solvane
