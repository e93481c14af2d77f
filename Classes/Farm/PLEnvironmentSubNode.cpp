#include "PLEnvironmentSubNode.h"

#include "FarmMapLayer.h"
#include "PLMainController.h"
#include "engine/Director.h"

static constexpr int PICTURE = 111;

PLEnvironmentSubNode* PLEnvironmentSubNode::create() { return createObject<PLEnvironmentSubNode>(); }

void PLEnvironmentSubNode::visit() {
    const Node* picture = getChildByTag(PICTURE);
    const Node* map = PLMainController::getMap();
    if (picture && map && getParent()) {
        // The scenery hangs enlarged on the map, so a whole picture's size is half of what it covers to either side.
        const Point at = getParent()->convertToWorldSpace(picture->getPosition());
        const Size window = Director::shared()->getWindowSize();
        const float width = map->getScaleX() * picture->getContentSize().width,
                    height = map->getScaleY() * picture->getContentSize().height;
        setVisible(at.x + width >= 0 && at.x <= width + window.width && at.y + height >= 0 && at.y <= height + window.height);
    }
    Node::visit();
}
