// A habitat. Its animals are in the animals' book.
#pragma once

#include "PLObject.h"

class PLVGHabitantProduct;
class WTArray;

class PLHabitant : public PLObject {
public:
    PLHabitant() : PLObject(kObjectHabitat) {}
    using PLObject::PLObject;
    std::string getAsJSON() const override { return PLObject::getAsJSON() + "}"; }
    std::string getImagesPath(pl_kObjectOrientation orientation) const override;
    PLVGHabitantProduct* getMetaModel() const;
    virtual int getHabitatType() const;
    virtual int getCurrentstate() const;              // 0 no animals, 1 none is ready, 2 one is ready
    virtual WTArray* getAnimalsArray() const;         // may be null
    virtual int getAnimalCount() const;
};
