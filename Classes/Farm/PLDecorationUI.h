// An animated decoration.
#pragma once

#include "PLAnimationLayer.h"

class PLDecorationUI : public PLAnimationLayer {
public:
    static PLDecorationUI* create() { return createObject<PLDecorationUI>(); }
    // Passes the layout file and its folder to readAs(), which gives the view as this class.
    static PLDecorationUI* getInstance(const std::string& file, const std::string& folder) { return readAs<PLDecorationUI>(file, folder); }
};
