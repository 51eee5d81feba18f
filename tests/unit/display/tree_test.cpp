/*
 * Checks how nodes behave in a tree: sizes, positions, order, hits, events and frames, and what
 * happens when handlers change the tree while it is being walked. The fixture starts the game
 * display of a client without opening a window, and the tests hang their nodes on its stage or
 * keep them apart from it. Adding returns a plain pointer to the child, and the tree keeps the
 * child alive, so a Ref is held where a node has to outlast its place.
 */
#include <gtest/gtest.h>

#include <numbers>
#include <random>

#include "platform/client.h"
#include "platform/display/display.h"
#include "platform/kit/button.h"
#include "platform/loop.h"
#include "platform/text/textbox.h"

namespace solvane {
namespace {

// A client without a window.
struct DisplayTree : testing::Test {
    Client client;
    Client::Scope scope{client};
    Stage& stage = Display::game().stage();
    DisplayTree() { Display::game().start(); }
};

TEST_F(DisplayTree, WritingASizeScalesOneAxisAndNeverBreaksTheScale) {
    struct Case {
        const char* what;
        double scaleX, scaleY, write;
        double scaleAfter, width, height;
    };
    // The scale comes from the unscaled width of 100, not from the current one, which is 0 in the
    // second case and couldn't be divided by. Writing a width of 300 turns a mirrored node back:
    // −1 becomes 3. The other axis stays as it was, so a scaleY of 2 keeps the height at 100.
    for (const Case& c : {Case{"plain", 1, 1, 200, 2, 200, 50}, Case{"from nothing", 0, 1, 50, 0.5, 50, 50},
                          Case{"mirrored", -1, 2, 300, 3, 300, 100}, Case{"to nothing", 1, 1, 0, 0, 0, 50}}) {
        SCOPED_TRACE(c.what);
        auto quad = make<Quad>(100, 50);
        auto group = make<Group>();
        group->add(make<Quad>(100, 50))->setVisible(false);  // hidden children count
        for (Node* node : {static_cast<Node*>(quad.get()), static_cast<Node*>(group.get())}) {
            node->setScale(c.scaleX, c.scaleY);
            node->setWidth(c.write);
            EXPECT_DOUBLE_EQ(node->scaleX(), c.scaleAfter);
            EXPECT_DOUBLE_EQ(node->scaleY(), c.scaleY);
            EXPECT_DOUBLE_EQ(node->width(), c.width);
            EXPECT_DOUBLE_EQ(node->height(), c.height);
        }
    }
    // An empty group has no width to scale, and 80 / 0 must not get into its scale.
    auto hollow = make<Group>();
    hollow->setWidth(80);
    hollow->setHeight(80);
    EXPECT_EQ(hollow->scaleX(), 1);
    EXPECT_EQ(hollow->scaleY(), 1);

    const auto texture = Texture::fromBitmap(PixelBitmap(60, 60));
    auto button = make<Button>(texture);
    // The badge reaches from 250 to 280, far beyond the button, and must not count in its width.
    button->add(make<Quad>(30, 30))->setX(250);  // a badge
    const Ref<Node> boxes[] = {make<NineSlice>(texture, Rect{20, 20, 20, 20}), make<TextBox>(60, 60, "ant"), button};
    for (const Ref<Node>& box : boxes) {
        // These nodes have a size of their own: writing a width sets it and puts the scale back to
        // 1, even from 0. Adding the scale makes the two widths differ, 201 and 200, so the second
        // write can't pass by doing nothing.
        for (double scale : {1, 0}) {
            box->setScaleX(scale);
            box->setWidth(200 + scale);
            EXPECT_EQ(box->width(), 200 + scale);
            EXPECT_EQ(box->scaleX(), 1);
        }
        // The width is the size of 200 times the scale without its sign.
        box->setScaleX(-0.5);
        EXPECT_EQ(box->width(), 100);
    }
}

TEST_F(DisplayTree, AChildThatRefusesToEndLeavesItsHostWhole) {
    struct MenuBar : Group {
        // Does nothing, so the bar outlives the end of its host.
        void dispose() override {}
    };
    auto bar = make<MenuBar>();
    Node* button = bar->add(make<Quad>(1, 1));
    auto host = make<Group>();
    auto plain = make<Quad>(1, 1);
    stage.add(host)->add(bar);
    host->add(plain);
    host->dispose();
    EXPECT_TRUE(plain->disposed());
    // The bar is let go but not ended, and neither is its child. It can therefore be hung up again
    // further down, with the button still in it.
    EXPECT_FALSE(bar->parent() || bar->stage() || button->disposed());
    stage.add(bar);
    EXPECT_EQ(button->stage(), &stage);
}

TEST_F(DisplayTree, PointsFindTheirWayThroughRandomTreesAndBack) {
    std::mt19937 random(7);
    auto between = [&](double low, double high) { return std::uniform_real_distribution(low, high)(random); };
    std::vector<Group*> groups{&stage};
    for (int i = 0; i < 60; ++i) {
        // The parent is drawn from the groups made so far, which gives chains of varying depth.
        // Scales stay at least 0.5 away from 0 and skews are small, so the matrices can be
        // inverted.
        Group* group = groups[random() % groups.size()]->add(make<Group>());
        group->setPosition(between(-200, 200), between(-200, 200));
        group->setPivot(between(-50, 50), between(-50, 50));
        group->setScale(between(0.5, 2) * (random() % 2 ? 1 : -1), between(0.5, 2));
        group->setRotation(between(-4, 4));
        group->setSkew(between(-0.5, 0.5), between(-0.5, 0.5));
        groups.push_back(group);
    }
    for (int i = 0; i < 300; ++i) {
        const Node& a = *groups[random() % groups.size()];
        const Node& b = *groups[random() % groups.size()];
        const Point point{between(-100, 100), between(-100, 100)};
        const Point back = a.pointFrom(&b, a.pointTo(&b, point));
        EXPECT_NEAR(back.x, point.x, 1e-6);
        EXPECT_NEAR(back.y, point.y, 1e-6);
        // The way over the stage adds up more rounding than the direct one, hence the wider
        // tolerance.
        const Point viaStage = b.pointFrom(&stage, a.pointTo(&stage, point)), direct = a.pointTo(&b, point);
        EXPECT_NEAR(viaStage.x, direct.x, 1e-5);
        EXPECT_NEAR(viaStage.y, direct.y, 1e-5);
    }
    // A scale of 0 can't be undone. The answer is NaN, which a caller has to expect.
    groups[5]->setScale(0);
    EXPECT_TRUE(std::isnan(groups[5]->pointFrom(&stage, {1, 1}).x));
}

TEST_F(DisplayTree, ThePivotIsWhereANodeTurnsMirrorsAndStands) {
    Quad quad(100, 40);
    // The pivot is the middle of the lower edge. The position says where this point lies, so
    // scaling, mirroring and turning leave it at (170.5, 300).
    quad.setPivot(50, 40);
    quad.setPosition(170.5, 300);
    for (double scale : {1.0, -1.0, 0.3}) {
        quad.setScaleX(scale);
        quad.setRotation(scale);
        // The quad has no parent, and with nullptr as the target the point comes back unchanged.
        const Point at = quad.pointTo(nullptr, {0, 0}), pivot = quad.matrix().apply({50, 40});
        EXPECT_EQ(at, (Point{0, 0}));
        EXPECT_NEAR(pivot.x, 170.5, 1e-9);
        EXPECT_NEAR(pivot.y, 300, 1e-9);
    }
    quad.setScale(1);
    // The top lies 40 above the pivot and comes to lie 40 to its right: 170.5 + 40 = 210.5.
    quad.setRotation(std::numbers::pi / 2);  // clockwise: its top points to the right
    const Point top = quad.matrix().apply({50, 0});
    EXPECT_NEAR(top.x, 210.5, 1e-9);
    EXPECT_NEAR(top.y, 300, 1e-9);
}

TEST_F(DisplayTree, ChildrenKeepTheirOrderThroughEveryWayOfAdding) {
    Group group;
    auto child = [](const char* name) {
        auto quad = make<Quad>(1, 1);
        quad->name = name;
        return quad;
    };
    auto order = [&] {
        std::string names;
        for (int i = 0; i < group.count(); ++i) names += group.at(i)->name;
        return names;
    };
    auto a = child("a"), b = child("b"), c = child("c"), d = child("d");
    group.add(a);
    group.add(b);
    group.add(c);
    // Adding a child again moves it to the top and doesn't make a second entry.
    group.add(a);
    EXPECT_EQ(order(), "bca");
    group.insertBelow(a.get(), c.get());
    EXPECT_EQ(order(), "bac");
    group.insertBelow(b.get(), c.get());
    EXPECT_EQ(order(), "abc");
    group.replace(b.get(), d.get());
    EXPECT_EQ(order(), "adc");
    // The new child is already in the group: it gives up its old place and takes that of c, so the
    // group gets shorter.
    group.replace(c.get(), a.get());
    EXPECT_EQ(order(), "da");
    // An index beyond the end means the end, and −1 below means the last child.
    group.addAt(c, 99);
    group.insert(c.get(), 0);
    EXPECT_EQ(order(), "cda");
    EXPECT_EQ(group.at(-1), a.get());

    // A node can't come to lie inside itself.
    auto inner = make<Group>();
    group.add(inner);
    inner->insert(&group, 0);
    EXPECT_EQ(inner->count(), 0);

    auto named = make<Group>();
    named->name = "d";
    group.add(named);
    EXPECT_EQ(group.find("d"), d.get());
    EXPECT_EQ(group.find<Group>("d"), nullptr);  // the first of that name is of another kind
}

TEST_F(DisplayTree, HitsTheTopmostLeafWithinClipsAndHonoursTouchabilityForTouchesOnly) {
    auto* fighter = stage.add(make<Group>());
    auto* figure = fighter->add(make<Group>());
    auto* body = figure->add(make<Quad>(100, 100));
    auto* wing = fighter->add(make<Quad>(50, 100));
    fighter->setPosition(300, 300);
    fighter->setScaleX(-1);
    // Mirrored about x = 300, the fighter reaches from 200 to 300. Stage x 290 is 10 inside it,
    // where the wing lies on top; 210 is 90, where there is just the body; 310 is −10, outside.
    EXPECT_EQ(stage.hit({290, 310}, true), wing);
    EXPECT_EQ(stage.hit({210, 310}, true), body);
    EXPECT_EQ(stage.hit({310, 310}, true), nullptr);
    wing->setTouchable(false);
    wing->setAlpha(0);
    // The second argument asks for touchable nodes. With it the untouchable wing lets the point
    // through to the body; without it the wing is found, even at alpha 0.
    EXPECT_EQ(stage.hit({290, 310}, true), body);
    EXPECT_EQ(stage.hit({290, 310}, false), wing);
    // The point lies 10 below the top of the fighter and the clip is 5 high. Clips and
    // invisibility count for both kinds of question.
    fighter->setClip({0, 0, 100, 5});
    EXPECT_EQ(stage.hit({290, 310}, false), nullptr);
    fighter->setClip({0, 0, 200, 200});
    fighter->setVisible(false);
    EXPECT_EQ(stage.hit({290, 310}, false), nullptr);
}

TEST_F(DisplayTree, TellsDescendantsOfTheStageAndAncestorsOfTheRemoved) {
    struct Log : Owner {
        std::string text;
        void listen(Node& node) {
            for (auto type : {Event::added, Event::removed, Event::detached}) {
                node.on(type).add(this, [this, &node](Event& event) {
                    // Eight letters tell the types apart and keep the expected texts short.
                    text += node.name + ":" + event.type.substr(0, 8) + ":" + event.target->name + " ";
                });
            }
        }
    } log;
    auto outer = make<Group>(), inner = make<Group>();
    auto leaf = make<Quad>(1, 1);
    outer->name = "outer", inner->name = "inner", leaf->name = "leaf";
    for (Node* node :
         {static_cast<Node*>(outer.get()), static_cast<Node*>(inner.get()), static_cast<Node*>(leaf.get())})
        log.listen(*node);
    outer->add(inner);
    inner->add(leaf);
    // Nothing is heard while the tree isn't on the stage.
    EXPECT_EQ(log.text, "");
    stage.add(outer);
    EXPECT_EQ(log.text, "outer:addedToS:outer inner:addedToS:inner leaf:addedToS:leaf ");
    log.text = "";
    inner->removeFromParent();
    // First the removed node and its descendants hear that they have left the stage, each as its
    // own target. Then a single event about `inner` rises to the parent it had, which needs the
    // old parent to be still known at that time.
    EXPECT_EQ(log.text, "inner:removedF:inner leaf:removedF:leaf inner:removed:inner outer:removed:inner ");
    EXPECT_EQ(leaf->stage(), nullptr);
}

TEST_F(DisplayTree, FramesGoFromParentsToChildrenAndBottomToTop) {
    struct Log : Owner {
        std::string text;
    } log;
    auto listen = [&](Node* node, const char* name) {
        node->onFrame().add(&log, [&log, name] { log.text += name; });
        return node;
    };
    auto* parent = stage.add(make<Group>());
    auto* top = parent->add(make<Quad>(1, 1));
    listen(top, "t");
    // Added later but at index 0, so its turn comes before that of the top one.
    listen(parent->addAt(make<Quad>(1, 1), 0), "b");
    // Stands before the handler that writes "p", which must run all the same.
    parent->onFrame().add(&log, [] { throw std::runtime_error("this handler ends alone"); });
    listen(parent, "p");
    listen(&stage, "s");
    Display::game().frame(frameSeconds);
    EXPECT_EQ(log.text, "spbt");
    Display::game().stop();
    Display::game().frame(frameSeconds);
    EXPECT_EQ(log.text, "spbt");
    Display::game().start();
    parent->on("x");
    // The top child is disposed while the frame is on its way to it, and must not get its turn any
    // more: the second round ends with "b".
    parent->onFrame().add(&log, "remover", [&] { top->dispose(); });
    Display::game().frame(frameSeconds);
    EXPECT_EQ(log.text, "spbtspb");
}

// Everything that handlers may do to a tree, in any order and from inside each other. The address checker watches.
TEST_F(DisplayTree, SurvivesHandlersThatAddRemoveMoveAndDispose) {
    for (unsigned seed = 1; seed <= 20; ++seed) {
        std::mt19937 random(seed);
        struct Script : Owner {
        } script;
        std::vector<Ref<Group>> nodes;
        int depth = 0;
        std::function<void()> act = [&] {
            // Changing the tree sends events whose handlers come back here, so without a limit
            // this might not end. Four calls can be open inside each other.
            if (depth > 3) return;
            ++depth;
            // References and not plain pointers: a handler may dispose either node or replace it
            // in the list while this call still works with it.
            Ref<Group> node = nodes[random() % nodes.size()], other = nodes[random() % nodes.size()];
            switch (random() % 6) {
                case 0:
                case 1:
                    other->add(node);
                    break;
                case 2:
                    node->removeFromParent();
                    break;
                case 3:
                    stage.addAt(node, static_cast<int>(random() % 4));
                    break;
                case 4:
                    node->removeAll();
                    break;
                case 5:
                    node->dispose();
                    // A disposed node gives its place to a new one, so later steps don't pick it
                    // again.
                    for (auto& place : nodes) {
                        if (place == node) place = make<Group>();
                    }
            }
            --depth;
        };
        for (int i = 0; i < 12; ++i) nodes.push_back(make<Group>());
        for (int step = 0; step < 200; ++step) {
            FrameLoop::instance().run([&] {
                Ref<Group> node = nodes[random() % nodes.size()];
                const auto types = {Event::added, Event::removed, Event::detached};
                // Listeners pile up over the steps, so a single change can set off more and more
                // of them from inside each other.
                node->on(*(types.begin() + random() % 3)).add(&script, act);
                node->onFrame().add(&script, "frame", act);
                act();
                Display::game().frame(frameSeconds);
            });
            for (const Ref<Group>& node : nodes) {
                // isIn and stage() must give the same answer after each step, whatever the
                // handlers did in between.
                const bool onStage = node->isIn(stage);
                ASSERT_EQ(node->stage() != nullptr, onStage);
            }
        }
        // Nodes left on the stage would carry handlers that refer to the locals of this round.
        // They have to go while these still exist, as leaving may call the handlers once more.
        stage.disposeChildren();
    }
}

}  // namespace
}  // namespace solvane
