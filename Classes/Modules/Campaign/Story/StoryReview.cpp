#include "Classes/Modules/Campaign/Story/StoryReview.h"

#include <algorithm>

#include "Classes/Battle/Field/BattleSettings.h"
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
    m_awaited = 2;
    once(2, "title", [this] { showStoryWhenReady(); });
    fetchVoices();
}

void StoryReview::showScenery() {
    const std::string map = MLevel::getStageMap(m_section + "_1");
    if (map.empty()) return;
    m_pBackground->setPicture("download/background/" + map + ".png");
    m_pEnvNode->removeAllChildren();
    MCondition::instance()->envEffectOfList(map, m_pEnvNode);
}

void StoryReview::fetchVoices() {
    std::vector<std::string> stages = MLevel::getStageList(m_section);
    std::erase_if(stages, std::not_fn(MBattle::isStageSoundDownload));
    const std::vector<ResItem> packs = voicePacksOf(stages);
    m_pProcessLabel->setVisible(!packs.empty());
    if (packs.empty()) return showStoryWhenReady();

    // The lines of a pack that didn't come are read without a voice.
    const auto ended = [packs, ready = ForView<>(this, [](StoryReview& page) {
                                   page.m_pProcessLabel->setVisible(false);
                                   page.showStoryWhenReady();
                               })](const std::vector<ResItem>& failed) {
        for (const ResItem& pack : packs)
            if (std::ranges::find(failed, pack.tag, &ResItem::tag) == failed.end())
                BattleSettings::recordStageSound(pack.tag);
        ready();
    };
    ResUpdater::instance()->createDownloadThreadList(packs, {.ended = ended});
}

void StoryReview::showStoryWhenReady() {
    if (--m_awaited > 0) return;
    m_pTitleNode->setVisible(false);
    StoryPannel::createStage(m_section, [this] { onStoryEnd(); })->addTo(m_pannelNode);
}

void StoryReview::onStoryEnd() {
    m_section = MStory::getNextStage(m_section);
    if (MStory::isReached(m_section)) return showTitle();
    MStory::instance()->showView({}, nullptr);
}

const ViewBindings<StoryReview> StoryReview::bindings = {
    {"m_pBackground", &StoryReview::m_pBackground},     {"m_pEnvNode", &StoryReview::m_pEnvNode},
    {"m_pTitleNode", &StoryReview::m_pTitleNode},       {"m_pannelNode", &StoryReview::m_pannelNode},
    {"m_pLabelName", &StoryReview::m_pLabelName},       {"m_pLabelTitle", &StoryReview::m_pLabelTitle},
    {"m_pProcessLabel", &StoryReview::m_pProcessLabel},
};
