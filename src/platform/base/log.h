// Log lines: "[" level "][" category "]: " message. The console always hears them; more sinks can be added.
#pragma once
#include <functional>
#include <string>
#include <string_view>

namespace solvane {

enum class LogLevel { debug, info, warnning, error, fatal };
const char* levelName(LogLevel level);  // "DEBUG" "INFO" "WARNNING" "ERROR" "FATAL"

void logLine(LogLevel level, std::string_view category, std::string_view message);

// Hears every line of this client (of the process, when none is running) after the console. Must not log itself.
using LogSink = std::function<void(LogLevel, std::string_view category, std::string_view line)>;
void addLogSink(LogSink sink);

}  // namespace solvane
