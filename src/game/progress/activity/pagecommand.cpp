/*
 * Builds the address of the activity page and reads the commands that come back as addresses.
 * isIn() only looks for the marker, while in() also decodes the Base64 and checks the JSON, so an
 * address can pass the first and fail the second. isActivityHost() compares origins, ignoring path
 * and query.
 */
#include "game/progress/activity/pagecommand.h"

#include <nlohmann/json.hpp>

#include "game/data/logindata.h"
#include "game/gateway/nativebridges.h"
#include "game/shell/application.h"
#include "game/shell/constants.h"
#include "game/shell/settings.h"
#include "platform/base/hash.h"
#include "platform/base/text.h"
#include "platform/native/app.h"
#include "platform/native/extension.h"

namespace solvane {

namespace {

std::string deviceId() {
    // Debug is asked first, so such a run gets the fixed text whatever lanVersion() says.
    if (Constants::debug() || Constants::lanVersion() == 1) return "123456789";
    if (Constants::lanVersion() == 2) return SystemProperties::getOpenUDID();
    return deviceIdentifier(Settings::instance().text("deviceIdArgument"));
}

// "https://Example.org:443/a?b" → "https://example.org"; "" for an address without a host.
std::string originOf(std::string_view address) {
    const std::size_t scheme = address.find("://");
    if (scheme == std::string_view::npos) return "";
    // The search starts behind "://", or its own slashes would end the origin. Without a path,
    // query or fragment the whole address is taken. Lower case, because scheme and host don't
    // distinguish it.
    std::string origin = lowerCase(address.substr(0, address.find_first_of("/?#", scheme + 3)));
    const std::string_view usualPort = origin.starts_with("https:") ? ":443" : ":80";
    if (origin.ends_with(usualPort)) origin.resize(origin.size() - usualPort.size());
    return origin;
}

// What stands before the first marker, and after each.
std::vector<std::string> aroundMarkers(std::string_view address) {
    // Decoded before the split, so a marker written as "%5BSWVData%5D" is found too. An address
    // without a marker gives one piece.
    return split(percentDecode(address), std::string(PageCommand::SENDING_PROTOCOL()) + "[SWVData]");
}

}  // namespace

std::string activityPageAddress() {
    constexpr int siteOfAllEditions = 139;
    const LoginData& login = LoginData::instance();
    const OrderedValue player = {{"appid", 1},
                                 {"api", 1},
                                 {"mid", login.mid},
                                 {"version", Application::getAppVersionNamber()},
                                 {"deviceno", md5Hex(deviceId())},
                                 {"sid", siteOfAllEditions},
                                 {"sitemid", login.sid},
                                 {"networkstate", Application::getNetworkName()}};
    // Encoded, since the quotes and braces of JSON can't stand in an address as they are. Nothing
    // is put between, so the configured address must end where the value begins.
    return Constants::ActivityWebURL() + percentEncode(writeJson(player));
}

bool isActivityHost(std::string_view address) {
    const std::string origin = originOf(address);
    // Without the first test, an address that has no origin would equal a configured one that has
    // none.
    return !origin.empty() && origin == originOf(Constants::ActivityWebURL());
}

std::optional<Value> jsonInBase64(std::string_view text) {
    const std::optional<std::string> json = base64Decode(text);
    return json ? parseJson(*json) : std::nullopt;
}

// Part of the marker, so a page that uses the other platform's scheme isn't heard.
std::string_view PageCommand::SENDING_PROTOCOL() { return NativeApp::instance().isIos() ? "about:" : "tuoba:"; }

bool PageCommand::isIn(std::string_view address) { return aroundMarkers(address).size() > 1; }

std::optional<PageCommand> PageCommand::in(std::string_view address) {
    const std::vector<std::string> pieces = aroundMarkers(address);
    // Takes what lies between the first marker and a possible second; later pieces are ignored.
    const std::optional<Value> json = pieces.size() > 1 ? jsonInBase64(pieces[1]) : std::nullopt;
    if (!json || !member(*json, "method").is_string()) return std::nullopt;
    const Value& arguments = member(*json, "arguments");
    if (!arguments.is_array() && !arguments.is_null()) return std::nullopt;
    PageCommand command{asText(member(*json, "method")), {}};
    // A null list runs through no rounds and leaves the arguments empty, as "close" needs. Other
    // values are turned into text, so run() deals with strings alone.
    for (const Value& argument : arguments) command.arguments.push_back(asText(argument));
    return command;
}

}  // namespace solvane
