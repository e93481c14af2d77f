// The bowls of all pet houses. Decides which pet eats out of a filled one.
#pragma once

#include "PLPetBowl.h"

#include <vector>

class PLUIPet;
class WTArray;

class PLPetBowlManager : public WTObject {
public:
    // The saved section; false at the first bowl that cannot be read, and the rest is left out.
    bool loadPetsBowlsArrayFromServer(const WTArray* bowls);
    void addPetBowl(int position, const std::string& houseCid);
    void updatePetBowlStatus(int position, pl_kPetBowlStatus state, const std::string& houseCid);
    std::vector<Ref<PLPetBowl>> getBowlsForPetHouse(const std::string& houseCid) const;
    PLPetBowl* getPetBowlWithFoodAvaibleForPetHouse(const std::string& houseCid) const;
    // A filled bowl is for the weakest pet of the house. If this is the one, the bowl is empty from now on, and the pet
    // has its energy back: it only has to walk there. False: nothing for this pet.
    bool checkAndApplyFeedAction(const std::string& houseCid, PLUIPet* pet);

    // The two parts of a bowl's id; "" and 0 when it has none.
    static std::string truncateAndGetPetHouseKey(const std::string& clientId, char separator = '_');
    static int truncateAndGetBowlPos(const std::string& clientId, char separator = '_');

private:
    std::vector<Ref<PLPetBowl>> bowls_;
};
