#include "PLUIHabitant.h"

#include "PLAnimal.h"
#include "PLAnimalManager.h"
#include "PLGameState.h"
#include "PLHabitant.h"
#include "PLUIAnimal.h"
#include "PLUIObjectFactory.h"
#include "PLUtil.h"
#include "PLVGContentSize.h"
#include "PLVGHabitantProduct.h"
#include "PLVGPathPoints.h"
#include "WTArray.h"
#include "engine/Sprite.h"

PLUIHabitant::PLUIHabitant(PLObject* model, Point position) : PLUIObject(model, position, kFarmZBase) {
    const PLVGHabitantProduct* product = habitat()->getMetaModel();
    Sprite* fence = product && product->getIsFenced() ? Sprite::create(PLUtil::getResourceFolderPath(model->getVGObject(), 2) + "2.png") : nullptr;
    if (!fence) return;
    fence->setAnchorPoint({0.5f, 0});
    addChild(fence, 30010);
}

PLUIHabitant::~PLUIHabitant() = default;

PLHabitant* PLUIHabitant::habitat() const { return static_cast<PLHabitant*>(model_.get()); }
int PLUIHabitant::getAnimalLimitCount() const { return habitat()->getMetaModel() ? habitat()->getMetaModel()->getLimitCount() : 0; }
int PLUIHabitant::getCurrentstate() const { return habitat()->getCurrentstate(); }
int PLUIHabitant::getAnimalCount() const { return habitat()->getAnimalCount(); }

const WTArray* PLUIHabitant::getFeedInfoArray() const { return habitat()->getMetaModel() ? habitat()->getMetaModel()->getFeedInfo() : nullptr; }
const WTArray* PLUIHabitant::getOutputInfoArray() const { return habitat()->getMetaModel() ? habitat()->getMetaModel()->getOutput() : nullptr; }
std::int64_t PLUIHabitant::getProductionTime() const { return habitat()->getMetaModel() ? habitat()->getMetaModel()->getProductionTime() : 0; }
int PLUIHabitant::getSpeedupCost() const { return habitat()->getMetaModel() ? habitat()->getMetaModel()->getSpeedupCost() : 0; }
int PLUIHabitant::getSpeedUpCurrencyType() const { return habitat()->getMetaModel() ? habitat()->getMetaModel()->getSpeedUpCurrencyType() : 0; }
void PLUIHabitant::setSelectedAnimal(PLUIAnimal* animal) { selectedAnimal_ = animal; }
void PLUIHabitant::speedUpCurrentProcess() { if (selectedAnimal_) selectedAnimal_->speedUpCurrentProcess(); }

std::vector<Ref<PLUIAnimal>> PLUIHabitant::getAnimalsArray() const {
    std::vector<Ref<PLUIAnimal>> animals;
    for (const Ref<Node>& child : getChildren())
        if (auto* animal = dynamic_cast<PLUIAnimal*>(child.get())) animals.emplace_back(animal);
    return animals;
}

Size PLUIHabitant::getAnimalContentSize(int state) const {
    const WTArray* sizes = habitat()->getMetaModel() ? habitat()->getMetaModel()->getContentSizeArray() : nullptr;
    const auto index = static_cast<std::size_t>(state);
    const auto* size = sizes && index < sizes->count() ? sizes->getValueAtIndex<PLVGContentSize>(index) : nullptr;
    return size ? Size{static_cast<float>(size->getWidth()), static_cast<float>(size->getHeight())} : Size{};
}

Point PLUIHabitant::placeFor(std::size_t number) const {
    const WTArray* places = habitat()->getMetaModel() ? habitat()->getMetaModel()->getPathPoints() : nullptr;
    if (!places || places->count() == 0) return {0, 40};
    const auto* place = places->getValueAtIndex<PLVGPathPoints>(number % places->count());
    return {static_cast<float>(place->getX()), static_cast<float>(place->getY())};
}

void PLUIHabitant::populateAnimalsFromServer(TileLayer* layer) {
    const WTArray* animals = habitat()->getAnimalsArray();
    for (std::size_t i = shown_; animals && i < animals->count(); ++i) {
        const Ref<PLUIObject> view = Ref<PLUIObject>::adopt(PLUIObjectFactory::createUIObjectFromModelR(animals->getValueAtIndex<PLObject>(i), layer));
        const Point place = placeFor(shown_++);
        view->setPosition(place);
        view->replaceImagewithCCbi(false);
        addChild(view, 30000 - static_cast<int>(place.y));
    }
}

bool PLUIHabitant::addAnimalToHabitant(PLUIObject* animal) {
    auto* model = dynamic_cast<PLAnimal*>(animal->getobjectModel());
    PLAnimalManager* animals = PLGameState::sharedGameState(true)->getAnimalManager();
    if (!model || !animals || getAnimalCount() >= getAnimalLimitCount()) return false;
    const Ref<PLUIObject> alive(animal);
    model->setFeedTime(0);
    model->setHabitateCid(habitat()->getClientId());
    animals->addAnimal(model);
    const Point place = placeFor(shown_++);
    animal->removeFromParent(false);
    animal->setPosition(place);
    animal->replaceImagewithCCbi(true);
    addChild(animal, 30000 - static_cast<int>(place.y));
    return true;
}
