// Coming back to life in a copy, alone or against a boss: the question with its price, the request to the copy server,
// and the countdown after a loss, which stands still meanwhile. The world has one, and only puts the new ant in place:
//
//     ReliveControl relive_{*this, ReliveControl::bossCopy};  // a member
//
//     relive_.reliveSignal.add(this, [this](Point at) { reopen(); reliveSelfPlayer(at, health); });
//     controls()->reliveSignal.add(&relive_, &ReliveControl::showReliveDlg);
//     relive_.askFreeRelives();  // once the copy server has let the player in
//
// What fails (too few coins, a refusal, no connection, no answer) is told by a toast, and the countdown goes on.
#pragma once
#include "game/battle/gameworld.h"
#include "game/copies/countdowntimer.h"
#include "game/ui/waiting.h"

namespace solvane {

class ReliveControl : public Owner {
  public:
    static constexpr int RELIVE_KESTU_COIN = 5;  // the first relive's price; each one, also a free one, adds as much
    enum Kind { bossCopy = 1, singleCopy = 2 };  // as the copy server numbers them
    ReliveControl(GameWorld& world, Kind kind) : world_(world), kind_(kind) {}

    static bool isOffered();  // one version of the app has no relive buttons
    void askFreeRelives();
    void showReliveDlg();  // nothing while a request is open
    // It has been granted and paid, and the countdown is gone. The point is the server's, in a boss copy only.
    Signal<Point> reliveSignal;

    void startCountdown(Callback<> onEnd);  // ten seconds, over the world
    void stopCountdown();

    void dispose() override;  // the world does, when it goes: an open request leads to nothing

  private:
    int price() const { return (world_.playerReliveCount + 1) * RELIVE_KESTU_COIN; }
    void setPause(bool paused);
    void request();
    void requestFree();
    void answered(bool granted, int balance, Point at);
    void relive(Point at);
    void fail(std::string_view key);  // "": the player has been told

    GameWorld& world_;
    Kind kind_;
    Ref<CountDownTimer> countdown_;
    Waiting waiting_{"vipReliveFail"};
    Owner request_;  // of its answers
    bool paused_ = false;
};

}  // namespace solvane
