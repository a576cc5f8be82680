#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/Geometry.h"
#include "engine/draw/Tile.h"

// What a sprite shows: a tile, or a part of one. Pictures from files are shared by their path. They know
// their size at once; their pixels are decoded by a worker, and needed only when they are painted.
class Picture : public Object {
public:
    explicit Picture(Image image);
    Picture(int width, int height, Tile::Recipe recipe);
    // A part of another picture, in its pixels from the top left.
    Picture(Ref<Picture> whole, Rect part);

    // Null, logged once, when there is no such file or it can't be read.
    static Ref<Picture> find(std::string_view path);
    static bool exists(std::string_view path);
    // Puts a picture made at run time under a name, where find() gives it.
    static void keep(const std::string& name, Ref<Picture> picture);
    // Drops what nobody shows any more.
    static void dropUnused();
    // The same, but those that were wanted last stay, up to so many bytes. The director sees to it.
    static void dropUnusedBeyond(std::size_t bytes);
    // The files may have been replaced: from now on all are read anew. What is shown stays as it is.
    static void dropAll();
    static int generation();  // Counts these.
    // As dropAll(), but only those with this in their paths.
    static void drop(std::string_view text);
    static int cachedCount();

    Size size() const { return {static_cast<float>(m_patch.width), static_cast<float>(m_patch.height)}; }
    const Patch& patch() const { return m_patch; }
    const std::string& path() const { return m_path; }
    bool isOpaque() const;
    // Waits for the pixels, or decodes them again. What is only to be shown is better made from the recipe.
    Image image() const;
    Tile::Recipe recipe() const;

private:
    Patch m_patch;
    Ref<Picture> m_whole;
    std::string m_path;
    long m_lastWanted = 0;  // Counts the calls of find().
    mutable std::optional<bool> m_isOpaque;
};
