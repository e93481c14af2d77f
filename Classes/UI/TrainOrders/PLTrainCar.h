// A car of the train. The goods that its orders ask for decide what it looks like; the last one closes the train.
#pragma once

#include "AnimationNode.h"
#include "engine/LayoutBinding.h"
#include "engine/Node.h"
#include "engine/Sprite.h"

#include <string>

class PLTrainCar : public Node, public AnimationNode, public MemberAssigner {
public:
    static constexpr int ANIMALS = 4, LAST = 5;       // car types that are longer, or no freight car
    static PLTrainCar* create();
    static PLTrainCar* getInstance();

    void updateCarImage(int type, int color);
    void updateCarImage(const std::string& picture);
    void updateCarShadowImage(const std::string& picture);
    int getCarType() const { return type_; }
    int getCarColor() const { return color_; }
    Sprite* getCarImage() const { return car_; }
    bool isMyTouch(Point point) const;

    void completedAnimationSequenceNamed(const char*) override {}
    void visit() override;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    int type_ = 0, color_ = 0;
    std::string outline_ = "animal_car_ref.png";      // for touches
    Ref<Sprite> car_, shadow_;
};
