#pragma once

#include <map>
#include <string>

#include "engine/core/Ref.h"

// A ".sprites" file: names for rectangles of one image. Whatever is missing or broken in the file is logged
// and left out.
class CCHierarchiesSpriteSheet : public Object {
public:
    // In pixels from the top left.
    struct Spr {
        int x = 0, y = 0, w = 0, h = 0;
    };

    explicit CCHierarchiesSpriteSheet(const std::string& path);

    const std::string& getImageName() const { return m_imageName; }
    // As the file says it: the image itself may have been scaled.
    int getImageWidth() const { return m_imageWidth; }
    int getImageHeight() const { return m_imageHeight; }
    const Spr* getSpr(const std::string& name) const;  // Null when there is none.

private:
    std::string m_imageName;
    int m_imageWidth = 0;
    int m_imageHeight = 0;
    std::map<std::string, Spr> m_sprs;
};
