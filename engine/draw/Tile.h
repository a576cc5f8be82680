#pragma once

#include <functional>
#include <memory>

#include "engine/draw/Atlas.h"
#include "engine/draw/Image.h"

template <class T>
class Ahead;

// One picture or glyph on the graphics side: its place there, and the recipe for its pixels. These are in
// memory only on their way there, when the tile is first painted or the graphics context was lost.
// Whoever needs them waits for them, so nothing is ever painted without.
class Tile : public Object {
public:
    // Called on any thread, and again. A result of another size is cut, or filled up with nothing.
    using Recipe = std::function<Image()>;

    Tile(int width, int height, Recipe recipe, Atlas& atlas = Atlas::instance());
    ~Tile() override;

    // Lets a worker follow the recipe now, if that is worth it: in most scripted runs nothing is painted.
    void prepare();
    static inline bool isPreparingAhead = false;  // The start-up knows.
    // Is a worker still busy with any?
    static bool areAnyInTheMaking();
    // Moves pictures out of a page of the atlas that isn't needed, so that it can go: those that one call
    // chooses are decoded by workers, and move at the next.
    static void gather();

    Texture& texture() const { return *m_place.texture; }
    int x() const { return m_place.x; }
    int y() const { return m_place.y; }
    int width() const { return m_width; }
    int height() const { return m_height; }
    const Recipe& recipe() const { return m_recipe; }
    long number() const { return m_number; }  // No other tile ever has it.
    Image image() const;

    // --- For the canvas and the renderer
    Image takeImage();
    long listedIn = 0;     // The canvas that last listed it.
    int sentContext = -1;  // See Texture::context.

private:
    void startRecipe();
    void moveAway();

    long m_number;
    int m_width, m_height;
    Recipe m_recipe;
    Atlas& m_atlas;
    Atlas::Place m_place;
    std::unique_ptr<Ahead<Image>> m_prepared;
};

// A tile or a part of it, in pixels from the tile's top left.
struct Patch {
    Ref<Tile> tile;
    int x = 0, y = 0, width = 0, height = 0;

    static Patch of(Ref<Tile> tile) { return {tile, 0, 0, tile->width(), tile->height()}; }
    // A single opaque white pixel, for all that has one colour.
    static const Patch& white();
};
