#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/Node.h"
#include "engine/draw/Canvas.h"

// What shows pictures and can be mirrored, greyed and lit as a whole: sprites, and animated figures.
class PictureNode : public Node {
public:
    void setFlipX(bool flipped) { m_paint.flipX = flipped; }
    void setFlipY(bool flipped) { m_paint.flipY = flipped; }
    bool isFlippedX() const { return m_paint.flipX; }
    bool isFlippedY() const { return m_paint.flipY; }
    virtual void setBlend(Blend blend) { m_paint.blend = blend; }
    Blend blend() const { return m_paint.blend; }
    void setShade(Shade shade) { m_paint.shade = shade; }
    Shade shade() const { return m_paint.shade; }

protected:
    // How it is to be drawn, with the node's own colour and opacity.
    Paint paint() const;

private:
    Paint m_paint;
};

// Shows a picture in its own size, standing on its middle.
class Sprite : public PictureNode {
public:
    explicit Sprite(Ref<Picture> picture = nullptr);

    // Null when there is no such picture.
    static Ref<Sprite> find(std::string_view path);
    // Always a sprite: while the picture is missing it shows a placeholder, and waits for reloadMissing().
    static Ref<Sprite> create(std::string_view path);

    Picture* picture() const { return m_picture; }
    void setPicture(Ref<Picture> picture);
    // As create() does it. The size follows the picture.
    void setPicture(std::string_view path);
    // What the other one shows, or waits for.
    void setPictureOf(const Sprite& other);
    bool isWaiting() const { return !m_missing.empty(); }

    void draw(Canvas& canvas) const override;

    // Asked for a picture that isn't there: begins to fetch it, if it can, and names a picture to show
    // meanwhile.
    static std::function<std::string(const std::string& path)> onMissing;
    // Sprites whose missing path contains the text try again; those still without a file wait on.
    static void reloadMissing(std::string_view text);

private:
    void waitForPicture();

    Ref<Picture> m_picture;
    std::string m_missing;
    double m_askedAt = 0;
    bool m_isListed = false;  // Among those that reloadMissing() looks at.
};

struct Insets {
    float left = 0, right = 0, top = 0, bottom = 0;
};

// A picture whose corners keep their size while its middle stretches.
class NineSlice : public Node {
public:
    // Without insets each is a third of the picture.
    explicit NineSlice(Ref<Picture> picture, Insets insets = {});
    static Ref<NineSlice> create(std::string_view path, Insets insets = {});

    void setPicture(Ref<Picture> picture, Insets insets = {});
    Picture* picture() const { return m_picture; }
    void draw(Canvas& canvas) const override;

private:
    Ref<Picture> m_picture;
    Insets m_insets;
};

// A picture of which a share is seen: from the midpoint it grows along x, y or both.
class Bar : public Node {
public:
    explicit Bar(Ref<Picture> picture = nullptr);

    float percent() const { return m_percent; }
    void setPercent(float percent) { m_percent = percent > 0 ? std::min(percent, 100.f) : 0; }
    void setMidpoint(Vec2 share) { m_midpoint = share; }
    // 1 along the axes it grows on, else 0.
    void setGrowth(Vec2 axes) { m_growth = axes; }
    void setPicture(Ref<Picture> picture);
    Picture* picture() const { return m_picture; }
    void draw(Canvas& canvas) const override;

private:
    Ref<Picture> m_picture;
    float m_percent = 0;
    Vec2 m_midpoint{0, 0.5f};
    Vec2 m_growth{1, 0};
};
