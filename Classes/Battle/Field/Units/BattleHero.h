#pragma once

#include <map>
#include <string>
#include <vector>

#include "Classes/Battle/Field/Units/HeroBody.h"
#include "Classes/Battle/Field/Units/UnitDisplay.h"
#include "Classes/Battle/Rules/Unit.h"
#include "engine/Node.h"

class HeroBar;

// A fighter as the player sees it: its body, its buffs' lights, and its values as far as the playing has
// come. It stands on its position with its feet. It decides nothing and nothing waits for it: each
// action tells how long it takes.
class BattleHero : public Node {
public:
    struct Stand {
        Vec2 feet;
        float scale = 1;
    };
    // From the blow that fells it to the start of its fading.
    static constexpr double SecondsToFall = 0.4;

    // Its buffs' lights lie in `lightLayer`, where those of one kind are drawn in one call.
    BattleHero(const rules::Unit& unit, Stand home, Node& lightLayer);
    ~BattleHero() override;

    // --- What it is
    // As it came onto the field.
    const rules::Unit& unit() const { return m_unit; }
    TeamType getTeamType() const { return m_unit.team; }
    bool isOwn() const { return m_unit.team == TeamType::Own; }
    int getTeamPos() const { return m_unit.pos; }
    const std::string& getID() const { return m_unit.sid; }
    const std::string& getModelId() const { return m_model; }
    int range() const { return m_range; }  // 2: it strikes from afar.
    // The animation that a monster brings for the whole field; mostly empty.
    const std::string& backdrop() const { return m_backdrop; }

    // --- How it stands now
    const rules::UnitState& state() const { return m_state; }
    const std::vector<rules::Buffer>& buffs() const { return m_buffs; }
    const rules::Buffer* findBuff(std::string_view name) const;
    // Its ultimate may be ordered.
    bool isCastSkill() const;

    void setDisplay(UnitDisplay* display);
    UnitDisplay* display() const { return m_display; }
    // A bar that follows it, and lies in `layer`.
    void addBar(Node& layer);
    void follow(const rules::UnitState& state);
    void markOrdered();
    void addBuff(const rules::Buffer& buff);
    void removeBuff(const rules::Buffer& buff);
    // What it drops; only the first time.
    JsonValue takeAward();

    // --- Places, in the field
    static int depthAt(Vec2 feet);  // What stands lower stands in front.
    const Stand& home() const { return m_home; }
    void setHome(Stand home) { m_home = home; }
    void setTeamPos(int pos) { m_unit.pos = pos; }
    Vec2 heart() const { return (position() + top()) * 0.5f; }
    Vec2 top() const { return position() + Vec2{0, m_body->extent().height * scaleY()}; }
    float width() const { return m_body->extent().width * scaleX(); }
    Rect homeBox() const {
        return {m_home.feet.x - width() / 2, m_home.feet.y, width(), top().y - position().y};
    }
    void setPosition(Vec2 feet) override;
    using Node::setPosition;

    // --- What its body does
    HeroBody& body() const { return *m_body; }
    void recoil(HeroBody::Recoil kind) { m_body->recoil(kind, isOwn() ? 1 : -1); }
    // Is there at once, and fades in.
    void blinkTo(Stand place);
    // Until it moves, nobody hides it.
    void stepForward();
    void walkTo(Vec2 feet, double seconds);
    // Own heroes are seen from behind, except when they turn to the player. Monsters have one side only.
    void face(bool front);
    void march(double seconds);
    // Where the player's order arrives.
    void playRecBiSkillStatus();

    void enterAction();
    void playDead();
    void playRevive();
    void showHero(bool shown);
    // While somebody talks.
    void setDark(bool isDark, bool hidesBar);

    // A word over it waits for those before: gives the seconds.
    double queueWord();

private:
    void stand(Stand place);
    void showCold();
    void showBarAndLights();
    void placeBarAndLights();

    rules::Unit m_unit;
    std::string m_model;
    std::string m_backdrop;
    int m_range;
    Stand m_home;
    rules::UnitState m_state;
    std::vector<rules::Buffer> m_buffs;
    Weak<UnitDisplay> m_display;

    Ref<HeroBody> m_body;
    Ref<Node> m_lightLayer;
    std::map<int, Ref<Node>> m_buffLights;  // By their buffs' tags, which some buffs share.
    std::map<int, std::string> m_bringers;  // The buff that each of them came with.
    Ref<HeroBar> m_bar;
    bool m_isPresent = false;  // It has come in, and has not fallen.
    bool m_isBarHidden = false;
    double m_wordsUntil = 0;
};
