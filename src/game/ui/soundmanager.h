// The game's music and effects, by their names in the shared assets, with the two switches of the settings dialog.
#pragma once
#include <string>
#include <string_view>

#include "platform/base/owner.h"
#include "platform/client.h"
#include "platform/sound/sound.h"

namespace solvane {

class SoundManager : public Owner {
  public:
    static SoundManager& instance() { return Client::of<SoundManager>(); }
    SoundManager();  // with the switches as they were stored

    // ---- effects: any number at once
    static constexpr double effectStart = 0.5;  // the volume of each
    // `repeats` 0 and 1 play it once. While effects are off, or when there is no such sound, none is played and given.
    Ref<Channel> playSound(std::string_view name, int repeats = 0);
    void stopActSound();  // the effect that was started last, whoever has asked for it
    bool soundSwitch() const { return effectsOn_; }
    void setSoundSwitch(bool on);  // stored

    // ---- music: one piece at a time, endless, faded in and out over 20 frames
    // Remembers the name, and no more while music is off or held. The volume is 1 until it is set again.
    void playBgSound(const std::string& name = "bgGame");
    // For screens without a piece of their own: what plays goes on, and only after a fight, which ends in silence, this
    // one begins.
    void keepBgSound(const std::string& name = "bgGame");
    void stopBgSound();
    void stopBgSoundInstantly();
    void setBgVol(double volume);  // 0 … 1
    bool bgSoundSwitch() const { return musicOn_; }
    void setBgSoundSwitch(bool on);                      // stored; starts the remembered music or fades it out
    Channel* bgChannel() const { return music_.get(); }  // none before the first piece

    // While the app is in the background: silence, whatever the switches say and others ask for. Then the music that
    // was asked for last begins, unless nobody is logged in.
    void hold(bool hold);

  private:
    void playLast();
    void step();

    Ref<Channel> effect_, music_;
    std::string lastMusic_ = "bgGame";
    double musicVolume_ = 1;
    double level_ = 0;  // of the running fade
    enum class Fade { none, in, out } fade_ = Fade::none;
    bool effectsOn_ = true, musicOn_ = true, held_ = false;
};

}  // namespace solvane
