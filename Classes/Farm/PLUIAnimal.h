// An animal on the map. It stands in its habitat.
#pragma once

#include "PLUIObject.h"

class PLOperation;

class PLUIAnimal : public PLUIObject {
public:
    PLUIAnimal(PLObject* model, Point position);
    bool getIsMovable() const override { return false; }
    bool getIsDeletable() const override { return false; }
    bool getIsRotatable() const override { return false; }
    bool handelClickOnObject() override;
    void updateAnimalState() {}                       // it stands as it is
    void replaceImagewithCCbi(bool newlyPlaced) override;
    std::string getAnimalTypeString() const;
    virtual int getCurrentstate() const;              // PLAnimal::State
    // A pl_kOperationResult.
    int handleCollisionOnObject(int operationType, PLOperation* operation, const std::string& key);
};
