#pragma once

#include <algorithm>
#include <filesystem>
#include <random>

#include "Classes/ViewBase/VScene.h"
#include "engine/core/Files.h"
#include "engine/draw/Picture.h"

// Leaves the atlas as hours of play would at the worst: every picture of the interface was shown, in no
// order, on pages of forty, and what is read next goes into the gaps.
inline void ageTheAtlas() {
    namespace fs = std::filesystem;
    const fs::path images = fs::path(Files::fullPath("language.json")).parent_path() / "images";
    std::vector<std::string> names;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(images))
        if (entry.path().extension() == ".png") names.push_back(entry.path().lexically_relative(images));
    std::ranges::sort(names);
    std::ranges::shuffle(names, std::mt19937(1));
    VScene::dropKeptPages();
    for (std::size_t i = 0; i < names.size(); ++i) {
        Picture::find(names[i]);
        if (i % 40 == 0) Picture::dropUnusedBeyond(16 << 20);
    }
}
