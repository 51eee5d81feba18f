/*
 * Keeps one music channel and the last effect channel, and moves the music's volume once a frame
 * while a fade runs. Requests for music are remembered even when the switch or hold() keeps them
 * silent, so that playLast() can make up for them. During a fade level_ is the current volume and
 * musicVolume_ the one asked for.
 */
#include "game/ui/soundmanager.h"

#include <algorithm>

#include "game/data/localdata.h"
#include "game/data/logindata.h"
#include "game/shell/assets.h"
#include "platform/loop.h"

namespace solvane {

namespace {
constexpr double fadeStep = 0.05;  // a frame
constexpr std::string_view musicKey = "bgSoundSwitch", effectsKey = "actSoundSwitch";

// Only a stored "false" means off; a key that was never written counts as on.
bool stored(std::string_view key) { return LocalData::getData(key).value_or("") != "false"; }
void store(std::string_view key, bool on) { LocalData::setData(key, on ? "true" : "false"); }
}  // namespace

SoundManager::SoundManager() : effectsOn_(stored(effectsKey)), musicOn_(stored(musicKey)) {
    FrameLoop::instance().shellFrame.add(this, &SoundManager::step);
}

// ---- effects

Ref<Channel> SoundManager::playSound(std::string_view name, int repeats) {
    Ref<Sound> sound = effectsOn_ && !held_ ? Assets::sAsset().sound(name) : nullptr;
    if (!sound) return nullptr;
    effect_ = play(sound, repeats, effectStart);
    return effect_;
}

void SoundManager::stopActSound() {
    if (effect_) effect_->stop();
}

void SoundManager::setSoundSwitch(bool on) {
    effectsOn_ = on;
    store(effectsKey, on);
}

// ---- music

void SoundManager::playBgSound(const std::string& name) {
    lastMusic_ = name;
    musicVolume_ = 1;
    Ref<Sound> sound = musicOn_ && !held_ ? Assets::sAsset().sound(name) : nullptr;
    if (!sound) return;
    // Must come before music_ is replaced, or the old channel would play on with nobody left to
    // stop it.
    stopBgSoundInstantly();
    level_ = 0;
    fade_ = Fade::in;
    music_ = play(sound, endless, 0);
}

void SoundManager::keepBgSound(const std::string& name) {
    if (!music_ || !music_->playing() || fade_ == Fade::out) playBgSound(name);
}

void SoundManager::stopBgSound() {
    if (!music_) return;
    level_ = musicVolume_;
    fade_ = Fade::out;
}

void SoundManager::stopBgSoundInstantly() {
    fade_ = Fade::none;
    if (music_) music_->stop();
}

void SoundManager::playLast() {
    // Saved first because playBgSound() sets the volume back to 1. Setting it afterwards only
    // moves the target of the fade that has just begun.
    const double volume = musicVolume_;
    playBgSound(lastMusic_);
    setBgVol(volume);
}

void SoundManager::setBgVol(double volume) {
    musicVolume_ = std::clamp(volume, 0.0, 1.0);
    if (music_ && fade_ == Fade::none) music_->setVolume(musicVolume_);  // a fade goes there by itself
}

void SoundManager::setBgSoundSwitch(bool on) {
    // Has to be set before playLast(), since playBgSound() starts nothing while this is false.
    musicOn_ = on;
    on ? playLast() : stopBgSound();
    store(musicKey, on);
}

void SoundManager::hold(bool hold) {
    // Stores the new state at once, so playLast() below already finds the hold lifted. A repeated
    // call changes nothing and doesn't restart the music.
    if (hold == std::exchange(held_, hold)) return;
    if (hold) {
        stopBgSoundInstantly();
        stopActSound();  // it may go on for minutes, as fireworks do
    } else if (LoginData::instance().mid != 0) {
        playLast();
    }
}

void SoundManager::step() {
    if (fade_ == Fade::none) return;
    level_ += fade_ == Fade::in ? fadeStep : -fadeStep;
    // Twenty steps of 0.05 don't add up to 1 exactly.
    constexpr double near = 1e-9;
    // With a volume of 0.5 the fade in ends after ten steps.
    if (fade_ == Fade::in && level_ > musicVolume_ - near) {
        level_ = musicVolume_;
        fade_ = Fade::none;
    }
    if (fade_ == Fade::out && level_ < near) return stopBgSoundInstantly();
    music_->setVolume(level_);
}

}  // namespace solvane
