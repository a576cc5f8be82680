#include "Classes/ModuleBase/PlayerSettings.h"
#include "Classes/Modules/Adventure/Drift/MDrift.h"
#include "Classes/Modules/Adventure/Drift/Walk/VDriftScene.h"
#include "benchmarks/Bench.h"
#include "benchmarks/Stay.h"

namespace {

// What a frame of the walk costs after its first step, and after two hundred: nothing of a step may stay.
Figures measureWalk() {
    constexpr int Frames = 600, FramesOfStep = 180;
    Stay visit;
    ManagerLists::merge(JsonValue::parse(R"({"player": {"pl": {"num": 60, "max": 60}}})"));
    MDrift::instance()->updateData(JsonValue::parse(
        R"({"piaoliu": {"piaoliu_list": {"drift_1": {"area": {"drift_1_1": {"current_num": 2}}}}}})"));
    PlayerSettings::setIntegerForKey("dialog_drift_1", 99);
    const Ref<VDriftScene> page = VDriftScene::createFromCCB("drift_1", "drift_1_1", {});
    page->runScene();
    // The figure stays where it is, since no path is two hundred steps long.
    const auto frameAfter = [&](int steps) {
        for (int step = 0; step < steps; ++step) {
            page->meet(
                {.kind = Encounter::Award, .award = JsonValue::parse(R"({"coin": 200, "exp": 6, "bp": 2})")});
            visit.pass(FramesOfStep);
        }
        return shortestMs(9, [&] { visit.pass(Frames); }) / Frames;
    };
    visit.pass(Frames);
    const double first = frameAfter(1), late = frameAfter(200);
    return {{"frame_first_ms", first}, {"frame_late_ms", late}, {"late_to_first", late / first}};
}

const Benchmark walk("drift_walk", measureWalk);

}  // namespace
