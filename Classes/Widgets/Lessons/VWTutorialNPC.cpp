#include "Classes/Widgets/Lessons/VWTutorialNPC.h"

#include <cmath>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Widgets/Heroes/HeroPoses.h"
#include "engine/core/Text.h"
#include "engine/text/LineBreaks.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/EffectAnimation.h"
#include "libs/UI/UITutorial.h"
#include "libs/richtext/RichText.h"

const ViewBindings<VWTutorialNPC> VWTutorialNPC::bindings = {
    {"m_pSpriteNpc", &VWTutorialNPC::m_pSpriteNpc}, {"m_pNodeText", &VWTutorialNPC::m_pNodeText},
    {"m_pSpriteBg", &VWTutorialNPC::m_pSpriteBg},   {"m_pLabelText", &VWTutorialNPC::m_pLabelText},
    {"m_pNodeOK", &VWTutorialNPC::m_pNodeOK},       {"m_pMenuItemOK", &VWTutorialNPC::m_pMenuItemOK},
    {"onMenuOK", &VWTutorialNPC::onMenuOK},
};

namespace {

constexpr float LineWidth = 540;

float widthOf(std::string_view text, const Label::Style& style) {
    return RichText::createText(text, {.font = style.font, .size = style.size})->realSize().width;
}

// What takes two lines breaks after the clause that leaves them most alike, not within a word.
std::string inEvenLines(const std::string& text, const Label::Style& style) {
    constexpr std::u32string_view ClauseEnds = U"，。！？；：";
    const bool isBroken = contains(text, "\r\n") || contains(text, "</Chr");
    const float whole = widthOf(text, style);
    if (isBroken || whole <= LineWidth) return text;
    std::size_t best = 0;
    float unevenness = 2 * LineWidth - whole;  // More than this, and one of them is too long.
    bool isMarked = false;
    for (std::string_view rest = text; !rest.empty();) {
        if (rest.starts_with("</")) isMarked = true;
        const char32_t character = takeCharacter(rest);
        if (character == U'>') isMarked = false;
        std::string_view next = rest;
        if (isMarked || rest.empty() || ClauseEnds.find(character) == ClauseEnds.npos ||
            clingTogether(character, takeCharacter(next)))
            continue;
        const std::size_t end = text.size() - rest.size();
        const float difference = std::abs(whole - 2 * widthOf(std::string_view(text).substr(0, end), style));
        if (difference >= unevenness) continue;
        unevenness = difference;
        best = end;
    }
    return best ? text.substr(0, best) + "\r\n" + text.substr(best) : text;
}

}  // namespace

Ref<VWTutorialNPC> guideSays(std::string_view key, const VWTutorialNPC::Staging& staging) {
    return VWTutorialNPC::createFromCCB(MLanguage::getStringTutorial(key), staging);
}

Ref<VWTutorialNPC> VWTutorialNPC::createFromCCB(const std::string& text, const Staging& staging) {
    const Ref<VWTutorialNPC> npc = loadView<VWTutorialNPC>("tutorial_npc.ccbi");
    if (!npc) return nullptr;
    npc->showPortrait(staging);
    npc->showText(text, staging.text);
    npc->m_then = staging.then;
    const Vec2 belowText = staging.text - Vec2{0, npc->m_pSpriteBg->size().height / 2 + 44};
    if (staging.then) npc->showButton(staging.ok == Vec2{} ? belowText : staging.ok);
    return npc;
}

Ref<Sprite> VWTutorialNPC::imageOfNPC() { return HeroPoses::imageOf("card_5012", HeroPoses::Pointing); }

void VWTutorialNPC::showPortrait(const Staging& staging) {
    m_pSpriteNpc->setVisible(staging.portrait != nullptr);
    if (!staging.portrait) return;
    const float side = staging.mirrored.value_or(staging.npc.x < View::SCREEN_CENTER().x) ? -1 : 1;
    m_pSpriteNpc->setPictureOf(*staging.portrait);
    m_pSpriteNpc->setScale(side * staging.portrait->scaleX(), staging.portrait->scaleY());
    m_pSpriteNpc->setPosition(staging.npc);
}

void VWTutorialNPC::showText(const std::string& text, Vec2 place) {
    constexpr float Margins = 50;
    at(m_pNodeText).place(place).visible(!text.empty());
    const Size size = RichText::inPlaceOf(m_pLabelText, inEvenLines(text, m_pLabelText->style()))->realSize();
    m_pSpriteBg->setSize({std::max(size.width, LineWidth) + Margins, size.height + Margins});
}

void VWTutorialNPC::onEnter() {
    Layer::onEnter();
    auto* overlay = dynamic_cast<UITutorial*>(parent());
    if (!overlay) return;
    overlay->whenShown([overlay, self = Weak<VWTutorialNPC>(this)] {
        for (const UITutorialTarget& target : overlay->shownTargets())
            if (self && target.clickable && target.rect.width > 0) self->uncover(target.rect);
    });
}

// The box rises off what the player is to touch, if there is room above that.
void VWTutorialNPC::uncover(const Rect& lit) {
    constexpr float Ring = 16, Gap = 4;
    const Size box = m_pSpriteBg->size();
    const Vec2 place = m_pNodeText->position();
    const Rect ring{lit.x - Ring, lit.y - Ring, lit.width + 2 * Ring, lit.height + 2 * Ring};
    const Rect covered{place.x - box.width / 2, place.y - box.height / 2, box.width, box.height};
    const float risen = ring.top() + Gap + box.height / 2,
                highest = 2 * View::SCREEN_CENTER().y - box.height / 2;
    if (m_pNodeText->isVisible() && ring.intersects(covered) && risen <= highest)
        m_pNodeText->setPosition(place.x, risen);
}

void VWTutorialNPC::showButton(Vec2 place) {
    constexpr int BeforeOverlay = -9999;
    at(m_pNodeOK).place(place).visible(true);
    m_pNodeOK->run(act::pulse(0.6, 1.06f));
    playEffect(m_pNodeOK,
               {.folder = "download/animates/common/", .name = "know_g", .blend = LightBlend, .loops = true});
    m_pMenuItemOK->parent()->setTouchPriority(BeforeOverlay);
}

void VWTutorialNPC::onMenuOK() {
    // An overlay that has been destroyed goes on fading, perhaps longer than the page that waited.
    const auto* overlay = dynamic_cast<UITutorial*>(parent());
    if (overlay && overlay != UITutorial::instance()) return;
    if (const auto then = std::exchange(m_then, nullptr)) then();
}
