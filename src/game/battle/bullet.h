// A shell in flight. It moves once a frame, lands, and tells where and whom it has hit.
//
//     Ref<Bullet> shell = make<Bullet>(ctrl, factsOf(BulletKind::grenade), skin);
//     shell->id = 0;
//     shell->init(from, angle, speed, 65);
//     scene.getGameLayer().add(shell);
//     shell->start();
#pragma once
#include <map>

#include "game/battle/core/flight.h"
#include "game/battle/core/records.h"
#include "game/battle/core/weapons.h"
#include "game/battle/icharacter.h"
#include "platform/client.h"
#include "platform/tween/pictureanimation.h"

namespace solvane {

class BattleScene;
class ParticleEmitter;

// Takes a trail off the scene, back to the others.
void giveBackTrail(const Ref<ParticleEmitter>& trail);

class Bullet : public Group, public Clocked {
  public:
    Bullet(ICharacterCtrl& shooter, const BulletFacts& facts, int skin = 0);  // the facts outlive it
    ~Bullet() override;

    int id = 0;
    // Degrees, 0 = right, 90 = up; points a frame. Hidden and harmless within `guard` points of the start.
    void init(Point from, double angle, double speed, double guard = 0);
    void start();
    void stop();

    bool isOf(const ICharacterCtrl& ctrl) const { return shooter_.get() == &ctrl; }

    Signal<Landing&> slottingCompleteSignal;  // once, when it stops
    Signal<> blowoutCompleteSignal;           // once, when it has gone

    void advance(double seconds) override;
    void dispose() override;

  private:
    BattleScene& scene();
    Ref<Node> makePicture() const;
    void build();
    void fly();
    void turn();
    void fadeInGround();
    void test();
    bool strikesForShooter(bool strikesHere);
    bool isHitObject(ICharacter& body) const;
    bool myHitTest();  // struck somebody
    bool hitMap();
    bool hitsLight();
    void shockCharaters();  // whom the blast reaches
    void recodeHitArr(ICharacter& victim, bool spill);
    void blow();
    void slotting();                // cuts the crater and tells the landing
    void land(Landing::Kind kind);  // raises slottingCompleteSignal
    void playBlast();
    void end();  // it has gone
    void fail(const char* why);
    void letTrailGo(double seconds);

    Ref<ICharacterCtrl> shooter_;
    const BulletFacts& facts_;
    int skin_;
    Shape model_;  // with which it touches the ground
    Flight flight_;
    Ref<Node> picture_;
    Ref<PictureAnimation> blast_;
    Ref<ParticleEmitter> trail_;
    double baseScale_ = 0.2;
    HitRows hits_;
    std::vector<ICharacter*> struck_;
    bool started_ = false, landed_ = false;
};

// Where other players' shells have landed, as their clients or the server say.
class BulletSlottingManager {
  public:
    static BulletSlottingManager& instance() { return Client::of<BulletSlottingManager>(); }
    static constexpr int mostShells = 64;                // of a turn: far more than its props can fire
    void addBulletData(Point at, int id, int seat);      // replaces one of the same id
    const Point* getBulletData(int id, int seat) const;  // or none
    bool hasData(int seat) const;
    void clear(int seat);  // its turn begins: ids start anew

  private:
    std::map<int, std::map<int, Point>> landings_;  // by seat and id
};

}  // namespace solvane
