#include "platform/tween/easing.h"

#include <cmath>
#include <numbers>
#include <string>

#include "platform/base/log.h"

namespace solvane {

namespace ease {

static constexpr double overshoot = 1.70158;

// Two eases, each over half of the way and half of the time.
static double joined(Easing first, Easing second, double t) {
    return t < 0.5 ? 0.5 * first(2 * t) : 0.5 * second(2 * t - 1) + 0.5;
}

double linear(double t) { return t; }
double in(double t) { return t * t * t; }
double out(double t) { return (t - 1) * (t - 1) * (t - 1) + 1; }
double inOut(double t) { return joined(in, out, t); }
double outIn(double t) { return joined(out, in, t); }
double inBack(double t) { return t * t * ((overshoot + 1) * t - overshoot); }
double outBack(double t) { return (t - 1) * (t - 1) * ((overshoot + 1) * (t - 1) + overshoot) + 1; }
double inOutBack(double t) { return joined(inBack, outBack, t); }
double inElastic(double t) {
    if (t <= 0 || t >= 1) return t <= 0 ? 0 : 1;
    constexpr double period = 0.3;
    return -std::pow(2, 10 * (t - 1)) * std::sin((t - 1 - period / 4) * 2 * std::numbers::pi / period);
}
double outQuad(double t) { return 1 - (1 - t) * (1 - t); }

}  // namespace ease

Easing easing(std::string_view name) {
    static constexpr struct {
        std::string_view name;
        Easing function;
    } table[] = {
        {"linear", ease::linear},
        {"easeIn", ease::in},
        {"easeOut", ease::out},
        {"easeInOut", ease::inOut},
        {"easeOutIn", ease::outIn},
        {"easeInBack", ease::inBack},
        {"easeOutBack", ease::outBack},
        {"easeInOutBack", ease::inOutBack},
        {"easeInElastic", ease::inElastic},
        {"easeOutQuad", ease::outQuad},
    };
    for (const auto& entry : table) {
        if (entry.name == name) return entry.function;
    }
    logLine(LogLevel::error, "tween", "unknown easing: " + std::string(name));
    return ease::linear;
}

}  // namespace solvane
