#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "Classes/ViewBase/LoadView.h"

struct UITutorialTarget;

// The guide character and the box in which she speaks, for the spotlight's overlay. Where the player is only
// to read, a button leads on. Steps take the short way, guideSays() below.
class VWTutorialNPC : public Layer {
public:
    static constexpr Vec2 POS_NPC_LEFT_UP{256, 464}, POS_NPC_LEFT_DOWN{256, 256};
    static constexpr Vec2 POS_NPC_RIGHT_UP{1024, 464}, POS_NPC_RIGHT_DOWN{1024, 256};
    static constexpr Vec2 POS_TEXT_LEFT_UP{350, 572}, POS_TEXT_LEFT{350, 360}, POS_TEXT_LEFT_DOWN{350, 150};
    static constexpr Vec2 POS_TEXT_MIDDLE_UP{640, 572}, POS_TEXT_MIDDLE_DOWN{640, 150};
    static constexpr Vec2 POS_TEXT_RIGHT_UP{920, 572}, POS_TEXT_RIGHT{920, 360},
        POS_TEXT_RIGHT_DOWN{920, 150};

    struct Staging {
        Vec2 npc = POS_NPC_LEFT_DOWN;
        Vec2 text = POS_TEXT_MIDDLE_UP;
        Vec2 ok;                              // Of the button; else it stands below the text.
        std::function<void()> then;           // What the button does, once. Without it there is none.
        std::optional<bool> mirrored;         // Else she looks towards the middle of the stage.
        Ref<Sprite> portrait = imageOfNPC();  // Null: a voice alone.
    };

    // The text may be rich; an empty one has no box.
    static Ref<VWTutorialNPC> createFromCCB(const std::string& text, const Staging& staging);
    static Ref<Sprite> imageOfNPC();

    void onEnter() override;

    static const ViewBindings<VWTutorialNPC> bindings;

private:
    void keepClear(const std::vector<UITutorialTarget>& targets);
    void addTail();
    Vec2 belowText() const;
    void showPortrait(const Staging& staging);
    void showText(const std::string& text, Vec2 place);
    void showButton(Vec2 place);
    void onMenuOK();

    Ref<Sprite> m_pSpriteNpc;
    Ref<Node> m_pNodeText;
    Ref<NineSlice> m_pSpriteBg;
    Ref<Label> m_pLabelText;
    Ref<Node> m_pNodeOK;
    Ref<UIMenuItemImage> m_pMenuItemOK;
    Weak<Sprite> m_tail;
    bool m_buttonFollows = true;  // It has no place of its own.
    std::function<void()> m_then;
};

// A step's speech, by its key in the guides' texts:
//     {.lit = m_pMenuItemBack, .clickable = true, .speech = guideSays("yd_sz_7")}
//     {.speech = guideSays("yd_050", {.npc = VWTutorialNPC::POS_NPC_RIGHT_DOWN, .then = next})}
Ref<VWTutorialNPC> guideSays(std::string_view key, const VWTutorialNPC::Staging& staging = {});
