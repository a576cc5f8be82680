#pragma once

#include <functional>
#include <map>
#include <string>
#include <type_traits>
#include <utility>

#include "Classes/Battle/Rules/Kinds.h"
#include "libs/ccevent/CLooper.h"

class Node;

// To those who listen in the battle of this moment, with the looper's next run.
void postBattleNews(int id, CArray arguments);

// One kind of news of a battle, with the types of what it carries. It travels through the looper:
//     BattleEvent::NaturesMet.post(fire, wood);
//     m_events.on(BattleEvent::NaturesMet, [this](int attacker, int target) { … });
template <class... Arguments>
struct BattleNews {
    int id;

    void post(const Arguments&... arguments) const {
        CArray list;
        (write(list, arguments), ...);
        postBattleNews(id, std::move(list));
    }

    template <class Function>
    static void unpack(const CArray& list, const Function& function) {
        [&]<std::size_t... I>(std::index_sequence<I...>) { function(read<Arguments>(list, I)...); }
        (std::index_sequence_for<Arguments...>{});
    }

private:
    template <class T>
    static constexpr bool isWhole = std::is_integral_v<T> || std::is_enum_v<T>;

    template <class T>
    static void write(CArray& list, const T& value) {
        if constexpr (isWhole<T>)
            list.add(static_cast<int>(value));
        else
            list.add(value);
    }
    template <class T>
    static T read(const CArray& list, int index) {
        if constexpr (isWhole<T>)
            return static_cast<T>(list.getInt(index));
        else if constexpr (std::is_same_v<T, float>)
            return list.getFloat(index);
        else
            return list.getString(index);
    }
};

// All that field, scene, panels and dialogs of a battle tell each other.
struct BattleEvent {
    // What a guide points at on a hero's panel.
    enum class Pointer { Career, Nature, Ultimate };

    // --- From the field
    static constexpr BattleNews<> Opened{0};  // All stand, and the gift skills are cast.
    static constexpr BattleNews<Battle_Result> WaveOver{21};
    static constexpr BattleNews<int> GuardPoints{29};      // Of all damage to the guard's boss so far.
    static constexpr BattleNews<int> VersusPoints{30};     // Of all damage to the other guild's team so far.
    static constexpr BattleNews<int, int> NaturesMet{35};  // The attacker's, the target's.
    static constexpr BattleNews<> LastRounds{47};
    static constexpr BattleNews<> RoundShown{49};  // BattleManager::getBeRound() has what is left.
    static constexpr BattleNews<std::string> BackdropCame{50};  // A monster brings an animation.
    static constexpr BattleNews<> BackdropWent{51};
    static constexpr BattleNews<> NoTeamSkill{59};
    static constexpr BattleNews<std::string> TeamSkillKnown{60};
    static constexpr BattleNews<int> TeamSkillIn{61};  // Rounds; 0: it is ready.
    static constexpr BattleNews<> TeamSkillCast{62};
    static constexpr BattleNews<TeamType, bool> Struck{65};          // Who was hit; hard?
    static constexpr BattleNews<std::string, float, float> Tip{70};  // A text at a place of the stage.

    // --- From the scene
    static constexpr BattleNews<int, int, std::string> NextWave{22};   // Wave just won, waves, stage.
    static constexpr BattleNews<int, int, std::string> FirstWave{23};  // Wave, waves, stage.
    static constexpr BattleNews<int> GuardChecked{31};                 // 1: won.
    static constexpr BattleNews<> RoundClosed{48};

    // --- The player's wishes
    static constexpr BattleNews<> Skip{3};
    static constexpr BattleNews<> RetryWithItem{10};
    static constexpr BattleNews<> Exit{26};
    static constexpr BattleNews<> NextFight{32};  // Of a guard; also when a wave's closing dialogue ends.
    static constexpr BattleNews<> Pause{38};
    static constexpr BattleNews<> Resume{39};
    static constexpr BattleNews<> Revive{64};

    // --- Guides, and others
    static constexpr BattleNews<int> GuildRank{37};
    static constexpr BattleNews<> GuideGoesOn{41};
    static constexpr BattleNews<> GuideTeamSkill{43};
    static constexpr BattleNews<std::string, Pointer, std::string> GuidePoints{44};  // Card, where, text.
    static constexpr BattleNews<> HideTeamTip{90}, HideHeroTips{91};  // Something comes to lie there.
};

// A node's ear for the news of its battle. Keeps none from others, and is deaf once its node has gone or the
// battle has ended. A new battle takes the older one off the stack, and what that had posted is lost.
class BattleListener : private ccevent::CHandler {
public:
    explicit BattleListener(const Node& owner) : m_owner(owner) {}

    template <class Function, class... Arguments>
    void on(BattleNews<Arguments...> news, Function function) {
        m_handlers[news.id] = [function](const CArray& list) {
            BattleNews<Arguments...>::unpack(list, function);
        };
    }

private:
    bool handleEvent(int id, const CArray& arguments) override;

    const Node& m_owner;
    std::map<int, std::function<void(const CArray&)>> m_handlers;
};
