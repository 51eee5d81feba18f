// What the clients of a fight beside robots tell each other. The battle server passes it on as it came
// (fromBattle::FightData): [action, data, the sender's seat, extra], where the data are one of these
// (data/valuewire.h). What a message lacks is nobody's seat, or the map's corner.
#pragma once
#include <optional>

#include "game/battle/core/plans.h"
#include "game/battle/core/records.h"
#include "game/net/messages/robots.h"

namespace solvane {

struct RobotWords {
    using Action = fromBattle::FightData;

    struct Head {  // all but the data
        int action = -1, seat = -1, extra = -1;
        void fields(auto& w) {
            w.i32(action);
            w.skip(1);
            w.i32(seat, extra);
        }
    };
    struct Turn {  // extra: the seat at which a robot aims
        static constexpr int action = Action::SWICTH_CTRL;
        int seat = -1;
        double wind = 0;  // 0 … 1
        void fields(auto& w) {
            w.i32(seat);
            w.real(wind);
        }
        friend bool operator==(const Turn&, const Turn&) = default;
    };
    struct RobotActs {  // extra: the robot's seat
        static constexpr int action = Action::ROBOT_ACTION;
        RobotPlan plan;
        void fields(auto& w) { w.as(plan, &RobotPlan::fromValue, &RobotPlan::toValue); }
    };
    struct Landed {  // a shell of the sender
        static constexpr int action = Action::SHOOT;
        double x = 0, y = 0;
        int id = -1;
        HitRows hits;
        void fields(auto& w) {
            w.real(x, y);
            w.i32(id);
            w.as(hits, &hitsFromValue, &hitsToValue);
        }
    };
    struct Hits {  // to the owner, who decides what they cost
        static constexpr int action = Action::BOMB_DATA;
        HitRows hits;
        void fields(auto& w) { w.as(hits, &hitsFromValue, &hitsToValue); }
    };
    struct Loss {
        static constexpr int action = Action::DROP_HP;
        int attacker = -1, victim = -1, hp = 0;
        std::optional<bool> critical{};  // none: the message was cut off
        void fields(auto& w) { w.i32(attacker, victim, hp, critical); }
        friend bool operator==(const Loss&, const Loss&) = default;
    };
    struct Died {
        static constexpr int action = Action::PLAYER_DEAD;
        int seat = -1;
        std::string how;
        void fields(auto& w) {
            w.i32(seat);
            w.str(how);
        }
    };
    struct TurnSeen {
        static constexpr int action = Action::ACTION_COMPLETE;
        void fields(auto&) {}
    };
    struct Passed {
        static constexpr int action = Action::PASS_ROUND;
        void fields(auto&) {}
    };
};

}  // namespace solvane
