/*
 * Offers the actions for one player at the last touch and carries out the chosen one. Chat and
 * profile both need the player's record first, so they share one request, while adding a friend
 * goes straight to `befriend`. `waiting_` spans the request, and the pop-up disposes itself at the
 * end.
 */
#include "game/social/friends/friendpickergroup.h"

#include "game/data/gatewayrecords.h"
#include "game/data/valuewire.h"
#include "game/gateway/friends.h"
#include "game/gateway/remoting.h"
#include "game/hall/friendbook.h"
#include "game/shell/assets.h"
#include "platform/display/display.h"

namespace solvane {

FriendPickerGroup::FriendPickerGroup() {
    add(actions_);
    actions_->chosen.add(this, &FriendPickerGroup::act);
    Display::game().touchBegan.add(this, [this](const Touch& touch) {
        // While a request runs, a touch beside the pop-up leaves it open.
        if (!touch.isOn(*this) && !waiting_.running()) dispose();
    });
}

void FriendPickerGroup::show(std::uint32_t uid) {
    uid_ = uid;
    // Must come before `extent`, which measures what is offered. With a corner at x 1000 and a
    // width of 200, a touch at 900 puts the left edge at 800.
    actions_->offer(uid);
    const Point at = Display::game().lastTouch(), extent = actions_->extent(), corner = Assets::rightBottom();
    setPosition(std::min(at.x, corner.x - extent.x), std::min(at.y, corner.y - extent.y));
}

void FriendPickerGroup::act(PlayerActions::Action action) {
    waiting_.begin({this, &FriendPickerGroup::dispose});
    if (action == PlayerActions::ADD_FRIEND) return befriend({.antId = uid_}, {this, &FriendPickerGroup::dispose});
    const auto answered = [this, action](const Value& status) {
        waiting_.end();
        action == PlayerActions::CHAT ? talk(status) : showProfile(status, *parent());
        // Last, since `showProfile` still needs the parent.
        dispose();
    };
    Remoting::instance().getMemStatus(uid_, {{this, answered}, {&waiting_, &Waiting::giveUp}});
}

void FriendPickerGroup::talk(const Value& status) {
    if (checkStatus(status))
        FriendBook::instance().talkTo(readValue<PlayerCard>(status).role.babyName.value_or(""), uid_);
}

}  // namespace solvane
