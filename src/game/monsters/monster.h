// The body of a monster that is no boss. Its species says which way it is drawn, how it sounds and what it throws.
#pragma once
#include "game/monsters/monsterbass.h"

namespace solvane {

struct SpeciesFacts;

class Monster : public MonsterBass {
  public:
    // `figure` is a SkeletonFigure or an Animation.
    Monster(const Ref<Group>& figure, const MonsterData& data);
    void setStatus(std::string_view status) override;

  protected:
    std::string_view labelOf(std::string_view status) const override;
    std::string_view soundOf(std::string_view status) const override;
    void onAnimationComplete() override;
    void shootComplete() override;

  private:
    void curse();

    const SpeciesFacts& species_;
    bool isEye_;
    bool awaitsShot_ = false;  // the status ends with what it has thrown, not with its animation
};

}  // namespace solvane
