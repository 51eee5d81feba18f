// Trails and sparks.
#pragma once
#include <string_view>
#include <vector>

#include "platform/display/node.h"
#include "platform/tween/clocked.h"

namespace solvane {

struct Range {
    double least = 0, most = 0;
};

// See "Particles" in res/FORMATS.md.
struct ParticleStyle {
    double rate = 30;           // a second
    Range life{0.5, 0.5};       // seconds
    Range speed;                // points a second, in any direction
    Range spin;                 // degrees a second
    double gravity = 0;         // points a second², negative rises
    double size[2] = {10, 10};  // points, at birth and at death
    double alpha[2] = {1, 0};   // at birth and at death
    std::vector<Colour> colours{0xFFFFFF};

    // What is missing or of the wrong kind keeps its default; text that is no JSON gives all defaults and is logged.
    static ParticleStyle parse(std::string_view json);
};

// Particles leave at the emitter's place in this node's own points and stay behind when it moves on. So the node rests
// in the layer where the trail lies, and setEmitter() follows the shell. Moves while it is on a clock (joinClock).
class ParticleEmitter : public Node, public Clocked {
  public:
    ParticleEmitter(ParticleStyle style, Ref<Texture> texture);

    void start();  // from where the emitter is at the next step
    void pause();  // no new particles; those that are out live on
    void setEmitter(double x, double y);
    void clear();
    int count() const { return static_cast<int>(particles_.size()); }

    void advance(double seconds) override;
    Rect ownBounds() const override;
    Node* hit(Point, bool) override { return nullptr; }
    void draw(Painter& painter) override;
    void dispose() override;

  private:
    struct Particle {
        double x, y, speedX, speedY, rotation, spin, age, life;
        Colour colour;
    };
    void emit(double x, double y, double age);

    ParticleStyle style_;
    Ref<Texture> texture_;
    std::vector<Particle> particles_;
    std::vector<Corner> corners_;
    Point at_, before_;
    double due_ = 0;  // particles owed
    bool emitting_ = false;
    bool fresh_ = true;  // no way lies behind the emitter
};

}  // namespace solvane
