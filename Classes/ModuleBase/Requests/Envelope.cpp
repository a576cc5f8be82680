/*
 * Builds the JSON text of a command with its sender, device and signature; HCCryptor enciphers the
 * result afterwards.
 */
#include "Classes/ModuleBase/Requests/Envelope.h"

#include <cmath>

#include "Classes/ModuleBase/ClientSettings.h"
#include "libs/mymd5/CMD5Checksum.h"
#include "platform/Device.h"

std::string Envelope::write(std::string_view signatureSalt) const {
    // Rounded once, before the split, so that both parts agree: 12.5 gives "12" and "500000", sent
    // as "50000012" and "12.500000", while 12.9999999 carries over to second 13.
    const auto micros = static_cast<std::int64_t>(std::llround(time * 1e6));
    const std::string second = std::to_string(micros / 1'000'000);
    const std::string fraction = std::to_string(micros % 1'000'000);
    // Signed is the very text that is sent.
    const std::string salted =
        std::string(signatureSalt) +
        JsonValue::list({JsonValue::list({uid, fraction + second, second + "." + fraction,
                                          serial ? JsonValue(*serial) : JsonValue("")}),
                         command})
            .write();
    // "sig" covers salt and command text together, and "data" is the same string with the salt cut
    // off. Writing the JSON a second time could break the match if anything differed.
    return JsonValue::object({
                                 {"sid", sessionId},
                                 {"ver", Device::appVersion()},
                                 {"subver", Device::appVersion()},
                                 {"hotver", hotVersion},
                                 {"pack_num", ClientSettings::PackNumber},
                                 {"idfa", ""},
                                 {"mac_address", Device::macAddress()},
                                 {"client_platform", "android"},
                                 {"sig", CMD5Checksum::GetMD5OfString(salted)},
                                 {"data", std::string_view(salted).substr(signatureSalt.size())},
                             })
        .write();
}
