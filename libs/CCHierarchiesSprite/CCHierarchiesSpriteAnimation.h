#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Geometry.h"
#include "engine/core/Ref.h"

// A ".hanims" file: layers of key frames that place pictures, and the named animations among these frames.
// Nothing in it changes after reading. Whatever is missing or broken in the file is logged and left out.
class CCHierarchiesSpriteAnimation : public Object {
public:
    // A picture, by its name in the sheet. `left` and `bottom` are its lower left corner, y downwards.
    struct Item {
        std::string name;
        float left = 0, bottom = 0;
        int dyeingPartItemIndex = -1;  // What is drawn over it and can be dyed.
    };
    // A slot for a picture.
    struct Symbol {
        std::string name;
        int defaultItemIndex = 0;
    };
    struct Animation {
        std::string name;
        int startFrameIndex = 0;
        int endFrameIndex = 0;  // Belongs to it.
        bool loop = false;
    };
    struct Event {
        int frameId = 0;
        std::string content;
    };
    struct Msg {
        enum Kind { DrawingOrder = 0, RelatedSprite = 1 };
        int frameId = 0;  // In truth its kind.
        std::string content;
    };
    struct Channel {
        float percent = 1;
        int amount = 0;
        std::uint8_t value() const;
    };
    // A slot's picture at one moment: y downwards, angles in degrees.
    struct Element {
        int symbolIndex = 0;
        float x = 0, y = 0;
        float anchorX = 0, anchorY = 0;
        float scaleX = 1, scaleY = 1;
        float rotation = 0;  // The skews do the turning; where this is no number, by the shorter way.
        float skewX = 0, skewY = 0;
        int depth = 0;
        Channel alpha, red, green, blue;

        Element lerp(const Element& to, float t) const;
        // From the picture (origin lower left) to the animation, y upwards in both.
        Transform transform(const Item& item) const;
    };
    struct KeyFrame {
        int id = 0;  // Its first frame.
        int duration = 0;
        bool isMotion = false;
        std::vector<Element> elements;

        bool contains(int frame) const { return id <= frame && frame < id + duration; }
    };
    struct Layer {
        std::string name;
        std::vector<KeyFrame> keyFrames;
    };

    explicit CCHierarchiesSpriteAnimation(const std::string& path);

    const std::string& getVersion() const { return m_version; }
    int getFrameCount() const { return m_lastFrame + 1; }
    double getSeconds(const Animation& animation) const;

    // Null when there is none.
    const Item* getItemByIndex(int index) const { return at(m_items, index); }
    const Symbol* getSymbolByIndex(int index) const { return at(m_symbols, index); }
    const Layer* getLayerByIndex(int index) const { return at(m_layers, index); }
    const Animation* getAnimationByName(std::string_view name) const;
    const Event* getEventByFrameId(int frame) const;
    // -1 when there is none.
    int getItemByNameReturnIndex(std::string_view name) const;

    int getItemCount() const { return static_cast<int>(m_items.size()); }
    int getSymbolCount() const { return static_cast<int>(m_symbols.size()); }
    int getLayerCount() const { return static_cast<int>(m_layers.size()); }
    const std::vector<Animation>& getAnimationList() const { return m_animations; }  // By name.
    const std::vector<Msg>& getMsgs() const { return m_msgs; }

    bool hasFrame(int frame) const { return frame >= 0 && frame <= m_lastFrame; }
    // All that a frame shows, from back to front.
    std::vector<Element> getFrameElementsAtIndex(int frame) const;

    // When in an animation something happens, such as "be_atk": after `offset` of its `length` frames.
    struct ActionEvent {
        int length = 1;
        int offset = 0;
        double share() const { return static_cast<double>(offset) / length; }
    };
    // Only the first animation of a file has such events.
    std::optional<ActionEvent> getActionEvent(std::string_view animation, std::string_view content) const;

private:
    template <class T>
    static const T* at(const std::vector<T>& list, int index) {
        return index >= 0 && index < static_cast<int>(list.size()) ? &list[index] : nullptr;
    }

    std::string m_version;
    int m_frameRate = 1;
    int m_lastFrame = 0;
    std::vector<Item> m_items;
    std::vector<Symbol> m_symbols;
    std::vector<Animation> m_animations;
    std::string m_firstAnimation;
    std::vector<Event> m_events;
    std::vector<Msg> m_msgs;
    std::vector<Layer> m_layers;  // The first lies on top.
};
