// Coming back to life in a copy, alone or against a boss: the question with its price, the request to the copy server,
// and the countdown after a loss. The world has one, and only puts the new ant in place:
//
//     ReliveControl relive_{*this, ReliveControl::bossCopy};  // a member
//
//     relive_.reliveSignal.add(this, [this](std::optional<Point> at) { reopen(); … });
//     controls()->reliveSignal.add(&relive_, &ReliveControl::showReliveDlg);
//     relive_.askFreeRelives();  // once the copy server has let the player in
//
// What fails (too few coins, a refusal, no answer) is told by a toast, and the countdown goes on. A life that is
// granted later still counts, for as long as the ant lies there.
#pragma once
#include <optional>

#include "game/battle/gameworld.h"
#include "game/copies/countdowntimer.h"
#include "game/net/messages/boss.h"
#include "game/ui/paidstep.h"

namespace solvane {

class ReliveControl : public Owner {
  public:
    static constexpr int RELIVE_KESTU_COIN = 5;  // the first relive's price; each one, also a free one, adds as much
    enum Kind { bossCopy = 1, singleCopy = 2 };  // as the copy server numbers them
    ReliveControl(GameWorld& world, Kind kind) : world_(world), kind_(kind) {}

    static bool isOffered();  // one version of the app has no relive buttons
    static void askFreeRelives();
    void showReliveDlg();  // nothing while a request is open
    bool isOpen() const { return life_.isOpen(); }
    // It has been granted and paid, and the countdown is gone. The server says where, in a boss copy only.
    Signal<std::optional<Point>> reliveSignal;

    void startCountdown(Callback<> onEnd);  // ten seconds, over the world, which lies in the dark
    void stopCountdown();

  private:
    int price() const { return (world_.playerReliveCount + 1) * RELIVE_KESTU_COIN; }
    void request();
    void pay();
    void onFreeRelive(const fromCopy::UseFreeRelive& reply);
    void onReliveInNormal(const fromCopy::ReliveInNormal& reply);
    void onReliveInBossRoom(const fromCopy::ReliveInBossRoom& reply);
    void decided(bool isGranted);

    GameWorld& world_;
    Kind kind_;
    Ref<CountDownTimer> countdown_;
    PaidStep life_{{this, &ReliveControl::decided}};
    std::optional<Point> at_;
    bool isFree_ = false;
};

}  // namespace solvane
