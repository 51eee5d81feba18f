/*
 * Pins down number handling to exact results: reading and writing texts, cutting reals to 32 bits,
 * rounding, and random draws. Tables of inputs run through one loop each, with the offending input
 * printed on failure where a row alone wouldn't tell. Seeded draws must repeat exactly; unseeded
 * ones come from the current client's generator and are checked only for range and mean.
 */
#include "platform/base/numbers.h"

#include <gtest/gtest.h>

#include "platform/client.h"

namespace solvane {
namespace {

TEST(Numbers, TextsToNumbersAndBack) {
    // Text that isn't wholly a number gives NaN as a real but 0 as an int. A readable number too
    // large for an int wraps, so 4294967295 becomes -1.
    struct {
        const char* text;
        int whole;
        double real;
    } cases[] = {
        {"12.9", 12, 12.9},
        {"0042", 42, 42},
        {" -3.7\n", -3, -3.7},
        {"+5", 5, 5},
        {".5", 0, 0.5},
        {"1e3", 1000, 1000},
        {"4294967295", -1, 4294967295.0},
        {"1e-999", 0, 0},
        {"12a", 0, NAN},
        {"", 0, NAN},
        {"  ", 0, NAN},
        {"-", 0, NAN},
        {"+-1", 0, NAN},
        {"inf", 0, NAN},
        {"nan", 0, NAN},
        {"0x10", 0, NAN},
        {"1 2", 0, NAN},
        {"1e999", 0, INFINITY},
    };
    for (auto& c : cases) {
        EXPECT_EQ(toInt(c.text), c.whole) << c.text;
        double real = toReal(c.text);
        // NaN equals nothing, itself included, so it needs a test of its own.
        EXPECT_TRUE(real == c.real || (std::isnan(real) && std::isnan(c.real))) << c.text << " is " << real;
    }
    std::pair<double, const char*> texts[] = {
        {0.5, "0.5"},
        {100, "100"},
        {2500 / 1000.0, "2.5"},
        {90 / 60.0, "1.5"},
        {-0.0, "0"},
        {-1200.25, "-1200.25"},
        {0.1 + 0.2, "0.30000000000000004"},
        {1e-6, "0.000001"},
        {1.5e-7, "1.5e-7"},
        {123456789012345680000.0, "123456789012345680000"},
        {1e21, "1e+21"},
        {NAN, "NaN"},
    };
    for (auto& [number, text] : texts) EXPECT_EQ(numberText(number), text);
}

TEST(Numbers, RealsAreCutAtEachAssignment) {
    // The fraction goes first, toward zero, then the low 32 bits are kept: 3 * 4294967296 + 7
    // leaves 7. Products may fall just short: 0.29 * 100 gives 28, and adding an epsilon would
    // break that.
    std::pair<double, int> cases[] = {
        {12.9, 12},
        {-3.7, -3},
        {NAN, 0},
        {INFINITY, 0},
        {2147483648.0, INT32_MIN},
        {-2147483649.0, INT32_MAX},
        {1e300, 0},
        {4294967296.0 * 3 + 7, 7},
        {180 * 1.4, 251},
        {1000 * 0.6 * 0.5, 300},
        {0.999 * 100, 99},
        {0.29 * 100, 28},
        {std::floor(100 * std::pow(1.1, 5) - 100), 61},
        {std::floor(37 * std::pow(1.1, 3) - 37), 12},
    };
    for (auto& [real, whole] : cases) EXPECT_EQ(cutToInt(real), whole) << real;
    EXPECT_EQ(cutToUnsigned(-1.5), 0xFFFFFFFFu);

    int right = 50, left = 50;  // a marker that moves 100 points a second
    // 53.33 is cut to 53 but 46.67 to 46, so one step covers 3 points to the right and 4 to the
    // left.
    right = cutToInt(right + 100 / 30.0);
    left = cutToInt(left - 100 / 30.0);
    EXPECT_EQ(right, 53);
    EXPECT_EQ(left, 46);
    EXPECT_EQ(half(1365 - 1425), -30);
    // Halving rounds down, where cutting -2.95 toward zero would give -2.
    EXPECT_EQ(half(-5.9), -3);
    // Ties go up, toward the larger number, on both sides of zero.
    EXPECT_EQ(nearest(2.5), 3);
    EXPECT_EQ(nearest(-2.5), -2);
}

// The last row fails when the compiler fuses the multiplication and the addition.
TEST(Numbers, SeededDrawsAreTheSameOnEveryMachine) {
    struct {
        int seed, least, most;
        std::vector<int> draws;
    } cases[] = {
        {1, 0, 99, {38, 87, 16, 85, 44, 83, 77, 30, 45, 45, 61, 56}},
        {1, 0, 4, {3, 2, 1, 0, 4, 3, 2, 0}},
        {12345, 0, 4, {2, 2, 0, 0, 3, 4, 2, 2}},
        {-7, 0, 4, {4, 0, 3, 4, 2, 3, 2, 4}},
        {1, 5, 4, {0, 0}},
    };
    SeededRandom random;
    for (auto& c : cases) {
        random.setNext(c.seed);
        for (int expected : c.draws) EXPECT_EQ(random.draw(c.least, c.most), expected) << "seed " << c.seed;
    }
    // The range may change between draws without restarting the sequence.
    random.setNext(4);
    EXPECT_EQ(random.draw(0, 3), 1);
    EXPECT_EQ(random.draw(0, 3), 3);
    EXPECT_EQ(random.draw(4, 7), 7);
    EXPECT_EQ(random.draw(4, 7), 5);
}

TEST(Numbers, UnseededDrawsStayInRange) {
    Client client;
    Client::Scope here(client);
    double sum = 0;
    for (int i = 0; i < 10000; ++i) {
        double r = Random::instance().next();
        ASSERT_TRUE(r >= 0 && r < 1);
        sum += r;
    }
    // The mean of 10000 even draws strays by about 0.003, so 0.05 leaves ample room.
    EXPECT_NEAR(sum / 10000, 0.5, 0.05);
}

}  // namespace
}  // namespace solvane
