/*
 * Decodes real Ogg files and pulls their mix out of a mixer without a device, so results can be
 * compared sample by sample. The fixture puts a silent mixer into the client; play() then starts
 * channels, and time passes only as render() or lifetime() asks for frames. Samples are stereo
 * pairs, so frame f starts at index 2 * f. Sounds are rendered one frame longer than they last,
 * because a channel's end is noticed only when a frame is missing. The device test at the end
 * leaves the silent mixer out and waits for real time instead.
 */
#include "platform/sound/sound.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <sstream>

#include "harness/arrivals.h"
#include "platform/base/log.h"
#include "platform/client.h"

namespace solvane {
namespace {

// Reads in binary, as a sound's bytes must arrive unchanged. A file that can't be opened gives an
// empty string, which Sound::decode refuses.
std::string file(const std::string& name) {
    std::ifstream in(std::string(SOLVANE_SOURCE) + "/res/sound/audio/" + name + ".ogg", std::ios::binary);
    std::ostringstream bytes;
    bytes << in.rdbuf();
    return bytes.str();
}

// The same sound as a stream of another number, which may follow ours in one file.
std::string renumbered(std::string ogg) {
    // Walks page by page. A header has 27 bytes, the last of which counts the entries of the
    // length table behind it; the body is as long as their sum. Entries of 255, 255 and 10 put the
    // end at page + 27 + 3 + 520.
    for (std::size_t page = 0, end; page < ogg.size(); page = end) {
        const std::size_t segments = std::uint8_t(ogg[page + 26]);
        end = page + 27 + segments;
        for (std::size_t i = 0; i < segments; ++i) end += std::uint8_t(ogg[page + 27 + i]);
        // Raises the lowest byte of the stream number. Each page gets the same step, so the pages
        // still belong together.
        ++ogg[page + 14];
        // The checksum covers its own four bytes as zeros, so they must be cleared before it is
        // summed up.
        ogg.replace(page + 22, 4, 4, '\0');
        std::uint32_t sum = 0;
        for (std::size_t i = page; i < end; ++i) {
            sum ^= std::uint32_t(std::uint8_t(ogg[i])) << 24;
            for (int bit = 0; bit < 8; ++bit) sum = sum << 1 ^ (sum >> 31 ? 0x04C11DB7 : 0);
        }
        // Stored with the lowest byte first. Without a matching checksum a decoder would drop the
        // page.
        for (int i = 0; i < 4; ++i) ogg[page + 22 + i] = char(sum >> 8 * i);
    }
    return ogg;
}

struct SoundTest : testing::Test {
    Client client;
    Client::Scope scope{client};
    // Replaces the client's mixer, so that play() reaches this one and nothing moves between calls
    // of render().
    Mixer& mixer = client.use<Mixer>(Mixer::makeSilent());

    std::vector<float> render(int frames) {
        std::vector<float> out(frames * 2);
        for (int done = 0; done < frames; done += 1000) {  // in uneven pieces of the sound's own length
            mixer.render(out.data() + done * 2, std::min(1000, frames - done));
        }
        return out;
    }
    static int length(const Ref<Sound>& sound) { return static_cast<int>(std::lround(sound->seconds() * Mixer::rate)); }
    // How many frames pass until the channel has ended.
    int lifetime(const Ref<Channel>& channel) {
        // Asks for single frames, as larger pieces would blur the moment of the end.
        int frames = 0;
        std::vector<float> out(2);
        while (channel->playing()) {
            mixer.render(out.data(), 1);
            ++frames;
        }
        return frames - 1;  // it is found out by the first missing frame
    }
};

TEST_F(SoundTest, RoundsFollowWithoutAGapFromTheFirstSampleAtTheGivenVolume) {
    Ref<Sound> whole = Sound::decode(file("sound 20"), "sound 20");     // short: decoded at once
    Ref<Sound> streamed = Sound::decode(file("Music 12"), "Music 12");  // long: decoded while it plays
    ASSERT_TRUE(whole && streamed);
    for (const Ref<Sound>& sound : {whole, streamed}) {
        int n = length(sound);
        play(sound);
        // The extra frame must be silent, and it lets the mixer notice the end and drop the
        // channel.
        std::vector<float> once = render(n + 1);
        EXPECT_EQ(once[2 * n], 0);
        EXPECT_EQ(mixer.playing(), 0);
        play(sound, 2, 0.5);
        std::vector<float> twice = render(2 * n + 1);
        EXPECT_EQ(mixer.playing(), 0);
        int wrong = 0;
        // Compares both rounds with the single one at half volume. The second starts exactly 2 * n
        // samples in, so a gap of even one frame would shift it. Differences are counted to get
        // one failure instead of thousands.
        for (int i = 0; i < 2 * n; ++i) {
            wrong += std::abs(twice[i] - once[i] / 2) > 1e-6f;
            wrong += std::abs(twice[2 * n + i] - once[i] / 2) > 1e-6f;
        }
        EXPECT_EQ(wrong, 0);
        // Silence would pass the comparison above, so this makes sure there was something to hear.
        EXPECT_GT(*std::max_element(once.begin(), once.end()), 0.05f);
    }
}

TEST_F(SoundTest, MusicIsInMemoryOnlyWhileItPlays) {
    std::string bytes = file("Music 12");
    // The function hands out the file's bytes again when they are needed. Changing them after the
    // first play shows who still asks: the running channel goes on, while the next play gets
    // "gone" and doesn't start.
    const Ref<Sound> music = Sound::decode(bytes, "Music 12", [&] { return bytes; });
    const Ref<Channel> first = play(music);
    bytes = "gone";
    const std::vector<float> heard = render(Mixer::rate);
    EXPECT_TRUE(first->playing());
    EXPECT_GT(*std::max_element(heard.begin(), heard.end()), 0.05f);
    first->stop();
    // A stopped channel fades out, so it needs some frames before it has let go of its data.
    render(300);
    EXPECT_FALSE(play(music)->playing());
}

TEST_F(SoundTest, RepeatCounts) {
    Ref<Sound> sound = Sound::decode(file("sound 15"), "sound 15");
    // Zero repeats count as one round, the same as one.
    for (auto [repeats, rounds] : {std::pair{0, 1}, {1, 1}, {2, 2}}) {
        EXPECT_EQ(lifetime(play(sound, repeats)), rounds * length(sound)) << repeats;
    }
}

TEST_F(SoundTest, ManyChannelsPlayTogetherAndEndedOnesTakeCalls) {
    Ref<Sound> sound = Sound::decode(file("sound 15"), "sound 15");
    // At volume 0 the music takes a channel but adds nothing to the sum, which the comparison at
    // the end relies on.
    Ref<Channel> music = play(Sound::decode(file("Music 12"), "Music 12"), endless, 0);
    std::vector<Ref<Channel>> effects;
    for (int i = 0; i < 33; ++i) effects.push_back(play(sound, 1, 0.01));
    std::vector<float> all = render(100);
    EXPECT_EQ(mixer.playing(), 34);
    effects[0]->stop();
    // The channel reports its end at once, before the mixer has rendered another frame.
    EXPECT_FALSE(effects[0]->playing());
    render(length(sound));
    EXPECT_EQ(mixer.playing(), 1);
    // These have all ended, and calls on them must neither fail nor bring them back.
    for (auto& effect : effects) {
        effect->setVolume(1);
        effect->stop();
    }
    music->setVolume(1);
    std::vector<float> risen = render(44100 * 2);
    EXPECT_GT(*std::max_element(risen.begin(), risen.end()), 0.02f);
    // The left sample of the last frame. The next one after stop() must lie close to it, and the
    // fade must reach zero within 300 frames.
    const float before = risen[risen.size() - 2];
    music->stop();  // within milliseconds, and without a crack
    const std::vector<float> end = render(300);
    EXPECT_NEAR(end[0], before, 0.02);
    EXPECT_EQ(end[2 * 299], 0);
    EXPECT_EQ(mixer.playing(), 0);

    play(sound, 1, 0.01);
    std::vector<float> one = render(100);
    // Thirty-three equal effects add up to 33 times one of them, at the left sample of frame 75.
    EXPECT_NEAR(all[150], 33 * one[150], 1e-5);
}

TEST_F(SoundTest, ManyLoudSoundsAtOnceAreTakenDownInsteadOfCutOff) {
    const Ref<Sound> blast = Sound::decode(file("sound 16"), "sound 16");
    play(blast);
    const std::vector<float> alone = render(length(blast) + 1);
    // Six at once would add up to far more than one, so the mixer has to lower the whole.
    for (int i = 0; i < 6; ++i) play(blast);
    const std::vector<float> all = render(length(blast) + 1);
    const float top = *std::max_element(all.begin(), all.end());
    EXPECT_LT(top, 1);
    std::size_t flat = 0;  // two neighbours at the top
    // Compares samples two apart, which belong to the same side. Cutting off would leave long runs
    // at the peak; a lowered wave only touches it.
    for (std::size_t i = 2; i < all.size(); ++i) flat += std::min(std::abs(all[i]), std::abs(all[i - 2])) > top - 1e-4;
    EXPECT_LT(flat, all.size() / 1000);
    play(blast);
    // Exact equality: no trace of the lowering may remain once the loud sounds are over.
    EXPECT_TRUE(render(length(blast) + 1) == alone) << "all of the volume is back";
}

TEST_F(SoundTest, DamagedSoundsAreRefusedAndAbsentOnesSilent) {
    std::string good = file("sound 15");
    for (const std::string& bytes : {std::string(), std::string("OggS"), good.substr(0, 100), std::string(5000, 'x')}) {
        EXPECT_FALSE(Sound::decode(bytes, "broken"));
    }
    for (std::size_t at = 0; at < good.size(); at += 97) {  // whatever it gives, it doesn't crash
        std::string bad = good;
        // The flip always changes the byte. Decoding may refuse the result or accept it, and what
        // is accepted is also played.
        bad[at] ^= 0x55;
        if (Ref<Sound> sound = Sound::decode(bad, "bent")) {
            play(sound);
            render(10);
        }
    }
    // Without a sound, play() still gives a channel, so callers needn't check for null.
    Ref<Channel> none = play(nullptr);
    EXPECT_FALSE(none->playing());
    none->setVolume(1);
    none->stop();
}

TEST_F(SoundTest, AFileWhoseChannelsChangeEndsThere) {
    const std::string stereo = file("Music 12"), mono = file("sound 15");
    const int first = length(Sound::decode(stereo, "stereo"));
    // Two streams in one file need different numbers, hence the renumbering. The second has one
    // channel instead of two, and playing stops at the seam after the first one's length.
    Ref<Channel> channel = play(Sound::decode(stereo + renumbered(mono), "joined"));
    render(first + 1);
    EXPECT_FALSE(channel->playing());
}

TEST_F(SoundTest, AVolumeThatIsNoNumberSilencesOneChannelOnly) {
    Ref<Sound> sound = Sound::decode(file("sound 15"), "sound 15");
    play(sound);
    const std::vector<float> alone = render(length(sound) + 1);
    play(sound);
    // Added to the sum, NAN would turn the other sound into NAN as well, and as NAN never equals
    // itself the comparison below would fail.
    play(sound, 1, NAN);
    EXPECT_TRUE(render(length(sound) + 1) == alone);
}

// Uses the client's own mixer, so no fixture. SDL reads the driver from the environment, so it has
// to be set before the client exists.
TEST(SoundDevice, PlaysToTheEndOrIsMissedOnce) {
    for (const std::string driver : {"no such driver", "dummy"}) {
        setenv("SDL_AUDIODRIVER", driver.c_str(), 1);
        Client client;
        Client::Scope here(client);
        Ref<Sound> sound = Sound::decode(file("sound 15"), "sound 15");
        int lines = 0;
        addLogSink([&](LogLevel, std::string_view, std::string_view) { ++lines; });
        Ref<Channel> effect = play(sound), music = play(sound, endless);
        // The effect ends with either driver, so code that waits for a sound isn't stuck without a
        // device. The endless music tells the two apart.
        waitUntil("the end of the effect", [&] { return !effect->playing(); });
        EXPECT_EQ(music->playing(), driver == "dummy");
        // Two sounds were played, yet a missing device is logged only once.
        EXPECT_EQ(lines, driver == "dummy" ? 0 : 1);
    }
}

}  // namespace
}  // namespace solvane
