#pragma once

#include <functional>
#include <vector>

#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VWidget.h"
#include "Classes/Widgets/Story/StoryLines.h"

// Plays any dialogue over the running page: the speakers face each other, a tap goes on, a button skips the
// rest. At the end it takes itself away and says so, once. Whoever makes it adds it to a parent.
class StoryPannel : public VWidget {
public:
    struct Performance {
        std::vector<StoryMsg> lines;
        std::function<void()> ended;  // Not when its page goes before that.
        std::function<void(const StoryMsg&)> spoken;
        bool keepsMusic = false;  // Else a voice takes the music's place.
        bool isReplay = false;    // It has a way back to the album, and can go on by itself.
        int nameOpacity = 225;    // Of whoever speaks.
    };

    static Ref<StoryPannel> create(Performance performance);
    // All of a section once more.
    static Ref<StoryPannel> createStage(const std::string& section, std::function<void()> ended);

    void onEnter() override;
    void onExit() override;
    bool touchBegan(Touch& touch) override;

    StoryPannel() : VWidget({.swallow = true, .priority = -148}) {}
    static const ViewBindings<StoryPannel> bindings;

private:
    void showLine();
    void showSpeaker(const StoryMsg& line);
    void speak(const StoryMsg& line);
    void silenceVoice();
    void nextDialogue();
    void endStory();
    void showAuto();
    void onAutoClick();
    void onBackClick();

    Ref<Node> m_pNodeLeft, m_pNodeRight, m_pNodeReplay, m_pSpriteMore;
    Ref<Label> m_pLabelText, m_pLabelControl;
    Performance m_performance;
    std::size_t m_line = 0;
    bool m_isRead = false;  // The line has stood for long enough.
    bool m_isSpeaking = false;
    bool m_isOver = false;
};
