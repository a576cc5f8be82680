/*
 * Puts a grade's frame around a picture, as a tagged child that is made once and then reused, or
 * as the border of a nine-slice.
 */
#include "Classes/Widgets/Cards/Frames.h"

#include "Classes/ModuleBase/Texts/Quality.h"
#include "engine/Sprite.h"

namespace {

constexpr int FrameTag = 7700;
constexpr float FramedSide = 119;

}  // namespace

std::string pathOfFrame(int grade) {
    return "ui/card/frame_" + std::to_string(grade >= 0 && grade <= HighestQuality ? grade : 0) + ".png";
}

void frame(At picture, int grade) {
    Node* holder = picture.node();
    if (!holder) return;
    if (!holder->child(FrameTag)) holder->addChild(make<Sprite>(), 1, FrameTag);
    const Size size = holder->size();
    // The frame grows with the picture: at a width of 92 the scale is 0.77, which makes its 132
    // points about 102.
    picture.child(FrameTag).picture(pathOfFrame(grade)).place(size.middle()).scale(size.width / FramedSide);
}

void showTallFrame(At slice, int grade) {
    if (auto* border = slice.as<NineSlice>()) border->setPicture(Picture::find(pathOfFrame(grade)), {});
}
