#pragma once

#include <string>

#include "tools/server/Turn.h"

namespace standin {

// A letter to the player's inbox. Without an award it is a message of the system.
struct Mail {
    enum Type { WithAward = 1, Message };
    enum Sender { System = 1, Fox, Campaign, Event, Guild, Service };  // Keys of json/award_from.json.

    std::string text;  // A key of the server's texts, or the words themselves.
    JsonValue values;  // A list, for the places of such a key's text.
    JsonValue award;
    int from = System;
};

void sendMail(Turn& turn, const Mail& mail);

}  // namespace standin
