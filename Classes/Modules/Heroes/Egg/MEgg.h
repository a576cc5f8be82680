#pragma once

#include <array>
#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/ModuleBase/WayBack.h"
#include "Classes/Modules/Activities/Activity/Contest.h"
#include "Classes/Modules/Items/Item/Element.h"

class VWidget;

// Summoning, which the code calls eggs: heroes drawn at random for friendship points, diamonds or scrolls in
// the hall, and for prestige in the tower. Beside it the two exchanges of heroes, and the event in which each
// summon scores. Prices and bonuses are the server's, and are asked anew whenever a page opens.
class MEgg : public Module, public MUpdateDependency {
public:
    enum EggType { NoEgg, Friendship, Diamond, Special, Scroll, TowerLow, TowerHigh };
    enum class Place { Hall, Tower };
    enum EventTab { ScoreTab = 1, RankTab, RankAwardTab };
    using Ids = std::vector<std::string>;

    static constexpr int TenPulls = 10;
    static constexpr std::array ScrollIds{"item_1014", "item_1011", "item_1010", "item_1009"};

    static MEgg* instance();
    void onUpdateFinished() override;
    void onLogout() override { m_player = {}; }

    // --- Whom a summon can give
    // The best of them, for the previews: of the friendship, the diamond or else the special summon.
    static void setShowType(EggType kind) { instance()->m_showType = kind; }
    static EggType getShowType() { return instance()->m_showType; }
    static Ids getShowCards();
    static Ids get_showCardsTower();
    static Ids heroesOfGrade(EggType kind, int grade);
    // Whether the table of activities has days for the special summon.
    static bool hasSpecialDays();
    // A preview opens. The first one of a game without such days turns from the special summon's heroes.
    static void avoidSpecialOnce();

    // --- Prices
    static bool hasPrices(Place place) {
        return !(place == Place::Hall ? player().hall : player().tower).isNull();
    }
    static Amount costNum(EggType kind, int count);
    static Amount balanceOf(EggType kind);        // What the player has of its currency.
    static std::string iconOfType(EggType kind);  // The currency's picture; empty for none.
    static int scrollNum();
    static bool isFree(EggType kind, int count);
    static bool canPay(EggType kind, int count) {
        return isFree(kind, count) || balanceOf(kind) >= costNum(kind, count);
    }
    static bool hasFreeOrJuanSummon() { return scrollNum() > 0 || isFree(Diamond, 1); }
    static bool isSpecialTime();
    static bool hasRateInfo() { return !player().pity["capsule_num_max"].isNull(); }
    static int getNumOfRate100();  // Diamond pulls until the one that is sure to be a great hero.

    // --- Summoning. It tests nothing; `done` hears the list of the heroes' type ids.
    static void startSummon(EggType kind, int count, ForView<JsonValue> done);
    static void reelSummon(const std::string& scrollId, ForView<JsonValue> done);  // All of them, up to ten.
    // What was bought along with the heroes; empty without a bonus.
    static std::string getSummonResultTipString(EggType kind, int count);

    // --- What a page of summons shows. `changed` runs after each reply.
    static void requestEggInfo(Place place, ForView<> changed);
    // Nobody has to wait for it before summoning: notices, and requestRateInfo().
    static void requestHallNews(ForView<> changed);
    static void requestRateInfo();  // Only getNumOfRate100().
    // Another player's luck.
    struct Notice {
        std::string player, hero;
        std::string sign;  // The picture of the summon's kind; may be empty.

        bool operator==(const Notice&) const = default;
    };
    static std::vector<Notice> notices(Place place);  // The newest first.
    struct Rates {
        EggType kind = NoEgg;
        std::array<int, 7> weights{};  // By grade.
        int allWeight = 0;

        std::string chanceOf(int grade) const;  // "0.95%"
    };
    static void requestGL(EggType kind, ForView<Rates> done);

    // --- The exchanges (EggExchanges.cpp): bond stones in the hall, prestige in the tower
    struct Offer {
        std::string id;
        Element goods;  // Of one exchange.
        Amount cost = 0;
        int left = 0;

        int mostFor(Amount balance) const;  // Exchanges.
    };
    struct Shop {
        std::vector<Offer> offers;
        long begin = 0, end = 0;  // Only the tower says when it began.

        std::string durationTime() const;  // "3天后"; empty without offers.
    };
    static void requestChangeInfo(Place place, ForView<Shop> done);
    static void startChange(Place place, const std::string& id, int count, ForView<> done);

    // --- The score event (EggEvent.cpp)
    using Event = Contest;
    static bool isEventTime() { return player().hall["have_activity"].asInt() > 0; }
    static int eventNum() { return player().hall["award_num"].asInt(); }  // Steps that can be claimed.
    static int& eventTab() { return player().eventTab; }
    static void requestEvent(ForView<Event> done);  // An empty one: there is none.
    static void requestGain(int stepIndex, ForView<Event> done);

    // --- Pages
    static void showSummon(Place place = Place::Hall, const WayBack& back = {});
    static void pushSummon();
    static void showExchange();
    static void showTowerExchange();
    // The boards that the city shows: the hall's, and the heroes to be had there.
    static Ref<VWidget> makePreview();
    static Ref<VWidget> makeHeroPreview(int index);

private:
    struct Player {
        JsonValue hall, tower;  // Prices, bonuses, and what goes on there.
        JsonValue hallNotices;
        JsonValue pity;
        JsonValue event, claimedSteps;
        int eventTab = ScoreTab;
    };

    static Player& player() { return instance()->m_player; }
    static const JsonValue& termsOf(EggType kind, int count);
    static Ids heroesOf(EggType kind, int leastGrade, int bestGrade);
    static void summon(EggType kind, const std::string& key, const JsonValue& price,
                       std::function<void(const JsonValue& heroes)> done);
    static Event event();

    Table m_hall{"json/capsule.json"};
    Table m_tower{"json/tower_capsule.json"};
    Player m_player;
    EggType m_showType = Special;
    bool m_hasAvoidedSpecial = false;
};
