// The farm's map layer with its tile map; answers the back key.
#pragma once

#include "LayerPanZoom.h"

class Scene;
class TileMap;

class FarmMapLayer : public LayerPanZoom {
public:
    static Scene* scene();                            // with the layer as child kTagMapLayer
    static FarmMapLayer* create();
    FarmMapLayer();
    ~FarmMapLayer() override;
    bool init() override;
    void keyBackClicked() override;

private:
    Ref<TileMap> tileMap_;
    unsigned closedIn_ = 0;                           // the frame since which nothing lies where the back key closed something
};
