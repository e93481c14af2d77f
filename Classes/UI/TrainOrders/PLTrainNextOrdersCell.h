// Three goods that the next train will ask for.
#pragma once

#include "PLIconPress.h"
#include "engine/LayoutBinding.h"

#include <array>
#include <string>

class Sprite;

class PLTrainNextOrdersCell : public PLIconCell, public MemberAssigner {
public:
    static PLTrainNextOrdersCell* create();
    static PLTrainNextOrdersCell* getInstance();
    PLTrainNextOrdersCell();
    ~PLTrainNextOrdersCell() override;

    void updateCell(const std::string& first, const std::string& second, const std::string& third);    // "" leaves a place empty
    const std::string& getSelectedItemKey() const { return keys_[selected_]; }
    bool cellIconTouched(Point point) override;
    void cellIconScaleDown(bool pressed) override;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    std::array<Ref<Sprite>, 3> pictures_;             // each on a card of its own
    std::array<std::string, 3> keys_;
    std::size_t selected_ = 0;
};
