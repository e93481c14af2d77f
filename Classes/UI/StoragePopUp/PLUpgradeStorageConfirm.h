// Celebrates a barn or silo that has grown, and leads back to what it holds.
#pragma once

#include "PLBasePopUp.h"
#include "PLTypes.h"
#include "engine/LayoutBinding.h"

class Label;
class Menu;

class PLUpgradeStorageConfirm : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLUpgradeStorageConfirm* create();
    static PLUpgradeStorageConfirm* getInstance(kGStorageType type);
    PLUpgradeStorageConfirm();
    ~PLUpgradeStorageConfirm() override;
    void initViewFor(kGStorageType type);
    void okButtonPressed();
    void removePopUp() override { removeFromParent(); }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    kGStorageType type_ = kStorageBarn;
    // Bound from the layout
    Ref<Node> background_;
    Ref<Menu> menu_;
    Ref<Label> title_, description_, storageLabel_, upgradeVal_, okLabel_;
};
