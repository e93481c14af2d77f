/*
 * Sizes a panel around a web page and ties the popup's end to the page's. With a page open,
 * removePopUp only removes the web view; webViewRemoved then clears webView_ before closePopUp, so
 * that a further removePopUp leaves the parent.
 */
#include "PLWebPagePopUp.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLPopUpManager.h"
#include "engine/Director.h"

// Long phones have their notch and their buttons at the sides.
Rect PLWebPagePopUp::placeOfPage(Size frame) {
    constexpr int LONG_PHONE = 568;
    // Matches widths of 568 and its double: a frame of 1136 by 640 gives a page at (165.24,
    // 153.6), sized 795.2 by 400.
    const bool isLong = frame.width == LONG_PHONE || static_cast<int>(frame.width * 0.5f) == LONG_PHONE;
    return {{frame.width * 9 / 100 + (isLong ? 63 : 0), frame.height * 24 / 100},
        {frame.width * (isLong ? 70 : 81.771f) / 100, frame.height * 62.5f / 100}};
}

void PLWebPagePopUp::showPage(const std::string& url, Node* panel, Menu* menu) {
    constexpr float SIDE = 42, BELOW = 50, ABOVE = 68;
    const Rect page = placeOfPage(Director::shared()->getFrameSize());
    fitAround(panel, page, SIDE, BELOW, ABOVE);
    setUp(panel, {menu});
    webView_ = makeRef<LayerWebView>();
    webView_->initData(page, false, this, false, url);
}

void PLWebPagePopUp::removePopUp() {
    if (webView_) LayerWebView::removeWebView();
    else removeFromParent();
}

void PLWebPagePopUp::webViewRemoved() {
    const Ref<PLWebPagePopUp> alive(this);
    webView_ = nullptr;
    game()->getPopUpManager()->closePopUp(this);
}
