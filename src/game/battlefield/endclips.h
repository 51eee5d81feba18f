// What closes a fight: a clip in the middle of the stage, then the result.
#pragma once
#include <string>
#include <vector>

#include "game/battle/character.h"
#include "platform/tween/pictureanimation.h"

namespace solvane {

// Victory or defeat. Its pivot is its middle.
class EndClip : public Group {
  public:
    static Ref<EndClip> of(bool win);  // a WinClip or a LostClip
    void play(int loops = 1);          // once, when it is on the stage
    Signal<> completeSignal;           // all loops are over

  protected:
    explicit EndClip(bool win);
    Ref<Picture> glow_, ground_;
    std::vector<Ref<PictureAnimation>> rays_;  // the first one counts the loops

  private:
    void begin();
    int loops_ = 0;
};

class WinClip : public EndClip {
  public:
    WinClip();
};

class LostClip : public EndClip {
  public:
    LostClip();
};

// The dark ground of the views that close a fight, a little larger than the stage.
Ref<Picture> nightGround();

// The whole stage: the own ant, what the player has gained, and the table of both sides.
class ResultView : public Group {
  public:
    explicit ResultView(bool win = true);  // with its music

    struct Row {
        std::string name;
        int level = 0, exp = 0;
    };
    // In all, fight, partner, event, union.
    void setData(const std::array<int, 5>& numbers, const std::vector<Row>& own, const std::vector<Row>& others);
    void play(double seconds = 3);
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
