// How a change runs from 0 to 1.
#pragma once
namespace solvane {

using Easing = double (*)(double share);

namespace ease {
double linear(double t);
double in(double t);
double out(double t);
double inOut(double t);
double outIn(double t);
double inBack(double t);
double outBack(double t);
double inOutBack(double t);
double outQuad(double t);  // native toasts
}  // namespace ease

}  // namespace solvane
