// What floats over an ant and follows it: health, name, VIP level, angle, the marker of whose turn it is, props in use.
#pragma once
#include "game/battle/characterctrl.h"

namespace solvane {

class CharacterViews : public Owner {
  public:
    CharacterViews(CharacterCtrl& ctrl, BattleScene& scene, int hp);
    ~CharacterViews() override;

    void setHp(int hp);
    void setAlive(bool alive);  // the dead have nothing over them
    void showVip(int level);
    void showAngle(bool show) { angle_->setVisible(show); }
    void updateHpBarPos();  // once a frame

    // An extra bar over the health's; none takes it away.
    void setPowerBar(const Ref<HpBar>& bar);

    void showFocus(bool show);

    void playProp(int id);  // the icon of the prop joins the row behind the ant's head
    void clearProps();

    // A glow round the ant.
    void playAnger(Callback<> done);
    void showWeapon(const GoodsData& weapon);  // rises and fades
    void setBadState(std::string_view type);   // "palsy", "chain"; anything else takes its mark away

    void dispose() override;

  private:
    Character& ant() { return *ctrl_.character(); }
    void onPropPlayed(int id);
    void placeName(Point at);
    std::optional<Rect> takenByOthers() const;
    void placeFocus();
    void placeAngle();
    bool isNameUnderPad() const;
    void placeNameBesideBars();
    double shownPropsFrom(double width);

    CharacterCtrl& ctrl_;
    BattleScene& scene_;
    Ref<HpBar> hpBar_, powerBar_;
    Ref<TextBox> name_, angle_;
    Ref<Picture> vip_, focus_, badState_;
    Ref<Group> props_;
    Ref<PictureAnimation> glow_;
    int icons_ = 0, bob_ = 0, bobStep_ = 2;
};

}  // namespace solvane
