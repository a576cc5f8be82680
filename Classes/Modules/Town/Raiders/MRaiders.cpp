/*
 * Turns the rows of the help table into the list of topics and does the page arithmetic on it. A
 * place in the book is a topic index from 0 and a page from 1. The topic is used as an index
 * without a check, so it must exist before pictures, neighbours or bookmarks are asked for. The
 * page last shown is kept in the device settings under a key per topic.
 */
#include "Classes/Modules/Town/Raiders/MRaiders.h"

#include <algorithm>

#include "Classes/ModuleBase/Session.h"
#include "engine/core/Settings.h"
#include "engine/core/Text.h"

namespace {

std::string pathOfHelp(const std::string& name) {
    return name.empty() ? "" : "download/images/help/" + name + ".png";
}

std::string settingOfTopic(int topic) { return "raiders_select_index" + std::to_string(topic); }

// The count is text in the table. At least 1, so that a topic without a usable count still has a
// first page.
int lastPageOf(int topic) { return std::max(1, leadingInt(MRaiders::topics()[topic].pageCount)); }

}  // namespace

MRaiders* MRaiders::instance() { return Session::manager<MRaiders>(); }

void MRaiders::onUpdateFinished() {
    m_table.load();
    m_topics.clear();
    // Topics are ordered by id, whatever order the table has. A row whose id is outside 1 to the
    // number of rows is left out.
    for (int id = 1; id <= m_table.rows().size(); ++id)
        for (const auto& [key, row] : m_table.rows().members())
            if (row["id"].toInt() == id)
                m_topics.push_back({.title = row["name1"].asText(),
                                    .summary = row["name2"].asText(),
                                    .icon = pathOfHelp(row["icon"].asText()),
                                    .pages = row["png"].asText(),
                                    .pageCount = row["num"].toText()});
}

std::string MRaiders::pictureAt(Bookmark place) {
    const std::string& pages = topics()[place.topic].pages;
    return pages.empty() ? "ui/bg/di.png" : pathOfHelp(pages + std::to_string(place.page));
}

MRaiders::Bookmark MRaiders::next(Bookmark place) {
    if (place.page < lastPageOf(place.topic)) return {place.topic, place.page + 1};
    return place.topic + 1 < std::ssize(topics()) ? Bookmark{place.topic + 1, 1} : place;
}

MRaiders::Bookmark MRaiders::previous(Bookmark place) {
    if (place.page > 1) return {place.topic, place.page - 1};
    // With 3 pages in topic 0, going back from {1, 1} gives {0, 3}, and next() leads from there to
    // {1, 1} again.
    return place.topic > 0 ? Bookmark{place.topic - 1, lastPageOf(place.topic - 1)} : place;
}

MRaiders::Bookmark MRaiders::bookmarkOf(int topic) {
    const int page = Settings::device().getInt(settingOfTopic(topic), 1);
    // An update may have shortened the topic.
    return {topic, page >= 1 && page <= lastPageOf(topic) ? page : 1};
}

void MRaiders::remember(Bookmark place) { Settings::device().keep(settingOfTopic(place.topic), place.page); }
