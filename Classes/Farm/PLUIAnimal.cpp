#include "PLUIAnimal.h"

#include "PLAnimal.h"
#include "PLMainController.h"
#include "PLOperation.h"
#include "PLUIHabitant.h"
#include "PLUtil.h"
#include "WTLocaleManager.h"
#include "engine/Action.h"
#include "engine/NotBuiltYet.h"
#include "engine/Sprite.h"
#include "engine/SpriteFrame.h"
#include "engine/SpriteFrameCache.h"

#include <vector>

PLUIAnimal::PLUIAnimal(PLObject* model, Point position) : PLUIObject(model, position, kFarmZBase) {}

bool PLUIAnimal::handelClickOnObject() {
    NOT_BUILT_YET();
    return true;
}

// Shows it standing, from the sheet of its kind: 1_4_<type>_1_<frame>.png.
void PLUIAnimal::replaceImagewithCCbi(bool) {
    const std::string sheet = "1_4_" + std::to_string(static_cast<const PLAnimal*>(model_.get())->getAnimalType()) + "_1";
    SpriteFrameCache::addSheet(PLUtil::getResourceFolderPath(model_->getVGObject(), 2) + sheet + ".plist");
    std::vector<Ref<SpriteFrame>> frames;
    for (int i = 1; i <= 30; ++i)
        if (SpriteFrame* frame = SpriteFrameCache::get(sheet + "_" + std::to_string(i) + ".png")) frames.emplace_back(frame);
    if (frames.empty()) return;
    Sprite* animal = Sprite::createWithFrame(frames.front());
    animal->setAnchorPoint({0.5f, 0});
    setImageNode(animal, false);
    animal->runAction(Act::repeatForever(Act::animate(frames, 0.05f)));
}

int PLUIAnimal::getCurrentstate() const {
    const auto* habitat = dynamic_cast<const PLUIHabitant*>(getParent());
    return static_cast<const PLAnimal*>(model_.get())->getCurrentstate(habitat ? habitat->getobjectModel()->getStoreKey() : "");
}


int PLUIAnimal::handleCollisionOnObject(int, PLOperation*, const std::string&) {
    NOT_BUILT_YET();
    PLMainController::sharedMainController(true)->addComingSoonLabel();
    return kResultNothing;
}

std::string PLUIAnimal::getAnimalTypeString() const {
    static constexpr const char* NAMES[] = {"ANIMAL_CHICKEN", "ANIMAL_COW", "ANIMAL_PIG", "ANIMAL_SHEEP"};
    const int type = static_cast<const PLAnimal*>(model_.get())->getAnimalType();
    return type >= 1 && type <= 4 ? WTLocaleManager::sharedInstance()->getValueForKey(NAMES[type - 1]) : std::string();
}
