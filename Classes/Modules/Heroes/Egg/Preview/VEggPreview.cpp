/*
 * Shows the featured heroes one after another on a board over the city. On first entry it takes
 * the heroes of the current show type, adds the first picture and fills the texts, then a timer
 * calls changeShow every five seconds. m_index names the hero on show and is shared by the
 * picture, the texts and the way to the detail page. The buttons lead on to the summons, the
 * exchange and that page.
 */
#include "Classes/Modules/Heroes/Egg/Preview/VEggPreview.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Skill/MSkill.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/Modules/Town/City/MCity.h"
#include "Classes/Widgets/Heroes/HeroPoses.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "engine/At.h"
#include "engine/time/Actions.h"

namespace {
constexpr double SecondsOfHero = 5, HeroTurnTime = 0.2;
constexpr Vec2 HeroTurnWay{-319, 0};
}  // namespace

const ViewBindings<VEggPreview> VEggPreview::bindings = {
    {"m_pTitle", &VEggPreview::m_pTitle},           {"m_Hero_HP", &VEggPreview::m_Hero_HP},
    {"m_Hero_attack", &VEggPreview::m_Hero_attack}, {"m_Hero_defense", &VEggPreview::m_Hero_defense},
    {"m_Hero_pic", &VEggPreview::m_Hero_pic},       {"m_pNodeSkills", &VEggPreview::m_pNodeSkills},
    {"m_pSpriteSeal", &VEggPreview::m_pSpriteSeal}, {"m_pMenuItemSummon", &VEggPreview::m_pMenuItemSummon},
    {"onMenuSummon", &VEggPreview::onMenuSummon},   {"onMenuChange", &VEggPreview::onMenuChange},
    {"onMenuPreview", &VEggPreview::onMenuPreview}, {"onMenuClose", &VEggPreview::exit},
};

void VEggPreview::onEnter() {
    SlidingBoard::onEnter();
    at(m_pTitle, 0).visible(false);  // Its frame: the board has one.
    if (!isFirstEntry()) return;
    MSound::playSound("npc.mp3");
    at(m_pSpriteSeal).run(act::spin(30));
    // Must come before getShowCards(), because it may switch the show type that decides which
    // heroes are fetched.
    MEgg::avoidSpecialOnce();
    m_heroes = MEgg::getShowCards();
    // Without heroes the timer is not started. changeShow divides by the size of the list and
    // refreshShow indexes it, so neither may run on an empty one.
    if (m_heroes.empty()) return;
    m_picture = addPicture();
    refreshShow();
    every(SecondsOfHero, "turn", [this] { changeShow(); });
}

void VEggPreview::onSlidIn() {
    if (MTutorial::step() != MTutorial::SummonStep) return;
    m_guide.start({{.lit = m_pMenuItemSummon,
                    .clickable = true,
                    .light = GuideStep::Thin,
                    .pointer = GuideStep::Right,
                    .seat = 6,
                    .delay = 0,
                    .speech = guideSays("yd_zh_3")}});
}

void VEggPreview::refreshShow() {
    const std::string& id = m_heroes[m_index];
    if (m_pTitle) m_pTitle->setHero(HeroFacts::ofType(id));
    at(m_Hero_HP).text(MLanguage::getString("生命：") + std::to_string(MHero::hpMaxOfId(id)));
    at(m_Hero_attack).text(MLanguage::getString("攻击：") + std::to_string(MHero::attMaxOfId(id)));
    at(m_Hero_defense).text(MLanguage::getString("防御：") + std::to_string(MHero::defenseMaxOfId(id)));
    int place = 0;
    for (const std::string& skill : {MHero::leaderSkillIdOfId(id), MHero::skillOfId(id),
                                     MHero::talentOneOfId(id), MHero::talentTwoOfId(id)}) {
        const At plate = at(m_pNodeSkills, place++).visible(!skill.empty());
        // place has already moved on, so a missing skill leaves its own plate hidden and the later
        // ones keep theirs.
        if (skill.empty()) continue;
        plate.child(0).picture(MSkill::pathIconOfId(skill));
        plate.child(1).text(MSkill::nameOfId(skill));
    }
}

// Gives null when the hero has no image or the board no holder; the callers then go on with texts
// alone.
Node* VEggPreview::addPicture() {
    const Ref<Sprite> picture = HeroPoses::imageOf(m_heroes[m_index], HeroPoses::Posing);
    if (!picture || !m_Hero_pic) return nullptr;
    picture->setAnchor({0.5f, 0.5f});
    m_Hero_pic->addChild(picture);
    return picture;
}

void VEggPreview::changeShow() {
    // Both pictures make the same move of -319 in 0.2 seconds: the old one from 0 to -319, fading
    // out and then removed, the new one from 319 to 0, fading in.
    const auto pass = [](act::Step fade, act::Step then) {
        return act::sequence({act::together({act::moveBy(HeroTurnTime, HeroTurnWay), fade}), then});
    };
    if (m_picture) m_picture->run(pass(act::fadeOut(HeroTurnTime), act::remove()));
    // Wraps round: with 5 heroes, 4 is followed by 0.
    m_index = (m_index + 1) % static_cast<int>(m_heroes.size());
    m_picture = addPicture();
    // Without a picture there is no action to wait for, so the texts change at once. Otherwise
    // they follow when the new picture has arrived.
    if (!m_picture) return refreshShow();
    at(m_picture).place(HeroTurnWay * -1).opacity(0);
    m_picture->run(pass(act::fadeIn(HeroTurnTime), act::call([this] { refreshShow(); })));
}

void VEggPreview::onMenuSummon() {
    // The guide points at this very button, so it ends before the hall opens.
    m_guide.stop();
    MEgg::showSummon();
}

void VEggPreview::onMenuChange() { MEgg::showExchange(); }

void VEggPreview::onMenuPreview() {
    if (isSlidingAway()) return;
    exit();
    // The index fits the detail page because that page fetches the same getShowCards() list.
    // During a turn it is already that of the incoming hero.
    MCity::showEggHeroDetail(m_index);
}
