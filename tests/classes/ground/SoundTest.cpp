/*
 * Plays music, voice lines and effects through MSound and checks what can then be heard. No test
 * waits in real time: Audio::update moves playback on by the seconds it is given, so its place
 * among the calls decides what has begun or ended. Music and voice lines share one place and
 * replace each other, while effects run beside them.
 */
#include "Classes/ModuleBase/MSound.h"

#include "engine/Audio.h"
#include "engine/core/Settings.h"
#include "tests/support/Managers.h"

namespace {

class Sound : public ManagerTest {
protected:
    // Each test leaves the audio closed, so that nothing it started is heard in the next.
    ~Sound() override { Audio::close(); }

    // MSound takes the bare file name, whereas Audio and MSoundNative are asked by this path.
    static constexpr const char* click = "download/sounds/effects/click.mp3";
};

TEST_F(Sound, voiceLineTakesThePlaceOfTheMusic) {
    MSound::playBackgroundMusic("open.mp3");
    // This request fails and must leave the music that is already playing alone.
    MSound::playBackgroundMusic("missing.mp3");
    EXPECT_TRUE(MSound::isBackgroundMusicPlaying("open.mp3"));
    MSound::playTalk("dialogue.mp3");
    EXPECT_FALSE(MSound::isBackgroundMusicPlaying("open.mp3"));
    EXPECT_TRUE(MSound::isBackgroundMusicPlaying("dialogue.mp3"));
    Audio::update(60);
    EXPECT_FALSE(MSound::isBackgroundMusicPlaying("dialogue.mp3")) << "once";
    MSound::playBackgroundMusic("open.mp3");
    // Music has to last beyond ten minutes, where the voice line was over within one.
    Audio::update(600);
    EXPECT_TRUE(MSound::isBackgroundMusicPlaying("open.mp3"));
}

TEST_F(Sound, calmMusicFollowsWhatHasEnded) {
    MSound::playCalmMusicAfterwards();
    Audio::update(2);
    EXPECT_TRUE(MSound::isBackgroundMusicPlaying(Music::Calm)) << "nothing was heard before";

    MSound::playTalk("dialogue.mp3");
    // The request waits for the voice line to end instead of cutting it short.
    MSound::playCalmMusicAfterwards();
    EXPECT_TRUE(MSound::isBackgroundMusicPlaying("dialogue.mp3"));
    Audio::update(60);
    Audio::update(600);
    EXPECT_TRUE(MSound::isBackgroundMusicPlaying(Music::Calm));

    MSound::playTalk("dialogue.mp3");
    MSound::playCalmMusicAfterwards();
    // Stopping everything also drops the calm music that was still to come.
    MSound::stopAllSounds(true);
    Audio::update(60);
    EXPECT_FALSE(Audio::isMusicPlaying()) << "not after it was stopped";
}

TEST_F(Sound, followsThePlayersSwitches) {
    MSound::playBackgroundMusic("open.mp3");
    MSound::playSound("click.mp3", 0.5);
    MSound::setBGMOn(false);
    // Refused while music is off, yet remembered: switching it on again starts this piece, not
    // open.mp3.
    MSound::playBackgroundMusic("arena.mp3");
    EXPECT_FALSE(MSound::isBackgroundMusicPlaying("arena.mp3"));
    Audio::update(0.5);
    EXPECT_TRUE(Audio::isEffectPlaying(click));

    MSound::playSound("click.mp3", 0.5);
    // Switching effects off also cancels the click that was due in half a second.
    MSound::setEffectsOn(false);
    MSound::playSound("click.mp3");
    MSound::playTalk("dialogue.mp3");
    Audio::update(0.5);
    EXPECT_FALSE(Audio::isEffectPlaying(click));
    EXPECT_FALSE(Audio::isMusicPlaying());
    EXPECT_FALSE(MSound::isBGMOn() || MSound::isEffectsOn());

    MSound::setBGMOn(true);
    EXPECT_TRUE(MSound::isBackgroundMusicPlaying("arena.mp3")) << "the page's, without leaving it";
}

TEST_F(Sound, isOffForWhoeverHasItOffAlsoAfterAnotherPlayer) {
    Settings::device().set("uid", "quiet");
    MSound::setBGMOn(false);
    Settings::device().set("uid", "loud");
    MSound::playBackgroundMusic("open.mp3");
    Settings::device().set("uid", "quiet");
    MSound::playTalk("dialogue.mp3");
    MSound::playBackgroundMusic("arena.mp3");
    EXPECT_TRUE(MSound::isBackgroundMusicPlaying("dialogue.mp3")) << "a voice is no music";
    Settings::device().set("uid", "loud");
    MSound::playBackgroundMusic("open.mp3");
    Settings::device().set("uid", "quiet");
    // For a player with music off, this request has to end what the other player left playing.
    MSound::playBackgroundMusic("arena.mp3");
    EXPECT_FALSE(Audio::isMusicPlaying());
    Settings::device().remove("uid");
}

TEST_F(Sound, stopsWhatIsNamedOrAll) {
    MSound::playSound("click.mp3");
    MSound::stopSound("never_played.mp3");
    EXPECT_TRUE(Audio::isEffectPlaying(click));
    MSound::stopSound("click.mp3");
    EXPECT_FALSE(Audio::isEffectPlaying(click));

    MSound::playBackgroundMusic("open.mp3");
    MSound::playSound("click.mp3", 0.5);
    // False spares the music but not the delayed click.
    MSound::stopAllSounds(false);
    Audio::update(0.5);
    EXPECT_FALSE(Audio::isEffectPlaying(click));
    EXPECT_TRUE(Audio::isMusicPlaying());
    MSound::stopAllSounds(true);
    EXPECT_FALSE(Audio::isMusicPlaying());
    EXPECT_GT(MSoundNative::durationOfSound(click), 0);
}

}  // namespace
