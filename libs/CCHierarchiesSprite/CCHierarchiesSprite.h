#pragma once

#include <functional>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Sprite.h"
#include "libs/CCHierarchiesSprite/AnimationCaches.h"

class CCHierarchiesSprite;

class CCHierarchiesSpriteEventDelegate {
public:
    virtual ~CCHierarchiesSpriteEventDelegate() = default;
    // A frame that carries an event is about to be shown.
    virtual void onEventContent(CCHierarchiesSprite* sprite, const std::string& content) = 0;
};

// Shows a cut-out animation: pictures from one image, stacked, moved and tinted frame by frame. Heroes,
// effects, lit buttons and buildings are such sprites. Its position is the animation's own origin, whatever
// the size of the frame; anchor and size follow the frame. Flips mirror it around the position.
//
// While its files are missing it shows a figure in their place and waits until they have been fetched.
class CCHierarchiesSprite : public PictureNode {
public:
    using Delegate = CCHierarchiesSpriteEventDelegate;

    // Null when its image can't be read. The delegate is held weakly, and dropped if the files are missing.
    static Ref<CCHierarchiesSprite> create(const std::string& sheetFile, const std::string& animationFile,
                                           Delegate* delegate, const std::string& imageDirectory);
    // The usual case: folder + name + ".sprites" and ".hanims", with the image beside them.
    static Ref<CCHierarchiesSprite> create(const std::string& folder, const std::string& name);

    // Workers read the files, so that create() takes no time for as long as what is returned is held: all but
    // the image, which needs a hundred times the memory, or that too. Null, and nothing is said, when they
    // are missing.
    static Ref<Object> read(const std::string& folder, const std::string& name);
    static Ref<Object> prepare(const std::string& folder, const std::string& name);

    // As Picture::drop(), and with the pictures what says where their parts lie.
    static void drop(std::string_view text);

    // Asked for a sheet that isn't there: begins to fetch it. The news "SPRITE_UPDATE" tell when it came.
    static std::function<void(const std::string& sheetFile)> onMissing;

    // Other files. False, and all stays as it was, when their image can't be read.
    bool setSpriteFile(const std::string& sheetFile, const std::string& animationFile,
                       const std::string& imageDirectory);
    bool isWaiting() const { return m_waiting; }

    struct Playing {
        bool loops = false;
        double speed = 1;
        double pause = 0;            // Seconds of rest after each round.
        std::function<void()> then;  // After the last round; not when it was stopped or removed before.
    };
    // In place of what it played before. For sequences with other actions see CCHierarchiesAnimate.
    // Null, and nothing more will happen, when there is nothing to play.
    Action* play(const std::string& animation, Playing how);
    Action* play(const std::string& animation) { return play(animation, {}); }
    // False when there is no such frame: the one before stays.
    bool displayFrameAtIndex(int frame);
    int currentFrame() const { return m_frame; }

    // --- What the slots show. A slot is called by its symbol's name.
    // "a", "b": each slot takes the picture "a/b/" + its name, if there is one.
    void setAvatarTags(std::initializer_list<std::string_view> tags);
    void setAvatarTag(std::string_view tag) { setAvatarTags({tag}); }
    bool setAvatarMap(std::string_view symbol, std::string_view item);
    bool setDyeingWithColor(std::string_view symbol, Color color);
    void setDyeingAllWithColor(Color color);

    // Each also tells the event of the present frame once more.
    void setColor(Color color) override;
    void setOpacity(int opacity) override;
    void setBlend(Blend blend) override;
    void setBlendFunc(Blend blend) { setBlend(blend); }

    CCHierarchiesSpriteAnimation* getAnimation() const { return m_model.animation; }
    const std::string& getSheetName() const { return m_model.sheetFile; }
    const std::string& getAnimationName() const { return m_model.animationFile; }
    Delegate* getDelegate() const { return m_delegate; }
    void setDelegate(Delegate* delegate) { m_delegate = delegate; }

    // Where the feet stand: the shadow in the animation's first frame, in this node's space. (0, 0) without.
    Vec2 getShadowPoint() const;
    // What the animation file wants of whoever shows it: a z order, and another sprite beside it.
    int getZorder() const;
    bool isExistRelationSp() const { return message(CCHierarchiesSpriteAnimation::Msg::RelatedSprite); }
    std::string getRelationSp() const;

    void draw(Canvas& canvas) const override;

private:
    template <class T, class... Args>
    friend Ref<T> make(Args&&... args);
    using Frames = CCHierarchiesSpriteFrames;
    using Element = CCHierarchiesSpriteAnimation::Element;
    using Item = CCHierarchiesSpriteAnimation::Item;

    static constexpr int NoFrame = -1;

    // The files on show, and what is shared with others that show them.
    struct Model {
        std::string sheetFile, animationFile;
        Ref<CCHierarchiesSpriteSheet> sheet;
        Ref<CCHierarchiesSpriteAnimation> animation;
        Ref<Frames> frames;
        Ref<Picture> picture;
    };
    struct Paths {
        std::string sheet, animation, imageDirectory;
        bool exist() const;
    };
    struct Avatar {
        int item = 0;
        Color dye;
    };

    CCHierarchiesSprite(Model model, Delegate* delegate);

    static std::optional<Model> load(const Paths& paths);
    void show(Model model);
    void waitFor(Paths paths);
    void onRecvMsg(const std::string& text);
    void onWaitRefresh();

    void tellEvent(int frame);
    const Frames::Frame* frameAt(int index);
    const Item* itemOf(int symbol) const;
    void addQuad(Frames::Frame& frame, const Element& element, const Item* item, bool isDye) const;
    Avatar* avatarOf(std::string_view symbol);
    bool freshCurrentFrame();
    void updateUnCachedDataInFrame();
    const std::string* message(int kind) const;

    Model m_model;
    std::vector<Avatar> m_avatars;  // By symbol.
    std::vector<Rect> m_pieces;     // By item, as shares of the texture; empty when the sheet lacks it.
    const Frames::Frame* m_shown = nullptr;
    std::vector<Vertex> m_vertices;
    int m_frame = NoFrame;
    bool m_telling = false;
    Weak<Delegate> m_delegate;
    Weak<Action> m_playing;
    Paths m_requested;
    Ref<Object> m_waiting;  // Listens and waits for the requested files. Gone once they are shown.
};
