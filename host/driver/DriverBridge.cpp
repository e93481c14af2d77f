// The native of com/orv/wintrel/host/ScriptDriver: starts the game and plays a script instead of the main loop.
#include "Script.h"

#include "engine/Clock.h"
#include "engine/JavaNative.h"
#include "engine/NativeStart.h"
#include "engine/Random.h"
#include "engine/Window.h"

extern "C" JNIEXPORT jint JNICALL Java_com_orv_wintrel_host_ScriptDriver_run(
    JNIEnv* java, jclass driver, jstring file, jlong clock, jint width, jint height) {
    const jmethodID settle = java->GetStaticMethodID(driver, "settle", "(J)V");
    // A failed lookup leaves a Java exception pending, which is thrown once this returns.
    if (!settle) return 1;
    // Pinned before the game starts, so that its start already runs on the fixed clock and random
    // numbers.
    Clock::pin(static_cast<double>(clock));
    Random::pin(1);
    int result = 1;
    if (Window::open(width, height, true) && NativeStart::start(width, height)) {
        Script script([&](std::int64_t millis) {
            java->CallStaticVoidMethod(driver, settle, static_cast<jlong>(millis));
            // Describing the exception also clears it; with one pending, further calls into Java
            // are not allowed.
            if (java->ExceptionCheck()) java->ExceptionDescribe();
        });
        result = script.run(Java::textOf(java, file));
    }
    // Reached after a failed start too.
    NativeStart::finish();
    return result;
}
