// Three goods of the storage popup with their numbers.
#pragma once

#include "PLIconPress.h"
#include "engine/LayoutBinding.h"

#include <array>
#include <string>

class Label;
class PLStorageItemModel;
class Sprite;

class PLStorageCell : public PLIconCell, public MemberAssigner {
public:
    static PLStorageCell* create();
    static PLStorageCell* getInstance();
    PLStorageCell();
    ~PLStorageCell() override;
    // Null leaves a place empty.
    void updateCell(const PLStorageItemModel* first, const PLStorageItemModel* second, const PLStorageItemModel* third);
    // The reference points into the cell's own slot, so it is good only while the cell lives and
    // changes when that slot's key does.
    const std::string& getMetaKey() const { return slots_[selected_].key; }
    bool cellIconTouched(Point point) override;
    void cellIconScaleDown(bool pressed) override;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    struct Slot {
        Ref<Sprite> picture;
        Ref<Label> count;
        std::string key;
        float scale = 1;                              // at which the picture fits
    };
    std::array<Slot, 3> slots_;
    // Indexes slots_ without a check in getMetaKey, so it must stay within 0 to 2. At its starting
    // 0, getMetaKey gives the first slot's key.
    std::size_t selected_ = 0;
};
