#include "platform/base/calendar.h"

#include <ctime>

namespace solvane {

CalendarTime localTime(std::int64_t seconds) {
    auto moment = static_cast<std::time_t>(seconds);
    std::tm fields{};
    if (!localtime_r(&moment, &fields)) return {};
    return {fields.tm_year + 1900, fields.tm_mon + 1, fields.tm_mday, fields.tm_wday,
            fields.tm_hour,        fields.tm_min,     fields.tm_sec};
}

}  // namespace solvane
