// Sounds. Any number play at once and none stops another. Without a sound device they end as soon as they begin.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "platform/base/ref.h"

namespace solvane {

// A decoded effect, or music that is decoded while it plays.
class Sound : public RefCounted {
  public:
    // From the bytes of an Ogg Vorbis file. A damaged one is logged with its name, and none is given. May run in any
    // thread. With `again`, a long sound takes memory only while it plays: play() asks for its bytes anew.
    static Ref<Sound> decode(std::string bytes, std::string_view name, std::function<std::string()> again = nullptr);
    virtual double seconds() const = 0;  // of one round
};

// One sound while it plays. After the end all calls are harmless.
class Channel : public RefCounted {
  public:
    virtual void stop() = 0;                    // at once, but for a few milliseconds without a crack
    virtual void setVolume(double volume) = 0;  // 0 … 1
    virtual double volume() const = 0;
    virtual bool playing() const = 0;
};

constexpr int endless = 999999;

// Plays `repeats` rounds without a gap (0 and 1: once), from the first sample on at `volume`. Always gives a channel;
// an absent sound gives one that has ended.
Ref<Channel> play(const Ref<Sound>& sound, int repeats = 1, double volume = 1);

// Where all channels come together. Clients have one that plays on the system's device.
class Mixer {
  public:
    static constexpr int rate = 44100;

    virtual ~Mixer() = default;
    virtual Ref<Channel> play(const Ref<Sound>& sound, int repeats, double volume) = 0;
    // The next frames, left and right in turn, −1 … 1: what is louder together is taken down, not cut off. A device
    // calls this from its own thread; tests call it themselves.
    virtual void render(float* out, int frames) = 0;
    virtual int playing() = 0;  // channels that haven't ended

    static std::unique_ptr<Mixer> makeDefault();  // plays on the device
    static std::unique_ptr<Mixer> makeSilent();   // plays only into render()
};

}  // namespace solvane
