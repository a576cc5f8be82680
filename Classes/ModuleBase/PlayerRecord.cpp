/*
 * Asks for the player's whole record and decides when it is due again. The three requests share
 * the handler from taking(), which counts the edition and sets the next moment to ask.
 */
#include "Classes/ModuleBase/PlayerRecord.h"

#include "Classes/ModuleBase/Time/GameDay.h"
#include "engine/core/Random.h"

namespace {
constexpr const char* Reload = "player.sleep_reload";
}

RequestOutcome PlayerRecord::taking(std::function<void()> answered, std::function<void()> ended) {
    const auto take = [this, answered = std::move(answered)](const JsonValue&) {
        ++m_state.edition;
        m_state.lag = randomInt(0, spread - 1);
        // With a lag of 12 the record is due 13 seconds after the turn.
        m_state.turnsAt = turnAfterAnswer() + m_state.lag + 1;
        if (answered) answered();
    };
    return {.answered = take, .ended = std::move(ended), .isWholeRecord = true};
}

void PlayerRecord::load(std::function<void()> answered, std::function<void()> ended) {
    MNetwork::request({"Player.user_init"}, taking(std::move(answered), std::move(ended)));
}

void PlayerRecord::reload() {
    // Released in `ended`, which MNetwork calls after a failure too; otherwise one lost reply
    // would block later reloads.
    if (std::exchange(m_state.isReloading, true)) return;
    MNetwork::request({Reload}, taking({}, [this] { m_state.isReloading = false; }));
}

void PlayerRecord::keepUpToDate() {
    const bool isDue =
        m_state.edition > 0 && (m_state.isInDoubt || ServerClock::nowTime() >= m_state.turnsAt);
    if (!m_state.patience.allows(isDue, MNetwork::instance()->running() > 0)) return;
    m_state.isInDoubt = false;  // What is asked from now on may raise a new one.
    // `answered` runs before `ended`, so an unchanged edition means that no record came, and the
    // doubt returns.
    MNetwork::requestSilently({Reload}, taking({}, [this, known = m_state.edition] {
                                  m_state.isInDoubt |= m_state.edition == known;
                              }));
}
