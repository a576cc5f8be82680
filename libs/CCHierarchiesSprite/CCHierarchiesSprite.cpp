/*
 * Shows one frame of a cut-out animation as textured quads and swaps in the real files once they
 * have been fetched. load() gathers sheet, animation, frame geometry and picture from their caches
 * into a Model. show() installs that Model and derives a slot per symbol and a texture piece per
 * item. displayFrameAtIndex() tells the frame's event, gets the geometry from frameAt() and has
 * updateUnCachedDataInFrame() turn it into the vertices that draw() hands to the canvas. The
 * geometry sits in an object that sprites of the same animation share, so m_shown points into the
 * Model and must never outlive it.
 */
#include "libs/CCHierarchiesSprite/CCHierarchiesSprite.h"

#include <array>
#include <utility>

#include "engine/Director.h"
#include "engine/Notifications.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/time/Actions.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesAnimate.h"

namespace {

// Serves both as the name of the news that is listened for and as the name of the timer that it
// starts.
constexpr const char* Update = "SPRITE_UPDATE";
constexpr double UnpackingSeconds = 1.1;  // From the news of a package until its files can be read.

// Multiplies two values of 0 to 255 as if they were shares of 1, rounding down: 255 leaves the
// other unchanged, and 128 with 128 gives 64.
std::uint8_t product(int a, int b) { return static_cast<std::uint8_t>(a * b / 255); }
Color product(Color a, Color b) { return {product(a.r, b.r), product(a.g, b.g), product(a.b, b.b)}; }

// What was read of an animation stays for as long as its picture does, and so shares that cache's limits.
struct KeptFiles {
    // Weak, so that an entry doesn't keep the picture alive; load() sweeps out the entries whose
    // picture is gone.
    Weak<Picture> picture;
    std::array<Ref<Object>, 3> parsed;
};

// Keyed by the animation file alone: loading the same animation with another image replaces the
// entry.
std::unordered_map<std::string, KeptFiles>& keptFiles() {
    static std::unordered_map<std::string, KeptFiles> byAnimationFile;
    return byAnimationFile;
}

// Bundles several references into one handle, so that a caller holds or releases them together.
struct Held : Object {
    std::vector<Ref<Object>> things;
};

// Null when the sheet's image name gives no usable path below the folder, which is logged, or when
// the picture itself isn't found.
Ref<Picture> pictureOf(const CCHierarchiesSpriteSheet& sheet, const std::string& file,
                       const std::string& folder) {
    const auto image = Files::safePath(folder, sheet.getImageName());
    if (!image) logWarning("%s names no image that could be shown", file.c_str());
    return image ? Picture::find(*image) : nullptr;
}

}  // namespace

std::function<void(const std::string&)> CCHierarchiesSprite::onMissing;

bool CCHierarchiesSprite::Paths::exist() const {
    // What is in use needs no look at the disk.
    const auto* known = CCHierarchiesSpriteAnimationCache::get(animation);
    // An animation without symbols is what remains of a file that couldn't be parsed; it doesn't
    // count as known, so the disk is asked again.
    if (known && known->getSymbolCount() > 0 && CCHierarchiesSpriteSheetCache::get(sheet)) return true;
    return Files::exists(sheet) && Files::exists(animation);
}

Ref<CCHierarchiesSprite> CCHierarchiesSprite::create(const std::string& folder, const std::string& name) {
    // The parts are joined without a separator, so the folder has to end in a slash: "a/" and "b"
    // give "a/b.sprites". The folder is also where the image is looked for.
    return create(folder + name + ".sprites", folder + name + ".hanims", nullptr, folder);
}

Ref<CCHierarchiesSprite> CCHierarchiesSprite::create(const std::string& sheetFile,
                                                     const std::string& animationFile, Delegate* delegate,
                                                     const std::string& imageDirectory) {
    const Paths paths{sheetFile, animationFile, imageDirectory};
    const bool exist = paths.exist();
    if (!exist) logOnce(LogLevel::Warning, "sheetFileName " + sheetFile + " file not exist!");
    const std::string placeholder = "images/default/loading_p_f";
    auto model =
        load(exist ? paths : Paths{placeholder + ".sprites", placeholder + ".hanims", "images/default/"});
    if (!model) return nullptr;
    Ref<CCHierarchiesSprite> sprite =
        make<CCHierarchiesSprite>(std::move(*model), exist ? delegate : nullptr);
    // Comes after construction, because the sprite itself has to listen. It already shows the
    // placeholder by then.
    if (!exist) sprite->waitFor(paths);
    return sprite;
}

// Sprites on show keep the references in their Model, which this doesn't touch.
void CCHierarchiesSprite::drop(std::string_view text) {
    Picture::drop(text);
    CCHierarchiesSpriteSheetCache::drop(text);
    CCHierarchiesSpriteAnimationCache::drop(text);
    CCHierarchiesSpriteRuntimeAnimationCache::drop(text);
}

Ref<Object> CCHierarchiesSprite::read(const std::string& folder, const std::string& name) {
    const Paths paths{folder + name + ".sprites", folder + name + ".hanims", folder};
    if (!paths.exist()) return nullptr;
    const Ref<Held> files = make<Held>();
    files->things = {CCHierarchiesSpriteSheetCache::prepare(paths.sheet),
                     CCHierarchiesSpriteAnimationCache::prepare(paths.animation),
                     CCHierarchiesSpriteRuntimeAnimationCache::add(paths.animation)};
    return files;
}

Ref<Object> CCHierarchiesSprite::prepare(const std::string& folder, const std::string& name) {
    const Ref<Object> files = read(folder, name);
    if (!files) return nullptr;
    const std::string sheet = folder + name + ".sprites";
    const Ref<Held> all = make<Held>();
    // The sheet is asked for by path again, now to learn its image's name. If the image can't be
    // found a null is held in its place, and the result is still not null.
    all->things = {files, pictureOf(*CCHierarchiesSpriteSheetCache::add(sheet), sheet, folder)};
    return all;
}

// Needs a Model as load() returns it: show() uses sheet, animation, frames and picture without
// checking them.
CCHierarchiesSprite::CCHierarchiesSprite(Model model, Delegate* delegate) : m_delegate(delegate) {
    show(std::move(model));
}

std::optional<CCHierarchiesSprite::Model> CCHierarchiesSprite::load(const Paths& paths) {
    // Without this sweep the parsed files of pictures that are gone would be held for ever, since
    // nothing else removes entries.
    std::erase_if(keptFiles(), [](const auto& entry) { return !entry.second.picture; });
    Model model{.sheetFile = paths.sheet,
                .animationFile = paths.animation,
                .sheet = CCHierarchiesSpriteSheetCache::add(paths.sheet)};
    model.picture = pictureOf(*model.sheet, paths.sheet, paths.imageDirectory);
    // Checked before the animation is asked for, so an unreadable image ends the work early and
    // leaves no entry behind.
    if (!model.picture) return std::nullopt;
    model.animation = CCHierarchiesSpriteAnimationCache::add(paths.animation);
    model.frames = CCHierarchiesSpriteRuntimeAnimationCache::add(paths.animation);
    if (model.animation->getSymbolCount() > 0)  // One that is broken may be fetched anew.
        keptFiles()[paths.animation] = {model.picture, {model.sheet, model.animation, model.frames}};
    return model;
}

bool CCHierarchiesSprite::setSpriteFile(const std::string& sheetFile, const std::string& animationFile,
                                        const std::string& imageDirectory) {
    // Everything is loaded before anything of the sprite changes; that is what lets a failure
    // leave the old files, and a running wait, as they were.
    auto model = load({sheetFile, animationFile, imageDirectory});
    if (!model) return false;
    m_waiting = nullptr;
    show(std::move(*model));
    return true;
}

void CCHierarchiesSprite::show(Model model) {
    // It points into the frames of the old Model, which the next line may release.
    m_shown = nullptr;
    m_model = std::move(model);
    const CCHierarchiesSpriteAnimation& animation = *m_model.animation;
    // Slots follow the order of the symbols, so a symbol's index is also its slot's index.
    // Pictures and dyes chosen for the files before are lost here.
    m_avatars.clear();
    for (int i = 0; i < animation.getSymbolCount(); ++i)
        m_avatars.push_back({animation.getSymbolByIndex(i)->defaultItemIndex, {}});

    // The image may have been scaled since the sheet was written.
    const Patch& patch = m_model.picture->patch();
    // Turns sheet pixels into shares of the texture. With a patch 0.5 wide and a sheet written for
    // 1024 pixels, a part at x = 256 begins 0.125 right of the patch's left edge. The lower bound
    // of 1 avoids a division by zero.
    const float toU = static_cast<float>(patch.width) / std::max(1, m_model.sheet->getImageWidth());
    const float toV = static_cast<float>(patch.height) / std::max(1, m_model.sheet->getImageHeight());
    // One piece per item, with the same index. An item that the sheet lacks keeps a width of 0, by
    // which updateUnCachedDataInFrame() knows to skip it.
    m_pieces.assign(animation.getItemCount(), {});
    for (int i = 0; i < animation.getItemCount(); ++i)
        if (const auto* spr = m_model.sheet->getSpr(animation.getItemByIndex(i)->name))
            m_pieces[i] = {patch.x + spr->x * toU, patch.y + spr->y * toV, spr->w * toU, spr->h * toV};
    // Otherwise a sprite that stood at frame 0 would take the new frame 0 for the one already
    // shown and return early.
    m_frame = NoFrame;
    displayFrameAtIndex(0);
}

void CCHierarchiesSprite::waitFor(Paths paths) {
    m_requested = std::move(paths);
    // The subscription and the timer hang on this object instead of on the sprite, so
    // setSpriteFile() ends both by letting go of it.
    m_waiting = make<Object>();
    Notifications::observe(m_waiting, Update, [this](const std::string& text) { onRecvMsg(text); });
    // Called last, so that news which come during the call already find a listener.
    if (onMissing) onMissing(m_requested.sheet);
}

// The text is looked for anywhere in the path of the sheet: "heroes" fits
// "images/heroes/a.sprites". An empty text fits every path.
void CCHierarchiesSprite::onRecvMsg(const std::string& text) {
    Scheduler& scheduler = Director::instance().scheduler();
    // Further news don't put it off.
    if (m_requested.sheet.find(text) == std::string::npos || scheduler.hasTimer(*m_waiting, Update)) return;
    scheduler.start(*m_waiting, {.name = Update, .interval = UnpackingSeconds, .times = 1},
                    [this](double) { onWaitRefresh(); });
}

void CCHierarchiesSprite::onWaitRefresh() {
    // The news may have been of another package with a similar name: then it waits on.
    if (m_requested.exist())
        setSpriteFile(m_requested.sheet, m_requested.animation, m_requested.imageDirectory);
}

Action* CCHierarchiesSprite::play(const std::string& animation, Playing how) {
    // Happens even if the new animation turns out not to exist.
    stop(m_playing);
    const Ref<CCHierarchiesAnimate> animate = CCHierarchiesAnimate::create(animation, getAnimation());
    // The speed is set on the animation alone; the pause is a step of its own and keeps its
    // length.
    if (animate) animate->setSpeed(how.speed);
    // Without an animation a loop would have nothing to repeat. A single round with a follow-up
    // still runs its pause and the follow-up, so a caller who counts on being called isn't left
    // waiting.
    if (!animate && (how.loops || !how.then)) return nullptr;
    const act::Step rest = how.pause > 0 ? act::wait(how.pause) : nullptr;
    // A loop has no last round, so its follow-up is dropped.
    const act::Step end = how.then && !how.loops ? act::call(std::move(how.then)) : nullptr;
    const act::Step round = act::sequence({animate, rest, end});
    const act::Step whole = how.loops ? act::forever(round) : round;
    // Held weakly, so an action that has ended leaves nothing here for the next play() to stop.
    m_playing = whole;
    return run(whole);
}

void CCHierarchiesSprite::tellEvent(int frame) {
    // What a listener changes here may show the frame anew, but tells no further event.
    if (!m_delegate || m_telling) return;
    const auto* event = m_model.animation->getEventByFrameId(frame);
    if (!event) return;
    // Copied, because the listener may call setSpriteFile() and so release the animation that owns
    // the event.
    const std::string content = event->content;
    m_telling = true;
    m_delegate->onEventContent(this, content);
    m_telling = false;
}

bool CCHierarchiesSprite::displayFrameAtIndex(int frame) {
    if (frame == m_frame) return true;
    const Ref<CCHierarchiesSprite> keep(this);  // The listener may drop it.
    // Comes before the lookup, as the listener may exchange files or pictures and the frame must
    // be taken from what is there afterwards. So the event is told even if the frame then proves
    // missing.
    tellEvent(frame);
    const Frames::Frame* shown = frameAt(frame);
    if (!shown) return false;
    m_frame = frame;
    m_shown = shown;
    // So that the position stays the animation's origin.
    const Rect& box = shown->box;
    // The box is measured from the animation's origin. A box from x = -30 with a width of 120
    // gives an anchor of 0.25, which is where the origin lies in it. An empty side would divide by
    // zero and gets 0.
    setAnchor({box.width > 0 ? -box.x / box.width : 0, box.height > 0 ? -box.y / box.height : 0});
    setSize(box.size());
    updateUnCachedDataInFrame();
    return true;
}

// The frame number is cleared before the call, or displayFrameAtIndex() would see the same frame
// and do nothing. If no frame was shown, NoFrame meets NoFrame and nothing happens.
bool CCHierarchiesSprite::freshCurrentFrame() { return displayFrameAtIndex(std::exchange(m_frame, NoFrame)); }

const CCHierarchiesSpriteFrames::Frame* CCHierarchiesSprite::frameAt(int index) {
    // Frames are built when first shown and then kept. m_shown holds pointers to the entries, so
    // the container must not move them when others are added.
    auto& shown = m_model.frames->shown;
    if (const auto known = shown.find(index); known != shown.end()) return &known->second;
    if (!m_model.animation->hasFrame(index)) {
        logOnce(LogLevel::Warning, "<CCHierarchiesSprite> [" + getAnimationName() +
                                       "] no elements at frame " + std::to_string(index));
        return nullptr;
    }
    // A frame within range but without elements is kept too, with an empty box and no quads.
    Frames::Frame& frame = shown[index];
    for (const Element& element : m_model.animation->getFrameElementsAtIndex(index)) {
        const Item* item = itemOf(element.symbolIndex);
        // The dye part follows its picture and is therefore drawn over it. An item without such a
        // part leads to a null item here, which addQuad() ignores.
        addQuad(frame, element, item, false);
        if (item) addQuad(frame, element, m_model.animation->getItemByIndex(item->dyeingPartItemIndex), true);
    }
    return &frame;
}

// What a slot shows now; null when the files don't fit together.
const CCHierarchiesSpriteAnimation::Item* CCHierarchiesSprite::itemOf(int symbol) const {
    // Checked first because m_avatars has exactly one entry per symbol; another index would reach
    // beyond it.
    const bool exists = m_model.animation->getSymbolByIndex(symbol);
    return exists ? m_model.animation->getItemByIndex(m_avatars[symbol].item) : nullptr;
}

void CCHierarchiesSprite::addQuad(Frames::Frame& frame, const Element& element, const Item* item,
                                  bool isDye) const {
    const auto* spr = item ? m_model.sheet->getSpr(item->name) : nullptr;
    if (!spr) return;
    const Transform place = element.transform(*item);
    const float w = static_cast<float>(spr->w), h = static_cast<float>(spr->h);
    const Rect box = place * Rect{0, 0, w, h};
    // The first quad sets the box. Joined to an empty box at (0, 0), it would stretch the frame to
    // the origin.
    if (frame.quads.empty()) {
        frame.box = box;
    } else {
        // Right and top are taken before x and y move, since they are computed from them. A box
        // from 0 to 10 joined with one from -5 to 4 keeps its right edge at 10 and gets a width of
        // 15.
        const float right = std::max(frame.box.right(), box.right()),
                    top = std::max(frame.box.top(), box.top());
        frame.box.x = std::min(frame.box.x, box.x), frame.box.y = std::min(frame.box.y, box.y);
        frame.box.width = right - frame.box.x, frame.box.height = top - frame.box.y;
    }
    // The corners go lower left, lower right, upper left, upper right; updateUnCachedDataInFrame()
    // relies on this order.
    frame.quads.push_back(
        {.corners = {place * Vec2{}, place * Vec2{w, 0}, place * Vec2{0, h}, place * Vec2{w, h}},
         .symbol = element.symbolIndex,
         .isDye = isDye,
         .color = {element.red.value(), element.green.value(), element.blue.value()},
         .opacity = element.alpha.value()});
}

// The geometry is everybody's; pictures and colours are this sprite's own.
void CCHierarchiesSprite::updateUnCachedDataInFrame() {
    m_vertices.clear();
    if (!m_shown) return;  // A listener hears of the first frame before it is there.
    for (const Frames::Quad& quad : m_shown->quads) {
        const Avatar& avatar = m_avatars[quad.symbol];
        const Item* item = itemOf(quad.symbol);
        // A dye quad takes the dye part of what the slot shows now, so a change of picture also
        // changes the dye part.
        const int index = quad.isDye && item ? item->dyeingPartItemIndex : avatar.item;
        // The item is tested first, because only an index that names an item is valid in m_pieces.
        if (!m_model.animation->getItemByIndex(index) || m_pieces[index].width <= 0) continue;
        const Rect& piece = m_pieces[index];
        const std::uint32_t paint =
            Canvas::pack({.color = product(quad.color, quad.isDye ? avatar.dye : color()),
                          .opacity = product(quad.opacity, opacity()),
                          .blend = blend()});
        const Vec2* corners = quad.corners;
        // Lower corners take the piece's larger v, since the rows of the image run downwards and
        // the stage's y upwards.
        m_vertices.push_back({corners[0].x, corners[0].y, piece.x, piece.top(), paint});
        m_vertices.push_back({corners[1].x, corners[1].y, piece.right(), piece.top(), paint});
        m_vertices.push_back({corners[2].x, corners[2].y, piece.x, piece.y, paint});
        m_vertices.push_back({corners[3].x, corners[3].y, piece.right(), piece.y, paint});
    }
}

void CCHierarchiesSprite::draw(Canvas& canvas) const {
    if (m_vertices.empty() || opacity() == 0) return;
    // The anchor was set from the frame's box, so this point is the animation's origin. The quads
    // are relative to it, and the flips mirror around it.
    const Vec2 origin = size().at(anchor());
    const Transform outer =
        canvas.enter({isFlippedX() ? -1.f : 1.f, 0, 0, isFlippedY() ? -1.f : 1.f, origin.x, origin.y});
    canvas.quads(*m_model.picture->patch().tile, m_vertices.data(), static_cast<int>(m_vertices.size() / 4),
                 blend(), shade());
    canvas.leave(outer);
}

void CCHierarchiesSprite::setAvatarTags(std::initializer_list<std::string_view> tags) {
    std::string prefix;
    // "a" and "b" give "a/b/", so the slot "head" looks for the item "a/b/head". A slot without a
    // match keeps its present picture, not its default one.
    for (std::string_view tag : tags) prefix.append(tag).append("/");
    for (std::size_t i = 0; i < m_avatars.size(); ++i) {
        const std::string& symbol = m_model.animation->getSymbolByIndex(static_cast<int>(i))->name;
        const int item = m_model.animation->getItemByNameReturnIndex(prefix + symbol);
        if (item >= 0) m_avatars[i].item = item;
    }
    freshCurrentFrame();
}

bool CCHierarchiesSprite::setAvatarMap(std::string_view symbol, std::string_view item) {
    const int index = m_model.animation->getItemByNameReturnIndex(item);
    // Both names are looked up before anything changes, so false means that the slot is as it was.
    Avatar* avatar = index >= 0 ? avatarOf(symbol) : nullptr;
    if (!avatar) return false;
    avatar->item = index;
    freshCurrentFrame();
    return true;
}

bool CCHierarchiesSprite::setDyeingWithColor(std::string_view symbol, Color color) {
    Avatar* avatar = avatarOf(symbol);
    if (!avatar) return false;
    // True says only that the slot exists, not that its picture has a part to dye.
    avatar->dye = color;
    freshCurrentFrame();
    return true;
}

void CCHierarchiesSprite::setDyeingAllWithColor(Color color) {
    for (Avatar& avatar : m_avatars) avatar.dye = color;
    freshCurrentFrame();
}

// Of two slots with one name the first is found. The pointer holds until show() rebuilds the
// slots, which a listener may cause during freshCurrentFrame().
CCHierarchiesSprite::Avatar* CCHierarchiesSprite::avatarOf(std::string_view symbol) {
    for (std::size_t i = 0; i < m_avatars.size(); ++i)
        if (m_model.animation->getSymbolByIndex(static_cast<int>(i))->name == symbol) return &m_avatars[i];
    return nullptr;
}

void CCHierarchiesSprite::setColor(Color color) {
    // The base class goes first, because the vertices are rebuilt from the colour it stores.
    Node::setColor(color);
    freshCurrentFrame();
}

void CCHierarchiesSprite::setOpacity(int opacity) {
    Node::setOpacity(opacity);
    freshCurrentFrame();
}

void CCHierarchiesSprite::setBlend(Blend blend) {
    PictureNode::setBlend(blend);
    // The blend is packed into each vertex, so they are made anew. This goes round
    // displayFrameAtIndex() and tells no event.
    updateUnCachedDataInFrame();
}

Vec2 CCHierarchiesSprite::getShadowPoint() const {
    for (const Element& element : m_model.animation->getFrameElementsAtIndex(0)) {
        const Item* item = itemOf(element.symbolIndex);
        const auto* spr = item && item->name == "1/shadow" ? m_model.sheet->getSpr(item->name) : nullptr;
        // The middle of the shadow, first relative to the animation's origin and then moved into
        // the node's space. That last part depends on the size and anchor of the frame on show.
        if (spr) return element.transform(*item) * Vec2{spr->w / 2.f, spr->h / 2.f} + size().at(anchor());
    }
    return {};
}

const std::string* CCHierarchiesSprite::message(int kind) const {
    const std::string* latest = nullptr;
    for (const auto& message : m_model.animation->getMsgs())
        if (message.frameId == kind) latest = &message.content;
    return latest;
}

int CCHierarchiesSprite::getZorder() const {
    const std::string* order = message(CCHierarchiesSpriteAnimation::Msg::DrawingOrder);
    return order ? leadingInt(*order) : 0;
}

std::string CCHierarchiesSprite::getRelationSp() const {
    const std::string* name = message(CCHierarchiesSpriteAnimation::Msg::RelatedSprite);
    // An empty name may also stand in the message; isExistRelationSp() tells the two cases apart.
    return name ? *name : "";
}
