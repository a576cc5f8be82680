#pragma once

#include "Classes/Modules/Campaign/Story/MStory.h"
#include "Classes/ViewBase/LoadView.h"
#include "Classes/ViewBase/VScene.h"
#include "libs/UI/scrolling/UIPageView.h"

// The album of the story: a page for each chapter that the player has reached, and beside it its sections, of
// which one can be read again or visited.
class VStory : public VScene {
public:
    static Ref<VStory> createFromCCB() { return loadView<VStory>("story.ccbi"); }

    void onEnter() override;
    std::string music() const override { return Music::City; }

    static const ViewBindings<VStory> bindings;

private:
    const std::vector<MStory::Section>& sections() const { return m_chapters[m_place.chapter].sections; }
    void showChapter(int chapter);
    void fillRow(At row, int index);
    void onMenuJuQing();
    void onMenuGoTo();
    void onMenuLeft();
    void onMenuRight();
    void onMenuBack();

    Ref<Node> m_pNodeAlbum, m_pNodeEmpty, m_pNodePages, m_pNodeSections;
    Ref<MenuItem> m_pMenuItemLeft, m_pMenuItemRight;
    Ref<Label> m_pLabelChapter;
    Ref<UITable> m_pTable;
    Ref<UIPageView> m_pages;
    std::vector<MStory::Chapter> m_chapters;
    MStory::Bookmark m_place;
};
