#pragma once

#include <jni.h>

#include <initializer_list>
#include <string>

#include "engine/core/JsonValue.h"

// The Java side of the app's shell. Any thread may call it.
class Java {
public:
    // When the virtual machine loads the library, on the thread that does.
    static bool start(JavaVM* machine);

    // Calls a static method, or one of an object that an earlier call gave back. The signature is as Java's
    // compiler writes it; arguments pass as what it asks for, an object as a Hashtable of texts and a text as
    // bytes, too. A class or method that the shell lacks is skipped, an exception is logged and cleared: the
    // answer is null then.
    static JsonValue call(const std::string& target, const char* method, const std::string& signature,
                          std::initializer_list<JsonValue> arguments = {});

    // What Java hands to one of our native methods.
    static std::string textOf(JNIEnv* environment, jstring text);
};
