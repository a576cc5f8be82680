/*
 * Hands out pictures by path from one cache. find() answers from there or has readPicture() make a
 * picture, as a rule with a recipe that decodes the file later; a part shares the tile of its
 * whole. The cache holds a reference of its own, and an entry counts as unused while that is the
 * only one. dropUnused() and dropUnusedBeyond() go by this, whereas dropAll() and drop() remove
 * entries in use too, which live on with their holders.
 */
#include "engine/draw/Picture.h"

#include <algorithm>
#include <unordered_map>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace {

constexpr int PagesWithoutThrift = 3;

int dropped = 0;

std::unordered_map<std::string, Ref<Picture>>& cache() {
    static std::unordered_map<std::string, Ref<Picture>> pictures;
    return pictures;
}

Ref<Picture> readPicture(std::string_view path) {
    // A downloaded file that is damaged gives way to the client's own copy.
    for (const std::string& file : {Files::fullPath(path), Files::packagedPath(path)})
        if (const auto size = Image::measure(file))
            return make<Picture>(size->width, size->height, [file, name = std::string(path)] {
                // So far only the file's header and end were looked at, so decoding can still
                // fail; when both tries do, the result is an empty image.
                auto image = Image::load(file);
                if (!image) image = Image::load(name);  // The file was damaged; another copy may be there.
                return std::move(image).value_or(Image());
            });
    // What is odd about the file shows when it is decoded.
    auto image = Image::load(path);
    return image ? make<Picture>(std::move(*image)) : nullptr;
}

std::size_t bytesOf(const Picture& picture) {
    return sizeof(std::uint32_t) * picture.patch().width * picture.patch().height;
}

}  // namespace

Picture::Picture(Image image) {
    // Copies of the recipe share these pixels through the pointer; each call gives out a copy of
    // its own.
    const auto kept = std::make_shared<const Image>(std::move(image));
    m_patch = Patch::of(make<Tile>(kept->width, kept->height, [kept] { return *kept; }));
}

Picture::Picture(int width, int height, Tile::Recipe recipe)
    : m_patch(Patch::of(make<Tile>(width, height, std::move(recipe)))) {
    m_patch.tile->prepare();
}

Picture::Picture(Ref<Picture> whole, Rect part) : m_whole(whole), m_path(whole->m_path) {
    const Rect inside = part.intersection({0, 0, whole->size().width, whole->size().height});
    // Offsets add up, since a patch counts from the corner of its tile: a part at 10 of a part at
    // 20 lies at 30.
    m_patch = {whole->m_patch.tile, whole->m_patch.x + static_cast<int>(inside.x),
               whole->m_patch.y + static_cast<int>(inside.y), static_cast<int>(inside.width),
               static_cast<int>(inside.height)};
}

bool Picture::isOpaque() const {
    if (!m_isOpaque) m_isOpaque = image().isOpaque();
    return *m_isOpaque;
}

Image Picture::image() const {
    const Tile& tile = *m_patch.tile;
    if (!m_whole) return tile.image();
    return tile.image().part(m_patch.x, m_patch.y, m_patch.width, m_patch.height);
}

Tile::Recipe Picture::recipe() const {
    const Tile& tile = *m_patch.tile;
    // Takes the numbers and the tile's recipe along by value, so it doesn't need this picture to
    // live on.
    return [whole = tile.recipe(), x = m_patch.x, y = m_patch.y, width = m_patch.width,
            height = m_patch.height] { return whole().part(x, y, width, height); };
}

Ref<Picture> Picture::find(std::string_view path) {
    if (path.empty()) return nullptr;
    const std::string name(path);
    static long calls = 0;
    if (const auto known = cache().find(name); known != cache().end()) {
        known->second->m_lastWanted = ++calls;
        return known->second;
    }
    const int pages = Atlas::instance().pageCount();
    Ref<Picture> picture = readPicture(path);
    // Going from two pages to three passes. When a picture opens a fourth, it is let go, room is
    // made, and it is read again.
    if (Atlas::instance().pageCount() > std::max(pages, PagesWithoutThrift)) {
        // A new page stays for as long as anything on it does, so what nobody shows makes room first.
        picture = nullptr;
        std::erase_if(cache(), [](const auto& entry) {
            return entry.second.isOnlyOwner() && entry.second->patch().tile->texture().isPage();
        });
        picture = readPicture(path);
    }
    if (!picture) {
        // A miss isn't cached: the next find() looks at the files again.
        logOnce(LogLevel::Warning, "No picture " + name);
        return nullptr;
    }
    picture->m_lastWanted = ++calls;
    picture->m_path = name;
    cache()[name] = picture;
    return picture;
}

bool Picture::exists(std::string_view path) {
    return !path.empty() && (cache().contains(std::string(path)) || Files::exists(path));
}

// Replaces an entry of the same name. Unless someone else holds the picture, the next dropUnused()
// removes it.
void Picture::keep(const std::string& name, Ref<Picture> picture) {
    picture->m_path = name;
    cache()[name] = picture;
}

void Picture::dropUnused() {
    std::erase_if(cache(), [](const auto& entry) { return entry.second.isOnlyOwner(); });
}

void Picture::dropUnusedBeyond(std::size_t bytes) {
    std::size_t sum = 0;
    for (const auto& [name, picture] : cache())
        if (picture.isOnlyOwner()) sum += bytesOf(*picture);
    if (sum <= bytes) return;

    std::vector<Ref<Picture>> spared;
    for (const auto& [name, picture] : cache())
        if (picture.isOnlyOwner() && !picture->m_whole) spared.push_back(picture);
    std::ranges::sort(spared, std::greater(),
                      [](const Ref<Picture>& picture) { return picture->m_lastWanted; });
    sum = 0;
    const auto isBeyond = [&](const Ref<Picture>& picture) { return (sum += bytesOf(*picture)) > bytes; };
    // With 60, 50 and 10 bytes, the last wanted first, and a limit of 100, the second goes beyond
    // it: it and what follows are dropped, even the 10 that would fit. The references still in
    // `spared` make the others count as used in dropUnused().
    spared.erase(std::ranges::find_if(spared, isBeyond), spared.end());
    dropUnused();
}

void Picture::dropAll() {
    cache().clear();
    ++dropped;
}

int Picture::generation() { return dropped; }

void Picture::drop(std::string_view text) {
    std::erase_if(cache(), [&](const auto& entry) { return contains(entry.first, text); });
}

int Picture::cachedCount() { return static_cast<int>(cache().size()); }
