/*
 * Runs short command lines through the parser and compares one string for each, either the values
 * read or the message of the error thrown. Both construction and the typed getters sit inside the
 * try, so an error from either is compared in the same way.
 */
#include "platform/base/commandline.h"

#include <gtest/gtest.h>

#include "platform/base/text.h"

namespace solvane {

TEST(CommandLine, TakesValuesAndSaysWhatIsWrong) {
    auto read = [](const char* words) -> std::string {
        try {
            const CommandLine line(splitFilled(words, " "), {"--port", "--in"});
            // Asked before any value is read, so help wins over the unknown option and the missing
            // value in the third case.
            if (line.wantsHelp) return "help";
            return std::to_string(line.number("--port", 0, 99, 80)) + line.folder("--in", "-") + join(line.others, ",");
        } catch (const BadOption& error) {
            return error.what();
        }
    };
    const std::pair<const char*, const char*> cases[] = {{"", "80-"},
                                                         {"a --port 0 b --in .", "0.a,b"},
                                                         {"--what --port --help", "help"},
                                                         {"--what 1", "unknown option --what"},
                                                         {"--port", "--port needs a value"},
                                                         {"--port --in .", "--port needs a value"},
                                                         {"--port 8x", "--port needs a number from 0 to 99, not 8x"},
                                                         {"--port 100", "--port needs a number from 0 to 99, not 100"},
                                                         {"--in no/where", "--in: there is no folder no/where"}};
    for (const auto& [words, result] : cases) EXPECT_EQ(read(words), result) << words;
}

}  // namespace solvane
