// The loading scene.
#pragma once

#include "engine/Layer.h"

class PLBasePopUp;

class PLGameLoader : public Layer {
public:
    static PLGameLoader* sharedPLGameLoader();
    void addPopUp(PLBasePopUp* popUp, bool flag);
    void removePopUp(bool flag);
};
