/*
 * Chooses the operation class by the kind of the selected object and prepares the new operation
 * for its card. The selection decides the class, while the key only decides the level check and
 * what is counted.
 */
#include "PLOperationFactory.h"

#include "Game.h"
#include "PLAnimalOperation.h"
#include "PLDecorationOperation.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLMakerOperation.h"
#include "PLObstacleOperation.h"
#include "PLPetOperation.h"
#include "PLPllowPatchOperation.h"
#include "PLTreeOperation.h"
#include "PLUIPllowPatch.h"
#include "PLUser.h"
#include "VGProduct.h"

static PLOperation* operationFor(PLUIObject* selected, const std::string& picture) {
    switch (selected->getObjectType()) {
    case kObjectCrop: {
        // The patch's state is read once, here: a planted one gets the sickle's type, any other
        // the seed's. The operation keeps that type for the whole drag.
        const auto* patch = dynamic_cast<const PLUIPllowPatch*>(selected);
        auto* operation = PLPllowPatchOperation::spriteWithImage(picture);
        operation->setOperationType(patch && patch->getCurrentstate() == kPatchPlanted ? kPllowHarvest : kPllowPlant);
        return operation;
    }
    case kObjectMaker: return PLMakerOperation::spriteWithImage(picture);
    case kObjectDecoration: case kObjectSpecialDecoration: return PLDecorationOperation::spriteWithImage(picture);
    case kObjectHabitat: return PLAnimalOperation::spriteWithImage(picture);
    case kObjectTree: return PLTreeOperation::spriteWithImage(picture);
    case kObjectObstacle: return PLObstacleOperation::spriteWithImage(picture);
    case kObjectPetHouse: return PLPetOperation::spriteWithImage(picture);
    default: return nullptr;
    }
}

PLOperation* PLOperationFactory::createObjectR(const std::string& key, const std::string& picture, Point home) {
    PLUIObject* selected = farm()->getSelectedObject();
    Ref<PLOperation> operation = selected ? operationFor(selected, picture) : nullptr;
    if (!operation) return nullptr;
    // A key without a product, such as that of the sickle, is not bound to a level.
    const auto* product = VGObject::get<VGProduct>(key);
    if (product && game()->getUser()->getLevel() < product->getVisibleFromLevel()) operation->setEnabled(false);
    operation->initialPosition(home);
    // Counts the item at once; for a disabled operation the badge stays hidden.
    operation->setKey(key);
    // Gives up the local reference without releasing it, so the caller takes it over.
    return operation.detach();
}
