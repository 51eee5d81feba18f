// ChangerLog.xml, the list of what changed with each version of the resources.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace solvane {

struct VersionLog {
    struct Step {
        int version = 0;
        std::vector<std::string> files;  // paths below "res/"
    };
    int version = 0;
    std::vector<Step> steps;  // in the order of the file
    std::string requiredApp;  // "1.0.5"; "" = any

    // None when the text isn't XML, or names no version.
    static std::optional<VersionLog> parse(std::string_view text);
    // Files that changed after a version, each once. Pictures for other screens than ours are left out, and with a line
    // in the log what would lie outside of "res/".
    std::vector<std::string> filesSince(int version) const;
    // For each file the newest version that names it.
    std::map<std::string, int> lastChanges() const;
};

// Whether any number of `required` is greater than the one in its place in `own`. Servers count on exactly this:
// 1.0.5 asks for more than 1.1.0 has.
bool needsNewerApp(std::string_view required, std::string_view own);

}  // namespace solvane
