// Builds the current farm from a loaded game, empties it when it is left and finds its views for others.
#pragma once

#include "PLFarm.h"

class Array;
class PLUIObject;

class PLFarmManager : public WTObject {
public:
    PLFarmManager();
    ~PLFarmManager() override;

    void setCurrentFarm();
    PLFarm* getCurrentFarm() const { return current_; }
    void addObject(PLObject* model, pl_kObjectType kind);
    void removeObject(PLObject* model, pl_kObjectType kind);
    bool loadGridObjectsFromServer(const WTMap* gridObjects);
    void removeAllFarmObjects();

    PLUIObject* getMakerForKey(const std::string& key) const;
    PLUIObject* getHabitantForAnimalType(int animalType) const;
    PLUIObject* getFeatureItemForObjectType(pl_kObjectType kind) const;
    enum : int { FIELDS_ALL = -1, FIELDS_EMPTY = 0, FIELDS_RIPE = 2 };
    Array* getPlowPatchesByStateR(int state) const;   // the caller owns it
    bool isCropSeededOnPatch(const std::string& cropKey) const;

private:
    Ref<WTMap> farms_;
    int currentNumber_ = 1;
    PLFarm* current_ = nullptr;
};
