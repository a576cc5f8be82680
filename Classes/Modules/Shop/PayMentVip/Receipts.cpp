#include "Classes/Modules/Shop/PayMentVip/Receipts.h"

#include <algorithm>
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
    const std::string aside = Files::setAside(file);
    logWarning("The receipts can't be read; they are kept as %s",
               aside.empty() ? file.c_str() : aside.c_str());
    return aside.empty() ? JsonValue() : JsonValue::list();
}

bool writeReceipts(const JsonValue& all) {
    return Files::keepForPlayer(receiptsFile(), all.write(true), 0600);
}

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
    const JsonValue record = JsonValue::object({{"uid", uid}, {"receipt", receipt}});
    if (std::ranges::count(all.items(), record) > 0) return true;  // A store may hand one over again.
    all.append(record);
    return writeReceipts(all);
}

void Receipts::remove(const std::string& uid, const std::string& receipt) {
    const JsonValue all = readReceipts();
    JsonValue others = JsonValue::list();
    for (const JsonValue& record : all.items())
        if (record["uid"].textView() != uid || record["receipt"].textView() != receipt) others.append(record);
    if (others.size() < all.size()) writeReceipts(others);
}
