/*
 * Routes a good by its catalogue key to the barn's or the silo's manager: getStorageType reads the
 * type from the product, and managerOf turns it into a manager, or null when no storage takes the
 * good. Adding, taking and counting go through this pair, so the wrapper holds no counts of its
 * own. addItem stores without asking for room, while checkAndAddItem asks checkCapacityForItem
 * first. The flights to the HUD are only shown after the goods are stored.
 */
#include "PLCentralStorageWrapper.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLBarnManager.h"
#include "PLBezierEffectControlLayer.h"
#include "PLControlLayer.h"
#include "PLMainController.h"
#include "PLStorageItemModel.h"
#include "PLStorageManager.h"
#include "PLUIDrop.h"
#include "PLUIObject.h"
#include "PLUtil.h"
#include "PLVGStorageOperationProduct.h"
#include "WTArray.h"
#include "WTLocaleManager.h"
#include "WTLog.h"
#include "WTUtil.h"
#include "engine/Director.h"

#include <algorithm>

namespace {

Ref<PLCentralStorageWrapper> theCentralStorageWrapper;
// Effect numbers that reach createBezierStars unchanged, so they have to agree with what
// PLBezierEffectControlLayer expects.
constexpr int BARN_FLIGHT = 3, SILO_FLIGHT = 4;

// Null stands for a good without a storage, and callers with a key of unknown type must test for
// it. For the barn and the silo the manager is created on demand, which is why sortGoods uses the
// result unchecked.
PLStorageBaseManager* managerOf(kGStorageType type) {
    if (type == kStorageBarn) return PLBarnManager::sharedBarnManager(true);
    return type == kStorageSilo ? PLStorageManager::sharedStorageManager(true) : nullptr;
}

// Whatever is not for the silo flies the barn's way, also a good that no storage takes.
int flightOf(kGStorageType type) { return type == kStorageSilo ? SILO_FLIGHT : BARN_FLIGHT; }

// A good without a storage is dropped here silently. The others are filed under the client id of
// their building, which must match the manager chosen.
void store(const std::string& key, int count) {
    const kGStorageType type = PLCentralStorageWrapper::getStorageType(key);
    if (PLStorageBaseManager* manager = managerOf(type))
        manager->addItem(key, count, type == kStorageBarn ? PLCentralStorageWrapper::BARN_ID : PLCentralStorageWrapper::SILO_ID);
}

}

PLCentralStorageWrapper* PLCentralStorageWrapper::sharedStorageWrapper(bool create) {
    if (!theCentralStorageWrapper && create) theCentralStorageWrapper = makeRef<PLCentralStorageWrapper>();
    return theCentralStorageWrapper;
}

void PLCentralStorageWrapper::releaseShared() { theCentralStorageWrapper = nullptr; }

// The catalogue's number becomes an enum value only if it is the barn's or the silo's. A missing
// product counts as 0, and that, like other numbers, ends as kStorageNone unless it equals one of
// the two.
kGStorageType PLCentralStorageWrapper::getStorageType(const std::string& key) {
    const auto* product = VGObject::get<PLVGStorageOperationProduct>(key);
    const int type = product ? product->getStorageType() : 0;
    return type == kStorageBarn || type == kStorageSilo ? static_cast<kGStorageType>(type) : kStorageNone;
}

void PLCentralStorageWrapper::sortGoods() {
    for (const kGStorageType type : {kStorageBarn, kStorageSilo}) managerOf(type)->handOverMovedGoods();
}

// Adding

bool PLCentralStorageWrapper::addItem(const std::string& key, int count) { return addItem(key, count, {}, false, 0); }

bool PLCentralStorageWrapper::addItem(const std::string& key, int count, Point point, bool animate, float duration) {
    if (count < 1 || !VGObject::getObjectForKey(key)) return false;
    store(key, count);
    WTLog::log("\n LOG: stored %s: +%d, now %d", key.c_str(), count, getCountForKey(key));
    // The last argument has to stay false: the goods are stored above, and with true an add of 5
    // would store 10.
    if (animate) playAnimation(key, count, point, false, duration, false);
    return true;
}

// What the farm yields all the time would only fill the log, which has rewards and purchases.
bool PLCentralStorageWrapper::checkAndAddItem(const std::string& key, int count, Point point, bool animate) {
    if (!checkCapacityForItem(key, count, point)) return false;
    store(key, count);
    if (animate) playAnimation(key, count, point, false, 0.7f, false);
    return true;
}

// Only a lack of room is told to the player; a count below 1 or a good without a storage is
// refused without a message. It is all or nothing: with 4 places left, 4 goods pass and 5 do not.
bool PLCentralStorageWrapper::checkCapacityForItem(const std::string& key, int count, Point point) {
    const kGStorageType type = getStorageType(key);
    const PLStorageBaseManager* manager = managerOf(type);
    if (count < 1 || !manager) return false;
    if (manager->getAvailableStorageCount() >= count) return true;
    showAddItemErrorDialogue(type, point, key);
    return false;
}

void PLCentralStorageWrapper::showAddItemErrorDialogue(kGStorageType type, Point, const std::string& key) {
    const bool barn = type == kStorageBarn;
    const PLUIObject* selected = farm()->getSelectedObject();
    if (selected && selected->getObjectType() == kObjectMaker) {
        // The maker's window stays open, with a line of text above it.
        const Node* labels = hud()->getContainerNode();
        // While a label is still up, a further refusal is neither shown nor logged, as this return
        // also skips the analytics call at the end.
        if (labels && labels->getChildByTag(kTagFloatingLabel)) return;
        const Size window = Director::shared()->getWindowSize();
        const char* message = barn ? "BARN_FULL_BUBBLE_MESSAGE" : "SILO_FULL_BUBBLE_MESSAGE";
        const std::string text = type == kStorageNone ? "" : WTLocaleManager::sharedInstance()->getValueForKey(message);
        // The middle of the window, but never below 480 and 310: a window of 800 by 600 gives
        // (480, 310), one of 1200 by 800 gives (600, 400).
        farm()->addBubbleLabel(
            text, {std::max(window.width / 2, 480.0f), std::max(window.height / 2, 310.0f)}, 0, 220, true, {255, 255, 255}, false);
    } else {
        hud()->openStorageFullPanel(type);
    }
    PLAnalyticsManager::sharedPLAnalyticsManager()->logStorageFullEventId(barn ? "BARNFULL" : "SILOFULL", type, key);
}

// Taking and counting

bool PLCentralStorageWrapper::consumeItemForKey(const std::string& key, int count, Point point) {
    PLStorageBaseManager* manager = managerOf(getStorageType(key));
    // Taking comes before the drop, so the drop is not shown for goods that could not be taken.
    if (!manager || !manager->consumeItemForKey(key, count)) return false;
    if (!(point == Point{0, 0})) makeRef<PLUIDrop>(PLUtil::getThumnailImagePath(key))->consumedItemsAnimation(count, point);
    return true;
}

// A known good without a storage counts 0, an unknown key -99. Whoever calculates with the result
// must first raise the negative value to 0.
int PLCentralStorageWrapper::getCountForKey(const std::string& key) const {
    if (!VGObject::getObjectForKey(key)) return UNKNOWN;
    const PLStorageBaseManager* manager = managerOf(getStorageType(key));
    return manager ? manager->getCountForKey(key) : 0;
}

// Flights

void PLCentralStorageWrapper::playAnimation(VGObject* product, int count, Point point, int effect, float duration) {
    if (!product || count < 1) return;
    makeRef<PLBezierEffectControlLayer>()->createBezierStars(
        point, count, effect, PLUtil::getThumnailImagePath(product->getKey()), duration);
}

// Storing comes before the flight and does not depend on it: for a key the catalogue does not
// know, the overload above gets null and returns at once.
void PLCentralStorageWrapper::playAnimation(const std::string& key, int count, Point point, bool, float duration, bool add) {
    if (count < 1) return;
    if (add) store(key, count);
    playAnimation(VGObject::getObjectForKey(key), count, point, flightOf(getStorageType(key)), duration);
}

// Lists

WTArray* PLCentralStorageWrapper::getUnlockedStorageItemModelsTillLevelR(int level, const std::string& storageId, bool categoryFive) const {
    // The flag adds the 5 to the barn's categories and has no effect for another storage.
    const char* categories = storageId != BARN_ID ? "23" : categoryFive ? "1456" : "146";
    // Methods ending in R give the caller a reference of his own. adopt takes it over without
    // adding another, and detach below passes the new list on in the same way, so the caller must
    // release it.
    const Ref<WTArray> products = Ref<WTArray>::adopt(PLUtil::getUnlockedGoodsTillLevelR(level, categories));
    Ref<WTArray> models = makeRef<WTArray>();
    for (std::size_t i = 0; i < products->count(); ++i) {
        const std::string& key = products->getValueAtIndex<VGProduct>(i)->getKey();
        models->addValue(makeRef<PLStorageItemModel>(key, getCountForKey(key), BARN_ID, ""));
    }
    return models.detach();
}
