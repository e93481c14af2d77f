/*
 * Shows two choices side by side and hands the key of the tapped one to the panel, which does the
 * selecting. Index 0 of halves_ is the left half and 1 the right; the binding of the layout names
 * and the two handlers have to keep to the same order, or a tap would select the neighbour.
 */
#include "PLRoadSideItemSelectionCell.h"

#include "PLCustomClassLoader.h"
#include "PLRoadSideItemSelectionPanel.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLRoadSideItemSelectionCell);

PLRoadSideItemSelectionCell* PLRoadSideItemSelectionCell::create() { return createObject<PLRoadSideItemSelectionCell>(); }

PLRoadSideItemSelectionCell* PLRoadSideItemSelectionCell::getInstance() {
    auto* cell = LayoutReader().read<PLRoadSideItemSelectionCell>("PLRoadSideItemSelectionCell.ccbi");
    // Runs after the reading, when the nodes are bound. Without a layout the caller gets null.
    if (cell) cell->setUp();
    return cell;
}

// A cell that has no panel ignores the tap. The key is read at the tap, not when the handler is
// bound, so it is the one that the half holds at that time.
void PLRoadSideItemSelectionCell::leftPressed() { if (panel_) panel_->select(halves_[0].key); }
void PLRoadSideItemSelectionCell::rightPressed() { if (panel_) panel_->select(halves_[1].key); }

bool PLRoadSideItemSelectionCell::assignMember(Object* target, const char* name, Node* node) {
    // Bound by reference, so that the nodes are stored in halves_ itself and not in a copy.
    auto& [left, right] = halves_;
    return bindMembers(this, target, name, node,
        {{"menu_", menu_}, {"item1_", left.button}, {"item2_", right.button}, {"item1_countLabel", left.count},
            {"item2_countLabel", right.count}, {"item1_image", left.picture}, {"item2_image", right.picture}});
}

MenuHandler PLRoadSideItemSelectionCell::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"leftPressed", BIND(this, leftPressed)}, {"rightPressed", BIND(this, rightPressed)}});
}
