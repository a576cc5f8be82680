#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "Classes/Battle/Field/BattleEffects.h"
#include "Classes/Battle/Field/Steps/StepPlayer.h"
#include "Classes/Battle/Field/Units/BattleHero.h"
#include "Classes/Battle/Scene/BattleEvent.h"

class BattleScene;
class DroppedGifts;
namespace rules {
class Battle;
}

// One wave on the screen, built from the wave that BattleManager holds. It lets the enemies in, asks the
// rules for one step after the other and has each played, stops for what guides have to say, and keeps
// what the fallen drop. Pausing it stops all of that.
class BattleField : public Node {
public:
    // `layout` has a child for each place: tags 1 to 3 for the heroes, 6 to 15 for the enemies, 4 and 999
    // for the friend in and out of sight. Each child's scale is that of who stands there.
    BattleField(BattleScene& scene, const Node& layout);
    ~BattleField() override;

    // --- The fight. It waits after BattleEvent::Opened.
    void fightBegin();
    // False when the rules won't have it just now.
    bool orderUltimate(BattleHero& hero);
    // Why an ultimate that revives can't be ordered yet: a key of the text table, or empty.
    std::string getBeSkillTips(const BattleHero& hero) const;
    const rules::Battle& getBattle() const { return *m_battle; }
    const rules::Step& playedStep() const { return m_player.step(); }

    // --- Between waves
    // The hero at `pos` leaves, and this one comes.
    void addNewHero(int pos, const JsonValue& record);
    void switch2Hero(int a, int b);
    void collectAllDropItem();
    void runToNextBattleAnimate();

    // --- For those who play the steps. Each hero is null when there is none.
    BattleHero* heroOf(rules::UnitIndex unit) const;
    BattleHero* getTeamHero(TeamType team, int pos) const;
    std::vector<BattleHero*> team(TeamType team) const;  // Without the friend.
    BattleScene& scene() const { return m_scene; }
    Node& tipLayer() const { return *m_tips; }
    // By the field's clock; at once when no time is to pass.
    void after(double seconds, std::function<void()> next);
    // Over all fighters; at the feet of one, and in its size.
    effects::Timing play(const EffectArt& art, effects::How how);
    effects::Timing playOn(const BattleHero& hero, const EffectArt& art, effects::How how);
    void showFriend(bool comes);
    void showLowHpFlash(bool isOn);
    void darken(double seconds);
    // All others darken: everybody, when a narrator speaks. Without a speaker all are lit again.
    void lightSpeaker(std::optional<std::string_view> card);
    void dropAwards(BattleHero& hero);
    void showDrops(bool shown);  // That lie on the ground.

    void onEnterFinished() override;

private:
    BattleHero::Stand standOf(TeamType team, int pos) const;
    BattleHero& place(const rules::Unit& unit);
    void announceTeamSkill() const;
    void letEnemiesIn();
    void prepareNextHero();
    void hold(const EffectArt& art) { m_art.push_back(effects::prepare(art)); }
    void open();

    void next();
    void fightNext();
    void tellOf(const rules::Step& step);
    bool stopsForRoundTalk();
    bool stopsForHeroTalk();
    bool stopsFor(const JsonValue& talk);
    void endWave(Battle_Result result);

    BattleScene& m_scene;  // Which owns this.
    const Node& m_layout;
    std::unique_ptr<rules::Battle> m_battle;
    StepPlayer m_player{*this};
    std::vector<Ref<BattleHero>> m_heroes;  // As the rules number them, then those swapped in.
    std::size_t m_prepared = 0;             // So many of them.
    std::vector<Ref<Object>> m_art;         // What every step may show.
    std::unique_ptr<DroppedGifts> m_gifts;
    Ref<Node> m_buffLights = make<Node>();
    Ref<Node> m_bars = make<Node>();
    Ref<Node> m_tips = make<Node>();
    Ref<Node> m_lowHpFlash;
    bool m_hasEntered = false;
    bool m_hasBegun = false;
    bool m_hasGiant = false;  // Who makes room for it has places of their own.
    bool m_waitsForGuide = false;
    BattleListener m_events{*this};
};
