/*
 * Runs four pieces of plumbing against fixed expectations: delivery of log lines, filling of
 * numbered placeholders, masking of secrets in JSON-like text, and an event bus keyed by type
 * name. The log test enters a client's scope before it adds sinks, while the other tests work on
 * plain values or a local bus.
 */
#include "platform/base/log.h"

#include <gtest/gtest.h>

#include "platform/base/dispatcher.h"
#include "platform/client.h"

namespace solvane {
namespace {

TEST(Log, LinesReachSinksWhateverOtherSinksDo) {
    Client client;
    Client::Scope here(client);
    std::vector<std::string> lines;
    // Throws something that is no std::exception, and the sink after it must still get the line.
    addLogSink([](LogLevel, std::string_view, std::string_view) { throw 1; });
    addLogSink([&](LogLevel, std::string_view, std::string_view line) {
        lines.emplace_back(line);
        // A line logged from inside a sink must reach no sink, or this one would call itself
        // without end.
        logLine(LogLevel::debug, "sink", "not heard");
    });
    logLine(LogLevel::warnning, "mySocket", "close");
    EXPECT_EQ(lines, (std::vector<std::string>{"[WARNNING][mySocket]: close"}));
}

TEST(Log, ValuesFillTheTextSoFar) {
    EXPECT_EQ(fillIn("{0}-{0}", {"5"}), "5-5");
    // Values go in one after another: the first turns the text into "{1}", which the second then
    // turns into "b".
    EXPECT_EQ(fillIn("{0}", {"{1}", "b"}), "b");
    EXPECT_EQ(fillIn("{0} {1} {2}", {"a", "b"}), "a b {2}");
    EXPECT_EQ(fillIn("isHardwareRendering:", {"true"}), "isHardwareRendering:");
}

TEST(Log, SecretsAreHiddenAtEveryDepth) {
    // A quote ends a value only if the backslashes before it pair up: after three it belongs to
    // the value, after four it closes it.
    std::pair<const char*, const char*> cases[] = {
        {R"({"key":"abc","mid":1})", R"({"key":"***","mid":1})"},
        {R"({"password" : 1234,"kind":"abc"})", R"({"password" : "***","kind":"abc"})"},
        {R"({"accessToken":"a\"b","x":"y"})", R"({"accessToken":"***","x":"y"})"},
        {R"({"data":"{\"sessionkey\":\"abc\",\"n\":2}"})", R"({"data":"{\"sessionkey\":\"***\",\"n\":2}"})"},
        {R"({"apiKey":"","appkey":"cut off)", R"({"apiKey":"***","appkey":"***")"},
        {R"({"access_token":"a","Secret":1,"TOKEN":"b"})", R"({"access_token":"***","Secret":"***","TOKEN":"***"})"},
        {R"({"text":"key"})", R"({"text":"key"})"},
        {R"({"password":"a\\\"b\\\\","token":"c","x":"y"})", R"({"password":"***","token":"***","x":"y"})"},
        {R"({"d":"{\"password\":\"a\\\\\",\"token\":\"b\",\"n\":2}"})",
         R"({"d":"{\"password\":\"***\",\"token\":\"***\",\"n\":2}"})"},
    };
    for (auto& [text, hidden] : cases) EXPECT_EQ(hideSecrets(text), hidden);
}

struct Ear : Owner {
    std::string heard;
    // The notice must carry an int, as the pointer is used unchecked.
    void hear(const Notice& notice) { heard += notice.type + std::to_string(*notice.as<int>()); }
    void ring() { heard += "!"; }
};

TEST(Dispatcher, TypesHaveTheirOwnListeners) {
    Dispatcher bus;
    Ear ear;
    bus.add("a", &ear, &Ear::hear);
    bus.add("a", &ear, &Ear::hear);
    bus.addOnce("b", &ear, &Ear::ring);
    bus.dispatch("a", 1);
    bus.dispatch("b");
    bus.dispatch("b");
    bus.dispatch("c");
    EXPECT_EQ(ear.heard, "a1!");
    bus.remove("a", &ear, &Ear::hear);
    EXPECT_FALSE(bus.has("a"));
    bus.add("b", &ear, &Ear::ring);
    bus.removeAll(&ear);
    bus.dispatch("b");
    EXPECT_EQ(ear.heard, "a1!");
}

}  // namespace
}  // namespace solvane
