/*
 * Shows up to three packs side by side and finds out which one was touched. The layout's numbered
 * parts are dealt out to the cards in assignMember, and the drawing is left to PLInAppCard.
 * cellIconTouched stores the hit card in selected_, and the scaling works on that one, so it has
 * to come first.
 */
#include "PLInAppCell.h"

#include "PLCustomClassLoader.h"

LAYOUT_CLASS(PLInAppCell);

PLInAppCell* PLInAppCell::create() { return createObject<PLInAppCell>(); }

PLInAppCell* PLInAppCell::getInstance() {
    auto* cell = LayoutReader().read<PLInAppCell>("PLInAppCell.ccbi");
    if (cell)
        for (PLInAppCard& card : cell->cards_) card.putAmountAside();
    return cell;
}

void PLInAppCell::updateCell(PLVGInAppItem* first, PLVGInAppItem* second, PLVGInAppItem* third) {
    std::size_t place = 0;
    for (PLVGInAppItem* item : {first, second, third}) cards_[place++].updateCell(item);
}

void PLInAppCell::renderInAppOffersView() {
    for (PLInAppCard& card : cards_) card.renderInAppOffersView();
}

bool PLInAppCell::cellIconTouched(Point point) {
    for (std::size_t i = 0; i < cards_.size(); ++i) {
        const Node* card = cards_[i].getCard();
        // An empty place is hidden and cannot be hit. The point has to be in the space of the
        // card's parent, as the bounding box is. A miss leaves the earlier selection standing.
        if (!card->isVisible() || !card->getBoundingBox().contains(point)) continue;
        selected_ = i;
        return true;
    }
    return false;
}

void PLInAppCell::cellIconScaleDown(bool pressed) { selected().getCard()->setScale(pressed ? 0.8f : 1); }

bool PLInAppCell::assignMember(Object* target, const char* name, Node* node) {
    bool found = false;
    int number = 0;
    // The call stands left of the "or", so each card is asked even after one has matched. The
    // numbers handed out are 1, 2 and 3.
    for (PLInAppCard& card : cards_) found = card.assignMember(this, target, name, node, ++number) || found;
    return found;
}
