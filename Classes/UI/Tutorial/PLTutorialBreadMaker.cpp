/*
 * Builds the bakery lesson on the common popup: setUp prepares the title, the touches and the
 * size, then both free places get the same text.
 */
#include "PLTutorialBreadMaker.h"

#include "PLCustomClassLoader.h"
#include "PLText.h"

LAYOUT_CLASS(PLTutorialBreadMaker);

PLTutorialBreadMaker* PLTutorialBreadMaker::create() { return createObject<PLTutorialBreadMaker>(); }

PLTutorialBreadMaker* PLTutorialBreadMaker::getInstance(const std::string& layoutFile, const std::string& title) {
    auto* popUp = LayoutReader().read<PLTutorialBreadMaker>(layoutFile);
    if (!popUp) return nullptr;
    popUp->setUp(title);
    for (Label* label : {popUp->empty1_.get(), popUp->empty2_.get()}) label->setString(text("TUTORIAL_BREAD_MAKER_EMPTY"));
    return popUp;
}

bool PLTutorialBreadMaker::assignMember(Object* target, const char* name, Node* node) {
    // The base is asked first, so a name it binds never reaches the two labels here.
    return PLTutorialCommonPopUp::assignMember(target, name, node) ||
           bindMembers(this, target, name, node, {{"emptyLabel1", empty1_}, {"emptyLabel2", empty2_}});
}
