#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/Geometry.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Changes.h"
#include "engine/draw/Image.h"

class Node;
class Proof;
class Renderer;

// Where the stage is seen and touched. With a display, without one but with real drawing, or without any
// graphics at all: then it only keeps the size.
class Window {
public:
    enum class Kind { Display, Offscreen, None };
    struct Options {
        std::string title;
        Size size{1280, 720};
        Kind kind = Kind::Display;
    };

    // Null, with a log line, when there is no such display.
    static std::unique_ptr<Window> open(const Options& options);
    virtual ~Window();

    // Hands on what fingers, mouse and keyboard did since the last frame. False once the window was closed.
    virtual bool readInput();
    // Paints what has changed since the last frame, if anything has.
    virtual void drawStage();
    // The same without the costly part: the frame is only listed, and painted if picture() wants it.
    virtual void listStage();
    virtual Image picture();  // What was drawn or listed last; empty without graphics.
    int drawCalls() const;
    // In seconds; less than a frame of the screen, whose drawing may wait for it by itself, or may not.
    virtual double shortestFrame() const;

    std::function<void(double leftAt)> onBackground;  // By the steady clock.
    std::function<void()> onForeground;
    std::unique_ptr<Proof> proof;  // Checks what is painted, if there is one.

protected:
    explicit Window(const Options& options);

private:
    void measure();
    bool keepsPicture();

    struct Sdl;
    Options m_options;
    std::unique_ptr<Sdl> m_sdl;
    std::unique_ptr<Renderer> m_renderer;
    Canvas m_canvas;
    Changes m_changes;
    bool m_keepsPicture = false;  // What was shown last is there when the next frame is painted.
    double m_lookedAt = 0;        // For input.
};
