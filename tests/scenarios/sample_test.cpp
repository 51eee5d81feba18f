/*
 * Takes a player of its own through the sample tour.
 */
#include <gtest/gtest.h>

#include "sample/tour.h"

namespace solvane {
namespace {

TEST(Sample, EverythingAtOnce) {
    Player player("sample");
    tourSample(player);
}

}  // namespace
}  // namespace solvane
