/*
 * Splits a moment into local calendar fields; one that can't be converted gives the defaults of
 * CalendarTime.
 */
#include "platform/base/calendar.h"

#include <ctime>

namespace solvane {

CalendarTime localTime(std::int64_t seconds) {
    auto moment = static_cast<std::time_t>(seconds);
    std::tm fields{};
#ifdef _WIN32
    if (localtime_s(&fields, &moment) != 0) return {};
#else
    if (!localtime_r(&moment, &fields)) return {};
#endif
    // tm counts years from 1900 and months from 0.
    return {fields.tm_year + 1900, fields.tm_mon + 1, fields.tm_mday, fields.tm_wday,
            fields.tm_hour,        fields.tm_min,     fields.tm_sec};
}

}  // namespace solvane
