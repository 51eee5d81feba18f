#include "platform/base/log.h"

#include <cstdio>
#include <vector>

#include "platform/client.h"

namespace solvane {

namespace {
struct Sinks {
    std::vector<LogSink> all;
    bool speaking = false;  // a sink that logs would never end
};
}  // namespace

const char* levelName(LogLevel level) {
    static const char* const names[] = {"DEBUG", "INFO", "WARNNING", "ERROR", "FATAL"};
    return names[static_cast<int>(level)];
}

void logLine(LogLevel level, std::string_view category, std::string_view message) {
    std::string line =
        std::string("[") + levelName(level) + "][" + std::string(category) + "]: " + std::string(message);
    std::fprintf(stderr, "%s\n", line.c_str());
    if (!Client::any()) return;
    Sinks& sinks = Client::of<Sinks>();
    if (sinks.speaking) return;
    sinks.speaking = true;
    for (const LogSink& sink : sinks.all) sink(level, category, line);
    sinks.speaking = false;
}

void addLogSink(LogSink sink) { Client::of<Sinks>().all.push_back(std::move(sink)); }

}  // namespace solvane
