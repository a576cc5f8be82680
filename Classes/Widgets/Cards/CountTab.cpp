/*
 * Lays out a figure on a dark ground whose right edge stays at the node's origin. A new text or a
 * new room leads to arrange(), which settles padding, scale, ground and place together.
 */
#include "Classes/Widgets/Cards/CountTab.h"

#include "Classes/ModuleBase/Texts/Figures.h"
#include "engine/Sprite.h"
#include "engine/text/BitmapLabel.h"

namespace {

constexpr float TabPadding = 7, LeastPadding = 4, TabHeight = 26;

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
    arrange();
}

void CountTab::setColor(Color color) { m_figure->setColor(color); }

void CountTab::setRoom(float width) {
    m_room = width;
    arrange();
}

void CountTab::arrange() {
    // Two long figures together, as "12.3万/10万", are too wide, and so is a long one on a small picture.
    const float natural = std::max(1.f, m_figure->size().width);
    // In a room of 114 a figure of 100 keeps the padding of 7. One of 212 gets 4, which leaves
    // 106, so it is drawn at half size.
    const float padding = natural + 2 * TabPadding > m_room ? LeastPadding : TabPadding;
    const float width = std::min(natural, m_room - 2 * padding);
    m_figure->setScale(width / natural);
    // At least 30 wide, so that a single digit still has a proper tab.
    m_ground->setSize({std::max(TabHeight + 4, width + 2 * padding), TabHeight});
    m_ground->setVisible(!m_figure->shownText().empty());
    m_figure->setPosition(-m_ground->size().width / 2, 0);
}

std::string CountTab::text() const { return m_figure->shownText(); }

void showCountTab(At tab, long long count) {
    // A node that isn't a CountTab is passed over.
    if (auto* shown = tab.as<CountTab>()) shown->setText(shortCount(count));
}
