/*
 * Builds the settings of a run in layers: the edition compiled in, then "settings.json" from the
 * package, then the environment, each overwriting what the one before has set. Both sources go
 * through apply(), so a name means the same in either. The edition is checked once at the end,
 * whichever layer it came from.
 */
#include "game/shell/settings.h"

#include <cstdlib>
#include <nlohmann/json.hpp>

#include "game/shell/constants.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/base/value.h"
#include "platform/files/files.h"

namespace solvane {
namespace {

// Names match exactly; one without a field of its own isn't an error but lands in `texts`, where
// text() finds it.
void apply(Settings& settings, const std::string& name, const std::string& value) {
    if (name == "edition") {
        settings.edition = toInt(value);
    } else if (name == "group") {
        settings.group = toInt(value);
    } else if (name == "debug") {
        // Any other text turns it off, so "0" in the environment undoes a "1" from the file.
        settings.debug = value == "1" || value == "true";
    } else if (name == "local") {
        settings.local = value == "1" || value == "true";
    } else if (name == "web") {
        // Keeps the rule that `web` ends in "/": "host" becomes "host/", "host/" stays.
        settings.web = value.ends_with('/') ? value : value + '/';
    } else {
        settings.texts[name] = value;
    }
}

void readFile(Settings& settings) {
    const auto bytes = Files::instance().read("package:settings.json");
    // A package without the file is no error and isn't logged.
    if (!bytes) return;
    const auto json = parseJson(*bytes);
    if (!json || !json->is_object()) {
        logLine(LogLevel::error, "Settings", "settings.json can't be read");
        return;
    }
    for (const auto& [name, value] : json->items()) apply(settings, name, asText(value));
}

void readEnvironment(Settings& settings) {
    constexpr std::pair<const char*, const char*> names[] = {
        {"SOLVANE_WEB", "web"},     {"SOLVANE_EDITION", "edition"}, {"SOLVANE_GROUP", "group"},
        {"SOLVANE_DEBUG", "debug"}, {"SOLVANE_LOCAL", "local"},     {"SOLVANE_BROWSER", "browser"}};
    for (const auto& [variable, name] : names) {
        // An empty variable counts as unset, so it can't blank out a value from the file.
        if (const char* value = std::getenv(variable); value && *value) apply(settings, name, value);
    }
}

}  // namespace

std::unique_ptr<Settings> Settings::makeDefault() {
    auto settings = std::make_unique<Settings>();
    settings->edition = SOLVANE_EDITION;
    readFile(*settings);
    readEnvironment(*settings);
    if (settings->edition < 1 || settings->edition > Constants::editions) {
        logLine(LogLevel::error, "Settings", "there is no edition " + std::to_string(settings->edition));
        settings->edition = SOLVANE_EDITION;
    }
    return settings;
}

std::string Settings::text(std::string_view name, std::string_view otherwise) const {
    // A name that is there with an empty value gives "", not `otherwise`.
    auto at = texts.find(name);
    return at == texts.end() ? std::string(otherwise) : at->second;
}

}  // namespace solvane
