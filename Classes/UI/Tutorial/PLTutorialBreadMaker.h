// The lesson that shows how bread is put into the bakery.
#pragma once

#include "PLTutorialCommonPopUp.h"

class PLTutorialBreadMaker : public PLTutorialCommonPopUp {
public:
    static PLTutorialBreadMaker* create();
    static PLTutorialBreadMaker* getInstance(const std::string& layoutFile, const std::string& title);
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    Ref<Label> empty1_, empty2_;                      // the free places of the queue
};
