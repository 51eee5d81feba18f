// Regular expressions in ECMAScript's syntax on Unicode characters: the first alternative that matches wins, "\u4E00"
// is a character. Compile once and reuse.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace solvane {

class Pattern {
  public:
    enum Option { none = 0, ignoreCase = 1, multiline = 2 };  // multiline: ^ and $ match at line ends too

    // A bad expression is logged and matches nothing.
    explicit Pattern(std::string_view expression, int options = none);
    bool valid() const { return code_ != nullptr; }

    struct Match {
        std::size_t start = 0, end = 0;        // bytes of the text
        std::vector<std::string_view> groups;  // 0 = the whole match; a group that took no part is ""
    };

    bool matches(std::string_view text) const;  // anywhere in the text
    std::vector<Match> all(std::string_view text) const;
    std::string replace(std::string_view text, std::string_view with) const;  // every match, `with` taken literally
    std::string replace(std::string_view text, const std::function<std::string(const Match&)>& with) const;

  private:
    std::shared_ptr<void> code_;
};

}  // namespace solvane
