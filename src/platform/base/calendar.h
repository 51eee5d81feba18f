// Moments as the device's clock on the wall shows them.
#pragma once
#include <cstdint>

namespace solvane {

struct CalendarTime {
    int year = 1970;
    int month = 1;    // 1 … 12
    int day = 1;      // 1 … 31
    int weekday = 4;  // 0 = Sunday
    int hour = 0, minute = 0, second = 0;
};

// Seconds since 1970 (universal time) in the device's time zone.
CalendarTime localTime(std::int64_t seconds);

}  // namespace solvane
