// When the offer wall, a film or an interstitial may be offered, by the rules of the server, and the gems that they
// earn. These wait in the settings, for a kit reports them once, until a save holds them. A film's gems are added
// before it begins and taken back when it was not watched to its end.
#pragma once

#include "WTObject.h"
#include "marketingSdksXDelegate.h"

#include <cstdint>
#include <string>

class PLMysteryBoxModel;
class WTMap;

enum kSponsorPayCallFrom : int { kSponsorPayVisitor = 1, kSponsorPayDailyBonus = 2, kSponsorPayMysteryBox = 3 };

class PLSponsorPayOffersManager : public WTObject, public marketingSdksXDelegate {
public:
    static constexpr int WATCHED = 101;               // how a film ends that was watched to its end

    PLSponsorPayOffersManager();
    ~PLSponsorPayOffersManager() override;
    void loadFromServer(WTMap* offers);

    bool shouldShowOfferWallOffer() const;
    bool shouldShowInterstitialOffer() const;
    void showInterstitial();
    void didShowInterstitialWithSuccess() override;
    bool shouldShowRewardedVideoOffer(kSponsorPayCallFrom from);
    void checkAvailabilityOfSponsorPayActivity(kPLSponsorPayRequest request);      // fetches the next film

    // Gems
    int getVideoRewardedGems(kSponsorPayCallFrom from) const;
    void setRewardedGems(int gems);                   // adds them to those that wait
    static int addRewardedGems(WTMap& settings, int gems);            // the same in a step of the settings, which any thread may make
    void awardPendingGems();
    void clearPendingGems();                          // the game was saved
    // Of a reward that stands for gems which a lost farm was owed (WTOwedRewards): how many of them this farm was given before.
    static std::int64_t getGemsGivenOf(const std::string& reward);

    // A film for a locked mystery box is running, or was watched: if the game ends before a save holds the opened box, the
    // next start offers to open it.
    void SetshouldOpenLocked(bool open);
    bool shouldOpenLockedItem();                      // true once, unless the box is open
    PLMysteryBoxModel* getMysteryBoxModelCopy();      // a new copy, kept here; null when no locked box is there
    void releaseMysteryBoxModelCopy();

    // What was shown in this session, and within a day of the last one. Times are those of the server.
    void invalidateInterstitialSessionDependencies();             // a new session
    void setIsInterstitialDisplayedSession(bool displayed);
    bool isInterstitialDisplayedSession() const;
    void setTruckUiUpenCountSession(int count);
    int getTruckUiOpenCountSession() const;
    void incrementTruckUiOpenCountSession() { setTruckUiUpenCountSession(getTruckUiOpenCountSession() + 1); }
    int getInterstitialDisplayedCountDay(std::int64_t now) const;
    void incrementInterstitialDisplayedCountDay(std::int64_t now);
    int getVideoDisplayedCountPerSession() const;
    int getVideoDisplayedCountPerDay(std::int64_t now) const;
    void incrementVideoDisplayCountSessionAndDay(std::int64_t now);

private:
    void owePendingGems();
    const WTMap* rulesFor(const char* kind) const;

    Ref<WTMap> rules_;
    Ref<PLMysteryBoxModel> box_;
    bool videoAvailable_ = false;
};
