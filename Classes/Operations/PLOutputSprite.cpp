/*
 * Shows one place of a queue, built from a layout file. It starts with a text for the empty place;
 * renderOutputItemTexture puts the item's picture there instead and keeps the key, on which the
 * information box later depends.
 */
#include "PLOutputSprite.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLText.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "engine/Touch.h"

LAYOUT_CLASS(PLOutputSprite);

static constexpr int DESCRIPTION_BOX = 3;                 // a view of the information box

PLOutputSprite* PLOutputSprite::create() { return createObject<PLOutputSprite>(); }
PLOutputSprite::PLOutputSprite() = default;
PLOutputSprite::~PLOutputSprite() = default;

PLOutputSprite* PLOutputSprite::getInstance() {
    auto* place = LayoutReader().read<PLOutputSprite>("PLOutputSprite.ccbi");
    // The labels are bound while the layout is read, so their text can be set only afterwards.
    if (place) place->updateLabels();
    return place;
}

void PLOutputSprite::updateLabels() { outputLabel_->setString(text("EMPTY_TEXT")); }

void PLOutputSprite::renderOutputItemTexture(const std::string& key) {
    key_ = key;
    outputLabel_->setVisible(false);
    outputItemImage_->setPicture(PLUtil::getThumnailImagePath(key));
    outputItemImage_->setVisible(true);
}

void PLOutputSprite::showOutputSlotItemInfo(int factor) const {
    if (!key_.empty()) hud()->showInformationBox(key_, DESCRIPTION_BOX, factor);
}

bool PLOutputSprite::isTouchedBy(const Touch* touch) const {
    // The touch is converted into the sprite's own space, so the test holds at whatever place or
    // scale the window draws it.
    return outputSprite_->isShown() && Rect({}, outputSprite_->getContentSize()).contains(outputSprite_->convertTouchToNodeSpace(touch));
}

bool PLOutputSprite::assignMember(Object* target, const char* name, Node* node) {
    // The names must match those in the layout file, or the members stay unbound.
    return bindMembers(
        this, target, name, node, {{"outputLabel", outputLabel_}, {"outputSprite", outputSprite_}, {"outputItemImage", outputItemImage_}});
}
