#pragma once

#include <functional>
#include <initializer_list>
#include <string>
#include <vector>

#include "engine/Geometry.h"
#include "engine/time/Action.h"

// The ready-made actions: node->run(act::sequence({act::wait(0.5), act::fadeTo(0.2, 255), act::remove()})).
namespace act {

using Timed = Ref<TimedAction>;
using Step = Ref<Action>;

Timed moveTo(double seconds, Vec2 place);
Timed moveBy(double seconds, Vec2 way);
Timed scaleTo(double seconds, float scale);
Timed scaleTo(double seconds, float scaleX, float scaleY);
Timed scaleBy(double seconds, float factor);
Timed rotateTo(double seconds, float degrees);  // The shorter way round.
Timed rotateBy(double seconds, float degrees);
Timed skewBy(double seconds, float degreesX, float degreesY);
Timed fadeTo(double seconds, int opacity);
Timed fadeIn(double seconds);  // From 0 to 255, whatever the opacity was.
Timed fadeOut(double seconds);
Timed jumpBy(double seconds, Vec2 way, float height, int jumps);
Timed jumpTo(double seconds, Vec2 place, float height, int jumps);
Timed curveTo(double seconds, Vec2 control1, Vec2 control2, Vec2 place);
Timed percent(double seconds, float from, float to);            // On a Bar.
Timed shake(double seconds, float strengthX, float strengthY);  // More and more; ends where it began.
Timed custom(double seconds, std::function<void(Node&, float t)> step);

Step wait(double seconds);  // Of 0 s: until the next frame.
Step place(Vec2 place);
Step show();
Step hide();
Step flipX(bool flipped);
Step flipY(bool flipped);
Step remove();  // Takes the node from its parent, with all that runs on it.
Step call(std::function<void()> function);
Step callWith(std::function<void(Node&)> function);

// A null step is skipped, the rest runs.
Step sequence(std::vector<Step> steps);
Step together(std::vector<Step> steps);
Step repeat(int times, Step step);
Step forever(Step step);

// What goes on for ever to draw the eye. `seconds` is the way there, or back, or round.
Step blink(double seconds = 0.5, int low = 128, int high = 255);
Step pulse(double seconds = 0.5, float scale = 1.1f);
Step bob(double seconds, Vec2 way);
Step spin(double seconds);
Step wiggle();  // Like a bell, with pauses.

}  // namespace act
