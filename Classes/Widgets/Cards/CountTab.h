#pragma once

#include <string>

#include "engine/At.h"
#include "engine/Node.h"

class BitmapLabel;
class NineSlice;

// A count on a dark tab that hangs on a frame's lower edge and grows to the left of its place. Without a text
// nothing is seen.
class CountTab : public Node {
public:
    CountTab();
    ~CountTab() override;

    void setText(const std::string& text);
    std::string text() const;
    void setColor(Color color) override;  // The figure's.
    // The widest that the tab may be; a longer figure is drawn smaller.
    void setRoom(float width);

private:
    void arrange();

    float m_room = 114;
    Ref<NineSlice> m_ground;
    Ref<BitmapLabel> m_figure;
};

void showCountTab(At tab, long long count);  // Shortened.
