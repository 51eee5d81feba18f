/*
 * Derives the server's time from two stored numbers, the server's time at one moment and the frame
 * loop's seconds at that same moment, so it advances without asking the server again. The rest
 * turns seconds into local dates, with one function for both forms.
 */
#include "game/shell/systime.h"

#include <cstdio>

#include "game/shell/constants.h"
#include "platform/base/calendar.h"
#include "platform/client.h"
#include "platform/loop.h"

namespace solvane {
namespace {

struct ServerClock {
    double server = 0, taken = 0;  // s
};
ServerClock& clock() { return Client::of<ServerClock>(); }

std::string dateText(std::string_view sign, std::int64_t seconds) {
    const CalendarTime t = localTime(seconds);
    // One buffer serves all four calls, since each copies it into a string before it returns.
    char rest[40];
    auto two = [&](std::string_view before, int number) {
        std::snprintf(rest, sizeof rest, "%02d", number);
        return std::string(before) + rest;
    };
    return std::to_string(t.year) + two(sign, t.month) + two(sign, t.day) + two(" ", t.hour) + two(":", t.minute);
}

}  // namespace

void SysTime::setSysTime(double seconds) { clock().server = seconds; }
void SysTime::setDelayTime(double seconds) { clock().taken = seconds; }
void SysTime::takeNow(double serverSeconds) {
    setDelayTime(FrameLoop::instance().seconds());
    setSysTime(serverSeconds);
}

double SysTime::getSysTime() {
    const double vietnam = Constants::lanVersion() == 2 ? 3600 : 0;  // its servers are an hour ahead
    return serverTime() - vietnam;
}

// With 1000 taken from the server at loop second 20, second 50 gives 1000 + 50 - 20 = 1030.
double SysTime::serverTime() { return clock().server + FrameLoop::instance().seconds() - clock().taken; }

std::string AnalysisPHPTimeData::getDataString(std::string_view sign, double seconds) {
    return dateText(sign, static_cast<std::int64_t>(seconds));
}
std::string TimeUtil::timestampToDateString(std::int64_t seconds) { return dateText("/", seconds); }

}  // namespace solvane
