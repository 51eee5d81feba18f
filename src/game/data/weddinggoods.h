// What a marriage costs: its goods, by category and frame, and its prices.
#pragma once

namespace solvane {

struct WeddingGoods {
    static constexpr int prop = 36, proposalProp = 1071, divorceProp = 1081;
    static constexpr int flower = 34, rose = 1081;
    static constexpr int ring = 4;

    struct Exchange {
        int given, had;  // rings
        int roses;
    };
    static constexpr Exchange exchanges[] = {{1012, 1022, 299}, {1022, 1032, 499}, {1032, 1042, 899}};

    // In paid coins.
    static constexpr int MARRYPRICE[] = {99, 1999, 4999};  // of the weddings of type 1, 2 and 3
    static constexpr int forcedDivorcePrice = 555;
};

}  // namespace solvane
