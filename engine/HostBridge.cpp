// The natives of com/orv/wintrel/core/HostBridge, and what Java calls when it loads the library.
#include "engine/Files.h"
#include "engine/JavaNative.h"
#include "engine/Log.h"
#include "engine/MainThread.h"
#include "engine/NativeStart.h"
#include "engine/WebClient.h"
#include "engine/Window.h"

#include <cstdlib>
#include <string_view>
#include <unistd.h>
#include <utility>

extern "C" {

// setVirtualMachine takes the class loader from the calling thread, so it has to run here, on the
// thread that loads the library.
JNIEXPORT jint JNICALL JNI_OnLoad(JavaVM* machine, void*) {
    Java::setVirtualMachine(machine);
    return JNI_VERSION_1_4;
}

JNIEXPORT void JNICALL Java_com_orv_wintrel_core_HostBridge_setAssetRoot(JNIEnv* environment, jclass, jstring folder) {
    Files::setAssetRoot(Java::textOf(environment, folder));
}

JNIEXPORT void JNICALL Java_com_orv_wintrel_core_HostBridge_keepLog(JNIEnv* environment, jclass, jstring file, jboolean showAll) {
    Log::keepIn(Java::textOf(environment, file), showAll == JNI_TRUE);
}

JNIEXPORT jintArray JNICALL Java_com_orv_wintrel_core_HostBridge_shapeForScreen(JNIEnv* environment, jclass, jint width, jint height) {
    const auto [wide, high] = Window::shapeForScreen(width, height);
    const jint size[] = {wide, high};
    const jintArray result = environment->NewIntArray(2);
    // Without memory the array is null and an exception is pending, which Java sees on return.
    if (result) environment->SetIntArrayRegion(result, 0, 2, size);
    return result;
}

JNIEXPORT jboolean JNICALL Java_com_orv_wintrel_core_HostBridge_start(JNIEnv*, jclass, jint width, jint height) {
    // Handed over before start, so that the opener is in place when a window is wanted.
    NativeStart::setOpener([](int wide, int high) {
        const char* driver = std::getenv("SDL_VIDEODRIVER");
        // The variable may be unset, and a string_view must not be made from null, hence the test
        // before the comparison.
        return Window::open(wide, high, driver && std::string_view(driver) == "offscreen");
    });
    return NativeStart::start(width, height);
}

JNIEXPORT jboolean JNICALL Java_com_orv_wintrel_core_HostBridge_run(JNIEnv*, jclass) {
    if (!NativeStart::run()) return JNI_FALSE;
    // Only after a run that answered true; otherwise Java gets false and nothing is finished.
    NativeStart::finish();
    return JNI_TRUE;
}

JNIEXPORT void JNICALL Java_com_orv_wintrel_core_HostBridge_closeWindow(JNIEnv*, jclass, jboolean ask) {
    Window::requestClose(ask);
}

JNIEXPORT void JNICALL Java_com_orv_wintrel_core_HostBridge_onHttpDone(JNIEnv* environment, jclass, jint id, jint status, jbyteArray body) {
    // The bytes are copied now, for the array reference ends with this call while the task runs
    // later. Without mutable the captured bytes would be const and std::move would copy them.
    MainThread::post([id, status, bytes = Java::bytesOf(environment, body)]() mutable { WebClient::answer(id, status, std::move(bytes)); });
}

// SDL's activity calls this on a thread of its own, and closes when it returns. The game has its threads from Java.
JNIEXPORT int SDL_main(int, char**) {
    // pause() returns after a signal was handled, so it has to be called again.
    for (;;) pause();
}

}
