/*
 * Compiles expressions with PCRE2 and runs them over UTF-8 text. The public methods share one
 * search loop and hand it a function that takes each match and says whether to go on. The groups
 * of a match are views into the searched text, so a result of all() is usable only while that text
 * lives.
 */
#include "platform/base/pattern.h"

#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>

#include <cstdint>

#include "platform/base/log.h"
#include "platform/base/text.h"

namespace solvane {

namespace {

std::string explain(int error) {
    PCRE2_UCHAR text[256] = "";
    pcre2_get_error_message(error, text, sizeof text);
    return reinterpret_cast<const char*>(text);
}

PCRE2_SPTR units(std::string_view text) { return reinterpret_cast<PCRE2_SPTR>(text.data()); }

}  // namespace

Pattern::Pattern(std::string_view expression, int options) {
    std::uint32_t flags = PCRE2_UTF | PCRE2_UCP | PCRE2_MATCH_INVALID_UTF | PCRE2_ALT_BSUX | PCRE2_ALLOW_EMPTY_CLASS |
                          PCRE2_MATCH_UNSET_BACKREF | PCRE2_DOLLAR_ENDONLY | PCRE2_ALT_CIRCUMFLEX;
    if (options & ignoreCase) flags |= PCRE2_CASELESS;
    if (options & multiline) flags |= PCRE2_MULTILINE;
    std::unique_ptr<pcre2_compile_context, void (*)(pcre2_compile_context*)> context(
        pcre2_compile_context_create(nullptr), pcre2_compile_context_free);
    // The default line break depends on how the library was built; set here, it is the same
    // everywhere.
    pcre2_set_newline(context.get(), PCRE2_NEWLINE_LF);
    int error = 0;
    PCRE2_SIZE at = 0;
    pcre2_code* code = pcre2_compile(units(expression), expression.size(), flags, &error, &at, context.get());
    if (code) {
        code_ = std::shared_ptr<pcre2_code>(code, pcre2_code_free);
    } else {
        logLine(LogLevel::error, "Pattern",
                explain(error) + " at " + std::to_string(at) + " of " + std::string(expression));
    }
}

// Calls `found` for one match after the other until it says false.
template <class F>
static void search(const std::shared_ptr<void>& code, std::string_view text, F found) {
    if (!code) return;
    auto* compiled = static_cast<pcre2_code*>(code.get());
    // An empty view may hold a null pointer; the library gets a real address instead.
    if (!text.data()) text = "";
    std::unique_ptr<pcre2_match_data, void (*)(pcre2_match_data*)> data(
        pcre2_match_data_create_from_pattern(compiled, nullptr), pcre2_match_data_free);
    std::size_t from = 0;
    while (from <= text.size()) {
        // The whole text is passed with an offset, not cut off at the front, so that ^ and
        // lookbehinds still see what stands before it.
        int result = pcre2_match(compiled, units(text), text.size(), from, 0, data.get(), nullptr);
        if (result < 0) {
            if (result != PCRE2_ERROR_NOMATCH) logLine(LogLevel::warnning, "Pattern", explain(result));
            return;
        }
        const PCRE2_SIZE* ends = pcre2_get_ovector_pointer(data.get());
        Pattern::Match match{ends[0], ends[1], {}};
        for (std::uint32_t i = 0; i < pcre2_get_ovector_count(data.get()); ++i) {
            // The result is one more than the highest group that took part; groups from there on,
            // and unset ones below, become "".
            bool took = static_cast<int>(i) < result && ends[2 * i] != PCRE2_UNSET;
            match.groups.push_back(took ? text.substr(ends[2 * i], ends[2 * i + 1] - ends[2 * i]) : "");
        }
        if (!found(match)) return;
        from = match.end;
        // Without this step the same empty match would be found forever. "x*" on "ab" matches at
        // 0, 1 and 2, so replacing with "-" gives "-a-b-".
        if (match.end == match.start) {  // an empty match: go on behind the next character
            if (from == text.size()) return;
            std::string_view rest = text.substr(from);
            takeCharacter(rest);
            from = text.size() - rest.size();
        }
    }
}

bool Pattern::matches(std::string_view text) const {
    bool any = false;
    search(code_, text, [&](const Match&) {
        any = true;
        return false;
    });
    return any;
}

std::vector<Pattern::Match> Pattern::all(std::string_view text) const {
    std::vector<Match> matches;
    search(code_, text, [&](const Match& match) {
        matches.push_back(match);
        return true;
    });
    return matches;
}

std::string Pattern::replace(std::string_view text, std::string_view with) const {
    return replace(text, [with](const Match&) { return std::string(with); });
}

std::string Pattern::replace(std::string_view text, const std::function<std::string(const Match&)>& with) const {
    std::string out;
    std::size_t copied = 0;
    search(code_, text, [&](const Match& match) {
        out += text.substr(copied, match.start - copied);
        out += with(match);
        copied = match.end;
        return true;
    });
    // Copies what follows the last match; with no match, or an expression that didn't compile,
    // that is the whole text.
    out += text.substr(copied);
    return out;
}

}  // namespace solvane
