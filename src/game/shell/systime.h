// The server's clock, and moments as texts in the device's time zone. Moments are seconds since 1970.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace solvane {

class SysTime {
  public:
    // The server's time as it was `delayTime` seconds after the start of the client. Set the latter first.
    static void setSysTime(double seconds);
    static void setDelayTime(double seconds);
    static void takeNow(double serverSeconds);  // both at once: it is now
    static double getSysTime();
    static double serverTime();  // as getSysTime(), without the offset of edition 2: what a server stamps is held to it
};

struct AnalysisPHPTimeData {
    static std::string getDataString(std::string_view sign, double seconds);  // "2014-08-14 09:58" with "-"
};

struct TimeUtil {
    static std::string timestampToDateString(std::int64_t seconds);  // "2014/08/14 09:58"
};

}  // namespace solvane
