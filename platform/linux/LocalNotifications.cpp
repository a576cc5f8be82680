/*
 * Shows no reminders but keeps them in a list that scheduled gives back and cancelAll empties.
 * What opened the game is whatever setOpenedFrom stored last.
 */
#include "platform/LocalNotifications.h"

#include <utility>

#include "engine/core/Log.h"

namespace {

std::vector<LocalNotifications::Note> notes;
std::optional<LocalNotifications::Kind> opener;

}  // namespace

void LocalNotifications::schedule(Note note) {
    // Logged first, because the text is moved away with the note below.
    logInfo("Reminder in %d s: %s", static_cast<int>(note.seconds), note.text.c_str());
    notes.push_back(std::move(note));
}

void LocalNotifications::cancelAll() { notes.clear(); }

const std::vector<LocalNotifications::Note>& LocalNotifications::scheduled() { return notes; }

std::optional<LocalNotifications::Kind> LocalNotifications::openedFrom() { return opener; }

void LocalNotifications::setOpenedFrom(std::optional<Kind> kind) { opener = kind; }
