// What a won stage brings, its stars among it: it is asked of the gateway, goes into the player's record and bag, and
// is shown on cards.
#pragma once
#include <vector>

#include "game/battlefield/pokerview.h"
#include "game/data/copylist.h"
#include "game/ui/waiting.h"

namespace solvane {

class CopyPrize : public Owner {
  public:
    static int getGrade(double seconds) { return seconds < 90 ? 3 : seconds < 150 ? 2 : 1; }

    // What is paid for a stage counts it as won, too.
    void ask(const Ref<CopyDetailData>& stage, int stars);
    // Deals the cards over `screen` as soon as the prize is known. `turned` follows the last of them; when there is no
    // prize to be had, a toast and `turned` are all. With a prize of nothing `empty` is called instead, after a while.
    void show(Group& screen, Callback<> turned, Callback<> empty);

  private:
    struct Won {
        int winExp = 0, vipExp = 0;
        std::vector<CardPrize> prizes;
    };
    static Won book(const Value& reply, CopyDetailData& stage, int stars);  // into the player's record and bag
    void take(const Won& won);
    void refuse();
    void fail();
    void deal();
    void turnInAutoFight();
    void showPoker(int card);

    enum class State { asked, known, failed } state_ = State::asked;
    int starNum_ = 0;
    Won won_;
    std::size_t turnOverCount_ = 0;
    Group* screen_ = nullptr;  // from show() on
    PokerView* pokerView_ = nullptr;
    Callback<> turned_, empty_;
    Waiting waiting_{"copyPrizeFail"};
};

}  // namespace solvane
