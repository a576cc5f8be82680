/*
 * Turns the XML of a sheet into a map from full names to rectangles. The constructor reads the
 * image's own entry first, then walks the definitions below it folder by folder, and getSpr only
 * looks things up in the finished map. An image entry that lacks an attribute leaves the map
 * empty.
 */
#include "libs/CCHierarchiesSprite/CCHierarchiesSpriteSheet.h"

#include <string_view>

#include "libs/CCHierarchiesSprite/Xml.h"

namespace {

using Sprs = std::map<std::string, CCHierarchiesSpriteSheet::Spr>;

// A rectangle's key is the names of all folders around it and its own, one after the other.
void readFolder(const XmlNode& folder, const std::string& path, Sprs& sprs) {
    for (const XmlNode* node = folder.first_node(); node; node = node->next_sibling()) {
        const std::string_view kind(node->name(), node->name_size());
        if (kind != "spr" && kind != "dir") continue;
        XmlEntry entry(*node, " at path:" + path);
        std::string name;
        entry.read("name", name);
        if (kind == "spr") {
            CCHierarchiesSpriteSheet::Spr spr;
            entry.read("x", spr.x).read("y", spr.y).read("w", spr.w).read("h", spr.h);
            // No separator is put between the names: "c" in folder "b" in folder "a" gets the key
            // "abc". If two rectangles end up with the same key, emplace keeps the first.
            if (entry.isComplete()) sprs.emplace(path + name, spr);
        } else if (entry.isComplete()) {
            readFolder(*node, path + name, sprs);
        }
        // A broken entry ends its own folder only: the siblings after it are dropped, while the
        // caller goes on with its next folder.
        if (!entry.isComplete()) return;
    }
}

}  // namespace

CCHierarchiesSpriteSheet::CCHierarchiesSpriteSheet(const std::string& path) {
    const XmlFile file(path);
    const XmlNode* image = file.find("img");
    if (!image) return;
    XmlEntry entry(*image);
    entry.read("name", m_imageName).read("w", m_imageWidth).read("h", m_imageHeight);
    if (!entry.isComplete()) return;
    if (const XmlNode* definitions = file.find("definitions", image)) readFolder(*definitions, "", m_sprs);
}

const CCHierarchiesSpriteSheet::Spr* CCHierarchiesSpriteSheet::getSpr(const std::string& name) const {
    const auto spr = m_sprs.find(name);
    return spr == m_sprs.end() ? nullptr : &spr->second;
}
