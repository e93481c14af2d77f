/*
 * Spreads up to two rewards over two cards and hides what stays empty. A loop first fills the
 * places and notes which are in use; visibility is set from these notes afterwards, and the cards
 * follow last because they depend on it. The nodes must be bound before.
 */
#include "PLRewardPlaces.h"

#include "PLRewardItem.h"
#include "PLUtil.h"
#include "VGObject.h"
#include "WTArray.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

#include <algorithm>

static constexpr Size REWARD_PICTURE{100, 90};

void PLRewardPlaces::show(const WTArray* items, bool trophy) {
    bool first = false, second = false, currency = false;
    // No list at all counts as an empty one: without a trophy both cards are then hidden.
    for (std::size_t i = 0; items && i < std::min<std::size_t>(2, items->count()); ++i) {
        const auto* item = items->getValueAtIndex<PLRewardItem>(i);
        const std::string& key = item->getItemKey();
        if (key == COINS_KEY || key == GEMS_KEY) {
            currencyIcon->setPicture(key == COINS_KEY ? "large_coin_icon.png" : "large_gem_icon.png");
            currencyCount->setString(PLUtil::getAmountText(item->getItemQuantity()));
            currency = true;
            continue;
        }
        const VGObject* object = VGObject::getObjectForKey(key);
        if (!object) continue;                        // from a newer version of the catalogue
        // Of two items without a trophy, the first goes left and the second right. With a trophy
        // first stays false, which also hides the left count and name.
        const bool beside = trophy || first;
        PLUtil::setPictureWithin(beside ? icon2 : icon1, PLUtil::getThumnailImagePath(key), REWARD_PICTURE);
        (beside ? count2 : count1)->setString("x" + std::to_string(item->getItemQuantity()));
        (beside ? name2 : name1)->setString(object->getName());
        PLUtil::adjustLabelFontSize(beside ? name2 : name1, 14, 20);
        (beside ? second : first) = true;
    }
    if (trophy) icon1->setPicture("trophy_display.png");
    // Coins or gems share the right card with the second item and take precedence there.
    second = second && !currency;
    icon1->setVisible(first || trophy);
    for (Node* part : {count1.get(), name1.get()}) part->setVisible(first);
    for (Node* part : std::initializer_list<Node*>{icon2, count2, name2}) part->setVisible(second);
    for (Node* part : std::initializer_list<Node*>{currencyIcon, currencyCount}) part->setVisible(currency);
    // Each place has a card; one alone stands in the middle.
    Node *left = icon1->getParent(), *right = icon2->getParent();
    left->setVisible(icon1->isVisible());
    right->setVisible(second || currency);
    if (left->isVisible() == right->isVisible()) return;
    Node* alone = left->isVisible() ? left : right;
    // With cards at 100 and 300, the one left over moves to 200.
    alone->setPositionX((left->getPosition().x + right->getPosition().x) / 2);
}
