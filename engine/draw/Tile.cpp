/*
 * Places tiles on the graphics side and gets their pixels by recipe, ahead on a worker or when
 * asked. prepare() and gather() start recipes early; image() and takeImage() use such a result if
 * there is one, and otherwise follow the recipe themselves. The lists here hold tiles without
 * owning them.
 */
#include "engine/draw/Tile.h"

#include <map>
#include <utility>
#include <vector>

#include "engine/work/Ahead.h"

namespace {

std::vector<Weak<Tile>>& inTheMaking() {
    static std::vector<Weak<Tile>> tiles;
    return tiles;
}

// In the order of their making. Never destroyed, as the atlas isn't.
std::map<long, Tile*>& livingTiles() {
    static auto* const tiles = new std::map<long, Tile*>;
    return *tiles;
}

long tilesMade = 0;

Image fitted(Image image, int width, int height) {
    if (image.width == width && image.height == height) return image;
    return image.part(0, 0, width, height);
}

}  // namespace

Tile::Tile(int width, int height, Recipe recipe, Atlas& atlas)
    : m_number(++tilesMade),
      m_width(width),
      m_height(height),
      m_recipe(std::move(recipe)),
      m_atlas(atlas),
      m_place(Atlas::takes(width, height)
                  ? atlas.take(width, height)
                  : Atlas::Place{make<Texture>(width, height, Texture::Kind::Single)}) {
    livingTiles()[m_number] = this;
}

Tile::~Tile() {
    livingTiles().erase(m_number);
    // Only room on a page is given back; a single texture goes with its last reference.
    if (texture().isPage()) m_atlas.release(m_place, m_width);
}

void Tile::prepare() {
    // Pixels already sent in this context aren't needed again.
    if (sentContext != Texture::context) startRecipe();
}

void Tile::startRecipe() {
    if (!isPreparingAhead || m_prepared) return;
    m_prepared = std::make_unique<Ahead<Image>>(m_recipe);
    areAnyInTheMaking();  // Which forgets those that are done.
    inTheMaking().push_back(this);
}

bool Tile::areAnyInTheMaking() {
    std::erase_if(inTheMaking(), [](const Weak<Tile>& tile) {
        return !tile || !tile->m_prepared || tile->m_prepared->isReady();
    });
    return !inTheMaking().empty();
}

// Works in two calls: the first starts the recipes of the tiles on the page, the next moves them
// and chooses nothing new.
void Tile::gather() {
    static std::vector<Weak<Tile>> leaving;
    if (!leaving.empty()) {
        for (const Weak<Tile>& tile : std::exchange(leaving, {}))
            if (tile) tile->moveAway();
        return;
    }
    const Texture* page = Atlas::instance().needlessPage();
    if (!page) return;
    for (const auto& [number, tile] : livingTiles())
        if (&tile->texture() == page) {
            leaving.emplace_back(tile);
            tile->startRecipe();
        }
}

void Tile::moveAway() {
    const auto place = m_atlas.takeBeside(&texture(), m_width, m_height);
    // Without room elsewhere the tile stays where it is.
    if (!place) return;
    m_atlas.release(std::exchange(m_place, *place), m_width);
    // Makes the renderer upload the pixels again, at the new place.
    sentContext = -1;
}

Image Tile::image() const { return fitted(m_prepared ? m_prepared->get() : m_recipe(), m_width, m_height); }

Image Tile::takeImage() {
    // Takes the prepared pixels out, so they don't stay in memory; a later call follows the recipe
    // again.
    const auto prepared = std::exchange(m_prepared, nullptr);
    return fitted(prepared ? std::move(prepared->get()) : m_recipe(), m_width, m_height);
}

const Patch& Patch::white() {
    static const Patch white = of(make<Tile>(
        1, 1,
        [] {
            Image pixel(1, 1);
            pixel.at(0, 0) = 0xffffffff;
            return pixel;
        },
        Atlas::ofGlyphs()));
    return white;
}
