// Whatever stands on the map and can be hit, and who moves it: ants here, monsters elsewhere.
#pragma once
#include <string_view>

#include "game/battle/core/damage.h"
#include "game/battle/core/walking.h"
#include "platform/base/owner.h"
#include "platform/base/ref.h"
#include "platform/display/geometry.h"

namespace solvane {

class ICharacterCtrl;
class IGameWorld;
class Node;

// A body. Every child of a world's charatersLayer is one (dynamic_cast<ICharacter*>).
class ICharacter : public TerrainBody {
  public:
    virtual ICharacterCtrl* icharacterCtrl() const = 0;  // none when nobody moves it (any more)
    virtual Node& node() = 0;                            // that which stands on the map
    virtual Point position() const = 0;                  // of its feet, in points of the map
    virtual void moveTo(Point feet) = 0;
    virtual Rect bitmapRectangle() const = 0;  // for blasts; x and y are its CENTRE, which is the position
    virtual bool canHit() const { return true; }
    // Whether a shell whose centre is here, in points of the map, strikes a visible part of it.
    virtual bool struckBy(Point p) const = 0;

  protected:
    ~ICharacter() = default;
};

// The combatant as worlds, damage and shells see it. Seats: 0 and 1 are team 0, 2 and 3 team 1.
class ICharacterCtrl : public Owner, public RefCounted {
  public:
    virtual IGameWorld* gameworld() const = 0;   // none once it is disposed
    virtual ICharacter* icharacter() const = 0;  // likewise
    virtual int siteID() const = 0;
    virtual void playCry(double seconds = 1) = 0;

    // Its ground may be gone: it falls in this frame or the next.
    virtual bool downStatus() const = 0;
    virtual void setDownStatus(bool down) = 0;

    virtual int hp() const = 0;
    virtual void setHp(int hp) = 0;  // cut at the most; at 0 or below it dies
    virtual RoleAttr& roleAttr() = 0;

    // Of the shot under way, thousandths.
    virtual int hurtfactor() const { return 1000; }
    virtual int hurtplus() const { return 1000; }
    virtual bool isUseAnger() const { return false; }

    // ---- what kind of combatant it is
    virtual bool isLocal() const { return false; }             // the ant of the player at this client
    virtual bool recordsHits() const { return false; }         // this client reckons or reports its hits
    virtual bool usesRelayedLanding() const { return false; }  // its shells land where another client saw them land
    virtual bool reportsAttack() const { return false; }       // its attacks are told to the copy server
    virtual bool canBeHurt() const { return true; }            // else nobody aims at it by himself

    // ---- bad states
    virtual void setBadState(std::string_view /*type*/ = "") {}  // "palsy", "chain", or "" for none
    virtual void setWhatCanIDo(bool /*move*/ = true, bool /*angle*/ = true, bool /*useProp*/ = true) {}
};

}  // namespace solvane
