#pragma once

#include <string>
#include <vector>

#include "Classes/ModuleBase/ForView.h"
#include "Classes/ModuleBase/Module.h"
#include "Classes/ModuleBase/Session.h"
#include "Classes/ModuleBase/Tables/Table.h"
#include "Classes/Modules/Tasks/BeStrong/Advice.h"

// Turns the server's nine scores of a lineup into at most five pieces of advice on how to become stronger,
// the most urgent first, each with a way to the page that helps.
class MBeStrong : public Module {
public:
    static MBeStrong* instance() { return Session::manager<MBeStrong>(); }

    void openPage(const JsonValue& parameters, View* owner) override;
    void onLogout() override { m_advice.clear(); }

    // Asks for the scores, and works out the advice for the strongest lineup.
    static void requestBeStrongInfo(ForView<> advised);
    // Members of `scores` that are no scores are passed over. Team -1 is the strongest.
    static void getNeedDo(const JsonValue& scores, int team);
    static void renew();  // By the same scores, after the player's things have changed.

    // Of the advice that was worked out last. Beyond it all is empty, and the score 0.
    static int getCanDoNum() { return std::ssize(instance()->m_advice); }
    static std::string getTitleByIdx(int index) { return rowOf(index)["ff_name"].asText(); }
    static std::string getDescByIdx(int index) { return rowOf(index)["ff_des"].asText(); }
    static std::string getImagePathByIndex(int index);
    static int getScoreByIdx(int index);  // Harsher than the server's: 60 shows as 25.
    static std::string getScoreDescByIdx(int index);
    static void turnByIndex(int index);
    // Does turnByIndex() end the page that gives the advice?
    static bool leadsAway(int index) { return !adviceAt(index).liesOver; }

private:
    static const Advice& adviceAt(int index);
    static const JsonValue& rowOf(int index) { return instance()->m_texts[int(adviceAt(index).id)]; }

    Table m_texts{"json/fight_fail_ex.json"};
    JsonValue m_scores;
    int m_team = -1;
    std::vector<Advice> m_advice;
};
