// Lists what is missing and sells all of it for gems.
#pragma once

#include "PLBasePopUp.h"

#include <string>

class PLLayer;
class WTArray;

class PLResourceNeedPopUpLayer : public PLBasePopUp {
public:
    static PLResourceNeedPopUpLayer* getInstance(const WTArray* infos, PLLayer* layer);
    void setMessage(const std::string& text);
    void removePopUp() override { removeFromParent(); }
};
