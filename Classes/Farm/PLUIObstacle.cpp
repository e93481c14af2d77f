#include "PLUIObstacle.h"

#include "PLCustomClassLoader.h"
#include "PLMainController.h"
#include "PLObstacle.h"
#include "PLObstacleUI.h"
#include "PLOperation.h"
#include "PLUtil.h"
#include "engine/NotBuiltYet.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLObstacleUI);

PLUIObstacle::PLUIObstacle(PLObject* model, Point position) : PLUIObject(model, position, kFarmZBase) {
    const std::string folder = PLUtil::getResourceFolderPath(model->getVGObject(), 2);
    obstacle_ = PLObstacleUI::getInstance(folder + "obstacle.ccbi", folder);
    if (!obstacle_) return;
    setImageNode(Sprite::create(), true);
    getImageNode()->addChild(obstacle_);
    obstacle_->setDelegate(this);
    obstacle_->changeState("normal");
}

PLUIObstacle::~PLUIObstacle() {
    if (obstacle_) obstacle_->setDelegate(nullptr);
}

// Asked for when a tool comes near.
const PLPolygon* PLUIObstacle::getPolygonShap() const {
    NOT_BUILT_YET();
    PLMainController::sharedMainController(true)->addComingSoonLabel();
    return nullptr;
}

int PLUIObstacle::handleCollisionOnObject(PLOperation*) { NOT_BUILT_YET(); return kResultNothing; }

bool PLUIObstacle::handelClickOnObject() {
    if (obstacle_) obstacle_->changeState("tap_normal");
    return true;
}

void PLUIObstacle::completedAnimation(const std::string& name) {
    if (name == "tap_normal") obstacle_->changeState("normal");
}
