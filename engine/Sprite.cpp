/*
 * Draws pictures whole, in nine stretched parts or as a growing share, and looks after sprites
 * whose picture isn't there yet. Such a sprite remembers the missing path, shows what onMissing
 * names instead and enters a list shared by the whole process. reloadMissing() goes through that
 * list and gives a sprite its picture once the file exists. The drawing methods work out
 * rectangles and a paint and hand them to the canvas; parts of a picture are measured from its
 * top, places in a node from its bottom.
 */
#include "engine/Sprite.h"

#include <utility>
#include <vector>

#include "engine/core/Clock.h"

namespace {

std::vector<Weak<Sprite>>& waiting() {
    static std::vector<Weak<Sprite>> sprites;
    return sprites;
}

Paint paintOf(const Node& node) {
    return {.color = node.color(), .opacity = static_cast<std::uint8_t>(node.opacity())};
}

// The outer half pixel of a part mixes with what lies beside it, and stretching would make a wide band of
// that. So the part is narrowed until its first and last point are drawn from the middles of its outer
// pixels.
void keepFromSmearing(float& from, float& length, float stretchedLength) {
    // A length of 10 stretched to 40 gives a margin of (1 - 10 / 40) / 2 = 0.375 and leaves 9.25.
    // The margin stays below half a pixel, so a part of at least one pixel never shrinks to
    // nothing.
    if (length < 1 || stretchedLength <= length) return;
    const float margin = (1 - length / stretchedLength) / 2;
    from += margin;
    length -= 2 * margin;
}

}  // namespace

Paint PictureNode::paint() const {
    // m_paint keeps flips, blend and shade. Colour and opacity belong to the node and are read at
    // each call, so the copy in m_paint is never relied on.
    Paint paint = m_paint;
    paint.color = color();
    paint.opacity = static_cast<std::uint8_t>(opacity());
    return paint;
}

std::function<std::string(const std::string&)> Sprite::onMissing;

Sprite::Sprite(Ref<Picture> picture) {
    setAnchor({0.5f, 0.5f});
    setPicture(picture);
}

Ref<Sprite> Sprite::find(std::string_view path) {
    // Goes round setPicture(path), so a missing file neither calls onMissing nor puts a sprite on
    // the waiting list.
    const Ref<Picture> picture = Picture::exists(path) ? Picture::find(path) : nullptr;
    return picture ? make<Sprite>(picture) : nullptr;
}

Ref<Sprite> Sprite::create(std::string_view path) {
    Ref<Sprite> sprite = make<Sprite>();
    sprite->setPicture(path);
    return sprite;
}

void Sprite::setPicture(Ref<Picture> picture) {
    // A picture given directly ends the waiting. The sprite may still be on the list, where
    // reloadMissing() passes over it.
    m_missing.clear();
    m_picture = picture;
    setSize(picture ? picture->size() : Size{});
}

void Sprite::setPicture(std::string_view path) {
    if (const Ref<Picture> picture = Picture::find(path)) return setPicture(picture);
    // Some pages show it anew each second. It is asked for less often, but again: it may have been lost.
    constexpr double Patience = 10;
    if (isWaiting() && path == m_missing && Clock::steady() < m_askedAt + Patience) return;
    // Copied, because `path` may point into m_missing, which setPicture() clears on the next line.
    // For the same reason m_missing is set only after that call.
    std::string missing(path);
    setPicture(onMissing && !path.empty() ? Picture::find(onMissing(missing)) : nullptr);
    if (missing.empty()) return;
    m_missing = std::move(missing);
    m_askedAt = Clock::steady();
    waitForPicture();
}

void Sprite::waitForPicture() {
    // A sprite that changes its path while it waits must not stand on the list twice.
    if (std::exchange(m_isListed, true)) return;
    auto& sprites = waiting();
    // Before it grows it lets go of those that went without their picture.
    if (sprites.size() == sprites.capacity())
        std::erase_if(sprites, [](const Weak<Sprite>& sprite) { return !sprite; });
    sprites.push_back(this);
}

void Sprite::setPictureOf(const Sprite& other) {
    if (other.isWaiting()) return setPicture(std::string(other.m_missing));
    // Read before setPicture(), which sets the picture's own size; the other sprite may have been
    // given a different one.
    const Size size = other.size();
    setPicture(other.m_picture);
    setSize(size);
}

void Sprite::reloadMissing(std::string_view text) {
    // Takes the whole list away, so that sprites which wait on enter a new one and the loop's own
    // vector stays as it is.
    const std::vector<Weak<Sprite>> sprites = std::exchange(waiting(), {});
    for (const Weak<Sprite>& sprite : sprites) {
        if (!sprite) continue;
        sprite->m_isListed = false;
        if (!sprite->isWaiting()) continue;
        const bool told = sprite->m_missing.find(text) != std::string::npos;
        // The exchange empties m_missing first. Should the picture fail to load all the same, the
        // sprite isn't held back by Patience and onMissing is asked again at once.
        if (told && Picture::exists(sprite->m_missing))
            sprite->setPicture(std::exchange(sprite->m_missing, {}));
        else
            sprite->waitForPicture();
    }
}

void Sprite::draw(Canvas& canvas) const {
    if (m_picture) canvas.picture(*m_picture, {0, 0, size().width, size().height}, paint());
}

NineSlice::NineSlice(Ref<Picture> picture, Insets insets) {
    setAnchor({0.5f, 0.5f});
    setPicture(picture, insets);
    if (picture) setSize(picture->size());
}

Ref<NineSlice> NineSlice::create(std::string_view path, Insets insets) {
    return make<NineSlice>(Picture::find(path), insets);
}

void NineSlice::setPicture(Ref<Picture> picture, Insets insets) {
    m_picture = picture;
    if (picture && insets.left + insets.right + insets.top + insets.bottom == 0) {
        // Rounded down to whole pixels, the middle takes the rest: a width of 50 is cut into 16,
        // 18 and 16.
        const float w = std::floor(picture->size().width / 3), h = std::floor(picture->size().height / 3);
        insets = {w, w, h, h};
    }
    m_insets = insets;
}

void NineSlice::draw(Canvas& canvas) const {
    if (!m_picture) return;
    const Size whole = m_picture->size(), box = size();
    // Too small for both corners: they share what there is.
    const float shrinkX = std::min(1.f, box.width / std::max(1.f, m_insets.left + m_insets.right));
    // Insets of 20 and 20 in a box 30 high shrink by 30 / 40 = 0.75 to 15 each, which leaves the
    // middle no height. The 1 keeps the division from zero when there are no insets on this axis.
    const float shrinkY = std::min(1.f, box.height / std::max(1.f, m_insets.top + m_insets.bottom));
    const float fromX[] = {0, m_insets.left, whole.width - m_insets.right, whole.width};
    const float fromY[] = {0, m_insets.top, whole.height - m_insets.bottom, whole.height};
    const float toX[] = {0, m_insets.left * shrinkX, box.width - m_insets.right * shrinkX, box.width};
    // Runs from the top edge down to match fromY, so toY[row + 1] is the lower edge of a row.
    const float toY[] = {box.height, box.height - m_insets.top * shrinkY, m_insets.bottom * shrinkY, 0};
    const Paint paint = paintOf(*this);
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            Rect part{fromX[column], fromY[row], fromX[column + 1] - fromX[column],
                      fromY[row + 1] - fromY[row]};
            const Rect place{toX[column], toY[row + 1], toX[column + 1] - toX[column],
                             toY[row] - toY[row + 1]};
            keepFromSmearing(part.x, part.width, place.width);
            keepFromSmearing(part.y, part.height, place.height);
            canvas.part(*m_picture, part, place, paint);
        }
}

Bar::Bar(Ref<Picture> picture) {
    setAnchor({0.5f, 0.5f});
    setPicture(picture);
}

void Bar::setPicture(Ref<Picture> picture) {
    m_picture = picture;
    if (picture) setSize(picture->size());
}

void Bar::draw(Canvas& canvas) const {
    if (!m_picture || m_percent <= 0) return;
    const float share = m_percent / 100;
    // Without growth an axis shows its full extent. With it both ends move away from the midpoint:
    // at 50 percent a midpoint of 0.5 shows 0.25 to 0.75, a midpoint of 0 shows 0 to 0.5.
    const auto range = [share](float middle, float growth, float& from, float& to) {
        from = growth > 0 ? middle * (1 - share) : 0;
        to = growth > 0 ? middle + (1 - middle) * share : 1;
    };
    float left, right, bottom, top;
    range(m_midpoint.x, m_growth.x, left, right);
    range(m_midpoint.y, m_growth.y, bottom, top);
    const Size whole = m_picture->size(), box = size();
    canvas.part(
        *m_picture,
        {whole.width * left, whole.height * (1 - top), whole.width * (right - left),
         whole.height * (top - bottom)},
        {box.width * left, box.height * bottom, box.width * (right - left), box.height * (top - bottom)},
        paintOf(*this));
}
