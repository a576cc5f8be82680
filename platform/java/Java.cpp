/*
 * Lets the game call Java, and Java call the game, through JNI. JNI_OnLoad leads to Java::start,
 * which stores the virtual machine and the app's class loader, makes print the log's sink and
 * registers the native functions that static Natives objects have collected. Java::call then works
 * on any thread: a Visit attaches it if need be, a Frame bounds its references, the signature
 * steers how JSON arguments become Java values, and the result is turned back into JSON. Classes
 * are looked up through the stored loader, so start has to come first. A pending exception must be
 * cleared before the next ordinary JNI call.
 */
#include "platform/java/Java.h"

#include <algorithm>
#include <atomic>
#include <clocale>
#include <cstdlib>
#include <map>
#include <mutex>
#include <set>

#include "engine/core/Log.h"

namespace {

// Null until start sets it. A Visit made before that has no Java, its Frame stays closed, and the
// caller returns.
JavaVM* machine = nullptr;
jobject loader = nullptr;  // Of the app's classes: on a thread of ours Java would only find its own.
std::atomic<bool> isEnding = false;  // The process: whoever called Java now would wait for ever.

// A static within a function exists as soon as the first Natives constructor asks for it, whatever
// order the constants of different files are built in.
std::vector<const Java::Natives*>& allNatives() {
    static std::vector<const Java::Natives*> all;
    return all;
}

// A thread of ours is Java's guest only for as long as it is there: at the process's end Java lets nobody go.
class Visit {
public:
    // A thread that Java knows already, because it is Java's own or an outer Visit attached it, is
    // used as it is and not detached here. That matters when Java::call logs: print makes a second
    // Visit on the same thread, and the call still needs its JNIEnv afterwards.
    Visit() {
        void* java = nullptr;
        if (!machine || isEnding) return;
        // Attached as a daemon, the thread does not hold up the virtual machine when that shuts
        // down.
        if (machine->GetEnv(&java, JNI_VERSION_1_4) == JNI_EDETACHED)
            m_isGuest = machine->AttachCurrentThreadAsDaemon(&java, nullptr) == JNI_OK;
        m_java = static_cast<JNIEnv*>(java);
    }
    Visit(const Visit&) = delete;
    ~Visit() {
        if (m_isGuest) machine->DetachCurrentThread();
    }
    JNIEnv* java() const { return m_java; }

private:
    JNIEnv* m_java = nullptr;
    bool m_isGuest = false;
};

// All references that are made within it are released with it.
class Frame {
public:
    // Null is allowed, as a Visit without Java gives it: the frame is then not open, so callers
    // test the frame alone for both failures. The 32 is the number of local references that Java
    // is asked to have room for.
    explicit Frame(JNIEnv* java) : m_java(java), m_isOpen(java && java->PushLocalFrame(32) == 0) {}
    ~Frame() {
        if (m_isOpen) m_java->PopLocalFrame(nullptr);
    }
    // Hands one on to the frame around this one.
    template <class T>
    T with(T reference) {
        // Marked as closed first, because PopLocalFrame ends this frame and the destructor would
        // otherwise pop the one around it. The reference that comes back is a new one, valid in
        // the outer frame.
        return m_isOpen = false, static_cast<T>(m_java->PopLocalFrame(reference));
    }
    explicit operator bool() const { return m_isOpen; }

private:
    JNIEnv* m_java;
    bool m_isOpen;
};

// While an exception is pending no other call may be made.
bool hasThrown(JNIEnv* java, const std::string& where) {
    const jthrowable thrown = java->ExceptionOccurred();
    if (!thrown) return false;
    java->ExceptionClear();
    const jmethodID describe =
        java->GetMethodID(java->GetObjectClass(thrown), "toString", "()Ljava/lang/String;");
    const auto words = static_cast<jstring>(java->CallObjectMethod(thrown, describe));
    // Describing the exception can throw in its turn. That one is cleared too before logWarning,
    // whose sink calls Java again.
    const bool isSpeechless = java->ExceptionCheck();
    java->ExceptionClear();
    logWarning("%s threw %s", where.c_str(), isSpeechless ? "something" : Java::textOf(java, words).c_str());
    return true;
}

jbyteArray newBytes(JNIEnv* java, std::string_view bytes) {
    const auto size = static_cast<jsize>(bytes.size());
    const jbyteArray array = java->NewByteArray(size);
    if (array) java->SetByteArrayRegion(array, 0, size, reinterpret_cast<const jbyte*>(bytes.data()));
    return array;
}

std::string bytesOf(JNIEnv* java, jbyteArray array) {
    if (!array) return {};
    std::string bytes(static_cast<std::size_t>(java->GetArrayLength(array)), '\0');
    java->GetByteArrayRegion(array, 0, static_cast<jsize>(bytes.size()),
                             reinterpret_cast<jbyte*>(bytes.data()));
    return bytes;
}

// As bytes: what JNI calls UTF-8 is another code for most of the little pictures that people type. With an
// exception pending when it fails.
jstring makeText(JNIEnv* java, std::string_view text) {
    const jclass type = java->FindClass("java/lang/String");
    const jmethodID make = java->GetMethodID(type, "<init>", "([BLjava/lang/String;)V");
    const jbyteArray bytes = newBytes(java, text);
    // Without the byte array there is nothing to build from: the result is null and the exception
    // of newBytes stays pending for the caller.
    return bytes ? static_cast<jstring>(java->NewObject(type, make, bytes, java->NewStringUTF("UTF-8")))
                 : nullptr;
}

// Gives the text to the caller's frame, while the class and the byte array go with this one. If
// Java throws, the exception is logged and cleared and the result is null.
jstring newText(JNIEnv* java, std::string_view text) {
    Frame frame(java);
    const jstring made = makeText(java, text);
    return frame.with(hasThrown(java, "a text") ? nullptr : made);
}

// A phone drops what is written to the standard error, and keeps what Java prints there. Nothing here may
// log.
void print(LogLevel level, std::string_view line) {
    const Visit visit;
    JNIEnv* const java = visit.java();
    const Frame frame(java);
    if (!frame) return;
    const jclass system = java->FindClass("java/lang/System");
    const jobject out =
        java->GetStaticObjectField(system, java->GetStaticFieldID(system, "err", "Ljava/io/PrintStream;"));
    const jmethodID method = java->GetMethodID(java->GetObjectClass(out), "println", "(Ljava/lang/String;)V");
    // The level's number picks the letter: 0 gives D, 1 I, 2 W and 3 E, so the order must match
    // LogLevel. It uses makeText because newText logs its failures, which would lead back into
    // print.
    const jstring text = makeText(java, std::string{"DIWE"[static_cast<int>(level)], ' '}.append(line));
    if (!java->ExceptionCheck()) java->CallVoidMethod(out, method, text);
    // Cleared in silence, so that a failed log line leaves no exception behind for the code that
    // logged.
    if (java->ExceptionCheck()) java->ExceptionClear();
}

jobject newTable(JNIEnv* java, const JsonValue& texts) {
    const jclass type = java->FindClass("java/util/Hashtable");
    const jobject table = java->NewObject(type, java->GetMethodID(type, "<init>", "()V"));
    const jmethodID put =
        java->GetMethodID(type, "put", "(Ljava/lang/Object;Ljava/lang/Object;)Ljava/lang/Object;");
    for (const auto& [name, text] : texts.members()) {
        // One frame for each entry, or a large table would pile up two texts and the old value
        // that put returns per entry. A Hashtable takes no null, so a text that could not be made
        // causes an exception: it is logged, and the table stays with the entries so far.
        const Frame frame(java);
        java->CallObjectMethod(table, put, newText(java, name), newText(java, text.toText()));
        if (hasThrown(java, "a table")) break;
    }
    return table;
}

// Takes the first type off a signature.
std::string_view takeType(std::string_view& signature) {
    // In "ILjava/lang/String;)V" the first call takes "I". The second finds ';' at 17 and takes 18
    // characters, which leaves ")V". An array counts as two characters, which fits arrays of
    // primitives such as "[B".
    const std::size_t size = signature[0] == 'L' ? signature.find(';') + 1 : signature[0] == '[' ? 2 : 1;
    const std::string_view type = signature.substr(0, size);
    signature.remove_prefix(size);
    return type;
}

// The type in the signature decides, not the kind of the JSON value: a number for a String
// parameter goes as its text. Types not named here are passed as texts too.
jvalue argumentOf(JNIEnv* java, std::string_view type, const JsonValue& value) {
    jvalue argument{};
    if (type == "I")
        argument.i = value.asInt();
    else if (type == "J")
        argument.j = value.asInt64();
    else if (type == "Z")
        argument.z = value.asBool();
    else if (type == "[B")
        argument.l = newBytes(java, value.textView());
    else if (type == "Ljava/util/Hashtable;")
        argument.l = newTable(java, value);
    else
        argument.l = newText(java, value.toText());
    return argument;
}

// Objects that Java gave to the game, by the names under which it calls them.
class Objects {
public:
    // A local reference would die with the frame of the call that made the object, hence the
    // global one. A second object of the same name replaces the first, whose global reference is
    // released.
    std::string keep(JNIEnv* java, jobject object, const std::string& name) {
        const std::lock_guard lock(m_mutex);
        jobject& kept = m_all[name];
        if (kept) java->DeleteGlobalRef(kept);
        kept = java->NewGlobalRef(object);
        return name;
    }
    // For this frame; null when there is none of that name.
    jobject find(JNIEnv* java, const std::string& name) {
        // The local reference is made under the lock. Otherwise another thread in keep could
        // delete the global one between the search and its use.
        const std::lock_guard lock(m_mutex);
        const auto found = m_all.find(name);
        return found == m_all.end() ? nullptr : java->NewLocalRef(found->second);
    }

private:
    std::mutex m_mutex;
    std::map<std::string, jobject> m_all;
} objects;

// loadClass wants dots where JNI names have slashes: "java/lang/String" becomes
// "java.lang.String". A class that is not found leaves its exception pending, and callers must
// check for it before they use the result.
jclass findClass(JNIEnv* java, std::string name) {
    std::ranges::replace(name, '/', '.');
    const jmethodID load =
        java->GetMethodID(java->GetObjectClass(loader), "loadClass", "(Ljava/lang/String;)Ljava/lang/Class;");
    return static_cast<jclass>(java->CallObjectMethod(loader, load, newText(java, name)));
}

void sayOnce(const std::string& missing) {
    static std::mutex mutex;
    static std::set<std::string> said;
    const std::lock_guard lock(mutex);
    // The set remembers what was reported, so a call that is repeated in every frame of the game
    // writes one line and not thousands.
    if (said.insert(missing).second) logInfo("The shell has no %s", missing.c_str());
}

}  // namespace

// Keeps the object's address for start, so the object must stay where it is and be built before
// the library's JNI_OnLoad runs, as static ones are.
Java::Natives::Natives(const char* className, std::initializer_list<Method> methods)
    : m_className(className), m_methods(methods) {
    allNatives().push_back(this);
}

void Java::Natives::hand(JNIEnv* java) const {
    const jclass type = findClass(java, m_className);
    // The shell may lack the whole class. Its functions are then skipped with one line in the log,
    // and start goes on with the next class.
    if (java->ExceptionCheck()) {
        java->ExceptionClear();
        return sayOnce(m_className);
    }
    for (const Method& method : m_methods) {
        JNINativeMethod native{const_cast<char*>(method.m_name.c_str()),
                               const_cast<char*>(method.m_signature.c_str()), method.m_function};
        // Registered one by one, so that a function whose name or types Java does not know leaves
        // the others of its class usable. The failure throws as well, hence the clearing before
        // the log.
        if (java->RegisterNatives(type, &native, 1) == JNI_OK) continue;
        java->ExceptionClear();
        sayOnce("native " + m_className + '.' + method.m_name + method.m_signature);
    }
}

bool Java::start(JavaVM* virtualMachine) {
    // Set before the Visit, which takes its JNIEnv from it.
    machine = virtualMachine;
    const Visit visit;
    JNIEnv* const java = visit.java();
    const Frame frame(java);
    if (!frame) return false;
    // Here, and only here, Java looks where the class that loads this library came from.
    const jclass view = java->FindClass("com/zozereror/game/GameView");
    if (hasThrown(java, "Loading the game")) return false;
    const jmethodID ask =
        java->GetMethodID(java->GetObjectClass(view), "getClassLoader", "()Ljava/lang/ClassLoader;");
    const jobject found = java->CallObjectMethod(view, ask);
    if (hasThrown(java, "Loading the game")) return false;
    // Made global because it outlives this frame and serves other threads. It has to be set before
    // the natives are handed over, as hand finds their classes through it; the sink is set before
    // that too, so what is missing gets logged by print.
    loader = java->NewGlobalRef(found);
    setLogSink(print);
    std::atexit([] { isEnding = true; });
    for (const Natives* natives : allNatives()) natives->hand(java);
    return true;
}

std::string Java::textOf(JNIEnv* java, jstring text) {
    // Drops the byte array and the encoding's name on return, which matters to callers that run
    // long in one frame. A null text gives an empty string.
    const Frame frame(java);
    if (!text) return {};
    const jmethodID encode =
        java->GetMethodID(java->GetObjectClass(text), "getBytes", "(Ljava/lang/String;)[B");
    const jobject bytes = java->CallObjectMethod(text, encode, java->NewStringUTF("UTF-8"));
    return hasThrown(java, "a text") ? "" : bytesOf(java, static_cast<jbyteArray>(bytes));
}

JsonValue Java::call(const std::string& target, const char* method, const std::string& signature,
                     std::initializer_list<JsonValue> arguments) {
    const Visit visit;
    JNIEnv* const java = visit.java();
    const Frame frame(java);
    if (!frame) return nullptr;
    const std::string where = target + '.' + method;
    // A name under which an object was kept wins over a class of that name; without such an object
    // the target is taken as a class and the method as a static one.
    const jobject object = objects.find(java, target);
    const jclass type = object ? java->GetObjectClass(object) : findClass(java, target);
    // If the class was not found its exception is still pending, and no method may be looked up
    // then. Both failures end below with a null answer and one line in the log.
    const jmethodID id = java->ExceptionCheck() ? nullptr
                         : object               ? java->GetMethodID(type, method, signature.c_str())
                                                : java->GetStaticMethodID(type, method, signature.c_str());
    if (!id) {
        java->ExceptionClear();
        sayOnce(where + signature);
        return nullptr;
    }

    // For "(ZI)V" the bracket goes first, the loop takes "Z" and "I", the closing bracket goes
    // next, and "V" is left as the result's type. There must be as many arguments as the signature
    // has parameters.
    std::string_view types = signature;
    types.remove_prefix(1);
    std::vector<jvalue> given;
    for (const JsonValue& argument : arguments) given.push_back(argumentOf(java, takeType(types), argument));
    types.remove_prefix(1);
    if (hasThrown(java, where)) return nullptr;

    JsonValue answer;
    if (object) {
        // Methods of kept objects are called as void ones and bring back no value.
        java->CallVoidMethodA(object, id, given.data());
    } else if (types == "V") {
        java->CallStaticVoidMethodA(type, id, given.data());
    } else if (types == "I") {
        answer = java->CallStaticIntMethodA(type, id, given.data());
    } else if (types == "Z") {
        answer = java->CallStaticBooleanMethodA(type, id, given.data()) == JNI_TRUE;
    } else {
        const jobject made = java->CallStaticObjectMethodA(type, id, given.data());
        if (hasThrown(java, where) || !made) return nullptr;
        if (types == "[B") return bytesOf(java, static_cast<jbyteArray>(made));
        if (types == "Ljava/lang/String;") return textOf(java, static_cast<jstring>(made));
        // Any other object stays on this side under the first argument's text, so such a call
        // needs at least one argument. The caller gets that name and can use it as the target of
        // later calls.
        return objects.keep(java, made, arguments.begin()->asText());
    }
    return hasThrown(java, where) ? nullptr : answer;
}

// Java calls this as it loads the library. JNI_ERR makes the loading fail, so the app does not run
// on without its class loader.
extern "C" JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* virtualMachine, void*) {
    // On a desk the machine speaks the user's language, in which a half may be "0,5". Ours is always 0.5.
    std::setlocale(LC_NUMERIC, "C");
    return Java::start(virtualMachine) ? JNI_VERSION_1_4 : JNI_ERR;
}
