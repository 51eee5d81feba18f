/*
 * Shows the player's energy as a number and a filled bar, beside a star count that its owner sets.
 * A signal redraws the energy, and a timer keeps asking for it.
 */
#include "game/copies/maps/energybar.h"

#include "game/data/playerdatalist.h"
#include "game/items/backpack/goodsactions.h"
#include "game/shell/lang.h"
#include "game/shell/timepiece.h"
#include "game/ui/layoututil.h"

namespace solvane {

EnergyBar::EnergyBar() : Parts(make<Group>()) {
    constexpr unsigned pollMilliseconds = 30'000;
    name = "energyBar";
    LayoutUitl("cityParts").buildLayout("energy", *add(&content()));
    setText("energy1Other", LangManager::t("powerName"));
    setText("energy5Other", "/" + std::to_string(ENERGY));
    // Connected before the first request goes out, so its answer can't be missed; the call below
    // shows the value already known.
    selfData().energySignal.add(this, &EnergyBar::updateEnergy);
    updateEnergy();
    Timepiece::instance().addTimerFun(pollMilliseconds, this, [] { GoodsActions::updatePlayerEnergy(); });
    GoodsActions::updatePlayerEnergy();
}

void EnergyBar::setAllStarNum(int stars) { setText("txtNumOther", " X" + std::to_string(stars)); }

void EnergyBar::updateEnergy() {
    const int energy = selfData().energy;
    setText("energy4Other", std::to_string(energy));
    // An energy of 45 fills 45 / 60 = 0.75 of the bar.
    if (auto* fill = part<Picture>("energy3Other")) fill->setShare(double(energy) / ENERGY);
}

}  // namespace solvane
