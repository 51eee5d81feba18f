// The cycle of days that the gateway keeps for the player: which are signed, and what each brings.
#pragma once
#include <string>
#include <vector>

#include "game/data/gatewayrecords.h"
#include "game/shell/reply.h"

namespace solvane {

struct SignRecord {
    static SignRecord own();  // as the player's signData stands now; empty when it was never fetched

    std::string SIGN_RECORD;  // a character for each day; '0' = not signed
    std::vector<DayReward> rewards;
    bool isSigned = false;  // today

    char markOf(int index) const;  // days count from 0 here; '0' outside the cycle
    int signedDays() const;
    int canSignDay() const;  // −1 = none
    bool isFull() const { return !SIGN_RECORD.empty() && SIGN_RECORD.find('0') == std::string::npos; }

    static void fetch(const Callback<>& known = {}, const Callback<>& lost = {});  // calls one of the two
    // These ask the gateway, change the player's record, balances and bag and say how it went, whoever listens then.
    static void sign(const DayReward& reward, const Reply<bool>& done);  // `done` gets whether it succeeded
    static void reset();                                                 // of a full record
};

}  // namespace solvane
