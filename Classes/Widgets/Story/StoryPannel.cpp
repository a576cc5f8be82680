/*
 * Plays a list of lines one after another, with portrait, name, text and voice for each. The first
 * onEnter shows the first line. From then on a tap, or in a replay the reading timer, calls
 * nextDialogue, which silences the old voice and shows the next line or ends the story. Every
 * ending goes through endStory, which removes the panel before it calls back. m_line, m_isRead and
 * m_isSpeaking describe the line now shown and change together with it.
 */
#include "Classes/Widgets/Story/StoryPannel.h"

#include "Classes/Battle/Scene/MCondition.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Campaign/Story/MStory.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Widgets/Heroes/HeroPoses.h"
#include "engine/core/Files.h"
#include "engine/time/Actions.h"

namespace {

// Child numbers within both speaker nodes. The plate's own child 0 is the name.
enum SpeakerTag { SpeakerPortrait, SpeakerPlate };

// The two who fought before the story begins have pictures of their own for speaking.
constexpr std::pair<std::string_view, const char*> speakingPictures[] = {
    {"card_6002", "download/images/hero/card_9902.png"}, {"card_6011", "download/images/hero/card_9901.png"}};

Ref<Sprite> portraitOf(const StoryMsg& line) {
    const std::string& character = line.character;
    const HeroPoses::Pose pose = HeroPoses::ofLine(line.text);
    // The special pictures are looked up first. After them an id with "yq" anywhere in it counts
    // as a spirit, and what is left as a hero.
    for (const auto& [id, picture] : speakingPictures)
        if (id == character) return HeroPoses::imageInPlaceOf(picture, pose);
    if (character.find("yq") != character.npos) return MGoblin::imageOfId(character);
    return HeroPoses::imageOf(character, pose);
}

}  // namespace

Ref<StoryPannel> StoryPannel::create(Performance performance) {
    const Ref<StoryPannel> player = loadView<StoryPannel>("duihua.ccbi");
    player->m_performance = std::move(performance);
    return player;
}

Ref<StoryPannel> StoryPannel::createStage(const std::string& section, std::function<void()> ended) {
    using StoryLines::Moment;
    std::vector<StoryMsg> lines =
        StoryLines::ofSection(MCondition::instance()->getStroyBeginStageInfo(), section, Moment::Beginning);
    // All beginnings of the section come before all of its endings, so the stages are not
    // interleaved.
    for (StoryMsg& line :
         StoryLines::ofSection(MCondition::instance()->getStoryEndStageInfo(), section, Moment::Ending))
        lines.push_back(std::move(line));
    return create({.lines = std::move(lines), .ended = std::move(ended), .isReplay = true});
}

void StoryPannel::onEnter() {
    VWidget::onEnter();
    // Entering again must not restart the dialogue or add a second bouncing action.
    if (!isFirstEntry()) return;
    m_pSpriteMore->run(act::forever(act::sequence({act::jumpBy(1.8, {}, 30, 2), act::wait(0.2)})));
    m_pNodeReplay->setVisible(m_performance.isReplay);
    showAuto();
    if (!m_performance.lines.empty()) return showLine();
    // Not while it is being added: whoever adds it expects it to be there.
    setVisible(false);
    // With no lines the end comes a frame later, by the same way as any other, so that the
    // callback still runs.
    nextFrame("end", [this] { endStory(); });
}

void StoryPannel::onExit() {
    VWidget::onExit();
    silenceVoice();
}

bool StoryPannel::touchBegan(Touch&) {
    nextDialogue();
    return true;
}

void StoryPannel::showLine() {
    const StoryMsg& line = m_performance.lines[m_line];
    if (m_performance.spoken) m_performance.spoken(line);
    // A line on neither side leaves both speakers as they stand and changes only the text.
    if (line.side == StoryMsg::Left || line.side == StoryMsg::Right) showSpeaker(line);
    m_pLabelText->setText(line.text);
    speak(line);
}

void StoryPannel::showSpeaker(const StoryMsg& line) {
    const At speaker = (line.side == StoryMsg::Left ? m_pNodeLeft : m_pNodeRight).get();
    const At listener = (line.side == StoryMsg::Left ? m_pNodeRight : m_pNodeLeft).get();
    // The listener is only dimmed, not hidden, and a side that hasn't spoken yet isn't made
    // visible here.
    listener.child(SpeakerPortrait).color({88, 88, 88}).opacity(220);
    listener.child(SpeakerPlate).opacity(100).child(0).opacity(100);

    speaker.visible(true).child(SpeakerPortrait).color({}).opacity(255).visible(!line.character.empty());
    // Without a character the portrait is hidden and no picture is looked for, but the plate still
    // shows the name.
    if (!line.character.empty()) speaker.child(SpeakerPortrait).picture(portraitOf(line));
    speaker.child(SpeakerPlate).opacity(255).child(0).text(line.name).opacity(m_performance.nameOpacity);
}

void StoryPannel::speak(const StoryMsg& line) {
    // A line whose voice has no name, no valid path or no file is simply shown in silence.
    const std::optional<std::string> voice = Files::safePath(Files::writableDir() + "sound", line.voice);
    const bool hasVoice = !line.voice.empty() && voice && Files::exists(*voice);
    if (hasVoice && m_performance.keepsMusic) MSound::playSound(*voice, 0, false);
    if (hasVoice && !m_performance.keepsMusic) MSound::playTalk(*voice, false);
    if (!m_performance.keepsMusic) MSound::playCalmMusicAfterwards();
    // With effects off nothing counts as speaking, so silenceVoice then leaves the other sounds
    // alone.
    m_isSpeaking = hasVoice && MSound::isEffectsOn();

    if (!m_performance.isReplay) return;
    // Cleared for each line, or else turning on the automatic mode would skip one that has just
    // appeared.
    m_isRead = false;
    once(StoryLines::readingTime(line.text, hasVoice ? MSoundNative::durationOfSound(*voice) : 0), "read",
         [this] {
             m_isRead = true;
             // The setting is read when the time is up, so a change made while the line stands
             // still counts.
             if (MStory::autoReviewStory()) nextDialogue();
         });
}

void StoryPannel::silenceVoice() {
    if (std::exchange(m_isSpeaking, false)) MSound::stopAllSounds(!m_performance.keepsMusic);
}

void StoryPannel::nextDialogue() {
    silenceVoice();
    // With three lines m_line runs from 0 to 2, and the step to 3 ends the story.
    if (++m_line < m_performance.lines.size())
        showLine();
    else
        endStory();
}

void StoryPannel::endStory() {
    // A skip, a tap and the timer can all lead here, but the callback may run only once.
    if (std::exchange(m_isOver, true)) return;
    // Leaving the parent may drop the last reference, and m_performance is still needed below.
    const Ref<Node> keep(this);
    removeFromParent();
    if (m_performance.ended) m_performance.ended();
}

void StoryPannel::showAuto() {
    m_pLabelControl->setText(MLanguage::getString(MStory::autoReviewStory() ? "手动" : "自动"));
}

void StoryPannel::onAutoClick() {
    MStory::setReiewStoryAuto(!MStory::autoReviewStory());
    showAuto();
    // If the line's time ran out in manual mode, the timer has already fired and won't move on
    // again, so that is done here.
    if (MStory::autoReviewStory() && m_isRead) nextDialogue();
}

void StoryPannel::onBackClick() { MStory::instance()->showView(); }

const ViewBindings<StoryPannel> StoryPannel::bindings = {
    {"m_pNodeLeft", &StoryPannel::m_pNodeLeft},
    {"m_pNodeRight", &StoryPannel::m_pNodeRight},
    {"m_pNodeReplay", &StoryPannel::m_pNodeReplay},
    {"m_pSpriteMore", &StoryPannel::m_pSpriteMore},
    {"m_pLabelText", &StoryPannel::m_pLabelText},
    {"m_pLabelControl", &StoryPannel::m_pLabelControl},
    {"onSkip", &StoryPannel::endStory},
    {"onAutoClick", &StoryPannel::onAutoClick},
    {"onBackClick", &StoryPannel::onBackClick},
};
