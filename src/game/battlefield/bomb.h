// The anger gauge, and the show of the shot that it pays for.
#pragma once
#include "platform/display/node.h"
#include "platform/tween/pictureanimation.h"

namespace solvane {

class Sector;

// Fills clockwise from the top. Burns when it is full.
class Bomb : public Group {
  public:
    Bomb();
    ~Bomb() override;
    void setValue(int value);  // 0 … 100
    Rect ownBounds() const override { return ring_->ownBounds(); }

  private:
    void fill(int wedges);

    Ref<Picture> ring_;
    Ref<Group> filling_;
    Ref<Sector> shape_;  // what of the filling is seen
    Ref<PictureAnimation> fire_;
    int wedges_ = 0;
};

// Covers the whole stage from the moment it is on it.
class AngerClip : public Group {
  public:
    AngerClip();
    void remove(Callback<> done);  // fades, ends, then calls

  private:
    struct Riser {  // what flies upwards
        Ref<Picture> picture;
        double start, speed;
    };
    void addFire(Group& layer);
    void addLines(Group& layer);
    void addStones(Group& back, Group& front);
    void addLightning(Group& back, Group& front);
    void frame(double seconds);
    void begin();
    void rise();

    Ref<Picture> shade_, figure_;
    std::vector<Ref<PictureAnimation>> flames_;
    std::vector<Riser> stones_, lines_;
    double sinceJitter_ = 0;
    int jitter_ = 1;
    bool begun_ = false;
};

}  // namespace solvane
