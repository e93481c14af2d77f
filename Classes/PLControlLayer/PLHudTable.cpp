/*
 * Works out whether an element is visible and can be pressed from its row, its own wishes and the
 * table's farm, covers, button mode and rests. A setter changes one part of that state and
 * arranges again, so nothing has to be undone by hand. Binding a node does not arrange it.
 */
#include "PLHudTable.h"

#include "PLControlLayer.h"
#include "engine/MenuItem.h"

PLHudTable::PLHudTable() : buttons_(kControlMenuAll) {}

PLHudTable::Element::Element(PLHudTable* table, const Row& row)
    : table_(table), row_(row), wanted_(row.occasion == ALWAYS) {
    // The table keeps this bare address, so the element must stay where it is for as long as the
    // table arranges.
    table->elements_.push_back(this);
}

void PLHudTable::Element::show(bool wanted) {
    wanted_ = wanted;
    table_->arrange(*this);
}

void PLHudTable::Element::enable(bool wanted) {
    works_ = wanted;
    table_->arrange(*this);
}

bool PLHudTable::bind(const Object* hud, const Object* target, const char* name, Node* node) {
    for (Element* element : elements_)
        if (bindMembers(hud, target, name, node, {element->slot()})) return true;
    return false;
}

void PLHudTable::arrange(const Element& element) const {
    Node* node = element.node();
    if (!node) return;                                // the layout lacks it, as the log says
    const Row& row = element.row_;
    const int buttons = allowedButtons();
    const bool lesson = buttons != kControlMenuAll;
    const bool here = row.farms == 0 || (row.farms & farm_) != 0;
    // The farm and cover tests are bit masks: a row for HOME (1) is hidden at VISIT (2), since 1 &
    // 2 is 0.
    node->setVisible(element.wanted_ && here && (row.makesRoomFor & covers_) == 0 && !(lesson && row.lessons == GOES));
    auto* button = dynamic_cast<MenuItem*>(node);
    if (!button) return;
    const bool taught = row.lessons == SHOP_LESSON && buttons == kControlMenuShopOnly;
    button->setEnabled(element.works_ && (!lesson || row.lessons == STAYS || taught));
}

void PLHudTable::arrange() { for (const Element* element : elements_) arrange(*element); }

void PLHudTable::goTo(Farm farm) {
    farm_ = farm;
    covers_ = NOTHING;
    buttons_ = kControlMenuAll;
    rests_.clear();
    arrange();
}

void PLHudTable::cover(unsigned covers) {
    covers_ |= covers;
    arrange();
}

void PLHudTable::uncover(unsigned covers) {
    covers_ &= ~covers;
    arrange();
}

void PLHudTable::enableButtons(int mode) {
    buttons_ = mode;
    arrange();
}

unsigned PLHudTable::beginRest(int mode) {
    static unsigned last = 0;
    // Counting up first makes 1 the lowest number, which leaves 0 to mean no rest.
    rests_[++last] = mode;
    arrange();
    return last;
}

void PLHudTable::endRest(unsigned rest) {
    if (rests_.erase(rest) > 0) arrange();
}

int PLHudTable::allowedButtons() const {
    int strictest = buttons_;
    // The order of the rests does not matter: none beats everything, while shop-only replaces
    // nothing but all.
    for (const auto& [rest, mode] : rests_)
        if (mode == kControlMenuNone || strictest == kControlMenuAll) strictest = mode;
    return strictest;
}
