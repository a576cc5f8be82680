#include "Classes/Modules/Competition/Arena/MArena.h"

#include "Classes/ModuleBase/Session.h"
#include "Classes/Modules/Player/PlayerData/Gates.h"
#include "Classes/ViewBase/NotYet.h"
#include "Classes/ViewBase/Toolbox.h"

MArena* MArena::instance() { return Session::manager<MArena>(); }

bool MArena::isAvailable() { return Gates::Arena.isOpen(); }

void MArena::updateData(const JsonValue& data) {
    if (const JsonValue& score = data["arena"]["score"]; !score.isNull()) m_score = score.asInt();
}

void MArena::showArenaMain(const JsonValue&) {
    if (!instance()->isAvailable()) return toast(Gates::Arena.prompt());
    notYet("竞技场", Instead::City);
}

void MArena::showArenaChange(const JsonValue&) { notYet("竞技场商店"); }
