/*
 * Plays sounds through a software mixer that SDL's audio thread drives. play() wraps a sound in a
 * Voice, which the returned channel and the mixer share, and puts it into fresh_; the next
 * render() takes it over, adds it to the output and passes the sum through the limiter. After that
 * the channel reaches the voice through its atomics alone. A long sound is dropped between uses
 * and decoded again when it is played.
 */
#include "platform/sound/sound.h"

#include <SDL.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <mutex>
#include <vector>

#include "platform/base/log.h"
#include "platform/client.h"
#include "platform/sound/ogg.h"

namespace solvane {
namespace {

class OggSound : public Sound {
  public:
    OggSound(std::shared_ptr<const SoundData> decoded, std::function<std::string()> again)
        : frames_(decoded->frames), again_(std::move(again)) {
        // Short sounds are kept as samples, and so is whatever can't be fetched again. Of the
        // others just the length remains.
        if (!again_ || decoded->file.empty()) kept_ = std::move(decoded);
    }
    double seconds() const override { return static_cast<double>(frames_) / Mixer::rate; }
    // None when its file has been damaged meanwhile.
    std::shared_ptr<const SoundData> data() {
        std::shared_ptr<const SoundData> data = kept_ ? kept_ : playing_.lock();
        // The weak pointer lets channels that play at the same time share one copy, which goes
        // away with the last of them.
        if (!data) playing_ = data = SoundData::decode(again_());
        return data;
    }

  private:
    std::int64_t frames_;
    std::function<std::string()> again_;
    std::shared_ptr<const SoundData> kept_;
    std::weak_ptr<const SoundData> playing_;  // shared by its channels
};

// One sound on its way out. The mixing thread plays it; the channel tells it what to do.
struct Voice {
    // This and rounds are set before the voice is put into fresh_; afterwards they belong to the
    // mixing thread.
    std::shared_ptr<const SoundData> data;
    int rounds = 1;
    std::atomic<float> volume{1};
    std::atomic<bool> stopped{false}, ended{false};

    // For the mixing thread.
    std::unique_ptr<SoundReader> reader;
    float heard = 0;  // the volume follows within a few milliseconds, so that a fade doesn't crackle
};
// From silence to full volume takes 256 frames.
constexpr float volumeStep = 1.0f / 256;  // a frame

// Many loud sounds at once would break at full scale: it takes all of them down together, at once, and gives them back
// within a tenth of a second after the last peak.
class Limiter {
  public:
    void pass(float* frame) {
        const float peak = std::max(std::abs(frame[0]), std::abs(frame[1]));
        // A peak of 1.9 at gain 1 sets the gain to 0.5, for both sides alike, so the balance
        // stays. After the hold it climbs back to 1 in a twentieth of a second. Silence can't pass
        // this test, so there is no division by 0.
        if (peak * gain_ > highest) {
            gain_ = highest / peak;
            wait_ = hold;
        } else if (wait_ > 0) {
            --wait_;
        } else {
            gain_ = std::min(gain_ + rise, 1.0f);
        }
        frame[0] *= gain_;
        frame[1] *= gain_;
    }

  private:
    static constexpr float highest = 0.95f, rise = 10.0f / Mixer::rate;
    static constexpr int hold = Mixer::rate / 40;  // longer than a wave, which keeps its form so
    float gain_ = 1;
    int wait_ = 0;
};

class VoiceChannel : public Channel {
  public:
    explicit VoiceChannel(std::shared_ptr<Voice> voice) : voice_(std::move(voice)) {}
    void stop() override { voice_->stopped = true; }
    void setVolume(double volume) override {
        // Written so that NaN gives 0 as well; anything above 1 counts as 1.
        voice_->volume = volume > 0 ? static_cast<float>(std::min(volume, 1.0)) : 0;
    }
    double volume() const override { return voice_->volume; }
    bool playing() const override { return !voice_->stopped && !voice_->ended; }

  private:
    std::shared_ptr<Voice> voice_;
};

class OwnMixer : public Mixer {
  public:
    Ref<Channel> play(const Ref<Sound>& sound, int repeats, double volume) override {
        auto voice = std::make_shared<Voice>();
        auto channel = make<VoiceChannel>(voice);
        channel->setVolume(volume);
        auto* ogg = dynamic_cast<OggSound*>(sound.get());
        // Without a device nothing is fetched or decoded. Otherwise it happens here, before the
        // lock, so that the mixing thread doesn't wait for it.
        if (ogg && audible()) voice->data = ogg->data();
        if (!voice->data) {
            // The caller still gets a channel, one that has already ended, and needn't check for
            // null.
            voice->ended = true;
            return channel;
        }
        voice->rounds = std::max(1, repeats);
        std::lock_guard lock(mutex_);
        // Without a device that takes them they would gather.
        std::erase_if(fresh_, [](const auto& earlier) { return earlier->stopped.load(); });
        fresh_.push_back(std::move(voice));
        return channel;
    }

    void render(float* out, int frames) override {
        {
            // Held just for taking over the new voices, so play() never waits for the mixing
            // itself.
            std::lock_guard lock(mutex_);
            voices_.insert(voices_.end(), fresh_.begin(), fresh_.end());
            fresh_.clear();
        }
        // Voices add to what is there, so the buffer has to start silent.
        std::fill_n(out, frames * 2, 0.0f);
        for (const auto& voice : voices_) mix(*voice, out, frames);
        for (int i = 0; i < frames; ++i) limiter_.pass(out + 2 * i);
        std::erase_if(voices_, [](const auto& voice) { return voice->ended.load(); });
        // voices_ belongs to the mixing thread; playing() reads this number instead.
        sounding_ = static_cast<int>(voices_.size());
    }

    int playing() override {
        std::lock_guard lock(mutex_);
        return sounding_ + static_cast<int>(fresh_.size());
    }

  protected:
    virtual bool audible() const { return true; }

  private:
    static void mix(Voice& voice, float* out, int frames) {
        if (!voice.reader) {
            voice.reader = SoundReader::open(voice.data);
            // Starts right at its volume, without fading in. A voice stopped before its first turn
            // starts at 0 and ends without a sound.
            voice.heard = voice.stopped ? 0 : voice.volume.load();
        }
        float piece[1024];
        bool silentRound = false;
        // What is stopped runs out within a few milliseconds: a wave that is cut off cracks.
        const bool stopped = voice.stopped;
        const auto isOut = [&] { return stopped && voice.heard == 0; };
        while (frames > 0 && !isOut()) {
            int got = voice.reader->read(piece, std::min(frames, 512));
            if (got == 0) {
                // With 2 rounds the first end leaves 1 and rewinds, the second leaves 0 and stops.
                // Two ends with nothing between them stop it too, or a sound that yields nothing
                // would spin through its rounds. After a rewind the same buffer is filled further,
                // so rounds follow without a gap.
                if (--voice.rounds <= 0 || silentRound) break;
                voice.reader->rewind();
                silentRound = true;  // unless something follows
                continue;
            }
            silentRound = false;
            const float wanted = stopped ? 0 : voice.volume.load();
            for (int i = 0; i < got; ++i) {
                // Moves by at most one step a frame, and the last step lands exactly on the wanted
                // value, so a stopped voice does reach the 0 that isOut waits for.
                voice.heard += std::clamp(wanted - voice.heard, -volumeStep, volumeStep);
                *out++ += piece[2 * i] * voice.heard;
                *out++ += piece[2 * i + 1] * voice.heard;
            }
            frames -= got;
        }
        // The buffer is full and the voice has more to give: it goes on in the next render.
        if (frames == 0 && !isOut()) return;
        voice.reader = nullptr;  // its channel may be kept for long
        voice.data = nullptr;
        voice.ended = true;
    }

    std::mutex mutex_;  // guards fresh_
    std::vector<std::shared_ptr<Voice>> fresh_, voices_;
    Limiter limiter_;
    std::atomic<int> sounding_{0};
};

class DeviceMixer : public OwnMixer {
  public:
    DeviceMixer() {
        SDL_AudioSpec wanted{};
        wanted.freq = rate;
        wanted.format = AUDIO_F32SYS;
        wanted.channels = 2;
        wanted.samples = 1024;
        wanted.userdata = this;
        wanted.callback = [](void* self, Uint8* out, int bytes) {
            static_cast<DeviceMixer*>(self)->render(reinterpret_cast<float*>(out),
                                                    bytes / static_cast<int>(2 * sizeof(float)));
        };
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
            ready_ = true;
            // With no changes allowed, SDL converts for the device itself, and the callback can
            // count on stereo floats: 8192 bytes are 1024 frames.
            device_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
        }
        if (device_ == 0) {
            logLine(LogLevel::info, "sound", std::string("no sound device: ") + SDL_GetError());
            return;
        }
        // SDL opens a device paused; this starts the callbacks.
        SDL_PauseAudioDevice(device_, 0);
    }
    ~DeviceMixer() override {
        // Closing waits for a running callback, so none can touch the mixer while its members are
        // destroyed.
        if (device_) SDL_CloseAudioDevice(device_);
        if (ready_) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }

  private:
    bool audible() const override { return device_ != 0; }
    SDL_AudioDeviceID device_ = 0;
    // Kept apart from device_, because the subsystem may have started although no device opened,
    // and must then be shut down too.
    bool ready_ = false;
};

}  // namespace

Ref<Sound> Sound::decode(std::string bytes, std::string_view name, std::function<std::string()> again) {
    // Decodes even a long sound's header at once, so damage shows up on loading and the length is
    // known.
    auto data = SoundData::decode(std::move(bytes));
    if (!data) {
        logLine(LogLevel::error, "sound", "damaged: " + std::string(name));
        return nullptr;
    }
    return make<OggSound>(std::move(data), std::move(again));
}

Ref<Channel> play(const Ref<Sound>& sound, int repeats, double volume) {
    return Client::of<Mixer>().play(sound, repeats, volume);
}

std::unique_ptr<Mixer> Mixer::makeDefault() { return std::make_unique<DeviceMixer>(); }
// No device drives this one: voices wait in fresh_ until someone calls render().
std::unique_ptr<Mixer> Mixer::makeSilent() { return std::make_unique<OwnMixer>(); }

}  // namespace solvane
