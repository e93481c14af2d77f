/*
 * Shows up to two languages in one table row and remembers which flag was hit. updateCell fills
 * both halves anew, as a cell may be used again for other languages. A touch goes through
 * cellIconTouched first: it sets touched_, on which cellIconScaleDown and getLanguageCode then
 * work.
 */
#include "PLLanguageCell.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLLanguageCellInfo.h"
#include "PLUser.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLLanguageCell);

PLLanguageCell* PLLanguageCell::create() { return createObject<PLLanguageCell>(); }
PLLanguageCell* PLLanguageCell::getInstance() { return LayoutReader().read<PLLanguageCell>("PLLanguageCell.ccbi"); }
PLLanguageCell::PLLanguageCell() = default;
PLLanguageCell::~PLLanguageCell() = default;

void PLLanguageCell::updateCell(const PLLanguageCellInfo* left, const PLLanguageCellInfo* right) {
    const std::string& current = game()->getUser()->getLanguageCode();
    const std::array<const PLLanguageCellInfo*, 2> languages{left, right};
    for (std::size_t i = 0; i < languages.size(); ++i) {
        Half& half = halves_[i];
        const PLLanguageCellInfo* language = languages[i];
        // An empty half drops its old code too, so that none is left from an earlier use.
        half.code = language ? language->getLanguageCode() : "";
        half.flag->setVisible(language);
        // Undoes a press that may have left the flag enlarged.
        half.flag->setScale(1);
        half.name->setVisible(language);
        half.tick->setVisible(language && half.code == current);
        if (!language) continue;
        half.flag->setPicture(language->getImagePath());
        half.name->setString(language->getLanguageName());
    }
}

bool PLLanguageCell::cellIconTouched(Point point) {
    for (std::size_t i = 0; i < halves_.size(); ++i) {
        // A hidden flag still has a box, so an empty half has to be passed over by its visibility.
        if (!halves_[i].flag->isVisible() || !halves_[i].flag->getBoundingBox().contains(point)) continue;
        touched_ = i;
        return true;
    }
    return false;
}

// A press enlarges the flag to 1.1, and the release brings it back to 1.
void PLLanguageCell::cellIconScaleDown(bool pressed) { halves_[touched_].flag->setScale(pressed ? 1.1f : 1); }

bool PLLanguageCell::assignMember(Object* target, const char* name, Node* node) {
    // Bound by reference, so the nodes land in halves_ itself and not in a copy.
    auto& [left, right] = halves_;
    return bindMembers(this, target, name, node, {
        {"cell1_backgroundImage", left.flag}, {"cell1_countryName", left.name}, {"cell1_checkImage", left.tick},
        {"cell2_backgroundImage", right.flag}, {"cell2_countryName", right.name}, {"cell2_checkImage", right.tick}});
}
