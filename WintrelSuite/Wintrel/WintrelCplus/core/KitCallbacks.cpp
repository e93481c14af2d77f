// What the advertising, offer and social kits report, except videos and the offer wall (DeviceCallbacks.cpp).
// They call on threads of their own: copy the arguments, then hop to the main thread, where the managers live.
#include "AppHooks.h"
#include "engine/JavaNative.h"
#include "engine/MainThread.h"
#include "engine/NotBuiltYet.h"

extern "C" {

// Offer walls and engagement rewards.
JNIEXPORT void JNICALL Java_com_orv_analytics_SponsorPayHelper_onSponsorPayActivityResponse(JNIEnv* environment, jclass, jstring activity, jint code) {
    // The text is copied while the capture is built, still inside the Java call. Reading the
    // jstring in the task would be too late, as its reference ends with this call.
    MainThread::post([name = Java::textOf(environment, activity), code] {
        // The hook is tested when the task runs, not when Java calls, so one set in between still
        // gets the report. Calling an empty std::function would throw.
        if (AppHooks::shared().sponsorPayResponse) AppHooks::shared().sponsorPayResponse(name, code);
    });
}
JNIEXPORT void JNICALL Java_com_orv_analytics_SponsorPayHelper_onSponsorPayActivityAvailability(JNIEnv* environment, jclass, jstring activity, jint available) {
    // Same hop as for the response: the name becomes a text of its own before the task is queued.
    MainThread::post([name = Java::textOf(environment, activity), available] {
        // Only exactly 1 counts as available; 0, 2 or -1 all reach the hook as false.
        if (AppHooks::shared().sponsorPayAvailability) AppHooks::shared().sponsorPayAvailability(name, available == 1);
    });
}
// A bare number needs no conversion, so the environment isn't used. What was earned has its own
// hook and doesn't go through sponsorPayResponse.
JNIEXPORT void JNICALL Java_com_orv_analytics_SponsorPayHelper_awardFreeCurrency(JNIEnv*, jclass, jint gems) {
    MainThread::post([gems] {
        if (AppHooks::shared().sponsorPayEarned) AppHooks::shared().sponsorPayEarned(gems);
    });
}
JNIEXPORT void JNICALL Java_com_orv_analytics_nGageHelper_nGageRewardNative(JNIEnv*, jclass, jint) {
    MainThread::post([] { NOT_BUILT_YET(); });
}

// Advertisements.
JNIEXPORT void JNICALL Java_com_orv_analytics_AmazonAdsHelper_onProcessStarted(JNIEnv*, jclass) {
    MainThread::post([] { NOT_BUILT_YET(); });
}
JNIEXPORT void JNICALL Java_com_orv_analytics_InMobiHelper_onNativeAdRequestSucceeded(JNIEnv* environment, jclass, jint index, jstring ad) {
    // The advertisement travels as unparsed JSON; reading it is left to whoever sets the hook.
    MainThread::post([index, json = Java::textOf(environment, ad)] {
        // The index is passed back unchanged beside the text, so that the receiver can tell
        // several answers apart.
        if (AppHooks::shared().nativeAdLoaded) AppHooks::shared().nativeAdLoaded(index, json);
    });
}

// The second kit's networks and events.
JNIEXPORT void JNICALL Java_com_quillmoor_FacebookHelper_processStarted(JNIEnv*, jclass) {
    MainThread::post([] { NOT_BUILT_YET(); });
}
JNIEXPORT void JNICALL Java_com_quillmoor_FacebookHelper_processEnded(JNIEnv*, jclass) {
    MainThread::post([] { NOT_BUILT_YET(); });
}
JNIEXPORT void JNICALL Java_com_quillmoor_FacebookHelper_getInstallGameFriendsSuccess(JNIEnv*, jclass, jstring, jstring) {
    MainThread::post([] { NOT_BUILT_YET(); });
}
JNIEXPORT void JNICALL Java_com_quillmoor_GooglePlusHelper_processStarted(JNIEnv*, jclass) {
    MainThread::post([] { NOT_BUILT_YET(); });
}
JNIEXPORT void JNICALL Java_com_quillmoor_GooglePlusHelper_processEnded(JNIEnv*, jclass) {
    MainThread::post([] { NOT_BUILT_YET(); });
}
JNIEXPORT void JNICALL Java_com_quillmoor_EventsHelper_processStarted(JNIEnv*, jclass) {
    MainThread::post([] { NOT_BUILT_YET(); });
}
JNIEXPORT void JNICALL Java_com_quillmoor_EventsHelper_processEnded(JNIEnv*, jclass) {
    MainThread::post([] { NOT_BUILT_YET(); });
}

}
