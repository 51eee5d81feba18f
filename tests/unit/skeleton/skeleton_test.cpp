/*
 * Plays small XML skeletons on a clock stepped by hand and checks where bones stand, what they
 * show and what stays behind when a figure goes. The fixture gives the library one skeleton
 * document and one atlas, both named "test". The tests build figures from it, start an animation,
 * join the clock and step it with frames(). Listeners on Event::complete count rounds, change
 * clothes or dispose of the figure while it is being stepped. Expected numbers follow from the
 * keys in the document and the atlas scale of 2.
 */
#include "platform/skeleton/skeleton.h"

#include <gtest/gtest.h>

#include "harness/memory.h"
#include "platform/assets/atlas.h"
#include "platform/client.h"

namespace solvane {
namespace {

// The arm hangs on the body, so it rests at 10 + 5, -20 + 0. The bone "lost" names a parent that
// doesn't exist, and the arm's first key in "wave" comes at frame 2 instead of 0. Tests depend on
// these numbers, so a change here moves their expectations.
constexpr const char* document = R"(
<skeletons name="test">
  <figure name="ant">
    <bone name="body" x="10" y="-20"/>
    <bone name="arm" parent="body" x="5" y="0" picture="arm" left="-1" top="-2"/>
    <bone name="hat" parent="body" x="0" y="-30"/>
    <bone name="wing" parent="body" figure="wings"/>
    <bone name="lost" parent="nobody"/>
    <animation name="wave" frames="10" loop="true">
      <track bone="body"><key frame="0"/><key frame="10" rotation="90"/></track>
      <track bone="arm"><key frame="2" x="4" ease="in"/><key frame="6" x="8" alpha="0.5"/></track>
    </animation>
    <animation name="throw" frames="6">
      <track bone="arm"><key frame="0" ease="hold"/><key frame="3" picture="fist" order="3"/><key frame="6" x="7"/></track>
    </animation>
  </figure>
  <figure name="wings"><bone name="leftwing" x="1" y="1" picture="arm"/></figure>
</skeletons>)";

// Members are made in the order they are declared, so the library is fetched inside the client's
// scope. The owner is destroyed first, before the library's client.
struct SkeletonTest : testing::Test {
    Client client;
    Client::Scope scope{client};
    GeneralFactory& library = GeneralFactory::instance();
    Owner owner;

    SkeletonTest() {
        library.addSkeletonByData(*XmlDocument::parse(document));
        AtlasPictures pictures;
        // The third value is the scale: 8 by 4 pixels at 2 give a picture of 4 by 2 points.
        pictures["arm"] = {{0, 0, 8, 4}, {}, 2, {}};
        pictures["fist"] = {{8, 0, 12, 12}, {}, 2, {}};
        pictures["part/Helm"] = {{0, 16, 20, 20}, {}, 2, {}};
        // The same name with "_worn" is the look a bone shows when it is given "part/Helm". Its
        // point is the joint in pixels, so 8, 30 becomes 4, 15 in points.
        pictures["part/Helm_worn"] = {{20, 16, 40, 20}, {}, 2, Point{8, 30}};
        library.addBoneAtalsByObject(make<TextureAtlas>("test", Texture::fromBitmap(PixelBitmap(64, 64)), pictures, 1));
    }
    void frames(int count) {
        // One step is a thirtieth of a second, which moves an animation on by one of its frames.
        for (int i = 0; i < count; ++i) skeletonClock().advance(1 / 30.0);
    }
    static void expectAt(const Bone* bone, double x, double y) {
        EXPECT_NEAR(bone->joint().x, x, 1e-9);
        EXPECT_NEAR(bone->joint().y, y, 1e-9);
    }
};

TEST_F(SkeletonTest, BonesFollowTheirKeysAndParents) {
    // Figures come out in their rest pose, before any clock has touched them.
    auto ant = library.buildArmature("ant");
    Bone* arm = ant->bone("arm");
    expectAt(arm, 15, -20);
    // The arm's picture reaches from 14, -22 to 18, -20 and the wing's from 11, -19 to 15, -17.
    // Together they span 11 to 18 and -22 to -17, which is 7 by 5.
    EXPECT_EQ(ant->bounds(ant.get()), (Rect{11, -22, 7, 5}));  // with the wing, before the first step
    EXPECT_EQ(ant->bone("lost"), nullptr);

    ant->joinClock(skeletonClock());
    frames(3);
    expectAt(arm, 15, -20);  // nothing plays yet
    ant->play("wave");
    // An unknown name leaves the running animation and its label as they were.
    ant->play("unknown");  // harmless
    EXPECT_EQ(ant->label(), "wave");
    expectAt(arm, 19, -20);  // before its first key a value is that of the key
    // At frame 4 the body has turned 90 * 4 / 10 = 36 degrees. The arm is halfway between its keys
    // at 2 and 6, and easing in makes that 0.5 * 0.5 = 0.25 of the change: x is 4 + 4 * 0.25 = 5,
    // alpha is 1 - 0.5 * 0.25 = 0.875.
    frames(4);
    double turned = 36 * M_PI / 180, along = 5 + 4 + 4 * 0.25;  // half of the way, eased in
    expectAt(arm, 10 + along * std::cos(turned), -20 + along * std::sin(turned));
    EXPECT_NEAR(arm->display()->rotation(), turned, 1e-9);
    EXPECT_NEAR(arm->display()->alpha(), 0.875, 1e-9);
    // Frame 9 lies behind the arm's last key, whose values hold until the round ends.
    frames(5);
    EXPECT_NEAR(arm->display()->alpha(), 0.5, 1e-9);
    frames(1);
    expectAt(arm, 19, -20);  // round again

    ant->play("throw");
    frames(2);
    // The first key holds, so at frame 2 nothing of the next key shows yet: still the arm's
    // picture, 8 / 2 = 4 wide, at its old place in the order.
    EXPECT_EQ(arm->display()->ownBounds().width, 4);
    EXPECT_EQ(ant->indexOf(arm->display()), 0);
    frames(1);
    EXPECT_EQ(arm->display()->ownBounds().width, 6);
    EXPECT_EQ(ant->indexOf(arm->display()), 1);  // now above the wing
}

TEST_F(SkeletonTest, EndsOnceOrGoesRoundAndFreezesOffTheClock) {
    auto ant = library.buildArmature("ant");
    int completed = 0;
    // Listeners are told apart by owner and name, so "end" can be added later beside "count" under
    // the same owner.
    ant->on(Event::complete).add(&owner, "count", [&] { ++completed; });
    ant->joinClock(skeletonClock());
    // Joining twice must not step the figure twice: 35 frames of a loop of 10 complete 3 rounds,
    // while doubled steps would give 7.
    ant->joinClock(skeletonClock());
    ant->play("wave");
    frames(35);
    EXPECT_EQ(completed, 3);
    ant->play("throw");
    // "throw" has 6 frames and doesn't loop, so 20 steps complete it once. Its last key leaves the
    // arm at 10 + 5 + 7 = 22.
    frames(20);
    EXPECT_EQ(completed, 4);
    EXPECT_FALSE(ant->isPlaying());
    expectAt(ant->bone("arm"), 22, -20);  // keeps its last pose

    ant->play("wave");
    ant->leaveClock();
    ant->leaveClock();
    frames(30);
    EXPECT_EQ(completed, 4);
    // Both listeners run at the same completion, so the count still rises to 5 while the figure
    // ends itself. Dropping the test's reference here also means the event must outlast the figure
    // that sent it.
    ant->on(Event::complete).add(&owner, "end", [&] { ant->dispose(), ant = nullptr; });
    ant->joinClock(skeletonClock());
    frames(30);
    EXPECT_EQ(completed, 5);
}

TEST_F(SkeletonTest, BurstsLeaveNothingBehind) {
    std::vector<Ref<SkeletonFigure>> bursts;
    std::size_t before = 0;
    for (int round = 0; round < 20; ++round) {
        for (int i = 0; i < 50; ++i) {
            auto burst = library.buildArmature("ant");
            // The burst owns its own listener. Capturing a plain reference adds no count, so the
            // listener can't keep its figure alive.
            burst->on(Event::complete).add(burst.get(), [&self = *burst] { self.dispose(); });
            burst->play("throw");
            burst->joinClock(skeletonClock());
            bursts.push_back(burst);
        }
        // Ten steps are more than the 6 frames of "throw", so each burst has completed. The vector
        // still holds them, which is what lets disposed() be asked.
        frames(10);
        for (auto& burst : bursts) EXPECT_TRUE(burst->disposed());
        bursts.clear();
        if (round == 1) before = heldMemory();  // by now all that is shared has been made
    }
    EXPECT_EQ(heldMemory(), before);
}

TEST_F(SkeletonTest, IsDressedAndUndressed) {
    auto ant = library.buildArmature("ant");
    Bone* hat = ant->bone("hat");
    // Only what is shown counts as a child: here the arm and the wing, as the hat has no picture
    // yet.
    int children = ant->count();
    Ref<Picture> helm = library.getTextureDisplay("part/Helm");
    EXPECT_EQ(helm->width(), 20);  // alone it stands at twice its size
    hat->setDisplay(helm);
    EXPECT_EQ(ant->count(), children + 1);
    // The worn look, its joint on the bone's.
    EXPECT_EQ(helm->bounds(ant.get()), (Rect{10 - 4, -50 - 15, 20, 10}));
    hat->setVisible(false);
    EXPECT_EQ(ant->count(), children);
    hat->setVisible(true);
    // Putting on another picture disposes of the one before, even though the test still holds a
    // reference to it.
    hat->setDisplay(make<Picture>(Texture::empty()));
    EXPECT_TRUE(helm->disposed());

    Bone* wing = ant->bone("wing");
    ASSERT_TRUE(wing->figure());
    wing->figure()->bone("leftwing")->setDisplay(library.getTextureDisplay("part/Helm"));
    ant->bone("body")->setVisible(false);  // takes along all that hangs on it
    EXPECT_EQ(ant->count(), 0);
    ant->bone("body")->setVisible(true);
    ant->removeBone("wing");
    EXPECT_EQ(ant->bone("wing"), nullptr);
    // The arm and the hat remain. Hiding the body took them off, and showing it brought them back.
    EXPECT_EQ(ant->count(), 2);
}

TEST_F(SkeletonTest, MayChangeItsClothesAndEndWheneverItCompletes) {
    auto ant = library.buildArmature("ant");
    std::vector<Ref<Picture>> worn;
    int round = 0;
    ant->on(Event::complete).add(&owner, [&] {
        worn.push_back(library.getTextureDisplay("part/Helm"));
        ant->bone("arm")->setDisplay(worn.back());  // where the animation switches pictures
        // Taken off in the same call that put it on, so a picture that was never stepped must be
        // disposed of too.
        if (++round == 2) ant->bone("arm")->setDisplay(nullptr);
        if (round == 3) ant->removeBone("wing");
        ant->play("throw");
        // The figure ends just after it was told to play again, from inside its own step on the
        // clock.
        if (round == 4) ant->dispose(), ant = nullptr;
    });
    ant->joinClock(skeletonClock());
    ant->play("throw");
    // Round one ends at step 6, so step 10 is frame 4 of the next. The key at frame 3 asks for the
    // fist, 6 wide, but the helmet put on by hand stays: 40 / 2 = 20.
    frames(10);
    EXPECT_EQ(ant->bone("arm")->display()->ownBounds().width, 20);
    frames(30);
    EXPECT_EQ(round, 4);
    // One reference left is the vector's own, so neither the bone nor the figure kept any.
    for (auto& picture : worn) EXPECT_TRUE(picture->disposed() && picture->refs() == 1);
}

TEST_F(SkeletonTest, AFigureThatHangsInItselfIsBuiltOnce) {
    library.addSkeletonByData(*XmlDocument::parse(R"(<skeletons name="knot">
        <figure name="hen"><bone name="a" figure="egg"/><bone name="b" figure="hen"/></figure>
        <figure name="egg"><bone name="a" figure="hen"/><bone name="b" picture="arm"/></figure></skeletons>)"));
    // A figure already being built further up is left out, which ends the circle. The hen keeps
    // only its egg, and the egg only its picture.
    auto hen = library.buildArmature("hen");
    ASSERT_EQ(hen->count(), 1);
    EXPECT_EQ(hen->bone("a")->figure()->count(), 1);
}

TEST_F(SkeletonTest, NamesAreTakenOnceAndFiguresOutliveTheirDocuments) {
    // A name already in use is refused, and so is a document with another root element.
    EXPECT_FALSE(library.addSkeletonByData(*XmlDocument::parse(document)));
    EXPECT_FALSE(library.addBoneAtalsByObject(make<TextureAtlas>("test", Texture::empty(), AtlasPictures{}, 1)));
    EXPECT_FALSE(library.addSkeletonByData(*XmlDocument::parse("<figures/>")));
    auto ant = library.buildArmature("ant");
    // Removing a name that isn't there must do no harm. The figure built before keeps what it
    // needs, including the fist it hasn't shown yet.
    for (const char* name : {"test", "unknown"}) {
        library.removeBoneAtlas(name);
        library.removeSkeleton(name);
    }
    EXPECT_EQ(library.buildArmature("ant"), nullptr);
    EXPECT_EQ(library.getTextureDisplay("arm"), nullptr);
    ant->joinClock(skeletonClock());
    ant->play("throw");
    frames(3);
    EXPECT_EQ(ant->bone("arm")->display()->ownBounds().width, 6);
    // Removal frees the name, so the same document is accepted again.
    EXPECT_TRUE(library.addSkeletonByData(*XmlDocument::parse(document)));
}

}  // namespace
}  // namespace solvane
