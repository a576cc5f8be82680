/*
 * Checks the Audio functions against wave files written to a temporary folder, both without a
 * sound card and with SDL's dummy driver. Without Audio::open, time passes through Audio::update
 * alone, so the seconds a test hands in decide what has begun or ended. With the card open, music
 * runs in real time and the test has to sleep and poll. The fixture points the file search at its
 * folder before a test and closes the audio after it, because Audio's state lives outside the
 * fixture. One test leaves the player aside and reads the parts of a piece from hand-made Ogg
 * Vorbis comments.
 */
#include "engine/Audio.h"

#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <cstdint>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/MusicParts.h"
#include "engine/core/Files.h"
#include "engine/work/Ahead.h"
#include "tests/support/TempDir.h"

namespace {

// A wave file, so that the ending of its name says nothing or the wrong thing.
void writeWave(const std::filesystem::path& path, double seconds) {
    // Half a second gives 22050 samples of two bytes, so 44100 bytes. The cast drops the fraction
    // before the doubling, which keeps the size a whole number of samples.
    const auto size = static_cast<std::uint32_t>(44100 * seconds) * 2;
    // The head is eleven words, 44 bytes, and size + 36 counts what follows its first eight. The
    // words are written in the byte order of the machine, which has to be little-endian as the
    // format is.
    const std::uint32_t head[] = {0x46464952, size + 36, 0x45564157, 0x20746d66, 16,  0x00010001,
                                  44100,      88200,     0x00100002, 0x61746164, size};
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(head), sizeof head) << std::string(size, '\0');
}

class AudioTest : public testing::Test {
protected:
    AudioTest() {
        writeWave(m_folder / "theme.mp3", 2);
        writeWave(m_folder / "voice", 0.5);
        std::ofstream(m_folder / "broken.mp3") << "no music at all";
        Files::setSearchPaths({m_folder});
    }
    ~AudioTest() override { Audio::close(); }

    // Declared before m_folder, which takes its path from it. Both are still there while the
    // destructor's body closes the audio.
    const TempDir m_temporary;
    const std::filesystem::path m_folder = m_temporary.path();
};

TEST_F(AudioTest, lengthIsReadFromTheContent) {
    EXPECT_DOUBLE_EQ(Audio::length("theme.mp3"), 2);
    EXPECT_DOUBLE_EQ(Audio::length("voice"), 0.5);
    EXPECT_EQ(Audio::length("broken.mp3"), 0);
    EXPECT_EQ(Audio::length("missing.mp3"), 0);
}

TEST_F(AudioTest, withoutACardMusicPlaysByTheClockOfTheGame) {
    Audio::playMusic("theme.mp3", Audio::Repeat::Forever);
    Audio::update(100);
    EXPECT_TRUE(Audio::isMusicPlaying());
    Audio::playMusic("voice", Audio::Repeat::Once);
    Audio::update(0.4);
    Audio::pauseMusic();
    // The paused second does not count: 0.4 before it and 0.2 after it make 0.6, just past the 0.5
    // the piece lasts.
    Audio::update(1);
    EXPECT_TRUE(Audio::isMusicPlaying());
    Audio::resumeMusic();
    Audio::update(0.2);
    EXPECT_FALSE(Audio::isMusicPlaying());
    Audio::playMusic("theme.mp3", Audio::Repeat::Once);
    // A piece that cannot be found still ends the one before it.
    Audio::playMusic("missing.mp3", Audio::Repeat::Once);
    EXPECT_FALSE(Audio::isMusicPlaying());
}

// The comments of an Ogg Vorbis file, behind what comes before them.
std::string withComments(const std::vector<std::string>& comments) {
    // A length takes four bytes, lowest first. Just the lowest is filled in, so a text must stay
    // below 256 bytes.
    const auto sized = [](const std::string& text) { return std::string{char(text.size()), 0, 0, 0} + text; };
    std::string file = "OggS \x01vorbis and more \x03vorbis" + sized("who wrote it") +
                       std::string{char(comments.size()), 0, 0, 0};
    for (const std::string& comment : comments) file += sized(comment);
    return file + "\x01\xff";
}

TEST_F(AudioTest, aPieceGoesOnWithItsNextPart) {
    std::ofstream(m_folder / "town", std::ios::binary) << withComments(
        {"TITLE=Town", "CHAPTER000=00:00:00.000", "CHAPTER000NAME=", "CHAPTER001=00:01:30.500",
         "CHAPTER002=00:03:00.000", "CHAPTER002NAME=evening"});
    const std::vector<MusicPart> parts = partsOfMusic(m_folder / "town");
    ASSERT_EQ(parts.size(), 3u);
    // left is the second at which the piece was last left, -1 if it was not played yet. The parts
    // begin at 0, 90.5 and 180, and the first two have no name. Left at 20, the nameless music
    // goes on at 90.5; left at 100, it skips the evening and returns to 0. The evening has one
    // part and so starts at 180 each time, and the unknown name "morning" is treated like no name.
    const struct {
        const char* name;
        double left, start;
    } cases[] = {{"", -1, 0},          {"", 0, 90.5},         {"", 20, 90.5},       {"", 100, 0},
                 {"evening", -1, 180}, {"evening", 200, 180}, {"morning", 20, 90.5}};
    for (const auto& [name, left, start] : cases)
        EXPECT_EQ(startOfNextPart(parts, name, left), start) << name << " after " << left;

    // What has none, is cut off or is something else begins at its beginning.
    EXPECT_EQ(startOfNextPart({}, "evening", 20), 0);
    // An empty file, a length that reaches far beyond the last byte, and a chapter whose time is
    // not a time.
    for (const std::string& bytes :
         {std::string(), std::string("\x03vorbis\xff\xff\xff\xff"), withComments({"CHAPTER001=soon"})}) {
        std::ofstream(m_folder / "odd", std::ios::binary) << bytes;
        EXPECT_TRUE(partsOfMusic(m_folder / "odd").empty());
    }
}

TEST_F(AudioTest, effectsWaitForTheirTimeAndAreStoppedWithTheRest) {
    Audio::playEffect("voice", 0.5);
    Audio::playEffect("theme.mp3", 1);
    Audio::update(0.4);
    EXPECT_FALSE(Audio::isEffectPlaying("voice"));
    Audio::update(0.2);
    EXPECT_TRUE(Audio::isEffectPlaying("voice"));
    Audio::stopEffects();
    // 1.6 seconds have now passed, more than the theme's delay of 1, so its silence shows that
    // stopEffects also drops what is still waiting.
    Audio::update(1);
    EXPECT_FALSE(Audio::isEffectPlaying("voice"));
    EXPECT_FALSE(Audio::isEffectPlaying("theme.mp3"));

    Audio::playEffect("theme.mp3");
    Audio::playEffect("theme.mp3");
    // Two runs of the same sound are under way and this ends one of them.
    Audio::stopEffect("theme.mp3");
    EXPECT_TRUE(Audio::isEffectPlaying("theme.mp3"));
    Audio::playEffect("voice", 0.5);
    // Unlike stopEffects, this leaves the delayed voice in the queue, and it begins once its 0.5
    // seconds are over.
    Audio::stopStartedEffects();
    EXPECT_FALSE(Audio::isEffectPlaying("theme.mp3"));
    Audio::update(0.6);
    EXPECT_TRUE(Audio::isEffectPlaying("voice"));
}

// There is nothing to expect here: the test passes if the two threads neither crash nor block each
// other.
TEST_F(AudioTest, anotherThreadMaySilenceItWhileTheCardComesAndGoes) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    std::atomic<bool> isOver = false;
    std::thread phone([&] {
        while (!isOver) Audio::silenceMusic();
        // SDL keeps data for each thread and cannot free it by itself for a thread it did not
        // start.
        SDL_TLSCleanup();  // Its last error's text.
    });
    for (int i = 0; i < 20; ++i) Audio::open();
    isOver = true;
    phone.join();
}

TEST_F(AudioTest, withACardMusicEndsWhenItWasHeard) {
    setenv("SDL_AUDIODRIVER", "dummy", 1);  // A card for the library, which takes its time as one does.
    Audio::open();
    Audio::playMusic("voice", Audio::Repeat::Once);
    Audio::playEffect("voice");
    Audio::stopEffect("voice");
    // With a card the seconds handed to update no longer end the music, or this half-second piece
    // would be over.
    Audio::update(100);
    EXPECT_TRUE(Audio::isMusicPlaying());
    const auto start = std::chrono::steady_clock::now();
    // The limit of ten seconds turns music that never ends into a failed test instead of a hanging
    // one.
    while (Audio::isMusicPlaying() && std::chrono::steady_clock::now() - start < std::chrono::seconds(10))
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_FALSE(Audio::isMusicPlaying());

    // One piece fades before the next begins; nobody waits for it.
    Audio::playMusic("theme.mp3", Audio::Repeat::Forever);
    Audio::playMusic("voice", Audio::Repeat::Once);
    EXPECT_EQ(Mix_FadingMusic(), MIX_FADING_OUT);
    Audio::playMusic("theme.mp3", Audio::Repeat::Forever);
    EXPECT_TRUE(Audio::isMusicPlaying());
    int frames = 0;
    do {
        // The mixer fades in real time, so the loop must really wait, and update gives Audio its
        // turn to begin the next piece. 500 rounds of 10 milliseconds bound the wait.
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        Audio::update(0.01);
    } while (Mix_FadingMusic() == MIX_FADING_OUT && ++frames < 500);
    EXPECT_TRUE(Audio::isMusicPlaying() && Mix_PlayingMusic());
    Audio::stopMusic();
    EXPECT_FALSE(Audio::isMusicPlaying());
    Audio::playMusic("theme.mp3", Audio::Repeat::Forever);
    Audio::pauseMusic();  // In the middle of a change.
    EXPECT_TRUE(Mix_PausedMusic());
    Audio::resumeMusic();
    // Mix_PlayingMusic also counts paused music as playing, hence both questions.
    EXPECT_TRUE(Mix_PlayingMusic() && !Mix_PausedMusic());

    // Effects that were stopped leave room for others.
    for (int i = 0; i < 32; ++i) Audio::playEffect("theme.mp3");
    // Finishing the work and updating by 0 seconds lets all 32 begin without any of their two
    // seconds being used up by the game's clock.
    AheadWork::finishAll();
    Audio::update(0);  // Those that had to wait for their sound begin.
    EXPECT_EQ(Mix_Playing(-1), 32);
    Audio::stopStartedEffects();
    Audio::playEffect("voice");
    EXPECT_EQ(Mix_Playing(-1), 1);
    unsetenv("SDL_AUDIODRIVER");
}

}  // namespace
