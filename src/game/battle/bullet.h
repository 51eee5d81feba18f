// A shell in flight. It moves once a frame, lands, and tells where and whom it has hit.
//
//     Ref<Bullet> shell = make<Bullet>(ctrl, BulletKind::grenade, skin);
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
#include "platform/tween/pictureanimation.h"

namespace solvane {

class BattleScene;
class ParticleEmitter;

// Takes a trail off the scene, back to the others.
void giveBackTrail(const Ref<ParticleEmitter>& trail);

class Bullet : public Group, public Clocked {
  public:
    Bullet(ICharacterCtrl& shooter, BulletKind kind, int skin = 0);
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

  protected:
    // For shells of other folders, which bring their own picture and rules.
    struct Own {
        int size = 14, bombRange = 140;  // points
        bool spins = false;
        double scale = 0;  // of its picture; 0: fitted into its size
        bool trail = false;
    };
    Bullet(ICharacterCtrl& shooter, Own facts);
    virtual Ref<Node> makePicture();
    virtual Ref<PictureAnimation> initBlowoutAnimation();  // placed and scaled; none: it goes at once
    virtual bool isHitObject(ICharacter& body);            // the living
    virtual bool myHitTest();                              // struck somebody
    virtual void shockCharaters();                         // whom the blast reaches
    virtual bool hitMap();
    virtual void slotting();  // cuts the crater and tells the landing

    void land(Landing::Kind kind);  // raises slottingCompleteSignal
    ICharacterCtrl* shooter() const { return shooter_.get(); }
    void setModel(PixelBitmap model) { model_ = std::move(model); }  // with which it touches the ground
    BattleScene& scene();
    Flight flight_;

  private:
    void build();
    void fly();
    void turn();
    void test();
    bool hitsLight();
    void recodeHitArr(ICharacter& victim, bool spill);
    void blow();
    void playBlast();
    void end();  // it has gone
    void fail(const char* why);
    void letTrailGo(double seconds);

    Ref<ICharacterCtrl> shooter_;
    BulletKind kind_ = BulletKind::mallet;
    const BulletFacts* facts_ = nullptr;  // none for shells of other folders
    Own own_;
    int skin_ = 0;
    PixelBitmap model_;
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
    static BulletSlottingManager& instance();
    struct Relayed {
        Point at;
        int id = 0;
        HitRows hits;
    };
    static constexpr int mostShells = 64;                  // of a turn: far more than its props can fire
    void addBulletData(const Relayed& landing, int seat);  // replaces one of the same id; raises shootStartSignal
    const Relayed* getBulletData(int id, int seat) const;  // or none
    bool hasData(int seat) const;
    void clear(int seat);  // its turn begins: ids start anew
    void clear();
    Signal<int> shootStartSignal;  // seat

  private:
    std::map<std::pair<int, int>, Relayed> landings_;
};

}  // namespace solvane
