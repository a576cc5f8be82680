/*
 * Carries out what other modules ask of the city: opening its page, or acting on the one that
 * runs. Calls on the running page go through inCity, which drops them while another scene runs.
 */
#include "Classes/Modules/Player/PlayerData/GameTerms.h"
#include "Classes/Modules/Player/PlayerData/PlayerVip.h"
#include "Classes/Modules/Shop/PayMentVip/MPayMentVip.h"
#include "Classes/Modules/Town/City/MCity.h"
#include "Classes/Modules/Town/City/VCity.h"
#include "Classes/Modules/Town/City/VWFirstPurchase.h"

namespace {

template <class Action>
void inCity(Action action) {
    if (VCity* city = VScene::running<VCity>()) action(*city);
}

}  // namespace

void MCity::openPage(const JsonValue& parameters, View*) {
    if (const auto city = VCity::createFromCCB()) city->runScene(parameters);
}

void MCity::gotoCZ() {
    // The gift is offered only while isFirstCZ holds and the term isn't switched off; otherwise
    // the way leads straight to the payment page.
    if (GameTerms::isSwitchedOff(GameTerms::vipOfStem()) || !PlayerVip::isFirstCZ())
        MPayMentVip::instance()->showView();
    else if (const auto gift = VWFirstPurchase::createFromCCB())
        gift->show();
}

void MCity::showEgg() {
    inCity([](VCity& city) { city.showEgg(); });
}

void MCity::showEggHeroDetail(int index) {
    inCity([index](VCity& city) { city.showEggHeroDetail(index); });
}

void MCity::showEquMergeGuide() {
    inCity([](VCity& city) { city.guide().showEquMergeGuide(); });
}

void MCity::setTitleTutorial() {
    inCity([](VCity& city) { city.startLessonOrArrive(); });
}
