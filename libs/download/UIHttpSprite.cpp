/*
 * Gives a sprite its picture from a file that is already there, or else shows the placeholder
 * under a turning sign, has the file fetched and puts the new picture in once it has come.
 */
#include "libs/download/UIHttpSprite.h"

#include "engine/time/Actions.h"

Ref<UIHttpSprite> UIHttpSprite::create(const std::string& placeholder, const std::string& url,
                                       const std::string& filePath, Finished finished) {
    if (Picture::exists(filePath))
        if (const Ref<Picture> picture = Picture::find(filePath)) return make<UIHttpSprite>(picture);
    const Ref<Picture> picture = Picture::find(placeholder);
    if (!picture) return nullptr;
    Ref<UIHttpSprite> sprite = make<UIHttpSprite>(picture);
    sprite->fetch(url, filePath, finished);
    return sprite;
}

void UIHttpSprite::fetch(const std::string& url, const std::string& filePath, const Finished& finished) {
    Ref<Sprite> spinner = Sprite::create("ui/common/loading.png");
    spinner->setScale(0.2f);
    spinner->setPosition(size().middle());
    spinner->run(act::spin(0.5));
    addChild(spinner);
    const auto keep = [filePath](const std::string& bytes, const std::atomic<bool>&) {
        return CCHttpDownload::keepPicture(filePath, bytes);
    };
    const auto show = [this, filePath, finished](const std::vector<std::size_t>& failed) {
        // Held to the end, because `finished` may let go of the last other reference to this
        // sprite.
        const Ref<Node> self(this);
        removeAllChildren();
        if (failed.empty())
            if (const Ref<Picture> picture = Picture::find(filePath)) setPicture(picture);
        if (finished) finished(*this, failed.empty());
    };
    // The callback's bare `this` stays valid: m_awaited goes with the sprite, and then no news
    // comes.
    m_awaited = CCHttpDownload::fetch({{.url = url, .keep = keep}}, {.ended = show});
}
