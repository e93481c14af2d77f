/*
 * Shows a decoration either as a looping layout or as a fence picture chosen from its neighbours.
 * The product decides this in the constructor, and one that is animatable is not treated as a
 * fence there. A tap moves the layout to its bubble state, and its callback brings it back to
 * normal. Placing or removing a fence goes through adjustFence, which stores the new type in the
 * model as well as showing it.
 */
#include "PLUIDecoration.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLDecoration.h"
#include "PLDecorationUI.h"
#include "PLDeltaManager.h"
#include "PLGameState.h"
#include "PLGridController.h"
#include "PLMainController.h"
#include "PLSavePause.h"
#include "PLUtil.h"
#include "PLVGDecorationProduct.h"
#include "WTMap.h"
#include "engine/Action.h"
#include "engine/Dictionary.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLDecorationUI);

PLUIDecoration::PLUIDecoration(PLObject* model, Point position)
    : PLUIObject(model, position, kFarmZBase), folder_(PLUtil::getResourceFolderPath(model->getVGObject(), 2)) {
    const PLVGDecorationProduct* product = decoration()->getMetaModel();
    if (!product) return;
    if (product->getIsAnimatable()) {
        displayDecoration();
        PLUIObject::updateOrientationOnLoad(model->getOrientation());
    } else if (product->getIsFence()) {
        updateFenceTexture(decoration()->getFenceTextureType());
    }
}

PLUIDecoration::~PLUIDecoration() {
    // The delegate is a bare pointer, and the layout may outlive this object if something else
    // still holds it.
    if (animation_) animation_->setDelegate(nullptr);
}

PLDecoration* PLUIDecoration::decoration() const { return static_cast<PLDecoration*>(model_.get()); }

void PLUIDecoration::displayDecoration() {
    animation_ = PLDecorationUI::getInstance(folder_ + getAnimationName(), folder_);
    if (!animation_) return;
    showLayout(animation_);
    animation_->setDelegate(this);
    animation_->changeState("normal");
}

// The number of the type is also the name of its picture. The model takes the type even if the
// picture can't be created.
void PLUIDecoration::updateFenceTexture(pl_kFenceTexture type) {
    decoration()->setFenceTextureType(type);
    const std::string picture = folder_ + std::to_string(type) + ".png";
    if (auto* sprite = dynamic_cast<Sprite*>(getImageNode())) {
        sprite->setPicture(picture);
    } else if (Sprite* fresh = Sprite::create(picture)) {
        fresh->setAnchorPoint({0.5f, 0});
        setImageNode(fresh, false);
    }
}

// Neighbours are called with adjustNeighbours false, so a change spreads one piece far and the
// calls end there.
void PLUIDecoration::adjustFence(GridPoint cell, bool adjustNeighbours, bool updateSelf, bool recordNeighbours) {
    if (!decoration()->getMetaModel() || !decoration()->getMetaModel()->getIsFence()) return;
    const Ref<Dictionary> around =
        Ref<Dictionary>::adopt(PLGridController::sharedPLGridController()->findDecorationsForKeyInGridTouchWindowNearModelPointR(
            this, cell, decoration()->getStoreKey()));
    const auto at = [&](int position) { return around ? dynamic_cast<PLUIDecoration*>(around->get(std::to_string(position))) : nullptr; };
    // The pictures of the pieces before this cell depend on it.
    for (const int position : {1, 3}) {
        PLUIDecoration* neighbour = adjustNeighbours ? at(position) : nullptr;
        if (!neighbour) continue;
        neighbour->adjustFence(neighbour->getObjectLocation(), false, true, true);
        if (recordNeighbours) PLDeltaManager::sharedDeltaManager(true)->addObject(neighbour->getobjectModel(), kObjectDecoration);
    }
    // Positions 5 and 7 decide the piece's own picture: both taken gives a corner, 5 alone
    // kFenceNextX, neither kFenceAlone.
    if (updateSelf) updateFenceTexture(at(5) ? (at(7) ? kFenceCorner : kFenceNextX) : at(7) ? kFenceNextY : kFenceAlone);
}

bool PLUIDecoration::handelClickOnObject() {
    if (animation_) animation_->changeState("bubble");
    return true;
}

void PLUIDecoration::completedAnimation(const std::string& name) {
    if (name == "bubble") animation_->changeState("normal");
}

void PLUIDecoration::applyBubbleEffect() { runAction(Act::sequence({Act::scaleTo(0.09f, 1.1f), Act::scaleTo(0.09f, 1)})); }

void PLUIDecoration::removeSelfFromGrid(pl_kRemoveOperationType type) {
    // Removal may drop the last other reference, and members are still used after it.
    const Ref<PLUIDecoration> alive(this);
    const GridPoint cell = getObjectLocation();
    const PLSavePause pause = PLSavePause::begin("a decoration is being removed");
    if (farm()->removeObject(this, type)) {
        setIsDeleted(true);
        // The cell was read before the removal. Only the neighbours get new pictures, as this
        // piece is gone.
        adjustFence(cell, true, false, true);
    } else {
        farm()->putDownMovingObject();                // it stays, and is saved where it is
    }
    farm()->setMovingObject(nullptr);
}

std::string PLUIDecoration::populateLogInfoAngReturnBuyingEventKey(WTMap* info) {
    PLUtil::addPriceToLog(info, decoration()->getMetaModel(), "decoration_id");
    return "SHOPDECO";
}
