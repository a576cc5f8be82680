#include "Classes/Modules/Activities/Activity/Forecast/VWActivity_show.h"

#include "Classes/Modules/Activities/Activity/Forecast/VWActivityLoadBattle.h"
#include "engine/scene/SceneFile.h"
#include "libs/UI/scrolling/UIPageView.h"

namespace {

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
    {"m_pSpriteLeft", &VWActivity_show::m_pSpriteLeft},
    {"m_pSpriteRight", &VWActivity_show::m_pSpriteRight},
};

void VWActivity_show::onEnter() {
    View::onEnter();
    if (isFirstEntry())
        MAnnounce::getActivity_ygData({this, [](VWActivity_show& pager) { pager.fetchPictures(); }},
                                      "暂无预告");
}

void VWActivity_show::fetchPictures() {
    const std::vector<std::string> missing = MAnnounce::missingPictures();
    if (missing.empty()) return init_ui();
    at(m_pNodeEmpty).visible(false);
    if (const auto screen = VWActivityLoadBattle::createLoad(
            missing, {this, [](VWActivity_show& pager) { pager.init_ui(); }}))
        screen->show();
}

void VWActivity_show::init_ui() {
    const std::vector<MAnnounce::Forecast> forecasts = MAnnounce::forecasts();
    const int count = static_cast<int>(forecasts.size());
    at(m_pNodeEmpty).visible(count == 0);
    if (count == 0 || !m_pNodePages) return;
    const auto showArrows = [=, this](int page, int) {
        constexpr int Dim = 50;
        at(m_pSpriteLeft).visible(true).opacity(page == 0 ? Dim : 255);
        at(m_pSpriteRight).visible(true).opacity(page == count - 1 ? Dim : 255);
    };
    const Ref<UIPageView> pages =
        UIPageView::create({.size = m_pNodePages->size(),
                            .count = [count] { return count; },
                            .make = [=](int page, int) { return pageOfForecast(forecasts[page]); },
                            .turned = showArrows,
                            .fontSize = 28});
    pages->setAnchor({0, 0});
    m_pNodePages->addChild(pages);
}
