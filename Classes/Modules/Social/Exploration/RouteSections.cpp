/*
 * Fills the three section panels of a route inside a holder node. showRouteSections makes a panel
 * under the section's number if it is missing, sets it in its place and hands it to showSection,
 * which refills it from MExploration and the optional result. Calling it again for the same holder
 * therefore updates the panels instead of stacking new ones.
 */
#include "Classes/Modules/Social/Exploration/RouteSections.h"

#include "Classes/ModuleBase/Texts/Names.h"
#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "Classes/Modules/Social/Exploration/MExploration.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/Widgets/Awards/VWElement.h"
#include "engine/scene/SceneFile.h"

namespace {

// Child tags within a panel. The gaps leave two tags in a row for natures (1, 2) and for finds (4,
// 5), so ShownOfEach can't grow without moving the tags behind them.
enum SectionTag { SectionName, SectionNatures, SectionDouble = 3, SectionFinds, SectionMark = 6 };
constexpr int ShownOfEach = 2;
constexpr float SectionWidth = 236;
// Indexed by the mark that markOf returns, so the order must follow those values.
constexpr const char* SectionMarks[] = {"", "text/ts_win.png", "text/ts_lost.png", "text/ts_xll.png"};

void showSection(At place, const std::string& area, int section, const ExplorationResult* result) {
    const std::vector<int> natures = MExploration::naturesOf(area, section);
    const std::vector<Element> finds = MExploration::previewOf(area, section);
    place.child(SectionName).text(nameAmong({"近郊", "中部", "远处"}, section - 1));
    for (int i = 0; i < ShownOfEach; ++i) {
        const At nature = place.child(SectionNatures + i).visible(i < std::ssize(natures));
        if (i < std::ssize(natures)) showFitted(nature, HeroTypes::pathOfNature(natures[i]), 34);
        auto* find = place.child(SectionFinds + i).visible(i < std::ssize(finds)).as<VWElement>();
        if (find && i < std::ssize(finds)) find->setElement(finds[i]);
    }
    // A finished expedition keeps the doubled section stored in its result; without a result the
    // model's present one counts.
    place.child(SectionDouble)
        .visible(section == (result ? result->doubled : MExploration::doubledSectionOf(area)));
    const auto mark = result ? result->markOf(section) : ExplorationResult::NotReached;
    place.child(SectionMark).visible(mark != ExplorationResult::NotReached);
    if (mark != ExplorationResult::NotReached) place.child(SectionMark).picture(SectionMarks[mark]);
}

}  // namespace

void showRouteSections(At holder, const std::string& area, const ExplorationResult* result) {
    Node* const sections = holder.node();
    // Sections count from 1, their places from 0: section 3 lies at 236 × 2 = 472 and ends at 708.
    for (int section = 1; sections && section <= ExplorationResult::Sections; ++section) {
        if (!sections->child(section)) sections->addChild(SceneFile::load("tansuo_section"), 0, section);
        showSection(holder.child(section).place({SectionWidth * (section - 1), 0}), area, section, result);
    }
}
