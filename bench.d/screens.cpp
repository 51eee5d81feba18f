// Twice through all screens and dialogs (tests/evening), really drawn: how long each takes from the tap, what its
// fights cost, and whether memory stays level. Then a bag of 500. The stand-ins answer in the next frame, and are
// counted.
#include <exception>

#include "evening/tour.h"
#include "game/data/currency.h"
#include "game/data/goodslist.h"
#include "game/items/shop/shelves.h"
#include "platform/base/memory.h"
#include "stopwatch.h"

using namespace solvane;

namespace {

// Hangs its measuring on two steps of the tour: arrive times the way to a sight, look plays a
// round if the sight is a fight. arrive has to come first, as it clears the memory figure that
// look reads.
class Timekeeper : public Tour {
  public:
    Timekeeper(Evening& evening, Stopwatch& watch) : Tour(evening), watch_(watch) {}

    void printWaits(std::size_t longest) {
        // Sorts the stored waits themselves, longest first, so the loop below can stop at the
        // first one that is neither among the longest nor over the bound.
        std::ranges::sort(waits_, std::greater(), &Wait::wall);
        std::printf("from the tap to the first picture, the longest of %zu:\n", waits_.size());
        // Waits at or over the bound are printed even beyond the asked number: with ten of them
        // and longest = 8, all ten appear.
        for (std::size_t i = 0; i < waits_.size() && (i < longest || waits_[i].wall >= bound); ++i) {
            const std::string work = std::to_string(std::lround(waits_[i].processor));
            printFigure("  " + waits_[i].name + " (" + work + " ms of processor time)", waits_[i].wall, bound, "ms", 0);
        }
    }
    void printFights() const {
        for (const Fight& fight : fights_) {
            printFigure(fight.name + ": a frame besides drawing", fight.frame, 1, "ms");
            printFigure("  the most memory", fight.memory, 250, "MB", 0);
        }
    }

  private:
    void arrive(const Sight& sight) override {
        // Starts the count anew for each sight, so a fight isn't charged with the memory of an
        // earlier one.
        watch_.inFights = 0;
        // Fights and their ends come when the game says so.
        if (sight.kind == Sight::fight || dynamic_cast<GameWorld*>(Navigator::instance().activeScreen()))
            return Tour::arrive(sight);
        // The frame that took the tap is already over, so the wait counts from the moment before
        // it. The stopwatch fills these moments only while keepsMoments is set.
        const Stopwatch::Moment tap = watch_.beforeLastFrame;
        // Moves the tap's frame over to the loading ones. Until endOpening the frames count as
        // loading and are drawn, even where drawEvery would skip them.
        watch_.beginOpening();
        live(player_, tap.wall, [&] { return isThere(sight); });  // at least one frame, which is drawn
        watch_.endOpening();
        const Stopwatch::Moment seen = watch_.afterLastFrame;
        waits_.push_back({sight.name, seen.wall - tap.wall, seen.processor - tap.processor});
    }

    void look(const Sight& sight) override {
        if (sight.kind == Sight::fight) playRound(sight);
    }

    // The ant passes, and waits for its next turn.
    void playRound(const Sight& sight) {
        const double used = watch_.working;
        const int passes = watch_.passes;
        player_.tap("passBtn");
        // Lets the button of the turn just passed go away, so that the wait below finds that of
        // the next turn.
        player_.seconds(2);
        player_.waitFor("passBtn", 60);
        // A mean over the whole round, the others' moves included: 300 ms of work in 600 frames
        // give 0.5 ms.
        fights_.push_back({sight.name, (watch_.working - used) / (watch_.passes - passes), watch_.inFights});
    }

    static constexpr double bound = 100;  // ms
    struct Wait {
        std::string name;
        double wall, processor;
    };
    struct Fight {
        std::string name;
        double frame, memory;
    };
    Stopwatch& watch_;
    std::vector<Wait> waits_;
    std::vector<Fight> fights_;
};

// Gives the slowest frame.
double scrollFullBag(Player& player, Tour& tour, Stopwatch& watch) {
    constexpr int items = 500, firstID = 1000000;  // only the client knows of them
    // Must not be empty: front() and the remainder below both need at least one weapon.
    const ShopDataList::Entries weapons = Shelves::goods(Shelves::weapons, Shelves::all, Currency::paidCoin);
    for (int i = 0; i < items; ++i) {
        GoodsRecord record;
        record.onlyID = firstID + i;
        record.typeID = weapons.front()->typeID;
        // The pictures take turns while the type stays that of the first weapon. With 30 weapons,
        // item 30 gets the picture of item 0 again.
        record.frameID = weapons[static_cast<std::size_t>(i) % weapons.size()]->frameID;
        record.stutas = record.amount = 1;
        GoodsList::instance().addGoodsByStr(record);
    }
    tour.walk({{"a bag of 500", {"backPackBtn"}, "backpack"}});
    watch.part("a bag of 500");
    const std::string last = "item" + std::to_string(firstID + items - 1);
    for (int swipes = 0; !player.see(last); ++swipes) {
        // A bag that doesn't move would keep this loop going for ever, so it gives up after as
        // many swipes as there are items.
        if (swipes == items) throw std::runtime_error("the bag doesn't scroll to its end");
        player.drag("backpack/list", 0, -300, 0.1);
        player.seconds(0.5);
    }
    // The part before was closed ahead of the first swipe, so the slowest frame returned here is
    // one of the scrolling alone.
    return watch.part("scrolled to its end");
}

}  // namespace

int main() try {
    Evening evening("bench-screens", {.takesPictures = false, .isVisible = true});
    evening.start();
    evening.enter("Bimo");
    Stopwatch::printHead();
    Stopwatch watch(evening.player);
    watch.drawEvery = 10;
    // With drawEvery this leaves out nine pictures of ten in the town as well, except while
    // something opens. Timekeeper::arrive needs the moments.
    watch.sparesTown = watch.keepsMoments = true;
    Timekeeper tour(evening, watch);

    std::vector<double> inHall;  // MB after each round
    for (const std::string round : {"1 ", "2 "}) {
        tour.comeBackGrown();
        watch.part(round + "login");
        for (const Sight& sight : allSights()) {
            tour.walk({sight});
            watch.part(round + sight.name);
        }
        returnFreeMemory();
        // The first reading is dropped and only the second kept, so that a peak from before the
        // free memory was returned doesn't count for the hall.
        highestMegabytes();
        inHall.push_back(highestMegabytes());
    }
    const double scrolling = scrollFullBag(evening.player, tour, watch);

    std::puts("");
    tour.printWaits(8);
    tour.printFights();
    watch.printFigures();
    printFigure("  more in the hall after the second round than the first", inHall[1] - inHall[0], 5, "MB", 1);
    printFigure("the slowest frame while a bag of 500 scrolls", scrolling, 16, "ms", 1);
} catch (const std::exception& fault) {
    std::fprintf(stderr, "%s\n", fault.what());
    return 1;
}
