/*
 * Builds a button for each day and keeps one chosen. A press goes to select, which stores the day,
 * changes the pictures and then calls back, so day() is already new in the callback. Building the
 * strip lights no day, so select has to be called for the first one.
 */
#include "Classes/Widgets/Welfare/DayStrip.h"

#include <algorithm>

#include "Classes/ModuleBase/Texts/MLanguage.h"
#include "Classes/ViewBase/Pieces/RedDot.h"
#include "engine/scene/SceneFile.h"

DayStrip* DayStrip::on(Node& holder, std::function<void()> selected) {
    const Ref<DayStrip> strip = make<DayStrip>();
    strip->m_selected = std::move(selected);
    // A holder 700 wide gives steps of 100, with day 1 at x 50 and day 7 at 650.
    const float step = holder.size().width / Days;
    for (int day = 1; day <= Days; ++day) {
        const Ref<Node> button = SceneFile::load("city_xdhd_new7day_cell");
        // The day is also the tag by which select and showDots find the button.
        strip->addChild(button, 0, day);
        at(button).place({step * (day - 0.5f), holder.size().height / 2}).pressed([self = strip.get(), day] {
            self->select(day);
        });
        at(button, 0).text(formatPrintf(MLanguage::getString("第%d天"), {day}));
    }
    holder.addChild(strip);
    return strip;
}

void DayStrip::select(int day) {
    m_day = std::clamp(day, 1, Days);
    for (int each = 1; each <= Days; ++each)
        at(this, each).picture(each == m_day ? "ui/tasks/day_on.png" : "ui/tasks/day.png");
    m_selected();
}

void DayStrip::showDots(const std::function<bool(int day)>& hasNews) {
    for (int day = 1; day <= Days; ++day) showDot(at(this, day), hasNews(day));
}
