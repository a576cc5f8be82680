/*
 * Picks the spirit for the hero named in the page's value, or takes the worn one off. A tap on an
 * idle spirit or on the empty cell sends the request at once, while one worn by another hero is
 * asked about first. Both ways meet in didSelectGoblin(), and when the request is done
 * turnToHero() leaves the page. A long press only looks at a spirit.
 */
#include "Classes/Modules/Heroes/Goblin/Lists/VGoblinSelection.h"

#include "Classes/Modules/Heroes/Character/MHero.h"
#include "Classes/Modules/Heroes/Goblin/MGoblin.h"
#include "Classes/Modules/Player/Tutorial/Lessons.h"
#include "Classes/ViewBase/Pieces/Marks.h"
#include "Classes/Widgets/Heroes/TakeFromWearer.h"
#include "engine/At.h"
#include "engine/time/Actions.h"

const ViewBindings<VGoblinSelection> VGoblinSelection::bindings = {
    {"m_pLabelPrompt", &VGoblinSelection::m_pLabelPrompt}};

void VGoblinSelection::onEnter() {
    GoblinGrid::onEnter();
    if (!isFirstEntry()) return relistFromTop();
    Form form =
        formOf({"选择妖器", "goblin_selection_cell", "goblin_selection_filter", "goblin_selection_order"});
    // While the lesson is due a long press does nothing, since it would lead to another page in
    // the middle of the guide.
    form.canHold = !Lessons::WearingSpirit.isDue();
    showGrid(std::move(form));
    letShine(at(m_pLabelPrompt));
    if (Lessons::WearingSpirit.isDue()) teach();
}

// The guide points at a spirit that nobody wears: the first cell may be the one that takes a spirit off.
void VGoblinSelection::teach() {
    // A filter left on one nature could hide the idle spirit that the guide is to point at.
    chooseForNow(MGoblin::AllNatures, order());
    const auto idle = std::ranges::find_if(
        keys(), [](const std::string& key) { return !key.empty() && !MGoblin::isUsing(key); });
    Node* button = buttonAt(static_cast<int>(idle - keys().begin()));
    // While the guide is up the grid must not scroll, or the button would move away from under the
    // light.
    setScrolling(!Lesson::teach("spirit chooser", button, m_guide));
}

// The take-off cell makes sense only when the hero wears something.
bool VGoblinSelection::offersTakingOff() const { return !MGoblin::goblinOfHero(hero()).empty(); }

// A shade comes and goes over the one that the hero wears.
void VGoblinSelection::fill(At cell, int index) {
    constexpr int shadeTag = 2;
    GoblinGrid::fill(cell, index);
    // An idle spirit has an empty user, which would equal an empty hero; hence the first test.
    const bool isOwn = !hero().empty() && MGoblin::userOfKey(keys()[index]) == hero();
    // A cell can be filled again for another spirit, so the earlier blinking is stopped first.
    const At shade = cell.child(shadeTag).stop().visible(isOwn);
    if (isOwn) shade.run(act::blink(0.5, 0));
}

void VGoblinSelection::tapped(int index) {
    m_guide.stop();
    const std::string key = keys()[index], wearer = MGoblin::userOfKey(key);
    // The empty key of the take-off cell has no wearer either and takes this way too.
    if (wearer.empty()) return didSelectGoblin(key);
    if (wearer == hero()) return;
    askToTakeFrom(wearer, "该妖器已经穿着在%1%星武将%2%身上，是否卸下穿着至当前武将？",
                  {this, [key](VGoblinSelection& page) { page.didSelectGoblin(key); }});
}

void VGoblinSelection::held(int index) {
    if (!keys()[index].empty()) MGoblin::pushGoblin(keys()[index]);
}

void VGoblinSelection::didSelectGoblin(const std::string& key) {
    // The lesson is asked about when the request goes out, because by the time of the answer the
    // server may have ended the step.
    const ForView<> done{this, [wasTaught = Lessons::WearingSpirit.isDue()](VGoblinSelection& page) {
                             if (wasTaught) Lessons::WearingSpirit.setPhase(Lessons::Ending);
                             page.turnToHero();
                         }};
    key.empty() ? MGoblin::unequip(hero(), MGoblin::goblinOfHero(hero()), done)
                : MGoblin::equip(hero(), key, done);
}

void VGoblinSelection::turnToHero() {
    // The hero's key is copied into the fallback, which therefore doesn't need this page any more
    // when it runs.
    leaveBy(wayBack().orElse([key = hero()] { MHero::instance()->turnToHeroDetail(key); }));
}

void VGoblinSelection::onMenuBack() { isPushed() ? popScene() : turnToHero(); }
