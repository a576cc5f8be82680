#pragma once

#include <string>
#include <string_view>

namespace standin {

// For accounts, sessions and the services beside the game. All are written in hexadecimal digits.
namespace secrets {
std::string fresh();
// Of a secret that is only to be known again: whoever reads it here can't use it.
std::string digestOf(std::string_view secret);
std::string signatureOf(std::string_view key, std::string_view text);
std::string hashOfPassword(std::string_view password, std::string_view salt);  // Slow, on purpose.
bool areSame(std::string_view a, std::string_view b);  // Takes as long wherever they differ.
}  // namespace secrets

}  // namespace standin
