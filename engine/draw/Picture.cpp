#include "engine/draw/Picture.h"

#include <algorithm>
#include <unordered_map>

#include "engine/core/Files.h"
#include "engine/core/Log.h"

namespace {

int dropped = 0;

std::unordered_map<std::string, Ref<Picture>>& cache() {
    Atlas::instance();  // Made first, so that it goes last: pictures give their places back.
    static std::unordered_map<std::string, Ref<Picture>> pictures;
    return pictures;
}

}  // namespace

Picture::Picture(Image image) : m_opaque(image.isOpaque()) {
    if (Atlas::takes(image.width, image.height)) m_patch = Atlas::instance().add(image);
    m_shared = m_patch.texture != nullptr;
    if (m_shared) return;
    m_patch = {.width = image.width, .height = image.height};
    m_patch.texture = make<Texture>(std::move(image));
}

Picture::Picture(Ref<Picture> whole, Rect part)
    : m_whole(whole), m_path(whole->m_path), m_opaque(whole->m_opaque) {
    const Rect inside = part.intersection({0, 0, whole->size().width, whole->size().height});
    m_patch = {whole->m_patch.texture, whole->m_patch.x + static_cast<int>(inside.x),
               whole->m_patch.y + static_cast<int>(inside.y), static_cast<int>(inside.width),
               static_cast<int>(inside.height)};
}

Picture::~Picture() {
    if (m_shared) Atlas::instance().release(m_patch);
}

Ref<Picture> Picture::find(std::string_view path) {
    if (path.empty()) return nullptr;
    const std::string name(path);
    static long calls = 0;
    if (const auto known = cache().find(name); known != cache().end()) {
        known->second->m_lastWanted = ++calls;
        return known->second;
    }
    auto image = Image::load(path);
    if (!image) {
        logOnce(LogLevel::Warning, "No picture " + name);
        return nullptr;
    }
    Ref<Picture> picture = make<Picture>(std::move(*image));
    picture->m_lastWanted = ++calls;
    picture->m_path = name;
    cache()[name] = picture;
    return picture;
}

bool Picture::exists(std::string_view path) {
    return !path.empty() && (cache().contains(std::string(path)) || Files::exists(path));
}

void Picture::keep(const std::string& name, Ref<Picture> picture) {
    picture->m_path = name;
    cache()[name] = picture;
}

void Picture::dropUnused() {
    std::erase_if(cache(), [](const auto& entry) { return entry.second.isOnlyOwner(); });
}

void Picture::dropUnusedBeyond(std::size_t bytes) {
    std::vector<Ref<Picture>> spared;
    for (const auto& [name, picture] : cache())
        if (picture.isOnlyOwner() && !picture->m_whole) spared.push_back(picture);
    std::ranges::sort(spared, std::greater(),
                      [](const Ref<Picture>& picture) { return picture->m_lastWanted; });
    std::size_t sum = 0;
    const auto isBeyond = [&](const Ref<Picture>& picture) {
        return (sum += sizeof(std::uint32_t) * picture->m_patch.width * picture->m_patch.height) > bytes;
    };
    spared.erase(std::ranges::find_if(spared, isBeyond), spared.end());
    dropUnused();
}

void Picture::dropAll() {
    cache().clear();
    ++dropped;
}

int Picture::generation() { return dropped; }

int Picture::cachedCount() { return static_cast<int>(cache().size()); }
