/*
 * Awakens a hero by using up a material card, with a preview before and an animation after.
 * setMaterial is the centre of the page: the suggested copy, the chooser, the loss of a card and
 * the end of the animation pass through it, and it redraws the gains. A press on the button goes
 * through a possible warning to awaken, whose reply starts playAwakening, and that ends in countUp
 * with the new values.
 */
#include "Classes/Modules/Heroes/Character/Awaken/VHeroAwake.h"

#include <algorithm>

#include "Classes/ModuleBase/MSound.h"
#include "Classes/Modules/Heroes/Character/Awaken/VHeroAwakeSelection.h"
#include "Classes/Modules/Player/Tutorial/Lesson.h"
#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/VWButton.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Bars/VWMenu.h"
#include "Classes/Widgets/Heroes/HeroPoses.h"
#include "Classes/Widgets/Lessons/VWTutorialNPC.h"
#include "engine/At.h"
#include "engine/time/Actions.h"
#include "libs/UI/CCLabelCountTo.h"

namespace {

// The level cap comes after the growing properties. labelsOf has four rows, so GrowingProps must
// have exactly three entries, in the order hp, attack, defense.
constexpr int LevelCapRow = MHero::GrowingProps.size();
constexpr float MaterialScale = 0.7f;

// Suggests a first material. Looking at the first entry is enough: if that is an awake card there
// is no copy. The result is empty then, and also for a fully awake hero or an empty list.
std::string spareCopyOf(std::string_view key) {
    const MHero::Keys materials = MHero::awakeMaterials(key);  // Copies come first.
    const bool hasOne =
        !MHero::isFullyAwake(key) && !materials.empty() && MHero::offOfKey(materials[0]) != MHero::AwakeCard;
    return hasOne ? materials[0] : "";
}

int valueOfRow(std::string_view key, int row) {
    return row == LevelCapRow ? MHero::maxLvOfKey(key) : MHero::propOfKey(key, row);
}

// The hero lights up as a white shape.
void flashPicture(Sprite& picture) {
    const auto shape = make<Sprite>();
    shape->setPictureOf(picture);
    shape->setShade(Shade::White);
    shape->setBlend(LightBlend);
    shape->setPosition(picture.size().middle());
    shape->setOpacity(0);
    // The shape is fully white at 0.8 + 0.2 = 1.0 seconds, just when playAwakening sets off the
    // burst, then grows and fades until 1.5 and removes itself.
    shape->run(act::sequence({act::wait(0.8), act::fadeIn(0.2),
                              act::together({act::fadeOut(0.5), act::scaleTo(0.5, 1.25f)}), act::remove()}));
    picture.addChild(shape);
}

}  // namespace

const ViewBindings<VHeroAwake> VHeroAwake::bindings = {
    {"m_pTitle", &VHeroAwake::m_pTitle},
    {"m_pMaterialTitle", &VHeroAwake::m_pMaterialTitle},
    {"m_pSpriteImage", &VHeroAwake::m_pSpriteImage},
    {"m_pSpriteMaterialImage", &VHeroAwake::m_pSpriteMaterialImage},
    {"m_pSpriteWheel", &VHeroAwake::m_pSpriteWheel},
    {"m_pSpriteMaterialBg", &VHeroAwake::m_pSpriteMaterialBg},
    {"m_pSpriteSelect", &VHeroAwake::m_pSpriteSelect},
    {"m_pMenuItemHero", &VHeroAwake::m_pMenuItemHero},
    {"m_pLabelHp", &VHeroAwake::m_pLabelHp},
    {"m_pLabelHpAdd", &VHeroAwake::m_pLabelHpAdd},
    {"m_pLabelAttack", &VHeroAwake::m_pLabelAttack},
    {"m_pLabelAttackAdd", &VHeroAwake::m_pLabelAttackAdd},
    {"m_pLabelDefense", &VHeroAwake::m_pLabelDefense},
    {"m_pLabelDefenseAdd", &VHeroAwake::m_pLabelDefenseAdd},
    {"m_pLabelMaxLevel", &VHeroAwake::m_pLabelMaxLevel},
    {"m_pLabelMaxLevelAdd", &VHeroAwake::m_pLabelMaxLevelAdd},
    {"m_pMenuAwake", &VHeroAwake::m_pMenuAwake},
    {"m_pWMenu", &VHeroAwake::m_pWMenu},
    {"onMenuBack", &VHeroAwake::onMenuBack, PressSound{"higher.mp3"}},
    {"onMenuHero", &VHeroAwake::onMenuHero},
    {"onMenuMaterial", &VHeroAwake::onMenuMaterial},
    {"onMenuAwake", &VHeroAwake::onMenuAwake},
};

VHeroAwake::VHeroAwake() = default;
VHeroAwake::~VHeroAwake() = default;

// The key and the choice are set after loading, which is early enough because onEnter is the first
// to use them. Null is returned if the layout does not load.
Ref<VHeroAwake> VHeroAwake::createFromCCB(std::string_view key, Choice choice) {
    const auto page = loadView<VHeroAwake>("hero_awake.ccbi");
    if (!page) return nullptr;
    page->m_heroKey = key;
    page->m_choice = choice;
    return page;
}

// Returns the most serious warning, or null if none is needed. For a hero at 3 of 5, a material at
// 2 makes 3 + 2 = 5 and gives the first text, and one at 1 gives the second. An unawakened
// material is questioned if its level is above the hero's, or if the hero is already at the
// maximum.
const char* VHeroAwake::warningOf(std::string_view key, std::string_view material) {
    const int ofMaterial = MHero::awakeLvOfKey(material);
    if (MHero::awakeLvOfKey(key) + ofMaterial >= MHero::awakeMaxLvOfKey(key))
        return "当前素材超过上限的觉醒等级不保留，是否继续?";
    if (ofMaterial >= 1) return "当前素材已进行过觉醒，是否继续?";
    return MHero::levelOfKey(material) > MHero::levelOfKey(key) ? "当前素材已经进行过强化，是否继续?"
                                                                : nullptr;
}

VHeroAwake::Row VHeroAwake::labelsOf(int row) const {
    const Row rows[] = {{m_pLabelHp, m_pLabelHpAdd},
                        {m_pLabelAttack, m_pLabelAttackAdd},
                        {m_pLabelDefense, m_pLabelDefenseAdd},
                        {m_pLabelMaxLevel, m_pLabelMaxLevelAdd}};
    return rows[row];
}

void VHeroAwake::onEnter() {
    VHeroPage::onEnter();
    // This stands before the test for the first entry because it matters on the return from the
    // chooser.
    if (MHero::isCardUsing(m_materialKey)) setMaterial("");  // It was held in the chooser, and locked.
    // What follows is set up once; a second run would add the animations and followers again.
    if (!isFirstEntry()) return;
    Node* const button = at(m_pMenuAwake, 0).node();
    offerHeroChange(m_pMenuItemHero, m_pSpriteSelect, m_choice == Changeable);
    at(m_pSpriteMaterialBg).run(act::blink(0.8, 90));
    at(m_pSpriteWheel).run(act::spin(8));
    if (VWButton* glow = VWButton::layOn(button, "awakening2", "awakening1")) glow->highLight();
    showHero();
    setMaterial(spareCopyOf(m_heroKey));
    followModel([this] {
        // The chosen card can leave the player's possession while the page is open, and must not
        // stay selected then.
        if (!m_materialKey.empty() && !MHero::isExist(m_materialKey)) setMaterial("");
    });
    leaveWithout([this] { return MHero::isExist(m_heroKey); }, [this] { leaveHeroPage(); });
    Lesson::teach("awakening", button, m_guide);
}

void VHeroAwake::showHero() {
    if (!MHero::isExist(m_heroKey)) return;
    if (m_pTitle) m_pTitle->setHero(HeroFacts::ofKey(m_heroKey));
    HeroPoses::show(m_pSpriteImage, MHero::idOfKey(m_heroKey));
    for (int row = 0; row <= LevelCapRow; ++row) at(labelsOf(row).value).text(valueOfRow(m_heroKey, row));
}

// An empty key means no material: the blinking background shows, the picture, title and gains are
// hidden, and the awaken button is not ready.
void VHeroAwake::setMaterial(const std::string& key) {
    m_materialKey = key;
    at(m_pSpriteMaterialBg).visible(key.empty());
    at(m_pMaterialTitle).visible(!key.empty());
    at(m_pMenuAwake, 0).ready(!key.empty());
    // Opacity and scale are restored because playAwakening fades this sprite out and shrinks it to
    // nothing; without that the next material would be invisible.
    at(m_pSpriteMaterialImage).visible(!key.empty()).opacity(255).scale(MaterialScale);
    showGains();
    if (key.empty()) return;
    if (m_pMaterialTitle) m_pMaterialTitle->setHero(HeroFacts::ofKey(key));
    HeroPoses::show(m_pSpriteMaterialImage, MHero::idOfKey(key));
}

// Previews what the chosen material would bring. Without one the gain is all default values and
// its labels are hidden, but the title's marks still show the present awakening.
void VHeroAwake::showGains() {
    const bool hasMaterial = !m_materialKey.empty();
    const MHero::Awakening gain =
        hasMaterial ? MHero::awakeningOf(m_heroKey, m_materialKey) : MHero::Awakening{};
    if (AwakeMarks* marks = m_pTitle ? m_pTitle->awakeMarks() : nullptr)
        marks->show(MHero::awakeLvOfKey(m_heroKey), MHero::awakeMaxLvOfKey(m_heroKey), gain.awakeLevels);
    for (int row = 0; row <= LevelCapRow; ++row) {
        // The cap is shown as the new total, the others as increases: a cap of 40 with a gain of 5
        // reads "→45", a gain of 120 in hp "+120".
        const std::string text = row == LevelCapRow
                                     ? "→" + std::to_string(MHero::maxLvOfKey(m_heroKey) + gain.levelCap)
                                     : "+" + std::to_string(gain.values[row]);
        letShine(at(labelsOf(row).gain).visible(hasMaterial).text(text));
    }
}

void VHeroAwake::onMenuAwake() {
    m_guide.stop();
    if (m_materialKey.empty()) return toast("请选择觉醒素材");
    const char* warning = warningOf(m_heroKey, m_materialKey);
    // Without a warning the awakening starts at once; otherwise it waits for the player to
    // confirm.
    if (!warning) return awaken();
    confirm(warning, {this, [](VHeroAwake& page) { page.awaken(); }});
}

void VHeroAwake::awaken() {
    // The level and the tutorial state are taken before the request, since by the reply the hero
    // already has the new level and the marks could not rise from the old one.
    const auto play = [before = MHero::awakeLvOfKey(m_heroKey),
                       isGuided = MTutorial::isDriftEnding()](VHeroAwake& page) {
        const double seconds = page.playAwakening(before);
        // The guide back to the city is given the length of the animation, so that it can wait for
        // its end.
        if (isGuided && page.m_pWMenu)
            page.m_guide.start({stepBackToCity(*page.m_pWMenu, guideSays("yd_jx_06"), seconds)});
    };
    MHero::instance()->awake(m_heroKey, m_materialKey, {this, play});
}

// Returns the seconds until the marks have risen, or 0 with nothing played if a needed node is
// missing.
double VHeroAwake::playAwakening(int levelBefore) {
    constexpr double BurstAt = 1.0, MarksAt = 1.4;
    // The key is cleared directly, because setMaterial would hide the picture that is about to
    // fade. The model follower in onEnter ignores an empty key, so it does not cut the animation
    // short either.
    m_materialKey.clear();
    if (!m_pSpriteImage || !m_pSpriteMaterialImage || !m_pTitle || !m_pTitle->awakeMarks()) return 0;
    MSound::playSound("strengthen.mp3");
    at(m_pMaterialTitle).visible(false);
    m_pSpriteMaterialImage->run(act::together({act::fadeOut(0.5), act::scaleTo(0.5, 0)}));
    playHeroEffect(this, "awake/general_awakening", m_pSpriteMaterialImage->position());
    flashPicture(*m_pSpriteImage);
    once(BurstAt, "burst", [this] {
        playHeroEffect(this, "awake/general_awakening_2", m_pSpriteImage->position());
        MSound::playSound("hero_awake.mp3");
        shakeScreen();
    });
    // The marks rise from the old level to the new one, starting at 1.4 seconds, after the burst;
    // the time returned sets the end of the whole animation.
    const double end = m_pTitle->awakeMarks()->rise(levelBefore, MHero::awakeLvOfKey(m_heroKey),
                                                    MHero::awakeMaxLvOfKey(m_heroKey), MarksAt);
    // The cover is laid now, while the capture is evaluated, and blocks touches until the end, so
    // a second awakening cannot be started meanwhile. The weak reference allows for its being gone
    // already.
    once(end, "count", [this, cover = Weak<Node>(blockTouches(*this))] {
        if (cover) cover->removeFromParent();
        countUp();
    });
    return end;
}

// Runs at the end of the animation. m_pTitle was checked in playAwakening, and setMaterial resets
// the material's side before the numbers run to their new values.
void VHeroAwake::countUp() {
    m_pTitle->setLevel(HeroFacts::ofKey(m_heroKey).levelText());
    setMaterial("");
    for (int row = 0; row <= LevelCapRow; ++row)
        if (Node* label = labelsOf(row).value)
            label->run(CCLabelCountTo::create(0.4, valueOfRow(m_heroKey, row)));
}

void VHeroAwake::onMenuHero() {
    MHero::instance()->showAwakeSelection(JsonValue::object({{"awake", m_heroKey}}));
}

void VHeroAwake::onMenuMaterial() {
    // A fully awake hero is told so first, since for him a lack of materials is beside the point.
    if (MHero::isFullyAwake(m_heroKey)) return tell("当前武将觉醒已满");
    if (MHero::awakeMaterials(m_heroKey).empty()) return toast("素材不足");
    // The choice comes back through setMaterial, which redraws the preview.
    const auto picked = [](VHeroAwake& page, const std::string& key) { page.setMaterial(key); };
    if (const auto chooser = VHeroAwakeSelection::createForMaterials(m_heroKey, {this, picked}))
        chooser->pushScene({}, true);
}

// A pushed page just pops. With a fixed hero it takes the way back it was given, or else opens
// that hero's details, for which the key is copied into the callback. Otherwise it returns to the
// selection, or home if no hero is left to awaken.
void VHeroAwake::onMenuBack() {
    if (isPushed()) return popScene();
    if (m_choice == Fixed)
        return leaveBy(wayBack().orElse([key = m_heroKey] { MHero::instance()->turnToHeroDetail(key); }));
    MHero::awakeHeros(MHero::AllHeroes, MHero::ByDefault).empty() ? goHome("house") : onMenuHero();
}
