#include "PLUIExpansion.h"

#include "PLExtendedGridController.h"
#include "PLGameState.h"
#include "PLMainController.h"
#include "PLObject.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLVGExpansionItem.h"
#include "SoundManager.h"
#include "engine/NotBuiltYet.h"
#include "engine/Sprite.h"
#include "engine/TileMap.h"

#include <algorithm>

PLUIExpansion::PLUIExpansion(PLObject* model, Point position, int extraZ) : PLUIObject(model, position, extraZ) {
    const auto* plot = dynamic_cast<const PLVGExpansionItem*>(model->getVGObject());
    area_ = PLUIObject::getObjContentSize();
    if (!plot || !getImageNode()) return;
    getImageNode()->setAnchorPoint({plot->getAnchorX(), plot->getAnchorY()});
    coverPlot();
}

void PLUIExpansion::coverPlot() {
    const PLMainController* controller = PLMainController::getMainController();
    const TileLayer* tiles = controller ? controller->getBackgroundTMXLayer() : nullptr;
    if (!tiles) return;
    const Size tile = tiles->getTileSize(), picture = getImageNode()->getContentSize();
    const int side = std::max(1, static_cast<int>(picture.width / tile.width));      // cells that one picture covers
    const GridSize size = getObjectSize();
    for (int x = 0; x < size.width; x += side) {
        for (int y = 0; y < size.height; y += side) {
            Sprite* piece = x + y > 0 ? Sprite::create(getobjectModel()->getImagesPath(kOrientation0)) : nullptr;
            if (!piece) continue;
            piece->setAnchorPoint(getImageNode()->getAnchorPoint());
            piece->setPosition({static_cast<float>(y - x) * tile.width / 2, static_cast<float>(x + y) * tile.height / 2});
            addChild(piece, -x - y);                  // the nearer piece over the farther one
        }
    }
    area_.width = std::max(area_.width, static_cast<float>(std::max(size.width, size.height)) * tile.width);
    area_.height = std::max(area_.height, static_cast<float>(size.width + size.height) * tile.height / 2 + picture.height);
}

// Says what keeps the plot locked. The popup that opens it is still to come.
bool PLUIExpansion::handelClickOnObject() {
    PLMainController* controller = PLMainController::sharedMainController(true);
    const auto* plot = dynamic_cast<const PLVGExpansionItem*>(getobjectModel()->getVGObject());
    const int level = plot ? plot->getUnlockLevel() : -1;
    std::string message = text("MESSAGE_EXPANSION_COMING_SOON");
    if (level != -1 && PLGameState::sharedGameState(true)->getUser()->getLevel() < level)
        message = plot->getName() + " " + text("UNLOCK_AT_LEVEL") + " " + std::to_string(level) + "!";
    else if (level != -1 && !controller->getExtendedGridController()->isConnectedWithUnlockLand(this))
        message = text("EXPANSION_NOT_CONNECTED");
    else if (level != -1)
        NOT_BUILT_YET();
    controller->addStandardBubbleLabel(message, getPosition());
    SoundManager::sharedSoundManager()->playButtonTapMusic();
    return true;
}
