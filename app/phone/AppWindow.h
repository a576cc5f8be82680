#pragma once

#include "engine/Window.h"

// The stage in an app: the shell has made the context in which it is drawn, shows what was drawn, and tells
// of fingers and texts.
class AppWindow : public Window {
public:
    // With the context at hand, as for all that follows but tell().
    explicit AppWindow(Size pixels);
    ~AppWindow() override;

    void resize(Size pixels);
    // The context was lost with all that it held, and this is another one.
    void restore();

    // Runs what the shell has to say before the next frame, on the thread that draws. Any thread, and also
    // while there is no window.
    static void tell(std::function<void()> news);

    bool readInput() override;
    void listStage() override;
    void drawStage() override;
    Image picture() override;
    double shortestFrame() const override { return 0; }  // The shell asks for a frame when it wants one.

private:
    void paint();

    std::unique_ptr<Renderer> m_renderer;
    Canvas m_canvas;
};
