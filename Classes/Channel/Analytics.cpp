/*
 * Reports a new player to two trackers: the uid to MAdjust, then sign-in, registration and role
 * creation to MVantorix.
 */
#include "Classes/Channel/Analytics.h"

#include "Classes/Channel/Trackers.h"

void Analytics::playerCreated(const std::string& uid, const std::string& server, const std::string& name) {
    MAdjust::trackEventContent(newPlayerToken, "uid", uid);
    MVantorix::trackSignin(uid, uid, server, 1);
    MVantorix::registration(uid, uid, 0, 0);
    MVantorix::trackRoleCreate(uid, uid, server, 1, name);
}
