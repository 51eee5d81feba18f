// The words that a program is started with: options with a value each ("--size 800x600"), "--help", and others.
#pragma once
#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace solvane {

// Its text is for the person who typed the line.
struct BadOption : std::runtime_error {
    using runtime_error::runtime_error;
};

class CommandLine {
  public:
    // `words`: without the program's name. Throws BadOption for an option that isn't known or lacks its value, unless
    // help is wanted.
    CommandLine(const std::vector<std::string>& words, const std::vector<std::string>& known);

    bool wantsHelp = false;
    std::vector<std::string> others;

    // Each gives `otherwise` when the option isn't there, and throws BadOption for a value of another kind.
    std::string text(const std::string& option, const std::string& otherwise) const;
    std::string folder(const std::string& option, const std::string& otherwise) const;  // one that exists
    int number(const std::string& option, int least, int most, int otherwise) const;

  private:
    std::map<std::string, std::string> values_;
};

// None unless all of the text is a whole number within these bounds.
std::optional<int> numberBetween(std::string_view text, int least, int most);

}  // namespace solvane
