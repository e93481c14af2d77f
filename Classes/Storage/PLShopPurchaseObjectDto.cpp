/*
 * Ends the wait of a shop object: it is placed at its cell or dropped again, provided the main
 * controller still holds this very one.
 */
#include "PLShopPurchaseObjectDto.h"

#include "PLMainController.h"
#include "VGProduct.h"

PLShopPurchaseObjectDto::PLShopPurchaseObjectDto(VGProduct* product, pl_kObjectType kind, GridPoint cell)
    : product_(product), kind_(kind), cell_(cell) {}
PLShopPurchaseObjectDto::~PLShopPurchaseObjectDto() = default;

void PLShopPurchaseObjectDto::resourceNeededCallback(bool bought, int) {
    PLMainController* controller = PLMainController::getMainController();
    if (!controller || controller->getPurchaseObjectInfo() != this) return;      // the object went elsewhere meanwhile
    // Placing or dropping may make the controller let go of this object while the method still
    // runs.
    const Ref<PLShopPurchaseObjectDto> self(this);
    if (bought) controller->applyCurrentActionOnTouchesEndAfterMoveAtModelPoint(cell_, true);
    else controller->dropNewObject();
}
