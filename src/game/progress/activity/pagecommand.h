// What the activity page is told, and how it commands the game: it goes to an address that holds a scheme, "[SWVData]"
// and the Base64 of {"method": …, "arguments": […]}.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/value.h"

namespace solvane {

std::string activityPageAddress();  // with who the player is, as JSON at its end
// Has the scheme, host and port of the edition's activity page. No other page may give commands.
bool isActivityHost(std::string_view address);

struct PageCommand {
    std::string method;
    std::vector<std::string> arguments;

    static std::string_view SENDING_PROTOCOL();
    static bool isIn(std::string_view address);                      // readable or not
    static std::optional<PageCommand> in(std::string_view address);  // none when it can't be read
};

std::optional<Value> jsonInBase64(std::string_view text);

}  // namespace solvane
