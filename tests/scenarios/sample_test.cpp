#include <gtest/gtest.h>

#include "platform/base/log.h"
#include "sample/tour.h"

namespace solvane {
namespace {

TEST(Sample, EverythingAtOnce) {
    std::string errors;
    Player player("sample");
    addLogSink([&](LogLevel level, std::string_view, std::string_view line) {
        if (level == LogLevel::error) errors += std::string(line) + "\n";
    });
    tourSample(player);
    EXPECT_EQ(errors, "");
}

}  // namespace
}  // namespace solvane
