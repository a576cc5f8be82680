/*
 * Replays one section of the story after another. showTitle begins a round: it puts up scenery and
 * title and starts two waits, one for the title's time and one for the voices. Both end in
 * showStoryWhenReady, and the second to arrive opens the StoryPannel. When that is through,
 * onStoryEnd either begins the next round or goes back to the album.
 */
#include "Classes/Modules/Campaign/Story/StoryReview.h"

#include <algorithm>

#include "Classes/Battle/Scene/Loading/BattleNeeds.h"
#include "Classes/Battle/Scene/MBattle.h"
#include "Classes/Battle/Scene/MCondition.h"
#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Campaign/Story/MStory.h"
#include "Classes/Widgets/Story/StoryPannel.h"

Ref<StoryReview> StoryReview::createReview(const std::string& section) {
    const Ref<StoryReview> review = loadView<StoryReview>("story_review.ccbi");
    review->m_section = section;
    return review;
}

void StoryReview::onEnter() {
    VScene::onEnter();
    // Entering the scene again must not start a second round beside the one under way.
    if (isFirstEntry() && !m_section.empty()) showTitle();
}

void StoryReview::showTitle() {
    MStory::setBookmark(m_section);
    showScenery();
    std::string title = MStory::titleOfSection(m_section);
    std::ranges::replace(title, ':', ' ');
    m_pLabelName->setText(MStory::titleOfCharpter(m_section));
    m_pLabelTitle->setText(title);
    m_pTitleNode->setVisible(true);
    // Set before either wait begins, so that a fetch that ends at once still counts down from 2.
    m_awaited = 2;
    once(2, "title", [this] { showStoryWhenReady(); });
    std::vector<std::string> stages = MLevel::getStageList(m_section);
    // Only stages for which isStageSoundDownload holds stay in the list, and only their packs are
    // asked for.
    std::erase_if(stages, std::not_fn(MBattle::isStageSoundDownload));
    fetchVoices(voicePacksOf(stages));
}

// They are waited for five seconds; the lines of a pack that comes later, or never, are read without a voice.
void StoryReview::fetchVoices(const std::vector<ResItem>& packs) {
    at(m_pProcessLabel).visible(!packs.empty());
    const auto goOn = [this] {
        // Stops the timer first, so that one round of voices counts down m_awaited once and not
        // again after five seconds.
        stopTimer("voices");
        at(m_pProcessLabel).visible(false);
        showStoryWhenReady();
    };
    ResUpdater& updater = *ResUpdater::instance();
    m_voices = updater.createDownloadThreadList(packs, {.ended = [=](const auto&) { goOn(); }});
    once(5, "voices", [=, this, &updater] {
        // On timeout each pack is requested singly, without a callback, so its arrival no longer
        // touches the round.
        for (const ResItem& pack : packs) updater.createDownloadThread(pack);
        m_voices = nullptr;
        goOn();
    });
}

void StoryReview::showScenery() {
    // The section's first stage stands for all of it: "dungeon_1_2" asks for "dungeon_1_2_1".
    // Without a map the scenery of the section before stays.
    const std::string map = MLevel::getStageMap(m_section + "_1");
    if (map.empty()) return;
    m_pBackground->setPicture("download/background/" + map + ".png");
    // Effects would otherwise pile up from section to section.
    m_pEnvNode->removeAllChildren();
    MCondition::instance()->envEffectOfList(map, m_pEnvNode);
}

void StoryReview::showStoryWhenReady() {
    if (--m_awaited > 0) return;
    m_pTitleNode->setVisible(false);
    StoryPannel::createStage(m_section, [this] { onStoryEnd(); })->addTo(m_pannelNode);
}

void StoryReview::onStoryEnd() {
    // From here on m_section names the next section, or is empty at the end of the chapter.
    m_section = MStory::getNextStage(m_section);
    if (MStory::isReached(m_section)) return showTitle();
    onMenuBack();
}

void StoryReview::onMenuBack() { MStory::instance()->showView(); }

const ViewBindings<StoryReview> StoryReview::bindings = {
    {"m_pBackground", &StoryReview::m_pBackground},
    {"m_pEnvNode", &StoryReview::m_pEnvNode},
    {"m_pTitleNode", &StoryReview::m_pTitleNode},
    {"m_pannelNode", &StoryReview::m_pannelNode},
    {"m_pLabelName", &StoryReview::m_pLabelName},
    {"m_pLabelTitle", &StoryReview::m_pLabelTitle},
    {"m_pProcessLabel", &StoryReview::m_pProcessLabel},
    {"onMenuBack", &StoryReview::onMenuBack, PressSound{"higher.mp3"}},
};
