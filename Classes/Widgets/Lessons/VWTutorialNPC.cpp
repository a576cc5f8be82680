#include "Classes/Widgets/Lessons/VWTutorialNPC.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Widgets/Heroes/HeroPoses.h"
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
    constexpr float LineWidth = 540, Margins = 50;
    at(m_pNodeText).place(place).visible(!text.empty());
    const Size size = RichText::inPlaceOf(m_pLabelText, text)->realSize();
    m_pSpriteBg->setSize({std::max(size.width, LineWidth) + Margins, size.height + Margins});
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
