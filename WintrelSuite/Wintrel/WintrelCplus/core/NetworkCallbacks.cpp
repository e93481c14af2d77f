// What the Java side reports of requests and downloads.
#include "AppHooks.h"
#include "WTNetworkHandler.h"
#include "engine/JavaNative.h"
#include "engine/MainThread.h"

extern "C" {

JNIEXPORT void JNICALL Java_com_orv_wintrel_network_WTJNetworkHelper_onNativeFetchSuccess(
    JNIEnv* environment, jclass, jbyteArray body, jint id, jstring digest) {
    // Body and digest are copied out here, while Java's references are still good.
    WTNetworkHandler::postFetchSuccess(id, Java::bytesOf(environment, body), Java::textOf(environment, digest));
}
// Java sends the code first, the handler wants the id first. Both are integers, so the compiler
// wouldn't notice a swap.
JNIEXPORT void JNICALL Java_com_orv_wintrel_network_WTJNetworkHelper_onNativeFetchFailure(JNIEnv*, jclass, jint code, jint id) {
    WTNetworkHandler::postFailure(id, code);
}
JNIEXPORT void JNICALL Java_com_orv_wintrel_network_WTJNetworkHelper_onNativeDownloadProgress(
    JNIEnv*, jclass, jlong first, jlong second, jint percent, jint id) {
    // The two amounts are scaled by a thousand, 512 becoming 512000, in 64 bits; the percentage
    // goes on as it is.
    WTNetworkHandler::postProgress(id, first * 1000, second * 1000, percent);
}
// Failed fetches and downloads share one path, so the id alone says which request it was.
JNIEXPORT void JNICALL Java_com_orv_wintrel_network_WTJNetworkHelper_onNativeDownloadFailure(JNIEnv*, jclass, jint code, jint id) {
    WTNetworkHandler::postFailure(id, code);
}
JNIEXPORT void JNICALL Java_com_orv_wintrel_network_WTJNetworkHelper_onNativeDownloadSuccess(JNIEnv*, jclass, jint id) {
    WTNetworkHandler::postDownloadSuccess(id);
}

JNIEXPORT void JNICALL Java_com_orv_wintrel_network_JsonDownloader_jsonFileDownloadComplete(JNIEnv* environment, jclass, jstring json) {
    // The answer to downloadJsonFile carries no id and goes to a hook, not to the network handler.
    MainThread::post([text = Java::textOf(environment, json)] {
        if (AppHooks::shared().jsonDownloaded) AppHooks::shared().jsonDownloaded(text);
    });
}

}
