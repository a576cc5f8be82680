/*
 * Keeps the accounts used on this device: names in the settings, passwords in the secret store.
 * Three sets lie side by side: the list numbered from 1 to count(), the chosen account and the
 * guest. Changing one doesn't change the others, so callers update each that is concerned. Names
 * and passwords are written through one helper that stores a password only after its name has been
 * read back.
 */
#include "Classes/Modules/Entry/LoginServer/SavedAccounts.h"

#include <algorithm>

#include "engine/core/SecretStore.h"
#include "engine/core/Settings.h"

namespace {

constexpr const char* Count = "username_num";
constexpr int Most = 1000;  // Whatever a damaged file says.
std::string nameKey(int number) { return "username" + std::to_string(number); }
std::string passwordKey(int number) { return "password" + std::to_string(number); }

// Moves a password that still lies in the settings into the secret store when it is first read. It
// is removed from the settings only once the store has taken it; if the store fails, it is
// returned from where it is and the move is tried again at the next read.
std::string readSecret(const std::string& key) {
    if (const std::string plain = Settings::device().getText(key); !plain.empty()) {
        if (!SecretStore::device().set(key, plain)) return plain;
        Settings::device().remove(key);
        Settings::device().flush();
    }
    return SecretStore::device().get(key);
}

void writeSecret(const std::string& key, const std::string& secret) {
    // An old entry in the settings has to go first: readSecret prefers it and would write it over
    // the new password.
    Settings::device().remove(key);
    if (secret.empty())
        SecretStore::device().remove(key);
    else
        SecretStore::device().set(key, secret);
}

// A password belongs to the name that is stored, which isn't this one while the settings can't be read or
// written.
void write(const std::string& key, const std::string& name, const std::string& secretKey,
           const std::string& password) {
    // If the name didn't get through, the password stays as it was, so that an old name is never
    // paired with a new password.
    if (!Settings::device().keep(key, name) || Settings::device().getText(key) != name) return;
    writeSecret(secretKey, password);
    Settings::device().flush();
}

void write(int number, const std::string& name, const std::string& password) {
    write(nameKey(number), name, passwordKey(number), password);
}

}  // namespace

// A negative count becomes 0 and 5000 becomes 1000, which bounds the loops in find and remove.
int SavedAccounts::count() { return std::clamp(Settings::device().getInt(Count), 0, Most); }
std::string SavedAccounts::name(int number) { return Settings::device().getText(nameKey(number)); }
std::string SavedAccounts::password(int number) { return readSecret(passwordKey(number)); }

// Numbers start at 1, so 0 is free to say that the name isn't there and the result can be used as
// a condition. Of equal names the first one wins.
int SavedAccounts::find(const std::string& wanted) {
    for (int i = 1; i <= count(); ++i)
        if (name(i) == wanted) return i;
    return 0;
}

void SavedAccounts::add(const std::string& name, const std::string& password) {
    // A name that is already listed keeps its entry, password included; replace is the way to
    // change it.
    if (find(name) == 0) append(name, password);
}

void SavedAccounts::append(const std::string& name, const std::string& password) {
    const int number = count() + 1;
    write(number, name, password);
    // Raised after the entry is written, so the new number isn't counted before it has its data.
    Settings::device().set(Count, number);
    Settings::device().flush();
}

void SavedAccounts::replace(int number, const std::string& name, const std::string& password) {
    write(number, name, password);
    // A number within the list leaves the count alone; one beyond it raises the count to that
    // number.
    if (count() < number) Settings::device().set(Count, number);
    Settings::device().flush();
}

void SavedAccounts::remove(int number) {
    const int last = count();
    if (number < 1 || number > last) return;
    // Closes the gap by copying each later account one place down. Of three accounts, removing 1
    // puts 2 into 1 and 3 into 2; then place 3 is emptied and the count becomes 2. Going upwards
    // matters, since each place is read before it is overwritten.
    for (int i = number; i < last; ++i) write(i, name(i + 1), password(i + 1));
    write(last, "", "");
    Settings::device().set(Count, last - 1);
    Settings::device().flush();
}

std::string SavedAccounts::chosenName() { return Settings::device().getText("username"); }
std::string SavedAccounts::chosenPassword() { return readSecret("password"); }

void SavedAccounts::choose(const std::string& name, const std::string& password) {
    write("username", name, "password", password);
}

void SavedAccounts::choose(int number) {
    // Of the present account the password that worked last is known; that of the list may be an older one.
    if (name(number) != chosenName()) choose(name(number), password(number));
}

std::string SavedAccounts::guestId() { return Settings::device().getText("fastloginId"); }
std::string SavedAccounts::guestPassword() { return readSecret("fastloginPassword"); }

void SavedAccounts::keepGuest(const std::string& id, const std::string& password) {
    write("fastloginId", id, "fastloginPassword", password);
}

void SavedAccounts::forgetGuest() {
    // An empty secret removes the password from both the settings and the secret store.
    writeSecret("fastloginPassword", "");
    Settings::device().remove("fastloginId");
    Settings::device().flush();
}
