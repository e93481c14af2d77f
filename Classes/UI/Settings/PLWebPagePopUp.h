// A popup that frames a web page. The page lies over the game as a view of the platform: the popup leaves the screen
// when the platform says that it is gone, whether the cross or the back key closed it.
#pragma once

#include "LayerWebView.h"
#include "PLBasePopUp.h"

#include <string>

class PLWebPagePopUp : public PLBasePopUp, public WebViewDelegate {
public:
    // Where the page lies, in pixels from the upper left.
    static Rect placeOfPage(Size frame);
    void removePopUp() override;
    void webViewRemoved() override;

protected:
    // Gives the panel its place around the page, then opens the page.
    void showPage(const std::string& url, Node* panel, Menu* menu);

private:
    Ref<LayerWebView> webView_;
};
