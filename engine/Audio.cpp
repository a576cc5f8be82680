#include "engine/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

#include "engine/MusicParts.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/work/Ahead.h"

namespace {

constexpr int rate = 44100;
constexpr int bytesPerSecond = rate * 2 * 2;  // Two channels of 16 bits.
constexpr int effectsAtOnce = 32;
constexpr int effectsVolume =
    MIX_MAX_VOLUME * 3 / 4;  // Several at once must not be cut off at full strength.
constexpr std::size_t cachedBytes = 8 << 20;

struct Release {
    void operator()(Mix_Music* music) const { Mix_FreeMusic(music); }
    void operator()(Mix_Chunk* chunk) const { Mix_FreeChunk(chunk); }
};
using Music = std::unique_ptr<Mix_Music, Release>;
using Chunk = std::unique_ptr<Mix_Chunk, Release>;

struct Sound {
    Ahead<Chunk> chunk;  // Null for a broken file.
    long lastWanted = 0;

    std::size_t bytes() const { return chunk.get() ? chunk.get()->alen : 0; }
};

struct Effect {
    std::string name;
    std::shared_ptr<Sound> sound;
    bool isWaiting;  // For its sound, to be heard from its beginning.
    int channel = -1;
    double played = 0;  // Seconds.

    bool isOver() const { return played >= static_cast<double>(sound->bytes()) / bytesPerSecond; }
};

struct Delayed {
    std::string name;
    double left;
};

struct Mixer {
    std::mutex device;  // Nobody may silence it while it is being opened or closed.
    bool open = false;
    bool audible = false;  // Else the library only decodes.
    Music music;
    std::string musicName;
    bool musicRepeats = false;
    bool musicWaits = false;  // Until `leaving` has faded.
    double musicAt = 0;       // Seconds from its beginning, by the game's clock.
    bool musicPaused = false;
    std::function<void()> next;  // When it has ended.
    double untilNext = 0;
    Music leaving;                             // The library must not lose it while it fades.
    std::map<std::string, double> musicsLeft;  // Where each that repeats was when it had to go.
    std::vector<Effect> effects;               // In order of their start.
    std::vector<Delayed> delayed;
    std::map<std::string, std::shared_ptr<Sound>> cache;  // By full path.
};

// Not destroyed with the process: the library may have gone by then.
Mixer& mixer() {
    static Mixer* const mixer = new Mixer;
    return *mixer;
}

bool openDevice(const char* driver) {
    const std::lock_guard lock(mixer().device);
    if (driver) SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, driver, SDL_HINT_OVERRIDE);
    const int samples = driver ? 4096 : 1024;  // A device that nobody hears may wake seldom.
    const bool open = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 &&
                      Mix_OpenAudioDevice(rate, AUDIO_S16SYS, 2, samples, nullptr, 0) == 0;
    if (driver) SDL_ResetHint(SDL_HINT_AUDIODRIVER);
    if (!open) return SDL_QuitSubSystem(SDL_INIT_AUDIO), false;
    Mix_AllocateChannels(effectsAtOnce);
    Mix_MasterVolume(effectsVolume);
    // Or two threads might start a decoder, or choose the converters, at the same time. What the library
    // can't tell, as a damaged sound, it takes for a MOD.
    Mix_Init(MIX_INIT_MP3 | MIX_INIT_OGG | MIX_INIT_MOD);
    SDL_AudioCVT conversion;
    SDL_BuildAudioCVT(&conversion, AUDIO_S8, 1, rate, AUDIO_S16SYS, 2, rate);
    return true;
}

// The library decodes only while a device is open, be it one that nobody hears.
bool canDecode() {
    if (!mixer().open) mixer().open = openDevice("dummy");
    return mixer().open;
}

SDL_RWops* openSound(const std::string& name) {
    const std::string path = Files::wholePath(name);
    return !path.empty() && canDecode() ? SDL_RWFromFile(path.c_str(), "rb") : nullptr;
}

void logSilent(const std::string& name, bool found) {
    logOnce(LogLevel::Warning, "no sound " + name + (found ? std::string(": ") + Mix_GetError() : ""));
}

// Opened as a stream: by its path the library would trust the ending.
Music loadMusic(const std::string& name) {
    SDL_RWops* const file = openSound(name);
    Music music(file ? Mix_LoadMUS_RW(file, 1) : nullptr);
    if (!music) logSilent(name, file);
    return music;
}

double lengthOf(const Music& music) { return music ? std::max(0.0, Mix_MusicDuration(music.get())) : 0; }

// In milliseconds. The library changes the volume in steps of 23 ms.
constexpr int fadeIn = 50, fadeOut = 200, fadeOutOfVoice = 60;

void startMusic() {
    mixer().musicWaits = false;
    if (mixer().audible && mixer().music)
        Mix_FadeInMusicPos(mixer().music.get(), mixer().musicRepeats ? -1 : 1, fadeIn, mixer().musicAt);
}

// At once, whatever still fades.
void finishLeaving() {
    if (mixer().leaving) Mix_HaltMusic();
    mixer().leaving = nullptr;
    if (mixer().musicWaits) startMusic();
}

void fadeMusicOut() {
    Mixer& m = mixer();
    m.next = nullptr;
    if (m.musicRepeats && m.music)
        m.musicsLeft[m.musicName] = std::fmod(m.musicAt, std::max(1.0, lengthOf(m.music)));
    const bool isHeard = m.audible && m.music && !m.musicWaits && !m.musicPaused && Mix_PlayingMusic();
    if (isHeard && Mix_FadeOutMusic(m.musicRepeats ? fadeOut : fadeOutOfVoice))
        m.leaving = std::move(m.music);
    m.music = nullptr;
    m.musicWaits = m.musicPaused = false;
}

// Those that were wanted last stay.
void trimCache() {
    auto& cache = mixer().cache;
    std::vector<decltype(cache.begin())> idle;
    for (auto entry = cache.begin(); entry != cache.end(); ++entry)
        if (entry->second.use_count() == 1 && entry->second->chunk.isReady()) idle.push_back(entry);
    std::ranges::sort(idle, std::greater(), [](const auto& entry) { return entry->second->lastWanted; });
    std::size_t bytes = 0;
    for (const auto& entry : idle)
        if ((bytes += entry->second->bytes()) > cachedBytes) cache.erase(entry);
}

Chunk decode(const std::string& path) {
    Chunk chunk(Mix_LoadWAV_RW(SDL_RWFromFile(path.c_str(), "rb"), 1));
    if (!chunk) logWarning("no sound %s: %s", path.c_str(), Mix_GetError());
    return chunk;
}

std::shared_ptr<Sound> loadEffect(const std::string& name) {
    const std::string path = Files::fullPath(name);
    if (path.empty() || !canDecode()) return logSilent(name, false), nullptr;
    if (!mixer().cache.contains(path)) {
        trimCache();
        mixer().cache[path] =
            std::make_shared<Sound>(Ahead<Chunk>([name] { return decode(Files::wholePath(name)); }));
    }
    static long calls = 0;
    const std::shared_ptr<Sound>& sound = mixer().cache[path];
    sound->lastWanted = ++calls;
    return sound;
}

void playWhatIsDecoded() {
    for (Effect& effect : mixer().effects) {
        if (!effect.isWaiting || !effect.sound->chunk.isReady()) continue;
        effect.isWaiting = false;
        if (const Chunk& chunk = effect.sound->chunk.get())
            effect.channel = Mix_PlayChannel(-1, chunk.get(), 0);
    }
}

void startEffect(const std::string& name) {
    if (const auto sound = loadEffect(name)) mixer().effects.push_back({name, sound, mixer().audible});
    playWhatIsDecoded();
}

// The channel may have passed to another effect since.
template <class Action>
void onChannel(const Effect& effect, Action action) {
    if (effect.channel >= 0 && Mix_GetChunk(effect.channel) == effect.sound->chunk.get().get())
        action(effect.channel);
}

}  // namespace

void Audio::open() {
    close();
    mixer().audible = mixer().open = openDevice(nullptr);
    if (!mixer().audible) logInfo("no sound card: %s", SDL_GetError());
}

void Audio::close() {
    if (!mixer().open) return;
    stopMusic();
    finishLeaving();
    stopEffects();
    mixer().cache.clear();
    AheadWork::finishAll();  // What is being decoded needs the device.
    const std::lock_guard lock(mixer().device);
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    mixer().open = mixer().audible = false;
}

void Audio::update(double seconds) {
    if (mixer().leaving && !Mix_PlayingMusic()) finishLeaving();
    if (!mixer().musicPaused && !mixer().musicWaits) mixer().musicAt += seconds;
    for (Effect& effect : mixer().effects)
        if (!effect.isWaiting) effect.played += seconds;
    std::erase_if(mixer().effects, [](const Effect& e) { return e.sound->chunk.isReady() && e.isOver(); });
    playWhatIsDecoded();
    if (mixer().next && !isMusicPlaying() && (mixer().untilNext -= seconds) <= 0)
        std::exchange(mixer().next, nullptr)();

    auto& delayed = mixer().delayed;
    for (Delayed& effect : delayed) effect.left -= seconds;
    const auto due =
        std::stable_partition(delayed.begin(), delayed.end(), [](const Delayed& d) { return d.left > 0; });
    std::stable_sort(due, delayed.end(), [](const Delayed& a, const Delayed& b) { return a.left < b.left; });
    for (auto effect = due; effect != delayed.end(); ++effect) startEffect(effect->name);
    delayed.erase(due, delayed.end());
}

void Audio::playMusic(const std::string& name, Repeat repeat, std::string_view part) {
    fadeMusicOut();
    Mixer& m = mixer();
    m.music = loadMusic(name);
    m.musicName = name;
    m.musicRepeats = repeat == Repeat::Forever;
    m.musicAt = 0;
    if (m.musicRepeats) {
        const auto left = m.musicsLeft.find(name);
        m.musicAt = startOfNextPart(partsOfMusic(Files::fullPath(name)), part,
                                    left == m.musicsLeft.end() ? -1 : left->second);
    }
    m.musicWaits = m.leaving != nullptr;
    if (!m.musicWaits) startMusic();
}

void Audio::stopMusic() { fadeMusicOut(); }

void Audio::whenMusicHasEnded(std::function<void()> next) {
    mixer().next = std::move(next);
    mixer().untilNext = 2;
}

void Audio::pauseMusic() {
    finishLeaving();  // What is paused would never have faded.
    mixer().musicPaused = mixer().music != nullptr;
    if (mixer().audible) Mix_PauseMusic();
}

void Audio::resumeMusic() {
    mixer().musicPaused = false;
    if (mixer().audible) Mix_ResumeMusic();
}

void Audio::silenceMusic() {
    const std::lock_guard lock(mixer().device);
    Mix_PauseMusic();
}

bool Audio::isMusicPaused() { return mixer().musicPaused; }

bool Audio::isMusicPlaying() {
    const Mixer& m = mixer();
    if (!m.music) return false;
    if (m.audible) return m.musicWaits || Mix_PlayingMusic();
    return m.musicRepeats || m.musicAt < lengthOf(m.music);
}

void Audio::prepareEffect(const std::string& name) {
    if (Files::exists(name)) loadEffect(name);
}

void Audio::playEffect(const std::string& name, double delay) {
    if (delay > 0)
        mixer().delayed.push_back({name, delay});
    else
        startEffect(name);
}

void Audio::stopEffect(const std::string& name) {
    auto& effects = mixer().effects;
    const auto last =
        std::find_if(effects.rbegin(), effects.rend(), [&](const Effect& e) { return e.name == name; });
    if (last == effects.rend()) return;
    onChannel(*last, Mix_HaltChannel);
    effects.erase(std::next(last).base());
}

void Audio::stopEffects() {
    stopStartedEffects();
    mixer().delayed.clear();
}

void Audio::stopStartedEffects() {
    if (mixer().audible) Mix_HaltChannel(-1);
    mixer().effects.clear();
}

bool Audio::isEffectPlaying(const std::string& name) {
    return std::any_of(mixer().effects.begin(), mixer().effects.end(),
                       [&](const Effect& e) { return e.name == name && !e.isOver(); });
}

double Audio::length(const std::string& name) { return lengthOf(loadMusic(name)); }
