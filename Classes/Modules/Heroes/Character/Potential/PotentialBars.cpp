#include "Classes/Modules/Heroes/Character/Potential/PotentialBars.h"

#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Character/Model/HeroRules.h"
#include "engine/At.h"
#include "engine/Particles.h"
#include "engine/time/Actions.h"

namespace {

constexpr float PotentialBarLength = 282;
constexpr Vec2 StepFoot{148, 6}, StepTop{151, 13};

}  // namespace

void PotentialBars::updatePotentialNum(std::string_view key) {
    for (const MHero::Prop prop : MHero::GrowingProps)
        showPotential(prop, MHero::extraOfKey(key, prop), MHero::extraMaxOfKey(key, prop));
}

void PotentialBars::showPotentialOf(const JsonValue& hero) {
    const JsonValue& type = MHero::heroOfId(hero["sid"].textView());
    for (int prop = 0; const heroRules::Growing& value : heroRules::growingValues)
        showPotential(prop++, hero[value.potential].asInt(), heroRules::potentialCap(type, hero, value));
}

void PotentialBars::showPotential(int prop, int extra, int cap) {
    Label* const figures[] = {m_Pot_hp, m_Pot_attack, m_Pot_defense};
    at(barOf(prop)).percent(extra, cap);
    at(figures[prop]).text(std::to_string(extra) + "/" + std::to_string(cap));
}

Bar* PotentialBars::barOf(int prop) const {
    Bar* const bars[] = {m_pHpBarBack, m_pAttBarBack, m_pDefBarBack};
    return bars[prop];
}

std::vector<Vec2> wayAlongBar(float from, float to) {
    const float start = from * PotentialBarLength, end = to * PotentialBarLength;
    if (start < StepFoot.x && end > StepTop.x)
        return {{start, StepFoot.y}, StepFoot, StepTop, {end, StepTop.y}};
    if (start > StepTop.x && end < StepFoot.x)
        return {{start, StepTop.y}, StepTop, StepFoot, {end, StepFoot.y}};
    const float height = start <= (StepFoot.x + StepTop.x) / 2 ? StepFoot.y : StepTop.y;
    return {{start, height}, {end, height}};
}

void runPotentialBar(Bar& bar, float share, double seconds) {
    const std::vector<Vec2> way = wayAlongBar(bar.percent() / 100, share);
    const float length = std::abs(way.back().x - way.front().x);
    if (length == 0) return;
    bar.run(act::percent(seconds, bar.percent(), 100 * share));
    for (const char* name : {"potential", "potential_1"}) {
        const Ref<Particles> sparks =
            Particles::create("download/animates/potential/" + std::string(name) + ".plist");
        if (!sparks) continue;
        std::vector<act::Step> legs;
        for (std::size_t corner = 1; corner < way.size(); ++corner)
            legs.push_back(
                act::moveTo(seconds * std::abs(way[corner].x - way[corner - 1].x) / length, way[corner]));
        legs.push_back(act::remove());
        sparks->setPosition(way.front());
        sparks->run(act::sequence(legs));
        bar.addChild(sparks);
    }
}
