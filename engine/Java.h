// Calls static methods of the Java side by class path and name; the JNI signature follows from the C++
// types. Tests without a virtual machine install stand-ins. A method that is missing or throws is logged
// and answers an empty value, never a crash.
#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

namespace Java {

using Value = std::variant<std::monostate, bool, std::int32_t, std::int64_t, float, std::string, std::vector<std::string>>;
using Arguments = std::vector<Value>;
using StandIn = std::function<Value(const Arguments&)>;

// vm is the JavaVM* of JNI_OnLoad.
void setVirtualMachine(void* vm);

// A stand-in comes before the real method.
void standIn(const std::string& className, const std::string& method, StandIn answer);
void clearStandIns();

// `signature` as JNI writes it. Values carry the arguments in order.
Value invoke(const char* className, const char* method, const std::string& signature, const Arguments& arguments);

template <class T> constexpr const char* signatureOf() {
    if constexpr (std::is_void_v<T>) return "V";
    else if constexpr (std::is_same_v<T, bool>) return "Z";
    else if constexpr (std::is_same_v<T, float>) return "F";
    else if constexpr (std::is_same_v<T, std::int64_t>) return "J";
    else if constexpr (std::is_integral_v<T>) return "I";
    else if constexpr (std::is_same_v<T, std::vector<std::string>>) return "[Ljava/lang/String;";
    else return "Ljava/lang/String;";
}

template <class T> Value valueOf(const T& argument) {
    if constexpr (std::is_same_v<T, bool> || std::is_same_v<T, float> || std::is_same_v<T, std::int64_t>) return argument;
    else if constexpr (std::is_integral_v<T>) return static_cast<std::int32_t>(argument);
    else if constexpr (std::is_same_v<T, std::vector<std::string>>) return argument;
    else if constexpr (std::is_same_v<T, std::optional<std::string>>) return argument ? Value(*argument) : Value();   // null
    else return std::string(std::string_view(argument));
}

// Java::call<std::string>("com/orv/wintrel/modules/UtilHelper", "calculateSHA256", text)
template <class R = void, class... A>
R call(const char* className, const char* method, const A&... arguments) {
    std::string signature = "(";
    ((signature += signatureOf<std::decay_t<A>>()), ...);
    signature += ")";
    signature += signatureOf<R>();
    [[maybe_unused]] const Value value = invoke(className, method, signature, Arguments{valueOf(arguments)...});
    if constexpr (!std::is_void_v<R>) {
        if (const R* result = std::get_if<R>(&value)) return *result;
        return R{};
    }
}

// Between Java's UTF-16 and the game's UTF-8; broken sequences become the replacement character.
std::u16string toUtf16(std::string_view utf8);
std::string toUtf8(std::u16string_view utf16);

}
