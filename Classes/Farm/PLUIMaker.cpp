#include "PLUIMaker.h"

#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLMaker.h"
#include "PLMakerCCB.h"
#include "PLMakerOperationManager.h"
#include "PLMakerOutputManager.h"
#include "PLUtil.h"
#include "PLVGMakerProduct.h"
#include "WTArray.h"
#include "engine/NotBuiltYet.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLMakerCCB);

PLUIMaker::PLUIMaker(PLObject* model, Point position) : PLUIObject(model, position, kFarmZBase) {
    const std::string folder = PLUtil::getResourceFolderPath(model->getVGObject(), 2);
    maker_ = PLMakerCCB::getInstance(folder + "1.ccbi", folder);
    if (!maker_) return;
    setImageNode(Sprite::create(), true);
    getImageNode()->addChild(maker_);
    maker_->changeState("Idle");
    updateOrientationOnLoad(model->getOrientation());
}

void PLUIMaker::populateSlotsFromServer() { NOT_BUILT_YET(); }
void PLUIMaker::checkPreConstruction() { NOT_BUILT_YET(); }
void PLUIMaker::unscheduleSelectors() { NOT_BUILT_YET(); }

PLMaker* PLUIMaker::getMakerModel() const { return static_cast<PLMaker*>(model_.get()); }
int PLUIMaker::getState() const { return getMakerModel()->getState(); }
std::int64_t PLUIMaker::getStartTime() const { return getMakerModel()->getStartTime(); }
WTArray* PLUIMaker::getMakerOperations() const { return PLGameState::sharedGameState(true)->getMakerOperationManager()->getMakerOperations(model_->getClientId()); }
WTArray* PLUIMaker::getMakerOutPuts() const { return PLGameState::sharedGameState(true)->getMakerOutputManager()->getMakerOutputs(model_->getClientId()); }
bool PLUIMaker::isConstructionComplete() const { return getState() == PLMaker::COMPLETE; }
bool PLUIMaker::isProcessing() const { return getMakerOperations() && getMakerOperations()->count() > 0; }
bool PLUIMaker::isMakerBoosting() const { NOT_BUILT_YET(); return false; }
int PLUIMaker::getBoostUpFactor() const { return getMakerModel()->getMetaModel() ? getMakerModel()->getMetaModel()->getBoostUpFactor() : 1; }

void PLUIMaker::handleInputOperation(PLOperation*) {
    NOT_BUILT_YET();
    PLMainController::sharedMainController(true)->addComingSoonLabel();
}

bool PLUIMaker::collectOutput() { NOT_BUILT_YET(); return false; }
void PLUIMaker::constructionComplete(bool) { NOT_BUILT_YET(); }
void PLUIMaker::preConstruction(float) { NOT_BUILT_YET(); }
void PLUIMaker::scheduleMakerOperation(float) { NOT_BUILT_YET(); }
void PLUIMaker::playTap() { if (maker_) maker_->changeState("Tap"); }

// The tap plays when the action window opens.
bool PLUIMaker::handelClickOnObject() { return true; }
