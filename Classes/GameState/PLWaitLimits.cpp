/*
 * Moves times left by a wrong clock to where they belong once the right time is known. noteTime
 * stores what the clock shows and whether it can be right; wasAhead and wasBack judge that note
 * later, and getRightTime and getRightStart derive the corrected times from it. apply sends the
 * farm's models and the managers through these, recording the models it changes itself, and only
 * then notes the new time. Until that is done the old note must stay, as every correction is
 * measured from it.
 */
#include "PLWaitLimits.h"

#include "Game.h"
#include "PLAnimal.h"
#include "PLAnimalManager.h"
#include "PLCustomOfferManager.h"
#include "PLDeltaManager.h"
#include "PLFarm.h"
#include "PLFarmManager.h"
#include "PLGameState.h"
#include "PLHarvestable.h"
#include "PLItemSaleModel.h"
#include "PLLevelManager.h"
#include "PLMaker.h"
#include "PLMoleMineManager.h"
#include "PLMysteryBoxManager.h"
#include "PLNpcVisitorManager.h"
#include "PLOrdersManager.h"
#include "PLOrdersModel.h"
#include "PLPackManager.h"
#include "PLPeddlerManager.h"
#include "PLPeddlerModel.h"
#include "PLPetManager.h"
#include "PLQuestManager.h"
#include "PLSpecialItemsSaleManager.h"
#include "PLSpecialOfferManager.h"
#include "PLTrainModel.h"
#include "PLTrainOrdersManager.h"
#include "PLUserState.h"
#include "WTArray.h"
#include "WTMap.h"
#include "WTUserDefaults.h"

#include <algorithm>

namespace {

constexpr int A_MINUTE = 60;                          // clocks differ by seconds now and then

void record(const PLRecord* changed, pl_kObjectType kind) { PLDeltaManager::sharedDeltaManager(true)->addObject(changed, kind); }

std::int64_t leftAt() { return WTUserDefaults::sharedInstance()->getLongForKey(PLWaitLimits::LEFT_AT, 0); }
// What the clock was when the game was left, judged by one that is right now.
bool wasAhead() { return !isPast(leftAt(), now() + A_MINUTE); }
// With no setting yet, the default of 1 counts the earlier time as known, so nothing is shifted on
// that account.
bool wasBack() { return WTUserDefaults::sharedInstance()->getIntForKey(PLWaitLimits::WAS_TIME_KNOWN, 1) == 0; }

// False when the time was right.
template <auto GET, auto SET, class Model>
bool correct(Model* model, std::int64_t longest = 0) {
    // The setter runs only for a different time, and the result tells the caller whether the model
    // has to be recorded. With `longest` left at 0, no time may stay ahead of now.
    const std::int64_t time = (model->*GET)(), right = PLWaitLimits::getRightTime(time, longest);
    if (right != time) (model->*SET)(right);
    return right != time;
}

void correctHarvest(const WTArray* models) {
    for (std::size_t i = 0; models && i < models->count(); ++i)
        if (auto* model = models->getValueAtIndex<PLHarvestable>(i);
            model && correct<&PLHarvestable::getHarvestTime, &PLHarvestable::setHarvestTime>(model))
            record(model, model->getStoredKind());
}

void correctMakers(const WTArray* makers) {
    for (std::size_t i = 0; makers && i < makers->count(); ++i) {
        auto* maker = makers->getValueAtIndex<PLMaker>(i);
        if (!maker) continue;
        // A boost ends by itself, so its start goes through getRightStart, which also handles a
        // clock that was back. The other two times use the plain correction.
        const std::int64_t boost = PLWaitLimits::getRightStart(maker->getBoostUpStartTime());
        // All three are worked out before the test below. Calls joined by || there would stop at
        // the first that changed and leave the rest uncorrected.
        const bool boosted = boost != maker->getBoostUpStartTime(), work = correct<&PLMaker::getStartTime, &PLMaker::setStartTime>(maker),
                   building = correct<&PLMaker::getCreationTime, &PLMaker::setCreationTime>(maker);
        maker->setBoostUpStartTime(boost);
        if (work || building || boosted) record(maker, maker->getStoredKind());
    }
}

void correctFeeding(const WTMap* byHabitat) {
    if (!byHabitat) return;
    for (const auto& [habitat, list] : *byHabitat) {
        // A value that is not an array becomes null here, and the loop then passes over that
        // habitat.
        const auto* animals = dynamic_cast<const WTArray*>(list.get());
        for (std::size_t i = 0; animals && i < animals->count(); ++i)
            if (auto* animal = animals->getValueAtIndex<PLAnimal>(i);
                animal && correct<&PLAnimal::getFeedTime, &PLAnimal::setFeedTime>(animal))
                record(animal, animal->getStoredKind());
    }
}

void correctOrders(const WTMap* orders) {
    // A publish time may properly lie ahead, by as much as the delete time for the player's level;
    // only what goes beyond that is cut.
    const std::int64_t wait = PLLevelManager::sharedPLLevelManager(true)->getOrderDeleteTimeForLevel(playerLevel());
    if (!orders) return;
    for (const auto& [key, value] : *orders)
        if (auto* order = dynamic_cast<PLOrdersModel*>(value.get());
            order && correct<&PLOrdersModel::getPublishTime, &PLOrdersModel::setPublishTime>(order, wait))
            record(order, kObjectOrderBoard);
}

void correctTrain(PLTrainModel* train) {
    if (!train) return;
    // The arrival may lie one arrival interval ahead, the start of a repair not at all. Both are
    // corrected before the test, so that one record covers them.
    const bool arrival = correct<&PLTrainModel::getTrainArrivedAt, &PLTrainModel::setTrainArrivedAt>(
                   train, trainOrders()->getTrainArrivalInterval()),
               repair = correct<&PLTrainModel::getTrainRepairStartTime, &PLTrainModel::setTrainRepairStartTime>(train); // of the station
    if (arrival || repair) record(train, kObjectTrain);
}

void correctWalkers() {
    const PLNpcVisitorManager* visitors = game()->getNPCVisitorManager();
    // The cast is not checked: each value in this map has to be a PLNpcVisitorModel. The peddler,
    // in contrast, may be missing.
    for (const auto& value : *visitors->getNPCVisitors())
        if (auto* visitor = static_cast<PLNpcVisitorModel*>(value.get());
            correct<&PLNpcVisitorModel::getArrivalTime, &PLNpcVisitorModel::setArrivalTime>(visitor, visitors->getLongestWait()))
            record(visitor, kObjectNpcVisitor);
    PLPeddlerModel* peddler = game()->getPeddlerManager()->getPeddlerModel();
    if (peddler && correct<&PLPeddlerModel::getArrivalTime, &PLPeddlerModel::setArrivalTime>(peddler, PLPeddlerManager::getLongestWait()))
        record(peddler, kObjectPeddler);
}

void correctMine(PLMoleMineModel* mine) {
    if (mine && correct<&PLMoleMineModel::getStartTime, &PLMoleMineModel::setStartTime>(mine)) record(mine, kObjectMoleMine);
}

}

void PLWaitLimits::noteTime() {
    WTUserDefaults::sharedInstance()->setKeyValue(LEFT_AT, now());
    WTUserDefaults::sharedInstance()->setKeyValue(WAS_TIME_KNOWN, isTimeKnown() ? 1 : 0);
}

// Who leaves again before his farm was set right, from a neighbour or while the game loads, still has times of the wrong clock.
void PLWaitLimits::noteLeaving() {
    // After apply has noted a right time, both tests are false and leaving updates the note as
    // usual. While the time is unknown it is noted too, marked as such for wasBack.
    if (!isTimeKnown() || !(wasAhead() || wasBack())) noteTime();
}

std::int64_t PLWaitLimits::getRightTime(std::int64_t time, std::int64_t longest) {
    if (isPast(time) || !isTimeKnown()) return time;
    // Left at 10000 with now at 4000, a time of 10100 becomes 4100 and one of 9700 becomes 3700.
    // `longest` caps only what lay ahead: with 200, a time of 10300 becomes 4200.
    if (wasAhead()) return now() + std::min(time - leftAt(), longest);
    // With now at 4000 and `longest` at 300, 4200 stays, while 4500 is too far off and becomes
    // 4000.
    return time - now() > longest ? now() : time;
}

std::int64_t PLWaitLimits::getRightStart(std::int64_t start) {
    const std::int64_t left = leftAt();
    // What had run by the time of leaving counts as run, and the time away does not: begun at 900,
    // left at 1000 and now at 50000, it starts at 49900. A start of 0 is kept out of this, or it
    // would turn into a real one.
    return isTimeKnown() && wasBack() && start > 0 && isPast(start, left) ? now() - (left - start) : getRightTime(start);
}

void PLWaitLimits::apply() {
    // A neighbour's waits are his own affair, and on the way home most changes are not recorded yet.
    const PLFarm* farm = isAtHome() ? game()->getFarmManager()->getCurrentFarm() : nullptr;
    // Returns without noting the time, so the old note is still there for the next call at home.
    if (!farm) return;
    if (!isTimeKnown()) return noteTime();            // it may be set right while he plays
    correctHarvest(farm->getPatches());
    // The methods ending in R hand over a reference, which adopt takes and releases after the
    // call. The patches are only borrowed.
    correctHarvest(Ref<WTArray>::adopt(farm->getTreesR()));
    correctMakers(Ref<WTArray>::adopt(farm->getMakersR()));
    correctFeeding(game()->getAnimalManager()->getAnimalsMap());
    correctFeeding(game()->getPetManager()->getAnimalsMap());
    correctOrders(game()->getOrdersManager()->getOrdersMap());
    correctTrain(game()->getTrainOrdersManager()->getTrainObject());
    correctWalkers();
    correctMine(game()->getMoleMineManager()->getMineModelObject());
    // From here the managers correct their own times. They too have to come before noteTime, which
    // overwrites the moment they are measured from.
    game()->getMysteryBoxManager()->limitWait();
    game()->getQuestManager()->limitStarts();
    for (PLPackManager* packs : game()->getPackManagers()) packs->limitStart();
    game()->getCustomOfferManager()->limitMegaSale();
    if (PLSpecialOfferModel* offer = game()->getSpecialOfferManager()->getOfferModel()) offer->limitStart();
    game()->getSpecialItemsSaleManager()->checkAndGetActiveSaleItemData(true)->limitStart();
    game()->getUserStats()->limitFirstAwardMark();
    // With the old note still at 10000 and now at 4000, a second run would take a corrected 4100
    // for one long past and move it to -1900.
    noteTime();                                       // what was set right is not moved again
    WTUserDefaults::sharedInstance()->persist();
}
