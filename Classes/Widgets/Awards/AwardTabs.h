#pragma once

#include <string>
#include <vector>

#include "Classes/Modules/Items/Item/Element.h"
#include "engine/Node.h"

class UITable;

// Lists of awards under a strip of tabs, by rank, kills or level; the strip scrolls when it is long, and a
// single list without a name has none. It stands in a dialog, which is as high as the longest of them needs,
// up to the size in its scene file: "AwardTabs m_pAwards size=800,440".
class AwardTabs : public Node {
public:
    struct Page {
        std::string name;
        std::vector<Element> awards;
    };

    AwardTabs();
    ~AwardTabs() override;

    // With room for so many rows, where lists take turns.
    void show(std::vector<Page> pages, int current = 0, std::size_t leastRows = 2);
    int current() const { return m_current; }

private:
    void addStrip();
    void addList(float height);
    void select(int page);

    std::vector<Page> m_pages;
    Ref<UITable> m_strip, m_list;
    int m_current = 0;
    float m_highest = 0;
};
