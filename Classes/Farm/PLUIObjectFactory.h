// Makes the model for a catalogue entry and the view for a model, by object kind.
#pragma once

#include "PLTypes.h"
#include "engine/Geometry.h"

#include <string>

class PLObject;
class PLUIObject;
class TileLayer;
class VGObject;

class PLUIObjectFactory {
public:
    // New objects that the caller owns.
    static PLObject* createModelObjectR(const std::string& cid, GridPoint cell, const std::string& metaId, pl_kObjectType kind);
    static PLUIObject* getUIObjectFromModelR(PLObject* model, pl_kObjectType kind, Point position);
    static PLUIObject* createUIObjectFromModelR(PLObject* model, TileLayer* layer);
    // A new object from the shop, with a client id of its own; the caller owns it.
    static PLUIObject* createObject(VGObject* product, GridPoint cell, Point position, pl_kObjectType kind);
};
