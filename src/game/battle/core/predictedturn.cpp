#include "game/battle/core/predictedturn.h"

#include <cmath>
#include <utility>

#include "platform/base/numbers.h"

namespace solvane {

static bool standAlike(const ActionRecord& a, const ActionRecord& b) {
    return a.x == b.x && a.y == b.y && a.facingRight == b.facingRight;
}

void PredictedTurn::begin(Point at) {
    told_.x = at.x;
    told_.y = at.y;
    sent_ = heard_ = told_;
    if (walked_) walked_ = told_;
    isOpen_ = true;
    ++turn_;
}

int PredictedTurn::recodePosition(const ActionRecord& now) {
    if (walked_ && standAlike(*walked_, now)) return 0;
    const double from = std::exchange(walked_, now).value_or(now).x;
    record(now);
    return cutToInt(std::abs(now.x - from));
}

void PredictedTurn::recodeTarget(const ActionRecord& now) {
    if (aimed_ == now && standAlike(told_, now)) return;
    aimed_ = now;
    if (now.facingRight != told_.facingRight) record({ActionRecord::move, now.x, now.y, now.facingRight});
    record(now);
}

void PredictedTurn::recodeStop(const ActionRecord& now) {
    if (!standAlike(told_, now)) recodeTarget(now);
}

void PredictedTurn::record(const ActionRecord& now) {
    records_.push_back(now);
    if (now.kind != ActionRecord::landed) told_ = now;
}

ActionRecords PredictedTurn::take(double seconds) {
    constexpr double period = 0.1;
    sinceSent_ += seconds;
    if (seconds > 0 && sinceSent_ < period) return {};
    sinceSent_ = std::fmod(sinceSent_, period);  // a frame may be the first one for a minute
    sent_ = told_;
    return std::exchange(records_, {});
}

std::function<int()> PredictedTurn::receipt(int health) {
    unheardHealth_ += health;
    return [this, health, sent = sent_, turn = turn_] {
        if (turn != turn_) return health;
        heard_ = sent;
        unheardHealth_ -= health;
        return 0;
    };
}

std::optional<ActionRecord> PredictedTurn::end(bool isActing) {
    ++turn_;
    unheardHealth_ = 0;
    // When the time had run out in the background, control has ended first, and the last steps are told too late.
    const bool isLate = std::exchange(isOpen_, false) && !standAlike(sent_, heard_);
    if (!isActing && !isLate) return std::nullopt;
    records_.clear();
    told_ = sent_;  // what has reached the server too late is still under way to the others
    return heard_;
}

}  // namespace solvane
