// The build shop: objects are dragged out of it onto the farm.
#pragma once

#include "engine/Layer.h"

#include <string>

class PLShopScene : public Layer {
public:
    static PLShopScene* getInstance(int tab);
    void showShopPanel(bool show, bool removeAfterHide, bool scroll);
    void refreshTab();
    int getSelectedTab() const;
    void setTabSelected(int tab, bool hideOld);
    void scrollToSpecificItem(const std::string& key);
    void tabsMenuSetEnabled(int mode);
    void hideAllShopTabCountForTab();
};
