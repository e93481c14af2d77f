/*
 * Loads the look of a pet house from a layout and shows or hides its three bowls and their food.
 * What a bowl holds is kept only in the visibility of its nodes: a visible bowl without visible
 * food is an empty one. The nodes are bound by name in assignMember, which has to happen before a
 * bowl is touched. Places count from 1, the array from 0.
 */
#include "PLPetHouseAnimUI.h"

#include "PLCustomClassLoader.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLPetHouseAnimUI);

PLPetHouseAnimUI* PLPetHouseAnimUI::create() { return createObject<PLPetHouseAnimUI>(); }
PLPetHouseAnimUI::PLPetHouseAnimUI() = default;
PLPetHouseAnimUI::~PLPetHouseAnimUI() = default;

PLPetHouseAnimUI* PLPetHouseAnimUI::getInstance(const std::string& file, const std::string& folder) {
    auto* house = readAs<PLPetHouseAnimUI>(file, folder);
    if (!house) return nullptr;
    house->setContentSize({});                        // turns about its foot
    // All bowls start hidden, so there is no empty one to fill until a caller shows it.
    for (int position = 1; position <= 3; ++position) house->updateBowlForBowlId(false, position, false);
    return house;
}

int PLPetHouseAnimUI::firstEmptyBowl() const {
    for (int position = 1; position <= 3; ++position)
        if (const Bowl& each = bowls_[static_cast<std::size_t>(position - 1)]; each.bowl->isVisible() && !each.food->isVisible())
            return position;
    return 0;
}

int PLPetHouseAnimUI::addFoodToEmptyBowl() {
    const int position = firstEmptyBowl();
    // Without an empty bowl the place is 0, which the update ignores.
    updateBowlForBowlId(true, position, true);
    return position;
}

void PLPetHouseAnimUI::updateBowlForBowlId(bool visible, int position, bool withFood) {
    if (position < 1 || position > 3) return;
    const Bowl& each = bowls_[static_cast<std::size_t>(position - 1)];
    each.bowl->setVisible(visible);
    each.holder->setVisible(visible);
    // A hidden bowl hides its food too, whatever withFood says.
    each.food->setVisible(visible && withFood);
}

bool PLPetHouseAnimUI::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"houseImage_", house_},
        {"bowl1", bowls_[0].bowl}, {"bowl1Node", bowls_[0].holder}, {"bowl1Food", bowls_[0].food}, {"bowl1Shadow", bowls_[0].shadow},
        {"bowl2", bowls_[1].bowl}, {"bowl2Node", bowls_[1].holder}, {"bowl2Food", bowls_[1].food}, {"bowl2Shadow", bowls_[1].shadow},
        {"bowl3", bowls_[2].bowl}, {"bowl3Node", bowls_[2].holder}, {"bowl3Food", bowls_[2].food}, {"bowl3Shadow", bowls_[2].shadow}});
}
