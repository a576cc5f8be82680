/*
 * Stores receipts as one note for each pair of player and receipt. Reading first moves the
 * contents of the earlier single file into the notes, then picks those of the player asked for.
 * Adding and removing both name a note through idOf, so they have to be given the same uid and
 * receipt.
 */
#include "Classes/Modules/Shop/PayMentVip/Receipts.h"

#include "Classes/ModuleBase/NoteFolder.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"

namespace {

NoteFolder& notes() {
    static NoteFolder notes("receipts");
    return notes;
}

std::string idOf(const std::string& uid, const std::string& receipt) { return uid + ' ' + receipt; }

// Earlier clients kept all of them in one file.
void takeOverEarlierOnes() {
    const std::string file = Files::writableDir() + "receipts.json";
    const auto text = Files::read(file);
    if (!text) return;
    const JsonValue all = JsonValue::parse(*text);
    if (!all.isList())
        return logWarning("The receipts are damaged; they are kept as %s", Files::setAside(file).c_str());
    // If a receipt cannot be kept, the old file stays and the next reading tries again. It is
    // deleted only after all of them are stored.
    for (const JsonValue& record : all.items())
        if (!Receipts::add(record["uid"].asText(), record["receipt"].asText())) return;
    Files::removeTree(file);
}

}  // namespace

std::vector<std::string> Receipts::of(const std::string& uid) {
    takeOverEarlierOnes();
    std::vector<std::string> own;
    for (const JsonValue& note : notes().all())
        if (note["uid"].textView() == uid) own.push_back(note["receipt"].asText());
    return own;
}

bool Receipts::add(const std::string& uid, const std::string& receipt) {
    return notes().keep(idOf(uid, receipt), JsonValue::object({{"uid", uid}, {"receipt", receipt}}));
}

void Receipts::remove(const std::string& uid, const std::string& receipt) {
    notes().remove(idOf(uid, receipt));
}
