#pragma once

#include <string>
#include <string_view>

#include "engine/Geometry.h"
#include "engine/draw/Atlas.h"

// What a sprite shows: a texture, or a part of one. Pictures from files are shared by their path.
class Picture : public Object {
public:
    explicit Picture(Image image);
    // A part of another picture, in its pixels from the top left.
    Picture(Ref<Picture> whole, Rect part);
    ~Picture() override;

    // Null, logged once, when there is no such file or it can't be read.
    static Ref<Picture> find(std::string_view path);
    static bool exists(std::string_view path);
    // Puts a picture made at run time under a name, where find() gives it.
    static void keep(const std::string& name, Ref<Picture> picture);
    // Drops what nobody shows any more.
    static void dropUnused();
    // The same, but those that were wanted last stay, up to so many bytes: reading the pictures of a page
    // takes many frames.
    static void dropUnusedBeyond(std::size_t bytes);
    // The files may have been replaced: from now on all are read anew. What is shown stays as it is.
    static void dropAll();
    static int generation();  // Counts these.
    static int cachedCount();

    Size size() const { return {static_cast<float>(m_patch.width), static_cast<float>(m_patch.height)}; }
    const Patch& patch() const { return m_patch; }
    const std::string& path() const { return m_path; }
    bool isOpaque() const { return m_opaque; }
    Image image() const {
        return m_patch.texture->image().part(m_patch.x, m_patch.y, m_patch.width, m_patch.height);
    }

private:
    Patch m_patch;
    Ref<Picture> m_whole;
    std::string m_path;
    long m_lastWanted = 0;  // Counts the calls of find().
    bool m_shared = false;  // Lies in the atlas.
    bool m_opaque = false;
};
