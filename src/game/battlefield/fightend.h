// The end of a fight on a battle server: clip, result, cards, and the way back to the room.
#pragma once
#include <map>

#include "game/battlefield/pokerview.h"
#include "game/net/messages/fight.h"

namespace solvane {

class FightEnd : public Owner {
  public:
    struct Plan {
        std::vector<int> missions, missionsOfVictory;  // codes that are reported
        bool mayDraw = false;                          // an own shot has hurt somebody else
        bool isOnlyClip = false;                       // no result and no cards
        Callback<> leave;                              // all is over
    };
    // Shows itself on `screen`, which outlives it. The plan is asked for after the first second.
    FightEnd(Group& screen, std::function<Plan()> plan) : screen_(screen), ask_(std::move(plan)) {}
    ~FightEnd() override { FightEnd::dispose(); }

    // Counts for missions what the server has counted when it told the end. Once.
    void count(const fromBattle::GameOver& record);
    // Once; a second call changes nothing. Touches reach nothing until the result is shown.
    void start(const fromBattle::GameOver& record);
    bool started() const { return started_; }
    Signal<> resultSignal;  // the result opens; the cards follow in five seconds
    // Cards that come before the view is there wait for it.
    template <class Result>
    void onLuckyDraw(const Result& result) {
        turn(result.cardNum, CardPrize::of(result));
    }
    PokerView* cards() const { return cards_.get(); }

    void dispose() override;

  private:
    void playWinOrLostMC();
    void showResultView();
    void rewardPoker();
    void turn(int card, CardPrize prize);
    void onTimeOver();

    Group& screen_;
    std::function<Plan()> ask_;
    Plan plan_;
    fromBattle::GameOver record_;
    std::map<std::uint32_t, std::string> names_;  // of all who have fought, also when they have left since
    std::vector<std::pair<int, CardPrize>> waiting_;
    Ref<PokerView> cards_;
    bool counted_ = false, started_ = false, won_ = false;
};

}  // namespace solvane
