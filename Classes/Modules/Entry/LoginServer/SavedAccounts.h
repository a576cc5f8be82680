#pragma once

#include <string>

// The accounts remembered on this device, numbered from 1, and the one chosen last. Names lie in the device's
// settings, passwords in its protected store; a password that an earlier version left in the settings moves
// there when it is first read.
class SavedAccounts {
public:
    static int count();
    static std::string name(int number);
    static std::string password(int number);
    // 0 when nobody of that name is saved.
    static int find(const std::string& name);

    // Unless the name is saved already; its password then stays.
    static void add(const std::string& name, const std::string& password);
    static void append(const std::string& name, const std::string& password);
    static void replace(int number, const std::string& name, const std::string& password);
    // Those behind it move up.
    static void remove(int number);

    static std::string chosenName();
    static std::string chosenPassword();
    static void choose(const std::string& name, const std::string& password);
    static void choose(int number);

    // Of the account platform's guest account.
    static std::string guestId();
    static std::string guestPassword();
    static void keepGuest(const std::string& id, const std::string& password);
    static void forgetGuest();
};
