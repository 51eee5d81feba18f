/*
 * Runs the tests and fails those that leave something for takeLastWords when they end.
 */
#include <gtest/gtest.h>

#include "harness/complaints.h"

namespace {

class LastWords : public testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override { EXPECT_EQ(solvane::Complaints::takeLastWords(), ""); }
};

}  // namespace

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    // The list of listeners takes ownership, hence no delete.
    testing::UnitTest::GetInstance()->listeners().Append(new LastWords);
    return RUN_ALL_TESTS();
}
