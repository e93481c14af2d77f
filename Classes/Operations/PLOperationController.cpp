/*
 * Collects in result_ what the action window is to show for the object that was selected at
 * construction. Subclasses fill it through the helpers here; each part comes into being with its
 * first entry, so a part nobody fills stays absent.
 */
#include "PLOperationController.h"

#include "Game.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLUIObject.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "VGProduct.h"
#include "WTMap.h"
#include "WTUtil.h"

static constexpr int LOCKED_SHOWN = 2;

PLOperationController::PLOperationController()
    : result_(makeRef<WTMap>()), selected_(farm()->getSelectedObject()) {}
PLOperationController::~PLOperationController() = default;

void PLOperationController::addInput(const std::string& key, const std::string& picture) {
    auto* inputs = result_->getValueForKey<WTMap>("Inputs");
    if (!inputs) {
        // result_ has to keep the new map, because inputs is still used after this local reference
        // has gone.
        const Ref<WTMap> first = makeRef<WTMap>();
        result_->set("Inputs", first);
        inputs = first;
    }
    inputs->setString(key, picture);
}

void PLOperationController::addThumbnail(const std::string& key) { addInput(key, PLUtil::getThumnailImagePath(key)); }

void PLOperationController::addOffered(const std::vector<const VGProduct*>& products) {
    const int level = game()->getUser()->getLevel();
    int locked = 0;
    for (const VGProduct* product : products) {
        if (!product || !PLUtil::doVersionExistsBetween(WTUtil::getBundledVersion(), product->getMinVersion(), product->getMaxVersion()))
            continue;
        // The count rises only for products above the level, in the order given. At level 5,
        // products visible from 4, 6, 7 and 9 yield the first three; the last is the third locked
        // one and is left out.
        if (product->getVisibleFromLevel() <= level || ++locked <= LOCKED_SHOWN) addThumbnail(product->getKey());
    }
}

void PLOperationController::setTimer(const Process& process) {
    const Ref<WTMap> timer = makeRef<WTMap>();
    timer->setString("Id", process.id);
    timer->setLong("Start_Time", process.start);
    timer->setLong("Total_Time", process.total);
    timer->setString("Status_Text", process.status);
    timer->setInt("SpeedUp_Cost", process.cost);
    timer->setInt("SpeedUp_Currency_Type", process.currency);
    result_->set("Timer", timer);
}
