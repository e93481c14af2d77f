// The lesson that shows how a hen comes out of the shop.
#pragma once

#include "PLTutorialCommonPopUp.h"

class PLTutorialBuyChicken : public PLTutorialCommonPopUp {
public:
    static PLTutorialBuyChicken* create();
    static PLTutorialBuyChicken* getInstance(const std::string& layoutFile, const std::string& title);
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    Ref<Label> price_, description_, name_;
};
