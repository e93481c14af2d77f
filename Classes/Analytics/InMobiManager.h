// Advertisements of a marketing kit that take the place of some of the newspaper's: which rows carry one, what the kit
// sent for them, and what it hears of their fate. Does nothing while the kit is off.
#pragma once

#include "NativeAdData.h"

#include <map>
#include <string>
#include <vector>

class Texture;

class InMobiManager : public WTObject {
public:
    static InMobiManager* sharedInstance();
    static void releaseShared();
    InMobiManager();
    ~InMobiManager() override;

    void reloadNativeAds(int rowCount);               // draws anew which rows carry one
    void onAdLoaded(int index, const std::string& json);
    void removeAllAds();                              // the newspaper closes

    // -1 where there is none
    int covertAdLocationToIndex(int location) const;
    int covertIndexToAdLocation(int index) const;
    bool isNativeAdLocation(int location) const { return covertAdLocationToIndex(location) >= 0; }
    bool isNativeAdLoaded(int location) const;
    WTMap* getNativeAdforIndex(int index) const;      // null until it is loaded
    WTMap* getNativeAdforLocation(int location) const { return getNativeAdforIndex(covertAdLocationToIndex(location)); }

    // What the player sees and does
    void nativeAdAtached(int index);
    void nativeAdDetached(int index);
    void nativeAdHandleClick(int index, const std::string& link);

    // Icons, by their links, until the next draw
    Texture* getTextureforURL(const std::string& link) const;
    void setTextureforURL(const std::string& link, Texture* texture);

private:
    NativeAdData* at(int index) const;
    void clearAdsData();

    const bool enabled_;
    std::vector<Ref<NativeAdData>> ads_;              // by their index
    std::map<int, int> slots_;                        // row to index
    std::map<std::string, Ref<Texture>> icons_;
};
