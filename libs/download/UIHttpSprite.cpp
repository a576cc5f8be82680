#include "libs/download/UIHttpSprite.h"

#include "engine/core/Log.h"
#include "engine/time/Actions.h"
#include "libs/download/CCHttpDownload.h"

Ref<UIHttpSprite> UIHttpSprite::create(const std::string& placeholder, const std::string& url,
                                       const std::string& filePath, Finished finished) {
    if (Picture::exists(filePath))
        if (const Ref<Picture> picture = Picture::find(filePath)) return make<UIHttpSprite>(picture);
    const Ref<Picture> picture = Picture::find(placeholder);
    if (!picture) return nullptr;
    Ref<UIHttpSprite> sprite = make<UIHttpSprite>(picture);
    sprite->fetch(url, filePath, std::move(finished));
    return sprite;
}

void UIHttpSprite::fetch(const std::string& url, const std::string& filePath, Finished finished) {
    Ref<Sprite> spinner = Sprite::create("ui/common/loading.png");
    spinner->setScale(0.2f);
    spinner->setPosition(size().middle());
    spinner->run(act::spin(0.5));
    addChild(spinner);
    CCHttpDownload::send({.url = url, .file = filePath},
                         [weak = Weak<UIHttpSprite>(this), filePath, finished](const HttpAnswer& answer) {
                             const Ref<UIHttpSprite> sprite = weak.get();
                             if (!sprite) return;
                             sprite->removeAllChildren();
                             if (const Ref<Picture> picture = Picture::find(filePath))
                                 sprite->setPicture(picture);
                             else
                                 logWarning("download file is not a img file: %s", filePath.c_str());
                             if (finished) finished(*sprite, answer);
                         });
}
