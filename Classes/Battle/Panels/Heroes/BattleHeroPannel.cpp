/*
 * Draws one front hero's card and turns touches on it into orders for the ultimate. A new hero
 * sets picture, name and badges; later status updates redraw what changes in a fight, and both end
 * in the ready mark, which battle events refresh too. A touch passes a chain of checks: a running
 * fight, a hero, leave to order, a castable skill, and at last the field's own objections. Where
 * the card may not order or the skill can't be cast, the skill is explained instead.
 */
#include "Classes/Battle/Panels/Heroes/BattleHeroPannel.h"

#include <algorithm>

#include "Classes/Battle/CutIns/BattleSplash.h"
#include "Classes/Battle/Field/BattleField.h"
#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Field/Units/BufferIcon.h"
#include "Classes/Battle/Field/Units/Floaters.h"
#include "Classes/Battle/Field/Units/HeroBar.h"
#include "Classes/Battle/Field/Units/Spiriter.h"
#include "Classes/Battle/Panels/Heroes/HeroExchange.h"
#include "Classes/Battle/Panels/Heroes/HeroPanels.h"
#include "Classes/Battle/Panels/Heroes/PortraitDrag.h"
#include "Classes/Battle/Scene/BattleScene.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Skill/MSkill.h"
#include "engine/input/Touch.h"
#include "engine/time/Actions.h"
#include "libs/UI/UIBar.h"

const ViewBindings<BattleHeroPannel> BattleHeroPannel::bindings = {
    {"m_pannel", &BattleHeroPannel::m_pannel},
    {"m_pSpritePortrait", &BattleHeroPannel::m_pSpritePortrait},
    {"m_pSpriteCareer", &BattleHeroPannel::m_pSpriteCareer},
    {"m_pSpriteNature", &BattleHeroPannel::m_pSpriteNature},
    {"m_pBarHp", &BattleHeroPannel::m_pBarHp},
    {"m_pBarEnergy", &BattleHeroPannel::m_pBarEnergy},
    {"m_ChangeAreaNode", &BattleHeroPannel::m_ChangeAreaNode},
    {"m_pLabelName", &BattleHeroPannel::m_pLabelName},
    {"m_HpLabel", &BattleHeroPannel::m_HpLabel},
    {"m_BeSkillNode", &BattleHeroPannel::m_BeSkillNode},
    {"m_pLabelReady", &BattleHeroPannel::m_pLabelReady},
    {"m_BufPannel", &BattleHeroPannel::m_BufPannel},
    {"m_pSpiriterNode", &BattleHeroPannel::m_pSpiriterNode},
    {"m_pNodeNumbers", &BattleHeroPannel::m_pNodeNumbers},
    {"m_TipNode", &BattleHeroPannel::m_TipNode},
    {"m_BeSkillSp", &BattleHeroPannel::m_BeSkillSp},
    {"m_BeSkillNullSp", &BattleHeroPannel::m_BeSkillNullSp},
    {"m_LockSp", &BattleHeroPannel::m_LockSp},
    {"m_3TimesSp", &BattleHeroPannel::m_3TimesSp},
    {"m_pLabelTip", &BattleHeroPannel::m_pLabelTip},
    {"m_ChangeHeroMenu", &BattleHeroPannel::m_ChangeHeroMenu},
    {"onChangeHero", &BattleHeroPannel::onChangeHero},
};

namespace {

constexpr float PortraitScale = 0.36f;

std::string descOfUltimate(const rules::Unit& unit, const rules::SkillInfo& skill) {
    if (MHero::isExist(unit.onlyKey))
        return MHero::skillDescOfKeyAndSkill(unit.onlyKey, skill.name, true, false);
    // A hero who is only lent, as in the trials, is known by what the fight tells.
    const auto [attack, defense, velocity, lucky, evasion] = unit.stats;
    return MSkill::skillDescOfvalue({unit.hpMax, attack, defense, velocity, lucky, evasion}, skill.name,
                                    std::max(1, skill.info["level"].asInt()), true, false);
}

}  // namespace

BattleHeroPannel::BattleHeroPannel(BattleScene& scene, int pos) : m_scene(scene), m_pos(pos) {
    // The mark depends on the battle's status as well as on the hero, so it is refreshed when the
    // battle opens or a round closes, even if the hero's own state has not changed.
    m_events.on(BattleEvent::Opened, [this] { showReadyMark(); });
    m_events.on(BattleEvent::RoundClosed, [this] { showReadyMark(); });
    m_events.on(BattleEvent::HideHeroTips, [this] { m_TipNode->setVisible(false); });
    setTouchPriority(1);
    setTouchEnabled(true);
}

BattleHeroPannel::~BattleHeroPannel() = default;

void BattleHeroPannel::onLoaded() {
    // The drag handle covers the change area but is given the portrait to move; on a drop the
    // exchange is told this card's position and the place.
    const Ref<PortraitDrag> drag = make<PortraitDrag>(
        *m_pSpritePortrait, [this](Vec2 place) { m_scene.exchange().dropHero(m_pos, place); });
    drag->setSize(m_ChangeAreaNode->size());
    m_ChangeAreaNode->addChild(drag);
}

void BattleHeroPannel::updateNewHero(BattleHero& hero) {
    m_hero = &hero;
    setVisible(true);
    showPortrait(hero.getModelId());
    at(m_pLabelName).text(MHero::nameOfId(hero.getID()));
    at(m_pSpriteCareer).picture(MHero::careerImgOfId(hero.getModelId()));
    at(m_pSpriteNature).picture(HeroBar::pictureOfNature(hero.unit().style));
    at(m_BeSkillSp).visible(hero.unit().skills.getBiSkill());
    at(m_BeSkillNullSp).visible(!hero.unit().skills.getBiSkill());
    m_spirit = Spiriter::showIn(m_pSpiriterNode, hero);
    // Hidden first, since showHitTimes leaves the badge untouched when there is no picture for the
    // count; otherwise the former hero's badge could remain.
    m_3TimesSp->setVisible(false);
    showHitTimes(theBattle().getHurtTime());
    showValues(0);
}

void BattleHeroPannel::showPortrait(const std::string& model) {
    // The model is noted before its image is looked up, so an unchanged model costs nothing, and
    // one without an image is not tried again until the model changes.
    if (std::exchange(m_shownModel, model) == model) return;
    const Ref<Sprite> whole = MHero::imageOfId(model);
    if (!whole || !whole->picture()) return;
    // A copy of the upper part, narrow enough to share a draw call with the rest of the card.
    constexpr float Widest = 430;
    const Vec2 cut = MHero::pointForBattleOfId(model);
    const Size upper{std::max(1.f, whole->size().width - cut.x), std::max(1.f, whole->size().height - cut.y)};
    // A strip from the middle of what lies right of the cut: with a width of 900 and a cut at 100,
    // 800 remain, so 430 are taken from 100 + 185 = 285.
    const float width = std::min(upper.width, Widest);
    const Picture part(whole->picture(), Rect{cut.x + (upper.width - width) / 2, 0, width, upper.height});
    m_pSpritePortrait->setPicture(make<Picture>(part.patch().width, part.patch().height, part.recipe()));
}

void BattleHeroPannel::updateStatus() {
    if (m_hero) showValues(0.8);
}

void BattleHeroPannel::showValues(double glide) {
    const rules::UnitState& state = m_hero->state();
    fillBar(m_pBarHp, state.hp, state.hpMax, glide);
    // A hero who can't act shows no energy, whatever the state holds. This bar glides in a quarter
    // of the time: 0.2 where the hit points take 0.8.
    fillBar(m_pBarEnergy, state.canAct() ? state.energy : 0, state.energyMax, glide / 4);
    // Who has lost the leader's bonus by an exchange keeps the hit points that it gave.
    at(m_HpLabel).text(std::to_string(std::min(state.hp, state.hpMax)) + "/" + std::to_string(state.hpMax));
    BufferIcon::fillSlots(m_BufPannel, *m_hero);
    // The name gives way to the buffs.
    at(m_pLabelName).visible(std::ranges::none_of(m_BufPannel->children(), &Node::childCount));
    at(m_LockSp).visible(state.canAct() && state.isSilenced);
    if (m_spirit) m_spirit->updateStatus(state);

    const Color light = state.canAct() ? Color{} : Color{127, 127, 127};
    for (const Ref<Node>& part : m_pannel->children()) part->setColor(light);
    m_pSpritePortrait->setShade(state.isDead ? Shade::Grey : Shade::Normal);
    m_3TimesSp->setColor(light);
    // The old flag is swapped out before the new one is read, so this holds just once, on the
    // update in which the hero can act again.
    if (std::exchange(m_isFallen, !state.canAct()) && !m_isFallen) {  // Who rises has lost what a skill gave.
        m_3TimesSp->setVisible(false);
        showHitTimes(theBattle().getHurtTime());
    }
    showReadyMark();
}

void BattleHeroPannel::showReadyMark() {
    const bool isReady = m_hero && mayOrder() && m_hero->isCastSkill();
    m_BeSkillNode->setVisible(isReady);
    at(m_pLabelReady).visible(isReady);
    if (!isReady) return m_BeSkillNode->removeChild(1);
    // The glow is found by its tag, so repeated calls neither stack it nor restart it.
    if (!m_BeSkillNode->child(1))
        effects::loop(m_BeSkillNode, {effects::SceneFolder, "skill_1", effects::Light}, {.z = -1, .tag = 1});
}

// Numbers queue by waiting: a blow counts the labels still present before it is added, and waits
// 0.8 seconds for each. Over a badge, the first rises by 118 after 0.1 seconds and the third by
// 102 after 1.6; from the fifth on they rise by 86 after 3.2. A tick does not queue. Each label
// removes itself at the end, which brings the count down again.
bool BattleHeroPannel::showBoones(const Number& number) {
    constexpr int MostWaiting = 4;  // Or the numbers would still come when the next fighter has struck.
    const int before = number.isTick ? 0 : std::min(m_pNodeNumbers->childCount(), MostWaiting);
    // A tick stays under the last blow's number, which may still be there.
    const float overBadge = m_3TimesSp->isVisible() ? 38 : 0;
    const float rise = number.isTick ? 36 : 80 + overBadge - 8.f * before;
    const Ref<Node> label = floaters::makeNumber(number);
    label->setVisible(false);
    label->setScale(0.7f);
    m_pNodeNumbers->addChild(label);
    label->run(act::sequence({act::wait(before > 0 ? before * 0.8 : 0.1), act::show(),
                              act::jumpBy(0.2, {0, rise}, 18, 1), act::wait(0.05),
                              act::scaleTo(0.2, number.rate > 0 ? 0.9f : 1.1f), act::wait(0.8),
                              act::fadeOut(0.2), act::remove()}));
    return true;
}

void BattleHeroPannel::showHitTimes(int times) {
    const std::string picture = "text/gjx" + std::to_string(times) + ".png";
    // A count without a picture changes nothing, not even a badge that is already shown.
    if (!Picture::exists(picture)) return;
    at(m_3TimesSp).picture(picture).visible(true);
    if (!m_3TimesSp->isActing()) m_3TimesSp->run(act::pulse(1.2));
}

// The ready mark and the touch share this test, so they agree on when an order is possible. A
// first battle waits for the lesson; elsewhere the battle's pattern decides, and one with
// automatic ultimates takes no orders.
bool BattleHeroPannel::mayOrder() const {
    const BattleManager& battle = theBattle();
    if (battle.getStatus() != FightStatus::Fighting) return false;
    if (battle.isFirstBattle()) return m_wasTaughtToCast;
    return rules::rulesOf(battle.getBattlePattern()).ultimates != rules::Ultimates::Automatic;
}

bool BattleHeroPannel::touchBegan(Touch& touch) {
    const bool isFighting = theBattle().getStatus() == FightStatus::Fighting;
    if (!m_hero || !isFighting || !isVisibleInTree() || !isInside(touch)) return false;
    onCastTouch();
    return true;
}

void BattleHeroPannel::onCastTouch() {
    BattleField* field = m_scene.getBattleField();
    if (!field || m_hero->state().skillStatus == rules::SkillStatus::Ordered) return;
    if (!mayOrder() || !m_hero->isCastSkill()) return showSkillTip();
    // The field may still object when the hero and the battle's rules agree; its reason is then
    // shown and no order is given.
    if (const std::string why = field->getBeSkillTips(*m_hero); !why.empty()) {
        toastTip(MLanguage::getString(why));
    } else if (field->orderUltimate(*m_hero)) {
        MSound::playSound("skill_order.mp3");
        m_pSpritePortrait->run(act::sequence(
            {act::scaleTo(0.15, PortraitScale * 4 / 3), act::wait(0.05), act::scaleTo(0.05, PortraitScale)}));
        m_scene.getBattleSplash().playBiSkillAnimate(*m_pSpriteNature, *m_hero);
    }
    // Reached whether the field took the order or objected, but not when only the skill was
    // explained.
    m_scene.heroPanels().endLesson();
}

void BattleHeroPannel::showSkillTip() {
    const rules::SkillInfo* ultimate = m_hero->unit().skills.getBiSkill();
    if (!ultimate || theBattle().isFirstBattle()) return;
    toastTip(descOfUltimate(m_hero->unit(), *ultimate));
}

// A second touch takes it away.
void BattleHeroPannel::toastTip(const std::string& text) {
    constexpr double CharactersASecond = 6;
    // Visibility is flipped whatever the text, so a new text that arrives while a tip is up hides
    // it too; an empty text never opens one.
    m_TipNode->setVisible(!m_TipNode->isVisible() && !text.empty());
    if (m_TipNode->isVisible()) BattleEvent::HideTeamTip.post();
    at(m_pLabelTip).text(text);
    at(m_TipNode, 1).node()->setSize({size().width, m_pLabelTip->size().height + 24});
    m_TipNode->keepRealTime();
    // The time grows with the text: 30 characters stay for 1 + 30 / 6 = 6 seconds.
    m_TipNode->once(1 + countCharacters(text) / CharactersASecond, "tip",
                    [this] { m_TipNode->setVisible(false); });
}

void BattleHeroPannel::showChangeHeroMenu(bool shown) {
    // A blink left from an earlier call is stopped first, so that calls don't pile up and a hidden
    // button does not go on blinking.
    m_ChangeHeroMenu->stopActions();
    m_ChangeHeroMenu->setVisible(shown);
    m_pSpiriterNode->setVisible(!shown);  // They share a corner.
    if (shown) m_ChangeHeroMenu->run(act::blink(1.5, 200, 255));
}

void BattleHeroPannel::onChangeHero() { m_scene.exchange().showSelectHeroPannel(m_pos); }

Sprite* BattleHeroPannel::iconOf(BattleEvent::Pointer part) const {
    return part == BattleEvent::Pointer::Career ? m_pSpriteCareer : m_pSpriteNature;
}

void BattleHeroPannel::teachToCast() {
    m_wasTaughtToCast = true;
    // The answer of mayOrder may just have changed, so the mark is redrawn now instead of at the
    // next status update.
    showReadyMark();
}
