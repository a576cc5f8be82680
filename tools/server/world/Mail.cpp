/*
 * Builds the JSON record of a letter and puts it into the player's inbox under a fresh serial key.
 */
#include "tools/server/world/Mail.h"

namespace standin {

void sendMail(Turn& turn, const Mail& mail) {
    // A key of the table goes out as a pair of key and values. Other text goes as it stands, and
    // its values are dropped.
    const bool isKey = turn.table("json/language.json").has(mail.text);
    const JsonValue values = mail.values.isNull() ? JsonValue::list() : mail.values;
    JsonValue letter =
        JsonValue::object({{"type", mail.award.empty() ? Mail::Message : Mail::WithAward},
                           {"content", isKey ? JsonValue::list({mail.text, values}) : mail.text},
                           {"add_time", Turn::now()}});
    if (!mail.award.empty()) {
        letter.set("from_type", mail.from);
        letter.set("award", mail.award);
    }
    const std::string key = "mail_" + std::to_string(100000 + turn.newSerial());
    turn.edit({"inbox", key}) = letter;
}

}  // namespace standin
