#pragma once

#include <string>
#include <vector>

#include "Classes/Modules/Entry/GameServer/ResUpdater.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"

// Tells a section of the story once more, before its own scenery, and goes on to the end of what the player
// has reached of its chapter. While a section's title stands, the voices that it lacks are fetched.
class StoryReview : public VScene {
public:
    static Ref<StoryReview> createReview(const std::string& section);

    void onEnter() override;

    static const ViewBindings<StoryReview> bindings;

private:
    void showTitle();
    void showScenery();
    void fetchVoices(const std::vector<ResItem>& packs);
    void showStoryWhenReady();
    void onStoryEnd();
    void onMenuBack();  // To the album.

    Ref<Sprite> m_pBackground;
    Ref<Node> m_pEnvNode, m_pTitleNode, m_pannelNode;
    Ref<Label> m_pLabelName, m_pLabelTitle, m_pProcessLabel;
    std::string m_section;
    CCHttpDownload::Awaited m_voices;
    int m_awaited = 0;  // Of the two: the title's time, and the voices.
};
