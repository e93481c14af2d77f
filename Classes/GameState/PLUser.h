// The player record: currencies, experience and level, tutorial progress, identity and names, purchase and
// offer counters. Saved as "user" whenever its changed flag is set.
#pragma once

#include "PLTypes.h"
#include "WTObject.h"

#include <cstdint>
#include <string>

// Holds the player's state in plain members between a load and the next save. Setters that go
// through change() raise one common flag; a few others set only their member, and their value
// waits for a save that something else causes. Getters have no side effects, while getMapR moves
// the last-updated time on. Nothing here locks, so the record belongs to one thread.
class WTMap;

class PLUser : public WTObject {
public:
    PLUser();
    ~PLUser() override;

    // False for a null map, for a record without id or level and, where the farm is played,
    // without the object number or the tutorial position. Apart from null, the members are
    // overwritten before the checks, so after false the record must not be used.
    bool loadFromServerMap(const WTMap* map);
    // A reply of the game server may name another account for the player ("actions"): it becomes his own, and the
    // game must be fetched again with it. Never for a file of this device, which nobody signed.
    static bool followAccountChange(const WTMap* reply);
    // The caller owns the map, as with getLogMapR. The changed flag stays as it was.
    WTMap* getMapR();                                 // renews the last-updated time
    WTMap* getLogMapR() const;
    std::string getAsJSON() const;
    bool getIsUserChanged() const { return changed_; }
    // The only way to lower the flag: neither loading nor getMapR does it.
    void setIsUserChanged(bool changed) { changed_ = changed; }

    // Identity
    const std::string& getUserId() const { return userId_; }
    const std::string& getUserName() const { return userName_; }
    void setUserName(const std::string& name) { change(userName_, name); }
    const std::string& getFarmName() const { return farmName_; }
    void setFarmName(const std::string& name) { change(farmName_, name); }
    const std::string& getFacebookId() const { return facebookId_; }
    // The same id again does not raise the flag. The plain setters around it raise it even for an
    // equal value.
    void setFaceBookId(const std::string& id) { if (id != facebookId_) change(facebookId_, id); }
    const std::string& getFacebookName() const { return facebookName_; }
    void setFacebookName(const std::string& name) { change(facebookName_, name); }
    bool getIsFacebookConnected() const { return facebookConnected_; }
    void setIsFacebookConnected(bool connected) { change(facebookConnected_, connected); }
    const std::string& getDeviceToken() const { return deviceToken_; }
    // Does not raise the flag, so a new token alone causes no save.
    void setDeviceToken(const std::string& token) { deviceToken_ = token; }
    const std::string& getLanguageCode() const { return languageCode_; }
    void setLanguageCode(const std::string& code) { change(languageCode_, code); }
    const std::string& getUserInviteCode() const { return inviteCode_; }
    int getPlatfrom() const { return platform_; }
    void setPlatform(int platform) { change(platform_, platform); }
    int getPreviousPlatform() const { return previousPlatform_; }

    // Currencies: never below 0, never wrapping
    int getCoins() const { return coins_; }
    // Takes 64 bits so that a sum can be handed over whole: 3000000000 is stored as 2147483647.
    void setCoins(std::int64_t coins);
    void updateCoins(kGArithmaticOperationType operation, int amount);
    int getBucks() const { return bucks_; }
    void setBucks(std::int64_t bucks);
    void updateBucks(kGArithmaticOperationType operation, int amount);
    int getVouchers() const { return vouchers_; }
    void updateVouchers(kGArithmaticOperationType operation, int amount);
    std::int64_t getVoucherTimeStamp() const { return voucherTimeStamp_; }
    void updateVoucherTimeStamp(std::int64_t time) { change(voucherTimeStamp_, time); }
    // The record's own map and not a copy: who writes to it directly passes by the changed flag.
    // Null until tickets were loaded, set up or added.
    WTMap* getTicketsMap() const { return tickets_; }
    int getTicketsCountForMetaId(const std::string& key) const;
    void updateTicketsByMetaId(const std::string& key, kGArithmaticOperationType operation, int amount);
    int purchasedBucks() const { return purchasedBucks_; }
    int purchasedCoins() const { return purchasedCoins_; }
    void updatePurchasedBucks(kGArithmaticOperationType operation, int amount);
    void updatePurchasedCoins(kGArithmaticOperationType operation, int amount);
    int offerBucks() const { return offerBucks_; }
    int offerCoins() const { return offerCoins_; }
    int deductedBucks() const { return deductedBucks_; }
    int deductedCoins() const { return deductedCoins_; }
    // Bought currency alone counts; what came from offers does not make a paying user.
    bool getIsPayingUser() const { return purchasedBucks_ > 0 || purchasedCoins_ > 0; }
    std::int64_t getLastGemPurchaseTime() const { return lastGemPurchase_; }
    // Sets the time without raising the flag.
    void setLastGemPurchased(std::int64_t time) { lastGemPurchase_ = time; }
    int getLogCount() const { return logCount_; }

    // Progress
    int getLevel() const { return level_; }
    // Stored as given: the limits from 1 to 9999 are applied when a record is loaded.
    void setLevel(int level) { change(level_, level); }
    int getExperience() const { return experience_; }
    void setExperience(std::int64_t xp);
    // On level 1 the factor is 1 whatever is stored. A stored 2 begins to count on level 2.
    int getMulitplicatinFactor() const { return level_ == 1 ? 1 : multiplicationFactor_; }
    void setMulitplicatinFactor(int factor) { change(multiplicationFactor_, factor); }
    int getTutorialStep() const { return tutorialStep_; }
    void updateTutorialStep(int step) { change(tutorialStep_, step); }
    int getTutorialCounter() const { return tutorialCounter_; }
    void updateTutorialCounter(int counter) { change(tutorialCounter_, counter); }
    std::uint32_t getTutorialFlag() const { return tutorialFlag_; }
    // Replaces all 32 bits, so to add one the caller passes the old bits together with the new
    // one.
    void updateTutorialFlag(std::uint32_t bits) { change(tutorialFlag_, bits); }
    std::uint32_t getTutorialFlag2() const { return tutorialFlag2_; }
    void updateTutorialFlag2(std::uint32_t bits) { change(tutorialFlag2_, bits); }
    int getToolGenerationCount() const { return toolGenerationCount_; }
    void updateToolGenerationCount(int count) { change(toolGenerationCount_, count); }
    int getObjectMaxId() const { return objectMaxId_; }
    void setObjectMaxId(int id) { change(objectMaxId_, id); }
    bool getShowDoubleBonus() const { return doubleSpin_; }
    void setShowDoubleBonus(bool show) { change(doubleSpin_, show); }
    int getFriendInviteIncentivesRewarded() const { return friendIncentives_; }
    void setFriendInviteIncentivesRewarded(int count) { change(friendIncentives_, count); }

    // Times and versions
    std::int64_t getLastUpdatedTime() const { return updated_; }
    // Never back: it tells which copy of the game is newer.
    void setLastUpdatedTime(std::int64_t time) { if (time > updated_) change(updated_, time); }
    std::int64_t getCreatedTime() const { return created_; }
    // Holds until the next load, which takes the time from firstLogin_ or, where that is 0, from
    // the clock.
    void setCreatedTime(std::int64_t time) { created_ = time; }
    std::int64_t getfirstLogInTime() const { return firstLogin_; }
    int getSessionNumber() const { return sessionNumber_; }
    // Counts in memory only, without raising the flag.
    void updateSessionNumber() { ++sessionNumber_; }
    float getJsonVersion() const { return jsonVersion_; }
    bool updateJsonVersion(float version);

private:
    // Raises the flag without comparing, so a setter that should not cause a needless save
    // compares first. The types may differ and the assignment converts silently: a 64-bit value
    // must be saturated before it goes into an int.
    template <class T, class U> void change(T& field, const U& value) { field = value; changed_ = true; }
    // The one list for both directions, run with a writer or a reader. A new saved member needs
    // its line there. The body can stay in the source file because nothing else calls it.
    template <class Fields> void showFields(Fields&& saved);
    void initialiseTickets();
    void adoptDevice(const WTMap* map);
    void adoptLanguage();
    std::string userId_, userName_, farmName_, facebookId_, deviceToken_, languageCode_, facebookName_, inviteCode_;
    std::int64_t voucherTimeStamp_ = 0, updated_ = 0, created_ = 0, firstLogin_ = 0, lastGemPurchase_ = 0;
    // Null is a normal state and means no tickets; check it before use.
    Ref<WTMap> tickets_;
    // A fresh record stands on level 1, the lowest that loading lets through.
    int vouchers_ = 0, experience_ = 0, coins_ = 0, bucks_ = 0, sessionNumber_ = 0, logCount_ = 0, level_ = 1;
    int platform_ = 0, previousPlatform_ = 0, offerBucks_ = 0, offerCoins_ = 0, objectMaxId_ = 0;
    int tutorialStep_ = 0, tutorialCounter_ = 0, toolGenerationCount_ = 0, multiplicationFactor_ = 1;
    int deductedCoins_ = 0, deductedBucks_ = 0, purchasedBucks_ = 0, purchasedCoins_ = 0, friendIncentives_ = 0;
    std::uint32_t tutorialFlag_ = 0, tutorialFlag2_ = 0;
    float jsonVersion_ = 0, gameVersion_ = 0;
    bool changed_ = false, facebookConnected_ = false, doubleSpin_ = false;
};
