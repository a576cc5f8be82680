#include "Classes/Modules/Tasks/BeStrong/MBeStrong.h"

#include <algorithm>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/ModuleBase/Texts/MLanguage.h"

void MBeStrong::requestBeStrongInfo(ForView<> advised) {
    MNetwork::request({"Zerizur.get_team_score"}, {.answered = [advised](const JsonValue& reply) {
                          getNeedDo(reply["data"]["team_score"], -1);
                          advised();
                      }});
}

void MBeStrong::getNeedDo(const JsonValue& scores, int team) {
    instance()->m_texts.load();
    instance()->m_advice = adviceFor(scores, team);
}

const Advice& MBeStrong::adviceAt(int index) {
    static const Advice none;
    return index >= 0 && index < getCanDoNum() ? instance()->m_advice[index] : none;
}

std::string MBeStrong::getImagePathByIndex(int index) {
    return "text/bq/" + rowOf(index)["ff_icon"].asText() + ".png";
}

int MBeStrong::getScoreByIdx(int index) {
    const int score = std::clamp(adviceAt(index).score, 0, 100);
    return int(score < 60 ? score * 2.5 / 6 : (score - 60) * 1.875 + 25);
}

std::string MBeStrong::getScoreDescByIdx(int index) {
    const int score = getScoreByIdx(index);
    return MLanguage::getString(score == 0    ? "急需提升"
                                : score < 50  ? "有待提高"
                                : score < 100 ? "更上一层"
                                              : "追求完美");
}

void MBeStrong::turnByIndex(int index) {
    // A copy: the page that opens may ask for new advice.
    if (const std::function<void()> go = adviceAt(index).go) go();
}
