/*
 * Chooses the classes for an object on the farm map by its kind: one switch makes the model, the
 * other the view that shows it. createObject() runs both for a product that is placed anew, while
 * createUIObjectFromModelR() starts from a model that exists and reads kind and cell from it. The
 * views of most kinds that have a model class of their own pass through viewOf(), which checks the
 * model first. The results are made with plain new and belong to the caller.
 */
#include "PLUIObjectFactory.h"

#include "Game.h"
#include "PLAnimal.h"
#include "PLDecoration.h"
#include "PLFeaturedItem.h"
#include "PLGameState.h"
#include "PLHabitant.h"
#include "PLMaker.h"
#include "PLObstacle.h"
#include "PLPet.h"
#include "PLPetHouse.h"
#include "PLPllowPatch.h"
#include "PLQuestManager.h"
#include "PLStorage.h"
#include "PLTrees.h"
#include "PLUIAnimal.h"
#include "PLUIDecoration.h"
#include "PLUIExpansion.h"
#include "PLUIExpansionBorder.h"
#include "PLUIFeaturedItem.h"
#include "PLUIHabitant.h"
#include "PLUIMaker.h"
#include "PLUIObstacle.h"
#include "PLUIPet.h"
#include "PLUIPetHouse.h"
#include "PLUIPllowPatch.h"
#include "PLUIRoadsideShop.h"
#include "PLUIStorage.h"
#include "PLUITree.h"
#include "Settings.h"
#include "VGObject.h"

PLObject* PLUIObjectFactory::createModelObjectR(const std::string& cid, GridPoint cell, const std::string& metaId, pl_kObjectType kind) {
    switch (kind) {
    case kObjectCrop: return new PLPllowPatch(cid, cell, metaId, kind);
    case kObjectMaker: return new PLMaker(cid, cell, metaId, kind);
    // The model of a special decoration is built with the plain decoration kind, so whoever asks
    // the model later finds only one kind of decoration.
    case kObjectDecoration: case kObjectSpecialDecoration: return new PLDecoration(cid, cell, metaId, kObjectDecoration);
    case kObjectHabitat: return new PLHabitant(cid, cell, metaId, kind);
    case kObjectAnimal: return new PLAnimal(cid, cell, metaId, kind);
    case kObjectBarn: case kObjectSilo: return new PLStorage(cid, cell, metaId, kind);
    case kObjectTree: return new PLTrees(cid, cell, metaId, kind);
    case kObjectAwardBoard: case kObjectOrderBoard: return new PLFeaturedItem(cid, cell, metaId, kind);
    case kObjectObstacle: return new PLObstacle(cid, cell, metaId, kind);
    case kObjectPetHouse: return new PLPetHouse(cid, cell, metaId, kind);
    case kObjectPet: return new PLPet(cid, cell, metaId, kind);
    // Kinds without a model class of their own, a mailbox for instance, get the base model, so the
    // result is never null.
    default: return new PLObject(cid, cell, metaId, kind);
    }
}

// A view takes its model for one of its own kind, and both are chosen by data: a neighbour's farm, a saved game, the
// catalogue. What does not belong together is shown as a plain picture.
template <class View, class Model> static PLUIObject* viewOf(PLObject* model, Point position) {
    // The test goes by the class of the model, not by the kind passed in. Views rely on it:
    // PLUIObstacle::obstacle() casts its model without looking again.
    if (dynamic_cast<Model*>(model)) return new View(model, position);
    return new PLUIObject(model, position, kFarmZBase);
}

PLUIObject* PLUIObjectFactory::getUIObjectFromModelR(PLObject* model, pl_kObjectType kind, Point position) {
    switch (kind) {
    case kObjectCrop: return viewOf<PLUIPllowPatch, PLPllowPatch>(model, position);
    case kObjectMaker: return viewOf<PLUIMaker, PLMaker>(model, position);
    case kObjectDecoration: case kObjectSpecialDecoration: return viewOf<PLUIDecoration, PLDecoration>(model, position);
    case kObjectHabitat: return viewOf<PLUIHabitant, PLHabitant>(model, position);
    case kObjectAnimal: return viewOf<PLUIAnimal, PLAnimal>(model, position);
    case kObjectBarn: case kObjectSilo: return new PLUIStorage(model, position);
    case kObjectTree: return viewOf<PLUITree, PLTrees>(model, position);
    case kObjectAwardBoard: {
        auto* board = new PLUIFeaturedItem(model, position);
        // An index of -1 means that no quest can be claimed. The first argument is false on a
        // neighbour's farm.
        if (game()->getQuestManager() && game()->getQuestManager()->getFirstClaimableQuestIndex() != -1)
            board->showNotificationSprite(!isVisiting(), "awardIcon.png");
        return board;
    }
    case kObjectObstacle: return viewOf<PLUIObstacle, PLObstacle>(model, position);
    case kObjectOrderBoard: case kObjectMailBox: case kObjectGiftShop: case kObjectEventBoard: return new PLUIFeaturedItem(model, position);
    case kObjectRoadsideShop: return new PLUIRoadsideShop(model, position, kFarmZBase);
    case kObjectExpansion: return new PLUIExpansion(model, position, 0);
    case kObjectExpansionBorder: return new PLUIExpansionBorder(model, position);
    case kObjectPetHouse: return viewOf<PLUIPetHouse, PLPetHouse>(model, position);
    case kObjectPet: return viewOf<PLUIPet, PLPet>(model, position);
    default: return new PLUIObject(model, position, kFarmZBase);
    }
}

PLUIObject* PLUIObjectFactory::createUIObjectFromModelR(PLObject* model, TileLayer* layer) {
    return getUIObjectFromModelR(model, model->getObjectType(), Settings::getPositionAt(layer, model->getLocation()));
}

PLUIObject* PLUIObjectFactory::createObject(VGObject* product, GridPoint cell, Point position, pl_kObjectType kind) {
    // Folded before both calls below, so that model and view are chosen by the same kind.
    if (kind == kObjectSpecialDecoration) kind = kObjectDecoration;
    const std::string cid = game()->getClientId(isVisiting());
    // The new model arrives with one reference, which adopt() takes over without adding another.
    // It is dropped on return, and from then on the view's own model_ keeps the model alive.
    const Ref<PLObject> model = Ref<PLObject>::adopt(createModelObjectR(cid, cell, product->getKey(), kind));
    return getUIObjectFromModelR(model, kind, position);
}
