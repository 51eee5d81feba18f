// The system's alert: a title, a message and one or two buttons above everything else. The game goes on below it.
#pragma once
#include <string>

#include "platform/base/owner.h"

namespace solvane {

struct AlertButton {
    std::string name;   // an empty second name leaves the button out
    Callback<> action;  // after the alert has closed; may be none
};

// Every button closes it. Alerts that are shown together lie one above the other, the latest on top.
void showAlert(const std::string& title, const std::string& message, AlertButton first, AlertButton second = {});
bool alertIsUp();

}  // namespace solvane
