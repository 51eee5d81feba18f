// The controls and boxes that lie over a fight, as the fight itself uses them.
#pragma once
#include "platform/base/signal.h"
#include "platform/display/node.h"

namespace solvane {

class Character;
class IGameWorld;

// Made by BattleViews::makeUILayer. Each does nothing by itself, so a fight runs without its controls too.
class IBtUILayer {
  public:
    virtual void setGameWorld(IGameWorld* /*world*/) {}

    bool disable() const { return disable_; }
    virtual void setDisable(bool disable) { disable_ = disable; }  // hides the controls

    // The anger gauge, 0 … fullGauge; what goes beyond is cut, and so are fractions.
    static constexpr int fullGauge = 100;
    int bombValue() const { return bombValue_; }
    virtual void setBombValue(double value);
    void addBombValue(double more) { setBombValue(bombValue() + more); }
    void fireBomb();  // the full gauge, for the shot of this turn

    virtual void addChar(int /*seat*/, int /*team*/, Character& /*ant*/, int /*allHp*/) {}
    virtual void clearCharBySiteID(int /*seat*/) {}
    virtual void updateCharHP(int /*seat*/, int /*hp*/) {}
    virtual void updateRound(int /*seat*/) {}  // whose turn it is
    virtual void restartMinute() {}            // a stage's countdown, where there is one

    Signal<> bombSignal;       // the full gauge was fired
    Signal<> onPassBtnSignal;  // the turn is given away

  protected:
    ~IBtUILayer() = default;

  private:
    int bombValue_ = 0;
    bool disable_ = false;
};

}  // namespace solvane
