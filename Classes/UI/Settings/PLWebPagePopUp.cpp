#include "PLWebPagePopUp.h"

#include "PLGameState.h"
#include "PLPopUpManager.h"
#include "PLUtil.h"
#include "engine/Director.h"

// Long phones have their notch and their buttons at the sides.
Rect PLWebPagePopUp::placeOfPage(Size frame) {
    constexpr int LONG_PHONE = 568;
    const bool isLong = frame.width == LONG_PHONE || static_cast<int>(frame.width * 0.5f) == LONG_PHONE;
    return {{frame.width * 9 / 100 + (isLong ? 63 : 0), frame.height * 24 / 100}, {frame.width * (isLong ? 70 : 81.771f) / 100, frame.height * 62.5f / 100}};
}

void PLWebPagePopUp::fitAround(Node* panel) {
    constexpr float SIDE = 42, BELOW = 50, ABOVE = 68;
    const Size frame = Director::shared()->getFrameSize(), window = Director::shared()->getWindowSize();
    const Rect page = placeOfPage(frame);
    const float point = window.width / frame.width;
    PLUtil::exactFitResolution(panel);
    const float scale = panel->getScale();
    const Size body{page.size.width * point / scale + 2 * SIDE, page.size.height * point / scale + BELOW + ABOVE};
    narrow(panel, panel->getContentSize().width - body.width);
    closeGap(panel, panel->getContentSize().height / 2, panel->getContentSize().height - body.height);
    panel->setPosition({(page.origin.x + page.size.width / 2) * point,
                        window.height - (page.origin.y + page.size.height / 2) * point + (ABOVE - BELOW) / 2 * scale});
}

void PLWebPagePopUp::showPage(const std::string& url, Node* panel, Menu* menu) {
    fitAround(panel);
    setUp(panel, {menu});
    webView_ = makeRef<LayerWebView>();
    webView_->initData(placeOfPage(Director::shared()->getFrameSize()), false, this, false, url);
}

void PLWebPagePopUp::removePopUp() {
    if (webView_) LayerWebView::removeWebView();
    else removeFromParent();
}

void PLWebPagePopUp::webViewRemoved() {
    const Ref<PLWebPagePopUp> alive(this);
    webView_ = nullptr;
    PLGameState::sharedGameState(true)->getPopUpManager()->closePopUp(this);
}
