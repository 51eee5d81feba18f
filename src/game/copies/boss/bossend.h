// How a boss fight ends. A win brings a grade and cards, a loss a countdown, during which anybody's relive opens the
// fight again. Both lead back to the team's room.
#pragma once
#include <vector>

#include "game/battlefield/pokerview.h"
#include "game/copies/relivecontrol.h"
#include "game/net/messages/boss.h"

namespace solvane {

class BossWorld;

class BossEnd : public Owner {
  public:
    explicit BossEnd(BossWorld& world);
    static int getGrade(double seconds);  // stars for a fight that was won in this time

    void start();                                  // the world has its controls
    void offerRelive(bool offered);                // by their button
    void told(const fromCopy::GameOver& end);      // the fight is over two seconds later
    void grade();                                  // it is, and won
    void show(bool win);                           // its clip has been played
    void onCard(const fromCopy::LuckyDraw& card);  // anybody's; it waits for the cards of a win
    void goOn();  // somebody has relived: a loss is taken back, also one that is only told

  private:
    void showCards();
    void showLoss();
    void backToRoom();

    BossWorld& world_;
    ReliveControl relive_;
    enum class Result { open, won, lost } result_ = Result::open;
    int pending_ = 0;  // the delayed call that ends the fight
    int winExp_ = 0, starNum_ = 0;
    Ref<PokerView> pokerView_;
    std::vector<fromCopy::LuckyDraw> earlyCards_;
    Ref<Node> tips_;
};

}  // namespace solvane
