/*
 * Fixes the rules for lifetimes and for changes made in the middle of a dispatch. Signals are
 * altered, re-entered and even destroyed by their own listeners, counted objects are given up
 * inside a release pool, and managers end together with their client. The order of calls is
 * recorded in strings, vectors and counters that outlive the objects writing to them.
 */
#include "platform/base/signal.h"

#include <gtest/gtest.h>

#include "platform/client.h"

namespace solvane {
namespace {

struct Ear : Owner {
    std::vector<int> heard;
    void hear(int n) { heard.push_back(n); }
    void hearNothing() { heard.push_back(-1); }
};

TEST(Signal, SameListenerCountsOnceAndOnceListenersLeaveFirst) {
    Signal<int> signal;
    Ear ear;
    signal.add(&ear, &Ear::hear);
    signal.add(&ear, &Ear::hear);
    // The listener is taken off before it is called, so the nested dispatch(2) reaches only hear.
    // Otherwise 200 would follow the 2.
    signal.addOnce(&ear, "once", [&](int n) {
        ear.heard.push_back(n * 100);
        if (n == 1) signal.dispatch(2);
    });
    signal.dispatch(1);
    EXPECT_EQ(ear.heard, (std::vector<int>{1, 100, 2}));
    signal.add(&ear, &Ear::hearNothing);  // takes fewer arguments
    signal.remove(&ear, &Ear::hear);
    ear.heard.clear();
    signal.dispatch(3);
    EXPECT_EQ(ear.heard, (std::vector<int>{-1}));
}

TEST(Signal, ChangesDuringADispatchCountFromTheNextButDisposedOwnersAreSilent) {
    auto signal = std::make_unique<Signal<>>();
    std::string calls;
    Ear first, removed, disposed, late;
    signal->add(&first, [&] {
        calls += 'a';
        // A removed listener is still called in the running dispatch and an added one is not yet,
        // but a disposed owner falls silent at once. That gives "ar", then "al".
        signal->remove(&removed, "r");
        signal->add(&late, "l", [&] { calls += 'l'; });
        disposed.dispose();
    });
    signal->add(&removed, "r", [&] { calls += 'r'; });
    signal->add(&disposed, "d", [&] { calls += 'd'; });
    signal->dispatch();
    EXPECT_EQ(calls, "ar");
    signal->dispatch();
    EXPECT_EQ(calls, "aral");
    EXPECT_EQ(signal->count(), 2);
    // Dispatch may not touch its signal after this listener returns, as the signal no longer
    // exists.
    signal->add(&first, "end", [&] { signal.reset(); });  // the sender itself goes
    signal->dispatch();
    EXPECT_EQ(calls, "aralal");
}

TEST(Ref, ObjectsGivenUpInAnEventGoAfterIt) {
    struct Thing : RefCounted {
        explicit Thing(bool& gone) : gone_(gone) {}
        ~Thing() override { gone_ = true; }
        bool& gone_;
    };
    bool gone = false;
    {
        ReleasePool event;
        Ref<Thing> thing = make<Thing>(gone);
        // The plain pointer stays good after the last Ref is dropped, because the pool keeps the
        // object until the block ends.
        Thing* last = thing.get();
        thing = nullptr;
        { Ref<Thing> again(last); }  // held once more by somebody's handler: it still goes only once
        EXPECT_FALSE(gone);
    }
    EXPECT_TRUE(gone);
}

TEST(Ref, AnObjectThatHoldsItselfInItsDestructorGoesOnce) {
    struct Thing : RefCounted {
        explicit Thing(int& ends) : ends_(ends) {}
        ~Thing() override {
            // The limit of 5 stops the recursion if a Ref taken here ever ran the destructor
            // again, so the test would fail on a count and not on the stack.
            if (++ends_ < 5) Ref<Thing> self(this);  // as a node does that disposes itself there
        }
        int& ends_;
    };
    int ends = 0;
    make<Thing>(ends);
    {
        ReleasePool event;
        make<Thing>(ends);
    }
    // One end for the object made outside a pool and one for the object made inside.
    EXPECT_EQ(ends, 2);
}

TEST(Client, EachHasManagersOfItsOwnThatEndWithItTheYoungestFirst) {
    struct Diary {
        std::string* text = nullptr;
        ~Diary() { *text += "diary "; }
    };
    struct Writer {
        // Asking for the Diary here makes it before the Writer is complete, so the Writer is the
        // younger, ends first and can still write to it.
        Diary& diary = Client::of<Diary>();
        ~Writer() { *diary.text += "writer "; }
    };
    // Declared before the clients, as the destructors of their managers write to these strings.
    std::string first, second;
    Client one;
    Client::Scope here(one);
    Client::of<Writer>().diary.text = &first;
    {
        Client two;
        Client::Scope there(two);
        Client::of<Writer>().diary.text = &second;
    }
    EXPECT_EQ(second, "writer diary ");
    EXPECT_EQ(Client::of<Diary>().text, &first);
    EXPECT_EQ(first, "");
}

}  // namespace
}  // namespace solvane
