/*
 * Reads the server's list of changes, a version and the files it touched for each step, and
 * answers two questions from it: which files to load since a given version, and which version last
 * changed each file. The first answer is filtered by screen and by place; the second holds every
 * path in the log.
 */
#include "game/shell/versionlog.h"

#include <algorithm>
#include <set>

#include "game/shell/constants.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/base/text.h"
#include "platform/base/xml.h"
#include "platform/files/files.h"

namespace solvane {
namespace {

bool forThisScreen(std::string_view path) {
    // Paths without "textures/" suit every screen. With a scale factor of 2, "textures/2x/a.png"
    // stays and "textures/1x/a.png" drops out.
    return path.find("textures/") == std::string_view::npos ||
           path.find(numberText(Constants::scaleFactor) + "x/") != std::string_view::npos;
}

bool staysInside(const std::string& path) {
    if (Files::join("storage:res", path)) return true;
    logLine(LogLevel::error, "ResManager", "refused: " + path);
    return false;
}

}  // namespace

std::optional<VersionLog> VersionLog::parse(std::string_view text) {
    const auto document = XmlDocument::parse(text);
    // A log without a "version" element counts as unreadable, like broken XML.
    if (!document || !document->root().child("version")) return std::nullopt;
    const XmlNode root = document->root();
    VersionLog log;
    log.version = toInt(root.child("version").text());
    log.requiredApp = std::string(trim(root.child("update").text()));
    for (const XmlNode& list : root.children("changerList")) {
        Step step{list.intOf("version"), {}};
        for (const XmlNode& file : list.children("file")) step.files.emplace_back(trim(file.text()));
        log.steps.push_back(std::move(step));
    }
    return log;
}

std::vector<std::string> VersionLog::filesSince(int since) const {
    std::vector<std::string> files;
    // Views into `steps`, which doesn't change meanwhile, so no path is copied.
    std::set<std::string_view> known;
    for (const Step& step : steps) {
        if (step.version <= since) continue;
        for (const std::string& file : step.files) {
            // The insertion comes first, so a path named in several steps is judged, and if need
            // be logged, once. The order of first mention is kept.
            if (known.insert(file).second && !file.empty() && forThisScreen(file) && staysInside(file))
                files.push_back(file);
        }
    }
    return files;
}

std::map<std::string, int> VersionLog::lastChanges() const {
    std::map<std::string, int> versions;
    for (const Step& step : steps) {
        // A new path starts at 0, and the highest version wins whatever the order of the steps:
        // named in 7 and then in 3, it stays at 7.
        for (const std::string& file : step.files) versions[file] = std::max(versions[file], step.version);
    }
    return versions;
}

bool needsNewerApp(std::string_view required, std::string_view own) {
    const auto asked = split(required, "."), has = split(own, ".");
    for (std::size_t i = 0; i < asked.size(); ++i) {
        if (toInt(asked[i]) > (i < has.size() ? toInt(has[i]) : 0)) return true;
    }
    return false;
}

}  // namespace solvane
