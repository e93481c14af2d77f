// What the Java side reports of the app, its web view, e-mails, notifications and video advertisements.
#include "AppHooks.h"
#include "LayerWebView.h"
#include "WTEmailWrapper.h"
#include "WTFileUtil.h"
#include "WTLog.h"
#include "WTOwedRewards.h"
#include "WTPushNotificationWrapper.h"
#include "engine/Application.h"
#include "engine/Director.h"
#include "engine/JavaNative.h"
#include "engine/MainThread.h"

namespace {

constexpr double PATIENCE = 5;                           // seconds that Java waits for the main thread before it goes on closing the app

// The kits tell of it once: the main thread may never come to hear of it.
void videoAdEnded(int result) {
    WTOwedRewards::filmEnded(result);
    MainThread::post([result] {
        if (AppHooks::shared().videoAdResponse) AppHooks::shared().videoAdResponse(result);
    });
}

}

extern "C" {

JNIEXPORT void JNICALL Java_com_orv_wintrel_core_WTJCoreHelper_endGame(JNIEnv*, jclass) {
    // Without a game there is nothing to end, and the next one must not end with its first frame.
    if (!MainThread::postAndWait([] { if (Application::shared()) Director::shared()->end(); }, PATIENCE))
        WTLog::log("\n LOG: ending the game: none answers");
}
JNIEXPORT void JNICALL Java_com_orv_wintrel_core_WTJCoreHelper_saveGame(JNIEnv*, jclass) {
    const auto save = [] { if (AppHooks::shared().saveGame) AppHooks::shared().saveGame(); };
    if (!MainThread::postAndWait(save, PATIENCE)) WTLog::log("\n LOG: saving the game before it closes: none answers");
}
// Before anything else runs, so at once.
JNIEXPORT void JNICALL Java_com_orv_wintrel_core_WTJCoreHelper_setNativeExternalWriteablePath(JNIEnv* environment, jclass, jstring path) {
    WTFileUtil::setExternalWriteablePath(Java::textOf(environment, path));
}

JNIEXPORT void JNICALL Java_com_orv_wintrel_modules_UtilHelper_emailSendOperationCallBack(JNIEnv*, jclass, jint sent, jint showMessage) {
    MainThread::post([=] { WTEmailWrapper::emailSendingOperationCallBack(sent != 0, showMessage != 0); });
}

JNIEXPORT void JNICALL Java_com_orv_wintrel_modules_PushNotificationsHelper_onRegistrationSuccessful(
    JNIEnv* environment, jclass, jstring token) {
    MainThread::post([text = Java::textOf(environment, token)] {
        WTPushNotificationWrapper::sharedInstance()->applicationDidRegisterForRemoteNotification(text);
    });
}
JNIEXPORT void JNICALL Java_com_orv_wintrel_modules_PushNotificationsHelper_onRegistrationFailed(JNIEnv*, jclass, jint code) {
    MainThread::post([code] { WTPushNotificationWrapper::sharedInstance()->applicationDidFailedToRegisterRemoteNotification(code); });
}
JNIEXPORT void JNICALL Java_com_orv_wintrel_modules_PushNotificationsHelper_onNotificationReceived(
    JNIEnv* environment, jclass, jstring json) {
    MainThread::post(
        [text = Java::textOf(environment, json)] { WTPushNotificationWrapper::sharedInstance()->applicationDidReceiveNotification(text); });
}

JNIEXPORT void JNICALL Java_com_orv_wintrel_modules_WebViewHelper_onBackbuttonClicked(JNIEnv*, jclass) {
    MainThread::post([] { LayerWebView::backButtonClicked(); });
}
JNIEXPORT void JNICALL Java_com_orv_wintrel_modules_WebViewHelper_pageFinishedLoaded(JNIEnv*, jclass) {
    WTLog::log("\n LOG: the web page has loaded");
    MainThread::post([] { LayerWebView::pageLoaded(); });
}

JNIEXPORT void JNICALL Java_com_orv_analytics_UnityadsHelper_unityVideAdCallback(JNIEnv*, jclass, jint result) { videoAdEnded(result); }
JNIEXPORT void JNICALL Java_com_orv_analytics_AdmobHelper_adRewardedVideoCallback(JNIEnv*, jclass, jint result) { videoAdEnded(result); }
JNIEXPORT void JNICALL Java_com_orv_analytics_SuperSonicAdHelper_superSonicAdCallback(JNIEnv*, jclass, jint result) {
    videoAdEnded(result);
}
JNIEXPORT void JNICALL Java_com_orv_analytics_SuperSonicAdHelper_superSonicOWCallback(JNIEnv*, jclass, jint total) {
    MainThread::post([total] {
        if (AppHooks::shared().offerWallResponse) AppHooks::shared().offerWallResponse(total, total);
    });
}

}
