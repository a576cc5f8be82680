#pragma once

#include <string>
#include <string_view>

#include "engine/Sprite.h"

// Further pictures of a hero, for where it is shown large: in other stances than on its card, and with pixels
// enough for a large window. They came with the client. A hero who has none, or whose card has been replaced
// by a download, shows the card.
namespace HeroPoses {

enum Pose {
    Standing,
    Talking,
    Exclaiming,
    Wondering,
    Pointing,
    Cheering,
    Leaping,
    Striking,
    Posing,
    Appearing
};

// The pose in which a line is spoken, by its punctuation.
Pose ofLine(std::string_view text);

// As large as the card, whatever its pixels. Never null.
Ref<Sprite> imageOf(std::string_view id, Pose pose = Standing);
Ref<Sprite> imageInPlaceOf(const std::string& cardPath, Pose pose);
// Does nothing without a sprite.
void show(Sprite* sprite, std::string_view id, Pose pose = Standing);

// What lies behind the large picture of a dear hero, or null.
Ref<Sprite> placeOf(std::string_view id);

std::string pathInPlaceOf(const std::string& cardPath, Pose pose);
// The folder of the figure for close-ups, which knows only "idle" and "holdsk"; else that of the usual one.
std::string folderOfCloseUp(const std::string& model);

}  // namespace HeroPoses
