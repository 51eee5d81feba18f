#include "platform/base/log.h"

#include <cstdio>

#include "platform/base/pattern.h"
#include "platform/base/text.h"
#include "platform/client.h"

namespace solvane {

namespace {
struct Sinks {
    std::vector<LogSink> all, journals;
    bool speaking = false;  // a sink that logs would never end
};

// By value: one may add another.
void tell(std::vector<LogSink> sinks, LogLevel level, std::string_view category, std::string_view text) {
    for (const LogSink& sink : sinks) {
        try {
            sink(level, category, text);
        } catch (...) {  // this may be the very call that tells of a failed handler: nothing may leave it
            std::fputs("[ERROR][log]: a sink has failed\n", stderr);
        }
    }
}
}  // namespace

const char* levelName(LogLevel level) {
    static const char* const names[] = {"DEBUG", "INFO", "WARNNING", "ERROR", "FATAL"};
    return names[static_cast<int>(level)];
}

void logLine(LogLevel level, std::string_view category, std::string_view message, std::string_view inWords) {
    std::string line =
        std::string("[") + levelName(level) + "][" + std::string(category) + "]: " + std::string(message);
    std::fprintf(stderr, "%s\n", line.c_str());
    if (!Client::any()) return;
    Sinks& sinks = Client::of<Sinks>();
    if (sinks.speaking) return;
    sinks.speaking = true;
    tell(sinks.all, level, category, line);
    tell(sinks.journals, level, category, inWords.empty() ? message : inWords);
    sinks.speaking = false;
}

void logValues(const std::vector<std::string>& values) { std::fprintf(stderr, "%s\n", join(values, ",").c_str()); }

std::string fillIn(std::string_view message, const std::vector<std::string>& values) {
    std::string text(message);
    for (std::size_t i = 0; i < values.size(); ++i) text = replaceAll(text, "{" + std::to_string(i) + "}", values[i]);
    return text;
}

// JSON inside a JSON text has its quotation marks escaped, so a mark is a quote behind any number of backslashes, and
// the next one with equally many ends the text. Backslashes that the text itself ends in stand before it, each as two
// that are escaped like the mark.
std::string hideSecrets(std::string_view text) {
    static const Pattern secret(R"re(((\\*)"[\w-]*(?:key|password|token|secret)[\w-]*\2"\s*:\s*))re"
                                R"re((?:\2"[\s\S]*?(?:(?<!\\)(?:(?:\2\\){2})*+\2"|$)|[^\s,{}\[\]"\\]+))re",
                                Pattern::ignoreCase);
    return secret.replace(text, [](const Pattern::Match& match) {
        std::string mark = std::string(match.groups[2]) + '"';
        return std::string(match.groups[1]) + mark + "***" + mark;
    });
}

void addLogSink(LogSink sink) { Client::of<Sinks>().all.push_back(std::move(sink)); }
void addJournalSink(LogSink sink) { Client::of<Sinks>().journals.push_back(std::move(sink)); }

}  // namespace solvane
