/*
 * Hangs the strokes of a drawing on a fixed table of bones and poses them, either as loose strokes
 * for one picture or as a clip with a layer for each part. The constructor sorts the strokes into
 * parts and moves each part so that its joint lies at zero. For a given stance, placingOf then
 * climbs from a bone through its parents to find where that joint stands and how far it is turned.
 * Seen from the rear, the strokes are mirrored once at the start, while placings stay unmirrored
 * until posed or addPoses flips their x and angle.
 */
#include "Puppet.h"

#include <algorithm>
#include <stdexcept>

#include "Brush.h"

namespace {

struct Bone {
    const char* name;
    const char* parent;
    // The place in the drawing order from the rear, 0 being the farthest; a bone with a negative
    // number is left out there.
    int rearOrder;
    Point joint, origin;  // of a person: what it turns around, and where its strokes are measured from
    // Null for a bone that has no turn of its own and only follows its parent.
    float Stance::*angle = nullptr;
    float share = 1;  // of that angle
};

constexpr Point hips{0, -46}, neck{0, -104}, brow{0, -148}, shoulder{-21, -92}, farShoulder{21, -92},
    hand{-45, -62}, farHand{45, -62};

// As they lie over each other from the front, the farthest first.
constexpr Bone bones[] = {
    {"shadow", "", 0, {}, {}},
    {"aura", "body", 1, neck, {}},
    {"tail", "body", 13, hips, {}, &Stance::sway},
    {"cape", "body", 9, neck, {}, &Stance::sway, 0.8f},
    {"mane", "head", 12, {0, -180}, brow, &Stance::sway, 0.7f},
    {"hair", "head", 11, neck, brow},
    {"offleg", "", 4, {12, -46}, {12, -46}, &Stance::stride, -1},
    {"leg", "", 5, {-12, -46}, {-12, -46}, &Stance::stride},
    {"offarm", "body", 6, farShoulder, farShoulder, &Stance::offarm},
    {"body", "", 8, hips, {}, &Stance::lean},
    {"head", "body", 10, neck, brow, &Stance::head},
    {"face", "head", -1, neck, brow},
    {"wince", "head", -1, neck, brow},
    {"crown", "head", 14, neck, brow},
    {"prop", "offarm", 2, farHand, farHand},
    {"weapon", "arm", 3, hand, hand},
    {"arm", "body", 7, shoulder, shoulder, &Stance::arm},
};

// A weapon at rest leans away from the face.
constexpr float weaponTilt = -14;

// The reference points into the table itself, so the constructor can turn its address into an
// index.
const Bone& boneOf(const std::string& name) {
    const auto found = std::ranges::find(bones, name, &Bone::name);
    if (found == std::end(bones)) throw std::runtime_error("There is no bone \"" + name + '"');
    return *found;
}

bool isShown(const std::string& bone, const Stance& stance) {
    return bone != (stance.winces ? "face" : "wince");
}

// Time, tilt and winces are not blended but stay those of `from`, which is why addPoses passes the
// frame separately.
Stance between(Stance from, const Stance& to, float part) {
    for (const auto value :
         {&Stance::x, &Stance::y, &Stance::lean, &Stance::head, &Stance::arm, &Stance::weapon,
          &Stance::offarm, &Stance::prop, &Stance::stride, &Stance::sway, &Stance::tall})
        from.*value = std::lerp(from.*value, to.*value, part);
    return from;
}

void broaden(Stroke& stroke, float build) {
    for (Contour& contour : stroke.contours)
        for (Point& point : contour.points) point.x *= build;
}

}  // namespace

Puppet::Puppet(Drawing drawing, Stroke::Side side)
    : m_drawing(std::move(drawing)), m_isMirrored(side == Stroke::Side::Rear) {
    // One part for each bone, in the table's order, so that the index of a bone is also the index
    // of its part while the strokes are handed out.
    for (const Bone& bone : bones) m_parts.push_back({bone.name, {}});
    for (Stroke stroke : m_drawing.strokes) {
        const Bone& bone = boneOf(stroke.bone);
        if ((stroke.side != Stroke::Side::Both && stroke.side != side) ||
            (m_isMirrored && bone.rearOrder < 0))
            continue;
        // A beast is drawn all in one frame of reference.
        const Point origin = isPerson() ? bone.origin : Point{},
                    joint = isPerson() ? bone.joint : jointOf(bone.name);
        stroke.place({{origin.x - joint.x, origin.y - joint.y}});
        // Comes after the move to the joint, because x is multiplied as measured from there.
        if (stroke.bone == "body" || stroke.bone == "cape") broaden(stroke, m_drawing.number("build", 1));
        if (m_isMirrored) stroke.place({.scale = -1});
        m_parts[&bone - bones].strokes.push_back(std::move(stroke));
    }
    // Has to wait until all strokes are handed out, since erasing shifts the parts away from their
    // bones' indices.
    std::erase_if(m_parts, [](const Part& part) { return part.strokes.empty(); });
    if (m_isMirrored)
        std::ranges::sort(m_parts, {}, [](const Part& part) { return boneOf(part.bone).rearOrder; });
}

Point Puppet::jointOf(const std::string& name) const {
    if (const auto own = m_drawing.joints.find(name); own != m_drawing.joints.end()) return own->second;
    const Bone& bone = boneOf(name);
    if (!isPerson()) return *bone.parent ? jointOf(bone.parent) : Point{};
    // The shift is limited to that of the shoulders, so an arm keeps its length: at build 1.2 the
    // shoulder goes from -21 to -25.2 and the hand from -45 to -49.2, both by 4.2.
    const float broader =
        (m_drawing.number("build", 1) - 1) * std::clamp(bone.joint.x, shoulder.x, farShoulder.x);
    return {bone.joint.x + broader, bone.joint.y};
}

Placing Puppet::placingOf(const std::string& name, const Stance& stance) const {
    const Bone& bone = boneOf(name);
    const Point joint = jointOf(name);
    // A beast without a neck has its face on the body.
    const bool turns = bone.angle && (isPerson() || m_drawing.joints.contains(name));
    // Bones can share one value: at stride 20 the leg turns by 20 and the offleg by -20.
    const float angle = turns ? stance.*bone.angle * bone.share : 0;
    // Up is negative: at y = 6 the body sinks by 6 and the legs stay, at y = -20 both rise by 20.
    if (!*bone.parent) {
        // Feet stay on the ground while the body sinks, and the shadow while it jumps.
        const float y = name == "shadow" ? 0 : name == "body" ? stance.y : std::min(0.f, stance.y);
        return {{joint.x + stance.x, joint.y + y}, 1, angle};
    }
    const Point parentJoint = jointOf(bone.parent);
    Placing placing = placingOf(bone.parent, stance) *
                      Placing{{joint.x - parentJoint.x, joint.y - parentJoint.y}, 1, angle};
    // The hand decides where a held thing is, but its angle comes from the stance alone, whatever
    // the arm and body add up to.
    if (name == "weapon") placing.degrees = stance.weapon + weaponTilt;
    if (name == "prop") placing.degrees = stance.prop;
    return placing;
}

std::vector<Stroke> Puppet::posed(const Stance& stance) const {
    std::vector<Stroke> all;
    for (const auto& [bone, strokes] : m_parts) {
        if (bone == "shadow" || !isShown(bone, stance)) continue;
        Placing placing = Placing{.degrees = stance.tilt} * placingOf(bone, stance);
        if (m_isMirrored) placing = {{-placing.at.x, placing.at.y}, 1, -placing.degrees};
        for (const Stroke& stroke : strokes) all.emplace_back(stroke).place(placing);
    }
    return all;
}

void Puppet::addPoses(Layer& layer, const std::string& bone, const Gait& gait, int start, float scale) const {
    auto frameOf = [&](const Stance& stance) { return int(std::lround(stance.time * (gait.frames - 1))); };
    auto add = [&](const Stance& stance, int frame) {
        const Placing placing = placingOf(bone, stance);
        // A squeezed figure grows broader: tall 0.8 gives broad 1.1. Scale times stretch comes to
        // `tall` again, so the height follows it exactly.
        const float side = m_isMirrored ? -1 : 1, broad = 1.5f - stance.tall / 2;
        layer.poses.push_back({.frame = start + frame,
                               .x = placing.at.x * scale * side * broad,
                               .y = placing.at.y * scale * stance.tall,
                               .angle = placing.degrees * side,
                               .scale = broad,
                               .alpha = isShown(bone, stance) ? 1.f : 0,
                               .stretch = stance.tall / broad});
    };
    const bool isHeld = bone == "weapon" || bone == "prop";
    for (size_t i = 0; i + 1 < gait.stances.size(); ++i) {
        const Stance &from = gait.stances[i], &to = gait.stances[i + 1];
        const int first = frameOf(from), frames = frameOf(to) - first;
        add(from, first);
        // Between two poses a part goes straight, but what a swinging hand holds must follow its arc, and so
        // must all of a body that rolls.
        const float swing = std::max(std::abs(to.arm - from.arm), std::abs(to.offarm - from.offarm));
        // A step of one frame has nothing in between, so the division by frames - 1 is never
        // reached with zero.
        if (std::max(isHeld ? swing : 0, std::abs(to.lean - from.lean)) > 45)
            for (int step = 1; step < frames; ++step)
                add(between(from, to, step / (frames - 1.f)), first + step);
    }
    add(gait.stances.back(), gait.frames - 1);
}

Clip Puppet::animated(std::span<const Gait> gaits, float scale, float detail) const {
    Clip clip;
    if (detail > 1) clip.sheetWidth = 1024;
    for (const Gait& gait : gaits) {
        // The event is placed before the motion is added, while the clip's length is still the
        // start of this gait: from 20 with 11 frames it falls on 25.
        if (gait.name.starts_with("attack") || gait.name == "skill")
            clip.events.emplace_back(clip.length() + gait.frames / 2, "be_atk");
        clip.motions.push_back({gait.name, clip.length(), gait.frames, gait.loops});
    }
    // Layers go from the nearest to the farthest, the reverse of m_parts.
    for (auto part = m_parts.rbegin(); part != m_parts.rend(); ++part) {
        Layer& layer = clip.layers.emplace_back(Layer{clip.pictures.size(), {}});
        // The game finds a figure's feet by the picture "1/shadow".
        clip.pictures.push_back(cutOut("1/" + part->bone, part->strokes, scale * detail));
        for (size_t i = 0; i < gaits.size(); ++i)
            addPoses(layer, part->bone, gaits[i], clip.motions[i].start, scale);
        // The pictures were cut out larger by `detail`, so the poses shrink them back; x and y
        // were never enlarged.
        for (Pose& pose : layer.poses) pose.scale /= detail;
    }
    return clip;
}
