#include "Classes/Widgets/Cards/CountTab.h"

#include "Classes/ModuleBase/Texts/Figures.h"
#include "engine/Sprite.h"
#include "engine/text/BitmapLabel.h"

namespace {

constexpr float TabPadding = 7, TabHeight = 26, WidestFigure = 122;

}  // namespace

CountTab::CountTab()
    : m_ground(NineSlice::create("ui/card/count.png")),
      m_figure(make<BitmapLabel>("", "ui/atlaslabel/sl.fnt")) {
    m_ground->setAnchor({1, 0.5f});
    m_ground->setVisible(false);
    addChild(m_ground);
    addChild(m_figure);
}

CountTab::~CountTab() = default;

void CountTab::setText(const std::string& text) {
    m_figure->setText(text);
    // Only two long figures together, as "12.3万/10万", are still too wide.
    const float natural = std::max(1.f, m_figure->size().width), width = std::min(natural, WidestFigure);
    m_figure->setScale(width / natural);
    m_ground->setSize({std::max(TabHeight + 4, width + 2 * TabPadding), TabHeight});
    m_ground->setVisible(!text.empty());
    m_figure->setPosition(-m_ground->size().width / 2, 0);
}

std::string CountTab::text() const { return m_figure->shownText(); }

void showCountTab(At tab, long long count) {
    if (auto* shown = tab.as<CountTab>()) shown->setText(shortCount(count));
}
