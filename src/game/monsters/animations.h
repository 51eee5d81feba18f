// The monsters that have no skeleton. Their origin is their middle.
#pragma once
#include "game/monsters/monsterbass.h"
#include "platform/tween/pictureanimation.h"

namespace solvane {

// A flying eye. All but its attack looks like standing, and ends with a beat of its wings.
class EyeAnimation : public Animation {
  public:
    EyeAnimation();
    void playStatus(std::string_view status) override;

  private:
    PictureAnimation* addClip(std::string_view frames);
    PictureAnimation *stand_, *attack_;
};

// An egg that glows and sparkles, whatever its status.
class Eggs : public Animation {
  public:
    static constexpr int kinds = 6;
    explicit Eggs(int type = 1);

  private:
    void pulse();
    Picture* glow_;
};

}  // namespace solvane
