#include "app/phone/AppWindow.h"

#include <mutex>
#include <utility>
#include <vector>

#include "engine/Director.h"
#include "engine/draw/Renderer.h"
#include "engine/text/Font.h"

namespace {

std::mutex mutex;
std::vector<std::function<void()>> untold;

}  // namespace

AppWindow::AppWindow(Size pixels) : Window({.kind = Kind::None}), m_renderer(std::make_unique<Renderer>()) {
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

void AppWindow::tell(std::function<void()> news) {
    const std::lock_guard lock(mutex);
    untold.push_back(std::move(news));
}

bool AppWindow::readInput() {
    std::unique_lock lock(mutex);
    const auto all = std::exchange(untold, {});
    lock.unlock();
    for (const auto& news : all) news();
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
