#include "Classes/ModuleBase/MSound.h"

#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/ModuleBase/Time/ServerClock.h"
#include "engine/Audio.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "platform/Device.h"

namespace {

constexpr const char* musicSwitch = "sound_bgm";
constexpr const char* effectsSwitch = "sound_effects";

const std::string musicFolder = "download/sounds/BGM/", effectsFolder = "download/sounds/effects/";

// What the page wants to be heard, also while music is off.
std::string& wantedMusic() {
    static std::string name;
    return name;
}

// The music, or voice line, that started last.
std::string& currentMusic() {
    static std::string name;
    return name;
}

// What is missing leaves the music that plays alone.
void playMusic(const std::string& name, const std::string& path, Audio::Repeat repeat) {
    if (MSound::isBackgroundMusicPlaying(name)) return;
    if (!Files::exists(path)) return logOnce(LogLevel::Warning, "no music " + path);
    currentMusic() = name;
    // The town's piece has a part for then.
    Audio::playMusic(path, repeat, ServerClock::isNight() ? "evening" : "");
}

}  // namespace

void MSound::playBackgroundMusic(const std::string& name, bool loop) {
    const bool isMusic = currentMusic() == wantedMusic();
    if (loop) wantedMusic() = name;
    if (isBGMOn())
        return playMusic(name, musicFolder + name, loop ? Audio::Repeat::Forever : Audio::Repeat::Once);
    // What still plays is another player's, who has it on. A voice may go on.
    if (loop && isMusic) Audio::stopMusic();
}

void MSound::playCalmMusicAfterwards() {
    Audio::whenMusicHasEnded([] { playBackgroundMusic(Music::Calm); });
}

void MSound::stopBackgroundMusic() { Audio::stopMusic(); }

// Also while music is off: then it is a voice.
void MSound::resumeBackgroundMusic() { Audio::resumeMusic(); }

bool MSound::isBackgroundMusicPlaying(const std::string& name) {
    return name == currentMusic() && Audio::isMusicPlaying();
}

void MSound::playTalk(const std::string& name, bool inEffectsFolder) {
    if (isEffectsOn()) playMusic(name, inEffectsFolder ? effectsFolder + name : name, Audio::Repeat::Once);
}

void MSound::playSound(const std::string& name, double delay, bool inEffectsFolder) {
    if (isEffectsOn()) Audio::playEffect(inEffectsFolder || delay > 0 ? effectsFolder + name : name, delay);
}

void MSound::prepareSound(const std::string& name) {
    if (isEffectsOn()) Audio::prepareEffect(effectsFolder + name);
}

void MSound::stopSound(const std::string& name) {
    Audio::stopEffect(effectsFolder + name);
    Audio::stopEffect(name);
}

void MSound::stopAllSounds(bool withMusic) {
    Audio::stopEffects();
    if (withMusic) Audio::stopMusic();
}

bool MSound::isBGMOn() { return PlayerSettings::getBoolForKey(musicSwitch, true); }

bool MSound::isEffectsOn() { return PlayerSettings::getBoolForKey(effectsSwitch, true); }

void MSound::setBGMOn(bool on) {
    if (!on) stopBackgroundMusic();
    const bool wasOn = isBGMOn();
    PlayerSettings::setBoolForKey(musicSwitch, on);
    if (on && !wasOn && !wantedMusic().empty()) playBackgroundMusic(wantedMusic());
}

void MSound::setEffectsOn(bool on) {
    if (!on) stopAllSounds(false);
    PlayerSettings::setBoolForKey(effectsSwitch, on);
}

double MSoundNative::durationOfSound(const std::string& path) { return Device::durationOfSound(path); }
