/*
 * Keeps the latest scores with the team they were asked for, and derives the list of advice from
 * them through adviceFor(). The server's answer goes to getNeedDo(), which stores both and calls
 * renew(); renew() alone works the list out again without a request. The getters read that list by
 * index, so an index holds only until the next renew().
 */
#include "Classes/Modules/Tasks/BeStrong/MBeStrong.h"

#include <algorithm>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ViewBase/Toolbox.h"

void MBeStrong::requestBeStrongInfo(ForView<> advised) {
    MNetwork::request({"Zerizur.get_team_score"}, {.answered = [advised](const JsonValue& reply) {
                          getNeedDo(reply["data"]["team_score"], -1);
                          advised();
                      }});
}

void MBeStrong::getNeedDo(const JsonValue& scores, int team) {
    instance()->m_texts.load();
    instance()->m_scores = scores;
    instance()->m_team = team;
    renew();
}

void MBeStrong::renew() { instance()->m_advice = adviceFor(instance()->m_scores, instance()->m_team); }

const Advice& MBeStrong::adviceAt(int index) {
    // Static, so that the reference returned for an index beyond the list stays valid.
    static const Advice none;
    return index >= 0 && index < getCanDoNum() ? instance()->m_advice[index] : none;
}

std::string MBeStrong::getImagePathByIndex(int index) {
    return "text/bq/" + rowOf(index)["ff_icon"].asText() + ".png";
}

int MBeStrong::getScoreByIdx(int index) {
    const int score = std::clamp(adviceAt(index).score, 0, 100);
    // Two slopes that meet at 25: 30 shows as 12, 60 as 25, 80 as 62 and 100 as 100.
    return int(score < 60 ? score * 2.5 / 6 : (score - 60) * 1.875 + 25);
}

std::string MBeStrong::getScoreDescByIdx(int index) {
    const int score = getScoreByIdx(index);
    // Goes by the score as shown: the server's 0 to 2 show as 0, 73 shows as 49 and 74 as 51.
    return MLanguage::getString(score == 0    ? "急需提升"
                                : score < 50  ? "有待提高"
                                : score < 100 ? "更上一层"
                                              : "追求完美");
}

void MBeStrong::turnByIndex(int index) {
    // What it was about may have gone.
    const Advice::Id wanted = adviceAt(index).id;
    // Replaces the list, so the piece is sought again by its id; its index may have shifted.
    renew();
    const auto& all = instance()->m_advice;
    const auto still = std::ranges::find(all, wanted, &Advice::id);
    if (still == all.end()) return toast("暂时不需要了");
    const std::function<void()> go = still->go;  // The page that opens may ask for new advice.
    go();
}
