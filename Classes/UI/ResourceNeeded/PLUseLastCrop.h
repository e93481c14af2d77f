// Warns before the last crops of a kind are used that grows on no field, or asks whether the player means what costs. Whoever
// asked hears exactly once how it ended, on whichever way the warning closes.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"

#include <array>
#include <string>

class Label;
class Menu;
class MenuItem;
class PLLayer;
class Sprite;
class WTArray;
class WTMap;

class PLUseLastCrop : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLUseLastCrop* create();
    // `crops` are PLResourceNeededInfos; `requirements` (key to count) are checked again when the player agrees. Null
    // without its layout file.
    static PLUseLastCrop* getInstance(const WTArray* crops, PLLayer* delegate, const WTMap* requirements, const std::string& message);
    // With the picture of a thing, and nothing to check: to agree is the whole answer. A finger that taps on where the
    // question was asked for does not agree.
    static PLUseLastCrop* getQuestion(const std::string& thing, PLLayer* delegate, const std::string& question, const Node* askedAt);
    PLUseLastCrop();
    ~PLUseLastCrop() override;

    void confirmButtonPressed();
    void cancelButtonPressed();
    void removePopUp() override;
    void abandonPopUp() override { removePopUp(); }

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void setTexts(const std::string& message);
    void renderImages(const WTArray* crops);
    void keepTickFrom(const Rect& place);
    void answer(bool done);
    Ref<PLLayer> delegate_;                           // until it was answered
    Ref<const WTMap> requirements_;
    Ref<Label> descLabel_, titleLabel_;
    std::array<Ref<Sprite>, 3> pictures_;
    Ref<Menu> buttonsMenu_;
    Ref<MenuItem> confirmButton_;
    Ref<Sprite> backgroundSprite_;
};
