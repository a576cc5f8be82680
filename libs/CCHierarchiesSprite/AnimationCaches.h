#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/Geometry.h"
#include "engine/core/Ref.h"
#include "engine/core/Text.h"
#include "engine/work/Ahead.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSpriteAnimation.h"
#include "libs/CCHierarchiesSprite/CCHierarchiesSpriteSheet.h"

// What many sprites show at once is made once for each file, and goes when the last of them lets go of it.
template <class T>
class AnimationCache {
public:
    // Makes it from the file when nobody holds it yet. Never null: a missing file gives an empty one.
    static Ref<T> add(const std::string& path) {
        if (T* known = get(path)) return known;
        const auto coming = comings().find(path);
        const bool isComing = coming != comings().end() && coming->second;
        return entry(entries(), path, isComing ? coming->second->take() : make<T>(path));
    }
    // A worker reads the file. It stays for as long as what is returned is held.
    static Ref<Object> prepare(const std::string& path) {
        if (T* known = get(path)) return known;
        if (Coming* coming = comings()[path]) return coming;
        return entry(comings(), path, make<Coming>(path));
    }
    // The files with this in their paths may have been replaced: from now on they are read anew.
    static void drop(std::string_view text) {
        const auto isMeant = [&](const auto& each) { return contains(each.first, text); };
        std::erase_if(entries(), isMeant);
        std::erase_if(comings(), isMeant);
    }
    static T* get(const std::string& path) {
        const auto entry = entries().find(path);
        return entry == entries().end() ? nullptr : entry->second.get();
    }

private:
    struct Coming : Object {
        explicit Coming(const std::string& path) : ahead([path] { return make<T>(path); }) {}
        // Out of the worker's hands, who may be the last to let go of the rest.
        Ref<T> take() { return taken ? taken : taken = std::move(ahead.get()); }

        Ahead<Ref<T>> ahead;
        Ref<T> taken;
    };

    template <class Kind>
    static Ref<Kind> entry(std::unordered_map<std::string, Weak<Kind>>& all, const std::string& path,
                           Ref<Kind> made) {
        std::erase_if(all, [](const auto& each) { return !each.second; });
        all[path] = made;
        return made;
    }
    static std::unordered_map<std::string, Weak<Coming>>& comings() {
        static std::unordered_map<std::string, Weak<Coming>> all;
        return all;
    }
    static std::unordered_map<std::string, Weak<T>>& entries() {
        static std::unordered_map<std::string, Weak<T>> all;
        return all;
    }
};

// Where a frame's pictures stand. Worked out by the first sprite of an animation file that shows the frame,
// and used by all others, whatever pictures and colours they have in the slots.
class CCHierarchiesSpriteFrames : public Object {
public:
    struct Quad {
        Vec2 corners[4];  // As the canvas wants them.
        int symbol = 0;
        bool isDye = false;
        Color color;
        std::uint8_t opacity = 255;
    };
    struct Frame {
        std::vector<Quad> quads;
        Rect box;
    };

    explicit CCHierarchiesSpriteFrames(const std::string&) {}

    std::unordered_map<int, Frame> shown;
};

using CCHierarchiesSpriteSheetCache = AnimationCache<CCHierarchiesSpriteSheet>;
using CCHierarchiesSpriteAnimationCache = AnimationCache<CCHierarchiesSpriteAnimation>;
using CCHierarchiesSpriteRuntimeAnimationCache = AnimationCache<CCHierarchiesSpriteFrames>;
