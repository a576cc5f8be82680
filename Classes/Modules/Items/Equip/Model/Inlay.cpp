/*
 * Holds the gems picked for one piece until they go to the server in a single request, and asks
 * for a single gem to be taken out. The picks live in the session's one Hand, which also shapes
 * what each hole is offered. An answer to either request empties the picks before the page hears
 * of it.
 */
#include "Classes/Modules/Items/Equip/Model/Inlay.h"

#include <algorithm>

#include "Classes/ModuleBase/Requests/MNetwork.h"
#include "Classes/Modules/Items/Bag/MBag.h"

namespace {

// Holes count from 1 and the array of picks from 0; a number outside the range reads as no gem and
// stores nothing.
bool takesGems(int hole) { return hole >= 1 && hole <= MEquip::HoleCount; }

// The server is told the gem's id, and a contracted one's key only where that id would mean others as well.
std::string askedFor(const Gem& gem) {
    // With a countOfId of 1 and one contracted gem of that id the sum is 2, so the key is sent;
    // with 0 and 1 the id is enough.
    const auto alike = std::ranges::count(MBag::getGemsContracted(), gem.id, &Gem::id);
    return gem.isContracted() && MBag::countOfId(gem.id) + alike > 1 ? gem.key : gem.id;
}

}  // namespace

Inlay::Hand& Inlay::hand() { return Session::manager<Inlay>()->m_hand; }

Gem Inlay::pickedFor(int hole) { return takesGems(hole) ? hand().picked[hole - 1] : Gem{}; }

void Inlay::didSelectGem(int hole, const Gem& gem) {
    if (takesGems(hole)) hand().picked[hole - 1] = gem;
}

Gems Inlay::gemsForHole(int hole) {
    const std::string spokenFor = newAddGem(hole == 1 ? 2 : 1);
    Gems gems = MBag::gemFilterExcept(MEquip::typeOfKey(inlayKey()), spokenFor);
    // For a contracted pick `spokenFor` is a key, so only that very gem drops out here and others
    // of its id stay.
    std::erase_if(gems, [&](const Gem& gem) { return gem.isContracted() && gem.key == spokenFor; });
    return gems;
}

void Inlay::startMosaic(ForView<std::array<Gem, MEquip::HoleCount>> done) {
    JsonValue gems;
    for (int hole = 1; hole <= MEquip::HoleCount; ++hole)
        if (!newAddGem(hole).empty()) gems.set(std::to_string(hole), askedFor(pickedFor(hole)));
    // With nothing picked no request goes out, and `done` never runs.
    if (gems.empty()) return;
    // The picks are copied when the request is sent, since the hand is emptied before `done` gets
    // them.
    const auto answered = [done, picked = hand().picked](const JsonValue&) {
        clearAddGems();
        done(picked);
    };
    MNetwork::request({"Equip.inlay_jewel", gems, inlayKey()}, {.answered = answered});
}

void Inlay::startRemoveGem(int hole, Removal removal, ForView<bool> done) {
    const auto answered = [done](const JsonValue& reply) {
        clearAddGems();
        // An answer that doesn't say how it went tells of no broken gem.
        if (const JsonValue& isWhole = reply["data"]["take_success"]; !isWhole.isNull())
            done(isWhole.toBool());
    };
    MNetwork::request({"Equip.take_jewel", inlayKey(), hole, removal}, {.answered = answered});
}
