#pragma once

#include <functional>
#include <string>
#include <string_view>

// One music channel and any number of effects. Sounds are found by Files under the name given; what
// kind they are is read from their content. A sound that is missing or broken is silent.
// Without a sound card all answers stay the same: what plays ends by the game's clock. Main thread.
class Audio {
public:
    enum class Repeat { Once, Forever };

    // Until then, and where no card answers, everything is silent.
    static void open();
    // Ends all sounds and lets go of the card.
    static void close();
    // Moves the game's clock on. Delayed effects start here.
    static void update(double seconds);

    // Takes the place of the music, or voice line, that plays, once that has faded. What repeats begins with
    // the next of its parts each time (MusicParts.h), so that a page's first bars don't wear out.
    static void playMusic(const std::string& name, Repeat repeat, std::string_view part = {});
    static void stopMusic();
    // Once what plays has ended by itself, and two seconds have passed. Forgotten when other music begins, or
    // it is stopped.
    static void whenMusicHasEnded(std::function<void()> next);
    static void pauseMusic();
    static void resumeMusic();
    // The same as pauseMusic() for whoever can't reach the main thread, which has to say it later. Any
    // thread.
    static void silenceMusic();
    // Also true while it is paused.
    static bool isMusicPlaying();
    static bool isMusicPaused();

    // A worker decodes it now, so that it is heard at once. Nothing is said of one that is missing.
    static void prepareEffect(const std::string& name);
    // One that was neither prepared nor played lately is heard a frame or two later.
    static void playEffect(const std::string& name, double delay = 0);
    // Only the one that started last under this name.
    static void stopEffect(const std::string& name);
    // Those that still wait for their time, too.
    static void stopEffects();
    // What plays now. Those that wait for their time are heard.
    static void stopStartedEffects();
    static bool isEffectPlaying(const std::string& name);

    // In seconds; 0 when there is no such sound.
    static double length(const std::string& name);
};
