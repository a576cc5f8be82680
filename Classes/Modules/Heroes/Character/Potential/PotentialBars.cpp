/*
 * Fills the three potential bars and their labels from one of two sources: a hero key, for which
 * MHero is asked, or a hero record, whose caps heroRules works out from the type and the record.
 * Both ways end in showPotential(), which sets one bar and one label. runPotentialBar() stands
 * apart and animates a single bar.
 */
#include "Classes/Modules/Heroes/Character/Potential/PotentialBars.h"

#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Character/Model/HeroRules.h"
#include "engine/At.h"
#include "engine/Particles.h"
#include "engine/time/Actions.h"

void PotentialBars::updatePotentialNum(std::string_view key) {
    for (const MHero::Prop prop : MHero::GrowingProps)
        showPotential(prop, MHero::extraOfKey(key, prop), MHero::extraMaxOfKey(key, prop));
}

void PotentialBars::showPotentialOf(const JsonValue& hero) {
    const JsonValue& type = MHero::heroOfId(hero["sid"].textView());
    // prop counts along with growingValues, so that list has to keep the order of the arrays
    // below: hp, attack, defense.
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

void runPotentialBar(Bar& bar, float share, double seconds) {
    // Taken before the run starts, so the sparks set out from the old tip: at 40 percent of a bar
    // 200 wide, x is 80.
    const float before = bar.percent() / 100, middle = bar.size().height / 2;
    bar.run(act::percent(seconds, bar.percent(), 100 * share));
    for (const char* name : {"potential", "potential_1"}) {
        const Ref<Particles> sparks =
            Particles::create("download/animates/potential/" + std::string(name) + ".plist");
        if (!sparks) continue;
        sparks->setPosition(before * bar.size().width, middle);
        sparks->run(act::sequence({act::moveTo(seconds, {share * bar.size().width, middle}), act::remove()}));
        bar.addChild(sparks);
    }
}
