#pragma once

#include <deque>
#include <map>
#include <random>
#include <string>
#include <vector>

#include "tools/driver/Driver.h"
#include "tools/driver/Reach.h"

// A restless finger: taps, holds, drags and types on whatever takes touches, and prefers what it hasn't
// tried; now and then a second one lies on something meanwhile. Each move is a few ordinary steps of a
// script. It fails when for a minute with a healthy server nothing changes what can be touched, and all that
// is left has been tried in turn. The same seed takes the same walk.
class Roam {
public:
    struct Plan {
        int moves = 0;
        unsigned seed = 0;
        bool withFaults = false;  // The server misbehaves now and then, and the player stays away.
        bool isSpoilt = false;    // A few values of each reply make no sense.
        std::string player;       // A prepared one, to whom it always comes back; or none.
    };
    Roam(Driver& driver, Plan plan);

    // `roam MOVES SEED [faults|spoilt] [as PLAYER]`
    static void addStep();

    Driver::State update(double now);

private:
    Driver::State planMove();
    void planLastTries(const std::vector<Touchable>& all);
    bool planSecondFinger(const std::vector<Touchable>& all);
    bool planReturn();
    bool planHours();
    bool planComparison();
    void planFault();
    void planTouch(const std::vector<Touchable>& all);
    void planTyping(const std::vector<Touchable>& all, const Touchable& chosen);
    void planStroke(Vec2 from, Vec2 to, double seconds, const std::string& remark);
    const Touchable& choose(const std::vector<Touchable>& all);
    void beginLine(double now);
    void keep(const std::string& line);
    void setServer(const std::string& manner);
    void noteRequest();
    Driver::State giveUp(std::string reason);

    // Not the library's distributions: they differ from one library to the next.
    int below(std::size_t count) { return static_cast<int>(m_dice() % count); }
    bool chance(int percent) { return below(100) < percent; }
    Vec2 placeIn(Rect box);

    Driver& m_driver;
    Plan m_plan;
    std::mt19937 m_dice;
    int m_movesMade = 0;
    std::map<std::string, int> m_tries;
    std::deque<std::string> m_planned;
    std::deque<std::string> m_lastLines;
    Driver::Run m_line;
    double m_lineBegan = 0;
    double m_lastUpdate = 0;
    std::string m_stage;        // What could be touched at the last move.
    double m_unchangedFor = 0;  // Counts only while the server is healthy.
    bool m_hasTriedAll = false;
    Weak<Node> m_page;
    double m_stayedFor = 0;
    int m_faultyMoves = 0;  // Until the server is healthy again.
    bool m_wasAsking = false;
    bool m_isReturning = false;
    std::string m_uid;    // Of the plan's player.
    int m_movesAway = 0;  // Since that player was last in the game.
    int m_dayEndsAt = 0;  // A move.
    bool m_haveHoursPassed = false;
};
