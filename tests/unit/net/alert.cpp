// Nothing here shows alerts. Weak: the platform's own takes its place where it is linked.
#include "platform/native/alert.h"

namespace solvane {
__attribute__((weak)) void showAlert(const std::string&, const std::string&, AlertButton, AlertButton) {}
}  // namespace solvane
