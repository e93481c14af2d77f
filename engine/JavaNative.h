// For the native methods that Java calls: its texts and byte arrays as C++ values. Copy arguments with
// these first, then hop to the main thread; nothing of Java outlives the call.
#pragma once

#include "engine/Java.h"

#include <jni.h>

namespace Java {

inline std::string textOf(JNIEnv* environment, jstring text) {
    if (!text) return {};
    const jchar* characters = environment->GetStringChars(text, nullptr);
    if (!characters) return {};
    std::string result =
        toUtf8({reinterpret_cast<const char16_t*>(characters), static_cast<std::size_t>(environment->GetStringLength(text))});
    environment->ReleaseStringChars(text, characters);
    return result;
}

inline std::string bytesOf(JNIEnv* environment, jbyteArray bytes) {
    std::string result;
    if (!bytes) return result;
    result.resize(static_cast<std::size_t>(environment->GetArrayLength(bytes)));
    environment->GetByteArrayRegion(bytes, 0, static_cast<jsize>(result.size()), reinterpret_cast<jbyte*>(result.data()));
    return result;
}

}
