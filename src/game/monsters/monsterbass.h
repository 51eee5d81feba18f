// The body of a monster or a boss: what is seen and heard of it, and what ground and shells meet. MonsterFactory makes
// them; health and attacks are their controller's. Its origin lies between its feet.
#pragma once
#include <string>
#include <vector>

#include "game/battle/icharacter.h"
#include "game/monsters/monsterdata.h"
#include "platform/display/node.h"
#include "platform/sound/sound.h"

namespace solvane {

class IMonsterCtrl;
class SkeletonFigure;
class TargetEffect;
struct ColourMatrix;
struct Launch;

// In place of a skeleton: pictures that show a status. Raises Event::complete when one has run to its end.
class Animation : public Group {
  public:
    virtual void playStatus(std::string_view /*status*/) {}
};

class MonsterBass : public Group, public ICharacter {
  public:
    MonsterData& data() { return data_; }

    // Plays it from its beginning, with its sound and its shell or effect. What the last status has still planned is
    // dropped.
    virtual void setStatus(std::string_view status);
    const std::string& status() const { return status_; }
    // A status has run to its end: a looping one every time round, an attack when its shell or effect has ended.
    Signal<const std::string&> animationCompleteSignal;

    void face(bool right);  // whichever way it is drawn
    void setMonsterColor(const std::vector<std::string_view>& bones, const ColourMatrix& colour);
    void setCtrl(IMonsterCtrl* ctrl) { ctrl_ = ctrl; }
    void setCanHit(bool canHit) { canHit_ = canHit; }
    SkeletonFigure* armature() const;  // none of eyes and eggs

    // ---- ICharacter
    ICharacterCtrl* icharacterCtrl() const override;
    Node& node() override { return *this; }
    Point position() const override { return {x(), y()}; }
    void moveTo(Point feet) override { setPosition(feet.x, feet.y); }
    Rect bitmapRectangle() const override;
    bool canHit() const override { return canHit_; }
    bool hitMap(int x, int y, const Terrain& map) const override;
    bool struckBy(Point p) const override;

    void dispose() override;

  protected:
    // `figure` is a SkeletonFigure or an Animation.
    MonsterBass(const Ref<Group>& figure, const MonsterData& data, bool isDrawnFacingRight);

    virtual std::string_view labelOf(std::string_view status) const { return status; }  // of its animation
    virtual std::string_view soundOf(std::string_view /*status*/) const { return ""; }
    virtual void onAnimationComplete() { report(); }

    void report();                                  // the status has run to its end
    Callback<> whileItLasts(Callback<> action);     // does nothing once there is another status
    void later(double seconds, Callback<> action);  // likewise
    // These report the status when what they have started has ended.
    void fire(const Launch& launch);
    void showOnTarget(const Ref<TargetEffect>& effect);
    virtual void shootComplete() { report(); }

    IMonsterCtrl* ctrl() const { return ctrl_; }  // none of a mere picture
    ICharacter* target() const;                   // or none
    void follow(Node& node);                      // the camera does, and fingers don't move it

  private:
    void playActSound();
    void stopActSound();

    MonsterData data_;
    Ref<Group> figure_;
    Shape bitmapModel_;  // with which it stands on the ground
    IMonsterCtrl* ctrl_ = nullptr;
    std::string status_;
    int statuses_ = 0;  // set so far
    Ref<Channel> channel_;
    bool isDrawnFacingRight_, canHit_ = true;
};

}  // namespace solvane
