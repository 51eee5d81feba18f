// Log lines: "[" level "][" category "]: " message. The console always hears them; more sinks can be added.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace solvane {

enum class LogLevel { debug, info, warnning, error, fatal };
const char* levelName(LogLevel level);  // "DEBUG" "INFO" "WARNNING" "ERROR" "FATAL"

// `inWords`, where given, is what the journal (platform/journal.h) has in place of the message.
void logLine(LogLevel level, std::string_view category, std::string_view message, std::string_view inWords = {});

// One console line without level and category, the values joined by ",". Sinks don't hear it.
void logValues(const std::vector<std::string>& values);

// Puts the values in place of {0}, {1}, …, one after the other over the text so far; what has no value stays.
std::string fillIn(std::string_view message, const std::vector<std::string>& values);

// The message with the values of secret JSON members ("key", "sessionkey", "password", "accessToken", "apiKey",
// "appkey") replaced by ***, also in JSON that stands as a text inside JSON. For whatever came from or goes to a
// server.
std::string hideSecrets(std::string_view text);

// Hears every line of this client (of the process, when none is running) after the console. Must not log itself.
using LogSink = std::function<void(LogLevel, std::string_view category, std::string_view line)>;
void addLogSink(LogSink sink);
void addJournalSink(LogSink sink);  // hears the bare message, or what it is in words

}  // namespace solvane
