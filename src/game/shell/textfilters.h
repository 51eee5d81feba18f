// What players write, cleaned and checked.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace solvane {

class Pattern;

// Banned words, from the package's list: one expression a line.
class DirtyWordFilter {
  public:
    static DirtyWordFilter& getInstance();
    DirtyWordFilter();  // with the package's list
    explicit DirtyWordFilter(std::string_view list);
    ~DirtyWordFilter();

    // Every banned word replaced by one "*", in any letter case.
    std::string runFilter(std::string_view words) const;

  private:
    std::vector<Pattern> groups_;
};

// Names and messages of unions may hold no punctuation.
struct RegExpFilter {
    struct Checked {
        std::string text;  // "" when refused
        int bytes = 0;     // on the wire, with the two of its length; 0 when refused
    };
    static Checked filter(std::string_view text);
    static Checked expectSpace(std::string_view text);  // blanks are allowed
};

// What somebody else has typed, fit for a row: line ends and other control characters become blanks, damaged UTF-8 is
// replaced, and no more than so many characters stay.
std::string oneLine(std::string_view text, int most = 300);
// The same for a name within a sentence, to which it leaves room.
std::string shortName(std::string_view name);

struct StringUtil {
    // Without white space and "|" at the start of each line; line ends stay as they are.
    static std::string trim(std::string_view text);
    // The value of a variable in "a=1&b=2"; "" when it isn't there.
    static std::string getQueryStringVar(std::string_view query, std::string_view name);
};

struct Trim {
    static std::string trim(std::string_view text);  // at both ends of the whole text
};

}  // namespace solvane
