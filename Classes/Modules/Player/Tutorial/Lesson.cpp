/*
 * Chooses the lesson that speaks at a place and turns its step into a running guide. teach() goes
 * through all() in order, looks up the step, checks that the lesson is due and its node can be
 * seen, uses up a try and calls show(). The lessons themselves are constant; tries, letting go and
 * phase live in MTutorial::progressOf(), keyed by the lesson's name, so two lessons of one name
 * would share them.
 */
#include "Classes/Modules/Player/Tutorial/Lesson.h"

#include <algorithm>
#include <utility>

#include "Classes/Modules/Player/Tutorial/MTutorial.h"
#include "engine/core/Log.h"
#include "libs/UI/UITool.h"

namespace {

// Visits 0 and 1 still pass in holdsAt(); a count of 2 lets the lesson go.
constexpr int TriesOfLogin = 2;

// The result points into the lesson's own steps and lives as long as they do. If a place is listed
// twice, the first step wins.
const LessonStep* findLessonStep(const Lesson& lesson, std::string_view place) {
    const auto step = std::ranges::find(lesson.steps, place, &LessonStep::place);
    return step == lesson.steps.end() ? nullptr : &*step;
}

// Without a member name the page itself is the answer, and a null page gives null. If several
// nodes bear the name, the first one walked is kept.
Node* findLit(Node* page, std::string_view member) {
    if (!page || member.empty()) return page;
    Node* found = nullptr;
    UITool::walk(*page, [&](Node& node) {
        if (!found && std::as_const(node).notes().member == member) found = &node;
    });
    if (!found) logWarning("A lesson finds no %s to light", std::string(member).c_str());
    return found;
}

}  // namespace

bool Lesson::teach(std::string_view place, Node* page, Guide& guide) {
    for (const Lesson* lesson : all()) {
        const LessonStep* step = findLessonStep(*lesson, place);
        if (!step || !lesson->isDue()) continue;
        const Node* lit = findLit(page, step->lit);
        // A cell that the page hands over may still be coming in.
        const bool isThere = lit && (step->lit.empty() || lit->isVisibleInTree());
        // takeTry() has to come last because it counts. A lesson whose node is not to be seen yet
        // loses no try, and the next lesson in the list gets its chance.
        if (!isThere || !lesson->takeTry(place)) continue;
        lesson->show(place, page, guide);
        return true;
    }
    return false;
}

// Does not look at what would be lit, as the page is not ready yet. The try is spent even if the
// page never gets to show().
const Lesson* Lesson::visit(std::string_view place) {
    for (const Lesson* lesson : all())
        if (findLessonStep(*lesson, place) && lesson->takeTry(place)) return lesson;
    return nullptr;
}

// Does not ask isDue(), so a step can still be shown once the lesson's mark is set. The guide is
// held by reference in the ok handler and must outlive the speech.
void Lesson::show(std::string_view place, Node* page, Guide& guide) const {
    const LessonStep* step = findLessonStep(*this, place);
    if (!step) return logWarning("The lesson %s has no step at %s", name, std::string(place).c_str());
    VWTutorialNPC::Staging staging{.npc = step->npc, .text = step->text};
    if (step->ok) {
        staging.ok = *step->ok;
        staging.then = [&guide, then = step->then] {
            guide.stop();
            if (then) then();
        };
        // A step that is only read lights alsoLit or nothing; its lit serves just as the condition
        // in teach(). The handler stops the guide before then(), so that a guide started by then()
        // is not stopped with it.
        return guide.start({{.lit = step->alsoLit.empty() ? nullptr : findLit(page, step->alsoLit),
                             .light = step->light,
                             .delay = step->delay,
                             .speech = guideSays(step->words, staging)}});
    }
    guide.start({{.lit = findLit(page, step->lit),
                  .clickable = true,
                  .light = step->light,
                  .pointer = step->pointer,
                  .seat = step->seat,
                  .delay = step->delay,
                  .speech = step->words ? guideSays(step->words, staging) : nullptr,
                  .alsoLit = step->alsoLit.empty() ? nullptr : findLit(page, step->alsoLit)}});
}

bool Lesson::isDue() const { return isWanted() && !MTutorial::progressOf(name).isLetGo; }

// Not a mere question, although const: it writes isLetGo into the shared progress. As isDue() has
// already turned away a lesson that was let go, the assignment can only switch the flag on. One
// exhausted place ends the lesson at all its places.
bool Lesson::holdsAt(std::string_view place) const {
    if (!isDue()) return false;
    MTutorial::Progress& progress = MTutorial::progressOf(name);
    progress.isLetGo = progress.visits[std::string(place)] >= TriesOfLogin;
    return !progress.isLetGo;
}

// Counts only after the check: the first try leaves 1, the second leaves 2, and the third is
// refused. While the forced tutorial runs nothing is counted, so its lessons do not wear out.
bool Lesson::takeTry(std::string_view place) const {
    if (!holdsAt(place)) return false;
    if (!MTutorial::isForcing()) ++MTutorial::progressOf(name).visits[std::string(place)];
    return true;
}

void Lesson::setPhase(std::string_view phase) const { MTutorial::progressOf(name).phase = phase; }

bool Lesson::isInPhase(std::string_view phase) const { return MTutorial::progressOf(name).phase == phase; }
