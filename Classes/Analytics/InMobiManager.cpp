/*
 * Draws by chance which newspaper rows carry an advertisement, asks the kit for that many, and
 * files each answer under its index. Rows and indexes are two numberings: slots_ leads from row to
 * index, and the entry in ads_ leads back. Both are filled together by a draw and emptied
 * together, along with the icons. The newspaper hears of an advertisement once it has been read.
 */
#include "InMobiManager.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLGameConstants.h"
#include "PLMarketingAPIManager.h"
#include "PLNewsPaperLayer.h"
#include "PLPopUpTag.h"
#include "VGGameConfig.h"
#include "WTArray.h"
#include "WTJsonUtil.h"
#include "WTLog.h"
#include "WTUtil.h"
#include "engine/Random.h"
#include "engine/Texture.h"

namespace {

Ref<InMobiManager> theInMobiManager;

}

InMobiManager* InMobiManager::sharedInstance() {
    if (!theInMobiManager) theInMobiManager = makeRef<InMobiManager>();
    return theInMobiManager;
}
void InMobiManager::releaseShared() { theInMobiManager = nullptr; }

InMobiManager::InMobiManager()
    : enabled_(VGGameConfig::sharedInstance()->isInMobiEnabled() && PLGameConstants::sharedGameConstants(true)->getIsInMobiEnable()) {}
InMobiManager::~InMobiManager() = default;

// The rows

void InMobiManager::reloadNativeAds(int rowCount) {
    if (!enabled_) return;
    clearAdsData();
    const WTArray* chances = PLGameConstants::sharedGameConstants(true)->getInMobiNativeAdsProbabilities();
    if (!chances || chances->count() == 0) return;
    for (int row = 0; row < rowCount; ++row) {
        // The chances repeat down the page: with three of them, row 4 uses entry 1. A row is
        // skipped when its draw exceeds its chance, so at 0.3 a draw of 0.5 leaves it out.
        if (Random::nextReal() > chances->getDoubleValueAtIndex(static_cast<std::size_t>(row) % chances->count(), 0)) continue;
        // Indexes run without gaps whatever the rows: if rows 2 and 5 are drawn, they get indexes
        // 0 and 1.
        const int index = static_cast<int>(ads_.size());
        slots_[row] = index;
        ads_.push_back(makeRef<NativeAdData>(index, row));
    }
    // Asked for only after every entry exists, so that an answer finds its place in ads_.
    if (!ads_.empty()) PLMarketingAPIManager::loadNativeAds(static_cast<int>(ads_.size()));
}

void InMobiManager::clearAdsData() {
    ads_.clear();
    slots_.clear();
    icons_.clear();
    PLMarketingAPIManager::clearNativeAdsData();
}

// The kit may still answer for rows that are gone.
void InMobiManager::onAdLoaded(int index, const std::string& json) {
    NativeAdData* data = at(index);
    if (!data) return WTLog::log("\n LOG: advertisement %d came too late", index);
    const Ref<WTMap> ad = Ref<WTMap>::adopt(WTJsonUtil::createWTMapFromString(json));
    if (!ad || ad->count() == 0) return WTLog::log("\n LOG: advertisement %d cannot be read", index);
    data->json = json;
    data->ad = ad;
    // The newspaper may be closed by now; the entry keeps the advertisement all the same.
    if (auto* newspaper = hud()->getChildByTag<PLNewsPaperLayer>(kPopUpNewspaper)) newspaper->nativeAdLoaded(data->location, ad);
}

void InMobiManager::removeAllAds() {
    if (!enabled_) return;
    // Must come before the clearing, which drops the entries that say what was shown.
    for (const Ref<NativeAdData>& data : ads_)
        if (data->shown) nativeAdDetached(data->index);
    clearAdsData();
}

NativeAdData* InMobiManager::at(int index) const {
    return index >= 0 && index < static_cast<int>(ads_.size()) ? ads_[static_cast<std::size_t>(index)].get() : nullptr;
}

int InMobiManager::covertAdLocationToIndex(int location) const {
    const auto slot = slots_.find(location);
    return slot == slots_.end() ? -1 : slot->second;
}

int InMobiManager::covertIndexToAdLocation(int index) const {
    const NativeAdData* data = at(index);
    return data ? data->location : -1;
}

// False also for a row that was drawn but has no answer yet, where isNativeAdLocation is already
// true. A row without a slot gives -1, which at() turns into null.
bool InMobiManager::isNativeAdLoaded(int location) const { return getNativeAdforLocation(location) != nullptr; }

WTMap* InMobiManager::getNativeAdforIndex(int index) const {
    const NativeAdData* data = at(index);
    return data ? data->ad.get() : nullptr;
}

// The player

void InMobiManager::nativeAdAtached(int index) {
    NativeAdData* data = at(index);
    // The flag lets the kit hear of an attachment only once per entry, however often the row
    // reports it.
    if (!data || data->shown) return;
    data->shown = true;
    PLMarketingAPIManager::nativeAdAtached(index);
}

void InMobiManager::nativeAdDetached(int index) { PLMarketingAPIManager::nativeAdDetached(index); }

void InMobiManager::nativeAdHandleClick(int index, const std::string& link) {
    PLMarketingAPIManager::nativeAdHandleClick(index);
    WTUtil::openURL(link);
}

// Icons

Texture* InMobiManager::getTextureforURL(const std::string& link) const {
    const auto icon = icons_.find(link);
    return icon == icons_.end() ? nullptr : icon->second.get();
}

// The map holds a reference until clearAdsData, while getTextureforURL lends a plain pointer.
void InMobiManager::setTextureforURL(const std::string& link, Texture* texture) { icons_[link] = texture; }
