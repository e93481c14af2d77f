// What the offer, advertising and social kits report, except films and the offer wall's total (DeviceCallbacks.cpp).
// They call on threads of their own: copy the arguments, then hop to the main thread, where the bridges live. A report
// for which no bridge is registered is dropped.
#include "InMobiManager.h"
#include "MunerisX.h"
#include "marketingSdksX.h"
#include "nGageX.h"
#include "engine/JavaNative.h"
#include "engine/MainThread.h"

namespace {

void tellMuneris(void (MunerisX::*report)()) {
    MainThread::post([report] { if (MunerisX* bridge = currentMunerisBridge()) (bridge->*report)(); });
}

}

extern "C" {

// Offer walls and engagement rewards

JNIEXPORT void JNICALL Java_com_orv_analytics_SponsorPayHelper_onSponsorPayActivityResponse(
    JNIEnv* environment, jclass, jstring activity, jint code) {
    MainThread::post([name = Java::textOf(environment, activity), code] {
        if (marketingSdksX* bridge = currentMarketingBridge()) bridge->onSponsorPayActivityResponse(name, code);
    });
}
JNIEXPORT void JNICALL Java_com_orv_analytics_SponsorPayHelper_onSponsorPayActivityAvailability(
    JNIEnv* environment, jclass, jstring activity, jint available) {
    MainThread::post([name = Java::textOf(environment, activity), available] {
        if (marketingSdksX* bridge = currentMarketingBridge()) bridge->onSponsorPayActivityAvailability(name, available == 1);
    });
}
JNIEXPORT void JNICALL Java_com_orv_analytics_SponsorPayHelper_awardFreeCurrency(JNIEnv*, jclass, jint amount) {
    marketingSdksX::sharedInstance()->awardFreeCurrency(amount);          // at once, for it is told once
}
JNIEXPORT void JNICALL Java_com_orv_analytics_nGageHelper_nGageRewardNative(JNIEnv*, jclass, jint gems) {
    MainThread::post([gems] { if (nGageX* bridge = currentEngagementBridge()) bridge->onReceiveReward(gems); });
}

// Advertisements

JNIEXPORT void JNICALL Java_com_orv_analytics_AmazonAdsHelper_onProcessStarted(JNIEnv*, jclass) {
    MainThread::post([] { if (marketingSdksX* bridge = currentMarketingBridge()) bridge->onProcessStarted(); });
}
JNIEXPORT void JNICALL Java_com_orv_analytics_InMobiHelper_onNativeAdRequestSucceeded(JNIEnv* environment, jclass, jint index, jstring ad) {
    MainThread::post([index, json = Java::textOf(environment, ad)] { InMobiManager::sharedInstance()->onAdLoaded(index, json); });
}

// The second kit's networks and events

JNIEXPORT void JNICALL Java_com_quillmoor_FacebookHelper_processStarted(JNIEnv*, jclass) {
    tellMuneris(&MunerisX::onMonerisProcessStarted);
}
JNIEXPORT void JNICALL Java_com_quillmoor_FacebookHelper_processEnded(JNIEnv*, jclass) { tellMuneris(&MunerisX::onMonerisProcessEnded); }
JNIEXPORT void JNICALL Java_com_quillmoor_FacebookHelper_getInstallGameFriendsSuccess(
    JNIEnv* environment, jclass, jstring friends, jstring player) {
    MainThread::post([first = Java::textOf(environment, friends), second = Java::textOf(environment, player)] {
        if (MunerisX* bridge = currentMunerisBridge()) bridge->onGetFacebookInstallGameFriendsSuccess(first, second);
    });
}
JNIEXPORT void JNICALL Java_com_quillmoor_GooglePlusHelper_processStarted(JNIEnv*, jclass) {
    tellMuneris(&MunerisX::onMonerisProcessStarted);
}
JNIEXPORT void JNICALL Java_com_quillmoor_GooglePlusHelper_processEnded(JNIEnv*, jclass) { tellMuneris(&MunerisX::onMonerisProcessEnded); }
JNIEXPORT void JNICALL Java_com_quillmoor_EventsHelper_processStarted(JNIEnv*, jclass) { tellMuneris(&MunerisX::onMonerisProcessStarted); }
JNIEXPORT void JNICALL Java_com_quillmoor_EventsHelper_processEnded(JNIEnv*, jclass) { tellMuneris(&MunerisX::onMonerisProcessEnded); }

}
