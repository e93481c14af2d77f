/*
 * Runs the loading view from its layout: getInstance builds and fits it, show and hide switch it
 * on and off, and showProgress moves the bar each frame while it shows. Two numbers drive the bar:
 * setProgressValue sets only target_, and value_, which is what the player sees, follows it.
 * Members are bound by name while the layout is read, and the methods that use them check for null
 * where one may be missing.
 */
#include "WTLoadingView.h"

#include "PLCustomClassLoader.h"
#include "PLGameConstants.h"
#include "PLUtil.h"
#include "VGGameConfig.h"
#include "VGGameLoader.h"
#include "WTArray.h"
#include "WTFileUtil.h"
#include "WTLocaleManager.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/LayoutReader.h"
#include "engine/Random.h"
#include "engine/Sprite.h"
#include "engine/TouchDispatcher.h"

#include <algorithm>

LAYOUT_CLASS(WTLoadingView);

WTLoadingView* WTLoadingView::create() { return createObject<WTLoadingView>(); }

// Keeps no shared object, despite its name: each call reads the layout again and gives a new view,
// or null if the layout can't be read.
WTLoadingView* WTLoadingView::getInstance() {
    auto* view = LayoutReader().read<WTLoadingView>("WTLoadingView.ccbi");
    if (!view) return nullptr;
    view->setProgressText(WTLocaleManager::sharedInstance()->getValueForKey("LOADING"));
    // The background is left out here because it has to cover the screen instead of being fitted.
    for (const Ref<Node>& child : view->getChildren())
        if (child != view->loadingBg_) PLUtil::exactFitResolution(child);
    PLUtil::coverScreen(view->loadingBg_);
    return view;
}

WTLoadingView::WTLoadingView() = default;
WTLoadingView::~WTLoadingView() = default;

bool WTLoadingView::init() {
    setVisible(false);
    setTouchEnabled(true);
    return Layer::init();
}

void WTLoadingView::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, -142, true); }

// The strings are the layout's names, so two of them lack the underscore of their fields.
bool WTLoadingView::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {{"loadingBg_", loadingBg_}, {"gameName", gameName_}, {"progressBar_", progressBar_},
        {"progressText_", progressText_}, {"percentageLabel_", percentageLabel_}, {"tipsLabel", tipsLabel_}});
}

void WTLoadingView::show() {
    setVisible(true);
    showProgress(0);                                  // the layout shows a full bar, and the first frame may be a long one
    schedule(BIND(this, showProgress));
}

void WTLoadingView::hide() {
    setVisible(false);
    unscheduleAllSelectors();
    // With both at zero the next show starts from an empty bar. A target set between hide and show
    // is kept.
    target_ = value_ = 0;
}

void WTLoadingView::setProgressValue(float value) { target_ = std::clamp(value, 0.0f, 100.0f); }

void WTLoadingView::setProgressText(const std::string& text) {
    if (progressText_) progressText_->setString(text);
}

// The bar never jumps: it closes most of the gap in a few frames.
void WTLoadingView::showProgress(float dt) {
    // With target_ 80, value_ 0 and a frame of 1/60 s the step is 80 * 0.133, about 10.7. The
    // floor of 0.5 lets the bar arrive instead of creeping ever closer, and min stops it at the
    // target. A frame of 1/8 s or longer closes the whole gap. A lower target is taken in one
    // step: from 60 to 20, min(20, 60.5) gives 20.
    value_ = std::min(target_, value_ + std::max(0.5f, (target_ - value_) * std::min(1.0f, dt * 8)));
    if (progressBar_) progressBar_->setScaleX(value_ / 100);
    // The cast cuts the fraction off, so 99.6 reads 99 and 100 appears only when the bar is full.
    if (percentageLabel_) percentageLabel_->setString(std::to_string(static_cast<int>(value_)) + PLUtil::getPercentSign());
}

void WTLoadingView::loadTip() {
    if (!tipsLabel_) return;
    const WTArray* tips = PLGameConstants::sharedGameConstants(true)->getLoadingTips();
    if (VGGameConfig::sharedInstance()->isDunmeadowReskin()) {
        tipsLabel_->setColor(BLACK);
        tipsLabel_->enableStroke({255, 243, 214}, 2.5f);          // the layout's outline is for a white tip
    }
    // A missing list counts as an empty one; both clear the label, and no random index is drawn
    // from zero tips.
    const auto count = static_cast<std::uint32_t>(tips ? tips->count() : 0);
    tipsLabel_->setString(count == 0 ? "" : tips->getValueAtIndex(Random::below(count))->toStr());
}

void WTLoadingView::updateBG() {
    // The code is joined on without a separator: "de" gives game_namede.png. Without such a
    // bundled file the common picture is used.
    const std::string own = "game_name" + VGGameLoader::sharedInstance()->getCurrentLanguageCode() + ".png";
    if (gameName_) gameName_->setPicture(WTFileUtil::getBundledPathWithFile(own).empty() ? "game_name.png" : own);
}
