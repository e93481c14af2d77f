// The newspaper: what other players sell, four advertisements to a page; a tap on one leads to the seller's farm. The
// first place may hold the offer of the day, which is bought at once. Relies on PLMailBoxManager for the news.
// PLNewsPaperLayer.cpp: opening, loading and its pages; ..Touch.cpp: swipes and what a tap on an advertisement does.
#pragma once

#include "PLBasePopUp.h"
#include "VXNSocialWrapperDelegate.h"
#include "engine/LayoutBinding.h"
#include "marketingSdksXDelegate.h"

#include <map>
#include <string>
#include <vector>

class Label;
class Menu;
class MenuItem;
class PLNewsCell;
class Sprite;
class WTIndicatorView;
class WTMap;

class PLNewsPaperLayer : public PLBasePopUp,
                         public MemberAssigner,
                         public SelectorResolver,
                         public VXNSocialWrapperDelegate,
                         public marketingSdksXDelegate {
public:
    static constexpr int CELLS = 4;
    static PLNewsPaperLayer* create();
    static PLNewsPaperLayer* getInstance();
    PLNewsPaperLayer();
    ~PLNewsPaperLayer() override;

    // Loading. The manager calls these around a fetch; the pages are then built from what it holds.
    void showIndicatorDialog();
    void hideIndicatorDialog();
    void initView(float dt);

    // Pages
    void nextButtonPressed();
    void backButtonPressed();
    void refreshView(int pageIndex);                  // from 0
    void nativeAdLoaded(int location, WTMap* ad);
    bool isLocationVisible(int location) const;

    // What was bought flies from its advertisement to the barn or the silo.
    void playAnimationEffect(const std::string& item, int count);

    void removePopUp() override;
    void abandonPopUp() override { removePopUp(); }
    void ccTouchMoved(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;

    void socialProcessStarted() override {}
    void socialProcessEnded() override {}
    void onSocialProffileImageDownload(const std::string& path, int cell, const std::string& socialId) override;
    void onMarketingSDKsProcessStarted() override;

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void load();
    void setCurrentDate();
    void followDate();
    bool checkForSaleItem() const;
    void createView();
    void fillCell(int row);
    void turnTo(int page);
    void checkForDownloadAndUpdateIcon(const std::string& socialId, int cell);
    void download(const std::string& socialId, int cell);
    void loadAdInNewsCell(PLNewsCell* cell, WTMap* ad, int index);
    void loadAmazonAd();
    int cellAt(Point world) const;                    // -1 beside them
    void openRow(int row);
    void visitSeller(int newsIndex);

    int page_ = 1, pageCount_ = 1, rowCount_ = 0;
    bool saleShown_ = false, ready_ = false, closed_ = false;
    std::vector<Ref<PLNewsCell>> cells_;
    std::map<std::string, std::string> pictures_;     // of sellers: social id to file
    Ref<WTIndicatorView> indicator_;

    // Bound from the layout
    Ref<Node> pageNode_;
    Ref<Sprite> paper_;
    Ref<Menu> menu_;
    Ref<MenuItem> back_, next_;
    Ref<Label> date_, pageNumber_, loading_, noRecord_;
};
