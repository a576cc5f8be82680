// What the shell's classes say to the game. Java finds these by their names.
#include "platform/Shell.h"
#include "platform/java/Java.h"

namespace {

void tell(const char* name, JNIEnv* java, jstring text) {
    Shell::receive(name, JsonValue::list({Java::textOf(java, text)}));
}

void report(const char* name, JNIEnv* java, jstring className, jint result, jstring message) {
    Shell::receive(name,
                   JsonValue::list({Java::textOf(java, className), result, Java::textOf(java, message)}));
}

}  // namespace

extern "C" {

#define CHANNEL(method) JNIEXPORT void JNICALL Java_com_zozereror_game_MChannel_##method
CHANNEL(onLogin)(JNIEnv* java, jclass, jstring user) { tell("onLogin", java, user); }
CHANNEL(onLogout)(JNIEnv*, jclass) { Shell::receive("onLogout", JsonValue::list()); }
CHANNEL(onPay)(JNIEnv* java, jclass, jstring result) { tell("onPay", java, result); }
CHANNEL(onfbShare)(JNIEnv* java, jclass, jstring result) { tell("onfbShare", java, result); }
CHANNEL(startAnimations)(JNIEnv*, jclass) { Shell::receive("startAnimations", JsonValue::list()); }

JNIEXPORT void JNICALL Java_com_zozereror_game_MShare_onShare(JNIEnv*, jclass) {
    Shell::receive("onShare", JsonValue::list());
}

#define PLUGIN(method)                                                           \
    JNIEXPORT void JNICALL Java_org_plugin_protocols_PluginWrapper_##method(     \
        JNIEnv* java, jclass, jstring className, jint result, jstring message) { \
        report(#method, java, className, result, message);                       \
    }
PLUGIN(nativeOnConfigResult)
PLUGIN(nativeOnPayResult)
PLUGIN(nativeOnLoginResult)
PLUGIN(nativeOnLogoutResult)
}
