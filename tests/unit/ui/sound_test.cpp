/*
 * Plays music and sounds through a silent mixer and reads back volumes and channels. Fades advance
 * with the frames, and the switches are stored, which is checked by making a second manager that
 * has to load them.
 */
#include "game/ui/soundmanager.h"
#include "unit/ui/gamescreen.h"

namespace solvane {
namespace {

struct SoundTest : GameScreenTest {
    SoundTest() { client_.use<Mixer>(Mixer::makeSilent()); }
    // Needs a background channel; there is none before music has played.
    double volume() { return sounds().bgChannel()->volume(); }
    static SoundManager& sounds() { return SoundManager::instance(); }
};

TEST_F(SoundTest, MusicFadesInAndOutOverTwentyFrames) {
    sounds().playBgSound("music");
    Ref<Channel> first(sounds().bgChannel());
    EXPECT_EQ(volume(), 0);
    // A fade moves by 0.05 a step: 0.5 after 10 up, 0.9 after 2 down.
    frames(10);
    EXPECT_NEAR(volume(), 0.5, 1e-6);
    frames(10);
    EXPECT_EQ(volume(), 1);
    sounds().stopBgSound();
    frames(2);
    EXPECT_NEAR(volume(), 0.9, 1e-6);
    sounds().playBgSound("music");  // while the old piece still fades
    EXPECT_FALSE(first->playing());
    // Becomes the level the fade rises to; the next playBgSound goes back to 1.
    sounds().setBgVol(0.1);  // said right after asking
    frames(30);
    EXPECT_NEAR(volume(), 0.1, 1e-6);
    sounds().playBgSound("music");
    frames(30);
    EXPECT_EQ(volume(), 1);
    first = Ref<Channel>(sounds().bgChannel());
    // The same piece is playing, so its channel carries on instead of starting over.
    sounds().keepBgSound("music");
    EXPECT_EQ(sounds().bgChannel(), first.get());
    sounds().stopBgSound();
    sounds().keepBgSound("music");  // what fades is as good as silence
    EXPECT_NE(sounds().bgChannel(), first.get());
    sounds().stopBgSound();
    frames(20);
    EXPECT_FALSE(sounds().bgChannel()->playing());
}

TEST_F(SoundTest, SwitchesAreKeptAndMusicIsRemembered) {
    sounds().setBgSoundSwitch(false);
    sounds().setSoundSwitch(false);
    sounds().playBgSound("music");
    sounds().playSound("music");
    EXPECT_FALSE(sounds().bgChannel());
    EXPECT_EQ(Client::of<Mixer>().playing(), 0);
    {
        SoundManager restarted;
        EXPECT_FALSE(restarted.bgSoundSwitch());
        EXPECT_FALSE(restarted.soundSwitch());
    }
    // Starts the piece asked for while music was off.
    sounds().setBgSoundSwitch(true);
    ASSERT_TRUE(sounds().bgChannel());
    EXPECT_TRUE(sounds().bgChannel()->playing());
    sounds().setSoundSwitch(true);
    // Silences both kinds without touching the stored switches, as the fresh manager below shows.
    sounds().hold(true);
    sounds().playBgSound("music");
    EXPECT_FALSE(sounds().playSound("music") || sounds().bgChannel()->playing());
    EXPECT_TRUE(SoundManager().soundSwitch());  // going to the background isn't stored
}

}  // namespace
}  // namespace solvane
