/*
 * Builds the lesson about buying a hen: the common setUp runs first, then the price, description
 * and name of the pictured shop item are filled in.
 */
#include "PLTutorialBuyChicken.h"

#include "PLCustomClassLoader.h"
#include "PLText.h"

LAYOUT_CLASS(PLTutorialBuyChicken);

PLTutorialBuyChicken* PLTutorialBuyChicken::create() { return createObject<PLTutorialBuyChicken>(); }

PLTutorialBuyChicken* PLTutorialBuyChicken::getInstance(const std::string& layoutFile, const std::string& title) {
    auto* popUp = LayoutReader().read<PLTutorialBuyChicken>(layoutFile);
    if (!popUp) return nullptr;
    popUp->setUp(title);
    // A fixed text, not read from the shop's data, so it has to be kept in step by hand.
    popUp->price_->setString("10");
    popUp->description_->setString(text("TUTORIAL_CHICKEN_BUY_ITEM_DESC"));
    popUp->name_->setString(text("TUTORIAL_CHICKEN_BUY_ITEM_NAME"));
    return popUp;
}

bool PLTutorialBuyChicken::assignMember(Object* target, const char* name, Node* node) {
    return PLTutorialCommonPopUp::assignMember(target, name, node) ||
           bindMembers(this, target, name, node, {{"pricelbl", price_}, {"desclbl", description_}, {"chickenTitlelbl", name_}});
}
