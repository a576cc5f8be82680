// What the shell's classes say to the game.
#include "platform/Shell.h"
#include "platform/java/Java.h"

namespace {

// The jstring is valid only during this native call, so its text is taken out here, before
// Shell::receive puts the handler off to a later frame on the main thread.
void tell(const char* name, JNIEnv* java, jstring text) {
    Shell::receive(name, JsonValue::list({Java::textOf(java, text)}));
}

// Handlers get these by position: class name, result, message.
void report(const char* name, JNIEnv* java, jstring className, jint result, jstring message) {
    Shell::receive(name,
                   JsonValue::list({Java::textOf(java, className), result, Java::textOf(java, message)}));
}

// Each name and parameter list must match a native method that the Java class declares. The plus
// turns a lambda without captures into the plain function pointer that JNI calls.
const Java::Natives channel(
    "com/zozereror/game/MChannel",
    {{"onLogin", +[](JNIEnv* java, jclass, jstring user) { tell("onLogin", java, user); }},
     {"onLogout", +[](JNIEnv*, jclass) { Shell::receive("onLogout", JsonValue::list()); }},
     {"onPay", +[](JNIEnv* java, jclass, jstring result) { tell("onPay", java, result); }},
     {"onfbShare", +[](JNIEnv* java, jclass, jstring result) { tell("onfbShare", java, result); }},
     {"startAnimations", +[](JNIEnv*, jclass) { Shell::receive("startAnimations", JsonValue::list()); }}});

const Java::Natives sharing("com/zozereror/game/MShare", {{"onShare", +[](JNIEnv*, jclass) {
                                                               Shell::receive("onShare", JsonValue::list());
                                                           }}});

// One word serves as Java's method name and as the handler's: RESULT(nativeOnPayResult) registers
// "nativeOnPayResult" and reports under that same name to Shell::handle's table.
#define RESULT(method)                                                                 \
    {                                                                                  \
#method, +[](JNIEnv * java, jclass, jstring className, jint result,            \
                     jstring text) { report(#method, java, className, result, text); } \
    }
const Java::Natives plugin("org/plugin/protocols/PluginWrapper",
                           {RESULT(nativeOnConfigResult), RESULT(nativeOnPayResult),
                            RESULT(nativeOnLoginResult), RESULT(nativeOnLogoutResult)});

}  // namespace
