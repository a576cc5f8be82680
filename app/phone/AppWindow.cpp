#include "app/phone/AppWindow.h"

#include <mutex>
#include <utility>
#include <vector>

#include "engine/Director.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Tile.h"
#include "engine/text/Font.h"

namespace {

struct News {
    std::mutex mutex;
    std::vector<std::function<void()>> untold;
};

// Never destroyed: a phone's other threads go on while the process ends, and so does a finger.
News& news() {
    static News* const news = new News;
    return *news;
}

}  // namespace

AppWindow::AppWindow(Size pixels) : Window({.kind = Kind::None}), m_renderer(std::make_unique<Renderer>()) {
    Tile::isPreparingAhead = true;
    resize(pixels);
    Director::instance().painter = [this](const Canvas& canvas, float scale) {
        return m_renderer->picture(canvas, scale);
    };
}

AppWindow::~AppWindow() = default;

void AppWindow::resize(Size pixels) {
    Director::instance().setFrameSize(pixels);
    Font::setPixelScale(Director::instance().frameScale());
}

void AppWindow::restore() { m_renderer->restore(); }

void AppWindow::tell(std::function<void()> told) {
    const std::lock_guard lock(news().mutex);
    news().untold.push_back(std::move(told));
}

bool AppWindow::readInput() {
    std::unique_lock lock(news().mutex);
    const auto all = std::exchange(news().untold, {});
    lock.unlock();
    for (const auto& each : all) each();
    return true;
}

void AppWindow::listStage() { Director::instance().draw(m_canvas); }

void AppWindow::drawStage() {
    listStage();
    paint();
}

// All of it: what a phone's screen shows next needn't hold what was last painted.
void AppWindow::paint() {
    const Director& director = Director::instance();
    m_renderer->draw(m_canvas, director.frameSize(), director.frameScale());
}

Image AppWindow::picture() {
    paint();
    return m_renderer->screen(Director::instance().frameSize());
}
