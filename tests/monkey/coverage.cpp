/*
 * Gathers from the source text which screens, dialogs and requests there are, notes which of them
 * a run reaches, and prints the rest. The constructor fills three maps from the key that is
 * reported to the name that is printed; reach accepts only keys found there, and print looks for
 * those that are missing among the reached.
 */
#include "monkey/coverage.h"

#include <cstdio>
#include <filesystem>

#include "game/net/messages/all.h"
#include "platform/base/pattern.h"
#include "platform/base/text.h"
#include "servers/table.h"

namespace solvane::monkey {

// The order of the files isn't specified, so no pattern may rely on it.
static std::string readAll(const std::string& folder) {
    std::string all;
    for (const auto& file : std::filesystem::recursive_directory_iterator(SOLVANE_SOURCE "/" + folder)) {
        if (file.is_regular_file()) all += standin::readFile(file.path().string());
    }
    return all;
}

// emplace ignores a name that is there already, so repeated mentions count once.
static void expectMatches(std::map<std::string, std::string>& names, const char* pattern, const std::string& text) {
    for (const auto& match : Pattern(pattern).all(text)) names.emplace(match.groups[1], match.groups[1]);
}

Coverage::Coverage() {
    const std::string game = readAll("src/game");
    expectMatches(screens_, R"re(screens\.add<\w+>\(\s*"(\w+)")re", readAll("src/app"));
    expectDialogs(game);
    expectMatches(requests_, R"re("(Game[A-Z]\w+\.\w+)")re", game);
    expectRequests<GameRequests>("game", GameRequestsNames);
    expectRequests<BattleRequests>("battle", BattleRequestsNames);
    expectRequests<CopyRequests>("copy", CopyRequestsNames);
    // The session can ask these, but no screen does.
    for (const std::string unused : {"toBattle::ActivityFights", "toBattle::ActivityLevels", "toBattle::Delay"})
        std::erase_if(requests_, [&](const auto& request) { return request.second == unused; });
}

// `written` must list the names in the order in which `each` visits the types. The key joins
// server and id, such as "game 12"; at() throws if there are too few names.
template <class Requests>
void Coverage::expectRequests(const std::string& server, const char* written) {
    const std::vector<std::string> names = split(written, ", ");
    std::size_t next = 0;
    Requests::each([&]<class M>() { requests_[server + ' ' + std::to_string(M::id)] = names.at(next++); });
}

// Classes that are called a dialog or derive from one, but for those that are only a base.
void Coverage::expectDialogs(const std::string& sources) {
    static const Pattern dialog("Dlg$|^PopUp$");
    const auto classes = Pattern(R"(class (\w+) (?:final )?: public (\w+))").all(sources);
    for (const auto& match : classes) {
        if (dialog.matches(match.groups[1]) || dialog.matches(match.groups[2]))
            dialogs_.emplace(match.groups[1], match.groups[1]);
    }
    // A second pass, since a base may stand anywhere in the text. With BDlg derived from ADlg,
    // only BDlg stays.
    for (const auto& match : classes) dialogs_.erase(std::string(match.groups[2]));
}

// True only the first time a known key comes; unknown ones are never stored.
bool Coverage::reach(const std::string& what) {
    const bool known = screens_.contains(what) || dialogs_.contains(what) || requests_.contains(what);
    return known && reached_.insert(what).second;
}

void Coverage::print() const {
    for (const auto& [title, names] :
         {std::pair{"screens", &screens_}, {"dialogs", &dialogs_}, {"requests", &requests_}}) {
        std::vector<std::string> missed;
        for (const auto& [what, name] : *names) {
            if (!reached_.contains(what)) missed.push_back(name);
        }
        std::printf("%zu of %zu %s never reached: %s\n", missed.size(), names->size(), title,
                    join(missed, " ").c_str());
    }
}

}  // namespace solvane::monkey
