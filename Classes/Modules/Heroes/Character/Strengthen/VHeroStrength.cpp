/*
 * Runs the page where a hero is fed others for experience. The chosen hero and materials live in
 * `MHero`, so the choosing pages change them there and this one reads them back. `followRoster`
 * redraws everything in a fixed order: unfit materials are dropped, `showHero` takes the hero's
 * figures into `m_shown` and `m_climb`, and the places and the preview are drawn from those. A
 * press on the start button passes the checks, and perhaps a question, before `startStren` asks
 * for the result that `afterStren` plays out.
 */
#include "Classes/Modules/Heroes/Character/Strengthen/VHeroStrength.h"

#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/MTool.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Player/PlayerData/MPlayerData.h"
#include "Classes/Modules/Player/Tutorial/Lesson.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/ViewBase/Pieces/VWButton.h"
#include "Classes/ViewBase/Toolbox.h"
#include "Classes/Widgets/Bars/VWMenu.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "Classes/Widgets/Heroes/HeroPoses.h"
#include "engine/At.h"
#include "engine/time/Actions.h"

namespace {

enum PlaceTag { PlaceCaption, PlaceMaterial };
enum MaterialTag { MaterialHead, MaterialCareer, MaterialLevel, MaterialNature, MaterialSameNature };

// Computed anew from the current choice at each call, so the preview and the start button judge by
// the same rule.
MHero::Feeding chosenFeeding() { return MHero::feedingOf(MHero::mainCard(), MHero::usedCards()); }

}  // namespace

const ViewBindings<VHeroStrength> VHeroStrength::bindings = {
    {"m_pTitle", &VHeroStrength::m_pTitle},
    {"m_HeroPic", &VHeroStrength::m_HeroPic},
    {"m_turntable_Circle", &VHeroStrength::m_turntable_Circle},
    {"m_turntable_Fire_Back", &VHeroStrength::m_turntable_Fire_Back},
    {"m_pSpriteSelect", &VHeroStrength::m_pSpriteSelect},
    {"m_pMenuItemSelMain", &VHeroStrength::m_pMenuItemSelMain},
    {"m_pMenuHero", &VHeroStrength::m_pMenuHero},
    {"m_cardBack", &VHeroStrength::m_cardBack},
    {"m_pPropArea", &VHeroStrength::m_pPropArea},
    {"m_eff_lightCircle", &VHeroStrength::m_eff_lightCircle},
    {"m_eff_success", &VHeroStrength::m_eff_success},
    {"m_pBarExp", &VHeroStrength::m_pBarExp},
    {"m_pBarPreview", &VHeroStrength::m_pBarPreview},
    {"m_Hero_Old_lv", &VHeroStrength::m_Hero_Old_lv},
    {"m_Hero_New_lv", &VHeroStrength::m_Hero_New_lv},
    {"m_Hero_Old_hp", &VHeroStrength::m_Hero_Old_hp},
    {"m_Hero_Old_attack", &VHeroStrength::m_Hero_Old_attack},
    {"m_Hero_Old_defense", &VHeroStrength::m_Hero_Old_defense},
    {"m_Hero_New_hp", &VHeroStrength::m_Hero_New_hp},
    {"m_Hero_New_attack", &VHeroStrength::m_Hero_New_attack},
    {"m_Hero_New_defense", &VHeroStrength::m_Hero_New_defense},
    {"m_Exp_add", &VHeroStrength::m_Exp_add},
    {"m_Gold_have", &VHeroStrength::m_Gold_have},
    {"m_Gold_consume", &VHeroStrength::m_Gold_consume},
    {"m_pLabelOneKey", &VHeroStrength::m_pLabelOneKey},
    {"m_pMenuItemMidSel", &VHeroStrength::m_pMenuItemMidSel},
    {"m_pMenuItemStren", &VHeroStrength::m_pMenuItemStren},
    {"m_pMenuItemOneKeySelect", &VHeroStrength::m_pMenuItemOneKeySelect},
    {"m_pWMenu", &VHeroStrength::m_pWMenu},
    {"onButtonBack", &VHeroStrength::onButtonBack, silent},
    {"onMenuSelMain", &VHeroStrength::onMenuSelMain, PressSound{"choose.mp3"}},
    {"onMenuSelUsed", &VHeroStrength::onMenuSelUsed, PressSound{"choose.mp3"}},
    {"onMenuSelAllUsed", &VHeroStrength::onMenuSelAllUsed, PressSound{"choose.mp3"}},
    {"onMenuOneKeySelect", &VHeroStrength::onMenuOneKeySelect},
    {"onMenuStartStren", &VHeroStrength::onMenuStartStren},
    {"onMenuHero", &VHeroStrength::onMenuHero},
};

VHeroStrength::VHeroStrength() = default;
VHeroStrength::~VHeroStrength() = default;

// A page that was pushed onto another, or opened for quick strengthening, is bound to its hero.
// This hides the means of changing it and picks the sound of the back button.
bool VHeroStrength::canChangeHero() const { return !isPushed() && !MHero::isQuickStren(); }

void VHeroStrength::onEnter() {
    VHeroPage::onEnter();
    // Motions and followers are set up once; doing so at each return to the page would add them
    // again.
    if (isFirstEntry()) {
        setInMotion();
        followModel([this] { followRoster(); });
        leaveWithout([] { return MHero::isExist(MHero::mainCard()); }, [this] { leaveHeroPage(); });
    }
    // A redraw now would replace `m_climb` and `m_shown`, from which the show still counts its
    // steps and values.
    if (isShowingResult()) return;
    followRoster();
    // Asked after `followRoster`, which may have dropped the last material and so changed which
    // lesson fits.
    Lesson::teach(MHero::isThereUsedCard() ? "strengthening, filled" : "strengthening, empty", this, m_guide);
}

void VHeroStrength::setInMotion() {
    offerHeroChange(m_pMenuItemSelMain, m_pSpriteSelect, canChangeHero());
    at(m_pMenuHero).visible(canChangeHero());
    // The two turn in opposite directions at the same speed, 30 degrees a second, a full turn in
    // twelve.
    at(m_turntable_Circle).run(act::forever(act::rotateBy(1, -30)));
    at(m_turntable_Fire_Back).run(act::forever(act::rotateBy(1, 30)));
    at(m_pBarPreview).run(act::blink(0.5, 0));
    if (VWButton* glow = VWButton::layOn(m_pMenuItemStren, "strengthening")) glow->highLight();
}

// Takes the snapshot that the rest of the page counts from, so it must run before `showPlaces` and
// `showPreview`.
void VHeroStrength::showHero() {
    m_shown = HeroFacts::ofKey(MHero::mainCard());
    m_climb = LevelClimb::ofKey(MHero::mainCard());
    if (m_pTitle) m_pTitle->setHero(m_shown);
    if (!m_shown.id.empty()) HeroPoses::show(m_HeroPic, m_shown.id);
    at(m_pBarExp).percent(100 * m_climb.shareWith());
}

// Fills the columns for before and after. Values are counted from the level in `m_shown`, not from
// `from`: at level 10 with 500 and a growth of 20, levels 11 and 12 show 520 and 540. That lets
// `climb` call this for each level gained without reading the hero again.
void VHeroStrength::showLevels(int from, int to) {
    const std::string cap = "/" + std::to_string(m_shown.levelCap);
    at(m_Hero_Old_lv).text(std::to_string(from) + cap);
    at(m_Hero_New_lv).text(to < m_shown.levelCap ? std::to_string(to) + cap : "MAX");
    // Both arrays are indexed by the property's number, so the labels must keep that order.
    Label* const before[] = {m_Hero_Old_hp, m_Hero_Old_attack, m_Hero_Old_defense};
    Label* const after[] = {m_Hero_New_hp, m_Hero_New_attack, m_Hero_New_defense};
    for (const MHero::Prop prop : MHero::GrowingProps) {
        const int growth = MHero::growthOfKey(MHero::mainCard(), prop);
        at(before[prop]).text(m_shown.values[prop] + boundedProduct(growth, from - m_shown.level));
        at(after[prop]).text(m_shown.values[prop] + boundedProduct(growth, to - m_shown.level));
    }
}

void VHeroStrength::showPlaces() {
    for (int place = 0; place < MHero::MaterialCount; ++place) {
        const std::string& key = MHero::usedCardAtIndex(place);
        const bool isFilled = MHero::isExist(key);
        at(m_cardBack, place, PlaceCaption).picture(isFilled ? "text/z_gh.png" : "text/z_xq.png");
        const At material = at(m_cardBack, place, PlaceMaterial).visible(isFilled);
        // An empty place is only hidden; its old pictures stay until it is filled again.
        if (!isFilled) continue;
        showFramed(material.child(MaterialHead), MHero::pathHeadOfId(MHero::idOfKey(key)),
                   MHero::gradeOfKey(key));
        material.child(MaterialCareer).picture(MHero::careerImgOfKey(key));
        material.child(MaterialNature).picture(MHero::natureImgOfKey(key));
        material.child(MaterialLevel).text(MTool::toStringLevel(MHero::levelOfKey(key)));
        // Compares with the main hero in `m_shown`, which must be up to date by now.
        material.child(MaterialSameNature).visible(MHero::natureOfKey(key) == MHero::natureOfId(m_shown.id));
    }
    // One button both picks and clears. Its picture and words follow the same test that
    // `onMenuOneKeySelect` makes when it is pressed.
    const bool hasAny = MHero::isThereUsedCard();
    at(m_pMenuItemOneKeySelect).picture(hasAny ? "ui/strength/an_yjxq2.png" : "ui/strength/an_yjxq.png");
    at(m_pLabelOneKey).text(MLanguage::getString(hasAny ? "一键取消" : "一键选取"));
}

void VHeroStrength::showPreview() {
    const MHero::Feeding feeding = chosenFeeding();
    showLevels(m_shown.level, m_shown.level + feeding.levels);
    // The share stops at 1, so the preview bar is simply full when the materials bring one level
    // or several; the level labels tell how many.
    at(m_pBarPreview).percent(100 * m_climb.shareWith(feeding.exp));
    at(m_Exp_add).text(feeding.exp);
    // Having exactly the fee is enough, here as in the checks below.
    showShortage(at(m_Gold_have).text(MPlayerData::coin()), MPlayerData::coin() < feeding.fee, {});
    at(m_Gold_consume).text(feeding.fee);
    at(m_pMenuItemStren).ready(feeding.exp > 0 && MPlayerData::coin() >= feeding.fee);
}

void VHeroStrength::followRoster() {
    MHero::instance()->dropUnfitMaterials();
    showHero();
    showPlaces();
    showPreview();
}

void VHeroStrength::onButtonBack() {
    MSound::playSound(canChangeHero() ? "higher.mp3" : "back.mp3");
    // Being pushed comes first: such a page returns to the one beneath it, even during quick
    // strengthening. Otherwise quick strengthening is ended, or the choice of a hero is shown.
    if (isPushed()) return popScene();
    MHero::isQuickStren() ? MHero::instance()->endQuickStren() : MHero::instance()->showSelectStrenHero();
}

void VHeroStrength::onMenuSelMain() { MHero::instance()->showSelectStrenHero(); }

void VHeroStrength::onMenuSelUsed(Node& button) { MHero::instance()->showSelectUsedCard(button.tag()); }

void VHeroStrength::onMenuSelAllUsed() {
    m_guide.stop();
    // A hero at its cap can't use experience, so the choice of materials isn't even opened.
    if (m_shown.level >= m_shown.levelCap) return tell("已经强化到顶级");
    MHero::instance()->showSelectAllUsed();
}

void VHeroStrength::onMenuOneKeySelect() {
    if (MHero::isThereUsedCard()) {
        MHero::instance()->clearUsedCards();
        return showPlaces();  // The figures stay until the next choice.
    }
    const MHero::Keys picks = MHero::getOneKeySelArray(MHero::natureOfId(m_shown.id), MHero::mainCard());
    // Two reasons for no picks are told apart: there is nothing to choose from, or there is, but
    // the automatic choice took none of it and the player must choose by hand.
    if (picks.empty())
        return toast(MHero::get_notAtFormation().empty() ? "素材不足" : "当前武将素材过于珍贵请自行选择");
    MHero::instance()->setUsedCards(picks);
    showPlaces();
    showPreview();
}

void VHeroStrength::onMenuStartStren() {
    m_guide.stop();
    // The checks run from no materials through too few coins to the cap, and the first that fails
    // is the one told.
    const MHero::Feeding feeding = chosenFeeding();
    if (feeding.exp < 1) return tell("请先放入强化素材");
    if (MPlayerData::coin() < feeding.fee) return tell("金币不足");
    if (m_shown.level >= m_shown.levelCap) return tell("已经强化到顶级");
    // Only a result below the cap starts at once. With a cap of 60 and a hero at 57, two levels
    // start directly, while three ask first, since experience beyond the cap is lost.
    if (m_shown.level + feeding.levels < m_shown.levelCap) return startStren();
    confirm("武将将升到满级,溢出的经验将会浪费,是否继续?",
            {this, [](VHeroStrength& page) { page.startStren(); }});
}

void VHeroStrength::startStren() {
    // Nothing is redrawn here; the page waits for the answer, which brings the luck that chooses
    // the stamp.
    MHero::instance()->startStren({this, [](VHeroStrength& page, float luck) { page.afterStren(luck); }});
}

void VHeroStrength::onMenuHero() {
    MHero::instance()->showHeroDetailOfKey(MHero::mainCard(), {.isOnlyShown = true});
}
