/*
 * Loads a saved game section by section into models of the current farm, and answers questions
 * about that farm. A section's records are turned into models, checked against the section and
 * handed to the PLFarm that current_ points to. The lookups go the other way: they walk the farm's
 * model lists, and take the view standing on a model's cell from the main controller's grid. A
 * model without a view there gives null or is passed over.
 */
#include "PLFarmManager.h"

#include "Game.h"
#include "PLDecoration.h"
#include "PLDeltaManager.h"
#include "PLExpansion.h"
#include "PLFeaturedItem.h"
#include "PLGameState.h"
#include "PLGridController.h"
#include "PLHabitant.h"
#include "PLMainController.h"
#include "PLMaker.h"
#include "PLMoleMineManager.h"
#include "PLObstacle.h"
#include "PLPetHouse.h"
#include "PLPllowPatch.h"
#include "PLRoadsideShop.h"
#include "PLStorage.h"
#include "PLTrees.h"
#include "PLUIObject.h"
#include "PLVGHabitantProduct.h"
#include "WTArray.h"
#include "WTLog.h"
#include "WTMap.h"
#include "engine/Array.h"

namespace {

// A value that is no list gives null, which the loaders treat like an empty section.
WTArray* list(const WTMap* map, std::string_view key) { return dynamic_cast<WTArray*>(map->getValueForKey(key)); }

// What the catalogue calls by another type has no use in this section, and would stand in the way of what has.
bool belongsTo(pl_kObjectType section, const PLObject* model) {
    // kObjectNone passes everywhere, so a model without a type of its own is not refused.
    const pl_kObjectType kind = model->getObjectType();
    if (kind == kObjectNone || kind == section) return true;
    if (section == kObjectDecoration) return kind == kObjectSpecialDecoration;
    if (section != kObjectFeaturedItem) return false;
    return kind == kObjectAwardBoard || kind == kObjectOrderBoard || kind == kObjectMailBox || kind == kObjectGiftShop ||
           kind == kObjectEventBoard;
}

// Null also when there is no main controller or no grid yet, so the lookups below can be called
// before the farm is on screen.
PLUIObject* viewAt(GridPoint cell) {
    const PLMainController* controller = PLMainController::getMainController();
    return controller && controller->getGridController() ? controller->getGridController()->getUIObjectAtModelPoint(cell) : nullptr;
}

}

// Choosing a farm here gives current_ a value from the start; addObject and the lookups use it
// without a check.
PLFarmManager::PLFarmManager() : farms_(makeRef<WTMap>()) { setCurrentFarm(); }
PLFarmManager::~PLFarmManager() = default;

// May be called again at any time: a farm already kept under the number is reused, with its
// models. farms_ owns the farm, current_ only borrows it.
void PLFarmManager::setCurrentFarm() {
    const std::string key = std::to_string(currentNumber_);
    if (!farms_->getValueForKey(key)) farms_->set(key, makeRef<PLFarm>());
    current_ = static_cast<PLFarm*>(farms_->getValueForKey(key));
}

void PLFarmManager::addObject(PLObject* model, pl_kObjectType kind) {
    if (model) current_->addObject(model, kind);
}

void PLFarmManager::removeObject(PLObject* model, pl_kObjectType kind) {
    if (model) current_->removeObject(model, kind);
}

// The kinds go in this order, since views and counts of later ones look at earlier ones.
bool PLFarmManager::loadGridObjectsFromServer(const WTMap* grid) {
    // Nothing is emptied here, so what the farm already holds stays beside what is loaded;
    // removeAllFarmObjects is the call that clears it.
    if (!grid) return false;
    setCurrentFarm();
    // False means only that the record could not be read. A model in the wrong section is dropped
    // but reported as true, so it does not stop the load.
    const auto addOne = [this]<class T>(const Ref<T>& model, const WTObject* record, pl_kObjectType kind, bool byCatalogue = false) {
        if (!model->populate(dynamic_cast<const WTMap*>(record))) {
            WTLog::warn("a saved object of kind %d could not be read", static_cast<int>(kind));
            return false;
        }
        // Asked after populate, since reading the record may change the type that was set before.
        if (!belongsTo(kind, model)) {
            WTLog::log("\n LOG: %s stands in the wrong section of the saved game and is left out", model->getStoreKey().c_str());
            return true;
        }
        current_->addObject(model, byCatalogue ? model->getObjectType() : kind);
        return true;
    };
    // The last pointer is always null and serves only to tell the compiler which model class to
    // make.
    const auto addAll = [&]<class T>(const char* key, pl_kObjectType kind, T*, bool byCatalogue = false) {
        const WTArray* records = list(grid, key);
        for (std::size_t i = 0; records && i < records->count(); ++i) {
            const Ref<T> model = makeRef<T>();
            model->setObjectType(kind);
            // An unreadable patch is skipped and the rest go on; an unreadable record of another
            // kind ends the whole load.
            if (!addOne(model, records->at(i), kind, byCatalogue) && kind != kObjectCrop) return false;
        }
        return true;
    };
    // A missing key is no failure, as a farm may lack the object; a key whose record cannot be
    // read is one.
    const auto addSingle = [&]<class T>(const char* key, pl_kObjectType kind, T*) {
        if (!grid->getValueForKey(key)) return true;
        const Ref<T> model = makeRef<T>();
        model->setObjectType(kind);
        return addOne(model, grid->getValueForKey(key), kind);
    };

    // The || chain keeps the order and stops at the first failure. Models added before it stay in
    // the farm.
    if (!addAll("trees", kObjectTree, static_cast<PLTrees*>(nullptr)) ||
        !addAll("expansions", kObjectExpansion, static_cast<PLExpansion*>(nullptr)) ||
        !addAll("decorations", kObjectDecoration, static_cast<PLDecoration*>(nullptr)))
        return false;
    // The two boards below are supplied only when the saved game has this list at all. With a list
    // holding just 1_3_5, the item 1_3_4 is added at (32, 22) and nothing else.
    if (const WTArray* items = list(grid, "featured_items")) {
        bool giftBox = false, eventBoard = false;
        for (std::size_t i = 0; i < items->count(); ++i) {
            const Ref<PLFeaturedItem> item = makeRef<PLFeaturedItem>();
            if (!addOne(item, items->at(i), kObjectFeaturedItem)) return false;
            giftBox = giftBox || item->getStoreKey() == "1_3_4";
            eventBoard = eventBoard || item->getStoreKey() == "1_3_5";
        }
        // Recorded like every featured item, or a new place would be forgotten.
        if (!giftBox)
            current_->addObject(makeRef<PLFeaturedItem>("4", GridPoint{32, 22}, "1_3_4", kObjectFeaturedItem), kObjectFeaturedItem);
        if (!eventBoard)
            current_->addObject(makeRef<PLFeaturedItem>("5", GridPoint{38, 16}, "1_3_5", kObjectFeaturedItem), kObjectFeaturedItem);
    }
    // Habitats and pet houses pass true, and so are filed under the type the model itself reports
    // after reading.
    if (!addSingle("shop", kObjectRoadsideShop, static_cast<PLRoadsideShop*>(nullptr)) ||
        !addAll("habitats", kObjectHabitat, static_cast<PLHabitant*>(nullptr), true) ||
        !addAll("pet_houses", kObjectPetHouse, static_cast<PLPetHouse*>(nullptr), true) ||
        !addAll("makers", kObjectMaker, static_cast<PLMaker*>(nullptr)) ||
        !addAll("patches", kObjectCrop, static_cast<PLPllowPatch*>(nullptr)) ||
        !addSingle("barn", kObjectBarn, static_cast<PLStorage*>(nullptr)) ||
        !addSingle("silo", kObjectSilo, static_cast<PLStorage*>(nullptr)) ||
        !addAll("obstacles", kObjectObstacle, static_cast<PLObstacle*>(nullptr)))
        return false;
    // The mine's data goes to its own manager and not into the farm; without the manager or the
    // key the load still succeeds.
    if (PLMoleMineManager* mine = game()->getMoleMineManager(); mine && grid->getValueForKey("mole_mine"))
        mine->loadModelFromServer(dynamic_cast<WTMap*>(grid->getValueForKey("mole_mine")));
    return true;
}

// The views go first, while the farm still holds the models they show.
void PLFarmManager::removeAllFarmObjects() {
    if (PLMainController* controller = PLMainController::getMainController()) controller->removeFarmViews();
    if (current_) current_->resetForm();
}

// Views, by what they show

PLUIObject* PLFarmManager::getMakerForKey(const std::string& key) const {
    // The list is made for this call and owned here; adopt releases it on return. The first maker
    // with the key decides, even if no view stands on its cell.
    const Ref<WTArray> makers = Ref<WTArray>::adopt(current_->getMakersR());
    for (std::size_t i = 0; makers && i < makers->count(); ++i)
        if (const auto* maker = static_cast<PLObject*>(makers->at(i)); maker->getStoreKey() == key) return viewAt(maker->getLocation());
    return nullptr;
}

PLUIObject* PLFarmManager::getHabitantForAnimalType(int animalType) const {
    const Ref<WTArray> habitats = Ref<WTArray>::adopt(current_->getHabitatsR());
    for (std::size_t i = 0; habitats && i < habitats->count(); ++i) {
        const auto* habitat = static_cast<PLObject*>(habitats->at(i));
        // The animal type belongs to the catalogue product, so a habitat with another kind of
        // catalogue object is passed over.
        const auto* product = dynamic_cast<const PLVGHabitantProduct*>(habitat->getVGObject());
        if (product && product->getAnimalType() == animalType) return viewAt(habitat->getLocation());
    }
    return nullptr;
}

// The kind is compared with that of the view, not of the model. An item without a view does not
// end the search.
PLUIObject* PLFarmManager::getFeatureItemForObjectType(pl_kObjectType kind) const {
    const WTArray* items = current_->getFeaturedItems();
    for (std::size_t i = 0; items && i < items->count(); ++i)
        if (PLUIObject* view = viewAt(static_cast<PLObject*>(items->at(i))->getLocation()); view && view->getObjectType() == kind)
            return view;
    return nullptr;
}

// -1: all; 2: ripe; else by the patch's own state.
Array* PLFarmManager::getPlowPatchesByStateR(int state) const {
    Ref<Array> views = makeRef<Array>();
    const WTArray* patches = current_->getPatches();
    for (std::size_t i = 0; patches && i < patches->count(); ++i) {
        const auto* patch = dynamic_cast<const PLPllowPatch*>(patches->at(i));
        if (!patch) continue;
        // Ripe is no state of a patch but state 1 with the crop fully grown. Asking for 1
        // therefore gives growing and ripe patches alike, asking for 2 only the ripe ones.
        const bool wanted = state == FIELDS_ALL || (state == FIELDS_RIPE
            ? patch->getCurrentstate() == 1 && patch->isFullyGrown()
            : patch->getCurrentstate() == state);
        if (PLUIObject* view = wanted ? viewAt(patch->getLocation()) : nullptr) views->add(view);
    }
    // The reference passes to the caller, who must release it.
    return views.detach();
}

// It is about the player's own fields. On a visit they are in his saved game alone.
bool PLFarmManager::isCropSeededOnPatch(const std::string& cropKey) const {
    if (!isVisiting()) return current_->isCropInSeeding(cropKey);
    // The player's own patches are read as raw records here, since current_ is not asked on a
    // visit.
    const WTArray* patches = listIn(mapIn(mapIn(PLDeltaManager::sharedDeltaManager(true)->getDocument(), "data"), "grid_objs"), "patches");
    for (std::size_t i = 0; patches && i < patches->count(); ++i) {
        const auto* patch = patches->getValueAtIndex<WTMap>(i);
        // A crop_id alone is not enough: a missing started_at reads as 0 and counts as not sown.
        if (patch && WTMap::getStringValueForKey(patch, "crop_id", "") == cropKey && WTMap::getLongValueForKey(patch, "started_at", 0) != 0)
            return true;
    }
    return false;
}
