/*
 * Lists the routes in a table and lets the player pick one. onEnter loads m_routes and builds the
 * table, whose rows read that list through `fill`; model changes reload the list and redraw the
 * rows. A tap writes the route to MExploration, arranges for m_chosen to run after the dialog has
 * left, and closes it.
 */
#include "Classes/Modules/Social/Exploration/VWExploreRoute.h"

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ModuleBase/Time/Durations.h"
#include "Classes/Modules/Social/Exploration/MExploration.h"
#include "Classes/Modules/Social/Exploration/RouteSections.h"
#include "Classes/Modules/Social/Farm/FarmLessons.h"

namespace {

enum RouteRowTag { RouteButton, RouteName, RoutePower, RouteTime, RouteMaps, RouteHolder, RouteChosen };

}  // namespace

const ViewBindings<VWExploreRoute_Two> VWExploreRoute_Two::bindings = {
    {"m_pNodeRoute", &VWExploreRoute_Two::m_pNodeRoute},
    {"onMenuClose", &VWExploreRoute_Two::exit},
};

// Both entries lead to the same list of routes.
const ViewBindings<VWExploreRoute_One> VWExploreRoute_One::bindings = {
    {"onMenuCiyuan", &VWExploreRoute_One::onMenuRoutes},
    {"onMenuZhoubian", &VWExploreRoute_One::onMenuRoutes},
    {"onMenuClose", &VWExploreRoute_One::exit},
};

Ref<VWExploreRoute_Two> VWExploreRoute_Two::createFromCCB(ForView<> chosen) {
    // The callback is put in after loading, which leaves the loader to build the dialog without
    // arguments; it is in place before the caller shows the dialog.
    const Ref<VWExploreRoute_Two> dialog = loadView<VWExploreRoute_Two>("tansuo_luxian2");
    dialog->m_chosen = std::move(chosen);
    return dialog;
}

void VWExploreRoute_Two::onEnter() {
    VWidget::onEnter();
    if (!isFirstEntry()) return;
    listRoutes();
    m_table = UITable::create({.size = m_pNodeRoute->size(),
                               .cell = {1120, 168},
                               .count = [this] { return std::ssize(m_routes); },
                               .file = "tansuo_luxian2_cell",
                               .fill = [this](At row, int index) { fill(row, m_routes[index]); },
                               .bar = "ui/common/gundongtiao.png"});
    m_table->addTo(m_pNodeRoute);
    // An empty list has no first row, and then no lesson is started.
    if (const At first = m_table->contentAt(0))
        Lesson::teach("routes", first.child(RouteButton).node(), m_guide);
    // With the day other sections count twice, and the first route is free again.
    followModel([this] {
        const std::size_t before = m_routes.size();
        listRoutes();
        // With an unchanged number of rows their contents are redrawn in place; a different number
        // makes the table work out its rows again.
        m_routes.size() == before ? m_table->refresh() : m_table->revalidate(true);
    });
}

// While the expedition lesson is still wanted the list holds just its one route, so the player
// can't stray from it.
void VWExploreRoute_Two::listRoutes() {
    m_routes = Lessons::Expedition.isWanted() ? std::vector<std::string>{MExploration::GuidedRoute}
                                              : MExploration::get_explore_area();
}

void VWExploreRoute_Two::fill(At row, const std::string& area) {
    row.child(RouteName).text(MExploration::nameOfRoute(area));
    row.child(RoutePower).text(MLanguage::getString("推荐战斗力：") + MExploration::powerOfRoute(area));
    row.child(RouteTime).text(formatPrintf(MLanguage::getString("预计时间: %d小时"),
                                           {MExploration::get_time_limit(area) / durations::hour}));
    const int maps = MExploration::mapsNeededFor(area);
    // The map cost is shown only for known routes. A cost of 2 reads "×2", a cost of 0 reads as
    // free.
    row.child(RouteMaps).visible(MExploration::isKnown(area));
    row.child(RouteMaps, 0).text(maps > 0 ? formatText("×%1%", {maps}) : MLanguage::getString("免费"));
    row.child(RouteChosen).visible(area == MExploration::get_route_bendi());
    showRouteSections(row.child(RouteHolder), area);
    // The area is captured by value, because listRoutes may replace the strings in m_routes while
    // the row is still on screen.
    row.child(RouteButton).pressed([this, area] {
        // A second tap during the closing would otherwise store another route and announce the
        // choice twice.
        if (isLeaving()) return;
        m_guide.stop();
        // Stored before the callback is arranged, as the page that gets it reads the route from
        // the model.
        MExploration::set_route(area);
        tellWhenLeft(m_chosen);
        exit();
    });
}
