// A web page that the Java side lays over the game. One shows at a time: the one made last is the current one.
#pragma once

#include "WTObject.h"
#include "engine/Geometry.h"

#include <string>

class WebViewDelegate {
public:
    virtual ~WebViewDelegate();
    // The page is gone, by the back key or by removeWebView. The receiver may release the web view here.
    virtual void webViewRemoved() = 0;
};

class LayerWebView : public WTObject {
public:
    LayerWebView();
    ~LayerWebView() override;

    // frame in pixels of the screen. Opens encrypted pages only.
    void initData(const Rect& frame, bool unused, WebViewDelegate* delegate, bool flag, const std::string& url);
    // The delegate hears of it later: from the platform, or after a second if that stays silent.
    static void removeWebView();
    void hideWebView(bool hide);
    static float getScreenWidth();
    static float getScreenHeight();

    // By the Java side, on the main thread.
    static void pageLoaded();
    static void backButtonClicked();

private:
    friend WebViewDelegate;
    static constexpr float REPORT_TIME = 1;              // seconds
    static LayerWebView* staticSelfRef_;
    static bool reportsLate_;                            // of a page that has left; the next one has not loaded yet
    void reportRemoved();
    static void tellRemoved();
    WebViewDelegate* delegate_ = nullptr;
};
