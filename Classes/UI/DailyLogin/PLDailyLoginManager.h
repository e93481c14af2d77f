// The daily wheel between its openings: whether today's free spin is used up, and what further spins are sold as. The spins
// that were paid for lie in PLUserState.
#pragma once

#include "WTObject.h"

#include <cstdint>
#include <string>

class PLDailyLoginModel;
class WTMap;

class PLDailyLoginManager : public WTObject {
public:
    PLDailyLoginManager();
    ~PLDailyLoginManager() override;
    void loadMetaModelFromServerJson();
    void loadStarterPackModelFromServer(const WTMap* pack);

    // Since the last spin that used up its day
    bool isNewDate() const { return isNewDateSince(getUseTime()); }
    double getDaysSinceSpin() const;
    static bool isNewDateSince(std::int64_t time);    // each date brings a free spin, none is saved up
    // Grants the free spin of a new day. Whoever asks whether a spin is free, or uses one up, lets it look first.
    void noticeNewDay();

    // Today's free spin
    bool GetIsFreeBonusAvailed() const { return availed_; }
    void SetIsFreeBonusAvailed(bool availed) { availed_ = availed; }
    // The extra spin of the double bonus: given today, and since the game came to the screen. The streak of days goes on with it.
    static constexpr const char* EXTRA_SPIN = "extra_spin_time";          // a stored setting
    bool getIsDoubleSpinAwarded() const;
    void setIsDoubleSpinAwarded(bool awarded);
    // Whether the next spin has to be bought.
    bool needsPurchase() const;
    // A reward was credited: uses up a spin.
    void spinUsed();

    // From the store, whoever was the buyer
    void addPaidSpin();
    void addDoubleBonus();
    void restoreDoubleBonus();                        // which was bought long ago
    float getDailyLoginPkgPrice() const;              // -1 without a pack
    std::string getDailyLoginBundleID() const;
    float getDoubleOfferPrice() const;
    std::string getDoubleOfferBundleId() const;
    PLDailyLoginModel* getDailyLoginModel() const { return pack_; }

private:
    static std::int64_t getUseTime();
    Ref<PLDailyLoginModel> pack_;
    bool availed_ = true, doubleAwarded_ = false;
};
