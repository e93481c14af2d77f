// What the managers of the store's packs have in common: the configured terms, one record that runs from its beginning
// on the own farm, how it ended (a stored setting, which keeps it from beginning again), and the popup that sells it.
#pragma once

#include "PLBasePopUp.h"
#include "PLPackModel.h"
#include "PLTypes.h"
#include "WTObject.h"

#include <cstdint>
#include <string>

class PLInAppOverlayDelegate;

class PLPackManager : public WTObject {
public:
    static constexpr int FROM_LEVEL = 4;              // of the player: no banner before
    static constexpr const char* STARTS = "sessionCount";             // a stored setting: 1, and 1 for each start since a pack was open
    static constexpr int OPENS_EVERY = 4;             // starts
    ~PLPackManager() override;
    // Notices when the time is over, and then lets the next offer begin: never ask it for the log.
    virtual std::int64_t getPackageRemainingTime();   // seconds
    void limitStart();                                // after a clock that was ahead
    // The pack as the player bought it; null: another's, or its purchase is over.
    Ref<PLPackModel> getPackBought(const std::string& productId) const;
    void forgetEnd() { setStatus(UNDECIDED); }        // it was another player's
    // "" without any. It may have begun with terms that the server has changed since.
    std::string getProductOffered() const { return record_ ? record_->getPackageBundleId() : std::string(); }

    // Coins and gems that were paid for count as bought.
    static void giveBoughtCurrency(int coins, int gems);

protected:
    struct Rules {
        pl_kObjectType kind;                          // in the saved game
        const char* status;                           // the stored setting
        int bought, expired;                          // its values
        const char* enabled;                          // keys of the configuration
        const char* product;
        const char* start;                            // key of the record
        const char* cid;                              // what its client id begins with
        const WTMap* (*configuration)();              // it may be read later than the managers are made
    };
    explicit PLPackManager(const Rules& rules) : rules_(rules) {}
    virtual Ref<PLPackModel> makeRecord() const = 0;
    virtual void ended() {}                           // bought or run out: what follows may begin

    void load(const WTMap* saved);
    bool begin();                                     // false when configuration or mode do not allow it
    void record(bool gone = false);
    // What is bought is fixed here: the kept game may not know the pack yet when the store answers.
    void buy(PLInAppOverlayDelegate* buyer);
    // The pack that was bought, or else as it is offered or configured.
    Ref<PLPackModel> getPackOfProduct(const std::string& productId) const;
    static constexpr int UNDECIDED = -1;              // with any other status none begins
    int getStatus() const;
    void setStatus(int status);
    void open(PLBasePopUp* popUp, const char* screen);
    void close();
    bool isOpen() const { return popUp_ && popUp_->getParent(); }

    const WTMap* terms() const { return rules_.configuration(); }     // null: none are configured

    const Rules rules_;
    Ref<PLPackModel> record_;

private:
    Ref<PLPackModel> newRecord() const;
    Ref<PLBasePopUp> popUp_;
};
