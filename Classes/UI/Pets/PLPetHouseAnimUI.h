// How a pet house looks: the building, which answers a tap, and up to three bowls before it.
#pragma once

#include "PLAnimationLayer.h"
#include "engine/LayoutBinding.h"

#include <array>

class Sprite;

class PLPetHouseAnimUI : public PLAnimationLayer, public MemberAssigner {
public:
    static PLPetHouseAnimUI* create();
    static PLPetHouseAnimUI* getInstance(const std::string& file, const std::string& folder);
    PLPetHouseAnimUI();
    ~PLPetHouseAnimUI() override;

    int addFoodToEmptyBowl();                         // answers its place from 1 to 3, or 0 when there is none
    bool isEmptyBowlExist() const { return firstEmptyBowl() != 0; }
    void updateBowlForBowlId(bool visible, int position, bool withFood);

    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    struct Bowl {
        Ref<Node> bowl, holder, food;
        Ref<Sprite> shadow;
    };
    int firstEmptyBowl() const;
    Ref<Sprite> house_;
    std::array<Bowl, 3> bowls_;
};
