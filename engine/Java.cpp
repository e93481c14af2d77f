#include "engine/Java.h"

#include "engine/JavaNative.h"
#include "engine/Log.h"
#include "engine/Utf8.h"

#include <algorithm>
#include <atomic>
#include <mutex>
#include <set>
#include <shared_mutex>
#include <unordered_map>
#include <utility>

namespace {

using namespace Java;

struct Method {
    jclass owner = nullptr;        // a global reference; null: the method does not exist
    // Valid only while the class stays loaded, which the global reference ensures.
    jmethodID id = nullptr;
};

// Lives to the end of the process, for Java's threads may still call while statics are torn down.
struct JavaState {
    std::atomic<JavaVM*> machine = nullptr;
    std::atomic<jobject> loader = nullptr;   // of the application's classes; attached threads see only the system's
    // Guards the three containers below; machine and loader are atomics and are read without it.
    std::shared_mutex mutex;
    std::unordered_map<std::string, StandIn> standIns;
    std::unordered_map<std::string, Method> methods;
    std::set<std::string> skipped;           // called without a machine, logged once
};

JavaState& javaState() {
    static JavaState& instance = *new JavaState;
    return instance;
}

// A thread that this library attached leaves the machine when it ends. Java's own threads stay as they are.
struct Attachment {
    JavaVM* machine = nullptr;
    ~Attachment() { if (machine) machine->DetachCurrentThread(); }
};

// The phone's header asks for the address of a JNIEnv*, the desktop's for that of a void*.
template <class Environment>
jint attachAsDaemon(JavaVM* machine, jint (JavaVM::*attach)(Environment**, void*), void*& environment) {
    // The compiler takes Environment from the member pointer passed in, JNIEnv or void, so one
    // call compiles with either header.
    Environment* attached = nullptr;
    const jint result = (machine->*attach)(&attached, nullptr);
    environment = attached;
    return result;
}

JNIEnv* currentEnvironment() {
    JavaVM* machine = javaState().machine;
    if (!machine) return nullptr;
    void* environment = nullptr;
    // Java's own threads and those attached earlier end here, so only a thread attached below gets
    // an Attachment that will detach it.
    if (machine->GetEnv(&environment, JNI_VERSION_1_4) == JNI_OK) return static_cast<JNIEnv*>(environment);
    if (attachAsDaemon(machine, &JavaVM::AttachCurrentThreadAsDaemon, environment) != JNI_OK) return nullptr;
    thread_local Attachment attachment;
    attachment.machine = machine;
    return static_cast<JNIEnv*>(environment);
}

class LocalFrame {
public:
    // A thread attached from C++ does not return to Java, which would free its local references;
    // without a frame they would pile up until it detaches. Only a frame that was pushed may be
    // popped.
    explicit LocalFrame(JNIEnv* environment) : environment_(environment), pushed_(environment->PushLocalFrame(32) == 0) {}
    ~LocalFrame() { if (pushed_) environment_->PopLocalFrame(nullptr); }
    LocalFrame(const LocalFrame&) = delete;
    LocalFrame& operator=(const LocalFrame&) = delete;
    explicit operator bool() const { return pushed_; }

private:
    JNIEnv* environment_;
    bool pushed_;
};

// Clears what Java threw, for a pending exception breaks the next call. Answers its text, "" when there was none.
std::string takeException(JNIEnv* environment) {
    const jthrowable thrown = environment->ExceptionOccurred();
    if (!thrown) return {};
    // Must come before toString is looked up and called, which is not allowed while an exception
    // is pending. The reference in thrown stays usable.
    environment->ExceptionClear();
    std::string text;
    const jmethodID toString = environment->GetMethodID(environment->GetObjectClass(thrown), "toString", "()Ljava/lang/String;");
    const jobject told = toString ? environment->CallObjectMethod(thrown, toString) : nullptr;
    // toString may throw in its turn; that is cleared too, and the text stays empty.
    if (environment->ExceptionCheck()) environment->ExceptionClear();
    else text = textOf(environment, static_cast<jstring>(told));
    constexpr std::size_t ENOUGH = 300;   // a message may quote whole inputs
    if (text.size() > ENOUGH) text.resize(ENOUGH);
    // Not empty here, for callers read an empty text as "nothing was thrown".
    return text.empty() ? "an exception without a text" : text;
}

jstring newText(JNIEnv* environment, std::string_view text) {
    const std::u16string wide = toUtf16(text);
    // NewStringUTF would expect Java's modified UTF-8, which writes characters above U+FFFF
    // differently, so the text goes over as UTF-16. The result is null, with an exception pending,
    // when memory runs out.
    return environment->NewString(reinterpret_cast<const jchar*>(wide.data()), static_cast<jsize>(wide.size()));
}

jclass findClass(JNIEnv* environment, const char* name) {
    const jobject loader = javaState().loader;
    if (!loader) return environment->FindClass(name);
    // loadClass wants dots where FindClass wants slashes: "java/lang/String" becomes
    // "java.lang.String".
    std::string dotted(name);
    std::replace(dotted.begin(), dotted.end(), '/', '.');
    const jmethodID load =
        environment->GetMethodID(environment->GetObjectClass(loader), "loadClass", "(Ljava/lang/String;)Ljava/lang/Class;");
    return load ? static_cast<jclass>(environment->CallObjectMethod(loader, load, newText(environment, dotted))) : nullptr;
}

Method findMethod(JNIEnv* environment, const char* className, const char* name, const std::string& signature, const std::string& key) {
    JavaState& s = javaState();
    {
        const std::shared_lock lock(s.mutex);
        const auto known = s.methods.find(key);
        if (known != s.methods.end()) return known->second;
    }
    // Unlocked: finding a class runs its static initialiser, which may call back into this library.
    Method method;
    const jclass owner = findClass(environment, className);
    if (owner && !environment->ExceptionCheck()) method.id = environment->GetStaticMethodID(owner, name, signature.c_str());
    const std::string reason = takeException(environment);
    // The local reference belongs to this thread and ends with the caller's LocalFrame; the cache
    // needs one that outlasts both.
    if (method.id) method.owner = static_cast<jclass>(environment->NewGlobalRef(owner));
    else Log::warn("Java has no " + key + (reason.empty() ? "" : ": " + reason));
    const std::unique_lock lock(s.mutex);
    // Another thread may have stored the same key meanwhile; then its entry counts and the
    // reference made here is given back. A missing method is stored too, with a null owner, so
    // that it is not searched for again.
    const auto [place, added] = s.methods.emplace(key, method);
    if (!added && method.owner) environment->DeleteGlobalRef(method.owner);
    return place->second;
}

// One argument as its place in the signature asks for it; false when the value is of another kind.
bool toJava(JNIEnv* environment, std::string_view type, const Value& value, jvalue& result) {
    result = {};
    if (type == "Z") { if (const auto* v = std::get_if<bool>(&value)) { result.z = *v; return true; } return false; }
    if (type == "I") { if (const auto* v = std::get_if<std::int32_t>(&value)) { result.i = *v; return true; } return false; }
    if (type == "J") { if (const auto* v = std::get_if<std::int64_t>(&value)) { result.j = *v; return true; } return false; }
    if (type == "F") { if (const auto* v = std::get_if<float>(&value)) { result.f = *v; return true; } return false; }
    // The four primitive types have returned above, so an empty value is refused for them and
    // passes as null only after them.
    if (std::holds_alternative<std::monostate>(value)) return true;   // null
    if (type == signatureOf<std::string>()) {
        const auto* text = std::get_if<std::string>(&value);
        if (text) result.l = newText(environment, *text);
        return text && result.l;
    }
    const auto* texts = std::get_if<std::vector<std::string>>(&value);
    if (!texts || type != signatureOf<std::vector<std::string>>()) return false;
    const jclass textClass = environment->FindClass("java/lang/String");
    const jobjectArray array = textClass ? environment->NewObjectArray(static_cast<jsize>(texts->size()), textClass, nullptr) : nullptr;
    if (!array) return false;
    for (std::size_t i = 0; i < texts->size(); ++i) {
        const jstring text = newText(environment, (*texts)[i]);
        if (!text) return false;
        environment->SetObjectArrayElement(array, static_cast<jsize>(i), text);
        // Freed at once, or a list of 1000 texts would hold 1000 references in a frame made for
        // 32.
        environment->DeleteLocalRef(text);
    }
    result.l = array;
    return true;
}

// The next type of a signature, which is taken off its front; "" at the end of the parameters.
std::string_view takeType(std::string_view& signature) {
    std::size_t length = 0;
    while (length < signature.size() && signature[length] == '[') ++length;
    if (length >= signature.size() || signature[length] == ')') return {};
    // For "[Ljava/lang/String;I)V" the bracket is skipped, the semicolon is found at 18, and 19
    // characters are taken, leaving "I)V". Without a semicolon the rest of the signature is taken.
    if (signature[length] == 'L') length = std::min(signature.find(';', length), signature.size() - 1);
    const std::string_view type = signature.substr(0, length + 1);
    signature.remove_prefix(length + 1);
    return type;
}

bool toJava(JNIEnv* environment, std::string_view signature, const Arguments& arguments, std::vector<jvalue>& result) {
    if (signature.starts_with('(')) signature.remove_prefix(1);
    result.reserve(arguments.size() + 1);
    for (const Value& argument : arguments) {
        const std::string_view type = takeType(signature);
        if (type.empty() || !toJava(environment, type, argument, result.emplace_back())) return false;
    }
    // Too few arguments leave a type over and are refused here; too many meet an empty type in the
    // loop. "(IZ)V" thus fits exactly an int and a bool.
    return takeType(signature).empty();
}

// The casts choose the alternative of Value that call<R> later asks for by its exact type. An 'L'
// result is read as a string, so the Java method must return one.
Value callMethod(JNIEnv* environment, const Method& method, std::string_view result, const jvalue* arguments) {
    switch (result.empty() ? 'V' : result.front()) {
    case 'Z': return environment->CallStaticBooleanMethodA(method.owner, method.id, arguments) != JNI_FALSE;
    case 'I': return static_cast<std::int32_t>(environment->CallStaticIntMethodA(method.owner, method.id, arguments));
    case 'J': return static_cast<std::int64_t>(environment->CallStaticLongMethodA(method.owner, method.id, arguments));
    case 'F': return environment->CallStaticFloatMethodA(method.owner, method.id, arguments);
    case 'L': {
        const jobject text = environment->CallStaticObjectMethodA(method.owner, method.id, arguments);
        // The text must not be read while an exception is pending; invoke takes and logs it.
        if (environment->ExceptionCheck()) return {};
        return textOf(environment, static_cast<jstring>(text));
    }
    default: environment->CallStaticVoidMethodA(method.owner, method.id, arguments); return {};
    }
}

}

void Java::setVirtualMachine(void* vm) {
    JavaState& s = javaState();
    // Stored first, because currentEnvironment reads it.
    s.machine = static_cast<JavaVM*>(vm);
    JNIEnv* environment = currentEnvironment();
    if (!environment) return;
    const LocalFrame frame(environment);
    if (!frame) return;
    // The thread that loads the library knows the application's class loader; later threads need not.
    const jclass thread = environment->FindClass("java/lang/Thread");
    // Each step runs only if the one before gave something, so a failure anywhere comes down to
    // takeException. Without a loader findClass falls back to FindClass.
    const jmethodID current = thread ? environment->GetStaticMethodID(thread, "currentThread", "()Ljava/lang/Thread;") : nullptr;
    const jmethodID loaderOf = current ? environment->GetMethodID(thread, "getContextClassLoader", "()Ljava/lang/ClassLoader;") : nullptr;
    const jobject self = loaderOf ? environment->CallStaticObjectMethod(thread, current) : nullptr;
    const jobject loader = self && !environment->ExceptionCheck() ? environment->CallObjectMethod(self, loaderOf) : nullptr;
    if (const std::string reason = takeException(environment); !reason.empty()) Log::warn("asking Java for the class loader: " + reason);
    else if (loader) s.loader = environment->NewGlobalRef(loader);
}


void Java::standIn(const std::string& className, const std::string& method, StandIn answer) {
    const std::unique_lock lock(javaState().mutex);
    javaState().standIns.insert_or_assign(className + "." + method, std::move(answer));
}

void Java::clearStandIns() {
    const std::unique_lock lock(javaState().mutex);
    javaState().standIns.clear();
}

Value Java::invoke(const char* className, const char* method, const std::string& signature, const Arguments& arguments) {
    JavaState& s = javaState();
    std::string key = std::string(className) + "." + method;
    StandIn standIn;
    {
        const std::shared_lock lock(s.mutex);
        const auto found = s.standIns.find(key);
        if (found != s.standIns.end()) standIn = found->second;
    }
    if (standIn) return standIn(arguments);

    JNIEnv* environment = currentEnvironment();
    if (!environment) {
        const std::unique_lock lock(s.mutex);
        if (s.skipped.insert(key).second) Log::info("without Java, " + key + " answers nothing");
        return {};
    }
    // Holds the references made for the search, the arguments and the result. The answer consists
    // of C++ values and outlives it.
    const LocalFrame frame(environment);
    if (!frame) {
        Log::warn("calling " + key + ": " + takeException(environment));
        return {};
    }
    key += signature;
    const Method found = findMethod(environment, className, method, signature, key);
    if (!found.owner) return {};
    std::vector<jvalue> values;
    if (!toJava(environment, signature, arguments, values)) {
        Log::warn("calling " + key + ": the arguments do not fit" + takeException(environment));
        return {};
    }
    const Value answer = callMethod(environment, found, std::string_view(signature).substr(signature.find(')') + 1), values.data());
    // After an exception the returned value means nothing and is dropped.
    if (const std::string reason = takeException(environment); !reason.empty()) {
        Log::warn("in " + key + ": " + reason);
        return {};
    }
    return answer;
}

std::u16string Java::toUtf16(std::string_view utf8) {
    std::u16string result;
    result.reserve(utf8.size());
    for (std::size_t at = 0; at < utf8.size();) {
        const char32_t c = Utf8::take(utf8, at);
        if (c < 0x10000) result += static_cast<char16_t>(c);
        else {
            // U+1F600 less 0x10000 is 0xF600, whose upper bits 0x3D give D83D; the low ten bits,
            // 0x200, give DE00. The subtraction does not touch those, so the second line can do
            // without it.
            result += static_cast<char16_t>(0xD800 + ((c - 0x10000) >> 10));
            result += static_cast<char16_t>(0xDC00 + (c & 0x3FF));
        }
    }
    return result;
}

std::string Java::toUtf8(std::u16string_view utf16) {
    std::string result;
    result.reserve(utf16.size());
    for (std::size_t i = 0; i < utf16.size(); ++i) {
        char32_t c = utf16[i];
        const bool high = c >= 0xD800 && c < 0xDC00;
        // D83D DE00 gives 0x10000 + 0xF400 + 0x200 = 0x1F600, and ++i takes the second half along.
        // A half without its partner is replaced alone, and the unit after it is read afresh.
        if (high && i + 1 < utf16.size() && utf16[i + 1] >= 0xDC00 && utf16[i + 1] < 0xE000)
            c = 0x10000 + ((c - 0xD800) << 10) + (utf16[++i] - 0xDC00);
        else if (c >= 0xD800 && c < 0xE000) c = Utf8::REPLACEMENT;
        Utf8::append(result, c);
    }
    return result;
}
