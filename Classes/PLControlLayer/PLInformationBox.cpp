/*
 * Fills one panel in one of three ways: a plain message, a recipe with its ingredients, or a
 * description. Each refresh first hides every changeable part, and the chosen view then shows only
 * what it fills, so a key without a product leaves the panel blank. The leading number of a key
 * decides where a description is looked up. Products above the player's level show the unlock
 * level in place of their recipe or description.
 */
#include "PLInformationBox.h"

#include "Game.h"
#include "PLCentralStorageWrapper.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLEventManagerDoubleCoinsEvent.h"
#include "PLGameState.h"
#include "PLText.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "PLVGBarnProduct.h"
#include "PLVGCropProduct.h"
#include "PLVGInAppItem.h"
#include "PLVGInputInfo.h"
#include "PLVGProduct.h"
#include "PLVGStorageOperationProduct.h"
#include "WTArray.h"
#include "WTLocaleManager.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

#include <algorithm>
#include <cstdlib>

LAYOUT_CLASS(PLInformationBox);

namespace {

constexpr Color3 MISSING{255, 0, 0}, ENOUGH{102, 53, 0};
constexpr int GEMS = 1, COINS = 2;
// The row of ingredients, right of the item's picture.
constexpr float ROW_START = 76, ROW = 308, ROW_HEIGHT = 21, PICTURE = 40, GAP = 3, LINE = 11;
enum Store : int { STORE_FARM = 1, STORE_CURRENCY = 2, STORE_GOODS = 3 };

// A product opens at its level, not after it: with 8 required, level 7 is locked and level 8 is
// not.
bool isLocked(const VGProduct* product) {
    return game()->getUser()->getLevel() < product->getVisibleFromLevel();
}
std::string unlockText(const VGProduct* product) {
    return caption("UNLOCK_AT_LEVEL") + " " + std::to_string(product->getVisibleFromLevel());
}

// What the running event says of the crop, or nothing.
std::string eventTextOf(const std::string& cropKey) {
    PLEventManagerDoubleCoinsEvent* event = PLEventManagerDoubleCoinsEvent::forCrop(cropKey);
    return event ? event->getEventCropDescription(cropKey) : "";
}

std::string descriptionOfGood(const std::string& key, const PLVGStorageOperationProduct* good, int boost) {
    // Crops are answered before the boost is looked at, so the boost never changes their text; an
    // event's words replace the usual description entirely.
    if (dynamic_cast<const PLVGCropProduct*>(good)) {
        const std::string event = eventTextOf(key);
        return event.empty() ? good->getDescription() : event;
    }
    if (boost < 2) return good->getDescription();
    // The time told is the boosted one: 600 at boost 2 is given as 300.
    const std::string time = PLUtil::getTimeInSentence(good->getProcessingTime() / boost);
    return good->getDescription() + WTLocaleManager::sharedInstance()->getValueForKey("BOOSTUP_PRODUCT_DESCRIPTION", {time});
}

}

PLInformationBox* PLInformationBox::create() { return createObject<PLInformationBox>(); }
PLInformationBox::PLInformationBox() = default;
PLInformationBox::~PLInformationBox() = default;

PLInformationBox* PLInformationBox::getInstance(const std::string& key, int view, int boost) {
    auto* box = LayoutReader().read<PLInformationBox>("PLInformationBox.ccbi");
    if (!box) return nullptr;
    // The layout's colour has to be read before the first refresh, because the reset there writes
    // it back to the label.
    box->timeColor_ = box->time_->getColor();
    box->refreshView(key, view, boost);
    PLUtil::exactFitResolution(box->background_);
    return box;
}

float PLInformationBox::getBoxHeight() const { return background_->getBoundingBox().size.height; }

void PLInformationBox::refreshView(const std::string& key, int view, int boost) {
    // The views only switch parts on, so without this the parts of the previous view would stay
    // visible.
    resetInfoPanelUI();
    // The boost is a divisor further down; 0 or less becomes 1, which leaves times unchanged.
    boost = std::max(boost, 1);
    if (view == kInformationMessage) renderMessageView(key);
    else if (view == kInformationIngredients) renderIngrediantsView(key, boost);
    else if (view == kInformationDescription) renderDescriptiveView(key, boost);
}

void PLInformationBox::resetInfoPanelUI() {
    for (Node* node : std::initializer_list<Node*>{message_, description_, time_, picture_, name_}) node->setVisible(false);
    for (std::size_t i = 0; i < ingredientPictures_.size(); ++i)
        for (Node* node : std::initializer_list<Node*>{ingredientPictures_[i], requiredCounts_[i], inventoryCounts_[i]})
            node->setVisible(false);
    // A boosted recipe paints the time red, and the next one without a boost must not inherit
    // that.
    time_->setColor(timeColor_);
}

void PLInformationBox::show(Label* label, const std::string& shown) {
    label->setString(shown);
    label->setVisible(true);
}

void PLInformationBox::showPicture(const std::string& path) {
    picture_->setPicture(path);
    picture_->setVisible(true);
}

void PLInformationBox::renderMessageView(const std::string& shown) { show(message_, shown); }

void PLInformationBox::renderIngrediantsView(const std::string& key, int boost) {
    const auto* product = VGObject::get<PLVGBarnProduct>(key);
    if (!product) return;
    const int count = product->getOutputCount();
    // The amount is added only from two upwards: an output of 3 gives the name followed by x3.
    show(name_, product->getName() + (count > 1 ? " x" + std::to_string(count) : ""));
    PLUtil::adjustLabelFontSize(name_, 10, 22);
    show(time_, PLUtil::getFormattedTime(product->getProcessingTime() / boost));
    if (boost > 1) time_->setColor(MISSING);
    showPicture(PLUtil::getThumnailImagePath(product->getKey()));
    // Name, time and picture are already showing here; a locked product gets the unlock text where
    // the ingredients would be.
    if (isLocked(product)) return show(description_, unlockText(product));
    const WTArray* recipe = product->getInput();
    const std::size_t inputs = recipe ? recipe->count() : 0;
    for (std::size_t i = 0; i < inputs; ++i) {
        const auto* input = static_cast<const PLVGInputInfo*>(recipe->at(i));
        // The remainder keeps the index within the four slots of the layout.
        const std::size_t slot = i % ingredientPictures_.size();
        ingredientPictures_[slot]->setPicture(PLUtil::getThumnailImagePath(input->getId()));
        ingredientPictures_[slot]->setVisible(true);
        show(requiredCounts_[slot], "/" + std::to_string(input->getQuantity()));
        const int owned = std::max(0, PLCentralStorageWrapper::sharedStorageWrapper(true)->getCountForKey(input->getId()));
        show(inventoryCounts_[slot], std::to_string(owned));
        // Having exactly enough counts as enough: 2 of 3 is red, 3 of 3 is brown.
        inventoryCounts_[slot]->setColor(owned < input->getQuantity() ? MISSING : ENOUGH);
        // Placing comes after both texts are set, since it measures their widths.
        placeIngredient(slot, inputs > 3);
    }
}

// Each has its numbers beside it, in one line. Four of them leave no room for that: what is needed then stands below what is there.
void PLInformationBox::placeIngredient(std::size_t slot, bool four) {
    Label *owned = inventoryCounts_[slot], *needed = requiredCounts_[slot];
    // With three columns each is about 102.7 wide and leaves 56.7 for the numbers after the
    // picture and two gaps; with four it is 77 and leaves 31.
    const float width = ROW / (four ? 4 : 3), left = ROW_START + width * static_cast<float>(slot), room = width - PICTURE - 2 * GAP;
    // Sets both labels to one size and returns the width that must fit: the wider one when they
    // are stacked, the sum when they share a line.
    const auto setSize = [&](float size) {
        owned->setFontSize(size);
        needed->setFontSize(size);
        const float first = owned->getContentSize().width, second = needed->getContentSize().width;
        return four ? std::max(first, second) : first + second;
    };
    const float size = four ? 20 : 24, drawn = setSize(size);
    // Shrinks in proportion to the excess: numbers 62 wide at size 20 in a room of 31 are set to
    // size 10.
    if (drawn > room) setSize(size * room / drawn);
    const Point beside{left + PICTURE + GAP, ROW_HEIGHT};
    ingredientPictures_[slot]->setPosition({left + PICTURE / 2, ROW_HEIGHT});
    // Stacked, the numbers stand at heights 32 and 10, which is 11 above and below the middle of
    // the row.
    owned->setPosition(beside + Point{0, four ? LINE : 0});
    // On one line the needed amount starts where the owned one ends, so this width must be read
    // after the final font size is set.
    needed->setPosition(beside + (four ? Point{0, -LINE} : Point{owned->getContentSize().width, 0}));
}

void PLInformationBox::renderDescriptiveView(const std::string& key, int boost) {
    // Reads only the digits at the start of the key; a key without any gives 0, matches no store
    // and leaves the panel empty.
    const int store = std::atoi(key.c_str());
    if (store == STORE_CURRENCY) {
        const auto* pack = VGObject::get<PLVGInAppItem>(key);
        // Skips the store's digit and the character after it, so the currency is read from the
        // third character on; shorter keys give 0 and show nothing.
        const int currency = key.size() > 2 ? std::atoi(key.c_str() + 2) : 0;
        if (currency != GEMS && currency != COINS) return;
        // The currency comes from the key itself, so its picture appears even when no pack is
        // found and the text is empty.
        show(description_, pack ? pack->getDescription() : "");
        return showPicture(currency == COINS ? "coin_info_icon.png" : "gem_info_icon.png");
    }
    std::string shown;
    const VGProduct* product = nullptr;
    // The two stores hold different types; both branches end in the common base, from which name,
    // picture and level are then taken.
    if (const auto* object = store == STORE_FARM ? VGObject::get<PLVGProduct>(key) : nullptr) {
        product = object;
        shown = object->getDescription();
    } else if (const auto* good = store == STORE_GOODS ? VGObject::get<PLVGStorageOperationProduct>(key) : nullptr) {
        product = good;
        shown = descriptionOfGood(key, good, boost);
    }
    if (!product) return;
    show(name_, product->getName());
    PLUtil::adjustLabelFontSize(name_, 10, 22);
    showPicture(PLUtil::getThumnailImagePath(product->getKey()));
    // The unlock text also takes precedence over an event's description.
    show(description_, isLocked(product) ? unlockText(product) : shown);
}

bool PLInformationBox::assignMember(Object* target, const char* name, Node* node) {
    // The names must match those in the layout letter for letter, odd spelling included; the
    // layout counts from 1, the arrays from 0.
    return bindMembers(this, target, name, node, {
        {"boxBG", background_}, {"msgLabel", message_}, {"descLabel", description_}, {"timeLabel", time_}, {"itemImageIcon", picture_},
        {"ingrediantItemNameLabel", name_},
        {"ingrediantItemImage1", ingredientPictures_[0]}, {"ingrediantItemImage2", ingredientPictures_[1]},
        {"ingrediantItemImage3", ingredientPictures_[2]}, {"ingrediantItemImage4", ingredientPictures_[3]},
        {"ingrediantItemRequiredCount1", requiredCounts_[0]}, {"ingrediantItemRequiredCount2", requiredCounts_[1]},
        {"ingrediantItemRequiredCount3", requiredCounts_[2]}, {"ingrediantItemRequiredCount4", requiredCounts_[3]},
        {"ingrediantItemInventoryCount1", inventoryCounts_[0]}, {"ingrediantItemInventoryCount2", inventoryCounts_[1]},
        {"ingrediantItemInventoryCount3", inventoryCounts_[2]}, {"ingrediantItemInventoryCount4", inventoryCounts_[3]}});
}
