// What the local player walks, aims and fires with. Bar and pad wrap groups of the fight's layout.
#pragma once
#include "game/battle/aimarc.h"
#include "game/ui/buttons.h"
#include "game/ui/views.h"

namespace solvane {

class IGameWorld;
class Sector;

// Holding "shootBtn" fills the bar and empties it again, once; letting go fires.
class BtControlBar : public EasyFunctions {
  public:
    static constexpr double KEDU = 100;  // of a shot with a full bar, points a frame

    BtControlBar(Ref<Group> bar, IGameWorld& world);  // the world outlives it
    void setVisible(bool visible);

  private:
    void touched(TouchEvent& event);
    void press();
    void fire();
    void frame();
    void remember(double share);  // of the bar; a mark stands at its end

    IGameWorld& world_;
    Ref<FashionButton> button_;
    Ref<Picture> power_, memory_;  // now; of the last shot
    double width_ = 0, charge_ = 0, step_ = 0;
    bool charging_ = false, held_ = false;
};

// Left and right walk, up and down aim: it keeps DirectionKeys and raises "moveControl".
class NewDirectionControl : public EasyFunctions {
  public:
    explicit NewDirectionControl(Ref<Group> pad);
    Button* button(DirectionKeys::Direction direction) const;

  private:
    void touched(TouchEvent& event, int direction);
};

// The aim and its range, drawn behind the ant.
class BtCharcterCtrlCircle : public AimArc {
  public:
    explicit BtCharcterCtrlCircle(CharacterCtrl& ctrl);
    ~BtCharcterCtrlCircle() override;
    void setVisible(bool visible) override;
    void dispose() override;

  protected:
    void rangeChanged() override;
    void angleChanged() override;

  private:
    void drawRim();
    Ref<Group> view_, rim_;
    Ref<Sector> sector_;
    Ref<Picture> pointer_;
};

}  // namespace solvane
