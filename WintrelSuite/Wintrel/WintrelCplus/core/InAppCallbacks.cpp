// What the two stores on the Java side report: the app's own and the one of the second maker's kit.
#include "WTInAppCTransaction.h"
#include "WTInAppCWrapper.h"
#include "engine/JavaNative.h"
#include "engine/MainThread.h"

namespace {

// Two packs, because the arguments needn't have the exact types of the event's parameters: a
// std::string is given where the event may take a reference to one. They are converted when the
// event is called.
template <class... P, class... A>
void reportStore(void (WTInAppCWrapper::*event)(P...), const A&... arguments) {
    // The arguments are copied into the task, which may run after the Java call has returned. The
    // wrapper is looked up inside it, so on the main thread.
    MainThread::post([=] { (WTInAppCWrapper::sharedInstance()->*event)(arguments...); });
}

// Hands over the parsed transaction together with the text it came from. Unlike reportStore it
// posts nothing itself: reportPaid is called on the thread that Java called on.
void reportJson(WTInAppCWrapper::PaidEvent event, const std::string& json) {
    WTInAppCWrapper::reportPaid(event, WTInAppCTransaction::fromJson(json), json);
}

}

extern "C" {

// Java finds these functions by their names, which spell package, class and method: this one is
// onResult of com.orv.wintrel.modules.InAppHelper. A change on one side alone breaks the link at
// run time.
JNIEXPORT void JNICALL Java_com_orv_wintrel_modules_InAppHelper_onResult(JNIEnv*, jclass, jint code) {
    reportStore(&WTInAppCWrapper::didPurchaseProductFailed, code);
}
// Ends in the same event as onResult, so the wrapper has only the code to go by.
JNIEXPORT void JNICALL Java_com_orv_wintrel_modules_InAppHelper_onPurchaseFailed(JNIEnv*, jclass, jint code) {
    reportStore(&WTInAppCWrapper::didPurchaseProductFailed, code);
}
JNIEXPORT void JNICALL Java_com_orv_wintrel_modules_InAppHelper_onConsumeFailed(JNIEnv*, jclass, jint code) {
    reportStore(&WTInAppCWrapper::didConsumeProductFailed, code);
}
// The text is taken out of the jstring before anything is posted, since both the reference and the
// environment are good only on this thread and during this call. The number before it is not used.
JNIEXPORT void JNICALL Java_com_orv_wintrel_modules_InAppHelper_onPurchaseSuccessful(JNIEnv* environment, jclass, jint, jstring product) {
    reportStore(&WTInAppCWrapper::didPurchaseProductSuccessfully, Java::textOf(environment, product));
}
// A restored product is reported as a bought one; the wrapper can't tell the two apart by this
// event.
JNIEXPORT void JNICALL Java_com_orv_wintrel_modules_InAppHelper_onInAppRestoreSuccessful(
    JNIEnv* environment, jclass, jint, jstring product) {
    reportStore(&WTInAppCWrapper::didPurchaseProductSuccessfully, Java::textOf(environment, product));
}
// Here Java sends a whole transaction as JSON, not just a product id, so it goes through
// reportJson.
JNIEXPORT void JNICALL Java_com_orv_wintrel_modules_InAppHelper_onConsumeSuccessful(
    JNIEnv* environment, jclass, jint, jstring transaction) {
    reportJson(&WTInAppCWrapper::didConsumeProductSuccessfully, Java::textOf(environment, transaction));
}
JNIEXPORT void JNICALL Java_com_orv_wintrel_modules_InAppHelper_inAppShowProgress(JNIEnv*, jclass) {
    reportStore(&WTInAppCWrapper::inAppShowProgress);
}
JNIEXPORT void JNICALL Java_com_orv_wintrel_modules_InAppHelper_inAppHideProgress(JNIEnv*, jclass) {
    reportStore(&WTInAppCWrapper::inAppHideProgress);
}
JNIEXPORT void JNICALL Java_com_orv_wintrel_modules_InAppHelper_inAppStarted(JNIEnv*, jclass) {
    reportStore(&WTInAppCWrapper::inappStartCalled);
}
JNIEXPORT void JNICALL Java_com_orv_wintrel_modules_InAppHelper_inAppEnded(JNIEnv*, jclass) {
    reportStore(&WTInAppCWrapper::inappEndCalled);
}

// From here on the second kit's store. Its plain events go to the same wrapper methods as those of
// the first, without a mark of which store spoke.
JNIEXPORT void JNICALL Java_com_quillmoor_InAppHelper_onResult(JNIEnv*, jclass, jint code) {
    reportStore(&WTInAppCWrapper::didPurchaseProductFailed, code);
}
JNIEXPORT void JNICALL Java_com_quillmoor_InAppHelper_onPurchaseFailed(JNIEnv*, jclass, jint code) {
    reportStore(&WTInAppCWrapper::didPurchaseProductFailed, code);
}
JNIEXPORT void JNICALL Java_com_quillmoor_InAppHelper_onConsumeFailed(JNIEnv*, jclass, jint code) {
    reportStore(&WTInAppCWrapper::didConsumeProductFailed, code);
}
JNIEXPORT void JNICALL Java_com_quillmoor_InAppHelper_onPurchaseSuccessful(JNIEnv* environment, jclass, jint, jstring product) {
    reportStore(&WTInAppCWrapper::didPurchaseProductSuccessfully, Java::textOf(environment, product));
}
// This store names only the product, so the transaction is built from the id and no JSON goes
// along with it.
JNIEXPORT void JNICALL Java_com_quillmoor_InAppHelper_onConsumeSuccessful(JNIEnv* environment, jclass, jint, jstring product) {
    WTInAppCWrapper::reportPaid(
        &WTInAppCWrapper::didConsumeProductSuccessfully, WTInAppCTransaction::forProduct(Java::textOf(environment, product)));
}
// Coins and gems come as bare counts without a transaction. They are handed on directly, on the
// calling thread, and not through reportStore.
JNIEXPORT void JNICALL Java_com_quillmoor_InAppHelper_addCoins(JNIEnv*, jclass, jint count) { WTInAppCWrapper::didAddCoins(count); }
JNIEXPORT void JNICALL Java_com_quillmoor_InAppHelper_addGems(JNIEnv*, jclass, jint count) { WTInAppCWrapper::didAddGems(count); }
// Takes the same path as the first store's onConsumeSuccessful, but with the event for awarded
// currency.
JNIEXPORT void JNICALL Java_com_quillmoor_InAppHelper_awardCurrency(JNIEnv* environment, jclass, jint, jstring transaction) {
    reportJson(&WTInAppCWrapper::didAwardCurrency, Java::textOf(environment, transaction));
}
// Parsed like a paid award, yet handed to a method of its own: it doesn't pass through reportPaid,
// and the JSON itself is not kept alongside.
JNIEXPORT void JNICALL Java_com_quillmoor_InAppHelper_awardFreeCurrency(JNIEnv* environment, jclass, jint, jstring transaction) {
    WTInAppCWrapper::didAwardFreeCurrency(WTInAppCTransaction::fromJson(Java::textOf(environment, transaction)));
}
JNIEXPORT void JNICALL Java_com_quillmoor_InAppHelper_inAppShowProgress(JNIEnv*, jclass) {
    reportStore(&WTInAppCWrapper::inAppShowProgress);
}
JNIEXPORT void JNICALL Java_com_quillmoor_InAppHelper_inAppHideProgress(JNIEnv*, jclass) {
    reportStore(&WTInAppCWrapper::inAppHideProgress);
}
JNIEXPORT void JNICALL Java_com_quillmoor_InAppHelper_inAppStarted(JNIEnv*, jclass) { reportStore(&WTInAppCWrapper::inappStartCalled); }
JNIEXPORT void JNICALL Java_com_quillmoor_InAppHelper_inAppEnded(JNIEnv*, jclass) { reportStore(&WTInAppCWrapper::inappEndCalled); }

}
