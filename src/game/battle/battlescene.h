// Map, layers and camera of a fight, and what fingers do to them. Every battle world has one.
//
// The game layer holds, bottom to top: background, mapBackCharatersLayer, map, the light of map 208, charatersBGLayer,
// charatersLayer, ctrlInfoLayer, then shells, numbers and effects as they are added. One unit is one pixel of the map.
#pragma once
#include <memory>
#include <vector>

#include "game/battle/btmap.h"
#include "game/battle/camerafocus.h"
#include "game/battle/icharacter.h"
#include "game/ui/dlgmark.h"

namespace solvane {

class BattleScene : public Owner {
  public:
    // The map's pictures have been loaded into Assets::btAsset(). Adds the game layer to the world.
    BattleScene(Group& world, int mapId);
    ~BattleScene() override;

    Group& getGameLayer() { return *gameLayer_; }
    Group& ctrlInfoLayer() { return *info_; }              // what hangs over combatants: bars, names, marks
    Group& charatersBGLayer() { return *behind_; }         // effects behind them
    Group& charatersLayer() { return *characters_; }       // children are ICharacters
    Group& mapBackCharatersLayer() { return *backmost_; }  // what stands behind the ground
    BtMap& getMap() { return *map_; }
    const Terrain& terrain() { return map_->terrain(); }
    CameraFocus& camera() { return *camera_; }
    const Shape* energyLight() const { return light_; }  // stops shells; only on map 208

    // From the topmost to the bottom one.
    std::vector<ICharacter*> fighters();
    ICharacterCtrl* controllerOf(int seat);  // or none

    // Once a frame. The world makes its own rules between the two.
    void updateCamera();
    void dropAll();  // whoever has lost the ground falls
    // Falls if that is due. Returns whether it was.
    bool down(ICharacter& character);
    Signal<ICharacterCtrl&> dropped;

    // After a blast everybody may have lost the ground. `shake`: the view trembles.
    void blasted(bool shake = true);

    // The own turn begins: the view goes to the own ant, and on until the opponents stand beside the buttons, not
    // behind them; the nearest ones, when the screen is too narrow for all. It follows the window until a finger moves
    // it.
    void lookFrom(ICharacter& own);
    // The fight is over: the view goes to the own ant, or to somebody else who is left, and has it beside what is shown
    // in the middle.
    void lookAtWinner(ICharacter& own);

    void setDark(bool dark);  // the field below the controls, for what is shown at the end of a fight

    // Fingers move and zoom the view.
    bool mapCtrlByTouch = true;
    // Hands the camera to the fingers (true), or back to following (false) without a jump.
    void cameraFocusCtrlByTouch(bool start);
    static constexpr double maxZoom = 2;

    Point stagePointToGamePoint(Point stage) const;
    Point gamePointToStagePoint(Point game) const;

    void dispose() override;

  private:
    Group* layer(Ref<Group>& place, bool touchable);
    void surround(const Ref<Texture>& picture);
    Point besideButtons(const ICharacter& own);  // where the own ant stands on the stage as its turn begins
    void onTouch(TouchEvent& event);
    void drag(const Touch& finger);
    void pinch(const Touch& a, const Touch& b);

    Ref<Group> gameLayer_, info_, behind_, characters_, backmost_;
    Ref<Group> surroundings_;  // the map mirrored at its edges: a trembling view shows a little of it
    Ref<DlgMark> dark_;
    Ref<BtMap> map_;
    std::unique_ptr<CameraFocus> camera_;
    const Shape* light_ = nullptr;
    double minZoom_ = 1;
};

}  // namespace solvane
