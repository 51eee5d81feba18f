/*
 * Sorts the words into options and others once, in the constructor. The getters look values up
 * later and check them only then, so a wrong number or folder is reported when it is asked for.
 */
#include "platform/base/commandline.h"

#include <algorithm>
#include <charconv>
#include <filesystem>

namespace solvane {

CommandLine::CommandLine(const std::vector<std::string>& words, const std::vector<std::string>& known) {
    wantsHelp = std::any_of(words.begin(), words.end(), [](auto& word) { return word == "--help" || word == "-h"; });
    // Wrong options beside --help don't throw, and no values are stored.
    if (wantsHelp) return;
    for (auto word = words.begin(); word != words.end(); ++word) {
        if (!word->starts_with("--")) {
            others.push_back(*word);
            continue;
        }
        // Steps on to the value; the loop's own ++ then passes it.
        const std::string& option = *word++;
        if (std::find(known.begin(), known.end(), option) == known.end()) throw BadOption("unknown option " + option);
        // "--" marks the next option, while a value such as "-5" is accepted.
        if (word == words.end() || word->empty() || word->starts_with("--")) throw BadOption(option + " needs a value");
        values_[option] = *word;
    }
}

std::string CommandLine::text(const std::string& option, const std::string& otherwise) const {
    const auto at = values_.find(option);
    return at == values_.end() ? otherwise : at->second;
}

std::string CommandLine::folder(const std::string& option, const std::string& otherwise) const {
    std::string path = text(option, otherwise);
    std::error_code error;
    // Only a folder that was typed is checked, not the default.
    if (values_.contains(option) && !std::filesystem::is_directory(path, error)) {
        throw BadOption(option + ": there is no folder " + path);
    }
    return path;
}

int CommandLine::number(const std::string& option, int least, int most, int otherwise) const {
    const auto at = values_.find(option);
    if (at == values_.end()) return otherwise;
    if (const auto found = numberBetween(at->second, least, most)) return *found;
    throw BadOption(option + " needs a number from " + std::to_string(least) + " to " + std::to_string(most) +
                    ", not " + at->second);
}

std::optional<int> numberBetween(std::string_view text, int least, int most) {
    int number = 0;
    const char* last = text.data() + text.size();
    const auto [end, error] = std::from_chars(text.data(), last, number);
    // from_chars reports overflow and empty text as errors; `end != last` refuses leftovers, as in
    // "12px".
    if (error != std::errc() || end != last || number < least || number > most) return std::nullopt;
    return number;
}

}  // namespace solvane
