// What the login module on the Java side reports.
#include "VXNSocialWrapper.h"
#include "WTLog.h"
#include "engine/JavaNative.h"
#include "engine/MainThread.h"

namespace {

template <class... P, class... A>
void reportSocial(void (VXNSocialWrapper::*event)(P...), const A&... arguments) {
    // Holds copies of the arguments, since it may run after the Java call has returned. On the
    // main thread it runs before that return, so such an event can overtake one queued earlier
    // from another thread.
    const auto task = [=] { (VXNSocialWrapper::sharedInstance()->*event)(arguments...); };
    // The stored login is reported on the main thread before the game starts, which needs it then.
    if (MainThread::isCurrent()) task();
    else MainThread::post(task);
}

}

extern "C" {

// The user comes as one JSON text, which onLoginSuccess takes apart and may refuse.
JNIEXPORT void JNICALL Java_com_orv_convivio_ConvivioHelper_loginSucceed(JNIEnv* environment, jclass, jstring user) {
    reportSocial(&VXNSocialWrapper::onLoginSuccess, Java::textOf(environment, user));
}
// Only noted in the log: the reason isn't read and no event goes to the delegate.
JNIEXPORT void JNICALL Java_com_orv_convivio_ConvivioHelper_loginFailed(JNIEnv*, jclass, jstring) {
    WTLog::log("\n LOG: the login failed");
}
// Both texts are passed on unparsed, the friends first and then the player.
JNIEXPORT void JNICALL Java_com_orv_convivio_ConvivioHelper_getInstallGameFriendsSuccess(
    JNIEnv* environment, jclass, jstring friends, jstring player) {
    reportSocial(&VXNSocialWrapper::didGetInstalledFBFriends, Java::textOf(environment, friends), Java::textOf(environment, player));
}
JNIEXPORT void JNICALL Java_com_orv_convivio_ConvivioHelper_facebookConnectionFailed(JNIEnv* environment, jclass, jstring reason) {
    reportSocial(&VXNSocialWrapper::facebookConnectionFailed, Java::textOf(environment, reason));
}
JNIEXPORT void JNICALL Java_com_orv_convivio_ConvivioHelper_processStarted(JNIEnv*, jclass) {
    reportSocial(&VXNSocialWrapper::socialProcessStarted);
}
JNIEXPORT void JNICALL Java_com_orv_convivio_ConvivioHelper_processEnded(JNIEnv*, jclass) {
    reportSocial(&VXNSocialWrapper::socialProcessEnded);
}
JNIEXPORT void JNICALL Java_com_orv_convivio_ConvivioHelper_socialInviteSuccess(JNIEnv* environment, jclass, jstring text) {
    reportSocial(&VXNSocialWrapper::onSocialInviteSuccess, Java::textOf(environment, text));
}
// Java sends no details of the post, so the event has none either.
JNIEXPORT void JNICALL Java_com_orv_convivio_ConvivioHelper_socialPostSuccess(JNIEnv*, jclass) {
    reportSocial(&VXNSocialWrapper::postOnWallSuccess);
}

// The answer to getProfilePictureForUser, which goes through the app's own helper.
JNIEXPORT void JNICALL Java_com_orv_wintrel_modules_UtilHelper_nativeFbUserName(JNIEnv* environment, jclass, jintArray, jint, jint, jint,
                                                                                        jstring facebookId, jint tag, jstring path) {
    // The order changes here: Java gives id, tag, path, and the event takes path, tag, id. Path
    // and id are both texts, so a swap would still compile. Tag and id together find the waiting
    // request; the array and the three numbers before them are not used.
    reportSocial(
        &VXNSocialWrapper::onSocialProffileImageDownload, Java::textOf(environment, path), tag, Java::textOf(environment, facebookId));
}

}
