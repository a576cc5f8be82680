#pragma once

#include <functional>
#include <string>

#include "engine/Sprite.h"
#include "libs/download/CCHttpDownload.h"

// Shows a picture of the web that is kept in a file. The first time it shows another one, with a turning
// sign on it, until the file is there.
class UIHttpSprite : public Sprite {
public:
    using Finished = std::function<void(UIHttpSprite&, bool isHere)>;

    // Null when neither the file nor the placeholder can be shown.
    static Ref<UIHttpSprite> create(const std::string& placeholder, const std::string& url,
                                    const std::string& filePath, Finished finished = nullptr);
    using Sprite::Sprite;

private:
    void fetch(const std::string& url, const std::string& filePath, const Finished& finished);

    CCHttpDownload::Awaited m_awaited;
};
