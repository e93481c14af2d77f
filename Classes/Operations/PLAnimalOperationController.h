// A habitat: its feed, the basket when an animal is ready, and the time of the tapped animal, or else of the one that
// has produced longest.
#pragma once

#include "PLOperationController.h"
#include "engine/Geometry.h"

class PLUIAnimal;
class PLUIHabitant;

class PLAnimalOperationController : public PLOperationController {
public:
    explicit PLAnimalOperationController(Point point);
    ~PLAnimalOperationController() override;
    WTMap* getOperationItems();

private:
    PLUIAnimal* getAnimalAt(Point point) const;
    void populateInputOutputItems();
    void calulateProgressForTouchOnAnimal() { populateTimer(animal_); }
    void calulateProgressForTouchOnHabitate();
    void populateTimer(PLUIAnimal* animal);
    Ref<PLUIHabitant> habitat_;
    Ref<PLUIAnimal> animal_;                          // under the finger; null beside them
};
