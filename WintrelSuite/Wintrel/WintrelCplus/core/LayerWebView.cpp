/*
 * Opens a web page on the Java side and tells its delegate when the page is gone. removeWebView
 * asks Java to close it and starts a timer; whichever comes first, backButtonClicked or the
 * timer's reportRemoved, goes through tellRemoved, which stops the timer and calls the delegate.
 * All static calls work on staticSelfRef_, the newest view. If the timer was first, reportsLate_
 * makes a belated report be dropped until the next page has loaded.
 */
#include "LayerWebView.h"

#include "WTLog.h"
#include "WebAddress.h"
#include "engine/Director.h"
#include "engine/Hold.h"
#include "engine/Java.h"
#include "engine/Scheduler.h"

static constexpr const char* WEB_VIEW_HELPER = "com/orv/wintrel/modules/WebViewHelper";

LayerWebView* LayerWebView::staticSelfRef_ = nullptr;
bool LayerWebView::reportsLate_ = false;

// Only the current view needs clearing, as tellRemoved reads no other view's delegate.
WebViewDelegate::~WebViewDelegate() {
    LayerWebView* current = LayerWebView::staticSelfRef_;
    if (current && current->delegate_ == this) current->delegate_ = nullptr;
}

LayerWebView::LayerWebView() { staticSelfRef_ = this; }

LayerWebView::~LayerWebView() {
    if (staticSelfRef_ != this) return;                  // a newer one shows
    // Cleared first, so that removeWebView closes the page but returns before it sets a timer on a
    // view that is being destroyed.
    staticSelfRef_ = nullptr;
    removeWebView();
}

void LayerWebView::initData(const Rect& frame, bool, WebViewDelegate* delegate, bool flag, const std::string& url) {
    delegate_ = delegate;
    // A refused address is replaced by an empty one; the view is still opened and has to be
    // removed like any other.
    const bool allowed = url.empty() || WebAddress::isPrivate(url);
    if (!allowed) WTLog::log("\n LOG: the web view stays empty: its address is not encrypted");
    Java::call(WEB_VIEW_HELPER, "initWebView", frame.origin.x, frame.origin.y, frame.size.width, frame.size.height, flag,
        allowed ? url : std::string());
}

void LayerWebView::removeWebView() {
    Java::call(WEB_VIEW_HELPER, "removeWebView");
    if (!staticSelfRef_) return;
    Scheduler* timers = Director::shared()->scheduler();
    // A second call while the timer runs doesn't put off the first deadline.
    if (!timers->isScheduled(staticSelfRef_, "reportRemoved")) timers->scheduleOnce(BIND(staticSelfRef_, reportRemoved), REPORT_TIME);
}

// Without this a platform that stays silent would keep the popup around the page on the screen for good.
void LayerWebView::reportRemoved() {
    // If a newer view has taken over, tellRemoved would report to the wrong delegate.
    if (staticSelfRef_ != this) return;
    reportsLate_ = true;
    tellRemoved();
}

void LayerWebView::hideWebView(bool hide) { Java::call(WEB_VIEW_HELPER, "hideWebView", hide); }

float LayerWebView::getScreenWidth() { return Java::call<float>(WEB_VIEW_HELPER, "getScreenWidth"); }

float LayerWebView::getScreenHeight() { return Java::call<float>(WEB_VIEW_HELPER, "getScreenHeight"); }

void LayerWebView::pageLoaded() { reportsLate_ = false; }

// One that comes so late that the next page opens already is not of that one.
void LayerWebView::backButtonClicked() {
    // With reportsLate_ set, a report counts only while a removal is pending; otherwise it belongs
    // to the page before.
    if (!reportsLate_ || Director::shared()->scheduler()->isScheduled(staticSelfRef_, "reportRemoved")) tellRemoved();
}

void LayerWebView::tellRemoved() {
    WebViewDelegate* delegate = staticSelfRef_ ? staticSelfRef_->delegate_ : nullptr;
    if (!delegate) return;
    Director::shared()->scheduler()->unschedule(staticSelfRef_, "reportRemoved");
    // The delegate may be released during its own callback; the hold keeps it until the call
    // returns.
    const Hold hold(dynamic_cast<const Object*>(delegate));
    delegate->webViewRemoved();
}
