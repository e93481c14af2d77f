#include "PLUIHabitant.h"

#include "PLAnalyticsShopManager.h"
#include "PLAnimal.h"
#include "PLAnimalManager.h"
#include "PLGameState.h"
#include "PLHabitant.h"
#include "PLTutorialManager.h"
#include "PLUIAnimal.h"
#include "PLUIObjectFactory.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGContentSize.h"
#include "PLVGHabitantProduct.h"
#include "PLVGPathPoints.h"
#include "WTArray.h"
#include "WTMap.h"
#include "engine/Random.h"
#include "engine/Sprite.h"

#include <algorithm>

namespace {

constexpr int ANIMAL_Z = 20001, NEAREST_ANIMAL_Z = 30000, FENCE_Z = 30010;
constexpr float REORDER_INTERVAL = 0.5f;

}

PLUIHabitant::PLUIHabitant(PLObject* model, Point position) : PLUIObject(model, position, kFarmZBase) {
    const PLVGHabitantProduct* product = habitat()->getMetaModel();
    if (!product) return;
    if (const WTArray* places = product->getPathPoints()) taken_.resize(places->count());
    Sprite* fence = product->getIsFenced() ? Sprite::create(PLUtil::getResourceFolderPath(model->getVGObject(), 2) + "2.png") : nullptr;
    if (!fence) return;
    fence->setAnchorPoint({0.5f, 0});
    addChild(fence, FENCE_Z);
}

PLUIHabitant::~PLUIHabitant() = default;

PLHabitant* PLUIHabitant::habitat() const { return static_cast<PLHabitant*>(model_.get()); }

// The catalogue

int PLUIHabitant::getAnimalLimitCount() const { return habitat()->getMetaModel() ? habitat()->getMetaModel()->getLimitCount() : 0; }
const WTArray* PLUIHabitant::getFeedInfoArray() const {
    return habitat()->getMetaModel() ? habitat()->getMetaModel()->getFeedInfo() : nullptr;
}
const WTArray* PLUIHabitant::getOutputInfoArray() const {
    return habitat()->getMetaModel() ? habitat()->getMetaModel()->getOutput() : nullptr;
}
std::int64_t PLUIHabitant::getProductionTime() const {
    return habitat()->getMetaModel() ? habitat()->getMetaModel()->getProductionTime() : 0;
}
int PLUIHabitant::getSpeedupCost() const { return habitat()->getMetaModel() ? habitat()->getMetaModel()->getSpeedupCost() : 0; }
int PLUIHabitant::getSpeedUpCurrencyType() const {
    return habitat()->getMetaModel() ? habitat()->getMetaModel()->getSpeedUpCurrencyType() : 0;
}

Size PLUIHabitant::getAnimalContentSize(int state) const {
    const WTArray* sizes = habitat()->getMetaModel() ? habitat()->getMetaModel()->getContentSizeArray() : nullptr;
    const auto index = static_cast<std::size_t>(state);
    const auto* size = sizes && index < sizes->count() ? sizes->getValueAtIndex<PLVGContentSize>(index) : nullptr;
    return size ? Size{static_cast<float>(size->getWidth()), static_cast<float>(size->getHeight())} : Size{};
}

std::string PLUIHabitant::populateLogInfoAngReturnBuyingEventKey(WTMap* info) {
    PLUtil::addPriceToLog(info, habitat()->getMetaModel(), "pen_id");
    return "SHOPPEN";
}

// Animals

int PLUIHabitant::getCurrentstate() const { return habitat()->getCurrentstate(); }
int PLUIHabitant::getAnimalCount() const { return habitat()->getAnimalCount(); }
PLUIAnimal* PLUIHabitant::getAnimalDrawnAt(Point point) const {
    PLUIAnimal* front = nullptr;
    for (const Ref<Node>& child : getChildren())
        if (auto* animal = dynamic_cast<PLUIAnimal*>(child.get()); animal && animal->isDrawnAt(point)) front = animal;
    return front;
}

void PLUIHabitant::setSelectedAnimal(PLUIAnimal* animal) { selectedAnimal_ = animal; }
void PLUIHabitant::speedUpCurrentProcess() { if (selectedAnimal_) selectedAnimal_->speedUpCurrentProcess(); }

bool PLUIHabitant::checkAllAnimalsInState(int state) const {
    const WTArray* animals = habitat()->getAnimalsArray();
    return !animals || std::ranges::all_of(*animals, [&](const auto& animal) {
        return static_cast<const PLAnimal*>(animal.get())->getCurrentstate(habitat()->getStoreKey()) == state;
    });
}

void PLUIHabitant::populateAnimalsFromServer(TileLayer* layer) {
    const WTArray* animals = habitat()->getAnimalsArray();
    for (std::size_t i = animals_.size(); animals && i < animals->count(); ++i) {
        const Ref<PLUIObject> view =
            Ref<PLUIObject>::adopt(PLUIObjectFactory::createUIObjectFromModelR(animals->getValueAtIndex<PLObject>(i), layer));
        auto* animal = dynamic_cast<PLUIAnimal*>(view.get());
        if (!animal) continue;
        animal->setPosition(getRandomTargetPointForAnimal(animal));
        show(animal);
        animal->updateFromModel();
    }
    PLGameState* state = PLGameState::sharedGameState(true);
    PLTutorialManager* tutorial = state->getTutorialManager();
    const bool waiting = tutorial->isTutorialActive() && !tutorial->isDone(kStepSpeedUpChicken) &&
                         state->getUser()->getTutorialStep() == kStepSpeedUpChicken;
    if (waiting && checkAllAnimalsInState(PLAnimal::READY)) tutorial->setDone(kStepSpeedUpChicken);
}

bool PLUIHabitant::addAnimalToHabitant(PLUIObject* view) {
    const Ref<PLUIAnimal> animal = dynamic_cast<PLUIAnimal*>(view);
    auto* model = animal ? dynamic_cast<PLAnimal*>(animal->getobjectModel()) : nullptr;
    PLAnimalManager* animals = PLGameState::sharedGameState(true)->getAnimalManager();
    if (!model || !animals || getAnimalCount() >= getAnimalLimitCount()) return false;
    model->setFeedTime(0);
    model->setHabitateCid(habitat()->getClientId());
    animals->addAnimal(model);
    animal->removeFromParent(false);
    animal->setPosition(getRandomTargetPointForAnimal(animal));
    show(animal);
    animal->startCCBAnimation();
    PLAnalyticsShopManager::sharedInstance()->logBuyFromStoreEvent(animal);
    return true;
}

void PLUIHabitant::show(PLUIAnimal* animal) {
    addChild(animal, ANIMAL_Z);
    animals_.emplace_back(animal);
    if (animals_.size() == 1) schedule(BIND(this, reOrderAnimals), REORDER_INTERVAL);
}

Point PLUIHabitant::getRandomTargetPointForAnimal(PLUIAnimal* animal) {
    const WTArray* places = habitat()->getMetaModel() ? habitat()->getMetaModel()->getPathPoints() : nullptr;
    const int count = static_cast<int>(taken_.size());
    if (!places || count == 0) return animal->getPosition();
    const auto isFree = [this](int place) { return !taken_[static_cast<std::size_t>(place)]; };
    const int drawn = static_cast<int>(Random::below(static_cast<std::uint32_t>(count)));
    int target = drawn;
    while (target < count && !isFree(target)) ++target;
    if (target == count)
        for (target = drawn; target >= 0 && !isFree(target);) --target;
    if (target < 0) target = drawn;                   // all are taken: two share one
    if (const int before = animal->getCurrentPathPointIndex(); before >= 0 && before < count)
        taken_[static_cast<std::size_t>(before)] = false;
    animal->setCurrentPathPointIndex(target);
    taken_[static_cast<std::size_t>(target)] = true;
    const auto* place = places->getValueAtIndex<PLVGPathPoints>(static_cast<std::size_t>(target));
    return {static_cast<float>(place->getX()), static_cast<float>(place->getY())};
}

// Animals that meet are drawn by how near they stand.
void PLUIHabitant::reOrderAnimals() {
    const auto areaOf = [this](const PLUIAnimal* animal) {
        const Size size = getAnimalContentSize(animal->getCurrentstate());
        return Rect(animal->getPositionX(), animal->getPositionY(), size.width, size.height);
    };
    for (const Ref<PLUIAnimal>& animal : animals_) {
        const Rect area = areaOf(animal);
        if (std::ranges::any_of(animals_, [&](const Ref<PLUIAnimal>& other) { return other != animal && area.intersects(areaOf(other)); }))
            if (const int z = NEAREST_ANIMAL_Z - static_cast<int>(animal->getPositionY()); z != animal->getZOrder())
                reorderChild(animal, z);
    }
}
