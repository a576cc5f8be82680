#pragma once

#include <array>
#include <string>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/WayBack.h"
#include "Classes/Modules/Heroes/Skill/MSkill.h"

struct BattleLaunch;

// The player's seven lineups of five slots, as the server has them, and the requests that change them.
// Teams and slots count from 0 here, and from 1 on the wire. An empty slot holds the empty key.
class MFormation : public Module {
public:
    using Key = std::string_view;

    static constexpr int NormalTeamCount = 4, ArenaTeam = 4, GuildTeam = 5, TowerTeam = 6, TeamCount = 7;
    static constexpr int NoTeam = -1, TrialTeam = -2;  // The trial arena keeps its own lineup.
    // Only the main slots, the first ones, can lead, have bonuses and combine; the others support.
    static constexpr int SlotCount = 5, MainSlotCount = 3;

    enum Placement : int { MayTake, InOtherSlot, InThisSlot, SameTypeInTeam, TooCostly, Exploring };

    static MFormation* instance();

    static const JsonValue& formation() { return instance()->m_player.lineups; }
    static int defaultFormation() { return instance()->m_player.defaultTeam; }
    static const std::string& heroInFormation(int team, int slot);
    static int leaderOfTeam(int team) { return ofTeam(formation(), team)["leader"].asInt() - 1; }  // A slot.
    static std::string leader();  // The key of the default team's leader.
    static int strengthOfFormation(int team) { return ofTeam(formation(), team)["strength"].asInt(); }
    static int getMaxStrengthofFormation();
    static int costOfFormation(int team);
    static int countOfHerosInTeam(int team);

    // What each main slot gains,
    static int hpOfFormation(int team) { return enhancementOf(team)["hp"].asInt(); }
    static int attackOfFormation(int team) { return enhancementOf(team)["attack"].asInt(); }
    static int defenseOfFormation(int team) { return enhancementOf(team)["defense"].asInt(); }
    // and the leader besides.
    static int hpOfTitle(int team) { return titleOf(team)["hp"].asInt(); }
    static int attackOfTitle(int team) { return titleOf(team)["attack"].asInt(); }
    static int defenseOfTitle(int team) { return titleOf(team)["defense"].asInt(); }

    static int slotOfKey(int team, Key key);  // -1 when it isn't in the team.
    static bool isInTeamOfKey(int team, Key key) { return slotOfKey(team, key) >= 0; }
    static bool isInTeamOfId(int team, std::string_view id);
    static bool isInFormation(Key key);
    static bool canTakeCost(int team, int slot, Key key);
    static Placement canTakePlace(int team, int slot, Key key);
    static bool canJoinMore(int team);
    static bool shouldTutorialFormationBack();  // Is the guide to the supporters due?

    static CombinationHero combinationHeroOfFormation(int team);
    static CombinationCareer combinationCareerOfFormation(int team);
    static bool isCombinationAvailable(int team);

    // --- Requests. `done` runs after a good answer, when the lineups have changed already.
    void setDefault(int team, ForView<> done = {});
    void setLeader(int team, int slot, ForView<> done = {});
    // For a stage scene, and a nature to prefer; "" and -1 for none. When the player's heroes can't fill the
    // team these two say so, and `done` doesn't run.
    void autoLineup(int team, int nature, const std::string& scene, ForView<> done = {});
    void autoLineupTower(int team, const std::string& rule, ForView<> done = {});
    void autoEquip(int team, ForView<> done = {});
    // The empty key clears the slot.
    void didSelectHero(int team, int slot, Key key, ForView<> done = {});

    // --- Pages
    void openPage(const JsonValue& parameters, View* owner) override;
    static void show(const JsonValue& parameters, const WayBack& back);  // VFormation tells them.
    static void showFor(const BattleLaunch& launch, int slot = 0);       // And back to the page before it.
    void showSelection(const JsonValue& parameters);  // The picker for {"team": …, "index": slot}.
    void showCombination(int team);                   // Also of TrialTeam and NoTeam.

    void updateData(const JsonValue& data) override;
    void onLogout() override { m_player = {}; }

private:
    using Team = std::array<std::string, SlotCount>;
    struct Player {
        JsonValue lineups, enhancements, titles;  // By team.
        std::array<Team, TeamCount> heroes;       // Out of `lineups`: every hero list asks for them.
        int defaultTeam = 0;
    };

    static const Team& heroesOf(int team);
    static const JsonValue& ofTeam(const JsonValue& byTeam, int team);
    static const JsonValue& enhancementOf(int team) {
        return ofTeam(instance()->m_player.enhancements, team);
    }
    static const JsonValue& titleOf(int team) { return ofTeam(instance()->m_player.titles, team); }

    Player m_player;
};
