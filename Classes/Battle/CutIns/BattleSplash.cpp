#include "Classes/Battle/CutIns/BattleSplash.h"

#include "Classes/Battle/CutIns/Staging.h"
#include "Classes/Battle/Field/BattleField.h"
#include "Classes/Battle/Field/BattleManager.h"
#include "Classes/Battle/Field/StrokeLabel.h"
#include "Classes/Battle/Field/Units/BattleHero.h"
#include "Classes/ModuleBase/MSound.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"

namespace {

std::vector<cutIns::Props> propsOfWave(const BattleField& field) {
    const JsonValue& teamSkill = theBattle().getBattleValue()["data"]["corps"]["beskill"];
    std::vector<cutIns::Props> all{cutIns::propsOfTeamSkill({.skill = teamSkill["id"].asText()})};
    for (rules::UnitIndex index = 0; const BattleHero* hero = field.heroOf(index); ++index) {
        const rules::Unit& unit = hero->unit();
        if (hero->isOwn() && unit.skills.getBiSkill())
            all.push_back(cutIns::propsOfUltimate(
                {.hero = hero->getModelId(), .style = unit.style, .career = unit.occupation}));
        if (unit.spirit && unit.isLeader)
            all.push_back(cutIns::propsOfSpirit({.team = unit.team, .spirit = unit.spirit->sid}));
    }
    return all;
}

}  // namespace

BattleSplash::BattleSplash() {
    addChild(m_stage, 1);
    setTouchPriority(-400);
    setSwallowsTouches(true);
    setTouchEnabled(true);
}

void BattleSplash::prepare(const BattleField& field) {
    m_pictures.clear();
    for (const cutIns::Props& props : propsOfWave(field)) {
        for (const std::string& path : props.pictures)
            if (Picture::exists(path)) m_pictures.push_back(Picture::find(path));
        for (const EffectArt& art : props.effects) effects::prepare(art);
        for (const std::string& name : props.sounds) MSound::prepareSound(name);
    }
}

void BattleSplash::play(const CutIn& cutIn, std::function<void()> done) {
    cancel();
    m_done = std::move(done);
    using enum CutIn::Kind;
    const auto stage = cutIn.kind == Ultimate    ? cutIns::stageUltimate
                       : cutIn.kind == TeamSkill ? cutIns::stageTeamSkill
                                                 : cutIns::stageSpirit;
    once(stage(*m_stage, cutIn), "end", [this] { end(); });
    cutIns::put(*m_stage, StrokeLabel::createLabel(MLanguage::getString("单击跳过"), {}), {1180, 40}, 300);
}

void BattleSplash::cancel() {
    stopTimer("end");
    m_stage->stopActions();
    m_stage->removeAllChildren();
    m_done = nullptr;
}

void BattleSplash::end() {
    const std::function<void()> done = std::move(m_done);
    cancel();
    if (done) done();
}

// A pause may have come in the very frame in which the cut-in began: its dialog keeps its touches.
bool BattleSplash::touchBegan(Touch&) {
    if (!m_done || !isActive()) return false;
    end();
    return true;
}

void BattleSplash::playBiSkillAnimate(const Sprite& from, BattleHero& hero) {
    constexpr float PointsASecond = 480;
    const Ref<Sprite> spark = make<Sprite>(from.picture());
    const Vec2 start = from.worldBox().middle(), goal = hero.heart();
    const auto arrive = [ordered = Weak<BattleHero>(&hero)] {
        if (ordered) ordered->playRecBiSkillStatus();
    };
    spark->setBlend(effects::Light);
    cutIns::put(*this, spark, start, 0);
    spark->run(act::sequence({act::moveTo(start.distance(goal) / PointsASecond, goal), act::call(arrive),
                              act::together({act::scaleTo(0.85, 5), act::fadeOut(0.85)}), act::remove()}));
}
