/*
 * Keeps the bowls of all houses in one list and finds them by an id made of the house's id, an
 * underscore and the place. Adding a bowl or changing its state also hands it to the delta
 * manager, while loading does not. Feeding looks for a filled bowl, asks the house for its weakest
 * pet, and then empties the bowl and sends the pet there.
 */
#include "PLPetBowlManager.h"

#include "PLDeltaManager.h"
#include "PLSavePause.h"
#include "PLUIPet.h"
#include "PLUIPetHouse.h"
#include "VGUtil.h"
#include "WTArray.h"
#include "WTMap.h"

static std::string bowlId(const std::string& houseCid, int position) { return houseCid + "_" + std::to_string(position); }
static void record(PLPetBowl* bowl) { PLDeltaManager::sharedDeltaManager(true)->addObject(bowl, kObjectPetBowl); }

std::string PLPetBowlManager::truncateAndGetPetHouseKey(const std::string& clientId, char separator) {
    // Cuts at the last separator, as the house's id may hold some itself: "12_7_2" gives "12_7".
    const std::size_t end = clientId.rfind(separator);
    return end == std::string::npos ? std::string() : clientId.substr(0, end);
}

int PLPetBowlManager::truncateAndGetBowlPos(const std::string& clientId, char separator) {
    // Without a separator rfind gives npos, and npos + 1 wraps to 0, which keeps substr in range.
    std::string_view position = std::string_view(clientId).substr(clientId.rfind(separator) + 1);      // all of it without one
    return VGUtil::getIntField(position);
}

bool PLPetBowlManager::loadPetsBowlsArrayFromServer(const WTArray* bowls) {
    if (!bowls) return false;
    for (const auto& each : *bowls) {
        const Ref<PLPetBowl> bowl = makeRef<PLPetBowl>();
        if (!bowl->populate(dynamic_cast<const WTMap*>(each.get()))) return false;
        bowls_.push_back(bowl);
    }
    return true;
}

void PLPetBowlManager::addPetBowl(int position, const std::string& houseCid) {
    bowls_.push_back(makeRef<PLPetBowl>(bowlId(houseCid, position), houseCid));
    record(bowls_.back());
}

// An id that is not in the list changes and records nothing.
void PLPetBowlManager::updatePetBowlStatus(int position, pl_kPetBowlStatus state, const std::string& houseCid) {
    for (const Ref<PLPetBowl>& bowl : bowls_) {
        if (bowl->getClientId() != bowlId(houseCid, position)) continue;
        bowl->setState(state);
        return record(bowl);
    }
}

std::vector<Ref<PLPetBowl>> PLPetBowlManager::getBowlsForPetHouse(const std::string& houseCid) const {
    // An empty house id finds nothing; otherwise it would match the bowls whose id has no
    // separator, since their key is empty too.
    std::vector<Ref<PLPetBowl>> found;
    for (const Ref<PLPetBowl>& bowl : bowls_)
        if (!houseCid.empty() && truncateAndGetPetHouseKey(bowl->getClientId()) == houseCid) found.push_back(bowl);
    return found;
}

PLPetBowl* PLPetBowlManager::getPetBowlWithFoodAvaibleForPetHouse(const std::string& houseCid) const {
    // The first filled bowl in list order wins. The pointer outlives the temporary vector because
    // bowls_ still holds the bowl.
    for (const Ref<PLPetBowl>& bowl : getBowlsForPetHouse(houseCid))
        if (bowl->getState() == kPetBowlFilled) return bowl;
    return nullptr;
}

bool PLPetBowlManager::checkAndApplyFeedAction(const std::string& houseCid, PLUIPet* pet) {
    const PLPetBowl* bowl = getPetBowlWithFoodAvaibleForPetHouse(houseCid);
    // All refusals come before the first change, so a false answer leaves bowl and pet as they
    // were.
    if (!bowl || !pet->getParentDelegate() || pet->getParentDelegate()->getLowEnergyPetToFeed() != pet) return false;
    const int position = truncateAndGetBowlPos(bowl->getClientId());
    // The pause lasts until the return and so spans both the emptied bowl and the fed pet.
    const PLSavePause pause = PLSavePause::begin("a pet goes to its bowl");
    updatePetBowlStatus(position, kPetBowlEmpty, houseCid);
    pet->performFeedAction(position);
    return true;
}
