/*
 * Builds a yes-or-no dialog whose text names the hero that wears the thing, puts that hero's
 * framed head and name on it, and runs the caller's action only on a yes.
 */
#include "Classes/Widgets/Heroes/TakeFromWearer.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/ViewBase/Dialogs/VWConfirm.h"
#include "Classes/Widgets/Cards/Frames.h"
#include "libs/richtext/AsWritten.h"

void askToTakeFrom(const std::string& wearer, const std::string& question, ForView<> agreed) {
    const auto answer = [agreed](bool isAgreed) {
        if (isAgreed) agreed();
    };
    const auto dialog = VWConfirm::createFromCCB(
        answer, {.body = MLanguage::getString(
                     question, {MHero::gradeOfKey(wearer), asWritten(MHero::nameOfKey(wearer))})});
    const Ref<Node> icon = SceneFile::load("heroIcon");
    // Without the dialog or the icon nothing is asked, and so `agreed` doesn't run either.
    if (!dialog || !icon) return;
    // Lowers the text by 60 points to leave room for the head.
    dialog->setLabelBodyPosition(dialog->getLabelBodyPosition() - Vec2{0, 60});
    showFramed(at(icon, 0), MHero::pathHeadOfId(MHero::idOfKey(wearer)), MHero::gradeOfKey(wearer));
    at(icon, 1).text(MHero::nameOfKey(wearer));
    dialog->addChild(icon, 1);
    dialog->show();
}
