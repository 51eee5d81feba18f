/*
 * Gives the fight its concrete pictures, controls, loadout and reports. useBattleViews() registers
 * one implementation for each of three interfaces with the current client, so code that knows only
 * BattleViews, BattleLoadout or FightReports ends up in the classes here or in CarriedLoadout. The
 * reports hold no state and pass straight on to Remoting.
 */
#include "game/battlefield/views.h"

#include "game/battlefield/endclips.h"
#include "game/battlefield/hud.h"
#include "game/battlefield/loadout.h"
#include "game/gateway/remoting.h"
#include "game/shell/assets.h"

namespace solvane {
namespace {

constexpr double angerSeconds = 2;

class GameViews : public BattleViews {
  public:
    Ref<Group> makeUILayer() override { return make<BtUILayer>(); }
    Ref<AimArc> makeAimArc(CharacterCtrl& ctrl) override { return make<BtCharcterCtrlCircle>(ctrl); }
    Ref<Node> makeHpNumber(Point start, int value, bool isBomb) override {
        return make<dropHpView>(start, value, isBomb);
    }
    Ref<Node> makePropIcon(int id) override {
        constexpr double share = 0.7;  // of the plate
        auto icon = make<Group>();
        const auto* plate = icon->add(Assets::picture("jndbox"));
        auto* prop = icon->add(Assets::picture("fightgoods" + std::to_string(id)));
        prop->setWidth(share * plate->width());
        // Copies the horizontal scale, so the picture keeps its proportions at the new width.
        prop->setScaleY(prop->scaleX());
        // Both offsets come from the plate's width: on a plate 100 wide the prop is 70 wide and
        // starts at 15, 15.
        prop->setPosition((1 - share) / 2 * plate->width(), (1 - share) / 2 * plate->width());
        return icon;
    }
    void playAnger(Group& world, Callback<> done) override {
        auto* clip = world.add(make<AngerClip>());
        // The callback goes along with the clip's removal, so whoever waits for it goes on only
        // after the two seconds.
        after(angerSeconds, clip, [clip, done] { clip->remove(done); });
    }
    void playEnd(Group& world, bool win, Callback<> done) override {
        world.add(make<EndClip>(win))->play(std::move(done));
    }
};

class GatewayReports : public FightReports {
  public:
    void gameLog(const std::string& text) override { Remoting::instance().gameLog(text); }
    void useBTProp(int id) override { Remoting::instance().useBTProp({id}); }
    void apkPromo(int type) override { Remoting::instance().apkPromo(type); }
};

}  // namespace

void useBattleViews() {
    Client& client = Client::current();
    client.use<BattleViews>(std::make_unique<GameViews>());
    client.use<BattleLoadout>(std::make_unique<CarriedLoadout>());
    client.use<FightReports>(std::make_unique<GatewayReports>());
}

}  // namespace solvane
