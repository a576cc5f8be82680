#pragma once

#include <string>
#include <string_view>

#include "engine/Node.h"

class CCHierarchiesSprite;

// A hero's moving figure, its feet on this node's position. It shows one of its motions, beginning with a
// blow, rests a while, and so goes through them all.
class HeroFigure : public Node {
public:
    void setHero(std::string_view id);
    void switchModels();  // On to what comes next, at once.

private:
    Weak<CCHierarchiesSprite> m_figure;
    bool m_isResting = false;
    int m_motion = 0;
};

// The light or the dark that stands around a hero of that nature, behind and before a full picture which has
// its lower left corner at the holder's origin and a z order between 0 and 10. Replaces an earlier one.
void showHeroAura(Node* holder, std::string_view id);

// What the great heroes say when they are tapped: their two lines in turn.
class HeroVoice {
public:
    static bool canTalk(std::string_view id);
    void talk(std::string_view id);

private:
    std::string m_lastSpeaker;  // Whose second line is due.
};
