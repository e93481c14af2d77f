// The Java side's texts, without a virtual machine: each is a text of this process.
#pragma once

#include <jni.h>

#include <string>
#include <type_traits>

class JavaTexts {
public:
    JavaTexts() {
        functions_.GetStringChars = [](JNIEnv*, jstring text, jboolean*) { return reinterpret_cast<const jchar*>(of(text).data()); };
        functions_.GetStringLength = [](JNIEnv*, jstring text) { return static_cast<jsize>(of(text).size()); };
        functions_.ReleaseStringChars = [](JNIEnv*, jstring, const jchar*) {};
        environment.functions = &functions_;
    }
    static jstring text(std::u16string& text) { return reinterpret_cast<jstring>(&text); }
    JNIEnv environment{};

private:
    static const std::u16string& of(jstring text) { return *reinterpret_cast<const std::u16string*>(text); }
    std::remove_cvref_t<decltype(*JNIEnv::functions)> functions_{};       // phones call this type by another name
};
