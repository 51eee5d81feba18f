// The texts that players see, by key, from the edition's lan.xml.
#pragma once
#include <concepts>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace solvane {

class XmlDocument;

// A text or a number for a place in a text; numbers read as players write them: 500, 2.5.
struct LangValue {
    LangValue(std::string_view value) : text(value) {}
    LangValue(const std::string& value) : text(value) {}
    LangValue(const char* value) : text(value) {}
    template <std::integral T>
    LangValue(T value) : text(std::to_string(value)) {}
    LangValue(double value);
    std::string text;
};

// A text may have places for values, "parma1" to "parma9", line breaks ("\n" as two characters in the file) and items
// separated by "|".
class LangManager {
  public:
    static LangManager& getLang();  // the client's

    // LangManager::t("openActityLevel", {7}). A key without a text gives the key itself, and one line in the log.
    static std::string t(std::string_view key, const std::vector<LangValue>& values = {});
    static std::string replace(std::string_view key, const LangValue& value) { return t(key, {value}); }
    static std::vector<std::string> ta(std::string_view key);  // the items of a list, at least one

    // Reads lan.xml from where the resources are newest; a damaged one in storage makes room for the package's, which
    // also has what an older one lacks. False, logged, when there is no readable one: the texts stay as they were.
    bool init();
    void resolveXML(const XmlDocument& document);  // adds its texts, or puts them in place of others
    bool has(std::string_view key) const { return texts_.contains(key); }

  private:
    bool read(const std::string& place);
    std::string find(std::string_view key);

    std::map<std::string, std::string, std::less<>> texts_;
    std::set<std::string, std::less<>> missed_;  // already logged
};

}  // namespace solvane
