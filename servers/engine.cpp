/*
 * Takes a request's address and body apart into a path and decoded name-value pairs.
 */
#include "engine.h"

#include "platform/base/hash.h"
#include "platform/base/text.h"

namespace solvane::standin {

static std::map<std::string, std::string> fields(std::string_view text) {
    std::map<std::string, std::string> found;
    for (const std::string& pair : splitFilled(text, "&")) {
        const std::size_t equal = pair.find('=');
        // Plus signs become spaces before percent-decoding, so an encoded plus survives: "a+b%2Bc"
        // gives "a b+c".
        auto decode = [](const std::string& part) { return percentDecode(replaceAll(part, "+", " ")); };
        // A name without "=" gets an empty value, and of equal names the last one counts.
        found[decode(pair.substr(0, equal))] = equal == std::string::npos ? "" : decode(pair.substr(equal + 1));
    }
    return found;
}

WebRequest::WebRequest(std::string_view target, std::string_view body) : form(fields(body)) {
    const std::size_t mark = target.find('?');
    path = percentDecode(target.substr(0, mark));
    if (mark != std::string_view::npos) query = fields(target.substr(mark + 1));
}

std::string WebRequest::field(const std::string& name) const {
    const auto at = form.find(name);
    return at == form.end() ? "" : at->second;
}

}  // namespace solvane::standin
