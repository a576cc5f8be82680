#pragma once

#include <jni.h>

#include <initializer_list>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/core/JsonValue.h"

// The Java side of the app's shell. Any thread may call it.
class Java {
public:
    // What Java calls in the game: static native methods of one of the shell's classes. For constants outside
    // of functions. Java is told their types as it loads the library, and finds none by its name alone: one
    // that is declared with other types has a line in the log, and fails at its first call.
    class Natives {
    public:
        class Method {
        public:
            template <class Result, class... Arguments>
            Method(const char* name, Result (*function)(JNIEnv*, jclass, Arguments...))
                : m_name(name),
                  m_signature((std::string("(") + ... + typeOf<Arguments>()) + ')' + typeOf<Result>()),
                  m_function(reinterpret_cast<void*>(function)) {}

        private:
            friend class Natives;

            template <class T>
            static const char* typeOf() {
                if (std::is_void_v<T>) return "V";
                if (std::is_same_v<T, jboolean>) return "Z";
                if (std::is_same_v<T, jint>) return "I";
                if (std::is_same_v<T, jfloat>) return "F";
                static_assert(!std::is_pointer_v<T> || std::is_same_v<T, jstring>);
                return "Ljava/lang/String;";
            }

            std::string m_name, m_signature;
            void* m_function;
        };

        Natives(const char* className, std::initializer_list<Method> methods);

    private:
        friend class Java;
        void hand(JNIEnv* java) const;

        std::string m_className;
        std::vector<Method> m_methods;
    };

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
