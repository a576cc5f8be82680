#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"

// A row of a ranking. Beyond the first two members each kind has its own.
struct RankRow {
    int rank = 0;
    std::string uid;
    int strength = 0;                 // Of the lineup, or of the hero.
    std::vector<std::string> heroes;  // A lineup's types by slot, or the one hero's.
    std::string heroKey;
    int heroLevel = 0;
    std::string stageSequence;  // Empty: none has been won.
    int stars = 0;
};

// The server's best lineups, stages and heroes, each as its top and as the stretch around the player. A list
// is asked for once a login, and so is a hero.
class MRankList : public Module {
public:
    enum Kind : int { Lineups, Stages, Heroes };
    enum Group : int { All, My };
    using Rows = std::vector<RankRow>;

    static MRankList* instance();

    // The list that is chosen outlasts the page.
    static Kind typeOfRank() { return instance()->m_player.kind; }
    static Group typeOfGroup() { return instance()->m_player.group; }
    static const Rows& rows();  // Empty until it has come.
    void onLogout() override { m_player = {}; }

    // Chooses a list; `ready` runs once that is there, perhaps inside the call.
    static void requestInfo(Kind kind, Group group, ForView<> ready);
    // Hears what the server knows of the hero: "samurai", "equip" and "spirit".
    static void requestHeroInfo(const std::string& uid, const std::string& key, ForView<JsonValue> known);
    static Rows rowsOf(Kind kind, Group group, const JsonValue& data);

    void openPage(const JsonValue& parameters, View* owner) override;

private:
    struct Player {
        Kind kind = Lineups;
        Group group = All;
        std::array<std::array<std::optional<Rows>, 2>, 3> lists;
        JsonValue heroInfos;  // By uid.
    };

    Player m_player;
};
