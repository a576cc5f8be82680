#pragma once

#include "Classes/Battle/Scene/BattleEvent.h"
#include "Classes/Battle/Scene/BattleScreens.h"
#include "engine/Node.h"

class BattleScene;

// A battle's way from its opening story to its outcome: wave, check, next wave, and what each kind does in
// place of these. Each wave is decided once, by its end or by a skip. It is a node so that its waits rest
// when the battle is paused, and end with the scene.
class BattleFlow : public Node {
public:
    BattleFlow(BattleScene& scene, JsonValue reply);

    void start();
    // From a won wave to the next: at once, or after the sign of auto fight has blinked.
    void runToNextBattle();
    void autoNextBattle();

private:
    using Handler = void (BattleFlow::*)();

    void beginBattle();
    void beginWave();
    bool isBossWave() const;
    void onOpened();
    void onWaveOver(Battle_Result result);
    void afterStageWave(bool isWon);
    void skip();
    bool decide();

    void check();
    void fightOn();
    void askAgain(Handler answered);
    void ask(const JsonValue& command, Handler answered, double wait = 0);
    void onAnswered(const JsonValue& reply, Handler next);
    void onRefused(const JsonValue& reply);
    void onStageChecked();
    void onDriftBossChecked();
    void onGuardChecked();

    void end();
    void leaveWith(const std::string& message);

    void after(double seconds, Handler next);
    bool isWon() const { return m_result.reply["data"]["win"].asInt() == 1; }

    BattleScene& m_scene;            // Which owns this.
    battleScreens::Result m_result;  // With the latest reply.
    Ref<Object> m_title;             // What it is about to write across the screen.
    Weak<VWidget> m_defeat;          // The screen that tells of it.
    bool m_isStageNew = false;
    bool m_isDecided = false;
    bool m_isAsking = false;  // Until the answer has been acted on.
    BattleListener m_events{*this};
};
