#pragma once

#include <string>
#include <string_view>

#include "engine/core/JsonValue.h"

// What the account platform is asked: a SOAP 1.1 envelope that calls this method. Members of `parameters`
// become elements in the order of their names; a member "attrs" gives its object's element attributes.
std::string json2soap(std::string_view method, const JsonValue& parameters);

// The body of a reply: elements become members, texts become texts, integers, booleans or doubles as
// their type says. Null when there is none, or the text is no XML.
JsonValue soap2json(std::string reply);
