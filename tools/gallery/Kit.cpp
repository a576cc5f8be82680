/*
 * Offers the scene file gallery/kit, with nothing added, as a gallery page.
 */
#include "engine/scene/SceneFile.h"
#include "tools/gallery/Gallery.h"

namespace {

const GalleryPage kit("kit", [] { return SceneFile::load("gallery/kit"); });

}  // namespace
