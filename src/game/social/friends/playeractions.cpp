/*
 * Decides which buttons fit a player, reports the one tapped, and turns a status reply into a
 * profile window. Callers first use `offer`, then listen to `chosen`; carrying out the action is
 * left to them.
 */
#include "game/social/friends/playeractions.h"

#include <nlohmann/json.hpp>

#include "game/data/friendslist.h"
#include "game/data/playerdatalist.h"
#include "game/hall/personnalinfodlg.h"
#include "game/ui/texttip.h"

namespace solvane {
namespace {
// Must match the number of values in `Action`, which serve as button ids.
constexpr int actionCount = 4;
}

PlayerActions::PlayerActions() : PickerButtonsInUIExport("FriendDlg", "FriendButtonsLayout", actionCount) {
    name = "playerActions";
    setVisible(false);
    for (Action action : {CHAT, PLAYERDATA, ADD_FRIEND, DELETE_FRIEND}) {
        FashionButton* button = getButtonById(action);
        if (!button) continue;
        button->setTriggerFunction(this, [this, action] {
            // Hidden before the dispatch, so a listener that calls `offer` again is not undone.
            setVisible(false);
            chosen.dispatch(action);
        });
    }
}

void PlayerActions::offer(std::uint32_t uid, bool mayDelete) {
    // Oneself gets the profile alone, a stranger chat, profile and adding. A friend gets chat and
    // profile, plus deletion if `mayDelete` is set.
    std::vector<int> actions = {CHAT, PLAYERDATA};
    if (uid == selfData().uid) {
        actions = {PLAYERDATA};
    } else if (!FriendsList::instance().isFriend(uid)) {
        actions.push_back(ADD_FRIEND);
    } else if (mayDelete) {
        actions.push_back(DELETE_FRIEND);
    }
    showButtonById(actions);
    setVisible(true);
}

// Hidden buttons count in the bounds of the whole; the back, its lowest part, fits the others.
Point PlayerActions::extent() const { return {content().at(0)->width(), content().at(0)->height()}; }

bool checkStatus(const Value& reply) {
    // An array means a player was found; anything else shows the tip.
    if (reply.is_array()) return true;
    TextTip::instance().showByLang("jsonerror");
    return false;
}

void showProfile(const Value& reply, Group& over) {
    if (!checkStatus(reply)) return;
    auto* profile = over.add(make<PersonnalInfoDlg>());
    profile->name = "profile";
    profile->showPlayerInfo(reply);
    // Bound to the profile itself, so it needs no owner to clean up after its closing.
    profile->on(BaseDlg::DLG_DEACTIVE_DONE).add(profile, &PersonnalInfoDlg::dispose);
}

}  // namespace solvane
