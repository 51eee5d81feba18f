/*
 * Curves from 0 to 1, cubic, quadratic or overshooting, some of them joined from two others.
 */
#include "platform/tween/easing.h"

namespace solvane::ease {

static constexpr double overshoot = 1.70158;

// Two eases, each over half of the way and half of the time.
static double joined(Easing first, Easing second, double t) {
    // For inOut at t = 0.75 the second half runs out(0.5) = 0.875, which gives 0.5 * 0.875 + 0.5 =
    // 0.9375.
    return t < 0.5 ? 0.5 * first(2 * t) : 0.5 * second(2 * t - 1) + 0.5;
}

double linear(double t) { return t; }
double in(double t) { return t * t * t; }
double out(double t) { return (t - 1) * (t - 1) * (t - 1) + 1; }
double inOut(double t) { return joined(in, out, t); }
double outIn(double t) { return joined(out, in, t); }
// Below zero until t passes about 0.63, so the change first backs away.
double inBack(double t) { return t * t * ((overshoot + 1) * t - overshoot); }
double outBack(double t) { return (t - 1) * (t - 1) * ((overshoot + 1) * (t - 1) + overshoot) + 1; }
double inOutBack(double t) { return joined(inBack, outBack, t); }
double outQuad(double t) { return 1 - (1 - t) * (1 - t); }

}  // namespace solvane::ease
