// The ant that stands for a player: dressed, animated, and a body on the map. Portraits all over the game are ants too.
//
//     Ref<Character> ant = CharacterFactory::checkOutCharacter(player.babySex);
//     ant->initData(player.getPropData());
#pragma once
#include "game/battle/icharacter.h"
#include "game/data/goodsdata.h"
#include "platform/skeleton/skeleton.h"
#include "platform/sound/sound.h"

namespace solvane {

class Character : public Group, public ICharacter {
  public:
    using Goods = std::vector<Ref<GoodsData>>;

    explicit Character(int sex);  // CharacterFactory makes them

    // ---- clothes. What has no place on an ant, or no picture, is logged and left out.
    void initData(const Goods& goods);  // what is worn now; the ant stands
    void wearById(int category, int frame);
    void wearWeapon(const Ref<GoodsData>& weapon);  // into its hand; none = empty hands
    const Ref<GoodsData>& wqGoods() const { return weapon_; }

    // ---- animations; a new one replaces the old
    void runAnimation();
    void standAnimation();
    void stoneAnimation();  // throws, raises shootSignal, stands
    void gunAnimation();    // fires, likewise
    void cryAnimation();
    void dieAnimation();  // only the soul and the tombstone stay, and fade
    Signal<> shootSignal;

    // ---- place and aim
    void reverse(int k);  // 1 = faces right, −1 = left
    bool facingRight() const { return scaleX() >= 0; }
    double angle = 15;      // of the shot: degrees, 0 = right, 90 = up
    double velocity = 0;    // of the next shot, points a frame
    void setFiringPoint();  // here
    Point firingPoint() const { return firing_ ? *firing_ : centre(); }
    double centerY() const { return y() - AntBody::charHeight / 2; }
    int sex() const { return sex_; }
    std::string badState;  // "", "palsy", "chain"

    // A still copy without weapon and shadow, for boxes and profiles.
    Ref<Character> avatar() const;

    SkeletonFigure* armature() const { return figure_.get(); }  // none after death
    void setCtrl(ICharacterCtrl* ctrl) { ctrl_ = ctrl; }

    // ---- ICharacter
    ICharacterCtrl* icharacterCtrl() const override { return ctrl_; }
    Node& node() override { return *this; }
    Point position() const override { return {x(), y()}; }
    void moveTo(Point feet) override { setPosition(feet.x, feet.y); }
    Rect bitmapRectangle() const override { return {x(), y(), AntBody::boxWidth, AntBody::boxHeight}; }
    bool hitMap(int x, int y, const Terrain& map) const override { return AntBody().hitMap(x, y, map); }
    bool struckBy(Point p) const override { return AntBody::struckAt(p, position(), rotation(), facingRight()); }

    void dispose() override;

  private:
    Bone* bone(std::string_view name);
    void undress();
    void wear(std::string_view name, int category, int frame);
    void put(Bone* bone, std::string_view part, int category, int picture);
    void wearWings(int category, int frame);
    void shoot(std::string_view animation);
    void onAnimationEnd();
    Point centre() const { return {x(), centerY()}; }

    int sex_;
    Ref<SkeletonFigure> figure_;
    ICharacterCtrl* ctrl_ = nullptr;
    Goods goods_;
    Ref<GoodsData> weapon_;
    std::optional<Point> firing_;
    bool shooting_ = false;
    Ref<Channel> steps_;  // the sound of its walk
};

struct CharacterFactory {
    static Ref<Character> checkOutCharacter(int sex = 0);  // 0 boy, else girl
};

}  // namespace solvane
