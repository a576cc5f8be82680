/*
 * Finds the picture of a hero in a given pose by looking in subfolders beside the card's own file.
 * If a pose has no picture, a related pose is tried, and so on until Standing, which falls back to
 * the card itself. The image functions build on that path, while the backdrop and the close-up
 * folder use the same lookup without such a chain of poses.
 */
#include "Classes/Widgets/Heroes/HeroPoses.h"

#include <filesystem>

#include "Classes/Modules/Heroes/Character/Model/HeroTypes.h"
#include "engine/core/Files.h"
#include "engine/core/Text.h"

namespace HeroPoses {

namespace {

constexpr Size CardSize{512, 512};

// In the order of the poses.
constexpr struct {
    const char* folder;
    // What to try when the folder lacks the hero. Every chain must end at Standing, where the
    // search stops: Cheering goes to Leaping and then to Standing. A circle would recurse without
    // end.
    Pose otherwise;
} poseFolders[] = {{"standing", Standing}, {"talking", Standing},  {"exclaiming", Talking},
                   {"wondering", Talking}, {"pointing", Talking},  {"cheering", Leaping},
                   {"leaping", Standing},  {"striking", Standing}, {"grand", Standing},
                   {"grand", Leaping}};

// The file of the same name in a subfolder, or nothing. It counts only beside the very file that the client
// would read: a download lies elsewhere, and may show somebody else.
std::string variantOf(const std::string& path, const std::string& subfolder) {
    const auto below = [&](const std::filesystem::path& file) {
        return (file.parent_path() / subfolder / file.filename()).string();
    };
    const std::string found = Files::fullPath(path), variant = below(path);
    // Both full paths must lie in the same tree. If the card is found in one root and the variant
    // in another, the variant is refused.
    return !found.empty() && Files::fullPath(variant) == below(found) ? variant : "";
}

}  // namespace

Pose ofLine(std::string_view text) {
    // The ending is looked at first, so "什么！？" is Wondering although it holds an exclamation mark.
    if (text.ends_with("？") || text.ends_with("……")) return Wondering;
    return contains(text, "！") ? Exclaiming : Talking;
}

std::string pathInPlaceOf(const std::string& cardPath, Pose pose) {
    const std::string path = variantOf(cardPath, std::string("poses/") + poseFolders[pose].folder);
    if (!path.empty()) return path;
    return pose == Standing ? cardPath : pathInPlaceOf(cardPath, poseFolders[pose].otherwise);
}

Ref<Sprite> imageInPlaceOf(const std::string& cardPath, Pose pose) {
    const std::string path = pathInPlaceOf(cardPath, pose);
    const Ref<Sprite> image = Sprite::create(path);
    // A pose may have more pixels than the card, so it is brought to the card's measure. The card
    // itself keeps its own size.
    if (path != cardPath) image->setSize(CardSize);
    return image;
}

Ref<Sprite> imageOf(std::string_view id, Pose pose) {
    return imageInPlaceOf(HeroTypes::pathImgOfId(id), pose);
}

Ref<Sprite> placeOf(std::string_view id) {
    const std::string path = variantOf(HeroTypes::pathImgOfId(id), "poses/place");
    return path.empty() ? nullptr : Sprite::create(path);
}

void show(Sprite* sprite, std::string_view id, Pose pose) {
    if (sprite) sprite->setPictureOf(*imageOf(id, pose));
}

std::string folderOfCloseUp(const std::string& model) {
    const std::string folder = "download/animates/hero/";
    // The model's picture stands for the whole figure: if it lies in "close", that folder is
    // taken.
    return variantOf(folder + model + ".png", "close").empty() ? folder : folder + "close/";
}

}  // namespace HeroPoses
