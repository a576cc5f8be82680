/*
 * Shows the announced activities as pages to leaf through. The first entry asks for the forecasts
 * until they are answered, then fetchPictures has the missing pictures downloaded, and init_ui
 * builds the pager once that screen has left, or at once if none is missing. The arrows and the
 * pages work on the pager that init_ui leaves in m_pages.
 */
#include "Classes/Modules/Activities/Activity/Forecast/VWActivity_show.h"

#include "Classes/Modules/Activities/Activity/Forecast/VWActivityLoadBattle.h"
#include "Classes/ViewBase/Pieces/EmptySign.h"
#include "Classes/ViewBase/Pieces/Timers.h"
#include "engine/scene/SceneFile.h"

namespace {

// Title and picture are both image names. Where no path is found the node keeps what the scene
// file gave it, and a missing main picture also brings up the NoPicture node.
Ref<Node> pageOfForecast(const MAnnounce::Forecast& forecast) {
    enum { Period, Title, Picture, NoPicture };
    const Ref<Node> page = SceneFile::load("city_hd_yg_cell");
    at(page, Period).visible(!forecast.period.empty()).text(forecast.period);
    for (const auto& [tag, name] : {std::pair{Title, forecast.title}, {Picture, forecast.picture}})
        if (const std::string path = MAnnounce::pathOfPicture(name); !path.empty())
            at(page, tag).picture(path);
    at(page, NoPicture).visible(MAnnounce::pathOfPicture(forecast.picture).empty());
    return page;
}

}  // namespace

const ViewBindings<VWActivity_show> VWActivity_show::bindings = {
    {"m_pNodePages", &VWActivity_show::m_pNodePages},
    {"m_pNodeEmpty", &VWActivity_show::m_pNodeEmpty},
    {"m_pMenuItemLeft", &VWActivity_show::m_pMenuItemLeft},
    {"m_pMenuItemRight", &VWActivity_show::m_pMenuItemRight},
    {"onMenuLeft", &VWActivity_show::onMenuLeft},
    {"onMenuRight", &VWActivity_show::onMenuRight},
};

void VWActivity_show::onEnter() {
    View::onEnter();
    if (!isFirstEntry()) return;
    awaitList(m_pNodeEmpty);
    // The empty sign needs an answer that has come and holds no forecast; before that, an empty
    // list just means waiting.
    followModel([this] {
        // Pages that are shown stay, also when their time ends.
        if (!m_pages && MAnnounce::hasForecastCome() && MAnnounce::forecasts().empty())
            showEmpty(m_pNodeEmpty, true);
    });
    askUntilAnswered(*this, [this] {
        MAnnounce::getActivity_ygData({this, [](VWActivity_show& pager) { pager.fetchPictures(); }},
                                      "暂无预告");
    });
}

void VWActivity_show::fetchPictures() {
    showEmpty(m_pNodeEmpty, false);
    const std::vector<std::string> missing = MAnnounce::missingPictures();
    if (missing.empty()) return init_ui();
    // init_ui follows however the download went, so a picture that failed costs its page the
    // picture, not the page.
    if (const auto screen = VWActivityLoadBattle::createLoad(
            missing, {this, [](VWActivity_show& pager) { pager.init_ui(); }}))
        screen->addTo(this, {}, {.position = m_pNodeEmpty->position() - SCREEN_CENTER()});
}

void VWActivity_show::init_ui() {
    // The pager's callbacks hold copies of this list and its count, so page numbers stay valid
    // when the model's list changes later.
    const std::vector<MAnnounce::Forecast> forecasts = MAnnounce::forecasts();
    const int count = static_cast<int>(forecasts.size());
    if (count == 0 || !m_pNodePages) return;
    const auto showArrows = [=, this](int page, int) {
        // Of three pages, the first enables the right arrow alone, the second both, the third the
        // left one. A single page enables neither.
        at(m_pMenuItemLeft).visible(true).enabled(page > 0);
        at(m_pMenuItemRight).visible(true).enabled(page < count - 1);
    };
    m_pages = UIPageView::create({.size = m_pNodePages->size(),
                                  .count = [count] { return count; },
                                  .make = [=](int page, int) { return pageOfForecast(forecasts[page]); },
                                  .turned = showArrows,
                                  .fontSize = 28});
    m_pages->setAnchor({0, 0});
    m_pNodePages->addChild(m_pages);
}

void VWActivity_show::onMenuLeft() { m_pages->toLastPage(); }
void VWActivity_show::onMenuRight() { m_pages->toNextPage(); }
