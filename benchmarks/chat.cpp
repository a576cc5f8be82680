#include "Classes/Modules/Social/Bathhouse/Chat/VBathhouse.h"
#include "Classes/Modules/Social/Bathhouse/MBathhouse.h"
#include "benchmarks/Bench.h"
#include "benchmarks/GameStage.h"

namespace {

// What a line of the chat costs, from its arrival to the frame that shows it, early and late in a stay.
Figures measureChat() {
    GameStage stage;
    ManagerLists::merge(
        JsonValue::parse(R"({"player": {"uid": "7", "guide": {"pemoki_step": {"chat_end": 1}}}})"));
    const Ref<VBathhouse> spring = VBathhouse::createFromCCB();
    spring->runScene();
    stage.director.step(1);

    const std::string saying = ChatContent{ChatContent::Text, "水温刚刚好，泡完再去打两关。"}.payload();
    int lines = 0;
    const auto say = [&] {
        ChatRoom& room = MBathhouse::room();
        room.add({++lines, "9", "", saying}, ChatLog::Live);
        spring->showEntry(room.log().entriesOf(ChatEntry::World).back(), ChatLog::Live);
        stage.showFrame();
    };
    const auto timeOfLine = [&](int line) {
        while (lines < line - 5) say();
        return shortestMs(10, say);
    };
    const double early = timeOfLine(60), late = timeOfLine(2000);
    return {{"line_60_ms", early}, {"line_2000_ms", late}, {"late_to_early", late / early}};
}

const Benchmark chat("chat", measureChat);

}  // namespace
