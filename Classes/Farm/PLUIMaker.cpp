#include "PLUIMaker.h"

#include "PLMakerCCB.h"
#include "PLObject.h"
#include "PLUtil.h"
#include "engine/NotBuiltYet.h"
#include "engine/Sprite.h"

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

bool PLUIMaker::handelClickOnObject() {
    if (maker_) maker_->changeState("Tap");
    return true;
}
