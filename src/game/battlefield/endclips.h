// What closes a fight: a clip in the middle of the stage, then the result.
#pragma once
#include <string>
#include <vector>

#include "game/battle/character.h"
#include "platform/tween/pictureanimation.h"

namespace solvane {

// Victory or defeat, in the middle of the stage.
class EndClip : public Group {
  public:
    explicit EndClip(bool win);
    void play(Callback<> done);  // once, when it is on the stage: twice, then it goes

  private:
    void begin();
    void end();

    Ref<Picture> glow_;
    std::vector<Ref<PictureAnimation>> rays_;  // the first one counts the loops
    Callback<> done_;
    int loops_ = 2;
};

// The dark ground of the views that close a fight, a little larger than the stage.
Ref<Picture> nightGround();

// The whole stage: the own ant, what the player has gained, and the table of both sides.
class ResultView : public Group {
  public:
    explicit ResultView(bool win);  // with its music

    struct Row {
        std::string name;
        int level = 0, exp = 0;
    };
    // In all, fight, partner, event, union.
    void setData(const std::array<int, 5>& numbers, const std::vector<Row>& own, const std::vector<Row>& others);
    void play(double seconds);
    Signal<> completeSignal;

  private:
    void buildVictory();
    void buildDefeat();
    void addAnt(double x);
    void addRows(const std::vector<Row>& rows, double x);

    bool win_;
    Ref<Group> top_, bottom_;
    Ref<Picture> labels_;
    std::vector<Ref<Picture>> glows_;
    Ref<PictureAnimation> rain_;
    Ref<Character> ant_;
};

}  // namespace solvane
