/*
 * Loads texts into a map by key and fills values into their places. init() reads the package's
 * file and then the newest one over it, each through read() and resolveXML(). Lookups by t() and
 * ta() share find(), which falls back to the key itself.
 */
#include "game/shell/lang.h"

#include "game/shell/resmanager.h"
#include "platform/base/log.h"
#include "platform/base/numbers.h"
#include "platform/base/text.h"
#include "platform/base/xml.h"
#include "platform/client.h"
#include "platform/files/files.h"

namespace solvane {

LangValue::LangValue(double value) : text(numberText(value)) {}

LangManager& LangManager::getLang() { return Client::of<LangManager>(); }

std::string LangManager::t(std::string_view key, const std::vector<LangValue>& values) {
    // One pass: a value may be what a player has typed, and a "parma2" in it is no place.
    constexpr std::string_view place = "parma";
    std::string text = getLang().find(key);
    for (std::size_t at = text.find(place); at != std::string::npos; at = text.find(place, at)) {
        // Just one digit is read: in "parma12" the 1 picks the first value and the 2 stays as
        // text. A 0, or the end of the text, wraps to a huge index, so that place is left as it
        // is.
        const auto index = static_cast<std::size_t>(text[at + place.size()] - '1');
        if (index < values.size()) {
            text.replace(at, place.size() + 1, values[index].text);
            at += values[index].text.size();
        } else {
            at += place.size();
        }
    }
    return text;
}

std::vector<std::string> LangManager::ta(std::string_view key) { return split(getLang().find(key), "|"); }

std::string LangManager::find(std::string_view key) {
    auto at = texts_.find(key);
    if (at != texts_.end()) return at->second;
    if (missed_.emplace(key).second) logLine(LogLevel::warnning, "LangManager", "no text for " + std::string(key));
    return std::string(key);
}

bool LangManager::init() {
    constexpr std::string_view file = "lan.xml";
    ResManager& resources = ResManager::instance();
    read(Files::package("res/lan.xml"));  // for what an older copy in storage lacks
    // The second try runs only if storage had a copy to discard; otherwise it would read the same
    // file again.
    return read(resources.getResFile(file)) || (resources.discard(file) && read(resources.getResFile(file)));
}

bool LangManager::read(const std::string& place) {
    const auto bytes = Files::instance().read(place);
    std::string error = "no such file";
    const auto document = bytes ? XmlDocument::parse(*bytes, &error) : nullptr;
    if (document) error = "holds no texts";
    if (!document || !document->root().child("config")) {
        logLine(LogLevel::error, "LangManager", place + ": " + error);
        return false;
    }
    resolveXML(*document);
    return true;
}

void LangManager::resolveXML(const XmlDocument& document) {
    // Keys that are still without a text after this load are logged once more.
    missed_.clear();
    for (const XmlNode& entry : document.root().children("config")) {
        const auto value = entry.attribute("value");
        // A "value" attribute goes before the entry's own text; of entries with the same id the
        // last one counts.
        texts_[entry.textOf("id")] = replaceAll(value ? std::string(*value) : entry.text(), "\\n", "\n");
    }
}

}  // namespace solvane
