/*
 * Turns a recipe into a cut-out animation of three files: a joined picture, a list of where its
 * pieces lie, and the movements. The recipe's kind picks the function that builds the clip, and
 * both writers then only read it. The files refer to the pictures by name and by index in
 * clip.pictures, so that order ties them together.
 */
#include "Clip.h"

#include <fstream>

#include "Sheet.h"

namespace {

// The places are gathered in the order of the pictures, so places[i] belongs to clip.pictures[i].
// Joining waits until the last picture is added, since the header needs the final size.
void writeSheet(const Clip& clip, const std::string& image, const std::filesystem::path& base) {
    Sheet sheet(clip.sheetWidth);
    std::vector<Sheet::Place> places;
    for (const Picture& picture : clip.pictures) places.push_back(sheet.add(picture.canvas));
    const Canvas joined = sheet.joined();
    joined.savePng(base.string() + ".png");

    std::ofstream file(base.string() + ".sprites");
    file << "<img name=\"" << image << "\" w=\"" << joined.width() << "\" h=\"" << joined.height()
         << "\">\n<definitions>\n";
    for (size_t i = 0; i < places.size(); ++i)
        file << "<spr name=\"" << clip.pictures[i].name << "\" x=\"" << places[i].x << "\" y=\""
             << places[i].y << "\" w=\"" << places[i].width << "\" h=\"" << places[i].height << "\"/>\n";
    file << "</definitions>\n</img>\n";
}

// A pose lasts until the next one begins, the last until the clip ends: poses at frames 0 and 10
// in a clip of 24 frames get 10 and 14. Poses out of order would get negative durations. The last
// is no motion, having nothing to move towards.
void writePose(std::ostream& file, const Clip& clip, const Layer& layer, size_t index) {
    const Pose& pose = layer.poses[index];
    const bool last = index + 1 == layer.poses.size();
    const Point joint = clip.pictures[layer.picture].joint;
    file << "<KeyFrame id=\"" << pose.frame << "\" duration=\""
         << (last ? clip.length() : layer.poses[index + 1].frame) - pose.frame << "\" isMotion=\""
         << (last ? "false" : "true") << "\"><Element symbolIndex=\"" << layer.picture << "\" x=\"" << pose.x
         << "\" y=\"" << pose.y << "\" anchorX=\"" << joint.x << "\" anchorY=\"" << joint.y << "\" scaleX=\""
         << pose.scale << "\" scaleY=\"" << pose.scale * pose.stretch << "\" rotation=\"" << pose.angle
         << "\" skewX=\"" << pose.angle << "\" skewY=\"" << pose.angle
         << "\" depth=\"0\" color_alpha_percent=\"" << pose.alpha << "\" ";
    // Factors of 1 and amounts of 0 leave the colours alone; only the alpha follows the pose.
    for (const char* channel : {"red", "green", "blue"}) file << "color_" << channel << "_percent=\"1\" ";
    for (const char* channel : {"alpha", "red", "green", "blue"})
        file << "color_" << channel << "_amount=\"0\" ";
    file << "/></KeyFrame>\n";
}

void writeAnimation(const Clip& clip, const std::filesystem::path& base) {
    std::ofstream file(base.string() + ".hanims");
    file << "<Hierarchies version=\"1\" frameRate=\"" << clip.framesPerSecond << "\">\n<items>\n";
    for (const Picture& picture : clip.pictures)
        file << "<Item name=\"" << picture.name << "\" left=\"0\" bottom=\"" << picture.canvas.height()
             << "\" dyeingPartItemIndex=\"-1\"/>\n";
    file << "</items>\n<symbols>\n";
    // A pose names its picture by index, so symbol i has to stand for item i.
    for (size_t i = 0; i < clip.pictures.size(); ++i)
        file << "<Symbol name=\"" << clip.pictures[i].name << "\" defaultItemIndex=\"" << i << "\"/>\n";
    file << "</symbols>\n<anims>\n";
    // The end frame is included: a motion from 24 with 12 frames ends at 35.
    for (const Motion& motion : clip.motions)
        file << "<Animation name=\"" << motion.name << "\" startFrameIndex=\"" << motion.start
             << "\" endFrameIndex=\"" << motion.start + motion.length - 1 << "\" loop=\""
             << (motion.loop ? "true" : "false") << "\"/>\n";
    file << "</anims>\n<events>\n";
    for (const auto& [frame, content] : clip.events)
        file << "<Event frameId=\"" << frame << "\" content=\"" << content << "\"/>\n";
    file << "</events>\n<layers>\n";
    for (const Layer& layer : clip.layers) {
        file << "<Layer name=\"" << clip.pictures[layer.picture].name << "\">\n";
        for (size_t i = 0; i < layer.poses.size(); ++i) writePose(file, clip, layer, i);
        file << "</Layer>\n";
    }
    file << "</layers>\n</Hierarchies>\n";
}

}  // namespace

// The extensions are appended as text, so recipe.path comes without one. The returned paths are
// relative to the folder.
std::vector<std::string> makeAnimation(const Recipe& recipe, const std::filesystem::path& folder) {
    const Clip clip = AnimationKinds::find(recipe.kind, "animation kind")(recipe);
    const std::filesystem::path base = folder / recipe.path;
    writeSheet(clip, base.filename().string() + ".png", base);
    writeAnimation(clip, base);
    return {recipe.path + ".png", recipe.path + ".sprites", recipe.path + ".hanims"};
}
