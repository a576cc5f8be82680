/*
 * Keeps the gallery's pages by name, opens them and makes the buttons they share. Static
 * GalleryPage objects fill the map as the program starts, each with a function that builds its
 * page; open calls that function, so a page is made anew every time. The driver's step, once added
 * by addStep, ends in open as well.
 */
#include "tools/gallery/Gallery.h"

#include <map>

#include "engine/Director.h"
#include "engine/Layer.h"
#include "engine/Sprite.h"
#include "engine/text/Label.h"
#include "libs/UI/UIMenu.h"
#include "tools/driver/Driver.h"

namespace {

std::map<std::string, std::function<Ref<Node>()>>& pages() {
    // A static inside the function is made at the first call, so the map is ready for pages in
    // other files, whatever the order in which their statics are set up.
    static std::map<std::string, std::function<Ref<Node>()>> all;
    return all;
}

}  // namespace

GalleryPage::GalleryPage(std::string name, std::function<Ref<Node>()> make) {
    // A second page with the same name takes the place of the first.
    pages()[std::move(name)] = std::move(make);
}

std::vector<std::string> GalleryPage::names() {
    std::vector<std::string> names;
    for (const auto& [name, make] : pages()) names.push_back(name);
    return names;
}

bool GalleryPage::open(const std::string& name) {
    const auto page = pages().find(name);
    if (page == pages().end()) return false;
    Ref<Node> scene = make<Layer>();
    scene->addChild(make<GradientLayer>(GradientLayer::End{{24, 36, 66}}, GradientLayer::End{{8, 10, 24}}));
    // The new scene runs before the page is made, so a page's function that asks for the running
    // scene gets this one and not the last.
    Director::instance().run(scene);
    scene->addChild(page->second());
    return true;
}

Ref<MenuItem> GalleryPage::makeButton(const char* text, std::function<void()> press) {
    Ref<MenuItem> item = UIMenuItemImage::create(Sprite::create("ui/kit/medium_blue.png"));
    // Without a function to call, the button gets no handler.
    if (press) item->setHandler([press = std::move(press)](MenuItem&) { press(); });
    Ref<Label> caption = make<Label>(text, 24);
    caption->setPosition(item->size().middle());
    item->addChild(caption, 1);
    return item;
}

Ref<Node> GalleryPage::makeOpeners(const std::vector<Opener>& openers) {
    Ref<UIMenu> menu = UIMenu::create();
    menu->setPosition(0, 0);
    int index = 0;
    for (const Opener& opener : openers) {
        const Ref<MenuItem> item = makeButton(opener.name, opener.open);
        // Four to a row: index 3 stands at 1090, 560, and index 4 starts the second row at 190,
        // 410.
        item->setPosition(static_cast<float>(190 + index % 4 * 300),
                          static_cast<float>(560 - index / 4 * 150));
        menu->addChild(item);
        ++index;
    }
    return menu;
}

void GalleryPage::addStep() {
    Driver::addStep("gallery", [](Driver& driver, const Driver::Arguments& words) -> Driver::Run {
        // The name is copied because the run is called later, when the words may be gone. Without
        // a word it is empty and fails like any unknown page.
        return [&driver, name = words.empty() ? "" : words[0]](double) {
            return open(name) ? Driver::State::Done : driver.fail("no such page of the gallery");
        };
    });
}
