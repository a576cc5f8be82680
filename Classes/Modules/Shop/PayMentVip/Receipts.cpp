#include "Classes/Modules/Shop/PayMentVip/Receipts.h"

#include <filesystem>

#include "engine/core/Files.h"
#include "engine/core/JsonValue.h"
#include "engine/core/Log.h"

namespace {

std::string receiptsFile() { return Files::writableDir() + "receipts.json"; }

// Null when there is a file that can neither be read nor moved away.
JsonValue readReceipts() {
    const std::string file = receiptsFile();
    std::error_code error;
    if (!std::filesystem::exists(file, error)) return JsonValue::list();
    if (JsonValue all = JsonValue::parse(Files::read(file).value_or("")); all.isList()) return all;
    std::string aside = file + ".broken";
    while (std::filesystem::exists(aside, error)) aside += '~';
    logWarning("The receipts can't be read; they are kept as %s", aside.c_str());
    std::filesystem::rename(file, aside, error);
    return error ? JsonValue() : JsonValue::list();
}

bool writeReceipts(const JsonValue& all) { return Files::writeSafely(receiptsFile(), all.write(true), 0600); }

}  // namespace

std::vector<std::string> Receipts::of(const std::string& uid) {
    std::vector<std::string> own;
    for (const JsonValue& record : readReceipts().items())
        if (record["uid"].textView() == uid) own.push_back(record["receipt"].asText());
    return own;
}

bool Receipts::add(const std::string& uid, const std::string& receipt) {
    JsonValue all = readReceipts();
    if (all.isNull()) return false;
    all.append(JsonValue::object({{"uid", uid}, {"receipt", receipt}}));
    return writeReceipts(all);
}

void Receipts::remove(const std::string& uid, const std::string& receipt) {
    const JsonValue all = readReceipts();
    JsonValue others = JsonValue::list();
    for (const JsonValue& record : all.items())
        if (record["uid"].textView() != uid || record["receipt"].textView() != receipt) others.append(record);
    if (others.size() < all.size()) writeReceipts(others);
}
