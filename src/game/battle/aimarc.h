// The angles between which an ant aims, and its aim. This is the rule; the picture is drawn by a subclass.
#pragma once
#include "game/battle/core/weapons.h"
#include "platform/base/owner.h"
#include "platform/base/ref.h"
#include "platform/client.h"

namespace solvane {

class CharacterCtrl;

class AimArc : public Owner, public RefCounted {
  public:
    explicit AimArc(CharacterCtrl& ctrl);  // takes the range of the ant's weapon; aims at its middle

    // Degrees above the ant's forward direction. Kept as given, so it can run past its bounds; the ant aims within.
    // Writing it turns the ant's aim at once.
    double angle() const { return angle_; }
    void setAngle(double degrees);
    double minAngle() const { return range_.least; }
    double maxAngle() const { return range_.most; }
    double shownAngle() const;  // within the bounds

    void changeWeapon();        // takes the range of the ant's weapon again
    void changeToPlaneAngle();  // that of a paper plane; the aim stays
    virtual void setVisible(bool /*visible*/) {}

  protected:
    virtual void rangeChanged() {}  // draw the sector; not called by the constructor
    virtual void angleChanged() {}  // turn the pointer; not called by the constructor
    CharacterCtrl& ctrl() { return ctrl_; }

  private:
    void takeRange();
    void aim();  // the ant's slope changes its shot, so this runs all the time

    CharacterCtrl& ctrl_;
    AngleRange range_;
    double angle_ = 0;
};

// Which buttons of the direction pad are held. The pad writes it and raises "moveControl" with a PadMove on the game's
// event board.
struct DirectionKeys {
    enum Direction { UP, DOWN, LEFT, RIGHT };
    static DirectionKeys& instance() { return Client::of<DirectionKeys>(); }
    bool held[4] = {};
};
struct PadMove {
    bool start = true;  // else the button was let go
    int direction = 0;  // DirectionKeys::Direction
};
// "useSKill" carries it: the picker asks for a skill. "useSkillComplete" answers with a SkillUsed.
struct SkillWish {
    int skillId = 0;
};
struct SkillUsed {
    int ep = 0;  // action points left
    int id = 0;
};

}  // namespace solvane
