// Three packs of the currency store, a row of its list.
#pragma once

#include "PLIconPress.h"
#include "PLInAppCard.h"

#include <array>

// A row keeps three cards and the index of the one last hit. The press handling of PLIconCell
// calls in through the overrides, and the store's list reads the choice through selected.
class PLInAppCell : public PLIconCell, public MemberAssigner {
public:
    static PLInAppCell* create();
    static PLInAppCell* getInstance();
    // Null leaves a place empty.
    void updateCell(PLVGInAppItem* first, PLVGInAppItem* second, PLVGInAppItem* third);
    void renderInAppOffersView();
    bool cellIconTouched(Point point) override;
    void cellIconScaleDown(bool pressed) override;
    // Speaks of the selected card only, not of the row.
    bool isCellIconVisible() const { return selected().getCard()->isVisible(); }
    PLVGInAppItem* getSelectedInAppItem() const { return selected().getItem(); }
    const PLInAppCard& selected() const { return cards_[selected_]; }
    PLInAppCard& selected() { return cards_[selected_]; }
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    std::array<PLInAppCard, 3> cards_;
    // Set only by cellIconTouched and only to an index of cards_, so selected stays within range.
    // Before the first hit it means the first card.
    std::size_t selected_ = 0;
};
