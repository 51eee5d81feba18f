/*
 * Lays out the reward cards, turns taps into requests and shows the results that it is told.
 * play() deals the cards and, with the last one, opens them for taps; pick() lets a tap through to
 * ask(), which announces the card by clickPokerSignal; the answer comes back by overturnPoker(),
 * which turns a PokerItem. faceDown_, asked_ and draws_ tie both halves together: what is asked
 * for leaves faceDown_ at once, but a draw is spent only when the player's own result names a card
 * that exists.
 */
#include "game/battlefield/pokerview.h"

#include "game/battlefield/endclips.h"
#include "game/data/playerdatalist.h"
#include "game/data/shopdatalist.h"
#include "game/net/vipmanager.h"
#include "game/shell/assets.h"
#include "game/shell/followwindow.h"
#include "game/shell/lang.h"
#include "game/ui/tools.h"
#include "platform/display/display.h"
#include "platform/tween/tween.h"

namespace solvane {
namespace {

constexpr int vipLevel = 3;
constexpr Colour gold = 0xD3A933, brown = 0x442405;
constexpr double rise = 30;

}  // namespace

// ---- PokerItem

PokerItem::PokerItem(int id)
    : id(id), card_(make<PictureAnimation>(Assets::sAsset().textures("poker00", "result"), 30)) {
    card_->loop = false;
    add(card_);
    card_->on(Event::complete).add(this, "flipped", [this] { flipped(); });
    // Cards 0 to 5 form the first row and get no label; from 6 on they are marked.
    if (id < PokerView::ONE_LINE_CARD_NUM) return;
    vip_ = make<TextBox>(card_->width(), 40, "VIP", 30);
    vip_->setBold(true);
    vip_->setOutline(0, 3);
    vip_->setTouchable(false);
    vip_->setPosition(0, card_->height() - 45);
    add(vip_);
}

TextBox* PokerItem::addText(const std::string& text, double y, Colour colour) {
    auto box = make<TextBox>(card_->width() - 24, 36, text, 20, colour);
    box->setBold(true);
    box->setFit(TextBox::Fit::shrink);
    box->setTouchable(false);
    UITools::evenLines(*box);
    box->setPosition((card_->width() - box->width()) / 2, y + 7);
    box->setVisible(false);
    add(box);
    hidden_.push_back(box);
    return box.get();
}

// Works once: a second call changes nothing and drops its callback. Without frames the animation
// has no end to wait for, so flipped() is called directly.
void PokerItem::turn(const CardPrize* prize, Callback<> turned) {
    if (std::exchange(isTurned_, true)) return;
    turned_ = std::move(turned);
    if (vip_) vip_->dispose();
    vip_ = nullptr;
    if (prize) showPrize(*prize);
    if (card_->frameCount() == 0) {
        flipped();
    } else {
        card_->joinClock();
    }
}

void PokerItem::showPrize(const CardPrize& prize) {
    const int type = prize.goods ? prize.goods->typeID : prize.typeID;
    const int frame = prize.goods ? prize.goods->frameID : prize.frameID;
    // Goods come first, then gold above 0, then a kind of item. With gold 50 and typeID 7 the card
    // shows 50 gold, with gold 0 and typeID 7 the item, with both 0 the text for 0 gold.
    const bool isItem = prize.goods || (prize.gold <= 0 && type != 0);
    constexpr Rect place{26, 57, 78, 78};  // between both texts
    Ref<Picture> picture;
    if (isItem) {
        const std::string name =
            prize.goods ? prize.goods->name : ShopDataList::instance().getSingleData(type, frame)->name;
        addText(name, 0, 0xFFFFFF);
        picture = Assets::sAsset().getGoodsImageByRect(type, frame, place);
    } else {
        addText(std::to_string(prize.gold) + LangManager::t("gold"), 0, 0xFFFFFF);
        picture = Assets::picture("rwCoin");
        picture->setWidth(place.width);
        picture->setScaleY(picture->scaleX());
        picture->setPosition(place.x, place.y);
    }
    if (picture) {
        picture->setTouchable(false);
        picture->setVisible(false);
        add(picture);
        hidden_.push_back(picture);
    }
    addText(prize.drawer, 135, brown);
}

void PokerItem::flipped() {
    card_->leaveClock();
    for (const auto& node : hidden_) node->setVisible(true);
    // Taken out of the member before the call, so that it runs at most once.
    std::exchange(turned_, {})();
}

// ---- PokerView

PokerView::PokerView(int cards, int draws) : PokerView(cards, draws, nullptr) {}
PokerView::PokerView(int cards, int draws, const Gain& gain) : PokerView(cards, draws, &gain) {}

PokerView::PokerView(int cards, int draws, const Gain* gain) : draws_(draws) {
    if (draws_ <= 0) {
        errorMsg_ = LangManager::t("noReward");
    } else {
        // The bonus comes only on top of at least one draw: 1 becomes 2 from vipLevel on, 0 stays
        // 0. The message below names the number at the start and is shown once draws_ has run down
        // to 0.
        if (selfData().vipLevel >= vipLevel) ++draws_;
        errorMsg_ = LangManager::t("open") + std::to_string(draws_) + LangManager::t("pokerNum");
    }
    const double y = addTitle();
    if (gain) {
        addGain(*gain, y);
    } else {
        timer_ = make<TimerView>();
        timer_->setPosition((stageWidth - timer_->width()) / 2, y + 5);
        add(timer_);
    }
    addCards(cards);
}

double PokerView::addTitle() {
    add(nightGround());
    title_ = add(Assets::picture("rtitle"));
    title_->setPosition((stageWidth - title_->width()) / 2, 50);
    const double y = title_->y() + title_->height() + 10, middle = 682;
    for (int side : {0, 1}) {
        auto* band = add(make<Quad>(middle, 4, gold));
        band->setPosition(side * middle, y);
        band->setCornerAlpha(side, 1 - side, 1 - side, side);
    }
    return y + 4;
}

void PokerView::refuse(const std::string& why) {
    disableMsg = why;
    auto words = make<TextBox>(1100, title_->height(), why, 36, 0xFFE27A);
    words->setBold(true);
    words->setFit(TextBox::Fit::shrink);
    words->setOutline(0x64183C, 3);
    words->setPosition((stageWidth - words->width()) / 2, title_->y());
    title_->setVisible(false);
    insertBelow(words.get(), title_);
}

void PokerView::addGain(const Gain& gain, double y) {
    if (gain.star) {
        gain.star->setScale(2);
        gain.star->setPosition(stageWidth / 2 - 20 - gain.star->width(), y + 50);
        add(gain.star);
    }
    prizes_ = add(Assets::picture("rprizes"));
    prizes_->setPosition((stageWidth - prizes_->width()) / 2, stageHeight - prizes_->height());
    auto* label = add(Assets::picture("rwExp"));
    label->setPosition(702, y + 30);
    double x = label->x() + label->width();
    auto text = [&](const std::string& words, Colour glow) {
        auto* box = add(make<TextBox>(200, 60, words, 50));
        box->setFont("AvenirNextCondensed-HeavyItalic");
        box->setBold(true);
        box->setFit(TextBox::Fit::shrink);
        box->setEffects(UITools::getDropShadowFilter(glow, 10));
        // Measured after the font is set. The pivot in the middle of the letters lets them grow
        // from there; x then moves on for the next text: letters 80 wide at x = 800 get their
        // centre at 840, and the next text starts at 900.
        const Rect letters = box->textBounds();
        box->setPivot(letters.x + letters.width / 2, 30);
        box->setPosition(x + letters.width / 2, label->y() + 45);
        box->setScale(0);
        tween(box, 1, ease::outBack).to(Prop::scale, 1);
        x += letters.width + 20;
    };
    text(std::to_string(gain.exp), 0xFFFF00);
    if (gain.vipExp > 0) text("+" + std::to_string(gain.vipExp), 0xFF0000);
}

void PokerView::addCards(int count) {
    for (int i = 0; i < count; ++i) {
        auto card = make<PokerItem>(i);
        card->name = "card" + std::to_string(i);
        const double height = card->height();
        card->setY((stageHeight - height) / 2 + 10 + i / ONE_LINE_CARD_NUM * (height + 10));
        card->setVisible(false);
        card->on(Event::tap).add(this, card->name, [this, i] { pick(i); });
        add(card);
        cards_.push_back(card);
        faceDown_.push_back(i);
    }
    // Sets x only, so it doesn't disturb the tween of y in play(). Six cards leave seven gaps:
    // with 1240 visible and cards 160 wide a gap is 280 / 7 = 40, and column 2 starts 440 from the
    // visible edge.
    followWindow(*this, [this] {
        const Rect seen = Assets::visible();
        for (const auto& card : cards_) {
            const double width = card->width(),
                         gap = (seen.width - ONE_LINE_CARD_NUM * width) / (ONE_LINE_CARD_NUM + 1);
            const int column = card->id % ONE_LINE_CARD_NUM;
            card->setX(seen.x + gap * (column + 1) + width * column);
        }
    });
}

void PokerView::play(int seconds) {
    if (timer_) timer_->start(seconds);
    for (const auto& card : cards_) {
        auto deal = [this, card = card.get()] {
            card->setVisible(true);
            auto& way = tween(card, 0.2).to(Prop::y, card->y() - rise);
            if (card == cards_.back().get()) way.onComplete(this, [this] { dealt_ = true; });
        };
        // The cards start 0.08 s apart: of six, the last starts at 0.4 s and arrives at 0.6 s, and
        // only then does pick() listen.
        after(0.08 * card->id, this, deal);
    }
}

bool PokerView::isFaceDown(int card) const {
    return std::find(faceDown_.begin(), faceDown_.end(), card) != faceDown_.end();
}

bool PokerView::mayTurn(int card) const {
    return card < ONE_LINE_CARD_NUM || VipManager::instance().getVipPowerTimes(VipManager::BT_TURN_CARD) > 0;
}

void PokerView::pick(int card) {
    if (!dealt_) return;
    if (!disableMsg.empty()) {
        Notifier::instance().toast(disableMsg);
    } else if (!isFaceDown(card)) {
        return;
    } else if (!mayTurn(card)) {
        toastByLang("vipTurnCardFailTip");
    } else if (draws_ <= 0) {
        Notifier::instance().toast(errorMsg_);
    } else if (asked_ < draws_) {
        // Open requests count against the draws: with 2 draws and 2 requests on their way, a third
        // tap does nothing and gives no message.
        ask(card);
    }
}

void PokerView::ask(int card) {
    // Before the signal: a listener may answer at once, and a second tap on this card must not ask
    // again.
    std::erase(faceDown_, card);
    ++asked_;
    clickPokerSignal.dispatch(card);
}

void PokerView::autoTurnCard() {
    if (faceDown_.empty()) return;
    drawsItself_ = true;
    const int seat = selfData().siteID;
    // A card that the server refuses would lose the draw.
    const auto last = std::find_if(faceDown_.rbegin(), faceDown_.rend(), [this](int card) { return mayTurn(card); });
    // With cards 1, 4 and 8 face down, seat 1 asks for 1; seat 0 finds its card gone and, without
    // VIP rights, skips 8 and asks for 4. If none is permitted, the last one is asked for all the
    // same.
    ask(isFaceDown(seat) ? seat : last != faceDown_.rend() ? *last : faceDown_.back());
}

void PokerView::overturnPoker(int card, const CardPrize* prize, Callback<> turned) {
    const bool isOwn = prize && prize->uid == selfData().uid;
    if (isOwn) asked_ = std::max(asked_ - 1, 0);
    if (card < 0 || card >= static_cast<int>(cards_.size())) {
        // The request is given back without costing a draw. Asking again ends at the latest when
        // faceDown_ is empty, since each request takes a card from it.
        if (isOwn && drawsItself_ && draws_ > asked_) autoTurnCard();
        return;
    }
    if (isOwn) --draws_;
    if (cards_[card]->isTurned() && !faceDown_.empty()) {  // two have reached for it: the second gets the next
        // Needs faceDown_ in ascending order. If card 3 is already turned and 1 and 5 are face
        // down, 5 gets the prize; if only 1 is left, the search wraps round to it.
        const auto next = std::upper_bound(faceDown_.begin(), faceDown_.end(), card);
        card = next != faceDown_.end() ? *next : faceDown_.front();
    }
    std::erase(faceDown_, card);
    cards_[card]->turn(prize, std::move(turned));
    if (prizes_) tween(prizes_, 0.3).to(Prop::alpha, 0);  // the panel that follows needs the place
}

}  // namespace solvane
