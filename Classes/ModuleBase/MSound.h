#pragma once

#include <string>

// What plays on the pages of each part of the game.
namespace Music {
inline constexpr const char *Opening = "open.mp3", *City = "arena.mp3", *Campaign = "stage_mu.mp3",
                            *Spirits = "explore.mp3", *Guild = "guild.mp3",
                            *Calm = Spirits;  // While the player reads or looks, for as long as they like.
}

// Music, voice lines and effects of the whole game, by file name; the player's two switches decide what is
// heard. A voice line takes the place of the music: whoever played it starts the music again.
class MSound {
public:
    static void playBackgroundMusic(const std::string& name, bool loop = true);
    // After the jingle or voice line that began last, or at once where none was heard.
    static void playCalmMusicAfterwards();
    static void stopBackgroundMusic();
    static void resumeBackgroundMusic();
    static bool isBackgroundMusicPlaying(const std::string& name);

    // Without the effects folder `name` is a path of its own.
    static void playTalk(const std::string& name, bool inEffectsFolder = true);
    // After a delay it always comes from the effects folder.
    static void playSound(const std::string& name, double delay = 0, bool inEffectsFolder = true);
    static void prepareSound(const std::string& name);  // Reads it beforehand, in a quiet moment.
    // The one that started last under this name.
    static void stopSound(const std::string& name);
    static void stopAllSounds(bool withMusic);

    static bool isBGMOn();
    static bool isEffectsOn();
    static void setBGMOn(bool on);
    static void setEffectsOn(bool on);
};

class MSoundNative {
public:
    static double durationOfSound(const std::string& path);  // Seconds; 0 when there is no such sound.
};
