#pragma once

#include <optional>
#include <string>

// What this build must be told and its sources don't hold: one JSON file, made by whoever runs the
// servers. Key and salt are secrets: they are handed to who needs them and never logged.
struct ClientSettings {
    static constexpr int PackNumber = 40;

    std::string routerUrl;      // "router_url"; without one the workbench plays on a server of its own.
    std::string passwordUrl;    // "password_url": the web page where a player changes the password.
    std::string chatUrl;        // "chat_url": the chat service, with a "/" at its end.
    std::string cipherKey;      // "cipher_key": 16 characters.
    std::string signatureSalt;  // "signature_salt": 9 letters.

    // "channel_url": the channel's user center, for the pages that its configuration doesn't name.
    std::string channelUrl;
    std::string channelFile = "platform_res/kestrum.xml";  // "channel_file": that configuration.
    // "platform_url", "platform_login_url", "platform_key": the publisher's account platform, its page that
    // logs into the game, and its secret.
    std::string platformUrl, platformLoginUrl, platformKey;

    std::string supportAddress;             // "support_address": where a player's problem report is mailed.
    std::string newPlayerToken = "player";  // "new_player_token": the tracker's name for that event.

    // An absent file reads as empty settings. None, after a line in the log, when it is broken or lacks what
    // its router needs.
    static std::optional<ClientSettings> read(const std::string& path);
    // For a server of one's own: a new key and salt. False without randomness.
    bool makeSecrets();
    // Readable by its owner only.
    bool write(const std::string& path) const;
};
