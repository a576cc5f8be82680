/*
 * Shows the reached chapters as pages to turn, beside a table with the sections of the chosen one.
 * onEnter fetches the chapters once and takes m_place from the bookmark; sections() reads its
 * chapter from there, so m_place has to be in range before table and pages are built. Turning a
 * page arrives in showChapter, pressing a row in the closure that fillRow sets. Both move m_place,
 * save it and redraw the table, and the buttons for reading and visiting act on the section it
 * names.
 */
#include "Classes/Modules/Campaign/Story/VStory.h"

#include "Classes/Modules/Campaign/Level/MLevel.h"
#include "Classes/Modules/Campaign/Story/StoryReview.h"
#include "Classes/ViewBase/Home.h"
#include "Classes/ViewBase/Toolbox.h"

namespace {

// Tags of the children in a table row; their values 0 to 3 have to agree with the layout
// "story_table_cell".
enum SectionTag { SectionMenu, SectionLight, SectionTitle, SectionName };

// A saved place may lie outside what is listed now. It then falls back to the first entry, not the
// nearest: of 5 entries, 4 stays 4 but 7 becomes 0.
int within(int index, std::size_t count) { return index >= 0 && index < int(count) ? index : 0; }

Ref<Node> chapterPage(const MStory::Chapter& chapter) {
    const Ref<Node> page = SceneFile::load("story_page_cell.ccbi");
    Node* picture = at(page, 0).picture("download/background/" + chapter.map + ".png").node();
    // Fits the picture to the page's width: 1200 wide on a page of 600 gives a scale of 0.5. The
    // lower bound of 1 avoids dividing by zero for a picture without width.
    picture->setScale(page->size().width / std::max(1.f, picture->size().width));
    return page;
}

}  // namespace

void VStory::onEnter() {
    VScene::onEnter();
    if (!isFirstEntry()) return;

    m_chapters = MStory::get_story_array();
    m_pNodeAlbum->setVisible(!m_chapters.empty());
    m_pNodeEmpty->setVisible(m_chapters.empty());
    // Without a chapter, sections() would index an empty list, so nothing below may run.
    if (m_chapters.empty()) return;

    m_place = MStory::bookmark();
    // The chapter is put in range first, because sections() on the next line already uses it.
    m_place.chapter = within(m_place.chapter, m_chapters.size());
    m_place.section = within(m_place.section, sections().size());
    m_pMenuItemLeft->setVisible(m_chapters.size() > 1);
    m_pMenuItemRight->setVisible(m_chapters.size() > 1);
    // The closures read m_place whenever they are called, so this one table serves all chapters.
    m_pTable = UITable::create({.size = m_pNodeSections->size(),
                                .cell = {550, 117},
                                .count = [this] { return sections().size(); },
                                .file = "story_table_cell",
                                .fill = [this](At row, int index) { fillRow(row, index); },
                                .style = 1,
                                .bar = "ui/common/gundongtiao.png"});
    m_pTable->setEdgeWidth(0);
    m_pTable->addTo(m_pNodeSections);
    m_pTable->forceScroll(m_place.section, 0, true);
    // Built after the table, since showChapter, which it calls on turning, may redraw that table.
    m_pages =
        UIPageView::create({.size = {600, 386},
                            .count = [this] { return m_chapters.size(); },
                            .make = [this](int chapter, int) { return chapterPage(m_chapters[chapter]); },
                            .turned = [this](int chapter, int) { showChapter(chapter); },
                            .page = m_place.chapter});
    m_pages->addTo(m_pNodePages);
}

void VStory::showChapter(int chapter) {
    // For the chapter already chosen the bookmarked section is kept. A new chapter starts at
    // section 0, as the old index might not exist there.
    if (chapter != m_place.chapter) {
        m_place = {chapter, 0};
        MStory::setBookmark(m_place);
        m_pTable->revalidate(false);
    }
    at(m_pLabelChapter).text(m_chapters[chapter].title);
    // At either end the arrow is dimmed but not disabled. Of 3 chapters, chapter 2 dims the right
    // one.
    at(m_pMenuItemLeft).opacity(chapter == 0 ? 150 : 255);
    at(m_pMenuItemRight).opacity(chapter + 1 == std::ssize(m_chapters) ? 150 : 255);
}

void VStory::fillRow(At row, int index) {
    row.child(SectionTitle).text(sections()[index].title);
    row.child(SectionName).text(sections()[index].name);
    row.child(SectionLight).visible(index == m_place.section);
    // A press only chooses and saves the section; reading it takes onMenuJuQing. The refresh moves
    // the light to the new row.
    row.child(SectionMenu, 0).pressed("stage_bot.MP3", [=, this] {
        m_place.section = index;
        MStory::setBookmark(m_place);
        m_pTable->refresh();
    });
}

// The index holds because get_story_array lists no chapter without sections and m_place was
// brought into range on entry.
void VStory::onMenuJuQing() { StoryReview::createReview(sections()[m_place.section].id)->runScene(); }

void VStory::onMenuGoTo() {
    const std::string scene = MLevel::sceneOfStage(sections()[m_place.section].stage);
    // Having reached the section's stage is not taken as proof that its scene is open, so the
    // scene is asked for itself.
    if (!MLevel::isSceneAvailable(scene)) return toast("尚未开启");
    MLevel::showSceneStage({.world = MLevel::worldOfScene(scene), .scene = scene});
}

void VStory::onMenuLeft() { m_pages->toLastPage(); }

void VStory::onMenuRight() { m_pages->toNextPage(); }

void VStory::onMenuBack() {
    // Pushed on top of another scene it uncovers that one; otherwise there is none to return to
    // and it goes home.
    if (isPushed()) return popScene();
    goHome();
}

const ViewBindings<VStory> VStory::bindings = {
    {"m_pNodeAlbum", &VStory::m_pNodeAlbum},
    {"m_pNodeEmpty", &VStory::m_pNodeEmpty},
    {"m_pNodePages", &VStory::m_pNodePages},
    {"m_pNodeSections", &VStory::m_pNodeSections},
    {"m_pMenuItemLeft", &VStory::m_pMenuItemLeft},
    {"m_pMenuItemRight", &VStory::m_pMenuItemRight},
    {"m_pLabelChapter", &VStory::m_pLabelChapter},
    {"onMenuJuQing", &VStory::onMenuJuQing},
    {"onMenuGoTo", &VStory::onMenuGoTo},
    {"onMenuLeft", &VStory::onMenuLeft},
    {"onMenuRight", &VStory::onMenuRight},
    {"onMenuBack", &VStory::onMenuBack, PressSound{"higher.mp3"}},
};
